#include "engine/device/Browser.h"

#include <SDL.h>
#include <strings.h>
#include <unistd.h>

#include <algorithm>

#include "engine/core/log.h"

namespace engine {

static bool isWebAddress(const std::string& address) {
  constexpr size_t kLongest = 2000;
  size_t end = address.find("://");
  if (end == address.npos || address.size() > kLongest || address.size() == end + 3) return false;
  std::string scheme = address.substr(0, end);
  return (strcasecmp(scheme.c_str(), "http") == 0 || strcasecmp(scheme.c_str(), "https") == 0) &&
         std::ranges::all_of(address, [](char each) { return uint8_t(each) > ' ' && each != '\x7f'; });
}

void Browser::open(const std::string& address) {
  if (!isWebAddress(address)) return log("refused to open what is no web address");
  note("open " + address);
  if (!really) return;
  close_range(3, ~0u, CLOSE_RANGE_CLOEXEC);  // files and connections, which the browser would keep open
  // It starts the desktop's own browser with the address as one argument, and no shell.
  if (SDL_OpenURL(address.c_str()) != 0) log("the browser does not open");
}

void Browser::prepare(const std::string& answer) {
  really = choose<bool>(answer, {{"opens", true}, {"notes", false}});
}

}  // namespace engine
