#include "online/ranking/online_rankings.h"

#include "data/platform.h"
#include "engine/version.h"
#include "net/player.h"
#include "net/post.h"
#include "online/home/home.h"
#include "online/ranking/event_manager.h"
#include "online/ranking/ranking_screen.h"
#include "online/session.h"
#include "ui/main_manager.h"

namespace online {
namespace {

using namespace engine;
using enum RankingTabType;

const League::Differences ofOnlinePlay{.tabs = {lastTime, normal, all, successive},
                                       .fromPicker = normal,
                                       .pickedFirst = {RankingType::TotalTensu},
                                       .nameInTitle = false,
                                       .everyoneCounts = false,
                                       .firstOpenPickUpSave = "FirstOpenPickUp_OnlineSave"};

class OnlineLeague final : public League {
public:
    OnlineLeague(Home& at, data::GameType type)
        : League(ofOnlinePlay, type), home(at), session(at.GetStage().Shared<Session>()) {}

    Season GetSeason() const override { return SeasonOf(Held()); }
    void ClearPendingPrize() override { Held()->lc = 0; }
    int FirstEventId() const override { return data::RecordData::GetServerSaveOnlineEventEventID(gameType); }
    void PickUpOpens() override { home.RankingNoticeSeen(gameType); }

    Task<std::optional<RankingPage>> Load(int eventId, bool everyone, RankingType type) override {
        const auto reply = co_await net::Ask(home.GetStage(), api::Online::GetOnlineRanking,
                                             {{"generateId", net::PlayerId(home)},
                                              {"eventId", eventId},
                                              {"all", everyone},
                                              {"type", type},
                                              {"ver", programVersion},
                                              {"platform", data::currentPlatform},
                                              {"pickUp", GetSeason().lc},
                                              {"hanchan", gameType}});
        if (!reply) co_return std::nullopt;
        co_return PageOf(
            *reply, type, [type](const auto& row) { return CheckEffective(row, type); },
            [&](const auto& row, int rank) { return EntryOf(home, row, gameType, rank, reply->myRank); });
    }

    Routine OpenProfile(Actor& by, RankingEntry of, ProfileLinks links) override {
        return OpenOnlineProfile(by, std::move(of), gameType, std::move(links));
    }
    void OpenFromProflie(Actor& by, RankingType type) override {
        OpenRanking(by, std::make_shared<OnlineLeague>(home, gameType), type, normal);
    }

private:
    wire::OnlineJsonData* Held() const {
        return session.OnlineJsonData ? session.OnlineJsonData->Get(gameType) : nullptr;
    }

    Home& home;
    Session& session;
};

}  // namespace

void PlugRankings(Stage& stage) {
    auto& plugs = stage.Shared<HomePlugs>();
    plugs.openRanking = [](Home& home, data::GameType type, bool pickUp) {
        (pickUp ? OpenPickUp : OpenRankingPicker)(home, std::make_shared<OnlineLeague>(home, type));
    };
    plugs.eventInitialize.Subscribe(plugs, [&session = stage.Shared<Session>()](Home& home) {
        if (session.OnlineJsonData && session.OnlineJsonData->mstEventDto)
            EventInitialize(home, *session.OnlineJsonData->mstEventDto);
    });
}

}  // namespace online
