#include "server/hub/stored_accounts.h"

#include "server/accounts.h"
#include "server/online/booking.h"
#include "server/online/memories.h"

namespace server {

// Nothing happens for a player who is not known, or no longer.
void StoredAccounts::As(const Entry& entry, const std::function<void(Call&)>& work) {
    server.With(now(), [&](Call& call) {
        call.player = FindPlayer(call.database, entry.generateId).value_or(0);
        if (call.player) work(call);
    });
}

std::optional<HubAccounts::Profile> StoredAccounts::Admit(const Entry& entry) {
    std::optional<Profile> profile;
    As(entry, [&](Call& call) { profile = server::Admit(call, entry); });
    return profile;
}

std::string StoredAccounts::MatchStarts(const Entry& entry) {
    std::string statistics;
    As(entry, [&](Call& call) {
        stakes[call.player] = BookStart(call, entry);
        statistics = StatisticsOf(call, entry.gameType == data::GameType::SanmaHanchan);
    });
    return statistics;
}

HubAccounts::Outcome StoredAccounts::MatchEnds(const Entry& entry, const Standing& standing) {
    Outcome outcome;
    As(entry, [&](Call& call) {
        if (const auto stake = stakes.extract(call.player)) outcome = BookEnd(call, entry, stake.mapped(), standing);
    });
    return outcome;
}

}  // namespace server
