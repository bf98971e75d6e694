/*
 * Looks up parts in the table read at the start and keeps what somebody wears consistent. putOn()
 * takes off what conflicts with a new part, and fillIn() then adds something for each basic slot
 * that is still bare; both rely on excludes() for what can't be worn together.
 */
#include "server/characters/Wardrobe.h"

#include <algorithm>

#include "client/data/tables/files.h"
#include "content/Built.h"

namespace server {

Wardrobe::Wardrobe(const content::Built& content)
    : parts(readTable<PartTable::File>(content.table(TableId::Parts)).parts) {}

const Wardrobe::Part* Wardrobe::find(int id) const {
  const auto found = std::ranges::find(parts, id, &Part::ID);
  return found == parts.end() ? nullptr : &*found;
}

static bool isFree(const Wardrobe::Part& part) {
  return std::ranges::all_of(part.price, [](int32_t price) { return price <= 0; });
}

// The first heads too, which no shop has.
bool Wardrobe::isEverybodys(int id) const {
  constexpr int kEverybody = 99;
  const Part* const part = find(id);
  return part && (part->shop == kEverybody || (part->zOrder == ItemPart::DAU && isFree(*part)));
}

static bool isHalf(int slot) { return slot == ItemPart::AO || slot == ItemPart::QUAN; }

// MAT takes the place of DAU, and DOBO that of both AO and QUAN. The rule holds in both
// directions.
static bool excludes(int slot, int other) {
  const auto place = [](int each) { return each == ItemPart::MAT ? ItemPart::DAU : each; };
  return place(slot) == place(other) || (slot == ItemPart::DOBO && isHalf(other)) ||
         (other == ItemPart::DOBO && isHalf(slot));
}

// An unknown part, or one for babies, changes nothing. Worn ids that the table doesn't know are
// dropped along the way.
void Wardrobe::putOn(Worn& worn, int id) const {
  const Part* const part = find(id);
  if (!part || ItemPart::isForBabies(part->zOrder)) return;
  std::erase_if(worn, [&](int16_t each) {
    const Part* const other = find(each);
    return !other || excludes(part->zOrder, other->zOrder);
  });
  worn.push_back(part->ID);
}

void Wardrobe::fillIn(Worn& worn, int gender, const std::vector<int>& own) const {
  // Counts through the slots, so their numbers must stay consecutive from DAU to GIAY. With a DOBO
  // on, AO and QUAN count as covered. A slot for which neither an own nor a free part fits stays
  // bare.
  for (int slot = ItemPart::DAU; slot <= ItemPart::GIAY; ++slot) {
    // Gender 0 fits everybody.
    const auto fits = [&](const Part* part) {
      return part && part->zOrder == slot && (part->gender == 0 || part->gender == gender);
    };
    const auto covers = [&](int16_t id) {
      const Part* const part = find(id);
      return part && excludes(slot, part->zOrder);
    };
    if (std::ranges::any_of(worn, covers)) continue;
    const auto mine = std::ranges::find_if(own, [&](int id) { return fits(find(id)); });
    const auto usual =
        std::ranges::find_if(parts, [&](const Part& each) { return fits(&each) && isFree(each); });
    if (mine != own.end())
      worn.push_back(int16_t(*mine));
    else if (usual != parts.end())
      worn.push_back(usual->ID);
  }
}

}  // namespace server
