#pragma once

#include <optional>

#include "cpu/kinds.h"
#include "rules/decomposition.h"
#include "rules/match.h"

// Which kinds matter to a hand. Each result is a number of reasons for each kind; 0 means that it does not.
namespace cpu {

// Whether drawing a kind can bring the hand nearer to a form at all: a cheap question before the real count.
IDCount GetShantenDownHaiId(rules::HaiSpan haiList);  // four melds and a pair
IDCount GetShantenDownHaiIdChitoitsu(rules::HaiSpan haiList);
IDCount GetShantenDownHaiIdKokushimuso(rules::HaiSpan haiList);

// The draws that improve one of these ways of splitting the hand.
IDCount GetShantenDownHaiId_Sub(const rules::MentsuCombinationList& combList);
// What may go without loss, from the ways that are at least as near as `shanten`. None: the ways don't tell.
std::optional<IDCount> GetRemoveKouhoHai(const rules::MentsuCombinationList& combinations, rules::HaiSpan haiList,
                                         int shanten);

int TypeCount(rules::HaiSpan haiList);  // how many different kinds

}  // namespace cpu
