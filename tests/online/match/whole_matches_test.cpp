#include <map>
#include <set>

#include "data/reading.h"
#include "online/match/windowless.h"
#include "server/coins.h"
#include "server/hub/referee.h"
#include "server/online/ladder.h"
#include "server/online/memories.h"
#include "server/online/totals.h"
#include "support/expected_error.h"
#include "support/full_disk.h"
#include "support/log_lines.h"

namespace online {
namespace {

std::string HandName(const table::ReproductionKyokuData& record) {
    return std::to_string(int(record.ba)) + "-" + std::to_string(record.kyoku) + "-" + std::to_string(record.honba);
}

// Ranked and among friends, three and four seats, one person to four.
struct Match : TableFor {
    static int People(int number) {
        const bool three = number % 2 ? FriendRule(number).IsSanma() : number % 6 == 4;
        return std::min(1 + number / 2 % 4, wire::PlayerCount(three));
    }
    explicit Match(int number, Line line = Line::InMemory)
        : TableFor(People(number), number % 2 ? std::optional(FriendRule(number)) : std::nullopt,
                   number % 6 == 4 ? GameMode::SanmaHanchanMode : GameMode::TofuMode, number + 1, line) {
        for (Windowless& guest : guests) Watch(guest);
    }
    void Watch(Windowless& guest) {
        guest.handEnded = [this, &guest](const table::HandResult&) {
            seen.emplace_back(HandName(guest.match.reproduction), guest.match.playerPoint);
        };
    }
    void NotePoints() {
        const server::Referee& referee = *Table().GetReferee();
        if (referee.HandOver()) points[HandName(referee.Record())] = referee.Points();
    }
    bool PlayToTheEnd(const std::function<void()>& meanwhile = [] {}) {
        eachFrame = [&] {
            NotePoints();
            meanwhile();
        };
        SitDown();
        const bool ended = Until(
            [this] { return std::ranges::all_of(guests, &Windowless::matchEnded) && Table().Finished(); }, 3 * 3600);
        // Not at once: a table that is catching up can see a draw a moment before the referee.
        for (const auto& [hand, there] : seen) EXPECT_EQ(there, points[hand]) << hand;
        return ended;
    }

    std::map<std::string, std::vector<int>> points;              // the referee's, after each hand
    std::vector<std::pair<std::string, std::vector<int>>> seen;  // by the guests
};

// Does by hand what the record says of this seat.
void Follow(table::Person& me, const table::ReproductionKyokuData& record) {
    table::Player& player = *me.player;
    for (const table::ReproductionAction& action : record.recordReproductionList) {
        if (action.playerIndex != player.index || action.paifuIndex != player.table.GetPaifuIndex()) continue;
        const auto named = [&](const rules::HaiData* tile) {
            return std::ranges::count(action.haiOriginalIDList, tile->originalID) > 0;
        };
        if (me.decide && action.haiOriginalIDList.size() > 2)
            return me.decide(*std::ranges::find_if(
                me.melds, [&](const rules::Mentsu& meld) { return std::ranges::all_of(meld.HaiList(), named); }));
        if (std::ranges::count(me.buttons, action.actionType)) return player.Decide(action.actionType);
        const bool discards =
            action.actionType == rules::NakiType::Dahai || action.actionType == rules::NakiType::Reach;
        if (const rules::HaiList tiles = player.GetAllTeHai(); discards && me.MayDiscard())
            return me.Tap(*std::ranges::find_if(tiles, named));
    }
}

// The referee plays the match alone first; then people decide as its computer players did.
void PlayWithTheSameDice(int number, Line line) {
    SCOPED_TRACE(number);
    LogLines log;
    Match match(number, line);
    const rules::SettingValues rule = match.Table().Rule().Values();
    const std::vector<server::Chair*> nobody(std::size_t(wire::PlayerCount(match.Table().Rule().IsSanma())));
    server::Referee alone(rule, nobody, engine::Random(std::uint64_t(number + 1)).Derive("table", 0));
    std::map<std::string, table::ReproductionKyokuData> records;
    std::map<std::string, std::vector<int>> points;
    for (;; alone.NextHand()) {
        while (!alone.HandOver()) alone.Step(0.25);
        records[HandName(alone.Record())] = alone.Record();
        points[HandName(alone.Record())] = alone.Points();
        if (alone.MatchOver()) break;
    }

    for (Windowless& guest : match.guests)
        guest.plays = [&](table::Person& me) { Follow(me, records.at(HandName(guest.match.reproduction))); };
    bool banner = false;
    ASSERT_TRUE(match.PlayToTheEnd([&] { banner |= match.Seat(0).Shown().onlineReconnectDialog; }));
    EXPECT_EQ(match.points, points);
    EXPECT_EQ(match.seen.size(), points.size() * match.guests.size());
    EXPECT_FALSE(banner);
    EXPECT_EQ(log.Take(), "");
    for (Windowless& guest : match.guests) {
        EXPECT_EQ(guest.line.sent.empty(), line == Line::Loopback);
        EXPECT_EQ(guest.disconnects.size(), 0u);
        EXPECT_EQ(guest.store.saveData.roomIdSave.Get(), "");
        ASSERT_EQ(guest.result.has_value(), !match.Table().IsFriendRoom());
        if (guest.result) EXPECT_EQ(guest.result->rank, alone.StandingOf(guest.match.userIndex).rank);
    }
}

constexpr int SameDiceMatches = 20;

class SameDice : public testing::TestWithParam<int> {};

TEST_P(SameDice, PeopleWhoDecideAsTheComputerDidEndEveryHandWithItsPoints) {
    PlayWithTheSameDice(GetParam(), Line::InMemory);
}
INSTANTIATE_TEST_SUITE_P(Match, SameDice, testing::Range(0, SameDiceMatches));

// What the table has shown of one player, beside what the server has booked for that player.
TEST(RankedMatches, AreBookedAsTheTableSawThem) {
    Parlour<Windowless> parlour(2);
    const std::string id = parlour.server.Register();
    server::Totals seen;
    int paidWithoutDealingIn = 0;
    const auto note = [&](const table::HandResult& hand) {
        const auto ofUser = [](const auto& row) { return row.player->IsUser(); };
        const auto row = *std::ranges::find_if(hand.points, ofUser);
        const bool ron = !hand.winners.empty() && hand.agariType == rules::AgariType::Ron;
        seen.hands++;
        seen.reach += row.player->reach;
        (ron ? seen.hoju : paidWithoutDealingIn) += row.change < 0;
        for (const table::HandResult::Win& win : hand.winners)
            if (win.winner->IsUser()) seen.AddWin(win.winner->BestTensuInfo()->point, rules::ManganType::None);
        const auto place = std::ranges::find_if(hand.seisan, ofUser);
        if (place != hand.seisan.end())
            seen.AddGame(int(place - hand.seisan.begin()) + 1, row.player->Point() + place->uma);
    };
    // Two at least, and on until the player has won, dealt in and paid without dealing in.
    while (seen.games < 2 || !seen.hora || !seen.hoju || !paidWithoutDealingIn) {
        ASSERT_LT(seen.games, 30);
        Windowless& me = parlour.Arrive(id);
        me.handEnded = note;
        me.Join();
        ASSERT_TRUE(parlour.Until([&me] { return me.TableIsFull(); }));
        me.SitDown();
        ASSERT_TRUE(parlour.Until([&me] { return me.matchEnded && me.result; }, 3600));
        parlour.guests.clear();
    }

    parlour.server.As(id, [&](server::Call& call) {
        const server::Totals booked = server::CareerOf(call.database, call.player, server::League::Tonpu);
        const auto sums = [](const server::Totals& of) {
            return std::vector{of.games, of.rankSum, of.tensu, of.hands, of.hora, of.horaTensu, of.hoju, of.reach};
        };
        EXPECT_EQ(sums(booked), sums(seen));
        engine::Preferences scratch;
        data::RecordData statistics(scratch);
        statistics.SetInheritanceString(server::StatisticsOf(call, false));
        using enum data::RecordType;
        EXPECT_EQ((std::vector{statistics.GetKey(toufusenCount), statistics.GetKey(kyokuCount),
                               statistics.GetKey(userHoraCount), statistics.GetKey(userHoujuKyokuCount)}),
                  (std::vector{seen.games, seen.hands, seen.hora, seen.hoju}));
    });
}

// From now on the player pays with coins: no beginner, and without free plays.
void MustPay(server::Call& call) {
    using enum data::GameType;
    server::StoreRung(call.database, call.player, Tonpu, {.gradePoint = 40});
    while (server::FreePlaysLeft(call, Tonpu) > 0) server::UseFreePlay(call, Tonpu);
}

TEST(FriendMatches, CostNothingAndCountForNoRanking) {
    Parlour<Windowless> parlour(2);
    Windowless& host = parlour.Arrive();
    parlour.server.As(host.Id(), MustPay);
    const auto booked = [&] {
        std::vector<int> books;
        parlour.server.As(host.Id(), [&](server::Call& call) {
            const server::Totals career = server::CareerOf(call.database, call.player, server::League::Tonpu);
            books = {server::CoinsOf(call.database, call.player), career.games, career.hands};
        });
        return books;
    };
    const std::vector<int> before = booked();
    host.Join(Friends(true, data::FriendGameSettingData::Of(data::GameType::Tonpu), 3));
    ASSERT_TRUE(parlour.Until([&host] { return host.TableIsFull(); }));
    host.SitDown();
    ASSERT_TRUE(parlour.Until([&host] { return host.matchEnded; }, 3600));
    parlour.Run(10);
    EXPECT_EQ(booked(), before);
}

// A result may come late, but it comes, and nobody pays more or less for it.
TEST(RankedMatches, AreBookedOnceTheServersDiskHasRoom) {
    std::set<std::pair<std::string, int>> outcomes;
    for (const auto& [fullAtStart, fullAtEnd] : {std::pair(false, false), {true, false}, {false, true}, {true, true}}) {
        const ExpectedError start("A start is booked"), end("Results have to wait");
        const TestFolder folder;
        Parlour<Windowless> parlour(2, Line::InMemory, folder / "server.db");
        const std::string id = parlour.server.Register();
        parlour.server.As(id, MustPay);
        std::optional<FullDisk> full;

        Windowless& me = parlour.Arrive(id);
        me.Join();
        parlour.Run(5);
        if (fullAtStart) full.emplace();
        ASSERT_TRUE(parlour.Until([&me] { return me.TableIsFull(); }));
        me.SitDown();
        full.reset();
        parlour.Run(60);
        if (fullAtEnd) full.emplace();
        ASSERT_TRUE(parlour.Until([&me] { return me.matchEnded; }, 3600));
        parlour.Run(30);
        EXPECT_EQ(me.result.has_value(), !fullAtEnd);
        full.reset();
        ASSERT_TRUE(parlour.Until([&me] { return me.result.has_value(); }, 10));
        EXPECT_FALSE(me.atTitle);
        EXPECT_EQ(std::pair(start.Count(), end.Count()), std::pair(int(fullAtStart), int(fullAtEnd)));
        parlour.server.As(id, [&](server::Call& call) {
            EXPECT_FALSE(call.database.Any("SELECT * FROM open_stakes"));
            outcomes.emplace(me.result->ConvertString(), server::CoinsOf(call.database, call.player));
        });
    }
    EXPECT_EQ(outcomes.size(), 1u);
}

// Each takes seconds here. The short run has two friends at a table of three, and four people in a ranked match.
TEST(Loopback, TheSameDiceGiveTheSamePointsOverTheSocket) {
    for (int number = 0; number < SameDiceMatches; number++)
        if (number == 3 || number == 6 || std::getenv("LONG_TESTS")) PlayWithTheSameDice(number, Line::Loopback);
}

class ShakyLines : public testing::TestWithParam<int> {};

TEST_P(ShakyLines, EveryMatchEndsAndEveryHandHasTheRefereesPoints) {
    const int matches = std::getenv("LONG_TESTS") ? 50 : 10;
    for (int number = GetParam() * matches; number < (GetParam() + 1) * matches; number++) {
        SCOPED_TRACE(number);
        LogLines log;
        Match match(number);
        engine::Random dice{std::uint64_t(number)};
        const auto every = [&](double seconds) { return dice.Value() < match.frame / seconds; };
        for (Windowless& guest : match.guests) guest.line.delay = dice.Range(0, 3) * 0.1;
        const auto restart = [&](std::list<Windowless>::iterator old) {
            const std::string id = old->Id();
            Windowless& anew = *match.guests.emplace(match.guests.erase(old), match.server, id);
            match.Watch(anew);
            anew.Join({.comeback = true});
        };
        ASSERT_TRUE(match.PlayToTheEnd([&] {
            const auto guest = std::next(match.guests.begin(), dice.Range(0, int(match.guests.size())));
            if (!guest->Sits()) {
                if (guest->room.IsConnectEnd()) guest->SitDown();
                return;
            }
            ASSERT_EQ(guest->Shown().onlineErrorText, "") << guest->session.log.GetLogText();
            const double calm = guest->manager->IsReconnecting() ? 3 : 40;
            if (every(calm)) guest->line.Drop();
            if (every(calm)) guest->stage.inBackground = !guest->stage.inBackground;
            if (every(5 * calm) && guest != match.guests.begin()) guest->standsStill = 60;  // the first keeps the time
            if (every(3 * calm) && !guest->matchEnded) restart(guest);
        }));
        EXPECT_FALSE(match.seen.empty());
        EXPECT_EQ(log.Take(), "");
    }
}
INSTANTIATE_TEST_SUITE_P(Tens, ShakyLines, testing::Range(0, 10));

}  // namespace
}  // namespace online
