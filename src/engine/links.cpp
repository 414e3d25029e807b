#include "engine/links.h"

#include <SDL_misc.h>
#include <strings.h>

#include "engine/log.h"

namespace engine {
namespace {

bool HasScheme(std::string_view url, std::string_view scheme) {
    return url.size() > scheme.size() && strncasecmp(url.data(), scheme.data(), scheme.size()) == 0;
}

}  // namespace

bool Links::Open(std::string_view url) {
    return HandOn(url, HasScheme(url, "http://") || HasScheme(url, "https://") || HasScheme(url, "market://"));
}

bool Links::OpenMail(std::string_view url) { return HandOn(url, HasScheme(url, "mailto:")); }

// A link may hold the player's id, so none is logged.
bool Links::HandOn(std::string_view url, bool allowed) {
    if (!allowed || url.find('\0') != url.npos) {
        LogWarning("A link was refused: the game does not open its kind");
        return false;
    }
    if (opener && !opener(std::string(url))) {
        LogWarning("A link could not be opened");
        return false;
    }
    opened.emplace_back(url);
    return true;
}

bool OpenOnDesktop(const std::string& url) { return SDL_OpenURL(url.c_str()) == 0; }

}  // namespace engine
