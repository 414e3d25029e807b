#include "engine/preferences.h"

namespace engine {

void Preferences::Set(std::string_view key, Stored value) {
    auto found = values.find(key);
    if (found == values.end())
        found = values.emplace(key, std::move(value)).first;
    else if (found->second == value)
        return;
    else
        found->second = std::move(value);
    Changed(found->first);
}

void Preferences::Delete(std::string_view key) {
    const auto found = values.find(key);
    if (found == values.end()) return;
    const std::string name = found->first;
    values.erase(found);
    Changed(name);
}

void Preferences::DeleteAll() {
    while (!values.empty()) Delete(std::string(values.begin()->first));
}

}  // namespace engine
