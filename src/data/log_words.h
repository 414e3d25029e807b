#pragma once

#include "rules/names.h"

namespace data {

// As logs and defect reports spell them: whoever reads those searches for these words.
constexpr const char* LogWord(bool flag) { return flag ? "True" : "False"; }
constexpr const char* LogWord(rules::Fan wind) {
    constexpr const char* winds[] = {"Ton", "Nan", "Sha", "Pe"};
    return winds[int(wind)];
}

}  // namespace data
