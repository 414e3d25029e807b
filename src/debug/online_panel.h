#pragma once

#include <optional>
#include <string>
#include <vector>

#include "engine/widgets.h"
#include "table/record/reproduction.h"

namespace table {
class MahjongManager;
}
namespace online {
class OnlineGameManager;
}

namespace debug {

// The page of the panel for an online hand.
class OnlineGameDebugManager : public engine::Column {
public:
    OnlineGameDebugManager(table::MahjongManager& h, online::OnlineGameManager& coordinator);
    OnlineGameDebugManager(const OnlineGameDebugManager&) = delete;

protected:
    void OnFrame() override;

private:
    void Debug_RandomNaki();
    void Debug_ErrorSet(bool active);
    void Debug_CurrentPlayerTehai();

    table::MahjongManager& hand;
    engine::Weak<online::OnlineGameManager> onlineGameManager;
    engine::Text* onlineDebugText;
};

// A seat's clocks and actions as one text.
struct OnlinePlayerAction {
    enum class UserState { Connect, Disconnect, Restarting, SubDisconnect };
    explicit OnlinePlayerAction(int playerCount) : userState(std::size_t(playerCount)) {}

    void AddAction(table::ReproductionAction action) { actionList.push_back(std::move(action)); }
    std::string GetStringFormat() const;
    static std::optional<OnlinePlayerAction> Read(std::string_view text, int playerCount);
    bool operator==(const OnlinePlayerAction&) const = default;

    int userHaveTime = 0, userOperation = 0;
    std::vector<UserState> userState;
    std::vector<table::ReproductionAction> actionList;
};

}  // namespace debug
