#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "guide/help/help_hai.h"

namespace guide {

struct HelpYakuModel {
    std::string kanjiName, katakanaName;
    std::string menzenInfo, furoInfo;  // han closed and open; "-": it needs a closed hand
    std::string des;
    HelpHaiModels helpHaiModelList;
};

// All that scores, in the order in which it is shown.
std::vector<HelpYakuModel> LoadHelpYakuModel();

// Six fields between '^'; the last holds entries "id,naki,reverse" between '_'. A damaged entry is logged and read as
// far as it goes.
HelpYakuModel ReadYakuRow(std::string_view row);

}  // namespace guide
