#include <benchmark/benchmark.h>

#include <list>
#include <thread>

#include "online/hub/room_hub_client.h"
#include "server/hub/hub.h"
#include "server/hub/hub_listener.h"
#include "support/folder.h"

namespace {

using Time = std::chrono::steady_clock;
namespace hub = wire::IRoomHub;

struct Anybody : server::HubAccounts {
    std::optional<Profile> Admit(const server::Entry&) override { return Profile(); }
    std::string MatchStarts(const server::Entry&) override { return ""; }
    std::optional<Outcome> MatchEnds(const server::Entry&, const server::Standing&) override { return Outcome(); }
};

// Keeps what it draws until it is told to discard it, and passes on everything.
struct Player : wire::IRoomHubReceiver {
    Player(int index, std::unique_ptr<online::Channel> dialled) : seat(index), channel(std::move(dialled)) {}
    void OnJoin(const wire::JoinResponse& jr) override { roomId = jr.Members.size() == 4 ? jr.Members[0].RoomId : ""; }
    void OnResult(const wire::ResultResponse&) override {}
    void OnCheckAlive() override {}
    void OnAct(const wire::ActResponse& ar) override {
        for (const std::string& command : ar.CommandList) {
            table::ReproductionAction action;
            action.SetStringFormat(command);
            if (action.actionType == rules::NakiType::Tsumo && action.playerIndex == seat) drawn = action;
            if (action.actionType != rules::NakiType::Dahai) continue;
            discardsSeen++;
            for (const auto pass : {rules::NakiType::RonPass, rules::NakiType::AfterNakiPass})
                Act({seat, pass, {}, action.paifuIndex + 1});
        }
    }
    void Act(const table::ReproductionAction& action) {
        client->FireAndForget(hub::Act{roomId, std::to_string(seat), 0, action.GetStringFormat()});
    }

    int seat, discardsSeen = 0;
    std::unique_ptr<online::Channel> channel;
    std::shared_ptr<online::RoomHubClient> client = online::RoomHubClient::Connect(*channel, *this, [] {});
    std::string roomId;
    std::optional<table::ReproductionAction> drawn;
};

// A table at which nobody but the strongest computer players acts.
void SeatComputers(server::Hub& real, const std::string& id) {
    const auto stream = real.Open([](const std::string&) {});
    real.Receive(stream, wire::HubMessage(hub::Join::id, hub::Join{.generateId = id, .hanchan = 1}));
    while (real.Rooms().back().Waiting()) real.Step(1);
    real.Close(stream);
    for (int second = 0; second < 10; second++) real.Step(1);  // until they no longer wait for the player
}

// From one player's discard until the other three have it, over TLS on loopback, while computers think at other tables.
// The hub looks for messages every four milliseconds, as in the server's program; a game then takes them with its next
// frame.
void DiscardToTheOtherTables(benchmark::State& state) {
    const TestFolder folder;
    const auto certificates = server::Certificates::In(folder / "");
    Anybody accounts;
    server::Hub real(accounts, engine::Random(1));
    for (int table = 0; table < state.range(0); table++) SeatComputers(real, "away" + std::to_string(table));
    const auto arrivals = std::make_shared<engine::MainQueue>(), heard = std::make_shared<engine::MainQueue>();
    const server::HubListener listener(real, arrivals, certificates, 0);
    const std::jthread serving([&](const std::stop_token& stop) {
        for (; !stop.stop_requested(); std::this_thread::sleep_for(std::chrono::milliseconds(4))) {
            real.Step(0.004);
            arrivals->Run();
        }
    });
    const auto await = [&](const auto& reached) {
        for (; !reached(); heard->Run()) std::this_thread::sleep_for(std::chrono::microseconds(100));
    };

    std::list<Player> players;
    for (int seat = 0; seat < 4; seat++) {
        players.emplace_back(seat, online::DialHub("localhost", listener.Port(), certificates.authorityFile, heard))
            .client->FireAndForget(hub::Join{.generateId = std::to_string(seat)});
        std::this_thread::sleep_for(std::chrono::milliseconds(300));  // so that they sit in this order
    }
    for (Player& player : players) {
        await([&] { return !player.roomId.empty(); });
        player.client->FireAndForget(hub::Ready{player.roomId, std::to_string(player.seat), 0, true});
    }
    int discards = 0;
    double worst = 0;
    for (auto _ : state) {
        const auto hasDrawn = [](const Player& player) { return player.drawn.has_value(); };
        await([&] { return std::ranges::any_of(players, hasDrawn); });
        Player& player = *std::ranges::find_if(players, hasDrawn);
        const table::ReproductionAction drawn = *std::exchange(player.drawn, {});
        const auto start = Time::now();
        player.Act({player.seat, rules::NakiType::Dahai, drawn.haiOriginalIDList, drawn.paifuIndex + 1});
        discards++;
        await([&] { return std::ranges::count(players, discards, &Player::discardsSeen) == 4; });
        const double seconds = std::chrono::duration<double>(Time::now() - start).count();
        state.SetIterationTime(seconds);
        worst = std::max(worst, seconds);
    }
    state.counters["worst_ms"] = 1000 * worst;
}
BENCHMARK(DiscardToTheOtherTables)
    ->ArgName("tables")
    ->Arg(0)
    ->Arg(1)
    ->Arg(4)
    ->Iterations(60)
    ->UseManualTime()
    ->Unit(benchmark::kMillisecond);

}  // namespace
