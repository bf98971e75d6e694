/*
 * Keeps a list of players with their objects and poses them in order once per animation phase.
 */
#include "engine/animation/Animations.h"

#include <algorithm>

#include "engine/animation/ClipPlayer.h"
#include "engine/core/Loop.h"
#include "engine/core/Object.h"

namespace engine {

Animations::Animations() {
  loop().on(Phase::Animation, [this] {
    // Goes by index and reads the size anew, so that the list may grow during a pose.
    for (size_t i = 0; i < entries_.size(); ++i) entries_[i].player->pose(*entries_[i].object);
  });
}

void Animations::add(ClipPlayer& player, Object& object) { entries_.push_back({&player, object}); }

// Must come before the player is destroyed, as the entry holds a plain pointer. An unlisted player
// is ignored.
void Animations::remove(ClipPlayer& player) {
  auto entry = std::ranges::find(entries_, &player, &Entry::player);
  if (entry != entries_.end()) entries_.erase(entry);
}

}  // namespace engine
