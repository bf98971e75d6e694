// Ice cream on the benches of the park, and what is ordered in the café: one sits and waits until the seller
// brings it, or a player who helps him.
#include "server/people/food.h"

#include <algorithm>
#include <utility>

#include "client/base/maps.h"
#include "client/net/Cmd_Message.h"
#include "client/people/kinds.h"
#include "content/tables/pictureIds.h"
#include "server/Feature.h"
#include "server/World.h"
#include "server/characters/actionIds.h"
#include "server/owed.h"
#include "server/people/residents.h"
#include "server/popups.h"
#include "server/texts/people.h"
#include "server/texts/shop.h"

namespace server {

// Carries an order from the moment a guest asks until the food is eaten, with the guest's meal as
// the only record of how far it is. Ordering sets Ordered; a look repeated each second picks one
// guest per place, sets Called and asks that client to show the seller coming. The client answers
// with Bring, which everybody sees, and then with Deliver, which sets Eats until the time is over.
// A helper can bring the food instead, and the seller holds back for a while to let him.
static constexpr int kEaten = 20'000;  // milliseconds

static const Residents people{{.id = kIceCreamSeller,
                               .name = words::maisIceCream,
                               .gender = genders::Girl,
                               .parts = {31, 413, 432, 451, 220},
                               .room = maps::kPark,
                               .position = {372, 0, -48},
                               .angle = 225,
                               .lines = {words::iceCreamFlavours}},
                              {.id = kWaiter,
                               .name = words::waiterDuc,
                               .gender = genders::Boy,
                               .parts = {22, 404, 4, 441, 463},
                               .room = maps::kCafe,
                               .position = {40, 0, -50},
                               .angle = 0,
                               .lines = {words::broughtToYourTable},
                               .action = kCarryTray}};

// Each room but the café falls to the ice cream seller, so a new place with food needs a case
// here.
static int32_t sellerIn(const Place& place) { return place.room == maps::kCafe ? kWaiter : kIceCreamSeller; }

// --- Guests

using Meal = Player::Meal;

static int64_t now(const World& world) { return world.network.clock.milliseconds(); }

// Called still counts as waiting: the food is on its way but not yet in the guest's hands.
static bool waits(const Player& guest) {
  return guest.meal.step == Meal::Ordered || guest.meal.step == Meal::Called;
}

static constexpr int kForHelper = 15'000;  // milliseconds

// Clears the meal before the bubble goes, so the player can order for himself straight after.
static void endHelp(Player& player) {
  constexpr int kRemove = 2;  // an empty bubble: the helper is free again
  player.meal = {};
  player.send(Reply(Cmd::SUB_MENU_CHAR).i(player.id).b(kRemove).b(0).s(0).z(true));
}

Text orderFood(World& world, Player& player, int picture, int part) {
  const bool isInCafe = sellerIn(player.place) == kWaiter;
  if (player.sitting.chair == -1) return isInCafe ? words::cardIsAtTheTables : words::haveASeatFirst;
  // A second order would overwrite the running one and its time, so it is turned down while the
  // first is open. Somebody who still eats may order again.
  if (waits(player)) return words::isOnItsWay;
  if (player.meal.step == Meal::Helps) endHelp(player);
  const auto helps = [](const Player* each) { return each->meal.step == Meal::Helps && each->online(); };
  const bool isHelped = std::ranges::any_of(world.at(player.place), helps);
  // While Ordered, the time says from when the seller may come. At 50'000 with a helper online in
  // the same place it becomes 65'000; without one it is 50'000, and the next look can already call
  // the guest.
  player.meal = {Meal::Ordered, now(world) + (isHelped ? kForHelper : 0)};
  world.tellAll(
      player,
      Reply(Cmd::ORDER_FOOD).b(foodKinds::Order).i(player.id).s(0).s(picture).s(part).s(kRelaxAtCafe));
  return {};
}

// An empty text means that the order was taken; anything else is the reason to show.
static void order(World& world, Player& player, int32_t) {
  if (const Text why = orderFood(world, player, content::kFoodOrder, kIceCream); !why.empty())
    say(player, why);
}

static void end(World& world, Player& guest) {
  guest.meal = {};
  world.tellAll(guest, Reply(Cmd::ORDER_FOOD).b(foodKinds::End).i(guest.id));
}

// Only an open order can be cancelled. Once the guest eats, the dish has come and must not be
// reported as missing.
static void cancel(World& world, Player& guest) {
  if (!waits(guest)) return;
  end(world, guest);
  comesNoMore(world, guest, Later::Dish);
}

static void finishEating(World& world, Player& guest) {
  if (guest.meal.step == Meal::Eats) end(world, guest);
}

// The meal's time means something else in each step: for Ordered the earliest start, for Called
// the deadline for an answer, for Eats the end. That is why a time gone by cancels only a called
// guest, while standing up ends any of the three.
static void lookAfter(World& world, Player& guest) {
  const bool isOver = now(world) >= guest.meal.until, sits = guest.sitting.chair != -1;
  if (!sits || (isOver && guest.meal.step == Meal::Called)) cancel(world, guest);
  if (!sits || isOver) finishEating(world, guest);  // nobody goes off with it
}

// --- Who brings it. Whom the seller serves next is looked at each second: so nobody waits for somebody who
// has left or never answers.

class Sellers {
 public:
  // The first look starts here and each one plans the next with a bare pointer to this object, so
  // it has to live as long as the network runs its timers.
  explicit Sellers(World& world) : world_(world) { look(); }

  // A player taps the bubble of somebody who waits, or tells that the food has come.
  void deliver(Player& player, Request& in);

 private:
  struct Seller {
    Place place;
    bool isOut = false;          // among the guests
    // Until then no further guest of this place is called, so the seller is seen handing over the
    // food first.
    int64_t handsOverUntil = 0;  // milliseconds
  };

  // The reference points into the vector and is good only until a place is added or removed; use
  // it at once and don't keep it.
  Seller& of(const Place& place);
  void look();
  void serve(Seller& seller);
  void goBack(const Place& place);

  World& world_;
  std::vector<Seller> all_;  // of the places where somebody has ordered
};

Sellers::Seller& Sellers::of(const Place& place) {
  const auto found = std::ranges::find(all_, place, &Seller::place);
  return found == all_.end() ? all_.emplace_back(place) : *found;
}

// The order matters: overdue and departed guests are dropped first, so they don't block the seller
// in the same round. Then places with new orders are noted and empty ones forgotten, and only then
// is anybody served.
void Sellers::look() {
  constexpr int kSecond = 1'000;
  for (Player* each : world_.connected()) {
    lookAfter(world_, *each);
    if (each->meal.step == Meal::Ordered) of(each->place);
  }
  std::erase_if(all_, [this](const Seller& each) { return world_.at(each.place).empty(); });
  for (Seller& each : all_) serve(each);
  world_.network.after(kSecond, [this] { look(); });
}

void Sellers::serve(Seller& seller) {
  constexpr int kLongest = 20'000;
  Player* next = nullptr;
  for (Player* each : world_.at(seller.place)) {
    // One called guest keeps the whole place waiting, as there is just one seller. He is free
    // again when that guest eats or lookAfter cancels the call.
    if (each->meal.step == Meal::Called) return;
    const bool waits = each->meal.step == Meal::Ordered && each->meal.until <= now(world_) && each->online();
    // The smallest time wins: of guests with 40'000 and 42'000 the first is served. One whose time
    // was put off for a helper moves back in the queue.
    if (waits && (!next || each->meal.until < next->meal.until)) next = each;
  }
  if (now(world_) < seller.handsOverUntil) return;
  if (next) {
    seller.isOut = true;
    // From here on the time is a deadline: a client that doesn't answer within 20 seconds loses
    // the order and frees the seller.
    next->meal = {Meal::Called, now(world_) + kLongest};
    next->send(Reply(Cmd::ORDER_FOOD).b(foodKinds::Bring));
  } else if (std::exchange(seller.isOut, false)) {
    goBack(seller.place);
  }
}

// His trips are only shown to the clients and never written to his entry among the residents, so
// that entry still holds the spot he returns to.
void Sellers::goBack(const Place& place) {
  const auto who = std::ranges::find(world_.residents, sellerIn(place), &Player::id);
  const Reply way = std::move(Reply(Cmd::MOVE_PARK).i(who->id).s3(who->position).b(0).s(who->angle));
  for (const Player* each : world_.at(place)) each->send(way);
}

void Sellers::deliver(Player& player, Request& in) {
  constexpr int kBrings = 0, kHandsOver = 3'000;
  const int32_t other = in.i("player");
  // Two senders share this message: with step 0 a helper says that he sets out, otherwise a guest
  // says that the food has arrived.
  if (in.b("step") == kBrings) {
    Player* const guest = world_.find(other);
    // A guest already Called is too late for a helper, because the seller is on his way.
    const bool isWaiting = guest && guest->place == player.place && guest->meal.step == Meal::Ordered;
    if (player.meal.step != Meal::Helps || !isWaiting) return;
    player.send(Reply(Cmd::ORDER_FOOD).b(foodKinds::Deliver).b(0).i(player.id).i(other));
    // He may still lose his way. But nobody keeps others from it by saying so again and again.
    if (!std::exchange(guest->meal.isHelped, true)) guest->meal.until = now(world_) + kForHelper;
  } else if (waits(player)) {
    hasCome(player, Later::Dish);
    player.meal = {Meal::Eats, now(world_) + kEaten};
    // Only a delivery by the seller himself makes him pause; one by a helper leaves him free for
    // the next guest.
    if (other == sellerIn(player.place)) of(player.place).handsOverUntil = now(world_) + kHandsOver;
  }
}

static void bring(World& world, Player& player, Request& in) {
  // The place isn't used, but it has to be read to get to the angle behind it.
  in.s3("place");
  const int angle = in.s("angle");
  if (player.meal.step == Meal::Called)
    world.tellAll(
        player, Reply(Cmd::ORDER_FOOD).b(foodKinds::Brought).i(sellerIn(player.place)).i(player.id).s(angle));
}

// --- Helpers

static void help(World& world, Player& player, int32_t) {
  if (player.meal.step == Meal::Helps) {
    endHelp(player);
    return say(player, words::thanksForHelp);
  }
  // Whatever he waits for or eats is ended first, while the meal still says so. Overwritten by
  // Helps at once, the order would stay open and the others would go on seeing the food.
  cancel(world, player);
  finishEating(world, player);
  player.meal = {Meal::Helps};
  player.send(Reply(Cmd::ORDER_FOOD).b(foodKinds::Serve).i(player.id));
  say(player, words::bringIceCream);
}

static const MenuEntries entries{
    {MenuOf::Person, kIceCreamSeller, content::kMenuIceCream, words::iceCream, order},
    {MenuOf::Person, kIceCreamSeller, content::kMenuFood, words::helpOut, help}};

static const Feature food([](World& world) {
  const auto sellers = std::make_shared<Sellers>(world);
  world.on(Cmd::ORDER_FOOD, {foodKinds::Deliver},
           [sellers](Player& player, Request& in) { sellers->deliver(player, in); });
  world.on(Cmd::ORDER_FOOD, {foodKinds::Bring}, bring);
  world.on(Cmd::ORDER_FOOD, {foodKinds::End},
           [](World& world, Player& player, Request&) { cancel(world, player); });
  // Somebody who leaves with an open order doesn't wait for the next look, which goes only through
  // connected players.
  world.whenLeaving.push_back([&world](Player& player) {
    if (waits(player)) comesNoMore(world, player, Later::Dish);
  });
});

}  // namespace server
