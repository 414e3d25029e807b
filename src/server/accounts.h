#pragma once

#include <optional>
#include <string>
#include <string_view>

#include "server/call.h"

// Who has registered. Everywhere in the server a player is a number, which others may see; the id is the password.
namespace server {

enum class AccountStatus { Normal, DeleteRequested, Deleted };

const std::string& IdIn(const Form& form);                                       // under either of its names
std::optional<int> FindPlayer(Database& database, std::string_view generateId);  // not one who has been deleted
std::string NameOf(Database& database, int player);
AccountStatus StatusOf(Database& database, int player);

// The player whom the form names by id, or, in a command, by number. Refuses if there is none.
int NamedPlayer(const Call& call);
int NumberedPlayer(const Call& call);
int ProfiledPlayer(const Call& call);  // by "userId", where -1 is the one who asks

}  // namespace server
