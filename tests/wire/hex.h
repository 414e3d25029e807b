/*
 * Converts between raw bytes and hexadecimal text for the wire tests.
 */
#pragma once

#include <string>
#include <string_view>

// Bytes as two digits each; blanks are for the reader.
inline std::string FromHex(std::string_view hex) {
    std::string bytes;
    // Blanks are skipped only between pairs, so one must not split a byte.
    for (std::size_t at = 0; (at = hex.find_first_not_of(' ', at)) != hex.npos; at += 2)
        bytes += char(std::stoi(std::string(hex.substr(at, 2)), nullptr, 16));
    return bytes;
}

inline std::string ToHex(std::string_view bytes) {
    constexpr std::string_view digits = "0123456789abcdef";
    std::string hex;
    for (const unsigned char byte : bytes) hex += {digits[byte >> 4], digits[byte & 15]};
    return hex;
}
