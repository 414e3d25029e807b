#pragma once
#include <SDL_version.h>

namespace engine {

// Newer systems have SDL 3 behind the name of SDL 2, which then counts its versions from 50 on.
inline bool IsSdl3() {
    SDL_version version;
    SDL_GetVersion(&version);
    return version.patch >= 50;
}

}  // namespace engine
