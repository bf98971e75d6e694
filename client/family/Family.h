#pragma once
#include <cstdint>
#include <map>
#include <memory>
#include <string>

#include "client/characters/Profile.h"
#include "engine/core/Singles.h"
#include "engine/core/math.h"

class Figure;
class Mirel;
class Pet;

// The family of the player whose profile is open, as it stands in the world: the spouse beside the character,
// and the babies around both. It is there until the profile closes.
class Family {
 public:
  static Family& gI() { return engine::single<Family>(); }
  Family();
  ~Family();

  void showHideModelMarry(bool isShow);
  static float distanceTo(const Profile& profile);  // of the camera, so that all of them are seen
  void update();                                    // each physics step while it shows
  void clear();

  // --- The babies
  void ChangeBaby(const Profile::Child& child);  // somebody else takes it along, or nobody
  void evolve(const Profile::Child& child);      // also a new one
  Pet* getBaby(int16_t IDpet) const;             // none before it was to be seen
  std::string infoBaby(int16_t part) const;      // who of them wears it; empty: nobody does

  // --- The player's main baby, beside the character of the own profile: for screens that dress it
  void ShowHideBabyMainChar(bool isShow);  // hidden, its new clothes are told to the server
  void changeClothesBabyMainChar(int16_t idpart, int32_t idOwner);

 private:
  void begin();
  void pose();
  void frameThem() const;
  void updateLoadBaby();
  bool place(const Profile::Child& child, engine::Vec3 at, bool isMoved);  // false: it is on its way
  Pet& babyOf(const Profile::Child& child);

  std::unique_ptr<Figure> spouse_;
  std::map<int16_t, std::unique_ptr<Pet>> babies_;
  bool hasBegun_ = false, isShown_ = false;
  bool isLoadBaby_ = false;  // babies wait for their places
  int16_t evolved_ = 0;      // the baby that is to sparkle as soon as it stands there
  bool isMainBabyComing_ = false;
};
