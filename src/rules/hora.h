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

// `haiList` is the concealed hand without the winning tile `last`.
Hora IsHora(const Match& match, const Seat& player, HaiSpan haiList, HaiData* last, AgariType agariType);

// A computer player's look-ahead: what would a self-drawn win be worth, read in one of these ways? It knows no ura
// dora and no luck of the moment. With `opened` a closed hand counts as one that has called.
std::optional<TensuInfo> SimulateHora(const Match& match, const Seat& player, const std::vector<MentsuComp>& splits,
                                      bool opened = false);

// Thirteen unconnected tiles and a pair: wins without being complete, on the first draw and where the rule is on.
std::optional<TensuInfo> ShisanPuto(const Match& match, const Seat& player);

}  // namespace rules
