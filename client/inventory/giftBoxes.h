#pragma once
#include <string>

struct ItemInventory;

// A box is opened by its owner, takes its time, and is then unpacked. The server answers each step.
void doClickTypeGift(const ItemInventory& box);
std::string timeLeft(const ItemInventory& box);  // ": 102 min"
