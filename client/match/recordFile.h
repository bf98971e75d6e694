#pragma once
#include <vector>

#include "client/match/RecordDance.h"

// Kept dances as they lie on the device, one after another.
namespace recordFile {

constexpr int kVersion = 81;

Bytes write(const std::vector<RecordDance>& records);

struct Contents {
  std::vector<RecordDance> records;
  bool isWhole = true;  // else the rest is damaged
};
// `version`: of whoever has written it; 0 for the first ones.
Contents read(BytesView bytes, int version);

}  // namespace recordFile
