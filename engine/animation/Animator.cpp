/*
 * Picks one clip from a list by the switches that are on and has its own player fade to it.
 * Changes to the clips or switches end in choose(), so no caller starts a clip directly. The list
 * keeps names rather than states, which lets replace() swap a clip under its choice.
 */
#include "engine/animation/Animator.h"

#include "engine/animation/Animations.h"
#include "engine/animation/NamedClip.h"

namespace engine {

static const Registered<Animator> registered("Animator",
                                             {field("clip", &Animator::clipList, &Animator::addClips)});

std::vector<NamedClip> Animator::clipList() const {
  std::vector<NamedClip> list;
  for (auto& each : choices_) {
    // Each choice names a clip that the player holds, since clips are added or replaced here but
    // not removed.
    auto& state = *player_.clip(each.clip);
    list.push_back({state.name, state.clip, state.wrap(), state.speed(), each.whenOn});
  }
  return list;
}

void Animator::addClips(const std::vector<NamedClip>& clips) {
  for (auto& each : clips) {
    if (!each.clip) continue;
    add(each.clip, each.name, each.whenOn);
    player_.clip(each.name)->setWrap(each.wrap);
    player_.clip(each.name)->setSpeed(each.speed);
  }
}

void Animator::add(ClipPtr clip, std::string_view name, std::string_view whenOn) {
  // The player settles the name, which is the clip's own if none was given.
  const std::string& added = player_.add(std::move(clip), name).name;
  choices_.push_back({std::string(whenOn), added});
  choose();
}

void Animator::replace(std::string_view name, ClipPtr clip) {
  if (!player_.clip(name)) return;
  player_.add(std::move(clip), name);
  // Replacing the clip that plays leaves the player without a current one, so it has to be chosen
  // again. The new state has the clip's own wrap and a speed of 1.
  choose();
}

void Animator::setSwitch(std::string_view name, bool on) {
  // An unchanged switch must not reach choose(), which would restart a clip that has ended.
  if (on == isOn(name)) return;
  if (on)
    on_.emplace(name);
  else
    on_.erase(on_.find(name));
  choose();
}

// With the choices "", "left", "right" and both switches on, "left" wins; with both off, the first
// one without a switch. If nothing fits, the player goes on as it was.
void Animator::choose() {
  const Choice* best = nullptr;
  for (const Choice& each : choices_) {
    if (each.whenOn.empty() && !best) best = &each;
    if (!each.whenOn.empty() && isOn(each.whenOn)) {
      best = &each;
      break;
    }
  }
  if (best) player_.crossFade(best->clip);
}

void Animator::becameEnabled() { single<Animations>().add(player_, object()); }

void Animator::becameDisabled() {
  if (auto* animations = singleIfMade<Animations>()) animations->remove(player_);
}

}  // namespace engine
