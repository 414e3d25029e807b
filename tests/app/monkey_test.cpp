// MONKEY_SEED=7 plays that seed alone, at length, and prints what is done.
#include "app/monkey.h"

#include <numeric>
#include <thread>

#include "net/http_transport.h"
#include "support/server_process.h"

namespace app {
namespace {

class InProcess : public Weather {
public:
    explicit InProcess(int seed)
        : options{.adverts = seed % 2 == 0, .dice = seed},
          server(folder / "server.db", options),
          dice(seed),
          poorLine(seed % 3 != 1) {}

    Launch Launching() override {
        if (++starts % 3 == 0) server.ahead += std::chrono::hours(24 * 9);  // weeks and seasons end
        return {.server = &server};
    }
    void Become(State state, Program& game) override {
        if (state == Killed && current != Killed) {
            game.line.Drop();
            std::destroy_at(&server.real);
            std::construct_at(&server.real, folder / "server.db", options)->Start(server.Now());
            game.line.Connect(server.real.GetHub());
        }
        server.down = game.line.down = state == Killed;
        server.silent = game.line.silent = state == Stopped;
        current = state;
    }
    // Replies come when their screen has gone, and a chain of calls breaks anywhere.
    void Pass(double, Program& game) override {
        if (current != Running || !poorLine) return;
        server.silent = dice.Range(0, 8) != 0;
        server.down = dice.Range(0, 150) == 0;
        game.line.silent = dice.Range(0, 2) != 0;
        if (dice.Range(0, 1000) == 0) game.line.Drop();
    }

private:
    TestFolder folder;
    server::Options options;
    TestServer server;
    engine::Random dice;
    bool poorLine;
    State current = Running;
    int starts = 0;
};

class SecondProcess : public Weather {
public:
    Launch Launching() override {
        return {.prepare = [this](engine::Stage& stage) {
            stage.clock.SetNow(std::chrono::system_clock::now());
            const net::Configuration& configuration = Configure(stage, printed);
            const std::string address = configuration.url.mvc.Domain();
            options = {"--fill-after=1", "--port=" + address.substr(address.rfind(':') + 1),
                       "--hub-port=" + std::to_string(configuration.hubPort)};
            stage.Shared<net::Client>().SetTransport(net::MakeHttpTransport());
            stage.Shared<online::Room>().dial = [&](const std::string& host) {
                return online::DialHub(host, configuration.hubPort, configuration.hubAuthority, stage.mainQueue);
            };
        }};
    }
    void Become(State state, Program&) override {
        if (state == Killed) return process.reset();
        // For a moment some other connection of the machine may have taken its port.
        for (int tries = 1; !process; tries++) try {
                process.emplace(folder, options).Ask();
            } catch (const std::runtime_error&) {
                if (tries == 120) throw;
                process.reset();
                std::this_thread::sleep_for(std::chrono::seconds(1));
            }
        process->Signal(state == Stopped ? SIGSTOP : SIGCONT);
    }
    // The server lives in real time, and so does the game while it has to do with it.
    void Pass(double seconds, Program& game) override {
        const bool online = game.current.state.onlineMode || game.stage.CurrentScene() == SceneName::OnlineHome;
        if (online || game.stage.Shared<net::Client>().ConnectNum() > 0)
            std::this_thread::sleep_for(std::chrono::duration<double>(seconds));
    }

private:
    TestFolder folder;
    std::vector<std::string> options{"--fill-after=1"};
    std::optional<ServerProcess> process{std::in_place, folder, options};
    std::string printed = process->Ask();
};

void Survives(Weather& weather, int seed, int deeds) {
    SCOPED_TRACE("MONKEY_SEED=" + std::to_string(seed));
    const ExpectedError noAnswer("ResponseCode:0"), noSettings("通信エラー"), noReferrer("通信失敗");
    const ExpectedError neverRegistered("unknown player");  // its first start found no server
    const ExpectedError seated("Restore = True");           // a table was sought on the way back to his own
    Monkey monkey(weather, std::uint64_t(seed));
    monkey.aloud = std::getenv("MONKEY_SEED");
    EXPECT_NO_THROW(monkey.Play(deeds)) << monkey.Trail();
}

std::vector<int> Seeds(int count) {
    if (const char* one = std::getenv("MONKEY_SEED")) return {std::atoi(one)};
    std::vector<int> seeds(count);
    std::iota(seeds.begin(), seeds.end(), 1);
    return seeds;
}

TEST(Monkey, BreaksNothing) {
    const bool atLength = std::getenv("LONG_TESTS") || std::getenv("MONKEY_SEED");
    for (const int seed : Seeds(atLength ? 10 : 2)) {
        InProcess weather(seed);
        Survives(weather, seed, atLength ? 2500 : 200);
    }
}

TEST(Monkey, BreaksNothingWhileTheServersProcessIsStoppedAndKilled) {
    if (!std::getenv("LONG_TESTS")) GTEST_SKIP() << "takes minutes of real time";
    SecondProcess weather;
    Survives(weather, Seeds(1).front(), 1200);
}

}  // namespace
}  // namespace app
