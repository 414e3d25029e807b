#pragma once

#include <optional>

#include "data/features.h"
#include "data/friend_rule.h"
#include "engine/object.h"
#include "engine/stage.h"
#include "net/question.h"
#include "online/home/manager.h"
#include "online/online_game_parameter.h"
#include "online/online_log.h"
#include "online/season.h"

namespace online {

// What the game knows of online play, for as long as it runs: stage.Shared<Session>()
// Every reader copes with a state that has not been loaded.
class Session : public engine::Component, public data::Online {
public:
    Session();

    // The server's records.
    std::optional<Season> OnlineJsonData;
    std::optional<wire::OnlineUserJson> OnlineUserJson;
    Manager manager;
    net::Question user, management;       // what fills these two
    void Accept(wire::OnlineJson reply);  // becomes OnlineJsonData
    bool Restore() const;                 // the hub still holds a match of this player, or its unread result

    // The friend room that is played or sought.
    const std::optional<data::FriendGameSettingData>& CustamRule() const { return custamRule; }
    int CPUCount() const { return custamRule ? custamRule->cpuCount : 0; }
    bool FriendActive() const { return custamRule.has_value(); }
    void SetCustamRule(std::string_view rule, int cpuCount);  // a text that is no rule changes nothing
    void ResetCustamRule() { custamRule.reset(); }

    OnlineGameParameter parameter;
    OnlineLog log{[this] { return data::ToDateTime(GetClock().Now()); }};
    std::string LastRoomID;
    bool hasLeftTable = false;  // by choice, so the title does not ask at once to come back
    bool OnlineActive = false;  // the title offers online play
    bool ActiveDaiso = false;   // the server says that a computer plays on for an absent player
    bool SinglePlay = false;    // a developer's switch: an online table says nothing to the hub

    bool GetOnlineActive() const;  // the player is known, and it is within the opening hours
    bool RequestShopOpen = false;  // the next visit of the home opens the shop
    bool forceOpen = false;        // a switch of the debug mode: the gate lets everybody through
    bool ForceOpen() const;

    int EventId(data::GameType type) const override;
    bool IsOnlineActive() const override { return OnlineActive; }
    bool InFriendRoom() const override { return FriendActive(); }
    bool IsTitleButton() const override { return manager.IsTitleButton(); }

protected:
    void OnCreated() override;

private:
    std::optional<data::FriendGameSettingData> custamRule;
};

inline std::optional<Season>& HeldSeason(const engine::Actor& by) {
    return by.GetStage().Shared<Session>().OnlineJsonData;
}

}  // namespace online
