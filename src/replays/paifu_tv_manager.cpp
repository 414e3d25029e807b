#include "replays/paifu_tv_manager.h"

#include <algorithm>
#include <utility>

#include "data/platform.h"
#include "engine/version.h"
#include "net/player.h"
#include "net/post.h"
#include "replays/replay.h"
#include "table/view/current_match.h"
#include "ui/main_manager.h"
#include "ui/scenes.h"

namespace replays {

void PaifuTvManager::Fetch(TvTabType tab, std::function<void(List)> arrived) {
    List& kept = lists[std::size_t(tab)];
    if (kept && !kept->rows.empty() && tab != TvTabType::online) return arrived(kept);
    const auto listedBy = [&kept, &arrived](auto list) {
        return [&kept, arrived, list](const auto& reply) {
            arrived(reply ? kept = std::make_shared<HandList>(list(*reply)) : nullptr);
        };
    };
    if (tab == TvTabType::online)
        net::Post(*this, api::Online::GetPaifu,
                  {{"generateId", net::PlayerId(*this)},
                   {"platform", data::currentPlatform},
                   {"ver", engine::programVersion}},
                  listedBy(ListOnline));
    else
        net::Post(*this, api::TVPicup::GetPaifuPicUp, {{"tableIndex", tab}},
                  listedBy([tab](const wire::PaifuPicUpJson& reply) { return ListPicked(reply, tab); }));
}

// An empty list is fetched anew, yet it counts as loaded: the mark at the title is not to return with every win.
void PaifuTvManager::HandPosted() {
    for (List& kept : lists)
        if (kept) kept = std::make_shared<HandList>();
}

bool PaifuTvManager::AnyLoaded() const { return std::ranges::count(lists, List()) < std::ssize(lists); }

bool PaifuTvManager::TakeVersionWarning() { return std::exchange(versionWarningFlag, false); }

std::string PaifuTvManager::SavePrefs(const PaifuTvNode& row) const {
    return "picupview" + std::to_string(row.id) + std::to_string(int(TVTabType));
}

bool PaifuTvManager::IsSaw(const PaifuTvNode& row) const { return GetStage().preferences->GetInt(SavePrefs(row)) == 1; }

void PaifuTvManager::DecisionNode(const PaifuTvNode& row) {
    table::ReproductionKyokuData record;
    if (record.SetStringFormat(row.data) != 0) return LoadFailure(*this);
    record.SetCount(record.PlayerCount());
    std::ranges::copy(row.userName, record.userName.begin());
    record.pickedYakuman = row.pickedYakuman;

    data::Store& store = ui::StoreOf(*this);
    store.preferences.SetInt(SavePrefs(row), 1);
    net::Tell(GetStage(), api::TVPicup::InsertTvWatchHistory,
              {{"generateId", net::PlayerId(*this)},
               {"paifuPicupId", row.id},
               {"platform", data::currentPlatform},
               {"tableIndex", TVTabType}},
              "InsertTvWatchHistory ");
    if (store.debug.debugMode) engine::LogInfo(record.GetStringFormat(true));

    table::MatchState& match = GetStage().Shared<table::CurrentMatch>().state;
    match.InitializeReproductionPlayMode(store, record);
    match.userIndex = row.userIndex;
    match.tvTab = TVTabType;
    ui::GoTo(*this, ui::SceneName::Game);
}

}  // namespace replays
