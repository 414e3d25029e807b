#pragma once

#include <string>
#include <string_view>

namespace wire {

// SHA-256 in hexadecimal. It can stand in the place of a secret: it recognises the secret and does not tell it.
std::string Digest(std::string_view text);

}  // namespace wire
