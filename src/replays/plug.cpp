#include "replays/plug.h"

#include "engine/stage.h"
#include "replays/posts.h"
#include "replays/replay.h"
#include "replays/tv_screen.h"
#include "table/view/current_match.h"
#include "ui/shell.h"
#include "ui/title.h"

namespace replays {

void Plug(engine::Stage& stage) {
    stage.AddScene(ui::SceneName::TV, [](engine::Object& scene) { scene.Add<TvScreen>(); });

    auto& tv = stage.Shared<PaifuTvManager>();
    stage.Shared<ui::Shell>().titleOpened.Subscribe(tv, [&tv](ui::Title& title) {
        tv.TVTabType = TvTabType::yaku;
        title.Offer(ui::Title::Replays, ui::SceneName::TV).attention = !tv.AnyLoaded();
    });

    auto& current = stage.Shared<table::CurrentMatch>();
    current.Services().posts = &stage.Shared<Posts>();
    current.gameBuilt.Subscribe(tv, LeadBackToTv);
    current.gameBuilt.Subscribe(tv, LeadToTvOnline);
}

}  // namespace replays
