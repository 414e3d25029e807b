#pragma once

#include <string_view>

// A filter lists languages by their English names, with commas between them. An empty one admits everybody.
namespace services {

bool AdvertAdmits(std::string_view filter, std::string_view language);  // entries with "!" are ignored
bool PromptAdmits(std::string_view filter, std::string_view language);  // "!" in front means "not"

}  // namespace services
