/*
 * Checks the books of the tournament and the rankings of both the tournament and online play:
 * entries, tickets, the order of each list, prizes and the places a diary asks for. Entrant plays
 * the game's part, sending forms to a server of its own and decoding the replies. AddRival puts
 * totals straight into a league, so lists need no matches. The tests of prizes and of the diary
 * then set server.ahead past the season's end, as both depend on a season that is over.
 */
#include <gtest/gtest.h>

#include "server/coins.h"
#include "server/tournament/standings.h"
#include "server/tournament/tickets.h"
#include "support/rivals.h"
#include "wire/diary.h"
#include "wire/online_home.h"
#include "wire/tournament.h"

namespace server {
namespace {

using namespace std::chrono_literals;
namespace calls = api::TVGetsureiKai;

struct Entrant {
    // A field that is given goes before the usual one of that name.
    template <class Record>
    Record Ask(api::Call<Record> call, net::Form form = {}) {
        const net::Form usual = {
            {"generateId", id}, {"eventId", TestSeason}, {"hanchan", 0}, {"home", 1}, {"userId", -1}};
        // The server refuses a form with a doubled field, so a usual one is added only where the
        // test gave none.
        for (const net::Field& field : usual) AddOnce(form, field);
        return *wire::Decode<Record>(server.real.Answer(call.path, net::EncodeForm(form), server.Now()).body);
    }
    bool Post(net::Form form) {
        for (const char* count : {"startKyoku", "useTicket", "tensu", "horaTensu", "battleCount", "hora", "hoju",
                                  "reach", "mangan", "haneman", "baiman", "sanbaiman", "kazoeyakuman", "yakuman"})
            AddOnce(form, {count, 0});
        return Ask(calls::SetGetsureiKaiRank, form).error.empty();
    }
    // Entry and result go through the same call. Finish leaves startKyoku out, Post fills it in as
    // 0, and that makes the form a result.
    bool Enter(bool useTicket = false) { return Post({{"startKyoku", 1}, {"useTicket", useTicket}}); }
    bool Finish(int rank) { return Post({{"rank", rank}, {"tensu", 50'000 - 10'000 * rank}, {"mangan", 1}}); }
    wire::TblUserGetsureiKaiDto Own() { return *Ask(calls::GetUserGetsureiKai).userGetsureiKai; }
    static void AddOnce(net::Form& form, const net::Field& field) {
        if (!std::ranges::count(form, field.name, &net::Field::name)) form.push_back(field);
    }

    // Declared before id, which is made by registering with it.
    TestServer server;
    std::string id = server.Register();
};

TEST(TournamentBooks, AnEntryIsALastPlaceUntilItsOneResultCorrectsIt) {
    Entrant player;
    EXPECT_FALSE(player.Finish(1)) << "without an entry";
    EXPECT_FALSE(player.Post({{"startKyoku", 1}, {"eventId", TestSeason - 1}}));
    EXPECT_FALSE(player.Enter(true));

    // An entry is booked at once as a game in last place, so walking away costs as much as losing.
    // Finish puts the real rank in place of the 4.
    ASSERT_TRUE(player.Enter());
    EXPECT_EQ(std::tuple(player.Own().total_kyoku, player.Own().total_rank), std::tuple(1, 4));
    EXPECT_FALSE(player.Finish(0));
    EXPECT_FALSE(player.Finish(5));
    EXPECT_TRUE(player.Finish(1));
    EXPECT_TRUE(player.Finish(1)) << "again, because the answer was lost; it counts for nothing";
    // The third entry is left without a result on purpose: it takes the day's last free play and
    // stays a last place in the sums below.
    EXPECT_TRUE(player.Enter() && player.Finish(1) && player.Enter());

    EXPECT_FALSE(player.Enter()) << "the day's free plays are gone";
    player.server.With([](Call& call) {
        for (const bool tofuMode : {true, false}) GrantTickets(call.database, 1, tofuMode, 2);
    });
    // Newly granted tickets are announced only when home is 1. Asking with 0 must not use the
    // announcement up; the next request does, so getTicket is 0 further down.
    EXPECT_EQ(player.Ask(calls::GetGetsureiKai, {{"home", 0}}).TofuData.getTicket, 0);
    EXPECT_EQ(player.Ask(calls::GetGetsureiKai).TofuData.getTicket, 2);
    for (const bool left : {true, true, false})
        EXPECT_EQ(player.Post({{"startKyoku", 1}, {"useTicket", 1}, {"hanchan", 1}}), left)
            << "each length has its own";
    EXPECT_TRUE(player.Enter(true) && player.Finish(1));
    const wire::GetsureiKaiJson state = player.Ask(calls::GetGetsureiKai);
    EXPECT_EQ(std::tuple(state.TofuData.ticket, state.TofuData.getTicket, state.TofuData.dailyTicket,
                         state.HanchanData.dailyTicket),
              std::tuple(1, 0, 0, 3));

    // The game that was given up has broken the run.
    const wire::TblUserGetsureiKaiDto own = player.Own();
    // Three wins and the game given up make ranks 1 + 1 + 4 + 1 = 7, and only the wins bring
    // points, 3 * 40'000.
    EXPECT_EQ(std::tuple(own.total_kyoku, own.total_rank, own.total_tensu, own.max_winning, own.total_mangan),
              std::tuple(4, 7, 120'000, 2, 3));
    player.server.ahead = 24h;
    EXPECT_TRUE(player.Enter());
    // The form still names the season of the entry, so the result is booked there although the
    // next season has begun.
    player.server.ahead = 24h * 20;
    EXPECT_TRUE(player.Finish(2)) << "a game may outlast its season";
    EXPECT_EQ(player.Own().total_second, 1);
}

// Who asks is player 1. Player 4 has played too little, and player 5 has less than no points.
void AddHandful(TestServer& server, League league) {
    // games, places, points, firsts, seconds, hands, wins, their points, deal-ins, riichi, six limits, run, longest run
    const Totals players[] = {{1, 10, 22, 300'000, 4, 2, 50, 10, 50'000, 0, 0, 3, 0, 1, 0, 2, 1, 0, 2},
                              {0, 100, 290, 2'000'000, 1, 79, 500, 50, 400'000, 0, 0, 2, 4, 2, 0, 1, 0, 0, 1},
                              {0, 5, 9, 200'000, 3, 0, 20, 0, 0, 0, 0, 0, 5, 3, 1, 0, 1, 0, 3},
                              {0, 2, 2, 100'000, 2, 0, 9, 1, 32'000, 0, 0, 0, 0, 0, 0, 0, 9, 0, 2},
                              {0, 101, 400, -5'000, 1, 0, 400, 1, 1'000, 0, 0, 0, 0, 0, 0, 0, 0, 0, 1}};
    // The order matters: the digits in the expected lists are the players' numbers.
    for (const Totals& totals : players) AddRival(server, league, totals);
}

std::string OrderOf(const auto& page) {
    std::string order;
    for (const auto& row : page.rankingDtoList) order += std::to_string(row.userId);
    // In 5213 the asker is third. If 1 is missing, find gives npos, and adding 1 wraps it to 0,
    // the rank of a player who is not listed.
    EXPECT_EQ(page.myRank, int(order.find('1') + 1));
    EXPECT_EQ(page.myRankingDto->kyoku, 10) << "listed or not";
    return order;
}

TEST(Rankings, OrderTheFifteenValues) {
    const struct {
        const char *qualified, *everyone;
    } byType[RankingTypes] = {{"5213", "52134"}, {"1352", "13452"}, {"312", "4312"}, {"213", "4213"}, {"3152", "31452"},
                              {"312", "4312"},   {"3125", "43125"}, {"215", "4215"}, {"12", "12"},    {"32", "32"},
                              {"321", "321"},    {"3", "3"},        {"12", "12"},    {"13", "413"},   {"213", "2134"}};
    // Each league gets a server of its own, so the players are numbered alike in both and one
    // table of orders serves for both.
    Entrant player;
    AddHandful(player.server, League::Hanchan);
    Entrant other;
    AddHandful(other.server, League::TournamentHanchan);
    for (int type = 0; type < RankingTypes; type++) {
        for (const bool all : {false, true}) {
            std::string order = all ? byType[type].everyone : byType[type].qualified;
            // Online play reads all and the tournament currentAll, so one form with both fields
            // fits either call.
            const net::Form form = {{"type", type}, {"all", all}, {"currentAll", all}, {"pickUp", 0}, {"hanchan", 1}};
            EXPECT_EQ(OrderOf(player.Ask(api::Online::GetOnlineRanking, form)), order) << type;
            // The tournament does not list player 5, whose points are below zero: 5213 becomes
            // 213.
            std::erase(order, '5');
            EXPECT_EQ(OrderOf(other.Ask(calls::GetGetsureiKaiRankingFromEventIdAndType, form)), order) << type;
        }
    }
}

TEST(Rankings, PayAPrizeOnceAndOnlyWhereItIsSeen) {
    Entrant player;
    AddRival(player.server, League::Tonpu, GoodSeason(1));
    EXPECT_EQ(player.Ask(api::Online::GetOnline).TofuData.lc, 0);
    player.server.ahead = 24h * 30;
    const wire::OnlineJsonData season = player.Ask(api::Online::GetOnline).TofuData;
    ASSERT_EQ(season.lc, 1);
    const auto prizeOf = [&](int eventId, int type, int all) {
        const net::Form form = {{"eventId", eventId}, {"type", type}, {"all", all}, {"pickUp", 1}};
        return wire::OrEmpty(player.Ask(api::Online::GetOnlineRanking, form).pr->pr).rn;
    };
    // The wrong season, the wrong type and the list of everyone pay nothing. This comes before the
    // right request, which must still find the prize unpaid.
    EXPECT_EQ(prizeOf(TestSeason + 1, season.lpt, 0) + prizeOf(TestSeason, 0, 0) + prizeOf(TestSeason, season.lpt, 1),
              0);
    EXPECT_EQ(prizeOf(TestSeason, season.lpt, 0), 3000);
    EXPECT_EQ(prizeOf(TestSeason, season.lpt, 0), 3000) << "named again, for a game that has not heard of it";
    // Both replies named 3000, but the coins rose by it only once.
    const wire::OnlineJson after = player.Ask(api::Online::GetOnline);
    EXPECT_EQ(std::tuple(after.coin, after.TofuData.lc), std::tuple(FirstCoins + 3000, 0));
}

TEST(Rankings, APrizeThatIsNotFetchedInTimeIsBookedOnce) {
    Entrant player;
    for (const League league : {League::Tonpu, League::TournamentTonpu, League::TournamentHanchan})
        AddRival(player.server, league, GoodSeason(1));
    player.server.ahead = 24h * 30;
    const int type = player.Ask(calls::GetGetsureiKai).TofuData.lpt;
    // Fetches the prize of the shorter tournament alone, since the usual form has hanchan 0. Two
    // prizes stay behind.
    player.Ask(calls::GetGetsureiKaiRankingFromEventIdAndType, {{"type", type}, {"currentAll", 0}, {"pickUp", 1}});
    // Day 30 shows only the 3000 that was fetched. By day 60 the other two have been booked
    // unasked, 3000 + 2 * 3000, and day 90 adds nothing.
    for (const auto& [days, coins] : {std::pair(30, 3000), {60, 9000}, {90, 9000}}) {
        player.server.ahead = 24h * days;
        player.Ask(calls::GetGetsureiKai);
        EXPECT_EQ(player.Ask(api::Online::GetOnline).coin, FirstCoins + coins) << days;
    }
}

TEST(Rankings, ListAPlayerOnceAfterAMoveToAnotherDevice) {
    Entrant player;
    AddRival(player.server, League::TournamentTonpu, GoodSeason(1));
    // A code from a player without a backup is refused, so a bare row has to be there first.
    player.server.With([](Call& call) { call.database.Run("INSERT INTO backups(player) VALUES(1)"); });
    const wire::DeviceChangeJson code = player.Ask(api::Device::CreateChangeCode);
    // From here on the new device asks; the code had to be made under the old id.
    player.id = player.server.Register();
    player.Ask(api::Device::ExecuteDeviceChange, {{"name", code.name}, {"password", code.password}});
    const auto page =
        player.Ask(calls::GetGetsureiKaiRankingFromEventIdAndType, {{"type", 0}, {"currentAll", 1}, {"pickUp", 0}});
    EXPECT_EQ(std::tuple(page.rankingDtoList.size(), page.myRank), std::tuple(1u, 1));
}

TEST(Rankings, TellTheDiaryOfSeasonsThatAreOver) {
    Entrant player;
    AddRival(player.server, League::TournamentHanchan, GoodSeason(1));
    // Entries are divided by ↂ and their fields by ↇ. The first ends in 103, the season that the
    // reply must name, and the lone question mark at the end must not spoil the others.
    const net::Form form = {{"data", "2ↇ1ↇ103ↂ3ↇ2ↇ102ↂ3ↇ7ↇ102ↂ2ↇ-1ↇ1ↂ?"}};
    EXPECT_TRUE(player.Ask(api::Diary::GetSpecialRanking, form).getsureiKaiHanchan.empty());
    player.server.ahead = 24h * 30;
    const wire::SpecialRankingJson reply = player.Ask(api::Diary::GetSpecialRanking, form);
    const wire::GetsureiKaiRankingJson page = reply.getsureiKaiHanchan.at(0);
    EXPECT_EQ(std::tuple(page.myRank, page.mstPickUpRankingDto->event_id, page.myRankingDto->kyoku),
              std::tuple(1, 103, 10));
    // A season in which the player has no place still gets its page, with rank 0.
    EXPECT_EQ(reply.onlineRankingSanmaHanchan.at(0).myRank, 0);
}

}  // namespace
}  // namespace server
