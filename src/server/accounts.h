#pragma once

#include <optional>
#include <string>
#include <string_view>

#include "server/call.h"

// Who has registered. Everywhere in the server a player is his number, which others may see; his id is his password.
namespace server {

enum class AccountStatus { Normal, DeleteRequested, Deleted };

const std::string& IdIn(const Form& form);                                       // under either of its names
std::optional<int> FindPlayer(Database& database, std::string_view generateId);  // not one who has been deleted
std::string NameOf(Database& database, int player);
AccountStatus StatusOf(Database& database, int player);

// The player whom the form names by his id, or, in a command, by his number. Refuses if there is none.
int NamedPlayer(const Call& call);
int NumberedPlayer(const Call& call);
int ProfiledPlayer(const Call& call);  // by "userId", where -1 is he who asks

}  // namespace server
