/*
 * Keeps the list of enabled roots, in the order in which they were enabled, and scales each to the
 * window. The first use of that list also hooks up the painter and a fitting in the input phase.
 */
#include "engine/ui/UiRoot.h"

#include <algorithm>

#include "engine/core/Loop.h"
#include "engine/render/Drawing.h"
#include "engine/templates/Reader.h"
#include "engine/templates/Registry.h"
#include "engine/ui/Input.h"
#include "engine/ui/Painter.h"
#include "engine/ui/spaces.h"

namespace engine {

static const Registered<UiRoot> registered("UiRoot", {});

namespace {
struct Roots {
  std::vector<UiRoot*> all;
  Roots() {
    // The UI's camera stands in front of all others.
    drawing().add(
        1, [] { painter().draw(); }, [] { return painter().fillsScreen(); });
    loop().on(Phase::Input, [this] {  // before anybody is told of a finger
      for (UiRoot* root : all) root->fit();
    });
    input();
  }
};
}  // namespace

const std::vector<UiRoot*>& uiRoots() { return single<Roots>().all; }

void UiRoot::created() { fit(); }

void UiRoot::becameEnabled() {
  single<Roots>().all.push_back(this);
  fit();
  changed();
}

void UiRoot::becameDisabled() {
  // Asks without making the list: one that was never made holds nothing to take out.
  if (auto* roots = singleIfMade<Roots>()) std::erase(roots->all, this);
  changed();
}

void UiRoot::fit() {
  Vec2 screen = screenSize();
  float unit = pixelsPerUnit();
  // Usually ends here, so fitting every frame is cheap.
  if (rect().size() == screen / unit && object().localScale().x == unit) return;
  rect().setAnchor({0, 0});
  rect().setSize(screen / unit);
  // For a window of 960x1080 a unit is 0.667 pixels, the canvas 1440x1620 and its centre at (480,
  // 540).
  object().setLocalPose({screen * 0.5f, 0}, {1, 0, 0, 0}, Vec3(unit));
}

}  // namespace engine
