#pragma once

// Cars wait for the start in two rows, each in the lane that it keeps at first, from the right to the left.
namespace lanes {

constexpr int kCount = 6;
constexpr float kRow = 90;  // from one row to the next

// How far it is from the middle of the road, to the right.
constexpr float beside(int lane) { return 150 - 50 * float(lane); }

}  // namespace lanes
