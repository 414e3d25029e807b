#include <gtest/gtest.h>

#include "server/accounts.h"
#include "server/economy/wallet.h"
#include "server/test_player.h"
#include "wire/icons.h"
#include "wire/online_home.h"
#include "wire/tickets.h"

namespace server {
namespace {

using enum RewardType;

struct Customer : TestPlayer {
    using TestPlayer::TestPlayer;

    void Give(RewardType type, int amount) {
        As([&](Call& call) { Grant(call, type, amount); });
    }
};

TEST(ServerShops, SellOnceWhatIsUnlockedAndPaidFor) {
    Customer customer;
    customer.Give(Coin, -500);
    customer.Give(IconPoint, 99);
    const std::pair<const char*, int> icons[] = {
        {"&mst_id=8&free=1", 1},   // no present
        {"&mst_id=2&free=1", -1},  // the present
        {"&mst_id=3&free=1", 1},   // a second one
        {"&mst_id=2&free=0", 2},  {"&mst_id=1&free=0", 2},   {"&mst_id=21&free=0", 1},
        {"&mst_id=11&free=0", 1}, {"&mst_id=29&free=0", 1},  {"&mst_id=34&free=0", -1},
        {"&mst_id=33&free=0", 4}, {"&mst_id=14&free=0", -1},  // for all that there is
        {"&mst_id=3&free=0", 3}};
    for (const auto& [form, result] : icons) EXPECT_EQ(customer.Ask(api::Icon::BuyIcon, form).result, result) << form;
    EXPECT_EQ(customer.Ask(api::Ticket::GetMstTicket).coin, 0);

    customer.Give(DegreePoint, 60);
    for (const auto& [id, result] : {std::pair{3, 1}, {6, 1}, {2, -1}, {2, 2}, {3, -1}, {4, 3}})
        EXPECT_EQ(customer.Ask(api::Degree::BuyDegree, "&mst_id=" + std::to_string(id)).result, result) << id;

    for (const auto& [id, owned] : {std::pair{1, true}, {2, true}, {4, false}, {0, false}, {999, false}})
        for (const auto call : {api::Icon::SetIcon, api::Degree::SetDegree})
            EXPECT_EQ(customer.Ask(call, "&mst_id=" + std::to_string(id)).error.empty(), owned) << call.path << id;
}

TEST(ServerShops, AVideoPaysOnceAnHourAndPiecesMustBeEnough) {
    EXPECT_NE(Customer().Ask(api::Ticket::GetTicket, "&video=3").error, "");
    Customer customer({.adverts = true});
    for (const bool converts : {false, true}) {
        EXPECT_EQ(customer.Ask(api::Ticket::GetTicket, "&video=3").getTicket, 5);
        EXPECT_NE(customer.Ask(api::Ticket::GetTicket, "&video=3").error, "");
        EXPECT_EQ(customer.Ask(api::TVGetsureiKai::ConvertTicket, "&hanchan=0&convertNum=1").error.empty(), converts);
        customer.server.ahead += std::chrono::hours(1);
    }
    EXPECT_EQ(customer.Ask(api::Ticket::GetMstTicket).ticketPiece, 0);
}

TEST(ServerShops, AVideoDoublesTheLoginBonusOnceADay) {
    Customer customer({.adverts = true});
    for (const bool pays : {true, false}) {
        customer.Book({customer.id, "A"}, {.rank = 1, .point = 40'000, .hands = 4});
        EXPECT_EQ(customer.Ask(api::Ticket::GetDailyVideoCoin).getCoin > 0, pays);
        EXPECT_EQ(customer.Ask(api::Ticket::GetDailyVideoCoin).getCoin, 0);
    }
}

TEST(ServerShops, TimedTicketsAddUp) {
    Customer customer;
    for (const RewardType ticket : {FreeTimeTicket, RPUpTimeTicket, FreeTimeTicket}) customer.Give(ticket, 600);
    const wire::TimeTicketDto left = *customer.Ask(api::Online::GetOnline).timeTicket;
    EXPECT_EQ(wire::TotalSeconds(left.battleFreeEndTime), 1200);
    EXPECT_EQ(wire::TotalSeconds(left.rpUpEndTime), 600);
}

TEST(ServerShops, AMembershipIsToldUntilTheHomeHasLoadedRenewedAndEnds) {
    Customer customer;
    for (const bool renewed : {false, true}) {
        customer.server.Run({"member", "1", "1"});
        customer.As([renewed](Call& call) { EXPECT_EQ(BalanceOf(call, Ticket), renewed ? 2 : 0); });
        customer.Ask(api::Online::GetOnline);  // for another screen
        const wire::OnlineJson state = customer.Ask(api::Online::GetOnline);
        EXPECT_TRUE(state.HanchanData.vip && !state.TofuData.vip && state.vipBonusValue[1] > 0);
        EXPECT_EQ(state.subscContinuation.AtPosition(1) != nullptr, renewed);
        customer.Ask(api::BattlePass::GetSeasonData);
        EXPECT_EQ(customer.Ask(api::Online::GetOnline).vipBonusValue[1], 0);
    }
    for (const bool member : {true, false}) {
        customer.server.ahead += std::chrono::days(31);
        EXPECT_EQ(customer.Ask(api::Online::GetOnline).HanchanData.vip == 1, member);
    }
    customer.server.Run({"member", "1", "1"});
    customer.server.ahead += std::chrono::days(29);
    EXPECT_EQ(customer.Ask(api::Online::GetOnline).HanchanData.vip, 1) << "after a lapse it begins anew";
    customer.server.ahead += std::chrono::days(1) + std::chrono::minutes(30);
    EXPECT_EQ(customer.Ask(api::Online::GetOnline).HanchanData.vip, 1) << "until midnight of the day that is shown";
}

}  // namespace
}  // namespace server
