#pragma once

namespace content {

// How many people a car takes, by its part.
constexpr int seatsOfCar(int part) { return part == 3899 || part == 3906 || part == 3907 ? 4 : 2; }

}  // namespace content
