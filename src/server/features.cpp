#include "server/feature.h"

namespace server {

Feature Accounts();
Feature Adverts();
Feature Backups();
Feature Coins();
Feature GeneralSettings();
Feature Ladder();
Feature Lobby();
Feature Members();
Feature Memories();
Feature SeasonsTotals();
Feature Replays();
Feature Support();
Feature Prizes();
Feature Rankings();
Feature TournamentEntries();
Feature TournamentTickets();
Feature Wallets();
Feature IconsAndDegrees();
Feature Offers();
Feature SeasonPass();
Feature PassPerks();
Feature Pieces();
Feature Challenges();
Feature LoginBonus();
Feature Multipliers();

// They are asked in this order. Pieces reads the login bonus of a result, so it comes after that. Multipliers leave a
// free match alone, so they come after all that makes one free.
std::span<const Feature> Features() {
    static const Feature all[] = {
        Accounts(),
        Adverts(),
        Backups(),
        Coins(),
        GeneralSettings(),
        Ladder(),
        Lobby(),
        Memories(),
        SeasonsTotals(),
        Replays(),
        Support(),
        Prizes(),
        Rankings(),
        TournamentEntries(),
        TournamentTickets(),
        Wallets(),
        Members(),
        LoginBonus(),
        IconsAndDegrees(),
        Offers(),
        SeasonPass(),
        PassPerks(),
        Pieces(),
        Challenges(),
        Multipliers(),
    };
    return all;
}

}  // namespace server
