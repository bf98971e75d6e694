/*
 * Dresses the dancers who are not girls with one extra part, hides ItemPart::GAY meanwhile, and
 * remembers them so that clear() can reverse both.
 */
#include "client/match/Flowers.h"

#include "client/characters/Mirel.h"
#include "client/data/ItemPart.h"

static constexpr int16_t kFlowers = 396;
static constexpr int8_t kSlot = 19, kWorn = 1;

void Flowers::add(const std::vector<engine::Ref<Mirel>>& dancers) {
  // Undone first, so that a second add does not dress anyone twice.
  clear();
  for (auto& each : dancers) {
    if (!each || each->gender == Base::GIRL) continue;
    each->clothes.addSeriPlus(std::make_shared<SeriPart>(kFlowers, kSlot, kWorn));
    each->clothes.hidePart(ItemPart::GAY);
    each->body.isloadParticle = true;
    holders_.push_back(each);
  }
}

void Flowers::clear() {
  for (auto& each : holders_) {
    if (!each) continue;
    each->clothes.deletePart(kWorn, kFlowers, kSlot);
    each->clothes.showPart(ItemPart::GAY);
  }
  holders_.clear();
}
