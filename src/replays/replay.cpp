#include "replays/replay.h"

#include "engine/log.h"
#include "engine/stage.h"
#include "replays/paifu_tv_manager.h"
#include "table/view/game.h"
#include "ui/dialog.h"

namespace replays {

void Tv(table::Game& game) {
    game.Leave(data::SceneName::TV, [&match = game.Match()] { match = table::MatchState(); });
}

void TvTabOnline(table::Game& game) {
    game.GetStage().Shared<PaifuTvManager>().TVTabType = TvTabType::online;
    Tv(game);
}

void LeadBackToTv(table::Game& game) {
    if (!game.Match().tvTab) return;
    const auto back = [&game] { Tv(game); };
    game.Events().homeWay.Subscribe(game, [back](table::HomeWay& way) { way.go = back; });
    game.Events().handEndWays.Subscribe(game, [back](const table::HandResult&, table::Ways& ways) {
        std::ranges::find(ways, "next", &table::Way::name)->go = back;
    });
}

void LeadToTvOnline(table::Game& game) {
    game.Events().settlementWays.Subscribe(game, [&game](table::Ways& ways) {
        if (!game.Match().OnlineMode() || game.Match().friendOnlineMode) return;  // nobody keeps the hands of friends
        ways.insert(ways.begin(), {.name = "replays",
                                   .label = "牌譜",
                                   .style = ui::theme::link,
                                   .go = [&game] { TvTabOnline(game); },
                                   .aside = true});
    });
}

void LoadFailure(engine::Actor& by) { ui::TempDialog::Open(by, "再生できません", "牌譜を読み込めませんでした。"); }

void KyokuDataPrint(const table::MatchState& match) {
    const table::ReproductionKyokuData& record = match.reproduction;
    engine::LogInfo(record.startYamaHaiOriginalIDList.empty() ? "KyokuData is Empty!!" : record.GetStringFormat());
}

}  // namespace replays
