#pragma once

#include <string>

#include "engine/object.h"
#include "services/analytics/milestones.h"

namespace ui {
struct Account;
}

namespace services {

// Where a rewarded video has paid out.
enum class VideoEventType { Title, GameResult, CoinShop, TicketShop, DailyChallenge, ResultBonus, BattlePassPoint };

// The named events of the simulated analytics SDK: stage.Shared<Analytics>()
class Analytics : public engine::Component {
public:
    void SendPlayEvent(PlayEventType type);  // counts, and sends at a milestone; nothing without the server's time
    void SendVideoEvent(VideoEventType type);

    void LogIn(const ui::Account& account);  // starts the SDK, and tells attribution

private:
    void Begin(const std::string& generateId);
    engine::Routine Send(std::string eventName);

    bool initialized = false;
};

}  // namespace services
