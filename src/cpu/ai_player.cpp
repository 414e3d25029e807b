#include "cpu/ai_player.h"

#include <algorithm>

#include "cpu/dahai_select.h"
#include "cpu/naki_select.h"
#include "cpu/unseen.h"
#include "data/store.h"
#include "table/flow/mahjong_manager.h"
#include "table/flow/table_services.h"

namespace cpu {

using namespace rules;
using table::PlayerBase;

bool AIPlayer::IsKuikae() const {
    const table::MatchState& match = table.match;
    return match.OnlyCPUMode() || match.GetsureiKaiMode() || Opponent::IsKuikae();
}

// With AIUsuallyChenged, as our server has it, or exMode a dealer ends the match only as first; else at any rank.
void AIPlayer::JudgeAgariDome(int nowRank, std::function<void(bool)> finish) {
    const bool extended =
        (GetAIParameters() && GetAIParameters()->exMode) || table.services.aIParameterTable.AIUsuallyChenged;
    if (table.Replaying() || !extended)
        Opponent::JudgeAgariDome(nowRank, std::move(finish));
    else
        finish(nowRank == 0);
}

void AIPlayer::MentsuSelection(const MentsuList& mentsuList, NakiType type, std::function<void(const Mentsu*)> choose) {
    const auto target = std::ranges::find_if(mentsuList, [this](const Mentsu& mentsu) {
        return targetNakiMentsu && MentsuEqual(mentsu, *targetNakiMentsu);
    });
    if (target != mentsuList.end())
        choose(&*target);
    else
        Opponent::MentsuSelection(mentsuList, type, std::move(choose));
}

engine::Routine AIPlayer::ThinkDaHai() {
    const double startThinkTime = table.services.clock.Real();
    daHai = co_await DahaiSelectThink(Look(*this));
    co_await JudgeWait(startThinkTime);
    DaHaiSelect();
}

engine::Routine AIPlayer::SelectNaki() {
    const NakiAnswer answer = co_await NakiSelect(Look(*this), Asked().nakiType, Asked().hai);
    if (answer.targetNakiMentsu) targetNakiMentsu = answer.targetNakiMentsu;
    Answer(answer.type);
}

// A seat that the record names begins without parameters, and may have to go on by itself when the record ends.
static int LevelOf(const PlayerBase& player) {
    int setting = int(SettingType::Player1_CPULevel);
    for (const PlayerBase* seat : player.table.AllPlayer()) {
        if (seat == &player) break;
        setting += !seat->IsUser();
    }
    return player.table.match.settingValues.At(setting);
}

Situation Look(PlayerBase& player) {
    if (!player.GetAIParameters())
        player.SetAIParameters(player.table.services.aIParameterTable.GetAIParaMeters(LevelOf(player)));
    return Look(player, *player.GetAIParameters(), player.random);
}

Situation Look(PlayerBase& player, table::AIParameters& parameters, engine::Random& random) {
    const table::Table& hand = player.table;
    const table::TableServices& services = hand.services;
    Situation situation{.match = hand.match,
                        .player = player,
                        .aIParameters = parameters,
                        .levels = services.aIParameterTable,
                        .random = random,
                        .unOpenHaiList = GetUnOpenhaiList(hand, player),
                        .rank = player.GetPlacing().rank,
                        .rankUpNeedPoint = player.GetPlacing().rankUpNeedPoint,
                        .turnCount = player.TurnCount(),
                        .point = player.Point(),
                        .thisTurnReach = player.ThisTurnReach(),
                        .dahaiForceId = services.store.debug.DaHaiSelectForceID(player.index),
                        .nakiRandomPercent = services.store.debug.AINakiRandamPar()};
    for (const PlayerBase* seat : hand.AllPlayer()) {
        situation.genbutsuHai.push_back(seat->GenbutsuHai());
        if (seat != &player) situation.bestOtherPoint = std::max(situation.bestOtherPoint, seat->Point());
    }
    return situation;
}

std::unique_ptr<PlayerBase> MakeAIPlayer(table::Table& table, int index, bool) {
    return std::make_unique<AIPlayer>(table, index);
}

}  // namespace cpu
