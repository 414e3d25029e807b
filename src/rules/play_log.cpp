#include "rules/play_log.h"

#include "rules/names.h"
#include "rules/seat.h"

namespace rules {

std::string PlayLog::Print() const {
    static constexpr const char* names[] = {"ツモ", "打牌", "チー",     "ポン", "暗槓",           "大明槓",
                                            "加槓", "立直", "ツモ和了", "ロン", "ロンキャンセル", "ロン不可"};
    return GetName(player->fan) + "家 " + names[int(playLogType) + 1] + " " + ToString(hai->haiName) + "\n";
}

}  // namespace rules
