#include "online/match/online_result.h"

#include <fmt/format.h>

#include "data/reading.h"
#include "engine/lifetime.h"
#include "engine/stage.h"
#include "net/configuration.h"
#include "online/match/result_dialogs.h"
#include "online/match/result_plugs.h"
#include "services/simulated/sdk_simulation.h"
#include "table/view/game_table.h"

namespace online {

using namespace engine;

void OnlineResult::Show(const wire::OnlineResultJson& j, const std::optional<wire::PiggyBankData>& piggyBankData) {
    if (!std::exchange(show, true)) Start(Sequence(j, piggyBankData));
}

Routine OnlineResult::Sequence(wire::OnlineResultJson j, std::optional<wire::PiggyBankData> piggyBankData) {
    co_await Until([this] { return table.EffectEnd(); });
    Object& layer = table.Dialogs();
    const data::GameType type = table.Hand()->match.GameType();
    const ResultPlugs& plugs = GetStage().Shared<ResultPlugs>();

    const Weak dialog(layer.Add<RankedResultDialog>(j, type));
    co_await Until([&dialog] { return !dialog || dialog->HasCounted(); });
    // What follows lies on top of it: first the player has a moment to read his result.
    const double read = GetClock().Real() + ui::theme::reading;
    co_await Until([&] { return !dialog || GetClock().Real() >= read; });
    if (j.grade != j.prevGrade) co_await Gone(ShowGradeChange(layer, j.prevGrade, j.grade));
    if (j.grade > j.prevGrade) GradeUp(GetStage(), j.grade, type == data::GameType::Tonpu);
    if (j.coinJson) co_await Called([&](auto closed) { plugs.loginBonus(layer, *j.coinJson, closed); });
    if (j.fCoin > 0) co_await Gone(ShowFirstBonus(layer, j.fCoin));
    co_await Gone(dialog);
    if (bestScore) co_await Gone(ShowBestScore(layer, bestScore->first, bestScore->second));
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
