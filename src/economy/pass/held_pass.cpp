#include "economy/pass/held_pass.h"

#include "net/general.h"
#include "net/player.h"
#include "net/post.h"

namespace economy {

void HeldPass::GetSeason(bool forceLoad, std::function<void(bool)> result) {
    constexpr std::chrono::minutes WaitMinute(10);
    if (!net::HasPlayerId(*this)) return result(false);
    const std::string player = net::PlayerId(*this);
    if (std::exchange(loadedFor, player) != player) BattlePassJson.reset();
    const bool fresh = BattlePassJson && GetSeasonTime && GetClock().Now() - *GetSeasonTime < WaitMinute;
    if (fresh && !forceLoad && GetStage().Shared<net::General>().Get().IsRestrictGetSeason) return result(true);

    GetSeasonTime = GetClock().Now();
    const auto keep = [this, result = std::move(result)](std::optional<wire::BattlePassJson> reply) {
        if (reply)
            BattlePassJson.emplace(std::move(*reply));
        else
            GetSeasonTime.reset();
        result(reply.has_value());
    };
    net::Post(*this, api::BattlePass::GetSeasonData, net::PlayerForm(*this, {{"old_season", 0}}), keep);
}

HeldPass& PassOf(const engine::Actor& actor) { return actor.GetStage().Shared<HeldPass>(); }

}  // namespace economy
