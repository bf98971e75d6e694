#pragma once
#include <cstdint>
#include <functional>
#include <string>

class HouseItem;
struct HouseItemInfo;
struct StableInfo;
struct StoreLook;

// How the shops show furniture, stables, plots and food for animals.
StoreLook lookOf(const HouseItemInfo& item);
void showDetails(const HouseItemInfo& item);
std::string questionToBuy(const HouseItemInfo& item, const std::string& receiver = "");
void askToSell(const HouseItem& item, int16_t id, std::function<void()> sell);

// The animals of a stable; none for anything else.
const StableInfo* animalsOf(const HouseItemInfo& item);
bool isLocked(const HouseItemInfo& item);  // the farm's level is too low for it
void tellLevel(int level);                 // that it takes
