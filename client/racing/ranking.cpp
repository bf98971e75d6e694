/*
 * Sorts pointers to the cars, so the caller's vector keeps its order, and writes each index into
 * rank.
 */
#include "client/racing/ranking.h"

#include <algorithm>

using namespace engine;

void UpdateRank(const std::vector<Ref<RaceCarObj>>& cars) {
  std::vector<RaceCarObj*> order;
  for (const auto& car : cars)
    if (car) order.push_back(car.get());
  // Greatest first: places 1 and 2 count as -1 and -2, so 1 leads, and both precede a car whose
  // place is 0.
  std::ranges::sort(order, std::greater(), [](const RaceCarObj* car) {
    return std::tuple(car->place != 0, -car->place, car->lap, car->raceDis);
  });
  for (size_t i = 0; i < order.size(); ++i) order[i]->rank = int32_t(i);
}
