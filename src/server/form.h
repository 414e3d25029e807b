#pragma once

#include <cstddef>
#include <stdexcept>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

#include "data/match_kind.h"

namespace server {

// Thrown to answer with an error text. Nothing of what the function has changed is kept.
struct Refusal : std::runtime_error {
    using std::runtime_error::runtime_error;
};

// The fields of a request. Whatever is missing, doubled, too long or no number is refused.
class Form {
public:
    static constexpr std::size_t Short = 256, Long = 2 << 20;  // bytes
    using Field = std::pair<std::string, std::string>;

    Form() = default;
    explicit Form(std::string_view urlEncoded);
    void Add(std::string_view name, std::string_view value);

    bool Has(std::string_view name) const;
    const std::string& Text(std::string_view name, std::size_t longest = Short) const;
    int Int(std::string_view name) const;
    int Int(std::string_view name, int least, int most) const;
    bool Flag(std::string_view name) const { return Int(name, 0, 1) == 1; }
    data::GameType GameType(std::string_view name) const { return data::GameType(Int(name, 0, 2)); }
    const std::vector<Field>& Fields() const { return fields; }  // in the order in which they came

private:
    std::vector<Field> fields;
};

}  // namespace server
