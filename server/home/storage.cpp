// What players put away: furniture, for the rooms and for the yard, and plots.
#include "server/home/storage.h"

#include <algorithm>

#include "client/net/Cmd_Message.h"
#include "server/Feature.h"
#include "server/World.h"
#include "server/farm/farm.h"
#include "server/home/Ground.h"
#include "server/home/furniture.h"
#include "server/home/homes.h"
#include "server/popups.h"
#include "server/texts/home.h"

namespace server {

// The yard stores both plots and things, so its messages name the kind; those of the rooms have
// things only and go without it.
enum { PLOT = 1, THING };

static Reply about(bool isInside, int action) {
  return std::move(
      Reply(Cmd::SUB_FARM).b(isInside ? Cmd::STORE_INSIDE_MSG : Cmd::STORE_OUTSIDE_MSG).b(action));
}

// --- What is there

static void writeThings(Reply& reply, const Player& owner, bool isInside) {
  const auto& all = things(owner);
  // A stored piece has no cell worth telling, so only id and item go out.
  const auto isMeant = [&](const HomeThing& each) { return each.isStored && each.isInside() == isInside; };
  reply.s(int(std::ranges::count_if(all, isMeant)));
  for (const HomeThing& each : all)
    if (isMeant(each)) reply.s(each.id).s(each.item);
}

// Three lists follow each other, each with its count ahead: plots, things of the yard, food. A
// count and its loop must apply the same test, or the client reads the rest wrongly.
void tellStorage(World& world, Player& owner) {
  const Farm& farm = farmOf(world, owner);
  Reply reply = about(false, Cmd::SUB_GET_STORE_ITEM);
  reply.b(int(std::ranges::count(farm.plots, true, &Plot::isStored)));
  for (const Plot& plot : farm.plots)
    if (plot.isStored) reply.b(numberOf(owner, plot));
  writeThings(reply, owner, false);
  // An entry with a count of 0 is left out here and below: with 5, 0 and 2 the list has two kinds.
  reply.s(int(std::ranges::count_if(farm.food, [](const auto& each) { return each.second > 0; })));
  for (const auto& [food, count] : farm.food)
    if (count > 0) reply.s(food).s(count);
  owner.send(reply);
}

static void tellRoomStorage(Player& owner, Request&) {
  Reply reply = about(true, Cmd::SUB_GET_STORE_ITEM);
  writeThings(reply, owner, true);
  owner.send(reply);
}

// --- Putting away and taking out

static void putThing(World& world, Player& player, Request& in, bool isInside) {
  const int id = in.s("thing");
  if (!isInside) farmOf(world, player);  // its animals have lived until now
  HomeThing* const thing = thingInReach(player, id, isInside, false);
  if (!thing) return;
  // Area and cell stay as they were; the area still tells in which storage it lies, the yard's or
  // that of the rooms.
  thing->isStored = true;
  Reply reply = about(isInside, Cmd::SUB_PUT_ITEM_TO_STORE);
  if (!isInside) reply.b(THING);
  world.tellAll(player, reply.s(id));
}

static void takeThing(World& world, Player& player, Request& in, bool isInside, const Ground& ground) {
  const int id = in.s("thing"), x = in.s("x"), y = in.s("y"), direction = in.s("direction");
  if (!isInside) farmOf(world, player);
  HomeThing* const thing = thingInReach(player, id, isInside, true);
  if (!thing) return;
  // Takes the area where the owner is now, not the one it came from: put away in area 1, it can
  // stand in area 3. `isStored` is false by default, and the area can't be -1, because
  // thingInReach() has refused that.
  const HomeThing placed{id, thing->item, ownArea(player), x, y, direction};
  // Tested on a copy, so a refusal leaves the thing in the storage as it was.
  if (!ground.isFreeFor(world, player, placed)) return refuse(player, words::somethingIsInTheWay);
  *thing = placed;
  Reply reply = about(isInside, Cmd::SUB_GET_ITEM_IN_STORE);
  if (!isInside) reply.b(THING);
  world.tellAll(player, reply.s(id).s(x).s(y).s(direction).s(thing->item));
}

static void putPlot(World& world, Player& player, Request& in) {
  Plot* const plot = findPlot(world, player, in.b("plot"));
  // Plots are put away only from the owner's own yard, area 0.
  if (!plot || plot->isStored || ownArea(player) != 0) return;
  plot->isStored = true;
  // A plot's number depends on who looks, so everyone there gets a reply of his own.
  for (const Player* each : world.at(player.place))
    each->send(about(false, Cmd::SUB_PUT_ITEM_TO_STORE).b(PLOT).b(numberOf(*each, *plot)));
}

static void takePlot(World& world, Player& player, Request& in, const Ground& ground) {
  Plot* const plot = findPlot(world, player, in.b("plot"));
  const int x = in.s("x"), y = in.s("y"), direction = in.s("direction");
  if (!plot || !plot->isStored || ownArea(player) != 0) return;
  // The copy keeps crop, growth and care, so only the place and the storage flag change.
  Plot placed = *plot;
  placed.x = x, placed.y = y, placed.direction = direction;
  placed.isStored = false;
  if (!ground.isFreeFor(world, player, placed)) return refuse(player, words::somethingIsInTheWay);
  *plot = placed;
  for (const Player* each : world.at(player.place)) {
    Reply reply = about(false, Cmd::SUB_GET_ITEM_IN_STORE);
    reply.b(PLOT).b(numberOf(*each, *plot)).s(x).s(y).s(direction).b(plot->crop);
    // A crop of -1 means that nothing grows there, and then the message has no growth field.
    if (plot->crop != -1) reply.i(int32_t(plot->grown));
    each->send(reply);
    // The first message doesn't have the care, so a second one carries it.
    each->send(Reply(Cmd::SUB_FARM)
                   .b(Cmd::TREE_MSG)
                   .b(Cmd::SUB_TREE_HEAL)
                   .b(1)
                   .b(numberOf(*each, *plot))
                   .b(plot->care));
  }
}

// --- Room

// Visitors buy for their host.
static void tellSpace(World& world, const Catalogue& catalogue, const Player& player, bool isInside) {
  const Player* const host = hostOf(world, player);
  if (!host) return;
  // The numbers are the host's, the limit is that of the asker: with 40 things a guest reads 40 of
  // 50, the owner 40 of 60. The shop refuses by the same limits.
  const Space space = catalogue.spaceOf(*host, isInside);
  Reply reply = about(isInside, Cmd::SUB_FARM_STORE_INFO_SPACE);
  reply.s(space.things).s(Space::mostThings(host != &player));
  if (!isInside) reply.s(space.stables).s(Space::kMostStables);
  player.send(reply);
}

static const Feature storage([](World& world) {
  // Shared by the handlers that take something out, which outlive this function.
  const auto ground = std::make_shared<const Ground>(world);
  const auto on = [&](bool isInside, int action, auto answer) {
    world.on(Cmd::SUB_FARM, {isInside ? Cmd::STORE_INSIDE_MSG : Cmd::STORE_OUTSIDE_MSG, action}, answer);
  };
  on(true, Cmd::SUB_GET_STORE_ITEM, tellRoomStorage);
  on(false, Cmd::SUB_GET_STORE_ITEM, [&world](Player& player, Request&) { tellStorage(world, player); });
  on(true, Cmd::SUB_PUT_ITEM_TO_STORE,
     [&world](Player& player, Request& in) { putThing(world, player, in, true); });
  on(true, Cmd::SUB_GET_ITEM_IN_STORE,
     [&world, ground](Player& player, Request& in) { takeThing(world, player, in, true, *ground); });
  on(false, Cmd::SUB_PUT_ITEM_TO_STORE, [&world](Player& player, Request& in) {
    in.b("kind") == PLOT ? putPlot(world, player, in) : putThing(world, player, in, false);
  });
  on(false, Cmd::SUB_GET_ITEM_IN_STORE, [&world, ground](Player& player, Request& in) {
    in.b("kind") == PLOT ? takePlot(world, player, in, *ground)
                         : takeThing(world, player, in, false, *ground);
  });
  const auto catalogue = std::make_shared<const Catalogue>(world);
  for (bool isInside : {true, false})
    on(isInside, Cmd::SUB_FARM_STORE_INFO_SPACE, [&world, catalogue, isInside](Player& player, Request&) {
      tellSpace(world, *catalogue, player, isInside);
    });
});

}  // namespace server
