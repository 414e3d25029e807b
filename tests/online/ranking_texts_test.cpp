/*
 * Compares finished display texts and profile figures with expected ones, built from small server
 * replies written out in each test. The first tests cover season captions, reward brackets and
 * remaining time. The last two send a reply through ProfileOf and look at the resulting figures
 * and at their links to rankings.
 */
#include <gtest/gtest.h>

#include "online/ranking/event_manager.h"
#include "online/ranking/profile.h"
#include "online/ranking/season_list.h"
#include "wire/prizes.h"

namespace online {
namespace {

using records::RankingType;

// The first number fixes the month, and its distance from the second gives the count: 402 - 56 + 1
// = 347. As 13 is July 2018, 402 lies 389 months later, in December 2050. Numbers outside 13 to
// 402 give an empty caption.
TEST(RankingTexts, SeasonsAreCountedFromTheLeaguesFirst) {
    EXPECT_EQ(SeasonCaption(13, 13), "<color=#a9c580>第1回</color> 2018年7月");
    EXPECT_EQ(SeasonCaption(402, 56), "<color=#a9c580>第347回</color> 2050年12月");
    EXPECT_EQ(SeasonCaption(12, 13) + SeasonCaption(403, 2), "");
}

// The first number of a row is the last rank it covers, so rank 2 falls to the row of 3 and gets
// 20. Ranks 0 and 11 find no row, and OrEmpty turns that into an amount of 0.
TEST(RankingTexts, ARankFindsItsBracket) {
    for (const auto& [rank, amount] : {std::pair(0, 0), {1, 30}, {2, 20}, {3, 20}, {10, 10}, {11, 0}})
        EXPECT_EQ(wire::OrEmpty(wire::GetReward({{1, 3, 30}, {3, 3, 20}, {10, 3, 10}}, rank)).rn, amount) << rank;
}

TEST(RankingTexts, AnEventsRewardTellsItsRank) {
    const wire::MstEventDto event{
        .reward_number1 = 1000, .reward_number2 = 500, .reward_number3 = 300, .reward_join = 50};
    // A reward need not equal a prize: 2000 exceeds the first prize of 1000 and still tells rank
    // 1. The 50 for joining tells no rank.
    for (const auto& [reward, rank] : {std::pair(2000, " 【1位】"), {500, " 【2位】"}, {50, ""}, {1, ""}})
        EXPECT_EQ(EventRewardText(event, reward), std::string("イベント参加報酬") + rank);
    // 90061 seconds are a day, an hour, a minute and a second, but from a day upwards the days
    // alone are shown.
    EXPECT_EQ(GetRestTimeStrint(90061), "<size=16>あと</size>1日");
    EXPECT_EQ(GetRestTimeStrint(3599), "00:59:59");
}

TEST(Profile, OnlineFallsBackOnTheTotalsAndLinksNothing) {
    const wire::UserOnlineJson reply{.userOnline = {{.rate = 1534.7f,
                                                     .grade = -3,
                                                     .total_rank = 20,
                                                     .total_kyoku = 8,
                                                     .total_tensu = 123'456'789,
                                                     .total_hora = 45,
                                                     .total_battle_count = 200}}};
    const Profile own = ProfileOf(reply, {.isUser = true}, data::GameType::Tonpu, true);
    // The rate is cut, not rounded, and a negative grade becomes 0.
    EXPECT_EQ(std::tuple(own.rate, own.grade, *own.player.paid), std::tuple("1534", 0, true));
    EXPECT_FALSE(*ProfileOf(reply, {}, data::GameType::Tonpu, true).player.paid);
    // Stops the test here on a wrong size, since the next lines index into the list.
    ASSERT_EQ(own.figures.size(), 18u);
    // 20 / 8 games gives 2.50, and below 45 / 200 hands gives 22.50.
    EXPECT_EQ(own.figures[0].text, "2.50<size=18>位</size>");
    EXPECT_EQ(own.figures[4].name + own.figures[4].text, "和了率22.50<size=18>%</size>");
    EXPECT_EQ(own.figures[7].text, "123456789<size=18>点</size>");
    EXPECT_EQ(std::ranges::count(own.figures, RankingType::None, &Profile::Figure::rankIn), 18);
}

TEST(Profile, TheTournamentLinksWhatIsRankedAndHasAValue) {
    const wire::UserGetsureiKaiJson reply{.userGetsureiKai = {{.total_rank = 20, .total_kyoku = 8, .total_mangan = 1}},
                                          .rate = -1,
                                          .rankInList = {1, 1, 0}};
    // The last argument chooses between the running tournament and a past one, which has 8 figures
    // and shows a dash where the running one shows 0%.
    const Profile now = ProfileOf(reply, {}, true), old = ProfileOf(reply, {}, false);
    EXPECT_EQ(now.rate, "-");
    EXPECT_EQ(now.figures[4].text, "0<size=18>%</size>");
    EXPECT_EQ(now.figures[1].rankIn, RankingType::Taisen);
    // Two entries of rankInList are set, yet one figure is linked, because a link also needs a
    // value.
    EXPECT_EQ(std::ranges::count(now.figures, RankingType::None, &Profile::Figure::rankIn), 17);
    EXPECT_EQ(old.figures.size(), 8u);
    EXPECT_EQ(std::tuple(old.figures[1].rankIn, old.figures[4].text), std::tuple(RankingType::None, " - "));
}

}  // namespace
}  // namespace online
