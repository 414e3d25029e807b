#include "services/language_filter.h"

#include <string>

#include "data/reading.h"

namespace services {
namespace {

std::string LowerCase(std::string_view text) {
    std::string lower(text);
    for (char& c : lower)
        if (c >= 'A' && c <= 'Z') c += 'a' - 'A';
    return lower;
}

std::string WithoutSpaces(std::string_view text) { return data::Replace(data::Replace(text, " ", ""), "\u3000", ""); }

bool Contains(std::string_view text, std::string_view part) { return text.find(part) != text.npos; }

}  // namespace

bool AdvertAdmits(std::string_view filter, std::string_view language) {
    const std::string list = LowerCase(filter), name = LowerCase(language);
    for (data::Pieces entries(list, ","); const auto entry = entries.Next();)
        if (!Contains(*entry, "!") && Contains(*entry, name)) return true;
    return filter.empty();
}

bool PromptAdmits(std::string_view filter, std::string_view language) {
    const std::string list = WithoutSpaces(LowerCase(filter)), name = WithoutSpaces(LowerCase(language));
    bool onlyExcludes = true;
    for (data::Pieces entries(list, ","); const auto entry = entries.Next();) {
        if (entry->empty()) continue;
        if (Contains(*entry, name)) return !entry->starts_with('!');
        onlyExcludes &= entry->starts_with('!');
    }
    return onlyExcludes;
}

}  // namespace services
