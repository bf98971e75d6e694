// The street of town houses. Each zone has sites of its own: in the first one three neighbours live already,
// all others are for sale.
#include "content/places/townHouses.h"

#include <algorithm>
#include <map>
#include <stdexcept>

#include "client/base/maps.h"
#include "client/data/tables/ShopTable.h"
#include "client/data/tables/files.h"
#include "client/data/tables/tables.h"
#include "client/net/Cmd_Message.h"
#include "client/shop/kinds.h"
#include "client/town/kinds.h"
#include "content/Built.h"
#include "content/tables/modelIds.h"
#include "server/Feature.h"
#include "server/Kept.h"
#include "server/World.h"
#include "server/texts/town.h"
#include "server/trade.h"

namespace server {

namespace {

constexpr int kZones = 20, kSites = content::kTownSites, kHouses = content::kTownHouseKinds;

struct TownHouse {
  int site = -1;  // -1: none
  int model = content::kTownHouses;
  int zone = 0;

  // Somebody without a house has site -1, which equals no real site, so he is never found as an
  // owner.
  bool isAt(int otherZone, int otherSite) const { return zone == otherZone && site == otherSite; }
};
NLOHMANN_DEFINE_TYPE_NON_INTRUSIVE_WITH_DEFAULT(TownHouse, site, model, zone)
const Kept<TownHouse> townHouse("townHouse");

struct Owner {
  int32_t id = -1;  // -1: the site is for sale
  Text name;
  TownHouse house;
  int look = 0;  // of what is on its front
};
// No zone is given, so it stays 0: all of them live in the first zone.
const Owner kNeighbours[]{{1'000'000'011, words::hoaAndLong, {4, content::kTownHouses + 3}, 0},
                          {1'000'000'012, words::grandmaSen, {3, content::kTownHouses + 2}, 1},
                          {1'000'000'013, words::drMinh, {6, content::kTownHouses + 1}, 2}};

// The look comes from the id, so a front stays the same without being kept: player 7 has look 1.
Owner ownerOf(const Player& player) {
  return {player.id, Text::plain(player.name), townHouse(player), player.id % 3};
}

// Neighbours come before players, so their sites can't pass to anybody else. Each call may go
// through all players, and tellOfAll calls this once for every site.
Owner ownerAt(World& world, int zone, int site) {
  for (const Owner& each : kNeighbours)
    if (each.house.isAt(zone, site)) return each;
  for (const auto& [id, each] : world.players())
    if (townHouse(each).isAt(zone, site)) return ownerOf(each);
  return {};
}

// Owners come to their house, all others to where they can still have one.
int zoneFor(World& world, const Player& player) {
  const TownHouse& own = townHouse(player);
  if (own.site != -1) return own.zone;
  // Only the first zone begins with the neighbours, all others with 0.
  int houses[kZones]{std::size(kNeighbours)};
  for (const auto& [id, each] : world.players())
    if (const TownHouse& house = townHouse(each); house.site != -1) ++houses[house.zone];
  // The first zone with a free site is taken. With 8 sites, three neighbours and five players fill
  // zone 0, and the next one is sent to zone 1. If all are full, it is zone 0 again, where he can
  // at least look around.
  const auto free = std::ranges::find_if(houses, [](int count) { return count < kSites; });
  return free == std::end(houses) ? 0 : int(free - houses);
}

// In the street the zone is the one where he stands, not the one where his house is. Elsewhere, as
// when the console sells him a house, it is the zone to which he would be sent.
int zoneOf(World& world, const Player& player) {
  return player.place.room == maps::kTownHouses ? player.place.board : zoneFor(world, player);
}

void write(Reply& reply, const Owner& owner) {
  reply.i(owner.id);
  // Of a free site only the -1 is written. What follows for a house must not be written here, or
  // all later sites would be read wrongly.
  if (owner.id == -1) return;
  reply.b(owner.house.site).t(owner.name).s(owner.house.model);
  // Two things on the front, numbered 0 and 1: the flower boxes and the awning, both in the same
  // look.
  reply.b(2).b(0).s(content::kFlowerBoxes + owner.look).b(1).s(content::kAwnings + owner.look);
}

void tellOfAll(World& world, const Player& player) {
  Reply reply(Cmd::NHAPHO);
  reply.b(townHouseKinds::All).b(kSites);
  // Free sites are written too and carry no number of their own, so the order of the sites tells
  // which is which.
  for (int site = 0; site < kSites; ++site) write(reply, ownerAt(world, player.place.board, site));
  player.send(reply.b(0));
}

// Empty if it can be his.
Text refusal(World& world, const Player& player, int site) {
  const int zone = zoneOf(world, player);
  const int32_t owner = ownerAt(world, zone, site).id;
  // His own site is not refused, since he may put another house there.
  if (owner != -1 && owner != player.id) return words::somebodyLivesThere;
  const TownHouse& own = townHouse(player);
  // Who owns a house can't have a second one, neither on another site nor on the same site of
  // another zone.
  return own.site != -1 && !own.isAt(zone, site) ? words::oneHouseOnly : Text();
}

// Replaces whatever house he had and checks nothing, so refusal has to be asked first. The zone in
// house is overwritten; only its site and model count.
Reply give(World& world, Player& player, TownHouse house) {
  const int site = house.site;
  house.zone = zoneOf(world, player);
  townHouse(player) = house;
  Reply news(Cmd::NHAPHO);
  write(news.b(townHouseKinds::Changed).b(0), ownerOf(player));
  // Only those who stand in this zone are told. Others get the whole street from tellOfAll when
  // they come.
  for (const Player* each : world.connected())
    if (each->place == Place{maps::kTownHouses, house.zone}) each->send(news);
  return std::move(Reply(Cmd::SERVER_POPUP).t(words::houseIsYours(site + 1)));
}

Reply sell(World& world, Player& player, engine::Arguments& in) {
  // People count from 1, the code from 0: "3 2" means site 2 with the second model. Without a
  // second number it is the last model.
  const int site = int(in.number()) - 1, look = in.empty() ? kHouses : int(in.number());
  if (site < 0 || site >= kSites || look < 1 || look > kHouses)
    throw std::invalid_argument("there are 8 sites and 4 houses");
  if (const Text why = refusal(world, player, site); !why.empty())
    throw std::invalid_argument(why.in(Language::English));
  return give(world, player, {site, content::kTownHouses + look - 1});
}

// --- The estate agent: one taps a sign, chooses a house, and says once more where it is to stand

constexpr int kShop = 100, kTab = 4;

// The choices point into houses, so that list must not change once somebody can choose. It is
// filled when the feature starts and only read afterwards.
struct Agent {
  std::vector<ShopItemInfo> houses;
  std::map<int32_t, const ShopItemInfo*> chosen;  // by the player
};

void choose(Agent& agent, const Player& player, Request& in) {
  const auto house = std::ranges::find(agent.houses, in.s("house"), &ShopItemInfo::ID);
  // Only remembered; nothing is paid before he taps a site. A later choice replaces the earlier
  // one, and an unknown house leaves it as it was.
  if (house != agent.houses.end()) agent.chosen[player.id] = &*house;
}

void visit(World& world, Agent& agent, Player& player, Request& in) {
  const int site = in.B("site");
  // Takes the choice out of the map, so that it serves for one tap only. If that tap is refused,
  // he has to choose again.
  const auto chosen = agent.chosen.extract(player.id);
  const TownHouse& own = townHouse(player);
  // The site comes from the client, so its range is checked before anything is looked up with it.
  Text why = site < kSites ? refusal(world, player, site) : Text(words::noSuchPlace);
  const bool isOwn = own.isAt(zoneOf(world, player), site);
  // The same model on his own site would cost money and change nothing. Another model there is
  // allowed and replaces the old house.
  if (chosen && isOwn && own.model == chosen.mapped()->countItem) why = words::standsThereAlready;
  if (!why.empty()) return player.send(Reply(Cmd::SERVER_POPUP).t(why));
  if (!chosen && isOwn) return;  // a second tap: it has just been paid
  // Without a choice the tap opens the shop at the tab with the houses. The next tap after
  // choosing comes here again and pays.
  if (!chosen)
    return player.send(Reply(Cmd::SHOP_SUPITEM).b(usefulKinds::Open).b(0).b(1).b(kShop).b(1).b(kTab));
  const ShopItemInfo& house = *chosen.mapped();
  // give runs only when he can pay, and the money is taken after it.
  trade(world, player, {house.cost()}, [&] {
    player.send(give(world, player, {site, house.countItem}));
    return given;
  });
}

const Feature townHouses([](World& world) {
  world.add({.room = maps::kTownHouses,
             .boards = kZones,
             .firstFor = [&world](const Player& player) { return zoneFor(world, player); },
             .arrival = content::kAtTownHouses,
             .arrivalFrom = {{maps::kStreet, content::kAtTownHousesFromStreet}}});
  world.push("townhouse", "SITE [HOUSE] (after \"to NAME\": sells it to that player, 1 to 8 and 1 to 4)",
             [&](Player& player, engine::Arguments& in) { return sell(world, player, in); });
  const auto agent = std::make_shared<Agent>();
  world.whenJoining.push_back([&world, agent](Player& player) {
    agent->chosen.erase(player.id);  // his line was lost before he had said where
    if (player.place.room == maps::kTownHouses) tellOfAll(world, player);
  });
  for (auto& tab : readTable<ShopTable::File>(world.content.table(TableId::Shop)).tabs)
    if (tab.info.IDshop == kTab) agent->houses = std::move(tab.items);
  world.on(Cmd::SHOP_SUPITEM, {usefulKinds::Buy, kTab},
           [agent](Player& player, Request& in) { choose(*agent, player, in); });
  world.on(Cmd::NHAPHO, {townHouseKinds::Visit},
           [agent](World& world, Player& player, Request& in) { visit(world, *agent, player, in); });
});

}  // namespace

}  // namespace server
