#pragma once

#include <optional>

#include "rules/match.h"
#include "rules/tensu_info.h"

namespace rules {

// The answer to "may this seat win?"
struct Hora {
    std::optional<TensuInfo> tensuInfo;
    const char* error = "";  // why not, for the player; empty when the hand is not complete

    explicit operator bool() const { return tensuInfo.has_value(); }
};

// `haiList` is the concealed hand without the winning tile `last`. The seat keeps `agariType`.
Hora IsHora(const Match& match, Seat& player, HaiSpan haiList, HaiData* last, AgariType agariType);

// A computer player's look-ahead: would drawing `last` win, and what for? It knows no ura dora and no luck of the
// moment. With `opened` a closed hand counts as one that has called. Whoever has split the hand already hands the
// splits in.
std::optional<TensuInfo> SimulateHora(const Match& match, const Seat& player, HaiSpan haiList, HaiData* last,
                                      bool opened = false, const std::vector<MentsuComp>* mentsuCompList = nullptr);

// Thirteen unconnected tiles and a pair: wins without being complete, on the first draw and where the rule is on.
std::optional<TensuInfo> ShisanPuto(const Match& match, Seat& player);

}  // namespace rules
