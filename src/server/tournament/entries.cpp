#include <cstdlib>

#include "data/reading.h"
#include "server/accounts.h"
#include "server/feature.h"
#include "server/online/figures.h"
#include "server/online/ladder.h"
#include "server/tournament/prizes.h"
#include "server/tournament/tickets.h"
#include "wire/diary.h"
#include "wire/tournament.h"

// The monthly tournament. Its games are played on the device; we hear of their start and of their end.
namespace server {
namespace {

// `open_season` is that of the game whose result is awaited, and below 0 once it has come; `winning` the run of first
// places before it.
constexpr const char* Tables = R"(
    CREATE TABLE IF NOT EXISTS entrants(
        player INTEGER REFERENCES players ON DELETE CASCADE, league INTEGER, first_entry TEXT,
        day INTEGER, free_plays_used INTEGER, open_season INTEGER, winning INTEGER,
        PRIMARY KEY(player, league)))";

constexpr int FreePlaysADay = 3, LastPlace = 4;
constexpr int MostHands = 1000, MostTensu = 10'000'000;  // of one game

int FreePlaysUsed(const Call& call, League league) {
    return call.database
        .Value<int>("SELECT free_plays_used FROM entrants WHERE player = ? AND league = ? AND day = ?", call.player,
                    league, call.Today())
        .value_or(0);
}

// The title asks too, but only the tournament's own screen tells of granted tickets.
wire::GetsureiKaiJsonData SeasonOf(Call& call, bool tofuMode) {
    const Season season = call.RunningSeason();
    const League league = TournamentLeague(tofuMode);
    const bool home = call.form.Int("home") == 1;
    wire::GetsureiKaiJsonData block{.eventId = season.id,
                                    .restTime = season.rest,
                                    .ticket = TicketsOf(call.database, call.player, tofuMode),
                                    .dailyTicket = FreePlaysADay - FreePlaysUsed(call, league),
                                    .startDateTime = DayText(season.start),
                                    .endDateTime = DayText(season.end),
                                    .kyokuMin = GamesToBeRanked,
                                    .getTicket = home ? TakeGrantedTickets(call.database, call.player, tofuMode) : 0};
    TellPickUp(call, league, block);
    return block;
}

// The game asks on every title, before it asks for the coins.
wire::GetsureiKaiJson GetGetsureiKai(Call& call) {
    BookForgottenPrizes(call);
    wire::GetsureiKaiJson reply{.TofuData = SeasonOf(call, true), .HanchanData = SeasonOf(call, false)};
    AskShares(&Shares::tournament, call, reply);
    return reply;
}

// The game counts as a last place until its result says otherwise: giving up gains nothing.
void BookEntry(Call& call, bool tofuMode, int season) {
    if (season != call.RunningSeason().id) throw Refusal("not the running season");
    const League league = TournamentLeague(tofuMode);
    const bool useTicket = call.form.Flag("useTicket");
    const int used = FreePlaysUsed(call, league) + !useTicket;
    if (useTicket ? TicketsOf(call.database, call.player, tofuMode) < 1 : used > FreePlaysADay)
        throw Refusal("nothing to enter with");
    if (useTicket) AddTickets(call.database, call.player, tofuMode, -1);

    Totals totals = TotalsOf(call.database, call.player, league, season);
    call.database.Run(R"(INSERT INTO entrants VALUES(?1, ?2, ?3, ?4, ?5, ?6, ?7) ON CONFLICT(player, league)
                         DO UPDATE SET day = ?4, free_plays_used = ?5, open_season = ?6, winning = ?7)",
                      call.player, league, data::ToText(call.LocalNow()), call.Today(), used, season, totals.winning);
    totals.AddGame(LastPlace, 0);
    StoreTotals(call.database, league, season, totals);
}

// A game that outlasts its season counts for the one in which it began. One that comes again, because our answer was
// lost, only gets its answer.
void BookResult(Call& call, League league, int season) {
    const auto entry = call.database.Row<int, int>(
        "SELECT open_season, winning FROM entrants WHERE player = ? AND league = ?", call.player, league);
    if (!entry || std::abs(std::get<0>(*entry)) != season) throw Refusal("no open entry");
    const auto [open, winning] = *entry;
    if (open < 0) return;
    call.database.Run("UPDATE entrants SET open_season = ? WHERE player = ? AND league = ?", -season, call.player,
                      league);

    Totals totals = TotalsOf(call.database, call.player, league, season);
    totals.games--;
    totals.rankSum -= LastPlace;
    totals.winning = winning;
    totals.AddGame(call.form.Int("rank", 1, LastPlace), call.form.Int("tensu", -MostTensu, MostTensu));
    totals.horaTensu = data::Sum(totals.horaTensu, call.form.Int("horaTensu", 0, MostTensu));
    constexpr std::pair<const char*, int Totals::*> counts[] = {
        {"battleCount", &Totals::hands}, {"hora", &Totals::hora},           {"hoju", &Totals::hoju},
        {"reach", &Totals::reach},       {"mangan", &Totals::mangan},       {"haneman", &Totals::haneman},
        {"baiman", &Totals::baiman},     {"sanbaiman", &Totals::sanbaiman}, {"kazoeyakuman", &Totals::kazoeyakuman},
        {"yakuman", &Totals::yakuman}};
    for (const auto& [field, count] : counts)
        totals.*count = data::Sum(totals.*count, call.form.Int(field, 0, MostHands));
    StoreTotals(call.database, league, season, totals);
}

wire::OneKyokuRankJson AveragesOf(Call& call, League league, int season) {
    double games = 0, ranks = 0, tensu = 0;
    for (const Totals& one : SeasonTotals(call.database, league, season)) {
        games += one.games;
        ranks += one.rankSum;
        tensu += one.tensu;
    }
    const Totals own = TotalsOf(call.database, call.player, league, season);
    return {.a_rank = float(ranks / games),
            .a_tensu = float(tensu / games),
            .m_rank = own.AverageRank(),
            .m_tensu = own.AverageTensu()};
}

wire::OneKyokuRankJson SetGetsureiKaiRank(Call& call) {
    const bool tofuMode = !call.form.Flag("hanchan");
    const int season = call.form.Int("eventId", 1, call.RunningSeason().id);
    if (call.form.Flag("startKyoku"))
        BookEntry(call, tofuMode, season);
    else
        BookResult(call, TournamentLeague(tofuMode), season);
    return AveragesOf(call, TournamentLeague(tofuMode), season);
}

// Rate and grade are those of online play at the same length.
wire::UserGetsureiKaiJson GetUserGetsureiKai(Call& call) {
    const int player = ProfiledPlayer(call);
    const int hanchan = call.form.Int("hanchan", 0, 1), season = call.form.Int("eventId");
    const League league = TournamentLeague(hanchan == 0);
    const Totals totals = TotalsOf(call.database, player, league, season);
    const Rung rung = RungOf(call.database, player, data::GameType(hanchan));
    wire::UserGetsureiKaiJson reply{.userGetsureiKai = ProfileTotals<wire::TblUserGetsureiKaiDto>(totals),
                                    .rate = rung.rate,
                                    .grade = rung.Grade()};
    reply.userGetsureiKai->rank = totals.rankSum;
    reply.userGetsureiKai->kyoku = totals.games;
    for (int type = 0; type < RankingTypes; type++)
        reply.rankInList.push_back(Ranking{league, season, type}.Lists(totals));
    return reply;
}

void TellFirstEntries(Call& call, wire::CreateDiaryJson& reply) {
    for (const auto& [league, first] : call.database.Rows<League, std::string>(
             "SELECT league, first_entry FROM entrants WHERE player = ?", call.player))
        (league == League::TournamentTonpu ? reply.getsureiKaiFirstDateTime : reply.getsureiKaiHanchanFirstDateTime) =
            first;
}

}  // namespace

Feature TournamentEntries() {
    return {.tables = Tables,
            .moved = {"entrants"},
            .functions = {{api::TVGetsureiKai::GetGetsureiKai, GetGetsureiKai},
                          {api::TVGetsureiKai::SetGetsureiKaiRank, SetGetsureiKaiRank},
                          {api::TVGetsureiKai::GetUserGetsureiKai, GetUserGetsureiKai}},
            .shares = {.firstDates = TellFirstEntries}};
}

}  // namespace server
