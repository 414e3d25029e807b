#pragma once

#include <numeric>

#include "table/record/reproduction.h"

// A hand that has just begun: the wall in order, the first draw, a pass and a call.
inline table::ReproductionKyokuData SomeHand(int players = 4) {
    table::ReproductionKyokuData hand;
    hand.settingValues[std::size_t(rules::SettingType::BattleType)] = 2;
    hand.settingValues[std::size_t(rules::SettingType::Sanma)] = players == 3;
    hand.SetCount(players);
    hand.playerPoint.assign(std::size_t(players), 25000);
    hand.startYamaHaiOriginalIDList.resize(players == 3 ? 108 : 136);
    std::iota(hand.startYamaHaiOriginalIDList.begin(), hand.startYamaHaiOriginalIDList.end(), 0);
    hand.recordReproductionList = {{2, rules::NakiType::Tsumo, {101}, 0},
                                   {2, rules::NakiType::AfterNakiPass, {}, 2},
                                   {1, rules::NakiType::Pon, {40, 41, 42}, 17}};
    hand.userName.clear();  // not part of the text
    return hand;
}
