#include "rules/furiten.h"

#include <algorithm>

#include "rules/debug_log.h"
#include "rules/names.h"

namespace rules {

static Furiten Refuse(Furiten furiten, const Seat& player, const char* reason, const HaiData* hai) {
    if (debugLog)
        debugLog(GetName(player.fan) + " " + player.playerName + "\nフリテンであがれない\n " + reason +
                 ToString(hai->haiName));
    return furiten;
}

Furiten IsFuriten(const Match& match, const HaiData* last, const Seat& player, AgariType agariType,
                  const MachiList& machi) {
    if (agariType != AgariType::Ron || match.settingValues.IsOn(SettingType::FuritenAgari)) return Furiten::None;

    for (const HaiData* dahai : player.daHaiAllList)
        for (const MachiInfo& m : machi)
            if (std::ranges::find(m.hai, dahai->id, &HaiData::id) != m.hai.end())
                return Refuse(Furiten::Dahai, player, "捨てた牌であがっている\n", dahai);

    if (player.doujunFuritenFlag)
        return Refuse(Furiten::Doujun, player,
                      "自分のツモが来る前に相手が自分のアガリ牌を捨ててロンしなかったもしくはフリテンで出来なかった\n ",
                      last);

    bool reach = false;
    for (const PlayLog& log : match.playLog) {
        if (log.player != &player) continue;
        reach |= log.playLogType == PlayLogType::Reach;
        if (reach && (log.playLogType == PlayLogType::RonCancel || log.playLogType == PlayLogType::RonReachImpossible))
            return Refuse(Furiten::Reach, player, "リーチ時にロンをキャンセルした\n", last);
    }
    return Furiten::None;
}

std::vector<int> DahaiFuritenCheck(const Seat& player, const std::vector<int>& machiIds, const HaiData* dahai) {
    std::vector<int> discarded;
    for (const int id : machiIds)
        if ((dahai && dahai->id == id) ||
            std::ranges::find(player.daHaiAllList, id, &HaiData::id) != player.daHaiAllList.end())
            discarded.push_back(id);
    return discarded;
}

}  // namespace rules
