// Plots of the yard: what is planted, cared for and harvested there.
#include <algorithm>
#include <utility>

#include "client/data/tables/TreeTable.h"
#include "client/data/tables/files.h"
#include "client/data/tables/tables.h"
#include "client/net/Cmd_Message.h"
#include "content/Built.h"
#include "server/Feature.h"
#include "server/World.h"
#include "server/characters/levels.h"
#include "server/chat/letters.h"
#include "server/farm/farm.h"
#include "server/home/Ground.h"
#include "server/home/homes.h"
#include "server/popups.h"
#include "server/texts/farm.h"
#include "server/texts/home.h"
#include "server/texts/shop.h"
#include "server/trade.h"

namespace server {

// Answers what players do with plots: planting, harvesting, moving, buying and caring. A client
// names a plot by its place in a list of its own, so writePlots must have filled player.plots for
// that yard before a request can find anything. findPlot and plotOf turn such a number into a plot
// of the farm, and numberOf turns it back for each receiver. Handlers check first, then change the
// plot, then tell the others. Pointers to plots hold until the farm's list of plots grows.
static constexpr int kMostPlots = 127;  // clients count them in a signed byte

static Reply about(int action) { return std::move(Reply(Cmd::SUB_FARM).b(Cmd::TREE_MSG).b(action)); }

// --- Their numbers

void writePlots(World& world, Reply& reply, Player& player, Player& owner) {
  const Farm& farm = farmOf(world, owner);
  // Remembered so that plotOf can turn down numbers that belong to the list of another yard.
  player.yard = owner.id;
  player.plots.clear();
  // Laid plots come first, because the client numbers them in the order in which they are written
  // below; stored ones get the numbers behind. Ids 1, 2 (stored) and 3 become the list 1, 3, 2, so
  // plot 3 has number 1. Both loops must walk the farm in the same order.
  for (bool isStored : {false, true})
    for (const Plot& plot : farm.plots)
      if (plot.isStored == isStored) player.plots.push_back(plot.id);
  reply.b(int(std::ranges::count(farm.plots, false, &Plot::isStored)));
  for (const Plot& plot : farm.plots)
    if (!plot.isStored) reply.s(plot.x).s(plot.y).s(plot.direction).b(plot.crop).i(int32_t(plot.grown));
}

int numberOf(const Player& player, const Plot& plot) {
  // A plot missing from the list gives the length of the list, a number that plotOf answers with
  // none.
  return int(std::ranges::find(player.plots, plot.id) - player.plots.begin());
}

static Plot* plotOf(World& world, Player& owner, const Player& player, int number) {
  if (player.yard != owner.id || number < 0 || size_t(number) >= player.plots.size()) return nullptr;
  Farm& farm = farmOf(world, owner);
  // The list holds ids and not positions, so it stays right when the farm's own order changes.
  // Stored plots are found as well; callers that don't want them must check.
  const auto found = std::ranges::find(farm.plots, player.plots[size_t(number)], &Plot::id);
  return found == farm.plots.end() ? nullptr : &*found;
}

Plot* findPlot(World& world, Player& player, int number) {
  // Looks in the farm of the host, so it serves visitors too. Handlers meant for the owner go
  // through ownPlot.
  Player* const host = areaOf(player) == 0 ? hostOf(world, player) : nullptr;
  return host ? plotOf(world, *host, player, number) : nullptr;
}

// --- What happens to them

class Plots {
 public:
  explicit Plots(World& world) : world_(world), ground_(world) {}

  void plant(Player& player, Request& in) {
    Plot* const plot = ownPlot(player, in);
    const int crop = in.b("crop");
    if (!plot) return;
    Price price;
    // A crop of -1 clears the plot: none of these checks apply and the price stays as it was
    // constructed.
    if (crop != -1) {
      constexpr int kDoubleTap = 3;  // seconds
      // A second tap arrives when the plot is already taken. The same crop, less than 3 seconds
      // old, is passed over silently, where the next check would refuse it.
      if (plot->crop == crop && plot->grown < kDoubleTap) return;
      const TreeIFarmnfo* const info = find(crop);
      if (plot->crop != -1 || !info) return refuse(player, words::cannotPlantThere);
      if (player.homeLevel < info->LV) return refuse(player, words::farmLevelNeeded(info->LV));
      price = info->cost();
    }
    trade(world_, player, {price}, [&] {
      plot->crop = crop;
      plot->grown = 0;
      // A new plant starts thirsty and can be cared for twice, to Watered and then to Fed. An
      // empty plot rests at Watered.
      plot->care = crop == -1 ? Plot::Watered : Plot::Thirsty;
      tell(player, [&](const Player& to) {
        return std::move(about(Cmd::SUB_TREE_PLANT).b(numberOf(to, *plot)).b(crop).b(plot->care));
      });
      return given;
    });
  }

  void harvest(Player& player, Request& in) {
    constexpr int kEarly = 2;  // seconds: clients count by themselves
    Plot* const plot = ownPlot(player, in);
    const TreeIFarmnfo* const info = plot ? find(plot->crop) : nullptr;
    // With a lifeTime of 450 the harvest is taken from 448 seconds on, since a client's count may
    // run slightly ahead. An empty plot has no info and ends here too.
    if (!info || plot->grown + kEarly < info->lifeTime) return;
    // Storing comes before any change: if the warehouse is full, the plant stays and no experience
    // is gained.
    if (!store(player, farmOf(world_, player), info->IDProduct, info->productCount)) return;
    learn(world_, player, Skill::Farming, info->XP);
    plot->crop = -1;
    plot->care = Plot::Watered;
    tell(player, [&](const Player& to) {
      return std::move(
          about(Cmd::SUB_TREE_HARVEST).b(numberOf(to, *plot)).s(info->IDProduct).s(info->productCount));
    });
  }

  // As furniture, also once its owner is elsewhere.
  void move(Player& player, Request& in) {
    // Goes to plotOf directly, as findPlot and ownPlot would demand that the owner is in the yard.
    // player.yard must still be the owner's own.
    Plot* const plot = plotOf(world_, player, player, in.b("plot"));
    const int x = in.s("x"), y = in.s("y"), direction = in.s("direction");
    if (!plot || plot->isStored) return;
    Plot moved = *plot;
    moved.x = x, moved.y = y, moved.direction = direction;
    if (ground_.isFreeFor(world_, player, moved)) *plot = moved;  // else it goes back
    // Sent whether or not the move succeeded, with the position that now holds, so that clients
    // showing the new place put the plot back after a failure.
    for (const Player* to : peopleIn(world_, player))
      to->send(about(Cmd::SUB_TREE_MOVE).b(numberOf(*to, *plot)).s(plot->x).s(plot->y).s(plot->direction));
  }

  void buy(Player& player, Request& in) {
    const int x = in.s("x"), y = in.s("y"), direction = in.s("direction");
    if (ownArea(player) != 0) return refuse(player, words::cannotBeBoughtHere);
    Farm& farm = farmOf(world_, player);
    if (farm.plots.size() >= kMostPlots) return refuse(player, words::noRoomForPlot);
    // One above the highest id, as ids must be unique within the farm: after 1 to 7 comes 8.
    const int id = farm.plots.empty() ? 1 : std::ranges::max(farm.plots, {}, &Plot::id).id + 1;
    const Plot bought{.id = id, .x = x, .y = y, .direction = direction};
    if (!ground_.isFreeFor(world_, player, bought)) return refuse(player, words::somethingIsInTheWay);
    // Taken before the plot is added, since the price depends on how many there are. The answer
    // below carries both this price and the next one.
    const Price price = nextPlot(farm);
    trade(world_, player, {.price = price, .isSeenAlready = true}, [&] {
      const Plot& plot = farm.plots.emplace_back(bought);
      // Everybody at this place gets the new id at the end of their list. Without it, plotOf would
      // turn down later requests with that number as out of range.
      for (Player* each : world_.at(player.place)) each->plots.push_back(id);
      tell(player, [&](const Player& to) {
        return std::move(about(Cmd::SUB_TREE_BUY)
                             .s(x)
                             .s(y)
                             .s(direction)
                             .b(numberOf(to, plot))
                             .i(price.amount)
                             .i(nextPlot(farm).amount)
                             .b(0));
      });
      return given;
    });
  }

  // Visitors may help. Whoever cares for a plant that has what it needs is asked first: it then gains a tenth
  // of its time.
  void care(Player& player, Request& in) {
    const bool agrees = in.b("step") != 0;
    Plot* const plot = findPlot(world_, player, in.b("plot"));
    in.touch();
    const TreeIFarmnfo* const info = plot && !plot->isStored ? find(plot->crop) : nullptr;
    if (!info || plot->care == Plot::Fed) return;
    if (plot->grown >= info->lifeTime) return refuse(player, words::isRipe(hostOf(world_, player)->name));
    // Asks and changes nothing; the 1 marks the question, where stateOf writes 0. The client comes
    // back with a step other than 0 to agree.
    if (plot->care == Plot::Watered && !agrees)
      return player.send(about(Cmd::SUB_TREE_PLUS)
                             .b(1)
                             .b(numberOf(player, *plot))
                             .i(int32_t(plot->grown))
                             .b(plot->care)
                             .t(words::useFertilizer));
    // The gain belongs to the step from Watered to Fed, so it must be tested before `care` goes
    // up. A lifeTime of 450 gives 45 seconds; watering a thirsty plant gives none.
    if (plot->care == Plot::Watered) plot->grown += info->lifeTime / 10;
    ++plot->care;
    tell(player, [&](const Player& to) { return stateOf(to, *plot); });
    if (ownArea(player) == -1) tellOwner(player);
  }

  static Reply stateOf(const Player& to, const Plot& plot) {
    return std::move(
        about(Cmd::SUB_TREE_PLUS).b(0).b(numberOf(to, plot)).i(int32_t(plot.grown)).b(plot.care));
  }

 private:
  void tellOwner(Player& helper) {
    // The flag is set at the first help, so further plants cared for by this helper don't bring
    // the owner another message.
    if (std::exchange(helper.isKnownToHelp, true)) return;
    // Needs a helper who is in a yard: care() has found a plot there, so there is a host.
    Player& owner = *hostOf(world_, helper);
    tellAside(owner, words::helpsInYourGarden(helper.name));
    writeUnlessTold(world_, helper, owner, words::haveHelpedInYourGarden, false);
  }
  // Builds a reply for each receiver, because the same plot can have different numbers in their
  // lists.
  template <class Make>
  void tell(const Player& near, Make make) {
    for (const Player* each : world_.at(near.place)) each->send(make(*each));
  }
  Plot* ownPlot(Player& player, Request& in) {
    Plot* const plot = findPlot(world_, player, in.b("plot"));
    return plot && !plot->isStored && ownArea(player) == 0 ? plot : nullptr;
  }
  const TreeIFarmnfo* find(int crop) {
    // The pointers given out point into trees_, which isn't touched again once it is filled, so
    // handlers may keep using them after the plot's crop has changed.
    if (trees_.empty()) trees_ = readTable<TreeTable::File>(world_.content.table(TableId::Trees)).trees;
    const auto found = std::ranges::find(trees_, crop, &TreeIFarmnfo::IDTree);
    return found == trees_.end() ? nullptr : &*found;
  }

  World& world_;
  const Ground ground_;
  std::vector<TreeIFarmnfo> trees_;  // read when it is first needed
};

void tellOfPlots(World& world, Player& owner) {
  const Farm& farm = farmOf(world, owner);
  for (const Player* each : peopleIn(world, owner))
    for (const Plot& plot : farm.plots)
      if (!plot.isStored && plot.crop != -1) each->send(Plots::stateOf(*each, plot));
}

// Stored plots count as well: a farm with 7 plots pays 700 coins for the next, then 800.
Price nextPlot(const Farm& farm) { return {Money::Coins, 100 * int32_t(farm.plots.size())}; }

// The list of those who join has no care states.
static void tellCare(World& world, Player& player) {
  Player* const host = areaOf(player) == 0 ? hostOf(world, player) : nullptr;
  if (!host) return;
  const Farm& farm = farmOf(world, *host);
  Reply reply = about(Cmd::SUB_TREE_HEAL);
  reply.b(int(std::ranges::count(farm.plots, false, &Plot::isStored)));
  // Pairs of number and care state. The numbers come from the player's list, so writePlots must
  // have run for this yard before.
  for (const Plot& plot : farm.plots)
    if (!plot.isStored) reply.b(numberOf(player, plot)).b(plot.care);
  player.send(reply);
}

static const Feature feature([](World& world) {
  // One object serves all these actions; the handlers share it and keep it alive.
  const auto plots = std::make_shared<Plots>(world);
  const auto on = [&](int action, void (Plots::*answer)(Player&, Request&)) {
    world.on(Cmd::SUB_FARM, {Cmd::TREE_MSG, action},
             [plots, answer](Player& player, Request& in) { (*plots.*answer)(player, in); });
  };
  on(Cmd::SUB_TREE_PLANT, &Plots::plant);
  on(Cmd::SUB_TREE_HARVEST, &Plots::harvest);
  on(Cmd::SUB_TREE_MOVE, &Plots::move);
  on(Cmd::SUB_TREE_BUY, &Plots::buy);
  on(Cmd::SUB_TREE_PLUS, &Plots::care);
  world.whenJoining.push_back([&world](Player& player) { tellCare(world, player); });
});

}  // namespace server
