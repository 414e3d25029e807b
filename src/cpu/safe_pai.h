#pragma once

#include <span>
#include <vector>

#include "cpu/kinds.h"
#include "rules/match.h"

// How safe each kind of tile is to discard, read from what lies on the table.
namespace cpu {

// What every other seat has discarded, and the tile that has just passed.
std::vector<int> SafePaiSearch(const rules::Match& match, const rules::Seat& player);

// Read from the kinds that one opponent has discarded, in order.
IDValue GetSujiCount(const rules::Match& match, std::span<const int> suteHai);
IDValue GetUraSujiAndMatageiSujiCount(const rules::Match& match, std::span<const int> suteHai);

// Behind a wall: runs through a kind of which no copy is left are impossible.
IDValue GetKabeCount(const rules::Match& match, const IDCount& unOpenHaiCount);

// Kinds that an opponent may need for a yakuman of honours or for thirteen orphans.
std::vector<int> GetNakiYakuWarn(const rules::MentsuList& furoList, const rules::HaiList& suteHai);

// All of it as one danger for each kind; lower is safer.
IDValue DefiniteDahaiSearch(const rules::Match& match, const rules::Seat& targetPlayer, const IDCount& unOpenHaiCount);

}  // namespace cpu
