/*
 * Keeps the kinds of pets, their items and their actions, found by id. File takes the rows in
 * through the columns functions, which hand over the fields in a fixed order, and publish moves
 * them into the live table. What babies can play is kept apart and is attached to the actions by
 * enterActions.
 */
#pragma once
#include "client/base/Price.h"
#include "client/data/ActionInfo.h"
#include "client/data/tables/Records.h"
#include "client/data/tables/columns.h"

// A kind of pet, or of baby.
struct PetInfo {
  int16_t IDInfo = 0, IDIcon = 0, IDmodel = 0;
  int16_t IDParticle = 0, IDtexture = 0;  // babies: their first outfit and hair
  int8_t type = 0;                        // below 50 a pet
  int8_t nameHigh = 15;
  float sizeShadow = 0.5f;
  std::string name;
  int8_t typeMoney = 0;
  // Hides the type of the same name inside this struct, hence `::Price` below.
  int16_t Price = 0;
  // timeExp is not among the columns, so reading a row leaves it empty.
  std::string info, timeExp;
  std::vector<int16_t> sizeAction;  // what it can do

  // Compares the id as it stands; publish adds no offset to sizeAction.
  bool checkAction(int16_t action) const;
  ::Price cost() const { return ::Price::coinsOrGems(typeMoney, Price); }

  // The shadow's size travels as a whole number of tenths: 5 stands for 0.5.
  static void columns(auto& file, auto& pet) {
    file(pet.IDInfo, pet.type, pet.typeMoney, pet.Price, pet.IDIcon, pet.IDmodel, pet.IDtexture,
         pet.IDParticle, pet.nameHigh, as<int8_t>(pet.sizeShadow, 10), pet.name, pet.info, pet.sizeAction);
  }
};

struct PetItemInfo {
  int16_t IDinfo = 0;
  int8_t type = 0;
  int16_t IDIcon = 0, IDmodel = 0;
  std::string name, info, timeExp;
  int8_t useMulti = 0;  // 2: several can be used at once
  int8_t typeMoney = 0;
  int16_t Price = 0;
  ::Price cost() const { return ::Price::coinsOrGems(typeMoney, Price); }
  // What is of type 2 is both.
  bool isThrown() const { return type == 1 || type == 2; }  // to wild pets
  bool isFood() const { return type == 2 || type == 3; }
  // The same border of 50 as in PetInfo::type.
  bool isForBabies() const { return type >= 50; }

  static void columns(auto& file, auto& item) {
    file(item.IDinfo, item.type, item.IDIcon, item.IDmodel, item.name, item.info, item.useMulti,
         item.typeMoney, item.Price, item.timeExp);
  }
};

class PetTable {
 public:
  std::shared_ptr<PetInfo> getPetInfo(int16_t IDinfo) const { return listPetInfo.find(IDinfo); }
  std::shared_ptr<PetItemInfo> getItemInfo(int16_t IDinfo) const { return listItemInfo.find(IDinfo); }

  // Puts the pets' actions among all others, except where one has their id already.
  void enterActions() const;

  // Their ids already include the pets' offset.
  Records<&ActionInfo::ID> listPetActionInfo;
  Records<&PetInfo::IDInfo> listPetInfo;
  Records<&PetItemInfo::IDinfo> listItemInfo;

  // Here the pets' actions are numbered from 0.
  struct File {
    struct Babies {
      // Still counted from 0 after publishing; enterActions adds the offset at each look-up.
      int16_t action = 0;
      // If this is empty, the row leaves the action as it is.
      std::vector<int16_t> canPlay;
      static void columns(auto& file, auto& babies) { file(babies.action, counted<int8_t>(babies.canPlay)); }
    };
    std::vector<ActionInfo> actions;
    std::vector<PetInfo> pets;
    std::vector<PetItemInfo> items;
    std::vector<Babies> babies;

    static void columns(auto& file, auto& table) {
      file(counted<int16_t>(table.actions,
                            [](auto& file, auto& action) {
                              file(action.ID, action.IDIcon, action.type, action.typeMoney, action.Price,
                                   action.isLoop, action.name, trimmed(action.IDAnim),
                                   trimmed(action.IDAnim2), action.IDParticle);
                            }),
           table.pets, table.items);
      // A file may end after the items. babies then stays empty, and no action gets a list from
      // here.
      if (file.hasMore(2)) file(table.babies);
    }
    void publish();
  };

 private:
  // Kept after publishing, so that enterActions can be repeated without the file.
  std::vector<File::Babies> babies_;
};
