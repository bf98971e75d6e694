#pragma once
#include <cstdint>

// The kinds of messages, their first byte, as the client and the server write them.

// Of `Cmd_Message::UPGRADE_ITEM`.
namespace upgradeKinds {
enum : int8_t {
  Rocks = 0,
  Clothes = 1,
  Shop = 2,
  Materials = 3,
  Inlays = 4,
  UpgradeRock = 10,
  UpgradeClothes = 11,
  BuyRock = 12,
  BuyMaterial = 13,
  Inlay = 14
};
}
