#include "client/home/ItemDrag.h"

#include <algorithm>
#include <optional>

#include "client/home/HouseItem.h"
#include "client/shell/Canvas.h"
#include "client/shell/Main.h"
#include "client/world/CameraPlayer.h"
#include "engine/physics/Collider.h"
#include "engine/physics/Physics.h"
#include "engine/render/Camera.h"

using namespace engine;

static void setCameraType(CameraPlayer::Type type) {
  if (CameraPlayer* const camera = CameraPlayer::gI()) camera->currentType = type;
}

// What is dragged is not in the way itself.
static std::optional<RayHit> underPointer(const Object* dragged) {
  constexpr float kFar = 1000, kBeyond = 0.01f;
  Ray ray = Main::gI().camera->ray(Canvas::gI().mousePosition);
  auto hit = rayCast(ray, kFar);
  while (hit && dragged && hit->object->isBelow(*dragged)) {
    ray.origin = hit->point + ray.direction * kBeyond;
    hit = rayCast(ray, kFar);
  }
  return hit;
}

HouseItem* ItemDrag::press(const std::vector<HouseItem*>& things) {
  Canvas::gI().isPointerDown = false;
  const auto hit = underPointer(nullptr);
  const auto found = std::ranges::find_if(
      things, [&](const HouseItem* each) { return hit && each->obj && hit->object->isBelow(*each->obj); });
  if (found == things.end()) return nullptr;
  isHeld_ = true;
  setCameraType(CameraPlayer::Type_EditHouse);
  return *found;
}

void ItemDrag::move(HouseItem& item) {
  constexpr float kStill = 4;  // pixels
  const Vec2 pointer = Canvas::gI().mousePosition;
  if (!isHeld_) return;
  if (item.kind == Footprint::Hangs) showPlane(true);
  if (glm::distance(pointer, lastMousePos_) < kStill) return;
  const auto hit = underPointer(item.obj.get());
  if (!hit) return;
  lastMousePos_ = pointer;
  item.setTempPosition(HouseGrid::toCell(hit->point));
}

bool ItemDrag::release() {
  Canvas& canvas = Canvas::gI();
  const bool isTap = isHeld_ && !canvas.isPointerMove;
  showPlane(false);
  canvas.isPointerMove = canvas.isPointerRelease = canvas.isPointerClick = false;
  isHeld_ = false;
  setCameraType(CameraPlayer::Type_Map);
  return isTap;
}

// At the height of what hangs, so that it stays below the finger.
void ItemDrag::showPlane(bool isShown) {
  if (!mousePlaneWall_ && isShown) {
    Object* const plane = instantiate("model/mousePlane");
    mousePlaneWall_ = plane ? plane->find("mousePlaneWall") : nullptr;
  }
  if (mousePlaneWall_) mousePlaneWall_->setActive(isShown);
}
