#include "engine/device.h"

#include <SDL.h>
#include <glib.h>
#include <sys/utsname.h>

#include <memory>

namespace engine {
namespace {

// The first row that fits holds; one without a country fits all.
constexpr struct {
    std::string_view code, name, country = {};
} languages[] = {
    // clang-format off
    {"af", "Afrikaans"}, {"ar", "Arabic"}, {"eu", "Basque"}, {"be", "Belarusian"}, {"bg", "Bulgarian"},
    {"ca", "Catalan"}, {"cs", "Czech"}, {"da", "Danish"}, {"nl", "Dutch"}, {"en", "English"}, {"et", "Estonian"},
    {"fo", "Faroese"}, {"fi", "Finnish"}, {"fr", "French"}, {"de", "German"}, {"el", "Greek"}, {"he", "Hebrew"},
    {"hu", "Hungarian"}, {"is", "Icelandic"}, {"id", "Indonesian"}, {"it", "Italian"}, {"ja", "Japanese"},
    {"ko", "Korean"}, {"lv", "Latvian"}, {"lt", "Lithuanian"}, {"no", "Norwegian"}, {"nb", "Norwegian"},
    {"nn", "Norwegian"}, {"pl", "Polish"}, {"pt", "Portuguese"}, {"ro", "Romanian"}, {"ru", "Russian"},
    {"sr", "SerboCroatian"}, {"hr", "SerboCroatian"}, {"bs", "SerboCroatian"}, {"sk", "Slovak"}, {"sl", "Slovenian"},
    {"es", "Spanish"}, {"sv", "Swedish"}, {"th", "Thai"}, {"tr", "Turkish"}, {"uk", "Ukrainian"}, {"vi", "Vietnamese"},
    {"zh", "ChineseSimplified", "CN"}, {"zh", "ChineseSimplified", "SG"}, {"zh", "ChineseTraditional", "TW"},
    {"zh", "ChineseTraditional", "HK"}, {"zh", "ChineseTraditional", "MO"}, {"zh", "Chinese"},
    // clang-format on
};

utsname Kernel() {
    utsname kernel{};
    uname(&kernel);
    return kernel;
}

}  // namespace

std::string LanguageName(std::string_view language, std::string_view country) {
    for (const auto& row : languages)
        if (row.code == language && (row.country.empty() || row.country == country)) return std::string(row.name);
    return "Unknown";
}

std::string SystemLanguage() {
    const std::unique_ptr<SDL_Locale, decltype(&SDL_free)> first(SDL_GetPreferredLocales(), SDL_free);
    if (!first || !first->language) return LanguageName("", "");
    return LanguageName(first->language, first->country ? first->country : "");
}

std::string OperatingSystem() {
    const std::unique_ptr<char, decltype(&g_free)> release(g_get_os_info(G_OS_INFO_KEY_PRETTY_NAME), g_free);
    const utsname kernel = Kernel();
    return (release ? std::string(release.get()) + ", " : "") + kernel.sysname + " " + kernel.release;
}

std::string DeviceModel() {
    const utsname kernel = Kernel();
    return std::string(kernel.sysname) + " " + kernel.machine;
}

}  // namespace engine
