#include "guide/plug.h"

#include "engine/stage.h"
#include "guide/help/help_manager.h"
#include "guide/lessons/tutorial_list.h"
#include "guide/news/news_manager.h"
#include "guide/support/defect_reports.h"
#include "table/view/current_match.h"
#include "table/view/game.h"
#include "table/view/game_table.h"
#include "table/view/table_header.h"
#include "ui/shell.h"
#include "ui/title.h"

namespace guide {

static void JoinTitle(ui::Title& title) {
    title.Offer(ui::Title::Help, [&title] { OpenTypeHelp(title); });
    auto& news = title.GetStage().Shared<NewsManager>();
    news.OfferJump(NewsManager::JumpType::GetsureiKaiHome, title, [&title] { title.TryGetsureiKaiHome(); });
    news.OfferJump(NewsManager::JumpType::Setting, title, [&title] { title.SceneChenge(ui::SceneName::Setting); });
}

static void JoinGame(table::Game& game) {
    // At the table the question is nearly always about a yaku.
    game.Table().Header().help.Subscribe(game, [&game] {
        HelpManager& help = OpenTypeYaku(game);
        game.Events().handStarts.Subscribe(help, [&help](const auto&) { help.Close(); });
    });
    game.GetStage().Shared<DefectReports>().Join(game);
}

void Plug(engine::Stage& stage) {
    auto& shell = stage.Shared<ui::Shell>();
    auto& current = stage.Shared<table::CurrentMatch>();
    shell.titleOpened.Subscribe(shell, JoinTitle);
    current.gameBuilt.Subscribe(current, JoinGame);
    PlugLessons(stage);
}

}  // namespace guide
