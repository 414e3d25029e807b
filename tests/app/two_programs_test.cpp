#include <gtest/gtest.h>
#include <sys/prctl.h>
#include <sys/wait.h>
#include <unistd.h>

#include <csignal>
#include <filesystem>
#include <fstream>
#include <regex>
#include <thread>

#include "engine/files.h"
#include "engine/signal.h"
#include "net/configuration.h"
#include "online/hub/channel.h"
#include "server/database.h"
#include "support/folder.h"
#include "support/server_process.h"

namespace app {
namespace {

// The game and its server as ./play starts them. This process inherits the server when the game has gone.
class TwoPrograms : public testing::Test {
protected:
    void Start() {
        prctl(PR_SET_CHILD_SUBREAPER, 1);
        setenv("XDG_DATA_HOME", (folder / "").c_str(), 1);
        setenv("SDL_VIDEODRIVER", "dummy", 1);
        setenv("SDL_AUDIODRIVER", "disk", 1);  // a device that stands still, as one does that is suspended
        setenv("SDL_DISKAUDIOFILE", "/dev/null", 1);
        setenv("SDL_DISKAUDIODELAY", "1000000000", 1);
        game = fork();
        if (game != 0) return;
        setpgid(0, 0);
        signal(SIGINT, SIG_DFL);  // tests that a shell runs in the background ignore it, and so would the game
        prctl(PR_SET_PDEATHSIG, SIGKILL);
        execl(script.c_str(), script.c_str(), built.c_str(), nullptr);
        _exit(1);
    }
    // The game keeps its saved data locked, so the bytes must tell.
    void AwaitRegistration() {
        for (std::string saved; saved.find("GenerateIdKey") == saved.npos;) {
            ASSERT_EQ(waitpid(game, nullptr, WNOHANG), 0);
            std::this_thread::sleep_for(std::chrono::milliseconds(20));
            std::ifstream file(folder / "ranjaku/preferences.db-wal");
            saved.assign(std::istreambuf_iterator<char>(file), {});
        }
    }
    void AwaitBoth() {
        for (int tries = 0; waitpid(game, nullptr, WNOHANG) == 0; tries++) {
            ASSERT_LT(tries, 1000) << "the game does not end";
            std::this_thread::sleep_for(std::chrono::milliseconds(20));
        }
        int status = -1;
        EXPECT_GT(waitpid(-game, &status, 0), 0);
        EXPECT_EQ(status, 0);
    }

    const std::filesystem::path assets = engine::AssetFolder();
    const std::string built = assets.parent_path(), script = canonical(assets).parent_path() / "scripts/start";
    TestFolder folder;
    pid_t game = 0;
};

TEST_F(TwoPrograms, TheServerEndsWithAGameThatIsKilled) {
    Start();
    ASSERT_NO_FATAL_FAILURE(AwaitRegistration());
    kill(game, SIGKILL);
    AwaitBoth();
}

TEST_F(TwoPrograms, TheServerOutlivesTheLastBackup) {
    Start();
    ASSERT_NO_FATAL_FAILURE(AwaitRegistration());
    kill(-game, SIGINT);  // to both, as a terminal does
    AwaitBoth();
    EXPECT_EQ(server::Database(folder / "ranjaku/server.db").Value<int>("SELECT count(*) FROM backups"), 1);
}

TEST_F(TwoPrograms, TheServerThatTheConfigurationNamesTakesThePlaceOfTheGamesOwn) {
    const TestFolder elsewhere;
    ServerProcess server(elsewhere, {});
    std::filesystem::create_directory(folder / "ranjaku");
    std::istringstream options(server.Ask());
    std::ofstream file(folder / "ranjaku/configuration.txt");
    for (std::string option; options >> option;) file << option << ' ';  // as the server prints them
    file.close();
    Start();
    ASSERT_NO_FATAL_FAILURE(AwaitRegistration());
    kill(game, SIGKILL);
    ASSERT_EQ(waitpid(game, nullptr, 0), game);
    EXPECT_EQ(server::Database(elsewhere / "server.db").Value<int>("SELECT count(*) FROM players"), 1);
    EXPECT_FALSE(std::filesystem::exists(folder / "ranjaku/server.db"));
}

TEST_F(TwoPrograms, TheGamesOwnServerStartsUnlessAnotherIsNamed) {
    std::filesystem::create_directory(folder / "ranjaku");
    std::ofstream(folder / "game") << "#!/bin/sh\n[ \"$1\" = - ]\n";
    std::filesystem::permissions(folder / "game", std::filesystem::perms::owner_all);
    std::filesystem::create_symlink("/bin/true", folder / "game_server");
    setenv("XDG_DATA_HOME", (folder / "").c_str(), 1);

    const std::string own = "http://own", named = "http://named";
    struct Case {
        std::string file, server, option = "--developer";
    };
    for (const auto& [text, server, option] : std::vector<Case>{
             {"", own},
             {"", named, "server=http://named"},
             {"server=http://other", named, "--server=http://named"},
             {"\xEF\xBB\xBF \tserver = http://named/\r\n", named},
             {"--server=http://named", named},
             {"--hub-test-mode --server=http://named --hub-port=1", named},
             {"server=http://other\nserver=http://named\n", named},
             {"server=\r\n", own},
             {"server\nSERVER=http://named\n[server]\nad-server=http://named", own},
             {"#server=http://named\n;server=http://named\n# --server=http://named\n; --server=http://named", own},
         }) {
        std::ofstream(folder / "ranjaku/configuration.txt") << text;
        const bool ownStarts = std::system(("'" + script + "' '" + (folder / "") + "' '" + option + "'").c_str()) == 0;
        net::Configuration configuration;
        configuration.ReadFile(folder / "ranjaku/configuration.txt");
        if (ownStarts) configuration.ReadOptions("--server=" + own);
        configuration.ReadOptions(std::array{option.c_str()});
        EXPECT_EQ(configuration.url.mvc.domain, server) << text << option;
        EXPECT_EQ(ownStarts, server == own) << text << option;
    }
}

TEST_F(TwoPrograms, OneServerServesAFileWhileCommandsStillReachIt) {
    std::optional<ServerProcess> first(std::in_place, folder, std::vector<std::string>());
    first->Ask();
    EXPECT_THROW(ServerProcess(folder, {}).Ask(), std::runtime_error);
    EXPECT_NE(first->Log().find("Another server"), std::string::npos);
    EXPECT_EQ(ServerProcess(folder, {"players"}).End(), 0);
    first.reset();
    EXPECT_NO_THROW(ServerProcess(folder, {}).Ask());
}

// A copy of the file that is put back later would meet the log.
TEST_F(TwoPrograms, ASharedServerThatIsStoppedLeavesNoLog) {
    ServerProcess server(folder, {"--for-game=0"});
    for (int line = 0; line < 2; line++) server.Ask();
    server.Signal(SIGTERM);
    EXPECT_EQ(server.End(), SIGTERM);
    EXPECT_FALSE(std::filesystem::exists(folder / "server.db-wal"));
}

TEST_F(TwoPrograms, ServersSideBySideFindPortsOfTheirOwnUnlessToldWhichToTake) {
    const TestFolder another, third;
    ServerProcess first(folder, {"--for-game=0"}), second(another, {"--for-game=0"});
    const auto options = [](ServerProcess& server) {
        server.Ask();
        return server.Ask();
    };
    const std::regex ports(R"(.*--server=http://127.0.0.1:(\d+) .*--hub-port=(\d+) .*)");
    std::smatch taken, given;
    const std::string one = options(first), other = options(second);
    ASSERT_TRUE(std::regex_match(one, taken, ports) && std::regex_match(other, given, ports)) << one << other;
    EXPECT_TRUE(taken[1] != given[1] && taken[2] != given[2]) << one << other;
    for (const auto& [option, port] : {std::pair("--port=", taken.str(1)), {"--hub-port=", taken.str(2)}}) {
        ServerProcess refused(third, {option + port});
        EXPECT_THROW(refused.Ask(), std::runtime_error);
        EXPECT_NE(refused.Log().find(option), std::string::npos) << refused.Log();
    }
}

// A hub in the same process would do the waiting for the game's connection too, and so hide that nobody else does.
TEST_F(TwoPrograms, TheHubIsReachedBeforeTheGameGivesUp) {
    const std::string program = std::filesystem::path(engine::AssetFolder()).parent_path() / "game_server";
    const std::string command = "echo $$; exec '" + program + "' --file='" + std::string(folder / "server.db") +
                                "' --for-game=" + std::to_string(getpid());
    FILE* said = popen(command.c_str(), "r");
    int server = 0, port = 0;
    char authority[4096] = "";
    ASSERT_EQ(fscanf(said, "%d %*s %*s %*s --hub-port=%d --hub-authority=%4095[^\t\n]", &server, &port, authority), 3);

    const auto channel = online::DialHub("localhost", port, authority, std::make_shared<engine::MainQueue>());
    const auto limit = std::chrono::steady_clock::now() + std::chrono::seconds(10);
    while (channel->GetState(true) != online::Channel::State::Ready && std::chrono::steady_clock::now() < limit)
        std::this_thread::sleep_for(std::chrono::milliseconds(16));
    EXPECT_EQ(channel->GetState(false), online::Channel::State::Ready);
    kill(server, SIGKILL);
    pclose(said);
}

TEST(Help, SaysTheSameBeforeAndAfterTheBuildAndNeedsNoDisplay) {
    const std::filesystem::path assets = engine::AssetFolder();
    const auto help = [](const std::filesystem::path& program) {
        FILE* said = popen(("env -i PATH=\"$PATH\" '" + program.string() + "' --help").c_str(), "r");
        std::string all;
        for (int letter = fgetc(said); letter != EOF; letter = fgetc(said)) all += char(letter);
        EXPECT_EQ(pclose(said), 0);
        return all;
    };
    const std::string game = help(assets.parent_path() / "game"), play = help(canonical(assets).parent_path() / "play");
    const std::size_t options = game.find("  --server=");
    ASSERT_NE(options, game.npos);
    EXPECT_TRUE(play.ends_with(game.substr(options))) << game << play;
    EXPECT_NE(play.find("\n  --adverts "), play.npos) << "which its server takes";
}

}  // namespace
}  // namespace app
