/*
 * Ends the singles newest first; each leaves the list before its end runs, so one made meanwhile
 * is ended too.
 */
#include "engine/core/Singles.h"

#include <vector>

namespace engine {

static std::vector<void (*)()>& owned() {
  static std::vector<void (*)()> list;
  return list;
}

void detail::ownSingle(void (*end)()) { owned().push_back(end); }

void endSingles() {
  while (!owned().empty()) {
    auto end = owned().back();
    owned().pop_back();
    end();
  }
}

}  // namespace engine
