/*
 * Hides names that would overlap on the screen. Names are taken from the nearest to the farthest,
 * and each gives way if its place is already taken.
 */
#include "client/match/makeRoomForNames.h"

#include <algorithm>

#include "client/characters/Mirel.h"
#include "client/characters/NameScript.h"
#include "client/shell/Main.h"
#include "engine/render/Camera.h"
#include "engine/render/WorldText.h"
#include "engine/ui/spaces.h"

using namespace engine;

void makeRoomForNames(const std::vector<Ref<Mirel>>& dancers) {
  constexpr float kAir = 3;
  const auto& eye = Main::gI().camera;
  if (!eye) return;
  std::vector<std::pair<float, NameScript*>> names;
  for (const auto& each : dancers) {
    NameScript* const name = each && each->hipObj ? NameScript::of(*each->hipObj) : nullptr;
    // Zero marks a dancer without a name; these and names behind the camera are skipped, and their
    // `givesWay` stays as it was.
    const float away = name && name->txtName ? eye->toScreen(name->object().position()).z : 0;
    // One's own name counts as distance 0, so it comes first and is not hidden by others.
    if (away > 0) names.emplace_back(each->isOwn() ? 0 : away, name);
  }
  std::ranges::sort(names);
  std::vector<Area> taken;
  for (const auto& [away, name] : names) {
    // A hidden one needs more room to come back: it would flicker while they dance.
    const Area place = name->place(*eye),
               needed = place.grown(kAir * pixelsPerUnit() * (name->txtName->enabledSelf() ? -1.f : 1.f));
    name->givesWay = std::ranges::any_of(taken, [&](const Area& each) { return each.overlaps(needed); });
    // Only names that stay take up room; a hidden one does not push out those behind it.
    if (!name->givesWay) taken.push_back(place);
  }
}
