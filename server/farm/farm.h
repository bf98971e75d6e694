#pragma once
#include <cstdint>
#include <map>
#include <vector>

#include "client/base/Price.h"
#include "server/Kept.h"

namespace server {

class Reply;
class World;

// A plot of the yard, with what grows there. Enumerators are kept as numbers here, which stay.
struct Plot {
  int id = 0;
  int x = 0, y = 0, direction = 0;
  int crop = -1;      // none
  int64_t grown = 0;  // seconds
  enum Care { Thirsty, Watered, Fed };
  int care = Watered;
  bool isStored = false;
};
NLOHMANN_DEFINE_TYPE_NON_INTRUSIVE_WITH_DEFAULT(Plot, id, x, y, direction, crop, grown, care, isStored)

struct Animal {
  static constexpr int kGrownUp = 100;

  int id = 0, stable = 0;    // `stable`: a thing of the yard
  int meals = 0, needs = 0;  // so far, and until it is grown up
  enum State { Hungry, Eating, Ready };
  int state = Hungry;
  enum Health { Ill, Healthy, Strengthened };
  int health = Healthy;
  int64_t toEat = 0, toLive = 0;  // seconds
};
NLOHMANN_DEFINE_TYPE_NON_INTRUSIVE_WITH_DEFAULT(Animal, id, stable, meals, needs, state, health, toEat,
                                                toLive)

// What a player keeps in the yard, and what it gave. For what lies in the storage time stands still.
struct Farm {
  std::vector<Plot> plots;
  std::vector<Animal> animals;
  std::map<int, int> food = {}, products = {};  // how many, by their numbers
  int level = 1;                                // of the warehouse
  int died = 0;                                 // animals, of old age, while their owner was elsewhere
  // When that was so, by both clocks of the town; 0: it begins now.
  int64_t at = 0, openAt = 0;

  int room() const { return 50 * level; }  // for products
  int used() const;
};
NLOHMANN_DEFINE_TYPE_NON_INTRUSIVE_WITH_DEFAULT(Farm, plots, animals, food, products, level, died, at, openAt)

Farm& farmOf(World& world, Player& owner);  // as it is now

// Those who are in that yard.
std::vector<Player*> peopleIn(World& world, const Player& yardOf);
void tellYard(World& world, const Player& owner, const Reply& reply);

// A harvest goes into the warehouse of that farm. False: it is full, which the owner is told.
bool store(Player& owner, Farm& farm, int product, int count);

// Everything as it is now, for those who are in the yard: time has passed in another way than by itself.
void tellOfPlots(World& world, Player& owner);
void tellOfAnimals(World& world, Player& owner);

Price nextPlot(const Farm& farm);  // what it costs

// Each client knows the plots by their places in the list that it got when it came, and new ones behind them.
void writePlots(World& world, Reply& reply, Player& player, Player& owner);
int numberOf(const Player& player, const Plot& plot);
Plot* findPlot(World& world, Player& player, int number);  // of the yard that the player is in; may be none

}  // namespace server
