/*
 * Makes computer racers from a list of ids, drawing sex, name, clothes and car from a generator
 * seeded with the id. The name depends on the ids before it too, since a name leaves the pool once
 * it is given away. The owner gets fresh ids from newId, constructs the group, and then calls
 * update while areDressed tells whether the bodies have loaded.
 */
#include "client/racing/RaceFillers.h"

#include <algorithm>
#include <random>

#include "client/data/GameData.h"
#include "client/data/tables/PartTable.h"
#include "client/social/ProfileImageManager.h"
#include "engine/core/Clock.h"

using namespace engine;

namespace {

// The same for all who see him.
struct Chance {
  // Ids are below 0, so the negation gives a positive seed: -12345 becomes 12345.
  explicit Chance(int32_t id) : next(-uint32_t(id)) {}
  size_t operator()(size_t count) { return next() % count; }
  std::minstd_rand next;
};

void putOn(Mirel& who, Chance& any, int8_t slot, int8_t gender, std::initializer_list<int32_t> but = {}) {
  const auto parts = GameData::gI().parts->getPartList(slot, gender, std::vector(but));
  if (!parts.empty()) who.clothes.addNewSeriPart(*parts[any(parts.size())]);
}

void dress(Mirel& who, Chance& any) {
  constexpr int8_t kAny = -1;
  for (const int8_t slot : {ItemPart::MAT, ItemPart::TOC, ItemPart::AO, ItemPart::QUAN, ItemPart::GIAY})
    putOn(who, any, slot, who.gender);
  putOn(who, any, ItemPart::XE_HOI, kAny, {4103, 4113});
}

}  // namespace

int32_t RaceFillers::newId(const std::vector<int32_t>& taken) {
  constexpr int kFirst = 10'000, kEnd = 100'000;
  // Draws again until the id is not in taken, so that list must leave some of the range free.
  while (true)
    if (const int32_t id = -gameClock().random(kFirst, kEnd); std::ranges::count(taken, id) == 0) return id;
}

RaceFillers::RaceFillers(const std::vector<int32_t>& ids) {
  const std::vector<std::string> boys{"Peter", "Harry", "Jimmy", "John", "Jonathan", "David", "Lucas"},
      girls{"Kate", "Linda", "Min", "Taylor", "Diana", "Lily", "Scarlett", "Olivia"};
  std::vector<std::string> freeBoys, freeGirls;
  for (const int32_t id : ids) {
    Chance any(id);
    // The order of the draws is part of the look: sex, then name, then clothes. Another draw in
    // between would change how a given id turns out.
    const bool isGirl = any(2) == 1;
    auto& names = isGirl ? freeGirls : freeBoys;
    if (names.empty()) names = isGirl ? girls : boys;  // once all are taken, they come again
    const auto name = names.begin() + std::ptrdiff_t(any(names.size()));
    Mirel& who = *listNPCRace.emplace_back(std::make_unique<Mirel>(id, *name));
    // Comes after the name has been read, since erasing makes the iterator invalid.
    names.erase(name);
    who.gender = isGirl ? Base::GIRL : Base::BOY;
    ProfileImageManager::gI().genders[id] = who.gender;
    dress(who, any);
    who.body.createBody(false);
  }
}

RaceFillers::~RaceFillers() {
  for (auto& each : listNPCRace) each->removePlayer();
}

bool RaceFillers::areDressed() const {
  return std::ranges::all_of(listNPCRace, [](const auto& each) { return each->body.finishLoading(); });
}

void RaceFillers::update() {
  for (auto& each : listNPCRace) each->update();
}
