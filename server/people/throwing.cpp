/*
 * Announces a throw: the action picks the thing from a small table, and one reply tells who
 * throws, at whom and with which angles. An action that is not in the table sends nothing.
 */
#include "server/people/throwing.h"

#include <cmath>
#include <map>

#include "client/net/Cmd_Message.h"
#include "client/people/kinds.h"
#include "server/World.h"

namespace server {

bool throwAt(World& world, const Player& player, const Player& other, engine::Vec3 place, int action) {
  static const std::map<int, int> kThings{{181, 981}, {182, 982}};  // by the action
  const auto thing = kThings.find(action);
  if (thing == kThings.end()) return false;
  const engine::Vec3 way = place - player.position;
  // atan2 gives -180 to 180 degrees, hence the added 360: -90 becomes 270.
  const int angle = int(glm::degrees(std::atan2(way.x, way.z)) + 360) % 360;
  Reply reply(Cmd::NPC_INTERACT);
  reply.b(interactKinds::AtOnce)
      .i(player.id)
      .i(other.id)
      .s(action)
      .s3({})
      .s3({})
      .s(angle)
      .s((angle + 180) % 360);
  world.tellAll(player, reply.s(0).s(0).s(thing->second));
  return true;
}

}  // namespace server
