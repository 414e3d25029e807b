#include "server/secrets.h"

#include <random>

namespace server {

std::string MakeSecret(std::string_view letters, std::size_t length) {
    std::random_device system("/dev/urandom");
    std::uniform_int_distribution<std::size_t> letter(0, letters.size() - 1);
    std::string secret;
    while (secret.size() < length) secret += letters[letter(system)];
    return secret;
}

}  // namespace server
