#pragma once
#include <cstdint>
#include <string>
#include <vector>

#include "engine/core/math.h"

class myReader;

// A thing that the server has put on the map: to be walked to, caught, collected or used.
struct DynamicRecord {
  static constexpr int8_t Type_MapItem = 0, Type_CatchStand = 1, Type_CatchMove = 2, Type_ActionInteract = 3,
                          Type_CollectItem = 4, Type_CollectJob = 5, Type_ActionInteractOffline = 6;

  static DynamicRecord readInRoom(myReader& in);
  static DynamicRecord readInHome(myReader& in);  // less is told of things to collect there
  bool isKnown() const { return type >= Type_MapItem && type <= Type_ActionInteractOffline; }

  int32_t ID = 0;
  int8_t type = Type_MapItem;
  int16_t IDmodel = 0;
  int8_t sizeModel = 10;  // in tenths of what it was made in
  engine::Vec3 position{0};

  // Those that move
  bool isRandomMoveObj = false;
  int16_t v = 0;
  std::vector<engine::Vec3> listMove = {};

  // Those that are used or collected
  int16_t actionInteract = 0, time = 0, angle = 0;
  std::string askInfo = {}, inviteInfo = {};
};
