#pragma once
#include <vector>

#include "client/characters/SeriPart.h"

class Mirel;
class myReader;

// A worn part as the server tells it, with what it has been upgraded with.
struct WornPart {
  struct Upgrade {
    int8_t kind;  // 0 a rock, 1 an effect
    int16_t id;
  };

  static WornPart read(myReader& in);
  static std::vector<Upgrade> readUpgrades(myReader& in);
  static std::vector<WornPart> readList(myReader& in);
  SeriPartPtr make() const;        // none for a part that is not in the catalogue
  void refresh(Mirel& who) const;  // its upgrades, where it is worn

  int16_t id;
  std::vector<Upgrade> upgrades;
};
