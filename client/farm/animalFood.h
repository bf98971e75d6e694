#pragma once

struct HouseItemInfo;

// How much of it the player wants to buy.
void askForFood(const HouseItemInfo& food);
