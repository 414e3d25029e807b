#pragma once

#include <string>
#include <string_view>
#include <vector>

namespace guide {

struct FAQMstChild {
    std::string title, detail;  // the question and its answer
};

struct FAQMst {
    std::string title;
    std::vector<FAQMstChild> faqMstChildList;
};

// The game's own questions. Two answers depend on whether there is an address to write to.
std::vector<FAQMst> BuiltInFAQ(std::string_view supportAddress);

}  // namespace guide
