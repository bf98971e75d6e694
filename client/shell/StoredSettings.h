#pragma once
#include <array>

#include "client/base/Bytes.h"
#include "engine/core/Singles.h"

// What the player has set on this device. The dialog for it is SettingPopup.
class StoredSettings {
 public:
  static StoredSettings& gI() { return engine::single<StoredSettings>(); }
  StoredSettings();

  // --- Sound: volumes of 0 to 100
  int nhacnen = 80, nhacsan = 100;  // the background's and the dances' music: these at every start
  int sfx = 60;                     // effects; 0: off

  // --- Graphics
  int indexGraphic = 0;         // the chosen level of 1 to 5; 0 leaves it to the device
  int realLevelGraphics = 3;    // the level in effect
  bool intEff = false;          // whether dances have effects
  bool intEffDanceMap = false;  // and their stages a show
  int DevicePower = 2;          // 0 to 4, by memory and processors
  void checkDevicePower();
  void setGraphics(int level);
  void setDefaultGraphics();
  void applyGraphics();  // the chosen level
  int indexPlayer = 20;  // how many people to show

  // --- Privacy, by number. Blocked are: 1 messages from strangers, 2 from the clan, 3 friend requests,
  // 4 invitations home, 5 to dances, 7 what others do with the own pet, 8 with the own character, 9 what
  // strangers do with it. 6: one finger turns the camera, which only the modern interface has.
  std::array<bool, 10> indexPriv{};
  void savechange();  // and tells the server

  void saveRmsData() const;

 private:
  void readSettings(BytesView record);
  void readPrivacy(BytesView record);
  int typeControl_ = 0;  // of an earlier version
};
