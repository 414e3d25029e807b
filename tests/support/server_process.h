#pragma once

#include <arpa/inet.h>
#include <fcntl.h>
#include <sys/prctl.h>
#include <sys/socket.h>
#include <sys/wait.h>
#include <unistd.h>

#include <csignal>
#include <filesystem>
#include <fstream>
#include <sstream>
#include <string>
#include <vector>

#include "engine/files.h"
#include "engine/stage.h"
#include "net/configuration.h"
#include "support/folder.h"

// A free port of loopback on which a server may listen, and that the system gives to nobody else while none does.
class KeptPort {
public:
    KeptPort() {
        const int yes = 1;
        socklen_t size = sizeof address;
        auto* any = reinterpret_cast<sockaddr*>(&address);
        setsockopt(holder, SOL_SOCKET, SO_REUSEADDR, &yes, sizeof yes);
        if (bind(holder, any, size) != 0 || getsockname(holder, any, &size) != 0) throw std::runtime_error("No port");
    }
    ~KeptPort() { close(holder); }
    KeptPort(const KeptPort&) = delete;

    std::string Number() const { return std::to_string(ntohs(address.sin_port)); }

private:
    int holder = socket(AF_INET, SOCK_STREAM | SOCK_CLOEXEC, 0);
    sockaddr_in address{.sin_family = AF_INET, .sin_addr = {htonl(INADDR_LOOPBACK)}};
};

// The server as a program of its own, with its data and its log in a folder. It never outlives the test.
class ServerProcess {
public:
    ServerProcess(const TestFolder& folder, std::vector<std::string> options) : log(folder / "server.log") {
        options.insert(options.begin(), {std::filesystem::path(engine::AssetFolder()).parent_path() / "game_server",
                                         "--file=" + folder / "server.db", "--for-game=" + std::to_string(getpid())});
        std::vector<char*> words;
        for (std::string& option : options) words.push_back(option.data());
        words.push_back(nullptr);
        int ends[2];
        if (socketpair(AF_UNIX, SOCK_STREAM | SOCK_CLOEXEC, 0, ends) != 0) throw std::runtime_error("No socket pair");
        process = fork();
        if (process < 0) throw std::runtime_error("No process");
        if (process == 0) {
            prctl(PR_SET_PDEATHSIG, SIGKILL);
            dup2(ends[1], STDIN_FILENO);
            dup2(ends[1], STDOUT_FILENO);
            dup2(open(log.c_str(), O_WRONLY | O_CREAT | O_APPEND, 0600), STDERR_FILENO);
            execv(words[0], words.data());
            _exit(1);
        }
        close(ends[1]);
        talk = ends[0];
    }
    ~ServerProcess() {
        if (process) {
            Signal(SIGKILL);
            waitpid(process, nullptr, 0);
        }
        close(talk);
    }
    ServerProcess(const ServerProcess&) = delete;

    // Writes to its input, and returns the next line of its output. Throws if it has ended.
    std::string Ask(const std::string& input = "") {
        send(talk, input.data(), input.size(), MSG_NOSIGNAL);
        std::string line;
        for (char letter = 0; letter != '\n'; line += letter)
            if (read(talk, &letter, 1) != 1) throw std::runtime_error("The server has ended:\n" + Log());
        return line.substr(0, line.size() - 1);
    }
    void Signal(int signal) const { kill(process, signal); }
    // Ends its input. Returns the status with which it then ends.
    int End() {
        int status = -1;
        shutdown(talk, SHUT_WR);
        waitpid(std::exchange(process, 0), &status, 0);
        return status;
    }
    std::string Log() const { return (std::ostringstream() << std::ifstream(log).rdbuf()).str(); }

private:
    std::string log;
    pid_t process = 0;
    int talk = -1;
};

// Hands a game the options that its server has printed first.
inline net::Configuration& Configure(engine::Stage& stage, const std::string& printed) {
    auto& configuration = stage.Shared<net::Configuration>();
    configuration.url = {};
    configuration.ReadOptions(printed);
    return configuration;
}
