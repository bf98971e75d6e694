#pragma once
#include <string>
#include <vector>

#include "client/data/tables/PetTable.h"
#include "server/Kept.h"

namespace server {

class Reply;
class World;

// A pet or a baby, and whether it is out with its owner.
struct OwnPet {
  int id = 0, kind = 0;  // among the owner's, and in the catalogue
  std::string name;
  bool isOut = false;
  int meals = 0;
  std::vector<int16_t> parts = {};  // a baby's clothes; none: the usual ones
  int level = 1, played = 0;        // a baby grows when somebody plays with it
  int64_t grownUntil = 0;           // a cake has made it large: seconds
  int64_t shinesUntil = 0;          // it was brushed

  // --- While its owner is online
  engine::Vec3 place{0};  // zero: beside its owner
  struct Busy {
    static constexpr int kPerson = -1;  // in the place of a pet
    int32_t partner = 0;                // 0: nobody
    int partnerPet = kPerson;
    bool hasNoEnd = false;
  };
  Busy busy = {};
  bool isGrown = false, isShiny = false;
  bool isWatched = false;  // the time until it is small again runs
};

struct Pets {
  std::vector<OwnPet> all, babies;
  int main = 0, mainBaby = 0;  // whom a tap on any of them means
  struct Food {
    int id = 0, kind = 0, count = 0;
  };
  std::vector<Food> food;

  OwnPet* find(int id);
};
NLOHMANN_DEFINE_TYPE_NON_INTRUSIVE_WITH_DEFAULT(OwnPet, id, kind, name, isOut, meals, parts, level, played,
                                                grownUntil, shinesUntil)
NLOHMANN_DEFINE_TYPE_NON_INTRUSIVE_WITH_DEFAULT(Pets::Food, id, kind, count)
NLOHMANN_DEFINE_TYPE_NON_INTRUSIVE_WITH_DEFAULT(Pets, all, babies, main, mainBaby, food)
extern const Kept<Pets> pets;
bool hasRoomForPet(const Player& player);  // whoever meets him hears of all of them

// Tells everybody there, and the player himself. After a change of what he has.
void tellOfPets(World& world, Player& player);
OwnPet& givePet(Player& player, int kind, const std::string& name);
OwnPet& giveBaby(Player& player, int id, int kind, const std::string& name);
int sizeOf(const OwnPet& pet);                                 // in twentieths
const PetInfo& kindOf(const PetTable::File& table, int kind);  // throws when there is none
Reply petsReply(const Player& owner);                          // all of his
void writePet(Reply& reply, const OwnPet& pet);
void writeLook(Reply& reply, int size, int speed = 30);  // and how it moves
Reply petsShown(bool areShown);                          // whether a client shows any, its own too
void writePetOnShow(Reply& reply, const Player& owner);  // the one that is out
void takeOut(Player& player, int id);                    // in the place of the one that is out; 0: none
void comeOut(World& world, Player& player, int id);      // the same, and all who are there hear of it
void callBack(Player& player);                           // his appear beside him again
constexpr float kPetApart = 14;                          // of who plays with a pet, and the pet

}  // namespace server
