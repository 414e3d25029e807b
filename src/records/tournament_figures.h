#pragma once

#include <array>
#include <string>
#include <vector>

namespace data {
class RecordData;
}

namespace records {

// What a player did in the monthly tournament, in one event or in all.
struct TournamentTotals {
    int rank = 0;   // the sum of the final ranks
    int kyoku = 0;  // games
    int top = 0, second = 0;
    int battleCount = 0;  // hands
    int hora = 0, hoju = 0, reach = 0;
    int tensu = 0;
};

// The figures of a profile, and their texts in the same order: in mark-up, " - " where there is nothing to tell.
inline constexpr std::array ProfileContentStringsOldVer = {"平均順位", "プレイ回数", "連対率", "トップ率",
                                                           "和了率",   "放銃率",     "立直率", "総合得点"};
using ProfileTexts = std::array<std::string, ProfileContentStringsOldVer.size()>;
ProfileTexts GetProfileFormatString(const TournamentTotals& totals);

struct TournamentEvent {
    int eventId;
    TournamentTotals totals;

    std::string Title() const;  // "第3回"
};

TournamentTotals TotalsOfAllEvents(const data::RecordData& counters, bool tofuMode);
// From the first event that the player entered to the latest one, also those left out in between.
std::vector<TournamentEvent> ListedEvents(const data::RecordData& counters, bool tofuMode);

}  // namespace records
