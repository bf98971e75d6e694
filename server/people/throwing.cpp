#include "server/people/throwing.h"

#include <cmath>
#include <map>

#include "server/World.h"

namespace server {

// Some see them still on their way. Zero: whoever sits, rides or hangs on somebody stays there.
static engine::Vec3 standsAt(const Player& who) {
  const bool isFree = who.sitting.chair == -1 && who.riding.owner == -1 && who.together.partner == -1;
  return isFree ? who.position : engine::Vec3(0);
}

bool throwAt(World& world, const Player& player, const Player& other, engine::Vec3 place, int action) {
  static const std::map<int, int> kThings{{181, 981}, {182, 982}};  // by the action
  const auto thing = kThings.find(action);
  if (thing == kThings.end()) return false;
  const engine::Vec3 way = place - player.position;
  const int angle = int(glm::degrees(std::atan2(way.x, way.z)) + 360) % 360;
  Reply reply(Cmd::NPC_INTERACT);
  reply.b(3)
      .i(player.id)
      .i(other.id)
      .s(action)
      .s3(standsAt(player))
      .s3(standsAt(other))
      .s(angle)
      .s((angle + 180) % 360);
  world.tellAll(player, reply.s(0).s(0).s(thing->second));
  return true;
}

}  // namespace server
