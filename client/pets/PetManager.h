#pragma once
#include <cstdint>
#include <memory>
#include <string>
#include <vector>

#include "client/base/MyVector.h"
#include "engine/core/Singles.h"
#include "engine/core/math.h"

class Mirel;
class Pet;
struct PetOnShow;

// Something for pets that the player owns.
struct PetItem {
  int16_t ID = 0, IDinfo = 0, count = 0;
  std::string timeExp;
};

// All pets and babies of those who are on the map, and one that a screen shows. An owner has at most one with
// each id.
class PetManager {
 public:
  static PetManager& gI() { return engine::single<PetManager>(); }
  PetManager();
  ~PetManager();

  // --- Set by the server
  float distanceFollow = 40, distanceStop = 20;  // from where on they follow, and where they stop
  float distanceInteract = 10;                   // between two who do something together
  bool stopUpdatePet = false;                    // all are hidden, and stand still

  // --- Who is there
  enum class Kind { Every, Pets, Babies };
  static constexpr int16_t kAll = -1;  // of an owner's pets
  std::vector<std::unique_ptr<Pet>> listPet;
  Pet* getPet(int32_t IDPlayer, int16_t IDPet) const;
  std::vector<Pet*> petsOf(int32_t IDPlayer, Kind kind, int16_t IDPet = kAll) const;
  Pet* mainPet(const Mirel& owner, Kind kind) const;  // whom a tap means
  Pet* add(int32_t IDPlayer, int16_t IDPet);          // or the known one; none unless its owner is there

  void showHidePet(int32_t IDPlayer, int16_t IDPet, bool isShow, Kind kind);  // out, or in
  void deletePet(int32_t IDPlayer, Kind kind);  // the player's own ones only come in
  void deletePet(int32_t IDPlayer, int16_t IDPet, Kind kind);
  void deleteOldPet(int32_t IDPlayer, const std::vector<int16_t>& but);
  void deleteAllPet(bool deleteMainCharPet);
  void setMainPet(int32_t IDplayer, int16_t IDmainPet, Kind kind);

  void showModelPet(int32_t IDPlayer, bool show, int16_t IDPet = kAll);
  void showHideAllModelPet(bool show);
  void resetPosAllPet();                                // the player's own ones, beside him
  bool isToReturn = false;                              // the same in the next step
  void goWith(const Mirel& owner, engine::Vec3 place);  // who is put there
  void updatePet();                                     // each physics step

  // --- The one that a screen shows
  std::unique_ptr<Pet> petInfo;
  int32_t ownerOfShown = 0;  // of the one out there that it shows; it has none itself, whom it would follow
  Pet* showKind(int16_t IDinfo, engine::Vec3 pos);                                // one of the catalogue
  Pet* loadPetShowInfo(const PetOnShow& shown, engine::Vec3 pos, int angle = 0);  // somebody's
  void clearPetShowInfo();

  // --- What the server makes them do. Angles of -1 and places of zero leave them as they are.
  struct Act {
    int32_t idUser = 0;
    int16_t IDpet = 0, action = 0, angle = -1;
    engine::Vec3 pos{0};
    int32_t idUser2 = -1;
    int16_t IDpet2 = -1;
  };
  void onActionPet(const Act& act);       // with a person or a pet, as the action wants it
  void onSetActionPet(const Act& act);    // the person goes to it first
  void onActionPetAlone(const Act& act);  // it walks there first
  void clearInteract(int32_t idUser, int16_t IDpet, int32_t idUser2, int16_t IDpet2);
  // From that angle on, the next side of it where none of the others stands in the way of one more.
  int freeSide(const Pet& pet, int angle, const std::vector<const Mirel*>& others) const;
  struct FollowCommand {
    int32_t idUser;
    int16_t IDpet;
    int8_t type;
    int16_t distance, time;
    int32_t idUserFollow;
    int16_t idPetFollow = -1;  // -1: the person
  };
  void onFollow(const FollowCommand& follow);
  void clearFollow(int32_t idUser, int16_t IDpet, int32_t idUser2, int16_t IDpet2);

  // --- What the player owns for them
  MyVector<PetItem> listItemMainChar;
  void addRemoveItemMainChar(int16_t ID, int countAdd);
  void updateItemMainChar(const PetItem& item);
  std::vector<int16_t> listPartBabyMainChar;  // that the player's babies have worn
  void addPartBabyMainChar(int16_t idpart);

 private:
  void onActionPetWithPet(const Act& act);
  void onActionPetWithChar(const Act& act);
};
