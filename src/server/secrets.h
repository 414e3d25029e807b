#pragma once

#include <cstddef>
#include <string>
#include <string_view>

namespace server {

// A text of these letters that nobody can guess.
std::string MakeSecret(std::string_view letters, std::size_t length);

}  // namespace server
