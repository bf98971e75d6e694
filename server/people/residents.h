#pragma once
#include <functional>
#include <initializer_list>
#include <string>
#include <vector>

#include "client/base/genders.h"
#include "client/people/kinds.h"
#include "server/Player.h"
#include "server/Text.h"

namespace server {

class World;

// People of the places. Those with ids from kFirstWithMenu on have a menu of their own, or a word for whoever
// taps them; the others are met like players. Each feature adds its own from its own file:
//
//   static const Residents ranger{{.id = kRanger, .name = words::ranger, .parts = {1, 2, 4, 6, 8},
//                                  .room = maps::kPark, .position = {40, 0, 90}, .angle = 180}};
struct Resident {
  int32_t id = 0;
  Text name;
  int gender = genders::Boy;
  std::vector<int16_t> parts;
  int room = 0;
  engine::Vec3 position{0};
  int angle = 0;
  std::vector<Text> lines = {};  // which they say now and then, and when tapped without a menu
  int action = -1;               // which goes on
};
struct Residents {
  Residents(std::initializer_list<Resident> rows);
};
enum : int32_t { kGardener = kFirstWithMenu, kIceCreamSeller, kSmith, kRegistrar, kWaiter = 2'000'000'031 };

// What can be chosen at them, at an object or at a piece of furniture:
//
//   static const MenuEntries menu{{MenuOf::Person, kSmith, content::kMenuStones, words::upgrade, open}};
enum class MenuOf { Person = menuKinds::Person, Object = menuKinds::Thing, Furniture = menuKinds::Furniture };
struct MenuEntry {
  MenuOf kind = MenuOf::Person;
  int32_t target = 0;   // its id; of furniture that in the catalogue
  int16_t picture = 0;  // of the kind HouseIcon
  Text caption;
  std::function<void(World& world, Player& player, int32_t target)> choose;
};
struct MenuEntries {
  MenuEntries(std::initializer_list<MenuEntry> rows);
};

// People of the places have no home and no friends: whoever asks them for that is told so. False: it is none.
bool isAtWork(const World& world, const Player& asks, int32_t id);
// Why nothing can be done with somebody whom `World::find` doesn't have.
void tellWhoIsGone(const World& world, const Player& asks, int32_t id);

void openPage(const Player& player, const Text& title, const std::vector<Text>& lines);

}  // namespace server
