#include "server/feature.h"

namespace server {

Feature Accounts();
Feature Adverts();
Feature Backups();
Feature GeneralSettings();
Feature Replays();
Feature Support();
Feature LeastReplies();

// Of two functions with one address, the first answers.
std::span<const Feature> Features() {
    static const Feature all[] = {
        Accounts(), Adverts(), Backups(), GeneralSettings(), Replays(), Support(), LeastReplies(),
    };
    return all;
}

}  // namespace server
