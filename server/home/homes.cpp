// Everybody's home: its maps, what stands there, and who visits whom.
#include "server/home/homes.h"

#include <algorithm>
#include <map>
#include <utility>

#include "client/home/kinds.h"
#include "client/net/Cmd_Message.h"
#include "content/Built.h"
#include "content/home/firstFurniture.h"
#include "server/Asking.h"
#include "server/Feature.h"
#include "server/Single.h"
#include "server/Timer.h"
#include "server/World.h"
#include "server/chat/floods.h"
#include "server/family/family.h"
#include "server/farm/farm.h"
#include "server/home/Ground.h"
#include "server/people/residents.h"
#include "server/popups.h"
#include "server/records.h"
#include "server/social/deeds.h"
#include "server/social/privacy.h"
#include "server/texts/home.h"
#include "server/texts/social.h"

namespace server {

static constexpr int kFirstRoom = 1000;  // of homes: their areas follow, and each owner has a board

// The yard of owner 7 is {1000, 7} and his area 2 is {1002, 7}: the room tells the area, the board
// tells whose home it is.
static Place placeOf(const Player& owner, int area) { return {kFirstRoom + area, owner.id}; }
int areaOf(const Player& player) {
  const int area = player.place.room - kFirstRoom;
  return area >= 0 && area < kAreas ? area : -1;
}
int ownArea(const Player& player) { return player.place.board == player.id ? areaOf(player) : -1; }
Player* hostOf(World& world, const Player& player) {
  return areaOf(player) == -1 ? nullptr : world.find(player.place.board);
}

// Comes from the id alone, so a home never changes its type and firstThings() can be worked out
// again at any time.
int houseOf(const Player& owner) { return owner.id % 2; }

// --- What stands there

static std::vector<HomeThing> firstThings(const Player& owner) {
  std::vector<HomeThing> all;
  // Ids count on from 1 through all areas, so one is unique in the whole home and not just in its
  // room.
  for (int area = 0; area < kAreas; ++area)
    for (const auto& each : content::firstFurniture(houseOf(owner), area))
      all.push_back({int(all.size()) + 1, each.id, area, each.x, each.y, each.direction});
  constexpr int kLantern = 1005;
  // Its area stays 0, so it lies in the storage of the yard.
  all.push_back({.id = int(all.size()) + 1, .item = kLantern, .isStored = true});
  return all;
}

const Kept<std::vector<HomeThing>> things("things", firstThings);
const Kept<Coverings> coverings("coverings");

int broughtBy(const Player& owner) {
  // A difference of counts: in a house that came with 12, selling 3 and buying 1 leaves 10, which
  // gives 0 rather than -2.
  return std::max(0, int(things(owner).size()) - int(firstThings(owner).size()));
}

HomeThing* findThing(Player& owner, int id) {
  // The pointer goes into the vector, so it's worthless once a thing is added or erased.
  auto& all = things(owner);
  const auto found = std::ranges::find(all, id, &HomeThing::id);
  return found == all.end() ? nullptr : &*found;
}

HomeThing* thingInReach(Player& owner, int id, bool isInside, bool isStored) {
  HomeThing* const thing = findThing(owner, id);
  const int area = ownArea(owner);
  if (!thing || area == -1 || thing->isStored != isStored || thing->isInside() != isInside) return nullptr;
  // All rooms share one storage: from area 1 the owner reaches what was put away in area 3, but
  // nothing that stands there, and nothing in the yard's storage.
  const bool isHere = isStored ? (area > 0) == isInside : area == thing->area;
  return isHere ? thing : nullptr;
}

static void writeThings(Reply& reply, const Player& owner, int area) {
  const auto& all = things(owner);
  const auto stands = [&](const HomeThing& each) { return each.area == area && !each.isStored; };
  // The count goes first, so it has to come from the same test as the entries.
  reply.s(int(std::ranges::count_if(all, stands)));
  for (const HomeThing& each : all)
    if (stands(each)) reply.s(each.id).s(each.item).s(each.x).s(each.y).s(each.direction);
}

// --- Coming in

struct Visits {
  explicit Visits(World& world) {
    world.whenLeaving.push_back([this](const Player& player) { expected.erase(player.id); });
  }
  std::map<int32_t, int32_t> expected;  // who has said that he comes, and to whom: until he goes anywhere
  std::map<std::pair<int32_t, int32_t>, Timer> told;  // which owner has read of which guest, lately
};
static const Single<Visits> visits;

// Whoever is at home may be in another room, or look elsewhere. Who goes in and out is told of once a minute.
static void tellOfGuest(World& world, const Player& owner, const Player& guest, int area) {
  constexpr int kYard = 0, kLately = 60'000;
  if (&owner == &guest || !owner.online() || ownArea(owner) == -1) return;
  auto& told = visits(world).told;
  const std::pair both(owner.id, guest.id);
  if (told.contains(both)) return;
  // While the entry is there, the owner hears nothing more of this guest; the timer erases it
  // after 60 seconds. The lambda keeps a reference to the map, which lives in Visits.
  told[both] = world.network.timer(kLately, [&told, both] { told.erase(both); });
  tellAside(owner, area == kYard ? words::isInYourGarden(guest.name) : words::isInYourHouse(guest.name));
}

// Messages count the guests in a signed byte. Whoever fills the home with strangers doesn't keep friends out.
static bool isFull(World& world, const Player& player, const Player& owner, int area) {
  constexpr size_t kMost = 100, kForFriends = 20;
  const Place place = placeOf(owner, area);
  if (&player == &owner || player.place == place) return false;
  const bool isClose = areFriends(owner, player) || spouseOf(world, owner) == &player;
  // Strangers are turned away once 80 are in that area, friends and the spouse at 100, each area
  // counting for itself.
  return world.at(place).size() >= (isClose ? kMost : kMost - kForFriends);
}

static void join(World& world, Player& player, Player& owner, int area, const Ground& ground) {
  constexpr int kCoins = 0;
  if (isFull(world, player, owner, area)) return refuse(player, words::homeIsFull(owner.name));
  // Both have to be known before the move, which changes where the player is. Walking between
  // areas of one home isn't coming. An accepted invitation spares the owner the notice, unless he
  // is in that very area himself.
  const bool isComing = hostOf(world, player) != &owner,
             isAskedAbout = visits(world).expected[player.id] == owner.id && ownArea(owner) != area;
  if (isComing && &player != &owner && comesTooOften(world, player)) return refuse(player, words::notSoFast);
  farmOf(world, owner);  // what has died by now, nobody sees die
  // Before the reply is written, so that its list has only what may still stand.
  ground.clear(world, owner, area);
  world.move(player, placeOf(owner, area));
  world.asking->take(owner, player, Asking::ComeHome);  // by whatever way
  player.position = {};
  Reply reply(Cmd::GET_INFO_HOUSE);
  reply.b(area).i(owner.id).u(owner.name).b(houseOf(owner));
  const auto others = world.others(player);
  writeOthers(reply.b(int(others.size())), others);
  writeThings(reply, owner, area);
  // From here the layout depends on the area: the yard has its plots and the price of the next
  // one, an inner area has four patterns, wall and floor of room 0, then of room 1.
  if (area == 0) {
    writePlots(world, reply, player, owner);
    reply.i(nextPlot(farmOf(world, owner)).amount).b(kCoins);
  } else {
    reply.b(kRooms);
    for (int room = 0; room < kRooms; ++room)
      for (bool isFloor : {false, true}) reply.s(coverings(owner).at(area, room, isFloor));
  }
  constexpr bool kPaysResale = true;       // see HouseItemInfo::resale()
  player.send(reply.b(0).z(kPaysResale));  // there are no objects of the server
  world.tellOfJoin(player);
  if (isComing && !isAskedAbout) tellOfGuest(world, owner, player, area);
}

static void enter(World& world, Player& player, Request& in, const Ground& ground) {
  const int area = in.b("area");
  const int32_t id = in.i("owner");
  in.touch();
  Player* const owner = id == -1 ? &player : world.find(id);
  // The area becomes an index into the coverings, so it has to be in range here. An owner without
  // a name counts as no home at all.
  if (owner && !owner->name.empty() && area >= 0 && area < kAreas)
    return join(world, player, *owner, area, ground);
  player.send(Reply(Cmd::SERVER_POPUP).t(words::noSuchHome));
}

// --- Arranging

// Where it can't stand, it goes back. Its owner may be elsewhere by now: he was called away, or has lost the
// line meanwhile.
static void moveThing(World& world, Player& player, Request& in, int kind, const Ground& ground) {
  const int id = in.s("thing"), x = in.s("x"), y = in.s("y"), direction = in.s("direction");
  HomeThing* const thing = findThing(player, id);
  if (!thing || thing->isStored) return;
  // It keeps its area, so a move never leads to another one.
  const HomeThing moved{id, thing->item, thing->area, x, y, direction};
  if (ground.isFreeFor(world, player, moved)) *thing = moved, ++deeds(player).moved;
  Reply reply(Cmd::SUB_FARM);
  // Sends the cell as it is now: the new one after a move, the old one after a refusal, which
  // brings the piece back on the clients. It goes to the area of the thing, not to that of the
  // player.
  reply.b(kind).b(Cmd::SUB_ITEM_MOVE).s(id).s(thing->x).s(thing->y).s(thing->direction);
  for (Player* each : world.at(placeOf(player, thing->area))) each->send(reply);
}

// --- Visits

static void invite(World& world, Player& player, Request& in) {
  using namespace visitKinds;
  const int kind = in.b("kind"), step = in.b("step");
  const int32_t id = in.i("player");
  const Player* const other = world.find(id);
  if (!other) return tellWhoIsGone(world, player, id);
  if (other == &player) return;
  const auto news = [kind, step](const Player& about) {
    return Reply(Cmd::INVITE_TO_HOME).b(kind).b(step).i(about.id).u(about.name);
  };
  const auto tell = [news](const Player& to, const Player& about) { to.send(news(about)); };
  if (kind == Visit) return tell(player, *other);
  if (kind != Invite) return;
  // The inviter asks and the question is kept; the answer arrives as the same kind with another
  // step, and then `player` is the one invited and `other` the inviter.
  if (step == Asks) {
    if (refuses(*other, Refused::InvitationsHome)) return refuse(player, words::notToBeInvited(other->name));
    if (const Text why = world.asking->refusal(player, *other, Asking::ComeHome); !why.empty())
      return tellAside(player, why);
    world.asking->ask(player, *other, Asking::ComeHome);
    tellAside(player, words::hasBeenAsked(other->name));
    return other->send(news(player).z(true));  // he may send a no, too
  }
  if (!world.asking->take(*other, player, Asking::ComeHome, step == Comes)) return;
  if (step != Comes) return tellAside(*other, words::cannotComeNow(player.name));
  // join() looks this up, so the owner isn't told again of a guest he has just heard of.
  visits(world).expected[player.id] = other->id;
  tell(*other, player);  // his client asks whether he wants to go there, too
}

static void tellOfHouses(World& world, Player& player, Request& in) {
  constexpr size_t kMostSamples = 10;
  const int kind = in.b("kind");
  Reply reply(Cmd::ADMIN_HOUSE);
  reply.b(kind);
  if (kind == sampleKinds::Types) return player.send(reply.bytes(world.content.houseTypes()));
  // Collected first because their number goes ahead of them; at most ten, without the player
  // himself and those who have no name.
  std::vector<const Player*> samples;
  for (auto& [id, each] : world.players())
    if (&each != &player && !each.name.empty() && samples.size() < kMostSamples) samples.push_back(&each);
  reply.b(int(samples.size()));
  for (const Player* each : samples) reply.i(each->id).u(each->name);
  player.send(reply);
}

static const Feature homes([](World& world) {
  const auto ground = std::make_shared<const Ground>(world);
  world.on(Cmd::GET_INFO_HOUSE,
           [&world, ground](Player& player, Request& in) { enter(world, player, in, *ground); });
  // The side only goes back out in the reply; the piece itself is found by its id.
  for (int side : {Cmd::ITEM_OUTSIDE_MSG, Cmd::ITEM_INSIDE_MSG})
    world.on(Cmd::SUB_FARM, {side, Cmd::SUB_ITEM_MOVE}, [&world, side, ground](Player& player, Request& in) {
      moveThing(world, player, in, side, *ground);
    });
  world.on(Cmd::INVITE_TO_HOME, invite);
  world.on(Cmd::ADMIN_HOUSE, tellOfHouses);
});

}  // namespace server
