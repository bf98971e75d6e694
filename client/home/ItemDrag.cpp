/*
 * Turns a finger's press and movement into new cells for a thing in a home. A press searches what
 * lies below the finger and hold() notes where the drag began: the cell, the gripped point in the
 * world and the same point on the unturned thing. Each move() is measured from these notes, over
 * the floor or along the walls, until release() or a second finger ends the drag. Apart from that,
 * follow() and leave() lead the camera by way of a helper object and give it back.
 */
#include "client/home/ItemDrag.h"

#include <algorithm>
#include <cmath>

#include "client/characters/Mirel.h"
#include "client/home/HouseItem.h"
#include "client/home/HouseScr.h"
#include "client/pets/Pet.h"
#include "client/shell/Canvas.h"
#include "client/shell/Main.h"
#include "client/shell/TouchPad.h"
#include "client/shell/endTap.h"
#include "client/world/CameraPlayer.h"
#include "client/world/Finger.h"
#include "engine/render/Camera.h"
#include "engine/render/Renderer.h"

using namespace engine;

static void setCameraType(CameraPlayer::Type type) {
  if (CameraPlayer* const camera = CameraPlayer::gI()) camera->currentType = type;
}

static Quat turnOf(int direction) { return fromEuler({0, 90.f * float(direction), 0}); }

// The one that one sees below the finger.
HouseItem* ItemDrag::take(const std::vector<HouseItem*>& things,
                          const std::function<bool(const Object&)>& counts) {
  // The press is used up here even if nothing is found below it.
  Canvas::gI().isPointerDown = false;
  const Finger finger(Canvas::gI().mousePosition,
                      [&](const Renderer& each) { return counts(each.object()); });
  // Only the foremost hit counts, and things without an object are passed over. A match starts the
  // drag at once through hold(), so the search has a side effect.
  const auto takenBy = [&](const Finger::Way& way) -> HouseItem* {
    const auto found = std::ranges::find_if(things, [&](const HouseItem* each) {
      return !way.seen.empty() && each->obj && way.seen.front().object->isBelow(*each->obj);
    });
    if (found == things.end()) return nullptr;
    hold(**found, way.seen.front().point);
    return *found;
  };
  // First exactly below the finger, then beside it with the same test.
  HouseItem* const taken = takenBy(finger.below());
  return taken ? taken : finger.beside(takenBy);
}

// People and pets walk about before them.
HouseItem* ItemDrag::press(const std::vector<HouseItem*>& things) {
  return take(things, [](const Object& each) {
    return !each.isBelow(Mirel::playerHold()) && !each.isBelow(Pet::petHold());
  });
}

// Only renderers of this thing count, so whatever stands before it cannot catch the finger. A
// finger that misses it holds nothing.
void ItemDrag::pressOnly(HouseItem& item) {
  take({&item}, [&](const Object& each) { return item.obj && each.isBelow(*item.obj); });
}

void ItemDrag::hold(const HouseItem& item, Vec3 grip) {
  isHeld_ = true;
  lastMousePos_ = Canvas::gI().mousePosition;
  from_ = item.cell();
  grip_ = grip;
  // Undoes the turn, so that nearestWall() can try the same grip in all four directions. At
  // direction 2 an offset of (1, 0, 2) is kept as (-1, 0, -2).
  gripInIt_ = glm::inverse(turnOf(item.direction)) * (grip_ - item.obj->position());
  setCameraType(CameraPlayer::Type_EditHouse);
}

void ItemDrag::move(HouseItem& item) {
  constexpr float kStill = 4;  // pixels
  const Canvas& canvas = Canvas::gI();
  if (!isHeld_) return;
  // A second finger ends the drag for good: isHeld_ stays false until the next press, so the
  // finger that remains does not go on with it.
  if (TouchPad::touches().size() > 1) {  // these turn the view
    letGo();
    if (canvas.isPointerMove) follow(item);
    return;
  }
  const Vec2 pointer = canvas.mousePosition;
  // Measured from the last position that was acted on, not from the last frame, so slow movement
  // adds up: 3 pixels and then 2 more the same way make 5 and count.
  if (glm::distance(pointer, lastMousePos_) < kStill) return;
  lastMousePos_ = pointer;
  if (item.kind != Footprint::Hangs) return moveOverFloor(item);
  // With no free place at a wall the thing stays where it is. Direction and cell are taken
  // together, because the cell was checked for that direction.
  if (const auto spot = nearestWall(HouseScr::gI().grid, item, gripInIt_, pointer)) {
    item.rotate(spot->direction);
    item.setTempPosition(spot->cell);
  }
}

// At the height of the grip, by whole cells. Between two of them it stays: a finger trembles.
void ItemDrag::moveOverFloor(HouseItem& item) const {
  // More than the half at which rounding changes over. From cell 2 a wish for 2.55 stays at 2 and
  // 2.7 goes to 3; back from 3, 2.45 still stays and 2.3 goes to 2.
  constexpr float kStays = 0.6f;  // of a cell
  const Ray ray = Main::gI().camera->ray(lastMousePos_);
  // A level or rising ray would divide by almost nothing below, or meet the plane behind the
  // camera.
  if (ray.direction.y > -0.01f) return;  // above the horizon
  const Vec3 way = ray.at((grip_.y - ray.origin.y) / ray.direction.y) - grip_;
  const auto steps = [](float wanted, int now) {
    return std::abs(wanted - float(now)) < kStays ? now : int(std::lround(wanted));
  };
  const Cell now = item.cell();
  // Counted from the cell at the press, so rounding errors do not pile up. Cell x grows as the
  // world's x falls, hence the minus; cell y grows with z.
  item.setTempPosition({from_.x + steps(-way.x / HouseGrid::wCell, now.x - from_.x),
                        from_.y + steps(way.z / HouseGrid::hCell, now.y - from_.y)});
}

// Tries every cell in all four directions and compares on the screen, not in the world. The
// footprint is a copy, so turning it here leaves the caller's thing alone.
std::optional<HouseGrid::Spot> nearestWall(const HouseGrid& grid, Footprint item, Vec3 pointOfIt,
                                           Vec2 pixel) {
  const Camera& camera = *Main::gI().camera;
  std::optional<HouseGrid::Spot> best;
  float nearest = 0;
  for (item.direction = 0; item.direction < 4; ++item.direction) {
    const Quat turn = turnOf(item.direction);
    for (int y = 0; y < grid.numHcell(); ++y)
      for (int x = 0; x < grid.numWcell(); ++x) {
        if (!grid.checkCanPutItem(item, {x, y})) continue;
        const Vec3 at = HouseGrid::toWorld(item.pivot({x, y})) + turn * pointOfIt;
        // Passes over places whose front is turned away from the camera or seen edge-on.
        if (glm::dot(turn * kForward, camera.object().position() - at) <= 0) continue;
        const float distance = glm::distance(Vec2(camera.toScreen(at)), pixel);
        // At equal distance the earlier one stays, that is the lower direction, then the lower y,
        // then the lower x.
        if (best && distance >= nearest) continue;
        best = {{x, y}, item.direction};
        nearest = distance;
      }
  }
  return best;
}

void ItemDrag::follow(const HouseItem& item) {
  CameraPlayer* const camera = CameraPlayer::gI();
  const Ref<Object> own = camera ? camera->whatToFollow() : nullptr;
  if (!own || !item.obj) return;
  const Vec3 at = item.obj->position();
  const HouseScr& home = HouseScr::gI();
  // Outside the house the helper is not moved, so the view rests where it last was.
  if (home.isInside() && !home.grid.isInside(item.pivot(item.cell()))) return;
  if (!seen_) seen_ = Object::make("placed");
  // Keeps the height of the one usually followed; only x and z come from the thing.
  seen_->setPosition({at.x, own->position().y, at.z});
  if (camera->target != seen_) camera->SetTarget(seen_.get());
}

void ItemDrag::leave() {
  if (!seen_) return;
  seen_->destroy();
  if (CameraPlayer* const camera = CameraPlayer::gI()) camera->SetTarget(camera->whatToFollow().get());
}

void ItemDrag::letGo() {
  isHeld_ = false;
  setCameraType(CameraPlayer::Type_Map);
}

bool ItemDrag::release() {
  // Must be read before letGo() clears isHeld_. A drag that a second finger ended is therefore no
  // tap.
  const bool isTap = isHeld_ && Canvas::gI().isPointerClick;
  endTap();
  letGo();
  return isTap;
}
