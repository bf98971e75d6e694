/*
 * Takes a component from wake through changes of activity to end. These set their flags and call
 * refresh, which compares the outcome with live_ and reports only a real change.
 */
#include "engine/core/Component.h"

#include <algorithm>

#include "engine/core/Loop.h"
#include "engine/core/Object.h"
#include "engine/core/log.h"

namespace engine {

void Component::wake() {
  created_ = true;
  guarded("created", [this] { created(); });
  refresh();
}

void Component::setEnabled(bool enabled) {
  enabledSelf_ = enabled;
  refresh();
}

void Component::refresh() {
  bool live = created_ && !gone_ && enabledSelf_ && object_->active();
  if (live == live_) return;
  live_ = live;
  if (auto* behaviour = dynamic_cast<Behaviour*>(this))
    live ? loop().hooks.add(*behaviour) : loop().hooks.remove(*behaviour);
  guarded(live ? "enabled" : "disabled", [&] { live ? becameEnabled() : becameDisabled(); });
}

void Component::end() {
  if (gone_) return;
  gone_ = true;
  // With gone_ set, this takes a live component out of the hooks and sends becameDisabled before
  // destroyed.
  refresh();
  if (created_) guarded("destroyed", [this] { destroyed(); });
  forget();
}

void Component::remove() {
  if (gone_) return;
  end();
  auto& all = object_->components_;
  auto place = std::ranges::find(all, this, &std::unique_ptr<Component>::get);
  // Kept until the frame ends, since the caller may be a method of this very component.
  scene().destroyedComponents_.push_back(std::move(*place));
  all.erase(place);
}

void Component::watchPose() {
  watchesPose_ = true;
  object_->watched_ = true;
}

}  // namespace engine
