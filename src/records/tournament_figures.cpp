#include "records/tournament_figures.h"

#include "data/number_text.h"
#include "data/statistics.h"
#include "records/ranking_type.h"

namespace records {

namespace {

constexpr const char* nothing = " - ";
constexpr int firstEvent = data::RecordData::ServerSaveGetsureiKaiEventEventID;

std::string Whole(int value, const char* unit) {
    return value == 0 ? nothing : std::to_string(value) + GetSizeText(unit);
}

std::string Average(double sum, int count, const char* unit) {
    return count == 0 ? nothing : data::TwoDecimals(sum / count) + GetSizeText(unit);
}

std::string Rate(double part, int whole) { return Average(part * 100, whole, "％"); }

template <class Counter>
TournamentTotals TotalsOf(Counter counter) {
    using enum data::GetsureiKaiRecordType;
    return {.rank = counter(rank),
            .kyoku = counter(kyoku),
            .top = counter(topCount),
            .second = counter(secondCount),
            .battleCount = counter(battleCount),
            .hora = counter(horaCount),
            .hoju = counter(hojuCount),
            .reach = counter(reachCount),
            .tensu = counter(totalTensu)};
}

}  // namespace

ProfileTexts GetProfileFormatString(const TournamentTotals& totals) {
    return {Average(totals.rank, totals.kyoku, "位"),
            Whole(totals.kyoku, "回"),
            Rate(double(totals.top) + totals.second, totals.kyoku),
            Rate(totals.top, totals.kyoku),
            Rate(totals.hora, totals.battleCount),
            Rate(totals.hoju, totals.battleCount),
            Rate(totals.reach, totals.battleCount),
            Whole(totals.tensu, "点")};
}

std::string TournamentEvent::Title() const { return "第" + std::to_string(eventId - firstEvent + 1) + "回"; }

TournamentTotals TotalsOfAllEvents(const data::RecordData& counters, bool tofuMode) {
    return TotalsOf([&](auto type) { return counters.GetGetsureiKaiDataSum(type, tofuMode); });
}

std::vector<TournamentEvent> ListedEvents(const data::RecordData& counters, bool tofuMode) {
    std::vector<TournamentEvent> events;
    for (int id = firstEvent, last = counters.GetGetsureiKaiEventIDMax(); id <= last; id++) {
        const auto totals = TotalsOf([&](auto type) { return counters.GetGetsureiKaiData(type, id, tofuMode); });
        if (totals.kyoku >= 1 || !events.empty()) events.push_back({id, totals});
    }
    return events;
}

}  // namespace records
