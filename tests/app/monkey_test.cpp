// MONKEY_SEED=7 plays that seed alone, at length, and prints what is done.
#include "app/monkey.h"

#include <numeric>

#include "app/monkey_errands.h"
#include "app/online_visit.h"
#include "server/calendar.h"
#include "server/online/booking.h"
#include "support/led_server.h"
#include "support/rivals.h"
#include "wire/general.h"

namespace app {
namespace {

// How the debug tools answer, and the calls in which they send whatever they are told to.
constexpr std::string_view ToolErrors[] = {"リワード広告再生", "読み込めなかったよ・・", "打てる牌がないやんけ",
                                           "/Debug",           "/GetIconList",           "/SetGetsureiKaiRank"};

struct World {
    int seed;
    bool adverts = seed % 2 == 0, poorLine = seed % 3 != 1, losesReplies = seed % 3 == 0;
    bool developer = seed % 4 == 3, rarities = seed % 5 < 2;
    int startsWithoutAccount = seed % 5 == 4 ? 4 : 0;
    int day = seed % 7;  // after a Thursday
};

class InProcess : public FailingServer {
public:
    explicit InProcess(World given)
        : world(given),
          options{.adverts = world.adverts, .freePass = !world.adverts, .dice = world.seed},
          server(folder / "server.db", options),
          dice(world.seed) {
        server.ahead = std::chrono::days(world.day);
        if (world.rarities) SendRarities();
    }

    Launch Launching() override {
        server.Mend(api::User::Register);
        if (starts < world.startsWithoutAccount)
            server.Intercept(api::User::Register,
                             [](const net::Request&) { return net::Response{.status = 0, .error = "lost"}; });
        if (++starts % 3 == 0) server.ahead += std::chrono::hours(24 * 9);  // weeks and seasons end
        return {.server = &server, .prepare = [this](engine::Stage& stage) {
                    auto& configuration = stage.Shared<net::Configuration>();
                    configuration.developer = world.developer;
                    configuration.supportAddress = "help@support.test";
                    configuration.storePage = "https://store.test/";
                    configuration.offerWall = {.host = "wall.test", .coinSite = "1,2,key", .ticketSite = "3,4,key"};
                }};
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
    bool HasHeard(std::string_view path) const override {
        return std::ranges::count(server.requests, path, &net::Request::Path) > 0;
    }
    // The server may refuse to do again what it has done unbeknown to the game.
    bool Explains(std::string_view error) const override {
        const auto holds = [error](std::string_view words) { return error.find(words) != error.npos; };
        return std::ranges::any_of(server.lost, holds) || (world.developer && std::ranges::any_of(ToolErrors, holds));
    }
    // Replies come when their screen has gone, and a chain of calls breaks anywhere.
    void Pass(double, Program& game) override {
        if (current != Running) return;
        if (dice.Range(0, 3000) == 0) Favour(game.Id());
        if (!world.poorLine) return;
        server.silent = dice.Range(0, 8) != 0;
        server.down = dice.Range(0, 150) == 0;
        server.lossy = world.losesReplies && dice.Range(0, 25) == 0;
        game.line.silent = dice.Range(0, 2) != 0;
        if (dice.Range(0, 1000) == 0) game.line.Drop();
    }
    // Only players who pay, and are no beginners, may raise the stake.
    void MakeVeteran(int player) {
        server.With([&](server::Call& call) {
            constexpr auto type = data::GameType::Tonpu;
            call.player = player;
            server::StoreRung(call.database, player, type, {.gradePoint = dice.Range(30, 60)});
            while (server::FreePlaysLeft(call, type) > 0) server::UseFreePlay(call, type);
        });
    }

private:
    // What would take weeks to earn, or only others bring about.
    void Favour(const std::string& id) {
        std::optional<int> player;
        int season = 0;
        server.With([&](server::Call& call) {
            player = server::FindPlayer(call.database, id);
            season = server::Season::At(call.LocalNow()).id;
        });
        if (!player) return;
        const std::string number = std::to_string(*player);
        const std::vector<std::string_view> commands[] = {{"grant", number, "1", "25"},
                                                          {"grant", number, "2", "3"},
                                                          {"grant", number, "3", "5000"},
                                                          {"grant", number, "4", "3"},
                                                          {"grant", number, "6", "200"},
                                                          {"grant", number, "8", "200"},
                                                          {"grant", number, "11", "60"},
                                                          {"grant", number, "11", "900"},
                                                          {"member", number, "0"},
                                                          {"member", number, "2"},
                                                          {"pass", number},
                                                          {"news", "お知らせ", "本文"}};
        server.Run(commands[dice.Range(0, int(std::size(commands)))]);
        if (dice.Range(0, 4) == 0) MakeVeteran(*player);
        const auto league = dice.Range(0, 2) ? server::League::Tonpu : server::League::TournamentTonpu;
        const int ranked = dice.Range(0, 2) ? *player : 0;
        AddRival(server, league, GoodSeason(ranked, dice.Range(0, 400'000)), "つばめ", season - dice.Range(0, 2));
    }
    // What the game understands and our server never says.
    void SendRarities() {
        Amend(server, api::General::GetGeneralList, [](wire::GeneralJson& reply) {
            reply.generalList.push_back({.id = 1, .int1 = 1, .string1 = "99.0.0", .string2 = "新しい版です"});
        });
        Amend(server, api::Online::GetManagerList,
              [this](wire::ManagerJson& reply) { reply.punishmentSec = dice.Range(0, 25) == 0 ? 20 : 0; });
        Amend(server, api::Online::GetOnlineUser, [this](wire::OnlineUserJson& reply) {
            if (reply.onlineUserDto) reply.onlineUserDto->ban = dice.Range(0, 12) == 0;
        });
        const wire::MstEventDto event{7, 1, 0, 1000, 500, 300, 200, 100, 10};
        Amend(server, api::Online::GetOnline,
              [event](wire::OnlineJson& reply) { reply.mstEventDto = {{event, event, std::chrono::hours(80), 50}}; });
    }

    World world;
    TestFolder folder;
    server::Options options;
    TestServer server;
    engine::Random dice;
    State current = Running;
    int starts = 0;
};

class SecondProcess : public FailingServer {
public:
    Launch Launching() override {
        return {.prepare = [this](engine::Stage& stage) { server.Connect(stage); }};
    }
    void Become(State state, Program&) override {
        if (state == Killed)
            server.Kill();
        else if (state == Stopped)
            server.Stop();
        else
            server.Run();
    }
    bool HasHeard(std::string_view path) const override { return server.paths.contains(std::string(path)); }

private:
    LedServer server;
};

void Survives(FailingServer& server, int seed, int deeds) {
    SCOPED_TRACE("MONKEY_SEED=" + std::to_string(seed));
    Monkey monkey(server, std::uint64_t(seed));
    monkey.aloud = std::getenv("MONKEY_SEED");
    EXPECT_NO_THROW(monkey.Play(deeds)) << monkey.Trail();
}

bool AtLength() { return std::getenv("LONG_TESTS") || std::getenv("MONKEY_SEED"); }

std::vector<int> Seeds(int count) {
    if (const char* one = std::getenv("MONKEY_SEED")) return {std::atoi(one)};
    std::vector<int> seeds(count);
    std::iota(seeds.begin(), seeds.end(), 1);
    return seeds;
}

TEST(Monkey, BreaksNothing) {
    for (const int seed : Seeds(AtLength() ? 10 : 2)) {
        InProcess server({seed});
        Survives(server, seed, AtLength() ? 2500 : 150);
    }
}

TEST(Monkey, BreaksNothingWhileTheServersProcessIsStoppedAndKilled) {
    if (!AtLength()) GTEST_SKIP() << "takes a minute";
    for (const int seed : Seeds(2)) {
        SecondProcess server;
        Survives(server, seed, 2500);
    }
}

// Or a renamed button would keep the monkey from a screen, and nobody would notice.
TEST(Monkey, CanRunEveryErrand) {
    if (!AtLength()) GTEST_SKIP() << "plays many matches";
    InProcess server({.seed = Seeds(1).front(),
                      .adverts = true,
                      .poorLine = false,
                      .developer = true,
                      .rarities = true,
                      .startsWithoutAccount = 0,
                      .day = 2});
    Monkey monkey(server, std::uint64_t(Seeds(1).front()));
    monkey.aloud = std::getenv("MONKEY_SEED");
    monkey.Play(0);
    server.MakeVeteran(1);
    std::vector<std::string_view> left(std::begin(errands), std::end(errands));
    for (int round = 0; round < 8; round++)  // some lead to what others bring about
        std::erase_if(left, [&](std::string_view errand) { return monkey.Follow(errand); });
    EXPECT_EQ(left, std::vector<std::string_view>());
}

}  // namespace
}  // namespace app
