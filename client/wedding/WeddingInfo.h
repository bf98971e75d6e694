#pragma once
#include <cstdint>
#include <string>
#include <vector>

#include "engine/core/Object.h"
#include "engine/core/math.h"

class myReader;

// What somebody says, with a face.
struct WeddingChatInfo {
  int32_t idPlayer = 0;
  float timeChat = 0;      // seconds since the step began
  int16_t actionFace = 0;  // 0: none
  std::string infoChat;
};

// Something that appears, or a thing of the map that moves.
struct WeddingItemMap {
  static constexpr int32_t kAtCamera = -99;
  int32_t idItemMap = 0;
  int16_t idModel = 0;  // 0: none
  int16_t angleItem = 0;
  engine::Vec3 posItem{0};
  float timePlay = 0;  // seconds since the step began
};

struct WeddingCustomGuest {
  int32_t idGuest = 0;
  int16_t actionGuest = 0, angleGuest = 0;
  engine::Vec3 posGuest{0};  // zero: stays
};

// One step of a ceremony.
struct WeddingInfo {
  static constexpr int8_t kNoCut = -1;
  int16_t stepID = 0;
  int8_t typeCutScene = 0, typeEffect = 0, typeFilter = 0;
  int16_t timeEndStep = 0;  // seconds that it lasts at least

  struct Partner {
    int16_t action = 0, angle = 0;
    engine::Vec3 posFrom{0}, posTo{0};  // zero: stays, doesn't walk
    int16_t vMove = 0;                  // 0: as usual
  };
  Partner groom, bride;
  int16_t actionFollow = 0;
  bool isWalked() const { return groom.posTo != engine::Vec3(0) || bride.posTo != engine::Vec3(0); }

  std::vector<int16_t> listCameraID;  // by the rig's children
  int16_t MusicID = 0;                // 0: as before, -1: none
  int16_t angleCam = 0;
  engine::Vec3 posCam{0};  // zero: where the groom is
  std::vector<WeddingChatInfo> listChatInfo;
  std::vector<WeddingItemMap> listWeddingItemMap;
  bool isFreeActionGuest = false, isFreeChatGuest = false;

  std::vector<int16_t> listWeddingActionGuest;    // each guest draws one
  std::vector<engine::Vec2> listRandomPosMapObj;  // corners of places for them, in pairs
  std::vector<WeddingCustomGuest> listWeddingCustomGuest;
};

// Who plays which instrument.
struct tavoerInfo {
  int32_t idTavoer = 0, idItem = 0;
};

// A whole ceremony, as the server sends it to all who are in the hall.
struct WeddingScript {
  WeddingScript() = default;
  explicit WeddingScript(myReader& in);

  int32_t idGroom = 0, idBride = 0, idMC = 0;
  int16_t idCamera = 0, idMusic = 0;
  std::vector<tavoerInfo> listTavoer;
  std::vector<WeddingInfo> listWeddingInfo;
};
