#include "engine/links.h"

#include <fcntl.h>
#include <spawn.h>
#include <strings.h>
#include <sys/wait.h>
#include <unistd.h>

#include <chrono>
#include <future>
#include <thread>

#include "engine/log.h"

namespace engine {
namespace {

constexpr double SecondsToFail = 3;

bool HasScheme(std::string_view url, std::string_view scheme) {
    return url.size() > scheme.size() && strncasecmp(url.data(), scheme.data(), scheme.size()) == 0;
}

// Waits in a thread of its own: already the start of a program takes some milliseconds.
void RunProgram(std::string name, std::string argument, std::promise<bool> success) {
    posix_spawn_file_actions_t silence;  // its complaints would repeat the link
    posix_spawn_file_actions_init(&silence);
    for (const int stream : {STDIN_FILENO, STDOUT_FILENO, STDERR_FILENO})
        posix_spawn_file_actions_addopen(&silence, stream, "/dev/null", O_RDWR, 0);
    pid_t child = 0;
    char* const arguments[] = {name.data(), argument.data(), nullptr};
    int status = posix_spawnp(&child, arguments[0], &silence, nullptr, arguments, environ);
    posix_spawn_file_actions_destroy(&silence);
    if (status == 0) waitpid(child, &status, 0);
    success.set_value(status == 0);
}

}  // namespace

void Links::Open(std::string_view url, Result result) {
    HandOn(url, HasScheme(url, "http://") || HasScheme(url, "https://") || HasScheme(url, "market://"),
           std::move(result));
}

void Links::OpenMail(std::string_view url, Result result) { HandOn(url, HasScheme(url, "mailto:"), std::move(result)); }

// A link may hold the player's id, so none is logged.
void Links::HandOn(std::string_view url, bool allowed, Result result) {
    if (!allowed || url.find('\0') != url.npos) {
        LogWarning("A link was refused: the game does not open its kind");
        if (result) result(false);
        return;
    }
    opened.emplace_back(url);
    if (!opener.empty())
        Start(RunOpener(opened.back(), std::move(result)));
    else if (result)
        result(true);
}

Routine Links::RunOpener(std::string url, Result result) {
    std::promise<bool> end;
    std::future<bool> success = end.get_future();
    std::thread(RunProgram, opener, std::move(url), std::move(end)).detach();
    const auto hasEnded = [&success] { return success.wait_for(std::chrono::seconds(0)) == std::future_status::ready; };
    const double limit = GetClock().Real() + SecondsToFail;
    co_await Until([&] { return hasEnded() || GetClock().Real() >= limit; });
    // One that lives on has become the browser itself.
    const bool taken = !hasEnded() || success.get();
    if (!taken) LogWarning("A link could not be opened");
    if (result) result(taken);
}

}  // namespace engine
