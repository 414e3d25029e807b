/*
 * Checks what ranked matches do to a player's grade, coins, free plays, totals and pass points.
 * The ladder is tested alone on a Rung; the other tests run a server with one player, change its
 * books through calls such as BookStart and BookEnd, and mostly read the effect back through
 * requests like the game's. They move time by setting server.ahead. Later steps build on the coins
 * and plays that earlier ones left, so their order matters.
 */
#include <gtest/gtest.h>

#include "server/coins.h"
#include "server/online/booking.h"
#include "server/online/totals.h"
#include "server/pass/points.h"
#include "server/test_player.h"
#include "wire/online_user.h"

namespace server {
namespace {

using data::GameType;
using namespace std::chrono_literals;

struct Regular : TestPlayer {
    wire::OnlineResultJson Play(int rank, GameType type = GameType::Tonpu) {
        // The four ranks score 40'000, 30'000, 20'000 and 10'000, so a test can add up its totals
        // from the ranks alone.
        return Book({id, "A", type}, {.rank = rank, .point = 50'000 - 10'000 * rank, .hands = 4});
    }
    bool IsAdmitted(bool friendRoom = false) {
        bool admitted = false;
        As([&](Call& call) { admitted = Admit(call, {id, "A", GameType::Tonpu, friendRoom}).has_value(); });
        return admitted;
    }
};

// The first step lies at 3 points: 0 leaves 3 to go and 2 leaves 1, which a third place still
// adds. Higher up a third place costs a point (200 to 199), as does a last place (125 to 124), but
// nobody falls below 0.
TEST(Ladder, GradesFollowTheSumOfTheirPoints) {
    const struct {
        int before, rank, after, grade, need;
    } cases[] = {{0, 4, 0, 0, 3},      {0, 2, 2, 0, 1},     {2, 3, 3, 1, 0},    {124, 1, 126, 7, 0},
                 {125, 4, 124, 6, 26}, {299, 1, 301, 9, 0}, {200, 3, 199, 8, 0}};
    for (const auto& one : cases) {
        const wire::OnlineResultJson result = Rung{.gradePoint = one.before}.Climb(GameType::Tonpu, one.rank);
        EXPECT_EQ(std::tuple(result.gradePoint, result.grade, result.needGradePoint),
                  std::tuple(one.after, one.grade, one.need))
            << one.before;
    }
}

TEST(Ladder, OnlyWhoDoesNotAlwaysComeLastRises) {
    for (const GameType type : {GameType::Tonpu, GameType::Hanchan, GameType::SanmaHanchan}) {
        const int last = wire::PlayerCount(type == GameType::SanmaHanchan);
        const auto gradeAfter = [type](int matches, auto rank) {
            Rung rung;
            for (int match = 0; match < matches; match++) rung.Climb(type, rank(match));
            return rung.Grade();
        };
        EXPECT_EQ(gradeAfter(100, [&](int) { return last; }), 0);
        EXPECT_EQ(gradeAfter(5, [](int) { return 1; }), 3);
        // Takes each place in turn: 1, 2, 3, 4, 1 and so on with four players.
        EXPECT_GT(gradeAfter(100, [&](int match) { return match % last + 1; }), 4) << "an average player";
        for (const wire::MstGradeDto& row : GradesOf(type)) EXPECT_TRUE(row.p1 > row.p2 && row.p2 >= row.p3);
    }
}

TEST(OnlineBooks, BeginnersPlayFreeAndOthersPayOnceTheirFreePlaysAreGone) {
    Regular player;
    for (int game = 0; game < 5; game++) player.Play(1);
    player.As([](Call& call) { AddCoins(call.database, call.player, -50); });  // the day's login bonus
    wire::OnlineJson home = player.Ask(api::Online::GetOnline);
    // Without the bonus the coins stand at 2000 and five daily plays are left, so a beginner's
    // matches used up neither.
    EXPECT_EQ(std::tuple(home.coin, home.TofuData.rate, home.TofuData.grade, home.TofuData.dailyTicket),
              std::tuple(2000, 1600, 3, 5));
    EXPECT_EQ(std::tuple(home.HanchanData.rate, home.HanchanData.kyoku), std::tuple(1500, 0));

    // The player is no beginner any more: these five use up the daily plays, and the sixth match
    // costs 100 and returns 50 for second place.
    for (int game = 0; game < 5; game++) EXPECT_EQ(player.Play(4).coin, 2000);
    EXPECT_EQ(player.Play(2).coin, 2000 - 100 + 50);

    // Leaves 99 coins, one less than a match costs.
    player.As([](Call& call) { AddCoins(call.database, call.player, -1851); });
    EXPECT_FALSE(player.IsAdmitted());
    EXPECT_TRUE(player.IsAdmitted(true));
    player.server.ahead = 24h;
    EXPECT_TRUE(player.IsAdmitted());
}

TEST(OnlineBooks, WhatWasPaidForAMatchThatEndedWithTheServerComesBackOnce) {
    Regular player;
    // Lifts the player out of the grades that play free, where a start would take nothing to give
    // back.
    player.As([](Call& call) { StoreRung(call.database, call.player, GameType::Tonpu, {.gradePoint = 40}); });
    const auto means = [&] {
        const wire::OnlineJson home = player.Ask(api::Online::GetOnline);
        return std::pair(home.coin, home.TofuData.dailyTicket);
    };
    const auto restart = [&] { player.server.real.Start(player.server.Now()); };
    for (int game = 0; game < 7; game++) {  // the last two for coins
        const auto before = means();
        // Started and never ended. The first restart pays the stake back, and the second must find
        // nothing more to repay.
        player.As([&](Call& call) { BookStart(call, {player.id, "A"}); });
        EXPECT_NE(means(), before);
        restart();
        restart();
        EXPECT_EQ(means(), before);

        // A match booked to its end leaves no open stake, so this restart changes nothing.
        player.Play(4);
        const auto after = means();
        restart();
        EXPECT_EQ(means(), after);
    }
}

TEST(OnlineBooks, ANewSeasonCountsAnewAndTheProfileCountsAll) {
    Regular player;
    for (const int rank : {1, 1}) player.Play(rank, GameType::Hanchan);
    const Entry late{player.id, "A", GameType::Hanchan};
    Stake stake;
    // Start and end are booked apart to let the month change between them. The match counts for
    // season 103, where it began, so season 104 holds only the one played after it.
    player.As([&](Call& call) { stake = BookStart(call, late); });
    player.server.ahead = 24h * 20;
    player.As([&](Call& call) { BookEnd(call, late, stake, {.rank = 3, .point = 20'000}); });
    player.Play(2, GameType::Hanchan);

    const wire::OnlineJsonData season = player.Ask(api::Online::GetOnline).HanchanData;
    EXPECT_EQ(std::tuple(season.eventId, season.kyoku, season.rate), std::tuple(104, 1, 1560));
    // Four matches: 2 * 40'000 + 20'000 + 30'000 points, ranks 1, 1, 3 and 2 with a mean of 7 / 4,
    // and three of the four in the first two places.
    const wire::TblUserOnlineDto all = *player.Ask(api::Online::GetUserOnline, "&userId=-1&hanchan=1").userOnline;
    EXPECT_EQ(std::tuple(all.total_kyoku, all.total_tensu, all.max_winning, all.average_rank, all.average_rentai),
              std::tuple(4, 130'000, 2, 1.75f, 0.75f));
    player.As([](Call& call) { EXPECT_EQ(SeasonTotals(call.database, League::Hanchan, 103).at(0).top, 2); });
    // Not the error that asks the player to begin with a new account.
    EXPECT_EQ(player.Ask(api::Online::GetUserOnline, "&userId=2&hanchan=1").error, "no such player");
}

TEST(OnlineBooks, AMatchThatOutlastsItsMonthEarnsThePaidRewardsOfTheNext) {
    for (const bool freePass : {true, false}) {
        TestPlayer player({.freePass = freePass});
        const Entry late{player.id, "A"};
        Stake stake;
        player.As([&](Call& call) { stake = BookStart(call, late); });
        player.server.ahead = 24h * 20;
        player.As([&](Call& call) { BookEnd(call, late, stake, {.rank = 2, .point = 30'000}); });
        // By now the month in which the match ended is over too, so its rewards are listed among
        // the old ones.
        player.server.ahead = 24h * 50;
        int coins = 0;
        for (const auto& reward : player.Ask(api::BattlePass::GetSeasonData).getOldSeasonReward)
            coins += reward.item_volume;
        EXPECT_EQ(coins, freePass ? 400 : 100);
    }
}

TEST(OnlineBooks, AClockThatOnceRanAheadCostsNoPassPoints) {
    Regular player;
    player.As([](Call& call) { AddPassPoints(call, 500); });
    // The later date comes first: a look at a season far ahead shows 0 points but must not wipe
    // the 500.
    for (const auto ahead : {24h * 70, 0h}) {
        player.server.ahead = ahead;
        const auto pass = player.Ask(api::BattlePass::GetSeasonData);
        EXPECT_EQ(pass.userData->rate, ahead == 0h ? 500 : 0);
    }
}

}  // namespace
}  // namespace server
