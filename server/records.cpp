/*
 * Reads and writes pieces of messages that describe a player: what he wears, his badges, his ride
 * and his pose. The fields have no names on the wire, so their order and width are the format.
 * writeCharacter is the common core, which writeOthers and writeNewcomer each extend in their own
 * way.
 */
#include "server/records.h"

#include <algorithm>

#include "client/characters/kinds.h"
#include "client/net/Cmd_Message.h"
#include "client/social/kinds.h"
#include "server/World.h"
#include "server/cars/cars.h"
#include "server/family/family.h"
#include "server/goods.h"
#include "server/social/clans.h"

namespace server {

std::vector<int16_t> readParts(Request& in, bool withOwners) {
  constexpr size_t kSlots = 26;
  std::vector<int16_t> parts;
  for (size_t left = in.count("parts"); left > 0; --left) {
    const auto part = int16_t(in.s("part"));
    // The owner isn't used, but has to be read, or the next part would be taken from the wrong
    // place.
    if (withOwners) in.i("owner");
    if (std::ranges::count(parts, part) == 0) parts.push_back(part);
  }
  // Checked after doubles are dropped, so 30 entries with 26 different parts still pass.
  if (parts.size() > kSlots) throw BadRecord("more parts than there are slots");
  return parts;
}

void writeParts(Reply& reply, const Player& player) {
  reply.b(int(player.parts.size()));
  for (int16_t part : player.parts) {
    reply.s(part);
    writeMarks(reply, player, part);
  }
}

Reply badgesOf(const Player& player) {
  // The number of values that follow, with -1 for an empty one; both must change together.
  constexpr int kCount = 4;
  Reply reply(Cmd::UPDATE_ALL_IMG_PLAYER);
  reply.b(lookKinds::Badges).i(player.id).b(kCount).s(memberships(player).badge).s(-1);
  return std::move(reply.s(ringOf(player)).s(-1));
}

void writeCharacter(Reply& reply, const Player& player) {
  reply.i(player.id).t(player.shownName());
  writeParts(reply, player);
  writeCar(reply, player);
  reply.s3(player.position).s(player.motion).s(player.angle).b(player.gender);
  writeClan(reply, player);
  reply.s(ringOf(player)).s(-1);  // VIP
  reply.i(0).i(0);                // colours of the name and of what is said: the usual ones
}

void sendTouchValue(World& world, Player& player) {
  // Kept before it is sent, so that later requests can be compared with it.
  player.touchValue = world.network.clock.random(2, 128);
  player.send(Reply(Cmd::GET_QUEST).b(questKinds::TouchValue).b(player.touchValue));
}

static void writeRide(Reply& reply, const Player& player) {
  const bool rides = player.riding.owner != -1;
  reply.b(rides);
  // Owner, seat and pose follow only after a true flag.
  if (rides) reply.i(player.riding.owner).b(player.riding.seat).s(kRidingPose);
}

// One sees at once what they are busy with.
static void writePose(Reply& reply, const Player& player) {
  constexpr int kWalk = 2, kSpeed = 1;
  reply.b(player.pose != -1);
  if (player.pose != -1) reply.s(kWalk).s(player.pose).s(kSpeed);
}

void writeOthers(Reply& reply, const std::vector<const Player*>& others) {
  for (const Player* other : others) {
    writeCharacter(reply, *other);
    writeRide(reply, *other);
    writePose(reply, *other);
  }
}

void writeNewcomer(Reply& reply, const Player& player) {
  writeCharacter(reply, player);
  // Stands between character and ride, and no pose follows, unlike in writeOthers.
  reply.b(0);
  writeRide(reply, player);
}

}  // namespace server
