#pragma once

namespace server {

constexpr int kFirstCar = 3898;  // which every new player owns
constexpr int kRidingPose = 19;

}  // namespace server
