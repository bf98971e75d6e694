// Ice cream on the benches of the park, and what is ordered in the café: one sits and waits until the seller
// brings it, or a player who helps him.
#include "server/people/food.h"

#include <algorithm>

#include "client/base/maps.h"
#include "client/net/Cmd_Message.h"
#include "client/people/kinds.h"
#include "server/Feature.h"
#include "server/World.h"
#include "server/people/residents.h"
#include "server/popups.h"
#include "server/texts/people.h"

namespace server {

static constexpr int kPicture = 7900, kEating = 85;  // of ice cream; an action
static constexpr int kEaten = 20'000;                // milliseconds

static const Residents people{{.id = kIceCreamSeller,
                               .name = words::maisIceCream,
                               .gender = 2,
                               .parts = {31, 413, 432, 451, 220},
                               .room = maps::kPark,
                               .position = {372, 0, -48},
                               .angle = 225,
                               .lines = {words::iceCreamFlavours}},
                              {.id = kWaiter,
                               .name = words::waiterDuc,
                               .gender = 1,
                               .parts = {22, 404, 4, 441, 463},
                               .room = maps::kCafe,
                               .position = {24, 0, -54},
                               .angle = 0,
                               .lines = {words::broughtToYourTable}}};

static int32_t sellerIn(const Place& place) { return place.room == maps::kCafe ? kWaiter : kIceCreamSeller; }

// --- Orders

static bool isCalled(const Player& guest) {
  return guest.food == Player::Food::Ordered && guest.together.partner == sellerIn(guest.place);
}

static void cancel(World& world, Player& player);

static constexpr int kForHelper = 15'000;  // milliseconds

// The seller comes to one after the other. Whoever has had no answer for long would keep the next ones
// waiting. Who helps taps the bubbles; what he leaves, she brings all the same.
static void callSeller(World& world, const Place& place) {
  constexpr int kLongest = 20'000;
  const auto guests = world.at(place);
  if (std::ranges::any_of(guests, [](const Player* each) { return isCalled(*each); })) return;
  const bool isHelped = std::ranges::any_of(
      guests, [](const Player* each) { return each->food == Player::Food::Serves && each->online(); });
  const int64_t since = world.network.clock.milliseconds() - (isHelped ? kForHelper : 0);
  const auto next = std::ranges::find_if(guests, [since](const Player* each) {
    return each->food == Player::Food::Ordered && each->waitsForHelperSince <= since;
  });
  if (next == guests.end()) return;
  Player& guest = **next;
  guest.together = {.partner = sellerIn(place)};
  guest.send(Reply(Cmd::ORDER_FOOD).b(foodKinds::Bring));
  world.network.after(kLongest, [&world, id = guest.id] {
    Player* const late = world.find(id);
    if (late && late->food == Player::Food::Ordered)
      isCalled(*late) ? cancel(world, *late) : callSeller(world, late->place);
  });
}

static void waitForHelper(World& world, Player& guest) {
  guest.waitsForHelperSince = world.network.clock.milliseconds();
  world.network.after(kForHelper, [&world, place = guest.place] { callSeller(world, place); });
}

void orderFood(World& world, Player& player, int picture, int part) {
  if (player.sitting.chair == -1 || player.food == Player::Food::Ordered) return;
  player.food = Player::Food::Ordered;
  player.together = {};  // the seller has brought the last one
  world.tellAll(player,
                Reply(Cmd::ORDER_FOOD).b(foodKinds::Order).i(player.id).s(0).s(picture).s(part).s(kEating));
  waitForHelper(world, player);
  callSeller(world, player.place);
}

static void order(World& world, Player& player, int32_t) {
  if (player.sitting.chair == -1) return say(player, words::haveASeatFirst);
  if (player.food == Player::Food::Ordered) return say(player, words::iceCreamOnItsWay);
  orderFood(world, player, kPicture, kIceCream);
}

static void cancel(World& world, Player& player) {
  if (player.food != Player::Food::Ordered) return;
  player.food = Player::Food::None;
  world.tellAll(player, Reply(Cmd::ORDER_FOOD).b(foodKinds::Deliver).b(1).i(0).i(player.id));
  callSeller(world, player.place);
}

static void goBack(World& world, const Player& near) {
  const auto who = std::ranges::find(world.residents, sellerIn(near.place), &Player::id);
  if (who != world.residents.end())
    world.tellAll(near, Reply(Cmd::MOVE_PARK).i(who->id).s3(who->position).b(0).s(who->angle));
}

static void finishEating(World& world, Player& player) {
  if (player.food != Player::Food::Eats) return;
  player.food = Player::Food::None;
  world.tellAll(player, Reply(Cmd::ORDER_FOOD).b(foodKinds::End).i(player.id));
}

static void eat(World& world, Player& player) {
  player.food = Player::Food::Eats;
  world.network.after(kEaten, [&world, id = player.id] {
    if (Player* const guest = world.find(id)) finishEating(world, *guest);
  });
}

// A player taps the bubble of somebody who waits, or tells that the food has come.
static void deliver(World& world, Player& player, Request& in) {
  constexpr int kBrings = 0;
  const int32_t other = in.i("player");
  if (in.b("step") == kBrings) {
    Player* const guest = world.find(other);
    if (player.food != Player::Food::Serves || !guest || guest->food != Player::Food::Ordered) return;
    player.send(Reply(Cmd::ORDER_FOOD).b(foodKinds::Deliver).b(0).i(player.id).i(other));
    waitForHelper(world, *guest);  // he may still lose his way
  } else if (player.food == Player::Food::Ordered) {
    eat(world, player);
    if (other == sellerIn(player.place))
      world.network.after(3'000, [&world, id = player.id] {
        const Player* const guest = world.find(id);
        if (!guest) return;
        goBack(world, *guest);
        callSeller(world, guest->place);
      });
  }
}

static void bring(World& world, Player& player, Request& in) {
  in.s3("place");
  const int angle = in.s("angle");
  if (isCalled(player))
    world.tellAll(
        player, Reply(Cmd::ORDER_FOOD).b(foodKinds::Brought).i(sellerIn(player.place)).i(player.id).s(angle));
}

// --- Helpers

static void help(World& world, Player& player, int32_t) {
  if (player.food == Player::Food::Serves) {
    constexpr int kRemove = 2;  // an empty bubble: the helper is free again
    player.food = Player::Food::None;
    player.send(Reply(Cmd::SUB_MENU_CHAR).i(player.id).b(kRemove).b(0).s(0).z(true));
    return say(player, words::thanksForHelp);
  }
  finishEating(world, player);
  player.food = Player::Food::Serves;
  player.send(Reply(Cmd::ORDER_FOOD).b(foodKinds::Serve).i(player.id));
  say(player, words::bringIceCream);
}

static const MenuEntries entries{{MenuOf::Person, kIceCreamSeller, 5923, words::iceCream, order},
                                 {MenuOf::Person, kIceCreamSeller, 5924, words::helpOut, help}};

static const Feature food([](World& world) {
  world.on(Cmd::ORDER_FOOD, {foodKinds::Deliver}, deliver);
  world.on(Cmd::ORDER_FOOD, {foodKinds::Bring}, bring);
  world.on(Cmd::ORDER_FOOD, {foodKinds::End},
           [](World& world, Player& player, Request&) { cancel(world, player); });
});

}  // namespace server
