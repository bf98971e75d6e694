/*
 * Looks up, removes and adds up the entries chosen for one purchase. Entries are told apart by
 * their item's ID alone, so each must have an item, and a search stops at the first match.
 */
#include "client/shop/Basket.h"

#include <algorithm>

#include "client/data/tables/SuportShopTable.h"

static int16_t idOf(const Basket::Entry& entry) { return entry.item->ID; }

int32_t Basket::count(int16_t id) const {
  const auto found = std::ranges::find(all, id, idOf);
  return found == all.end() ? 0 : found->count;
}

// The pointer leads into `all` and holds only until entries are added or removed.
Basket::Entry* Basket::find(int16_t id) {
  const auto found = std::ranges::find(all, id, idOf);
  return found == all.end() ? nullptr : &*found;
}

void Basket::remove(int16_t id) {
  std::erase_if(all, [id](const Entry& each) { return idOf(each) == id; });
}

// An empty basket counts as not chosen, since all_of is true for no entries.
bool Basket::isChosen() const { return !std::ranges::all_of(all, &Entry::isBlocked); }

Basket::Total Basket::total() const {
  Total total;
  for (const Entry& each : all) {
    const Price price = each.item->cost();
    // Blocked entries and those without a price add nothing. Of the rest, whatever isn't paid in
    // coins is added to the gems.
    if (each.isBlocked || price.money == Money::None) continue;
    (price.money == Money::Coins ? total.coins : total.gems) += price.total(each.count);
  }
  return total;
}
