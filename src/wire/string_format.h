#pragma once

#include <optional>
#include <string>
#include <string_view>

#include "wire/codec.h"

// A record as one line of text, to be kept among the preferences: MessagePack, raw DEFLATE, Base64.
namespace wire::StringFormat {

std::string BytesToString(std::string_view bytes);
std::string StringToBytes(std::string_view text);  // throws Malformed

template <class T>
std::string Serialize(const T& record) {
    return BytesToString(Encode(record));
}

// Nothing for a text that holds no T, the empty one included: then `problem` says why.
template <class T>
std::optional<T> Deserialize(std::string_view text, std::string* problem = nullptr) try {
    return Decode<T>(StringToBytes(text), problem);
} catch (const Malformed& error) {
    if (problem) *problem = error.what();
    return std::nullopt;
}

}  // namespace wire::StringFormat
