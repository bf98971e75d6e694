#pragma once
#include "engine/core/math.h"

namespace content {

// Where one arrives before the town houses. The ground has a place for it, and the server sends one there.
inline constexpr engine::Vec3 kAtTownHouses{54, 0,
                                            20};  // before one house, with all of its neighbours in sight
inline constexpr engine::Vec3 kAtTownHousesFromStreet{-178, 0, 18};

}  // namespace content
