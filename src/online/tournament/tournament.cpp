#include "online/tournament/tournament.h"

#include "data/reading.h"
#include "engine/stage.h"
#include "net/balances.h"
#include "net/outbox.h"
#include "net/player.h"
#include "net/post.h"
#include "online/tournament/tournament_game.h"
#include "ui/labels.h"
#include "ui/main_manager.h"
#include "ui/scenes.h"

namespace online {

const wire::GetsureiKaiJsonData* Tournament::Get(bool tofuMode) const {
    if (!GetsureiKaiJsonData) return nullptr;
    return tofuMode ? &GetsureiKaiJsonData->TofuData : &GetsureiKaiJsonData->HanchanData;
}

wire::GetsureiKaiJsonData* Tournament::Get(bool tofuMode) {
    return const_cast<wire::GetsureiKaiJsonData*>(std::as_const(*this).Get(tofuMode));
}

double Tournament::GetRestTime(bool tofuMode) const {
    return IsHeld() ? arrivedAt + wire::TotalSeconds(Get(tofuMode)->restTime) - GetClock().Uptime() : 0;
}

double Tournament::SaleTime(bool tofuMode) const {
    const wire::GetsureiKaiJsonData* season = Get(tofuMode);
    if (!season || !season->sale) return 0;
    return arrivedAt + wire::TotalSeconds(std::min(season->restTime, season->sale->limit));
}

bool Tournament::RankingChenged() const { return EventId(true) > 10; }
int Tournament::EventId(bool tofuMode) const { return IsHeld() ? Get(tofuMode)->eventId : 0; }

bool Tournament::IsGameWaiting() const {
    if (IsHeld() && EventId(true) == 0 && EventId(false) == 0) return false;  // no season runs in which to finish it
    return SavedTournamentGame(ui::StoreOf(*this)) || !ui::SaveDataOf(*this).tournamentEntry.Get().empty();
}

void Tournament::CountWaitingGame(bool tofuMode) {
    data::Store& store = ui::StoreOf(*this);
    const auto game = SavedTournamentGame(store);
    if (game && game->tofuMode == tofuMode) CountLastPlace(store, *game);
}

std::string Tournament::GetRestTimeString() const { return ui::TimeLeftText(GetRestTime(true)); }

void Tournament::GetGetsureiKai(const std::function<void(bool)>& result) { Start(Load(result)); }

engine::Routine Tournament::Load(std::function<void(bool)> result) {
    engine::Stage& stage = GetStage();
    // The server books old prizes as it answers. A result that still waits may better their rank.
    std::optional<wire::GetsureiKaiJson> reply;
    if (net::HasPlayerId(*this) && co_await stage.Shared<net::Outbox>().Deliver(api::TVGetsureiKai::SetGetsureiKaiRank))
        reply =
            co_await net::Ask(stage, api::TVGetsureiKai::GetGetsureiKai,
                              net::PlatformForm(*this, {{"home", ui::CurrentScene(*this) == ui::SceneName::GetsureiKai},
                                                        {"ticket", ui::SaveDataOf(*this).getsureiKaiTicket.Get()}}));
    if (reply) {
        if (IsHeld()) {  // granted tickets are named once, and the player may not have been told of them yet
            reply->TofuData.getTicket = data::Sum(reply->TofuData.getTicket, Get(true)->getTicket);
            reply->HanchanData.getTicket = data::Sum(reply->HanchanData.getTicket, Get(false)->getTicket);
        }
        GetsureiKaiJsonData = reply;
        arrivedAt = GetClock().Uptime();
        for (const bool tofuMode : {true, false})
            net::BalancesOf(*this).Replace(wire::TicketOf(tofuMode), Get(tofuMode)->ticket);
    }
    if (result) result(reply && (EventId(true) > 0 || EventId(false) > 0));
}

}  // namespace online
