/*
 * Switches the own character between walking and swimming by the ground below it, and reacts when
 * it walks into something. A walk ends at a solid obstacle, or at furniture when the goal lies
 * beside it; otherwise the character is sent round by a point past the obstacle's end. Both
 * reactions first step back, and both need a model and a way with at least one point, which
 * triggerEnter() checks for them.
 */
#include "client/characters/CollisionChar.h"

#include <algorithm>
#include <array>
#include <cmath>

#include "client/base/layers.h"
#include "client/characters/Mirel.h"
#include "engine/physics/Collider.h"
#include "engine/physics/Physics.h"
#include "engine/templates/Reader.h"

using namespace engine;

static const Registered<CollisionChar> registered("CollisionChar", {});

// --- Land and water

void CollisionChar::frame() {
  constexpr float kAbove = 50, kDeep = 100;
  if (!player || !player->isOwn()) return;
  // Starting 50 above and reaching 100 down, the ray finds ground up to 50 below the character,
  // and also ground it has sunk into.
  const auto below = rayCast({object().position() + kUp * kAbove, -kUp}, kDeep, layerMask(layers::Ground));
  if (!below || player->isSitOnSomeThing()) return;
  const std::string& tag = below->object->tag;
  // The action is set only on a change, so it does not start over in each frame.
  if (tag == "water" && !player->isSwimming() && player->GetPosition().y > 0)
    player->SetDefaultAction(Base::TYPE_SWIM);
  else if (tag == "floor" && player->isSwimming())
    player->SetDefaultAction(Base::TYPE_WALK);
}

// --- Obstacles

// Whether a point lies close to one of the sides of a box, seen from above.
static bool isNearSides(const Object& box, Vec2 half, Vec3 point) {
  constexpr float kNear = 3;
  const Vec3 middle{box.position().x, point.y, box.position().z};
  std::array<Vec3, 4> corners;
  // In order round the box, so that neighbours in the array share a side.
  constexpr Vec2 kSigns[] = {{-1, -1}, {-1, 1}, {1, 1}, {1, -1}};
  for (size_t k = 0; k < corners.size(); ++k)
    corners[k] = middle + box.right() * (half.x * kSigns[k].x) + box.forward() * (half.y * kSigns[k].y);
  for (size_t k = 0; k < corners.size(); ++k) {
    const Vec3 a = corners[k], b = corners[(k + 1) % corners.size()];
    // The way from a to b by the point may be less than 3 longer than the side itself. For a side
    // of 10, a point 4 out from its middle gives 12.8 and is near; 5 out gives 14.1 and is not.
    if (glm::distance(a, b) + kNear > glm::distance(a, point) + glm::distance(b, point)) return true;
  }
  return false;
}

void CollisionChar::triggerEnter(Object& other) {
  constexpr const char* kFurniture[] = {"sofa", "chair", "chairForward", "shop"};
  // wayPoints().back() below needs a way that is not empty.
  if (!player || !player->gameObj || player->walk.wayPoints().empty() || player->action != player->moveAction)
    return;
  if (other.layer == layers::Solid) return stop();
  if (other.layer != layers::Thing && !std::ranges::count(kFurniture, other.tag)) return;
  const auto* const box = other.get<BoxCollider>();
  const Vec3 size = box ? box->size() * other.worldScale() : Vec3(0);
  // Without a box collider the obstacle counts as a point at its own position.
  const Vec2 half{size.x / 2, size.z / 2};
  Vec3 goal = player->walk.wayPoints().back();
  // Levelled, so that a difference in height does not count as distance.
  goal.y = player->GetPosition().y;
  if (isNearSides(other, half, goal))
    stop();
  else
    goRound(other, half, goal);
}

void CollisionChar::stop() {
  // One unit back, out of what was run into, before the action changes.
  player->gameObj->setPosition(player->GetPosition() - player->gameObj->forward());
  player->action = player->standAction;
}

// By way of a point beside it and past its end, on the side that is nearer to the goal.
void CollisionChar::goRound(const Object& obstacle, Vec2 half, Vec3 goal) {
  constexpr float kBeside = 2, kPast = 7;
  player->gameObj->setPosition(player->GetPosition() - player->gameObj->forward());
  const Vec3 place = player->GetPosition();
  // The character's place as seen along the obstacle's own axes, so a turned obstacle works the
  // same.
  const Vec3 own = obstacle.directionToLocal(place - obstacle.position());
  const Vec3 middle{obstacle.position().x, place.y, obstacle.position().z};
  const Vec3 right = obstacle.right(), forward = obstacle.forward();
  std::array<Vec3, 2> ways{middle, middle};
  // Whole units count: with a half width of 4, standing at 4.9 is not yet beside it, but at -5.5
  // it is. The side then lies at -6, and with a half depth of 6 the two ways lie 13 before and
  // behind the middle.
  if (std::trunc(std::abs(own.x)) > half.x) {
    const Vec3 side = middle + right * std::copysign(half.x + kBeside, own.x);
    ways = {side - forward * (half.y + kPast), side + forward * (half.y + kPast)};
  } else if (std::trunc(std::abs(own.z)) > half.y) {
    const Vec3 side = middle + forward * std::copysign(half.y + kBeside, own.z);
    ways = {side - right * (half.x + kPast), side + right * (half.x + kPast)};
  }
  const Vec3 way = glm::distance(ways[0], goal) < glm::distance(ways[1], goal) ? ways[0] : ways[1];
  // The height is dropped: the point is given by x and z.
  player->setPosTemp(Position({way.x, way.z}));
}
