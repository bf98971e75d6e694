/*
 * Runs an animal's meal and lifetime down, and takes it from Hungry by addFood() to Eating, from
 * there by live() to Ready or back to Hungry, and by harvest() to Hungry again.
 */
#include "client/farm/PetLife.h"

#include <algorithm>

#include "client/data/tables/HouseItemTable.h"

void PetLife::live(double seconds, double awake, const StableInfo& info) {
  timeExpiration -= awake;
  if (state != Eating) return;
  curTimeHarvest -= seconds;
  if (curTimeHarvest >= 0) return;
  // Decided before the growth below: the meal that makes it grown still leaves it Hungry, and only
  // the next one ends in Ready.
  state = isGrownUp() ? Ready : Hungry;
  if (step >= info.timeEatGrow) step = kGrownUp;
}

void PetLife::addFood(const StableInfo& info) {
  if (!isGrownUp() && ++step > info.timeEatGrow) step = kGrownUp;
  curTimeHarvest = info.timeHarvest;
  state = Eating;
}

void PetLife::harvest() {
  state = Hungry;
  // A boost is used up by the harvest, while an ill animal stays ill.
  statusHeal = std::min<int8_t>(statusHeal, Healthy);
}
