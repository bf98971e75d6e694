#pragma once
#include <cstdint>
#include <memory>
#include <string>

#include "client/data/MyImage.h"

class MyAsset;
struct ActionInfo;

// An action that the player owns or is offered.
struct MyActionInfo {
  static constexpr int8_t OTHER = 0, MOVE_STAND = 1, ACTION_ITEM = 2, ACTION_FACE = 3, ACTION_THRILLING = 4,
                          ACTION_INTERACTION_HUMMAN = 5, ACTION_FOLLOW = 21;
  static constexpr int16_t kUnlimited = -99;

  MyActionInfo(const ActionInfo& info, int16_t count);
  ImagePtr image();  // its icon; none until it has been loaded

  std::string name;
  int16_t IDAction = 0;
  int8_t type = 0;
  int16_t IDIcon = 0;
  int16_t count = 0;    // uses that are left
  bool isFree = false;  // as often as one likes

 private:
  std::shared_ptr<MyAsset> myAsset_;
};
