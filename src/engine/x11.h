#pragma once
#include <SDL_keyboard.h>
#include <SDL_syswm.h>

// What the window says to an X11 desktop itself, because SDL says it wrongly or not at all.
namespace engine::x11 {

// SDL_InitSubSystem for the video, on every system. On Wayland, SDL looks for the input method IBus under Wayland's
// name but with the number of the X display, and misses it where these differ.
bool OpenVideo();

// The desktop remembers the window's place and gives it back; SDL would ask for another. False if this is no X11.
bool SwitchFullScreen(SDL_Window* window);
// SDL doesn't know.
bool IsFull(SDL_Window* window);

// The number of the next request. What X tells with a smaller one was on its way before.
unsigned long NextSerial(SDL_Window* window);

// Whether the input method is reached through XIM, as uim is. Then SDL also tells the keys that it takes, like the
// Enter that ends a composition. X only tells those that it leaves.
bool HasXim();
SDL_Keysym KeyOf(const XEvent& press);

// Any error of X would end the program, also those that leave the window as it is.
void LetErrorsPass(SDL_Window* window);

}  // namespace engine::x11
