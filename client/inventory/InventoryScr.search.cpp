/*
 * Searches the player's clothes by name, by hashtag or by a rock set in them. The popup calls back
 * into searchItem or filterItem, both of which hand showFound a function that works on its own
 * copy of the clothes.
 */
#include "client/inventory/InventoryScr.h"

#include <algorithm>

#include "client/data/GameData.h"
#include "client/data/tables/HashtagTable.h"
#include "client/ui/popups/SearchPopup.h"

using namespace engine;

void InventoryScr::openSearch() {
  SearchPopup::Inventory inventory;
  // A rock set in several pieces is passed on once for each of them.
  for (const auto& each : Inventory::gI().listAllItem)
    inventory.rocks.insert(inventory.rocks.end(), each.listRock.begin(), each.listRock.end());
  inventory.searchItem = [this](const std::string& text) { searchItem(text); };
  inventory.filterItem = [this](int16_t rock) { filterItem(rock); };
  SearchPopup::gI().start(std::move(inventory));
}

static std::vector<int16_t> idsOfTag(std::string text) {
  // Only a text with "#" is looked up as a tag: "#red" becomes "red", while "red" gives no IDs.
  if (std::erase(text, '#') == 0) return {};
  const auto tag = GameData::gI().hashtags->listHashtag.find(text);
  return tag ? tag->IDitem : std::vector<int16_t>();
}

void InventoryScr::searchItem(const std::string& name) {
  run(showFound([clothes = Inventory::gI().listAllItem, name, tagged = idsOfTag(name)] {
    return searchPieces(clothes, name, tagged);
  }));
}

void InventoryScr::filterItem(int16_t idItem) {
  run(showFound([clothes = Inventory::gI().listAllItem, idItem] { return piecesWithRock(clothes, idItem); }));
}

// Beside the main thread, in a copy of the list, which may change meanwhile. The newest search counts.
Task InventoryScr::showFound(std::function<std::vector<Inventory::Piece>()> find) {
  const int search = ++search_;
  const auto job = [find] { return tabsOf(find(), {}); };
  InventoryTabs found = co_await inBackground(job);
  // If search 5 ends after search 6 was started, its result is dropped, as it is when the screen
  // has been left.
  if (search != search_ || !IsCurrent()) co_return;
  isSearch_ = true;
  showTabs(std::move(found), typeTab(), false);
}
