#include "server/hub/stored_accounts.h"

#include <fmt/format.h>

#include "engine/log.h"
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
        stakes.erase(call.player);  // of a match that has failed
        statistics = StatisticsOf(call, entry.gameType == data::GameType::SanmaHanchan);
    });
    engine::Guarded("A start is booked with its result", [&] {
        int player = 0;
        Stake stake;
        As(entry, [&](Call& call) {
            player = call.player;
            stake = BookStart(call, entry);
        });
        stakes[player] = stake;
    });
    return statistics;
}

std::optional<HubAccounts::Outcome> StoredAccounts::MatchEnds(const Entry& entry, const Standing& standing) try {
    int player = 0;
    Outcome outcome;
    As(entry, [&](Call& call) {
        player = call.player;
        const auto paid = stakes.find(player);
        outcome = BookEnd(call, entry, paid == stakes.end() ? BookStart(call, entry) : paid->second, standing);
    });
    stakes.erase(player);
    failing = false;
    return outcome;
} catch (const Database::Unavailable& problem) {
    if (!std::exchange(failing, true)) engine::LogError(fmt::format("Results have to wait: {}", problem.what()));
    return {};
}

}  // namespace server
