#pragma once
#include <string>
#include <vector>

#include "server/Reply.h"

namespace server {

// People and things of the hall, with what a ceremony needs there.
enum : int32_t { kMasterOfCeremonies = 1'000'000'201, kPianist, kPianoOfHall = 20'101 };
constexpr engine::Vec3 kMasterStands{-29, 0, -110};  // beside the couple, so that one sees both
constexpr int kMasterLooks = 40;

constexpr engine::Vec3 kAltar{0, 0, -92};
// Where guests sit.
constexpr int kToAltar = 180, kSeatsInHall = 24;
engine::Vec3 placeOnBench(int number);

struct Couple {
  int32_t groom = 0, bride = 0;
  Text names;                        // "Lan and Nam"
  std::vector<int32_t> guests = {};  // who have a seat
};
// What all in the hall play, from this step on.
Reply ceremonyOf(const Couple& couple, int firstStep);

}  // namespace server
