#include "replays/posts.h"

#include <fmt/ranges.h>

#include "data/platform.h"
#include "data/store.h"
#include "engine/version.h"
#include "net/player.h"
#include "net/post.h"
#include "replays/paifu_tv_manager.h"
#include "rules/tensu_info.h"
#include "table/flow/server_history_data.h"

namespace replays {

using namespace table;

namespace {

float MeanCpuLevel(const MatchState& match) {
    const int opponents = match.PlayerCount() - 1;
    int sum = 0;
    for (int i = 0; i < opponents; i++)
        sum += match.settingValues.At(int(rules::SettingType::Player1_CPULevel) + i) + 1;
    return float(sum) / float(opponents);
}

std::string StringToArrayFormat(std::span<const int> flags) { return fmt::to_string(fmt::join(flags, "")); }

}  // namespace

int BattleTypeCode(const MatchState& match) {
    static constexpr int ranked[] = {-2, -4, -7}, friends[] = {-5, -6, -8};  // by data::GameType
    if (match.OnlineMode()) return (match.friendOnlineMode ? friends : ranked)[int(match.GameType())];
    if (match.GetsureiKaiMode()) return match.TofuMode() ? -1 : -3;
    return match.TofuMode() ? 0 : 1;
}

net::Form KyokuResultForm(std::string_view generateId, const MatchState& match, const ServerHistoryData& history) {
    return {{"generateId", generateId},
            {"data", history.GetHistoryString()},
            {"resultType", ServerHistoryData_EndTypeString[int(history.endType)]},
            {"vertical", history.horizontal ? 1 : 0},
            {"rank", history.isLastGame ? history.rank : 0},
            {"battleType", BattleTypeCode(match)},
            {"cpuLevelAvarage", fmt::to_string(MeanCpuLevel(match))}};
}

net::Form PaifuForm(std::string_view generateId, const ReproductionKyokuData& record, const PaifuHanemanInfo& win) {
    return {{"generateId", generateId},
            {"ver", engine::programVersion},
            {"description", std::string(rules::ManganTypeString[int(win.mankanType)]) + " "},
            {"han", win.hanPoint},
            {"data", record.GetStringFormat(true)},
            {"platform", data::currentPlatform},
            {"point", win.point},
            {"filterYaku", StringToArrayFormat(win.yakuNameInfo)},
            {"filterYakuman", StringToArrayFormat(win.yakumanNameInfo)},
            {"manganType", win.mankanType}};
}

void Posts::KyokuResult(const MatchState& match, const ServerHistoryData& history) {
    net::Tell(GetStage(), api::History::InsertKyokuResultNewNew, KyokuResultForm(net::PlayerId(*this), match, history));
}

void Posts::Paifu(const ReproductionKyokuData& record, const PaifuHanemanInfo& win) {
    net::Post(*this, api::TVPicup::InsertPaifu, PaifuForm(net::PlayerId(*this), record, win),
              [this](const auto& reply) {
                  engine::LogDebug(reply ? "success" : "failure");
                  if (reply) GetStage().Shared<PaifuTvManager>().HandPosted();
              });
}

}  // namespace replays
