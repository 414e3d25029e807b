#include "online/match/online_result.h"

#include <fmt/format.h>

#include "data/reading.h"
#include "engine/stage.h"
#include "net/configuration.h"
#include "online/match/result_dialogs.h"
#include "online/match/result_plugs.h"
#include "services/simulated/sdk_simulation.h"
#include "table/view/game_table.h"

namespace online {

using namespace engine;

void OnlineResult::OnCreated() {
    table.events.settlementStands.Subscribe(
        *this, [this](const table::Settlement& settlement) { standings = settlement.dialog; });
}

void OnlineResult::Show(const wire::OnlineResultJson& j, const std::optional<wire::PiggyBankData>& piggyBankData) {
    if (!std::exchange(show, true)) Start(Sequence(j, piggyBankData));
}

Routine OnlineResult::Sequence(wire::OnlineResultJson j, std::optional<wire::PiggyBankData> piggyBankData) {
    const auto turn = [this] {
        return Until([this] { return standings && ui::FrontDialog(*this) == standings.Get(); });
    };

    co_await turn();
    Object& layer = table.Dialogs();
    const data::GameType type = table.Hand()->match.GameType();
    const ResultPlugs& plugs = GetStage().Shared<ResultPlugs>();
    layer.Add<RankedResultDialog>(j, type);
    co_await turn();
    if (j.grade != j.prevGrade) ShowGradeChange(layer, j.prevGrade, j.grade);
    co_await turn();
    if (j.grade > j.prevGrade) GradeUp(GetStage(), j.grade, type == data::GameType::Tonpu);
    if (j.coinJson) plugs.loginBonus(layer, *j.coinJson);
    co_await turn();
    if (j.fCoin > 0) ShowFirstBonus(layer, j.fCoin);
    co_await turn();
    // A first match sets a record without having broken one.
    if (bestScore && bestScore->first != 0) ShowBestScore(layer, bestScore->first, bestScore->second);
    co_await turn();
    if (piggyBankData) plugs.piggyBank(layer, *piggyBankData);
}

void GradeUp(Stage& stage, int grade, bool tofuMode) {
    constexpr int firstDan = 10;
    const std::string mark = fmt::format("GradeUpSendSave{}{}", tofuMode ? "t" : "h", grade);
    if (stage.preferences->GetInt(mark) == 1) return;
    stage.preferences->SetInt(mark, 1);
    if (grade < 1 || grade > (tofuMode ? 16 : 15)) return;

    const std::string key =
        fmt::format("{}_{}_{}{}", tofuMode ? "TP" : "HC", grade,
                    grade < firstDan ? firstDan - grade : grade - firstDan + 1, grade < firstDan ? "kyu" : "dan");
    data::Pieces tokens(stage.Shared<net::Configuration>().gradeTokens, ",");
    while (const auto entry = tokens.Next()) {
        if (!entry->starts_with(key + ":")) continue;
        stage.Shared<services::SdkSimulation>().TrackAttribution(std::string(entry->substr(key.size() + 1)));
        return LogDebug("gradeString = " + key);
    }
}

}  // namespace online
