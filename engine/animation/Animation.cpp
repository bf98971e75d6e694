#include "engine/animation/Animation.h"

#include "engine/animation/Animations.h"

namespace engine {

void Animation::becameEnabled() {
  single<Animations>().add(*this, object());
  if (!autoPlay || (isPlaying() && !isPlaying(defaultName))) return;
  stop();
  play();
}

void Animation::becameDisabled() {
  if (auto* animations = singleIfMade<Animations>()) animations->remove(*this);
}

}  // namespace engine
