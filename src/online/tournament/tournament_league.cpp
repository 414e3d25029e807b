#include "online/tournament/tournament_league.h"

#include "data/platform.h"
#include "engine/version.h"
#include "net/player.h"
#include "net/post.h"
#include "online/ranking/ranking_plugs.h"
#include "online/ranking/ranking_screen.h"
#include "online/tournament/calls.h"
#include "online/tournament/tournament.h"
#include "ui/load_effect.h"
#include "ui/main_manager.h"
#include "ui/shell.h"

namespace online {
namespace {

using namespace engine;
using enum RankingTabType;

const League::Differences ofTournament{.tabs = {all, normal, lastTime, successive},
                                       .fromPicker = all,
                                       .pickedFirst = {RankingType::TotalTensu, RankingType::AverageRank},
                                       .nameInTitle = true,
                                       .everyoneCounts = true,
                                       .firstOpenPickUpSave = "FirstOpenPickUp_GetsureiKaiSave"};

// A player without a name is asked for one once in a run of the game.
struct NamePrompt : Component {
    bool nameRecommendFlag = true;
};

void NameAndIconCheck(Actor& screen) {
    Stage& stage = screen.GetStage();
    if (!ui::SaveDataOf(screen).userName.Get().empty() ||
        !std::exchange(stage.Shared<NamePrompt>().nameRecommendFlag, false))
        return stage.Shared<RankingPlugs>().bonusCheck.Send(screen);
    stage.Shared<ui::Shell>().openNameDialog({[there = Weak(screen)](bool) {
        if (there) NameAndIconCheck(*there);
    }});
}

class GetsureiKaiLeague final : public League {
public:
    GetsureiKaiLeague(Tournament& held, bool eastOnly)
        : League(ofTournament, eastOnly ? data::GameType::Tonpu : data::GameType::Hanchan),
          tournament(held),
          tofuMode(eastOnly) {}

    Season GetSeason() const override { return SeasonOf(tournament.Get(tofuMode)); }
    void ClearPendingPrize() override { tournament.Get(tofuMode)->lc = 0; }
    int FirstEventId() const override { return data::RecordData::ServerSaveGetsureiKaiEventEventID; }
    bool HasAllTypes() const override { return tournament.RankingChenged(); }
    void RankingShown(Actor& screen) override { NameAndIconCheck(screen); }

    std::string CoverOfPastSeason() const override {
        if (tournament.EventId(true) > FirstEventId()) return "";
        return "ランキング表示まであと\n" + tournament.GetRestTimeString();
    }

    Task<std::optional<RankingPage>> Load(int eventId, bool everyone, RankingType type) override {
        const data::SaveData& saved = ui::SaveDataOf(tournament);
        const auto reply =
            co_await net::Ask(tournament.GetStage(), api::TVGetsureiKai::GetGetsureiKaiRankingFromEventIdAndType,
                              {{"generateId", net::PlayerId(tournament)},
                               {"eventId", eventId},
                               {"currentAll", everyone},
                               {"ver", programVersion},
                               {"platform", data::currentPlatform},
                               {"type", type},
                               {"pickUp", GetSeason().lc},
                               {"hanchan", !tofuMode}});
        if (!reply) co_return std::nullopt;
        const auto stays = [type](const auto& row) { return row.totalTensu >= 1 && CheckEffective(row, type); };
        co_return PageOf(*reply, type, stays, [&](const wire::GetsureiKaiRankingDto& row, int rank) {
            return RankingEntry{.userId = row.userId,
                                .rank = rank,
                                .isUser = rank == reply->myRank,
                                .name = row.name,
                                .icon = row.icon,
                                .degree = row.degree > 0 ? row.degree : saved.userDegree,
                                .kyoku = row.kyoku};
        });
    }

    // Every link asks first: it may lead to another tab.
    Routine OpenProfile(Actor& by, RankingEntry of, ProfileLinks links) override {
        const ui::Loading loading(by);
        const auto reply = co_await GetTournamentProfile(by, of.userId, tournament.EventId(tofuMode), tofuMode);
        if (reply && reply->userGetsureiKai)
            OpenProfileDialog(by, ProfileOf(*reply, of, tournament.RankingChenged()), {links.open});
    }
    void OpenFromProflie(Actor& by, RankingType type) override {
        OpenRanking(by, TournamentLeague(by.GetStage(), tofuMode), type, normal);
    }

private:
    Tournament& tournament;
    const bool tofuMode;
};

}  // namespace

std::shared_ptr<League> TournamentLeague(Stage& stage, bool tofuMode) {
    return std::make_shared<GetsureiKaiLeague>(stage.Shared<Tournament>(), tofuMode);
}

}  // namespace online
