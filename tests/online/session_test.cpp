/*
 * Checks how text and replies from the server become rules, seasons, results, tuning values and
 * connection logs. Most inputs mix good parts with broken ones, to pin down whether a reader
 * rejects the whole, skips the part or keeps an earlier value. The Season tests also pass through
 * Preferences, where multipliers outlive the Season that received them.
 */
#include <gtest/gtest.h>

#include "engine/preferences.h"
#include "online/session.h"
#include "wire/online_result.h"

namespace online {
namespace {

using data::FriendGameSettingData;
using data::GameType;
using namespace std::chrono_literals;

TEST(FriendRule, IsTakenWholeOrNotAtAll) {
    const std::string usual = FriendGameSettingData().GetStringFormat(), rest = usual.substr(1);
    EXPECT_EQ(usual, "0,0,0,0,0,1,1,1,0,1,1,0,0,1,1,1,0,0,0,0,1,1,1,1,1,1,1,1,1,1,1,1,1,1,1,1,1,1");
    FriendGameSettingData rule;
    // Blanks and a plus sign around a number are accepted.
    ASSERT_TRUE(rule.SetStringFormat(" +1 " + rest));
    const std::string withoutSanma = usual.substr(0, 2 * int(rules::SettingType::Sanma) - 1);  // two characters each
    // In turn: too few values, one too many, none, no number, and a first value below and above
    // its range. A failed call must leave the rule untouched, which the comparison after the loop
    // shows.
    for (const std::string& wrong : {withoutSanma, usual + ",0", std::string(), "x" + rest, "-1" + rest, "2" + rest})
        EXPECT_FALSE(rule.SetStringFormat(wrong)) << wrong;
    EXPECT_EQ(rule.GetStringFormat(), "1" + rest);
    EXPECT_EQ(rule.GetGameType(), GameType::Hanchan);
}

TEST(FriendRule, BecomesTheValuesOfAMatch) {
    FriendGameSettingData rule;
    // Change takes a position in the setting's list of values, while Values returns the values
    // themselves.
    rule.Change(rules::SettingType::Uma, 0);
    rule.ToSanma();
    rule.Change(rules::SettingType::Local_Parenchan, 0);
    rule.Change(rules::SettingType::DefaultHavePoint, 6);
    rules::SettingValues expected;
    int setting = 0;
    // Fills the first 14 settings in order; the others keep the defaults of SettingValues.
    for (const int value : {2, 25000, 1, 0, 1, 1, 1, 5, 1, 1, 0, 1, 1, 1}) expected.At(setting++) = value;
    expected[rules::SettingType::Sanma] = rules::ON;
    EXPECT_EQ(rule.Values(), expected);
}

// The search starts at the highest id and goes down until a room is closed to the player, whatever
// the order of the list. With rate 1500 and grade 3, an open room 4 leads on to 3, while a closed
// one, or one that asks for 1501, leaves the player in 5. With is_or = 1 either the rate or the
// grade is enough; with 2 the room is not entered.
TEST(Season, ThePlayersRoomIsTheLastOneReachedFromTheBeginners) {
    const struct {
        wire::MstRoomDto fourth;
        int room;
    } cases[] = {
        {{.active = 1, .rate = 1500, .grade = 3}, 3},
        {{.active = 0}, 5},
        {{.active = 1, .rate = 1501, .grade = 3}, 5},
        {{.active = 1, .rate = 1501, .grade = 3, .is_or = 1}, 3},
        {{.active = 1, .is_or = 2}, 5},
    };
    engine::Preferences preferences;
    for (auto [fourth, room] : cases) {
        fourth.id = 4;
        const wire::OnlineJsonData block{
            .rate = 1500,
            .grade = 3,
            .mstRoomDtoList = {{.id = 3, .active = 1}, {.id = 5, .grade = 9}, fourth, {.id = 2}}};
        EXPECT_EQ(Season({.TofuData = block}, preferences).GetNowRoom(GameType::Tonpu)->id, room);
    }
}

TEST(Season, KeepsTheLastMultipliersAndNeverOffersItsDefaultOnes) {
    engine::Preferences preferences;
    preferences.SetString("MstMagnificationDatasSave", "not a table");
    // The calls below depend on their order, since each Season reads the preferences the earlier
    // one left. Three default rows exist for Tonpu throughout, yet they are never offered: the
    // answer is an empty list. Without a running event there is no list at all, hence "none".
    const auto offered = [&](wire::List<wire::MstMagnicationDto> rows, GameType type, int event = 1) {
        const Season season({.magnificationEvent = {{.id = event}}, .mstMagnications = rows}, preferences);
        EXPECT_EQ(season.MagnificationGroup(GameType::Tonpu).size(), 3u);
        const auto active = season.GetActiveMagnicationMst(type);
        if (!active) return std::string("none");
        std::string rates;
        for (const auto& row : *active) rates += GetRateString(row.rate);
        return rates;
    };
    EXPECT_EQ(offered({}, GameType::Hanchan), "");
    // Rows come back sorted by rate, and the next call gets them again from the preferences.
    EXPECT_EQ(offered({{.type = 1, .rate = 200}, {.type = 1, .rate = 50}, {.type = 1, .rate = 150}}, GameType::Hanchan),
              "x.5x1.5x2");
    EXPECT_EQ(offered({}, GameType::Hanchan), "x.5x1.5x2");
    EXPECT_EQ(offered({}, GameType::Tonpu), "");
    EXPECT_EQ(offered({}, GameType::Hanchan, 0), "none");
}

TEST(Season, OffersAndFreeDaysCountDownFromTheReply) {
    engine::Preferences preferences;
    const Season season({.HanchanData = {.restTime = 100s},
                         .sale = {{.limit = 500s}},
                         .sale_battlepass = {{.limit = 50s}},
                         .sale_grade = {{.limit = 500s}},
                         .restData = {7}},
                        preferences);
    // The 7 of restData is added to each time. The sale ends with the season's 100 s and not its
    // own 500, which gives 107; the other two keep their own limits.
    EXPECT_EQ((std::vector{season.SaleTime(), season.BattlePassSaleTime(), season.GradeSaleTime()}),
              (std::vector{107.0, 57.0, 507.0}));
    // The place in the list is the game type, so the third entry is SanmaHanchan. The first
    // entry's 5 s are over after 10, and the second has 0 to give.
    const wire::OnlineUserJson user{.onlinePlayData = {{5s, 7}, {60s, 0}, {60s, 3}, {60s, 9}}};
    EXPECT_EQ(GetOnlineFreeTicketBonusData(user, 10), (std::vector{FreeTicketBonus{GameType::SanmaHanchan, 3}}));
}

TEST(ResultText, IsReadAsFarAsItGoes) {
    // There are 17 fields between the dollar signs. Further ones are dropped, and missing or
    // unreadable numbers become 0. The 14th has five parts of its own; with four of them it is
    // dropped whole, so the 3 and 4 in the last case vanish too.
    const std::string whole = "1200$100$1510$-10$50$60$10$40$3$4$1$42000$あ$1%100,2%200=2%200=3=1500=50$7$150$12";
    const std::pair<std::string, std::string> cases[] = {
        {whole, whole},
        {whole + "$1$2$3", whole},
        {"5", "5$0$0$0$0$0$0$0$0$0$0$0$$$0$0$0"},
        {"x$2$$$$$$$$$$$$1=2=3=4", "0$2$0$0$0$0$0$0$0$0$0$0$$==0=0=0$0$0$0"},
    };
    for (const auto& [text, again] : cases)
        EXPECT_EQ(wire::OnlineResultJson::ConvertJson(text)->ConvertString(), again);
    // An empty text gives no result, not one full of zeros.
    EXPECT_FALSE(wire::OnlineResultJson::ConvertJson(""));
    const auto j = *wire::OnlineResultJson::ConvertJson(whole);
    EXPECT_EQ(
        (std::vector{j.getRate, j.needGradePoint, j.grade, j.coinJson->todayBonus->volume, j.coinJson->bonus, j.fCoin}),
        (std::vector{-10, 40, 4, 200, 50, 7}));
}

TEST(Tuning, ChangesOnlyWhatItNamesReadably) {
    OnlineGameParameter parameter;
    // Fields are split at the underscores. An empty or unreadable field leaves its parameter
    // alone, and in the list of the sixth field the x is skipped while its neighbours count.
    parameter.SetInfo("3_abc__1.5__10|6|x______1_8_9");
    parameter.SetInfo("");
    EXPECT_EQ((std::vector{parameter.FRDahai, parameter.FRCheckAlive, parameter.connectStateThrottleTime}),
              (std::vector{3.0f, 10.0f, 1.5f}));
    EXPECT_EQ(parameter.ActionReciveCheckType, (std::vector{rules::NakiType::Dahai, rules::NakiType::Reach}));
    EXPECT_EQ(parameter.ShutdownType, 1);
    // Five underscores reach the sixth field, and an empty list there clears the old one. The
    // empty text above was too short for that.
    parameter.SetInfo("_____");
    EXPECT_TRUE(parameter.ActionReciveCheckType.empty());
}

TEST(ConnectionLog, IsReadAsTheHubWritesIt) {
    using enum wire::ConnectType;
    // Ready is not logged and a repeated Disconnect is logged once, so four calls leave two
    // entries. The time is minutes and seconds without leading zeros.
    wire::GameStatus status{.paifuIndex = 12};
    for (const auto type : {Ready, Disconnect, Disconnect, Comeback})
        status.SetConnectType(type, data::DateTime(10h + 5min + 7s));
    const std::string written = status.GetLog();
    EXPECT_EQ(written, "2|12|5:7~3|12|5:7");
    DisconnectInfoData read;
    // Users are split at the hash sign. Entries with two or four parts, and the user "a", are
    // skipped without failing the read.
    ASSERT_TRUE(read.SetInfo("0=2|5#a=2|5|m#1=" + written + "~2|5|m|n"));
    EXPECT_EQ(read.nodes, (std::vector<DisconnectInfoData::Node>{{1, 12, Disconnect}, {1, 12, Comeback}}));
    EXPECT_EQ(read.nodes[0].GetLogString(), "ユーザー1が\nDisconnectになったよ");
}

}  // namespace
}  // namespace online
