#pragma once

#include "replays/paifu_tv_manager.h"
#include "ui/lists.h"
#include "ui/screen.h"

namespace replays {

// The replay channel: three lists of hands to watch.
class TvScreen : public ui::Screen {
public:
    TvScreen();

protected:
    void OnCreated() override;

private:
    void TabChenge(TvTabType tab);
    void Fetch();
    void Show(PaifuTvManager::List arrived);
    void ShowNotice(std::string_view sign, std::string_view text);  // in the place of the list
    void WarnOfVersion();
    void SelectNode(const PaifuTvNode& row);

    PaifuTvManager* tv = nullptr;
    PaifuTvManager::List hands;
    ui::ItemControllerLimited* list;
    engine::Weak<engine::Object> notice;
};

}  // namespace replays
