#pragma once

namespace server {

// Actions that the server itself begins, by their numbers in content/tables/actions.xml.
enum ActionIds {
  kStand = 1,
  kSelfie = 6,
  kSit = 9,
  kMindTheStall = 51,
  kPick = 52,
  kRelaxAtCafe = 85,
  kEat = 87,

  kWave = 100,
  kClap = 101,
  kCheer = 103,
  kSelfieOnSeat = 105,
  kCarryTray = 106,
  kSideStep = 111,
  kWaveArms = 112,
  kRobot = 115,
  kWindmill = 117,

  // With somebody
  kHighFive = 122,
  kShakeHands = 124,
  kGiveFlowers = 130,
  kHoldHands = 141,
  kArmInArm = 142,
  kKiss = 144,
  kHoldHandsToo = 148,  // as the other one

  // Faces
  kSmile = 131,
  kInLove = 136,
};

}  // namespace server
