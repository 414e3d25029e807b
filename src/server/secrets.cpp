#include "server/secrets.h"

#include <fmt/format.h>
#include <openssl/sha.h>

#include <array>
#include <random>

namespace server {

std::string MakeSecret(std::string_view letters, std::size_t length) {
    std::random_device system("/dev/urandom");
    std::uniform_int_distribution<std::size_t> letter(0, letters.size() - 1);
    std::string secret;
    while (secret.size() < length) secret += letters[letter(system)];
    return secret;
}

std::string Digest(std::string_view secret) {
    std::array<unsigned char, SHA256_DIGEST_LENGTH> digest;
    SHA256(reinterpret_cast<const unsigned char*>(secret.data()), secret.size(), digest.data());
    return fmt::format("{:02x}", fmt::join(digest, ""));
}

}  // namespace server
