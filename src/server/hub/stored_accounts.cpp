#include "server/hub/stored_accounts.h"

#include "server/accounts.h"
#include "wire/online_result.h"

namespace server {

std::optional<HubAccounts::Profile> StoredAccounts::Admit(const Entry& entry) {
    std::optional<Profile> profile;
    server.With(now(), [&](Call& call) {
        if (FindPlayer(call.database, entry.generateId)) profile = Profile{.name = entry.name};
    });
    return profile;
}

// A result changes no balance.
HubAccounts::Outcome StoredAccounts::MatchEnds(const Entry& entry, const Standing& standing) {
    const wire::OnlineResultJson result{
        .rate = Profile().rate, .rank = standing.rank, .tensu = standing.point, .name = entry.name};
    return {result.ConvertString()};
}

}  // namespace server
