/*
 * Connects a component's life with clip playing. Templates fill it through addClips() and read it
 * back through clipList(). While enabled it is listed in Animations, which poses it each frame,
 * and on appearing it may start its default clip.
 */
#include "engine/animation/Animation.h"

#include "engine/animation/Animations.h"
#include "engine/animation/NamedClip.h"

namespace engine {

static const Registered<Animation> registered("Animation",
                                              {
                                                  field("clip", &Animation::clipList, &Animation::addClips),
                                                  field("default",
                                                        &Animation::defaultName),  // else the first
                                                  field("autoPlay", &Animation::autoPlay),
                                              });

std::vector<NamedClip> Animation::clipList() const {
  std::vector<NamedClip> list;
  // The last member stays empty, since these clips have no switch.
  for (auto& each : clips()) list.push_back({each->name, each->clip, each->wrap(), each->speed(), ""});
  return list;
}

void Animation::addClips(const std::vector<NamedClip>& clips) {
  for (auto& each : clips) {
    if (!each.clip) continue;  // missing, which the reader has noted
    ClipState& state = add(each.clip, each.name);
    state.setWrap(each.wrap);
    state.setSpeed(each.speed);
    // Takes the name from the state, because add() uses the clip's own name when none is given.
    if (defaultName.empty()) defaultName = state.name;
  }
}

void Animation::becameEnabled() {
  single<Animations>().add(*this, object());
  // Another clip that still plays is left alone. The default clip is not: it starts over.
  if (!autoPlay || (isPlaying() && !isPlaying(defaultName))) return;
  // Without this, play() would let a running default clip go on from where it is.
  stop();
  play();
}

void Animation::becameDisabled() {
  // Does not create the list just to leave it.
  if (auto* animations = singleIfMade<Animations>()) animations->remove(*this);
}

}  // namespace engine
