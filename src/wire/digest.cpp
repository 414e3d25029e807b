#include "wire/digest.h"

#include <fmt/ranges.h>
#include <openssl/sha.h>

namespace wire {

std::string Digest(std::string_view text) {
    unsigned char bytes[SHA256_DIGEST_LENGTH];
    SHA256(reinterpret_cast<const unsigned char*>(text.data()), text.size(), bytes);
    return fmt::format("{:02x}", fmt::join(bytes, ""));
}

}  // namespace wire
