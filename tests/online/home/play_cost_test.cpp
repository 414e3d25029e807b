#include "online/home/play_cost.h"

#include <gtest/gtest.h>

#include "engine/preferences.h"

namespace online {
namespace {

using namespace std::chrono_literals;

TEST(PlayCost, FollowsRoomFreePlaysAndMultiplier) {
    constexpr PlayCost paid{PlayCost::Coins, 100};
    const struct {
        int grade, dailyTicket;
        std::chrono::milliseconds freeTime, eventTime;  // left at 0; it is a second later now
        int bet, coins;
        PlayCost cost;
        bool starts;
    } cases[] = {
        {0, 3, 0s, 1h, 1, 0, {PlayCost::Free, 0}, true},
        {3, 1, 0s, 1h, 1, 0, {PlayCost::DailyTicket, 100}, true},
        {3, 0, 1500ms, 1h, 1, 0, {PlayCost::Free, 100}, true},
        {3, 0, 1s, 0s, 0, 99, paid, false},
        {3, 0, 0s, 0s, 0, 100, paid, true},
        {3, 0, 0s, 1h, 2, 299, {PlayCost::Coins, 300, 7, 300}, false},
        {3, 0, 0s, 1h, 1, 200, {PlayCost::Coins, 200, 7, 200}, true},
        {3, 0, 0s, 1h, 3, 100, paid, true},
        {3, 0, 0s, 1h, -1, 100, paid, true},
        {3, 0, 0s, 1s, 2, 100, paid, true},
    };
    engine::Preferences preferences;
    for (const auto& one : cases) {
        wire::OnlineJson reply{
            .TofuData = {.dailyTicket = one.dailyTicket,
                         .grade = one.grade,
                         .mstRoomDtoList = {{.id = 5, .active = 1},
                                            {.id = 4, .active = 1, .grade = 3, .need_coin = 100}}},
            .magnificationEvent = wire::MagnificationEventDto{7, one.eventTime},
            .mstMagnications = {{.bet = 300, .rate = 300}, {.bet = 100, .rate = 100}, {.bet = 200, .rate = 200}}};
        reply.timeTicket.emplace().battleFreeEndTime = one.freeTime;
        const Season season(reply, preferences);
        const PlayCost cost = CostOf(season, data::GameType::Tonpu, one.bet, 1).value();
        EXPECT_EQ(cost, one.cost) << "case " << &one - cases;
        EXPECT_EQ(cost.CanPay(one.coins), one.starts) << "case " << &one - cases;
        EXPECT_FALSE(CostOf(season, data::GameType::Hanchan, 0, 1));
    }
}

TEST(PlayCost, ATimeTicketCountsMinutesBeyondTheHour) {
    EXPECT_EQ(TicketRestTimeString(59.9), "00:59");
    EXPECT_EQ(TicketRestTimeString(7265), "121:05");
}

}  // namespace
}  // namespace online
