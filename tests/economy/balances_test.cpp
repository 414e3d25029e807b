/*
 * Checks that balances come out right when replies arrive in a different order from their
 * requests. The fixture swaps in a transport that stores every reply callback instead of sending,
 * so a test can ask several times and then answer by index in whatever order it likes. Totals and
 * grants are both judged by when their request was made, not by when the reply came.
 */
#include "net/balances.h"

#include <gtest/gtest.h>

#include "economy/looks/calls.h"
#include "economy/tickets/ticket_video.h"
#include "economy/wallet.h"
#include "engine/stage.h"
#include "net/client.h"
#include "net/configuration.h"
#include "net/post.h"
#include "online/tournament/tournament.h"
#include "ui/main_manager.h"
#include "wire/tournament.h"

namespace economy {
namespace {

using enum RewardType;

// Each request is answered when the test says so.
struct SlowLine : testing::Test {
    struct Transport : net::Transport {
        explicit Transport(std::vector<Done>& requests) : waiting(requests) {}
        void Send(const net::Request&, Done done) override { waiting.push_back(std::move(done)); }
        std::vector<Done>& waiting;
    };
    SlowLine() {
        stage.Shared<net::Configuration>().url.mvc.domain = "http://server.test";
        stage.Shared<net::Client>().SetTransport(std::make_unique<Transport>(requests));
        stage.Shared<ui::MainManager>().Store().saveData.generateId = "me";
    }
    // The callback stays in the vector after use, so indexes keep matching the order of asking.
    // The step afterwards lets the stage act on the reply.
    void Answer(std::size_t request, std::string body) {
        requests[request]({.body = std::move(body)});
        stage.Step();
    }

    // Declared before stage, hence destroyed after it: the transport owned by the stage's client
    // holds a reference to this vector.
    std::vector<net::Transport::Done> requests;
    engine::Stage stage;
    net::Balances& balances = stage.Shared<net::Balances>();
};

TEST_F(SlowLine, ALateTotalReplacesNoNewerOne) {
    Wallet& wallet = stage.Shared<Wallet>();
    auto& tournament = stage.Shared<online::Tournament>();
    const auto askForRecord = [&] { GetMstTicket(wallet, [](bool) {}); };
    const auto askForSeason = [&] { tournament.GetGetsureiKai({}); };
    const struct {
        RewardType type;
        std::function<void()> ask;
        std::string (*reply)(int total);
    } kinds[] = {
        {Coin, askForRecord, [](int total) { return wire::Encode(wire::TicketJson{.coin = total}); }},
        {TicketPiece, askForRecord, [](int total) { return wire::Encode(wire::TicketJson{.ticketPiece = total}); }},
        {Ticket, askForSeason,
         [](int total) { return wire::Encode(wire::GetsureiKaiJson{.TofuData = {.ticket = total}}); }},
        {HanchanTicket, askForSeason,
         [](int total) { return wire::Encode(wire::GetsureiKaiJson{.HanchanData = {.ticket = total}}); }},
        {IconPoint, [&] { GetLookList(wallet, Icon, [](bool) {}); },
         [](int total) { return wire::Encode(wire::IconJson{.iconPoint = total}); }},
        {DegreePoint, [&] { GetLookList(wallet, Degree, [](bool) {}); },
         [](int total) { return wire::Encode(wire::DegreeJson{.degreePoint = total}); }},
    };
    for (const auto& kind : kinds) {
        SCOPED_TRACE(int(kind.type));
        requests.clear();
        for (int request = 0; request < 3; request++) {
            kind.ask();
            stage.Step();
        }
        // The second request is answered first and sets 5. The first, being older, may not replace
        // that with its 9. The third is the newest, so its 1 counts although it is lower.
        for (const auto& [request, total, held] : {std::tuple(1, 5, 5), {0, 9, 5}, {2, 1, 1}}) {
            Answer(std::size_t(request), kind.reply(total));
            EXPECT_EQ(balances.Get(kind.type), held);
        }
    }
}

TEST_F(SlowLine, AGrantCountsOnceWhicheverReplyComesFirst) {
    const auto ask = [&](auto take) {
        net::Post(stage, api::Call<>{"/any"}, {}, [take](const auto&) { take(); });
        stage.Step();
    };
    const std::string good = wire::Encode(wire::MessagePackObjectBase());
    // Requests 1 and 2 each grant one ticket on top of 1, so every order must end at 3. In {2, 1,
    // 0} the old total of 1 may not undo the grants. In {2, 3, 1} the total of 3 already includes
    // grant 1, which arrives later and must not make it 4.
    for (const std::vector<std::size_t>& order :
         {std::vector<std::size_t>{0, 1, 2}, {2, 1}, {2, 1, 0}, {2, 3, 1}, {3, 2, 1, 0}}) {
        requests.clear();
        // Done outside a request, this brings the balance back from the 3 that the previous order
        // left.
        balances.Replace(Ticket, 1);
        ask([&] { balances.Replace(Ticket, 1); });  // the server told it before it granted
        ask([&] { balances.Add(Ticket, 1); });
        ask([&] { balances.Add(Ticket, 1); });
        ask([&] { balances.Replace(Ticket, 3); });  // and after
        for (const std::size_t request : order) Answer(request, good);
        EXPECT_EQ(balances.Get(Ticket), 3);
    }
}

}  // namespace
}  // namespace economy
