#include "online/plug.h"

#include "engine/stage.h"
#include "online/home/online_home.h"
#include "online/match/online_match.h"
#include "online/ranking/online_rankings.h"
#include "online/report_facts.h"
#include "online/session.h"
#include "online/tournament/tournament_scene.h"
#include "table/view/current_match.h"
#include "table/view/game.h"

namespace online {

void Plug(engine::Stage& stage) {
    Session& session = stage.Shared<Session>();
    PlugReportFacts(stage);
    stage.Shared<table::CurrentMatch>().gameBuilt.Subscribe(session, [](table::Game& game) {
        if (game.Match().OnlineMode()) game.GetObject().Attach<OnlineMatch>(game);
    });
    PlugHome(stage);
    PlugRankings(stage);
    PlugTournament(stage);
}

}  // namespace online
