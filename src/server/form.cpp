#include "server/form.h"

#include <algorithm>
#include <charconv>
#include <limits>

#include "data/reading.h"

namespace server {
namespace {

constexpr std::size_t MostFields = 100;

std::string Unescape(std::string_view text) {
    std::string plain;
    for (std::size_t i = 0; i < text.size(); i++) {
        if (text[i] != '%') {
            plain += text[i] == '+' ? ' ' : text[i];
            continue;
        }
        const std::string_view digits = text.substr(i + 1, 2);
        unsigned char byte = 0;
        if (std::from_chars(digits.begin(), digits.end(), byte, 16).ptr != digits.end() || digits.size() < 2)
            throw Refusal("broken form");
        plain += char(byte);
        i += 2;
    }
    return plain;
}

}  // namespace

Form::Form(std::string_view urlEncoded) {
    data::Pieces pieces(urlEncoded, "&");
    while (const auto piece = pieces.Next()) {
        if (piece->empty()) continue;
        const std::size_t sign = std::min(piece->find('='), piece->size());
        Add(Unescape(piece->substr(0, sign)), Unescape(piece->substr(std::min(sign + 1, piece->size()))));
    }
}

// The texts of refusals hold nothing that was sent: they end up in logs.
void Form::Add(std::string_view name, std::string_view value) {
    if (Has(name)) throw Refusal("doubled field");
    if (name.size() > Short || value.size() > Long || fields.size() == MostFields) throw Refusal("form too large");
    fields.emplace_back(name, value);
}

bool Form::Has(std::string_view name) const { return std::ranges::find(fields, name, &Field::first) != fields.end(); }

const std::string& Form::Text(std::string_view name, std::size_t longest) const {
    const auto found = std::ranges::find(fields, name, &Field::first);
    if (found == fields.end()) throw Refusal("missing field " + std::string(name));
    if (found->second.size() > longest) throw Refusal("too long field " + std::string(name));
    return found->second;
}

int Form::Int(std::string_view name) const {
    return Int(name, std::numeric_limits<int>::min(), std::numeric_limits<int>::max());
}

int Form::Int(std::string_view name, int least, int most) const {
    const std::optional<int> number = data::ReadInt(Text(name));
    if (!number || *number < least || *number > most) throw Refusal("bad number in field " + std::string(name));
    return *number;
}

}  // namespace server
