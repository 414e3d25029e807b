#pragma once

#include <string>

#include "net/post.h"
#include "wire/account.h"

// The player has neither account name nor password: the server gives out an id at the first start.
namespace app::User {

// Stores the id before it reports.
void Register(engine::Actor& owner, net::OnReply<wire::UserJson> result);
// With the stored id or, where there is none, with the substitute.
void NewLogin(engine::Actor& owner, net::OnReply<wire::UserJson> result, const std::string& generateIdSub = "");

// How the calls about the account name the player.
net::Field Id(const engine::Actor& actor);

}  // namespace app::User
