#pragma once
#include <string>

#include "client/base/CastType.h"

struct ItemInventory;

// Of what the player owns, as entries of the inventory.
std::string countOf(const CastType& entry);  // "x3"
bool isUseful(const CastType& entry);        // a tap does something with it
void showOwned(const CastType& entry);       // its details

void startOpenMultiBoxItem(const ItemInventory& item);  // whether, and how many of several
