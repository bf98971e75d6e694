// The furniture shop: things for the own home, presents for others, coverings, and what is sold again.
#include "server/home/furniture.h"

#include <algorithm>

#include "client/data/tables/files.h"
#include "client/data/tables/tables.h"
#include "client/net/Cmd_Message.h"
#include "content/Built.h"
#include "server/Feature.h"
#include "server/World.h"
#include "server/chat/letters.h"
#include "server/farm/farm.h"
#include "server/home/Ground.h"
#include "server/home/homes.h"
#include "server/money.h"
#include "server/popups.h"
#include "server/social/privacy.h"
#include "server/texts/farm.h"
#include "server/texts/home.h"
#include "server/texts/inventory.h"
#include "server/texts/shop.h"
#include "server/texts/social.h"
#include "server/trade.h"

namespace server {

// --- The catalogue

Catalogue::Catalogue(const World& world)
    : file_(readTable<HouseItemTable::File>(world.content.table(TableId::HouseItems))) {
  // Without an owner part in the table both flags stay false.
  if (file_.owner) ownerCanHeal = file_.owner->canHeal, ownerCanBuff = file_.owner->canBuff;
  if (!file_.sales) return;
  // The sale prices are written into this catalogue's own copy, so every later find() gives them.
  // Each side matches only its own sales, because an id names a thing only together with its side.
  // A sale of an unknown item is passed over.
  for (auto* side : {&file_.inside, &file_.outside})
    for (const auto& sale : side == &file_.inside ? file_.sales->inside : file_.sales->outside)
      if (const auto item = std::ranges::find(*side, sale.IDInfo, &HouseItemInfo::IDInfo);
          item != side->end())
        item->priceSale = sale.priceSale;
}

// Gives a pointer into the container itself, so it lives only as long as the catalogue does.
static const auto* findIn(const auto& all, int id, auto member) {
  const auto found = std::ranges::find(all, id, member);
  return found == all.end() ? nullptr : &*found;
}

const HouseItemInfo* Catalogue::find(bool isInside, int item) const {
  return findIn(isInside ? file_.inside : file_.outside, item, &HouseItemInfo::IDInfo);
}
const StableInfo* Catalogue::animalsOf(int stable) const {
  return file_.stables ? findIn(file_.stables->animals, stable, &StableInfo::IDinfo) : nullptr;
}
const HouseItemInfo* Catalogue::food(int id) const {
  return file_.stables ? findIn(file_.stables->foods, id, &HouseItemInfo::IDInfo) : nullptr;
}

Space Catalogue::spaceOf(const Player& owner, bool isInside) const {
  Space space;
  // What lies in the storage counts too. The side is asked first, so a thing for the rooms never
  // counts as a stable, even if its id is that of one.
  for (const HomeThing& each : things(owner))
    if (each.isInside() == isInside) ++(!isInside && animalsOf(each.item) ? space.stables : space.things);
  return space;
}

// Chair 1004 is the thing with id 4. If its type is 3 it seats three; a type beyond the list, or a
// thing that the catalogue doesn't have, seats one. A negative type becomes a huge number as
// size_t and so ends up at one, too.
int seatsOfFurniture(World& world, const Player& player, int chair) {
  constexpr int kSeats[]{0, 1, 2, 3, 1, 1, 2};  // by the type: chairs, sofas, a bar stool, beds
  Player* const host = hostOf(world, player);
  const HomeThing* const thing = host ? findThing(*host, chair - kFirstSeatOfFurniture) : nullptr;
  if (!thing || thing->isStored || thing->area != areaOf(player)) return 0;
  const Catalogue catalogue(world);
  const HouseItemInfo* const info = catalogue.find(thing->isInside(), thing->item);
  return info && size_t(info->type) < std::size(kSeats) ? kSeats[info->type] : 1;
}

// --- Buying and selling

class FurnitureShop {
 public:
  explicit FurnitureShop(World& world) : world_(world), catalogue_(world), ground_(world) {}

  // For the owner of the home: whoever else buys there gives a present.
  void buy(Player& player, Request& in, int side, int action) {
    const int item = in.s("item"), x = in.s("x"), y = in.s("y"), direction = in.s("direction");
    const int area = areaOf(player);
    const bool isInside = side == Cmd::ITEM_INSIDE_MSG, isPresent = action == Cmd::SUB_ITEM_BUY_GIFT;
    Player* const host = hostOf(world_, player);
    const HouseItemInfo* const info = catalogue_.find(isInside, item);
    // Three things must fit: there is a host, the side is the one the player stands on, and the
    // kind of purchase suits who he is. A guest who sends a plain purchase, or an owner who sends
    // a present, is refused.
    const bool isThere = host && (area > 0) == isInside && (host != &player) == isPresent;
    if (!isThere || !info || isCovering(*info) || info->cost().money == Money::None)
      return refuse(player, words::cannotBeBoughtHere);
    if (isPresent && refusesToHear(*host, player)) return refuse(player, words::wantsNoPresents(host->name));
    if (const Text why = whyNot(*host, *info, isInside, isPresent); !why.empty()) return refuse(player, why);
    auto& all = things(*host);
    // One above the highest id, whichever side it is on: 1, 2 and 5 give 6. Gaps aren't filled,
    // but once 5 is sold the next is 3.
    const int id = all.empty() ? 1 : std::ranges::max(all, {}, &HomeThing::id).id + 1;
    const HomeThing thing{id, item, area, x, y, direction};
    if (!ground_.isFreeFor(world_, *host, thing)) return refuse(player, words::somethingIsInTheWay);
    const Cost cost{.price = info->cost(), .isPresent = isPresent, .isSeenAlready = true};
    // The lambda holds locals by reference, so it has to run before buy() returns.
    trade(world_, player, cost, [&] {
      all.push_back(thing);
      Reply reply = about(side, action);
      reply.s(item).s(x).s(y).s(direction).s(id).i(player.id);
      if (isPresent) reply.u(player.name).i(host->id);
      world_.tellAll(player, reply);
      const Text what = world_.named(info->name);
      if (host->place != player.place) tellAside(*host, words::hasFurnishedYourHome(player.name, what));
      if (isPresent) writeOfPresent(world_, player, *host, what);
      return given;
    });
  }

  void sell(Player& player, Request& in, int side) {
    const int id = in.s("thing");
    const bool isStored = in.b("stored") != 0, isInside = side == Cmd::ITEM_INSIDE_MSG;
    const HomeThing* const thing = thingInReach(player, id, isInside, isStored);
    const HouseItemInfo* const info = thing ? catalogue_.find(isInside, thing->item) : nullptr;
    if (!info) return;
    const Price gain = info->resale();
    // Money first: if it can't be credited, the thing stays.
    if (!earn(world_, player, gain)) return;
    std::erase_if(things(player), [id](const HomeThing& each) { return each.id == id; });
    // Animals belong to a stable by its thing id. If they stayed, a stable bought later could get
    // the same id and have them as its own.
    std::erase_if(farmOf(world_, player).animals, [id](const Animal& each) { return each.stable == id; });
    world_.tellAll(player, about(side, Cmd::SUB_ITEM_SELL).s(id).i(gain.amount).b(isStored));
  }

  void cover(Player& player, Request& in) {
    const int item = in.s("covering"), room = in.b("room"), area = ownArea(player);
    const HouseItemInfo* const info = catalogue_.find(true, item);
    // Area 0 is the yard, which isn't covered here, and -1 is anywhere but the own home. The check
    // also keeps the indexes for Coverings::at() in range, which doesn't look at them itself.
    if (area < 1 || room < 0 || room >= kRooms || !info || !isCovering(*info))
      return refuse(player, words::cannotBeBoughtHere);
    // A reference into the player's record: the lambda below writes through it. What is kept is
    // the model, while the message names the item.
    int& now = coverings(player).at(area, room, info->tab == HouseItemInfo::GACH);
    if (now == info->IDModel) return refuse(player, words::looksLikeThatAlready);
    trade(world_, player, {.price = info->cost(), .isSeenAlready = true}, [&] {
      now = info->IDModel;
      world_.tellAll(player, about(Cmd::ITEM_INSIDE_MSG, Cmd::SUB_WALL_BUY).s(item).b(room).i(player.id));
      return given;
    });
  }

 private:
  static Reply about(int side, int action) { return std::move(Reply(Cmd::SUB_FARM).b(side).b(action)); }
  static bool isCovering(const HouseItemInfo& info) {
    return info.tab == HouseItemInfo::TUONG || info.tab == HouseItemInfo::GACH;
  }
  Text whyNot(const Player& host, const HouseItemInfo& info, bool isInside, bool isPresent) const {
    const Space space = catalogue_.spaceOf(host, isInside);
    const StableInfo* const stable = isInside ? nullptr : catalogue_.animalsOf(info.IDInfo);
    // Presents stop at 50 things and the owner at 60: with 55 there, guests are refused while he
    // can still buy five. Stables have their own count and aren't in these numbers.
    if (!stable) return space.things < Space::mostThings(isPresent) ? Text() : words::noRoomForMore;
    if (isPresent) return words::cannotBeBoughtHere;
    if (space.stables >= Space::kMostStables) return words::noRoomForStable;
    if (host.homeLevel < stable->lvUnlock) return words::farmLevelNeeded(stable->lvUnlock);
    return {};
  }

  World& world_;
  const Catalogue catalogue_;
  const Ground ground_;
};

static const Feature feature([](World& world) {
  // One shop serves all these messages; each handler holds a share of it and so keeps its
  // catalogue and ground alive.
  const auto shop = std::make_shared<FurnitureShop>(world);
  for (int side : {Cmd::ITEM_OUTSIDE_MSG, Cmd::ITEM_INSIDE_MSG}) {
    for (int action : {Cmd::SUB_ITEM_BUY, Cmd::SUB_ITEM_BUY_GIFT})
      world.on(Cmd::SUB_FARM, {side, action},
               [=](Player& player, Request& in) { shop->buy(player, in, side, action); });
    world.on(Cmd::SUB_FARM, {side, Cmd::SUB_ITEM_SELL},
             [=](Player& player, Request& in) { shop->sell(player, in, side); });
  }
  world.on(Cmd::SUB_FARM, {Cmd::ITEM_INSIDE_MSG, Cmd::SUB_WALL_BUY},
           [shop](Player& player, Request& in) { shop->cover(player, in); });
});

}  // namespace server
