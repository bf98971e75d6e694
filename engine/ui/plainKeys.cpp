/*
 * Reads letters straight from X11's key events, which SDL passes on only while they are switched
 * on here.
 */
#include "engine/ui/plainKeys.h"

#include <SDL.h>
#include <SDL_syswm.h>
#include <X11/Xutil.h>

#include <string_view>

#include "engine/core/utf8.h"

namespace engine {

bool usePlainKeys(bool use) {
  const char* system = SDL_GetCurrentVideoDriver();
  // With another video driver the events are switched off, whatever was asked.
  use = use && system && std::string_view(system) == "x11";
  SDL_EventState(SDL_SYSWMEVENT, use ? SDL_ENABLE : SDL_DISABLE);
  return use;
}

std::string textOfKey(const SDL_Event& event) {
  XEvent system = event.syswm.msg->msg.x11.event;
  std::string text;
  if (system.type != KeyPress) return text;
  char letters[8];  // Latin-1
  const int count = XLookupString(&system.xkey, letters, sizeof letters, nullptr, nullptr);
  // Control characters are dropped, such as 8 for Backspace; those keys arrive as key events too.
  for (int i = 0; i < count; ++i)
    if (const auto letter = static_cast<unsigned char>(letters[i]); letter >= ' ' && letter != 0x7f)
      appendCharacter(text, letter);
  return text;
}

}  // namespace engine
