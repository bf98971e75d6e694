#pragma once
#include <array>
#include <cstddef>
#include <cstdint>

#include "client/base/MyMath.h"
#include "client/earlier/MyRandom.h"

// Whole-number angles, 0 to 359 from the positive x axis towards the positive y axis.
namespace CRes {

// Sine, cosine and tangent of 0 to 90 degrees, times 1024.
inline constexpr std::array<int16_t, 91> sinn{
    0,   18,  36,   54,   71,   89,   107,  125,  143,  160,  178,  195,  213,  230,  248, 265, 282, 299, 316,
    333, 350, 367,  384,  400,  416,  433,  449,  465,  481,  496,  512,  527,  543,  558, 573, 587, 602, 616,
    630, 644, 658,  672,  685,  698,  711,  724,  737,  749,  761,  773,  784,  796,  807, 818, 828, 839, 849,
    859, 868, 878,  887,  896,  904,  912,  920,  928,  935,  943,  949,  956,  962,  968, 974, 979, 984, 989,
    994, 998, 1002, 1005, 1008, 1011, 1014, 1016, 1018, 1020, 1022, 1023, 1023, 1024, 1024};
inline constexpr std::array<int16_t, 91> coss = [] {
  std::array<int16_t, 91> table{};
  for (size_t k = 0; k < table.size(); ++k) table[k] = sinn[90 - k];
  return table;
}();
inline constexpr std::array<int32_t, 91> tann = [] {
  std::array<int32_t, 91> table{};
  for (size_t k = 0; k < table.size(); ++k) table[k] = coss[k] ? sinn[k] * 1024 / coss[k] : 32767;
  return table;
}();

// The smallest angle whose tangent times 1024 reaches t, at most 90.
int32_t atan(int32_t t);
// Of an offset. A slope just below the x axis gives 360, no offset at all 270.
int32_t angle(int32_t dx, int32_t dy);

inline int32_t abs(int32_t value) { return MyMath::abs(value); }
inline int32_t rnd(int32_t below) { return MyRandom::nextInt(below); }

}  // namespace CRes
