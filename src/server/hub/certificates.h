#pragma once

#include <filesystem>
#include <string>

namespace server {

// What the hub proves itself with: a certificate for localhost, from an authority of its own.
struct Certificates {
    std::filesystem::path authorityFile;  // for the game, which trusts nothing else
    std::string certificate, key;

    // Those in the folder; made at the first start, and anew if they are damaged. Throws if they can't be written.
    static Certificates In(const std::filesystem::path& folder);
};

}  // namespace server
