#pragma once

#include <optional>
#include <string>

#include "rules/mentsu.h"

namespace table {

// What a seat is asked about and what it builds, from the question until the match applies the answer.
struct NakiParam {
    // For a call: the discarder's place counted from this seat in turn order, less one. 0 plays right after this
    // seat, 2 right before it.
    int who = -1;
    rules::HaiData* hai = nullptr;          // given by another seat, or just drawn
    std::optional<rules::Mentsu> mentsu{};  // what the seat builds; none when it passes
};

std::string ToString(rules::NakiType type);  // its name in the code, for logs

}  // namespace table
