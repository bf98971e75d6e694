/*
 * Passes prepared sightings of pictures to a single watcher, a frame later.
 */
#include "engine/device/PictureTracking.h"

namespace engine {

void PictureTracking::watch(std::function<void(const std::string&, bool)> watcher) {
  note(watcher ? "watch" : "stop");
  watcher_ = std::move(watcher);
}

void PictureTracking::prepare(const std::string& answer) {
  const auto [event, named] = splitWord(answer);
  const std::string picture = named;
  bool found = choose<bool>(event, {{"found", true}, {"lost", false}});
  later([this, picture, found] {
    // Checked only now: the watcher may have been replaced or removed since prepare.
    if (watcher_) watcher_(picture, found);
  });
}

}  // namespace engine
