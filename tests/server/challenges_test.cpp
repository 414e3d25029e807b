#include "wire/challenges.h"

#include <gtest/gtest.h>

#include <set>

#include "server/coins.h"
#include "server/economy/challenge_rows.h"
#include "server/economy/wallet.h"
#include "server/online/booking.h"
#include "server/pass/points.h"
#include "server/test_player.h"

namespace server {
namespace {

using namespace std::chrono_literals;
using namespace api::DailyChallenge;
using data::GameType;

// A player who begins on a Thursday.
struct Regular : TestPlayer {
    using TestPlayer::TestPlayer;
    int Has(int type) {
        int amount = 0;
        As([&](Call& call) {
            amount = RewardType(type) == RewardType::BattlePassRate ? PassStateOf(call).rate
                                                                    : BalanceOf(call, RewardType(type));
        });
        return amount;
    }
    wire::OnlineResultJson Play(int rank, int event = 0, int rate = 0) {
        return Book({.generateId = id, .magnificationId = event, .magnificationRate = rate}, {.rank = rank});
    }
};

std::set<int> IdsOf(const auto& reply) { return {reply.d->c1, reply.d->c2, reply.d->c3}; }

TEST(ChallengeSets, EveryKindCanBeSet) {
    std::set<data::DailyChallengeType> kinds;
    for (const auto& row : challenge::DailyRows) kinds.insert(row.type);
    for (const auto& row : challenge::WeeklyRows) kinds.insert(row.type);
    EXPECT_EQ(kinds.size(), 30u);
}

TEST(ChallengeSets, ComeAnewEachDayAndEachMondayAndSaySoOnce) {
    Regular player;
    std::set<int> before, ever;
    for (int day = 0; day < 30; day++, player.server.ahead += 24h) {
        const auto daily = player.Ask(GetDailyChallengeBattlePass), again = player.Ask(GetDailyChallengeBattlePass);
        EXPECT_EQ(std::tuple(daily.f, again.f, daily.m.size()), std::tuple(day > 0, 0, 3u));
        EXPECT_EQ(IdsOf(again), IdsOf(daily));
        for (const int id : IdsOf(daily)) EXPECT_FALSE(before.contains(id));
        ever.merge(IdsOf(daily));
        before = IdsOf(daily);

        const auto weekly = player.Ask(GetWeeklyChallenge);
        EXPECT_EQ(weekly.f, day % 7 == 4) << day;
        EXPECT_EQ(weekly.restTime - daily.restTime, 24h * (6 - (day + 3) % 7));
    }
    EXPECT_GT(ever.size(), 18u);
}

TEST(ChallengeSets, OneChangeIsFreeAndMoreNeedVideos) {
    for (const bool adverts : {false, true}) {
        Regular player({.adverts = adverts});
        const auto change = [&player](const char* video) {
            return player.Ask(ExchangeBattlePass, std::string("&c_no=3&use_video=") + video);
        };
        EXPECT_NE(change("0").error, "") << "before any set";
        const std::set<int> dealt = IdsOf(player.Ask(GetDailyChallengeBattlePass));
        const auto first = change("0");
        EXPECT_EQ(first.e.value().id, first.d->c3);
        EXPECT_FALSE(dealt.contains(first.d->c3));
        EXPECT_NE(change("0").error, "");
        for (const bool allowed : {adverts, adverts, false}) EXPECT_EQ(change("1").error.empty(), allowed);
    }
}

TEST(ChallengeSets, PayOnceAndDoubleUnderTheBoost) {
    for (const int times : {1, 2}) {
        Regular player({.adverts = true});
        const auto daily = player.Ask(GetDailyChallengeBattlePass);
        const auto weekly = player.Ask(GetWeeklyChallenge);
        player.server.ahead = 4 * 24h;  // what was shown can still be claimed
        if (times == 2) player.As([](Call& call) { Grant(call, RewardType::RPUpTimeTicket, 60); });
        for (std::size_t slot = 0; slot < 3; slot++) {
            const std::string asked = "&c_num=1&c_no=" + std::to_string(slot + 1);
            const auto& day = daily.m[slot];
            const int had = player.Has(day.rt);
            EXPECT_EQ(player.Ask(ClearBattlePass, asked).ud.value().rate, player.Has(11));
            EXPECT_NE(player.Ask(ClearBattlePass, asked).error, "");
            EXPECT_EQ(player.Has(day.rt), had + times * day.rn);

            const auto& week = weekly.m[slot];
            const int points = player.Has(week.rt), other = player.Has(week.rt_2);
            EXPECT_EQ(player.Ask(ClearWeekly, asked).ud.value().mstSaleWeeklyDto.has_value(), slot == 2);
            EXPECT_NE(player.Ask(ClearWeekly, asked).error, "");
            EXPECT_EQ(std::pair(player.Has(week.rt), player.Has(week.rt_2)),
                      std::pair(points + times * week.rn, other + week.rn_2));
        }
    }
}

TEST(SeasonPass, DoublesTheWholeMatchThatBeganUnderTheBoost) {
    Regular player;
    const auto earns = [&player, entry = Entry{.generateId = player.id}](std::chrono::seconds lasts) {
        const int had = player.Has(11);
        Stake stake;
        player.As([&](Call& call) { stake = BookStart(call, entry); });
        player.server.ahead += lasts;
        player.As([&](Call& call) { BookEnd(call, entry, stake, {.rank = 4}); });
        return player.Has(11) - had;
    };
    const int plain = earns(0s);
    player.As([](Call& call) { Grant(call, RewardType::RPUpTimeTicket, 60); });
    EXPECT_EQ(earns(1h), 2 * plain);
    EXPECT_EQ(earns(0s), plain);
}

TEST(LoginBonus, ComesWithEachDaysFirstMatchAndGoesRoundInSevenDays) {
    Regular player;
    for (int day = 0; day < 8; day++, player.server.ahead += 48h) {
        const int had = player.Ask(api::Coin::GetLoginBonus).coin;
        if (day == 7) player.server.Run({"member", "1", "0"});
        const wire::CoinJson bonus = player.Play(4).coinJson.value();
        EXPECT_EQ(std::tuple(bonus.todayBonus.value().id, bonus.loginCount, bonus.bonus > 0),
                  std::tuple(day % 7 + 1, day + 1, day == 7));
        if (day < 7) EXPECT_EQ(bonus.coin, had + bonus.todayBonus->volume);
        const wire::OnlineResultJson second = player.Play(4);
        EXPECT_EQ(wire::OrEmpty(second.coinJson).loginCount, 0);
        EXPECT_EQ(second.coin, bonus.coin);
    }
}

TEST(LoginBonus, ComesAgainAfterAClockThatRanAhead) {
    for (const auto& [ahead, comes] : {std::pair(24h, false), {24h * 365, true}}) {
        Regular player;
        player.server.ahead = ahead;
        EXPECT_EQ(player.Play(4).coinJson.value().loginCount, 1);
        player.server.ahead = 0h;
        EXPECT_EQ(wire::OrEmpty(player.Play(4).coinJson).loginCount, comes ? 2 : 0);
        player.server.ahead = 48h;
        EXPECT_EQ(player.Play(4).coinJson.value().loginCount, comes ? 3 : 2);
    }
}

TEST(Multipliers, RaiseOnlyAPaidStakeOfTheRunningWeekend) {
    Regular player;
    EXPECT_FALSE(player.Ask(api::Online::GetOnline).magnificationEvent);
    player.server.ahead = 48h;
    const wire::OnlineJson home = player.Ask(api::Online::GetOnline);
    const int event = home.magnificationEvent.value().id;
    EXPECT_EQ(home.mstMagnications.size(), 9u);

    EXPECT_EQ(player.Play(1, event, 300).getCoin, 100) << "a beginner";
    player.As([](Call& call) { StoreRung(call.database, call.player, GameType::Tonpu, {.gradePoint = 30}); });
    for (int game = 0; game < 5; game++) EXPECT_EQ(player.Play(1, event, 300).getCoin, 100) << "a free play";
    const struct {
        int event, rate, rank, gain, ofMultiplier;
    } cases[] = {
        {event, 300, 1, 300, 300}, {event, 200, 4, -200, -100}, {event, 250, 1, 0, 0}, {event - 1, 300, 1, 0, 0}};
    for (const auto& c : cases) {
        const int had = player.Has(3);
        const wire::OnlineResultJson told = player.Play(c.rank, c.event, c.rate);
        EXPECT_EQ(std::tuple(told.coin, told.getCoin, told.magnificationDifference),
                  std::tuple(had + c.gain, c.gain, c.ofMultiplier))
            << c.rate;
    }
    player.As([](Call& call) { Grant(call, RewardType::FreeTimeTicket, 60); });
    EXPECT_EQ(player.Play(1, event, 300).getCoin, 100) << "a ticket";
}

}  // namespace
}  // namespace server
