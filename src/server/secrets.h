#pragma once

#include <cstddef>
#include <string>
#include <string_view>

namespace server {

// A text of these letters that nobody can guess.
std::string MakeSecret(std::string_view letters, std::size_t length);

// What is stored in the place of a secret: it recognises the secret and does not tell it.
std::string Digest(std::string_view secret);

}  // namespace server
