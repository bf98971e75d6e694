#pragma once
#include <algorithm>
#include <cstdint>
#include <string>

class myReader;

// One line of how a character feels: a bar, or an effect that has only its text.
struct HealthInfo {
  static constexpr int8_t PERCENT = 0, OF_MOST = 1, LEVEL = 2;

  void readBar(myReader& in);  // what follows the type

  int8_t type = PERCENT, percentHealth = 0;
  uint8_t lvl = 0;
  int16_t curHealth = 0, maxHealth = 0;
  int16_t idIcon = 0;  // a texture; 0: none
  std::string sInfo;

  float CalPerNum() const {
    const float share = type != OF_MOST  ? float(percentHealth) / 100
                        : maxHealth <= 0 ? 0
                                         : float(curHealth) / float(maxHealth);
    return std::clamp(share, 0.f, 1.f);
  }
  std::string value() const {
    return type == LEVEL     ? "Level " + std::to_string(lvl)
           : type == OF_MOST ? std::to_string(curHealth) + "/" + std::to_string(maxHealth)
                             : std::to_string(percentHealth) + "%";
  }
};
