#include "online/tournament/calls.h"

#include "data/platform.h"
#include "engine/version.h"
#include "net/outbox.h"
#include "net/player.h"
#include "net/post.h"
#include "online/tournament/tournament.h"
#include "ui/main_manager.h"

namespace online {

using namespace engine;

static net::Form FormOf(Stage& stage, const GameReport& report) {
    const Tournament& tournament = stage.Shared<Tournament>();
    const table::GetsureiKaiTally& tally = report.tally;
    return {{"generateId", net::PlayerId(tournament)},
            {"eventId", tournament.EventId(report.tofuMode)},
            {"rank", report.rank},
            {"top", report.top},
            {"hora", tally.hora},
            {"hoju", tally.hoju},
            {"reach", tally.reach},
            {"startKyoku", report.startKyoku},
            {"useTicket", report.useTicket},
            {"ver", programVersion},
            {"platform", data::currentPlatform},
            {"battleCount", report.battleCount},
            {"second", report.second},
            {"playTime", report.gamePlayTime},
            {"tensu", report.tensu},
            {"horaTensu", tally.horaPointSum},
            {"mangan", tally.manganCount},
            {"haneman", tally.hanemanCount},
            {"baiman", tally.baimanCount},
            {"sanbaiman", tally.sanbaimanCount},
            {"kazoeyakuman", tally.kazoeYakumanCount},
            {"yakuman", tally.yakumanCount},
            {"hanchan", !report.tofuMode}};
}

void SetGetsureiKaiRank(Stage& stage, const GameReport& entry,
                        std::function<void(std::optional<wire::OneKyokuRankJson>)> callback) {
    net::Post(stage, api::TVGetsureiKai::SetGetsureiKaiRank, FormOf(stage, entry), std::move(callback));
}

void PostResult(Stage& stage, const GameReport& result) {
    stage.Shared<net::Outbox>().Post(api::TVGetsureiKai::SetGetsureiKaiRank, FormOf(stage, result));
}

Task<std::optional<wire::UserGetsureiKaiJson>> GetTournamentProfile(Actor& asker, int userID, int eventId,
                                                                    bool tofuMode) {
    return net::Ask(asker.GetStage(), api::TVGetsureiKai::GetUserGetsureiKai,
                    {{"generateId", net::PlayerId(asker)},
                     {"userId", userID},
                     {"ver", programVersion},
                     {"eventId", eventId},
                     {"hanchan", !tofuMode}});
}

}  // namespace online
