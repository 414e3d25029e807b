#pragma once

#include <optional>
#include <string>
#include <vector>

#include "rules/mentsu.h"

namespace table {

// What a seat is asked.
struct NakiParam {
    rules::HaiData* hai = nullptr;  // just drawn, or given by another seat
    // For a call: how many seats play between this one and the discarder. 0: the discarder plays next.
    int who = -1;
    std::vector<rules::NakiType> nakiType{};  // what it may declare; to pass comes last
};

// What it answers.
struct Declaration {
    rules::NakiType type = rules::NakiType::AfterNakiPass;
    std::optional<rules::Mentsu> mentsu{};  // what a call or a kan builds
};

std::string ToString(rules::NakiType type);  // its name in the code, for logs

}  // namespace table
