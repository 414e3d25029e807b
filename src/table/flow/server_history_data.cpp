#include "table/flow/server_history_data.h"

#include <algorithm>

#include "rules/hai_utility.h"
#include "rules/shanten.h"
#include "rules/tensu_info.h"
#include "table/flow/mahjong_manager.h"
#include "table/flow/table_view.h"

namespace table {

using namespace rules;

std::string HaiNames(HaiSpan hai) {
    std::string names;
    for (const HaiData* tile : hai)
        if (tile) names += ToString(tile->haiName);
    return names;
}

void ServerHistoryData::KyokuEndServerDataSet(const MahjongManager& hand, const std::vector<const TableSeat*>& junban) {
    const MatchState& match = hand.match;
    const TableSeat& user = hand.User();
    const auto firstFive = [](const HaiList& list) {
        return HaiNames(HaiSpan(list).first(std::min(list.size(), std::size_t(5))));
    };
    point = user.Point();
    junmoku = hand.GetBestTurn();
    bakaze = match.ba;
    jikaze = user.fan;
    honba = match.honba;
    reachCount = hand.Result().kyotakuPoint / 1000;
    dora = firstFive(match.doraHaiList);
    uraDora = firstFive(match.uraDoraHai);
    rank = int(std::ranges::find(junban, &user) - junban.begin()) + 1;
    const HaiList all = user.GetAllTeHai();
    lastShanten = GetBestShantenAll(all, user.furo);
    isReach = user.reach;
    playerTeHai = HaiNames(Sort(all));
    for (const Mentsu& meld : user.furo) nakiHai += HaiNames(meld.HaiList());
    for (const PlayerBase* player : hand.AllPlayer())
        if (player != &user) aiLevel.push_back(player->GetAIParameters() ? player->GetAIParameters()->name : "null");
    horizontal = hand.view.Horizontal();
    restartHalfway = match.restartHalfwayMode;
    online = match.OnlineMode();
}

std::string ServerHistoryData::GetHistoryString() const {
    const auto flags = [](const auto& set) {
        std::string text;
        for (const bool flag : set) text += flag ? "●" : "×";
        return text;
    };
    std::string levels;
    for (const std::string& level : aiLevel) levels += (levels.empty() ? "" : "_") + level;
    const std::string fields[] = {
        ServerHistoryData_EndTypeString[int(endType)],
        std::to_string(point),
        std::to_string(plusPoint),
        std::to_string(hanPoint),
        std::to_string(fuPoint),
        std::to_string(junmoku),
        GetName(bakaze),
        GetName(jikaze),
        std::to_string(honba),
        std::to_string(reachCount),
        lastHai,
        dora,
        uraDora,
        std::to_string(rank),
        std::to_string(lastShanten),
        ManganTypeString[int(mankanType)],
        isReach ? "立直" : "",
        isLastGame ? "オーラス" : "",
        levels,
        playerTeHai,
        nakiHai,
        daHai,
        horizontal ? "横" : "縦",
        restartHalfway ? "再" : "",
        online ? "オンライン" : "オフライン",
        "",
        "",
        "",
        "",
        flags(yaku),
        flags(yakuman),
    };
    std::string text;
    for (const std::string& field : fields) {
        if (&field != fields) text += ',';
        text += field;
    }
    return text;
}

}  // namespace table
