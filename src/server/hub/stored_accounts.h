#pragma once

#include <map>

#include "server/hub/hub_accounts.h"
#include "server/online/ladder.h"
#include "server/server.h"

namespace server {

// The hub's players are those who have registered with this server.
class StoredAccounts : public HubAccounts {
public:
    StoredAccounts(Server& s, std::function<Time()> clock) : server(s), now(std::move(clock)) {}

    std::optional<Profile> Admit(const Entry& entry) override;
    std::string MatchStarts(const Entry& entry) override;
    std::optional<Outcome> MatchEnds(const Entry& entry, const Standing& standing) override;

private:
    void As(const Entry& entry, const std::function<void(Call&)>& work);

    Server& server;
    std::function<Time()> now;
    std::map<int, Stake> stakes;  // by player, while the match runs: it does not outlive the server either
    bool failing = false;         // to keep results
};

}  // namespace server
