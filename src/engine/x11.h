#pragma once

struct SDL_Window;

// What the window says to an X11 desktop itself, because SDL says it wrongly or not at all.
namespace engine::x11 {

// The desktop remembers the window's place and gives it back; SDL would ask for another. False if this is no X11.
bool SwitchFullScreen(SDL_Window* window);
// SDL doesn't know.
bool IsFull(SDL_Window* window);

}  // namespace engine::x11
