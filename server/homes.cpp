// Everybody's home: its maps, what stands there, and who visits whom.
#include <algorithm>

#include "content/home/firstFurniture.h"
#include "server/World.h"
#include "server/features.h"
#include "server/records.h"

namespace server {

static constexpr int kFirstRoom = 1000;  // of homes: their areas follow, and each owner has a board
static constexpr int kAreas = 4;

// Rooms have the same numbers for everybody, and the owner's id tells the homes apart: area 2 of
// player 7 is {1002, 7}.
static Place placeOf(const Player& owner, int area) { return {kFirstRoom + area, owner.id}; }
// This means something only inside a home: room 3 would give -997. Callers have to check the
// result against the place or the things there.
static int areaOf(const Player& player) { return player.place.room - kFirstRoom; }
// Nothing is stored for this: an even id gives house 0, an odd one house 1.
static int houseOf(const Player& owner) { return owner.id % 2; }

// --- What stands there

static std::vector<Thing>& thingsOf(Player& owner) {
  // An empty list counts as not furnished yet. The first call fills it, and from then on the
  // things are the owner's own, to be moved.
  if (!owner.things.empty()) return owner.things;
  // Ids run on through the areas from 1, because the size is taken before each thing is added. So
  // an id is unique in the whole home, and moveThing can search by it alone.
  for (int area = 0; area < kAreas; ++area)
    for (const auto& each : content::firstFurniture(houseOf(owner), area))
      owner.things.push_back({int(owner.things.size()) + 1, each.id, area, each.x, each.y, each.direction});
  return owner.things;
}

// The number goes first and has to match the records after it, so both use the same test of the
// area.
static void writeThings(Reply& reply, Player& owner, int area) {
  const auto& all = thingsOf(owner);
  reply.s(int(std::ranges::count(all, area, &Thing::area)));
  for (const Thing& each : all)
    if (each.area == area) reply.s(each.id).s(each.item).s(each.x).s(each.y).s(each.direction);
}

// --- Coming in

static void join(World& world, Player& player, Player& owner, int area) {
  constexpr int kPlotPrice = 500, kCoins = 0, kRooms = 2;
  // The move comes before the reply is written, because the list of others is taken from the
  // player's new place.
  world.move(player, placeOf(owner, area));
  player.position = {};
  Reply reply(Cmd::GET_INFO_HOUSE);
  reply.b(area).i(owner.id).u(owner.name).b(houseOf(owner));
  // The player is already in this place, so one is taken off: with three there, the client reads
  // two others.
  writeOthers(reply.b(int(world.at(player.place).size()) - 1), world, player);
  writeThings(reply, owner, area);
  if (area == 0) {
    reply.b(0).i(kPlotPrice).b(kCoins);
  } else {
    reply.b(kRooms);
    for (int room = 0; room < kRooms; ++room) reply.s(0).s(0);  // walls and floors as the house came
  }
  player.send(reply.b(0));  // objects of the server
  tellOfJoin(world, player);
}

static void enter(World& world, Player& player, Request& in) {
  const int area = in.b("area");
  const int32_t id = in.i("owner");
  in.touch();
  // An id of -1 asks for the player's own home.
  Player* const owner = id == -1 ? &player : world.find(id);
  // The area becomes part of a room number in placeOf, so it has to be from 0 to 3 here. An owner
  // without a name counts as no home.
  if (owner && !owner->name.empty() && area >= 0 && area < kAreas) return join(world, player, *owner, area);
  player.send(Reply(Cmd::SERVER_POPUP).u("There is no such home."));
}

// --- Arranging

static void moveThing(World& world, Player& player, Request& in, int kind, int action) {
  const int id = in.s("thing"), x = in.s("x"), y = in.s("y"), direction = in.s("direction");
  const int area = areaOf(player);
  // The list is searched as it is, without furnishing: join has done that for whoever stands in
  // his own home.
  const auto found = std::ranges::find(player.things, id, &Thing::id);
  // Since the area comes from the player's own room, comparing the places really compares the
  // owner: guests can't move anything. A thing from another area is refused too, so nothing
  // changes rooms this way.
  if (player.place != placeOf(player, area) || found == player.things.end() || found->area != area) return;
  *found = {id, found->item, area, x, y, direction};
  world.changed();
  world.tellAll(player, Reply(Cmd::SUB_FARM).b(kind).b(action).s(id).s(x).s(y).s(direction));
}

static void arrange(World& world, Player& player, Request& in) {
  constexpr int kYard = 4, kYardStorage = 5, kRooms = 6, kRoomStorage = 7;
  const int kind = in.b("kind"), action = in.b("action");
  if ((kind == kYard || kind == kRooms) && action == 3) return moveThing(world, player, in, kind, action);
  // Nothing is stored yet: no plots and things, or products and their room.
  Reply nothing(Cmd::SUB_FARM);
  // All answers below begin with these two numbers. At most one of the three conditions holds, and
  // any other request stays unanswered.
  nothing.b(kind).b(action);
  if (kind == kRoomStorage && action == 2) player.send(nothing.s(0));
  if (kind == kYardStorage && action == 2) player.send(nothing.b(0).s(0));
  if (kind == kYardStorage && action == 1) player.send(nothing.s(0).i(100).i(100).s(1));
}

// --- Visits

static void invite(World& world, Player& player, Request& in) {
  constexpr int kVisit = 1;
  const int kind = in.b("kind"), step = in.b("step");
  const Player* const other = world.find(in.i("player"));
  if (!other) return;
  // A visit is answered to the player himself, with the other's id and name; any other kind goes
  // to the other and names the player. If 5 asks about 9 with kind 1, then 5 gets a message about
  // 9, otherwise 9 gets one about 5.
  const Player &to = kind == kVisit ? player : *other, &about = kind == kVisit ? *other : player;
  to.send(Reply(Cmd::INVITE_TO_HOME).b(kind).b(step).i(about.id).u(about.name));
}

static void tellOfHouses(World& world, Player& player, Request& in) {
  constexpr int kTypes = 1;
  constexpr size_t kMostSamples = 10;
  const int kind = in.b("kind");
  Reply reply(Cmd::ADMIN_HOUSE);
  reply.b(kind);
  if (kind == kTypes) return player.send(reply.bytes(world.content.houseTypes()));
  std::vector<const Player*> samples;
  // The first ten that the map yields are taken, without the one who asks and without players who
  // have no name yet.
  for (auto& [id, each] : world.players())
    if (each.get() != &player && !each->name.empty() && samples.size() < kMostSamples)
      samples.push_back(each.get());
  reply.b(int(samples.size()));
  for (const Player* each : samples) reply.i(each->id).u(each->name);
  player.send(reply);
}

void addHomes(World& world) {
  world.on(Cmd::GET_INFO_HOUSE, enter);
  world.on(Cmd::SUB_FARM, arrange);
  world.on(Cmd::INVITE_TO_HOME, invite);
  world.on(Cmd::ADMIN_HOUSE, tellOfHouses);
}

}  // namespace server
