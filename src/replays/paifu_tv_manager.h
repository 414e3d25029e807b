#pragma once

#include <array>
#include <functional>
#include <memory>

#include "engine/object.h"
#include "replays/hand_list.h"

namespace replays {

// What the replay channel remembers for as long as the game runs: stage.Shared<PaifuTvManager>()
class PaifuTvManager : public engine::Component {
public:
    TvTabType TVTabType = TvTabType::yaku;  // the tab that the screen opens on

    // Null after a failure. Once a picked list has hands in it, it is kept until the player has won another one.
    using List = std::shared_ptr<const HandList>;
    void Fetch(TvTabType tab, std::function<void(List)> arrived);
    void HandPosted();
    bool AnyLoaded() const;
    bool TakeVersionWarning();  // true once

    // Of the current tab.
    bool IsSaw(const PaifuTvNode& row) const;
    void DecisionNode(const PaifuTvNode& row);  // marks it, tells the server, and plays it

private:
    std::string SavePrefs(const PaifuTvNode& row) const;

    std::array<List, 3> lists;
    bool versionWarningFlag = true;
};

}  // namespace replays
