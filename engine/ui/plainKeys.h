#pragma once
#include <string>

union SDL_Event;

namespace engine {

// What the keyboard writes without the system's input method, which has no part in passwords: Telex would
// make "pass" a "pás", and nobody sees it. On other systems than X11 it can't be had.
bool usePlainKeys(bool use);                    // whether they come now, as SDL_SYSWMEVENT
std::string textOfKey(const SDL_Event& event);  // empty for all others

}  // namespace engine
