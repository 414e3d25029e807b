#pragma once

#include "engine/widgets.h"
#include "replays/hand_list.h"

namespace replays {

// Why a hand is worth watching, and how the match stood: in a row of the list and in the confirmation.
class HandCard : public engine::Row {
public:
    HandCard();
    HandCard(const HandCard&) = delete;
    void Show(const PaifuTvNode& row, TvTabType tab, bool watched);

private:
    engine::Image *limit, *sign;
    engine::Text *yakuInfo, *yakuYomiInfo, *kyokuInfo, *pointInfo, *timeInfo;
    engine::Object *plaque, *cover;
};

}  // namespace replays
