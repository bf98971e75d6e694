#pragma once
#include <string>
#include <vector>

#include "client/inventory/Inventory.h"
#include "client/shop/CastStore.h"

// What lies in which tab of the inventory.
struct InventoryTabs {
  CastStore::Lists lists;
  CastStore::List all;  // things first; babies' toys are missing
};
InventoryTabs tabsOf(const std::vector<Inventory::Piece>& clothes, const MyVector<ItemInventory>& things);

// The pieces whose name contains the text, whatever its case; then those that a word with "#" stands for.
std::vector<Inventory::Piece> searchPieces(const std::vector<Inventory::Piece>& clothes,
                                           const std::string& text, const std::vector<int16_t>& tagged);
std::vector<Inventory::Piece> piecesWithRock(const std::vector<Inventory::Piece>& clothes, int16_t rock);
