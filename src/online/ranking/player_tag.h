#pragma once

#include "engine/widgets.h"
#include "online/ranking/ranking_entry.h"

namespace online {

// A player's icon, with the name and a line of honours beside it. The user's own follows what is saved.
class PlayerTag : public engine::Row {
public:
    PlayerTag(float iconSize, const engine::TextStyle& ofName);
    PlayerTag(const PlayerTag&) = delete;

    void Show(const RankingEntry& entry);

protected:
    void OnFrame() override;

private:
    void ShowLooks(const std::string& playerName, int icon, int degree);

    engine::Image *userIcon, *userIconFrame, *userDegree, *gradeImage, *rateIcon;
    engine::Text *mainName, *detail;
    bool isUser = false;
    std::optional<std::pair<int, int>> looksShown;
};

}  // namespace online
