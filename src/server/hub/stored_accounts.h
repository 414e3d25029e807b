#pragma once

#include "server/hub/hub_accounts.h"
#include "server/server.h"

namespace server {

// The hub's players are those who have registered with this server.
class StoredAccounts : public HubAccounts {
public:
    StoredAccounts(Server& s, std::function<Time()> clock) : server(s), now(std::move(clock)) {}

    std::optional<Profile> Admit(const Entry& entry) override;
    Outcome MatchEnds(const Entry& entry, const Standing& standing) override;

private:
    Server& server;
    std::function<Time()> now;
};

}  // namespace server
