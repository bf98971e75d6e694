#pragma once
#include <cstdint>
#include <string>
#include <vector>

#include "engine/core/math.h"

// What the server tells about a player. The character itself only keeps it.
struct PlayerRecord {
  engine::Vec3 position{0};  // where its body is built

  int16_t level = 0;  // the own character's money is Canvas::gI().purse

  int16_t idClan = -1, idImgClan = -1, idImgRank = -1, idImgRing = -1, idImgVip = -1;
  int8_t positionInClan = 0, permissionClan = 0;
  int32_t nameColor = 0, chatColor = 0;  // 0: as usual

  int16_t myDanceLevel = 0, myFarmLevel = 0;
  int8_t myDancePercentLevel = 0, myFarmPercentLevel = 0;

  // In rooms for dances and races.
  int32_t score = 0, scoreHeart = 0, IDCouple = 0;
  int32_t team = -1;
  bool isReady = false, isPlay = true, isDownload = false, isMissFinish = false;

  int8_t state = 0;
  std::string Address = "0";
  float latitude = 0, longitude = 0;
  std::vector<int16_t> idTabEmotion;          // of the own character: those that it may use
  std::vector<int8_t> idTitle, idTitleMarry;  // the same
};
