#pragma once

#include <string>
#include <string_view>

// What the machine says of itself.
namespace engine {

std::string SystemLanguage();   // Japanese
std::string OperatingSystem();  // Debian GNU/Linux 12 (bookworm), Linux 6.1.0
std::string DeviceModel();      // Linux x86_64

// The English name by which servers know the language of a locale: "ja", "JP" is Japanese. Else "Unknown".
std::string LanguageName(std::string_view language, std::string_view country);

}  // namespace engine
