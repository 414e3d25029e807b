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
using table::MahjongManager;
using table::PlayerBase;

AIPlayer::AIPlayer(MahjongManager& manager, int seatIndex) : Opponent(manager, seatIndex) {}

bool AIPlayer::IsKuikae() const {
    const table::MatchState& match = mahjongManager.match;
    return match.OnlyCPUMode() || match.GetsureiKaiMode() || Opponent::IsKuikae();
}

void AIPlayer::JudgeAgariDome(int nowRank, std::function<void(bool)> finish) {
    const bool extended =
        (aIParameters && aIParameters->exMode) || mahjongManager.services.aIParameterTable.AIUsuallyChenged;
    if (mahjongManager.Replaying() || !extended)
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

engine::Routine AIPlayer::SelectDaHai() {
    const double startThinkTime = mahjongManager.services.clock.Real();
    daHai = co_await DahaiSelectThink(Look(*this));
    co_await JudgeWait(startThinkTime);
    DaHaiSelect();
}

engine::Routine AIPlayer::SelectNaki() {
    const NakiAnswer answer = co_await NakiSelect(Look(*this), nakiType, nakiParam->hai);
    if (answer.targetNakiMentsu) targetNakiMentsu = answer.targetNakiMentsu;
    Answer(answer.type);
}

// A seat that the record names begins without parameters, and may have to go on by itself when the record ends.
static int LevelOf(const PlayerBase& player) {
    int setting = int(SettingType::Player1_CPULevel);
    for (const PlayerBase* seat : player.mahjongManager.AllPlayer()) {
        if (seat == &player) break;
        setting += !seat->IsUser();
    }
    return player.mahjongManager.match.settingValues.At(setting);
}

Situation Look(PlayerBase& player) {
    if (!player.aIParameters) {
        player.aIParameters = player.mahjongManager.services.aIParameterTable.GetAIParaMeters(LevelOf(player));
        player.SetAiValue(player.rank, player.rankUpNeedPoint, player.topNeedPoint);
    }
    return Look(player, *player.aIParameters, player.random);
}

Situation Look(PlayerBase& player, table::AIParameters& parameters, engine::Random& random) {
    const MahjongManager& manager = player.mahjongManager;
    const table::TableServices& services = manager.services;
    Situation situation{.match = manager.match,
                        .player = player,
                        .aIParameters = parameters,
                        .levels = services.aIParameterTable,
                        .random = random,
                        .unOpenHaiList = GetUnOpenhaiList(manager, player),
                        .rank = player.rank,
                        .rankUpNeedPoint = player.rankUpNeedPoint,
                        .turnCount = player.turnCount,
                        .point = player.point,
                        .thisTurnReach = player.thisTurnReach,
                        .dahaiForceId = services.store.debug.DaHaiSelectForceID(player.index),
                        .nakiRandomPercent = services.store.debug.AINakiRandamPar()};
    for (const PlayerBase* seat : manager.AllPlayer()) {
        situation.genbutsuHai.push_back(seat->genbutsuHai);
        if (seat != &player) situation.bestOtherPoint = std::max(situation.bestOtherPoint, seat->point);
    }
    return situation;
}

std::unique_ptr<PlayerBase> MakeAIPlayer(MahjongManager& manager, int index, bool) {
    return std::make_unique<AIPlayer>(manager, index);
}

}  // namespace cpu
