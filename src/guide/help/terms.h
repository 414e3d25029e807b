#pragma once

#include <string_view>
#include <vector>

namespace guide {

struct Term {
    std::string_view word, meaning;
};

// The words of a text that a beginner may not know.
std::vector<Term> TermsIn(std::string_view text);

}  // namespace guide
