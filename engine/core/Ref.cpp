/*
 * Keeps the table of slots through which a Ref finds its target; forget() frees a slot for the
 * next object.
 */
#include "engine/core/Ref.h"

#include <vector>

namespace engine {

detail::Slot* detail::slots = nullptr;

struct SlotTable {
  std::vector<detail::Slot> all{1};  // slot 0 is nobody's
  std::vector<uint32_t> free;
};

static SlotTable& table() {
  static auto* made = new SlotTable;  // outlives every object, also static ones
  return *made;
}

Tracked::Tracked() {
  auto& slots = table();
  if (slots.free.empty()) {
    slot_ = uint32_t(slots.all.size());
    slots.all.emplace_back();
    detail::slots = slots.all.data();
  } else {
    slot_ = slots.free.back();
    slots.free.pop_back();
  }
  slots.all[slot_].target = this;
  // Live generations are odd: a slot's first object gets 1, forget() makes it 2, the next gets 3,
  // so old Refs never match it.
  generation_ = ++slots.all[slot_].generation;
}

void Tracked::forget() {
  auto& slot = table().all[slot_];
  // On a second call, as from the destructor, the slot may already belong to another object.
  if (slot.target != this) return;
  slot.target = nullptr;
  ++slot.generation;
  table().free.push_back(slot_);
}

Tracked::~Tracked() { forget(); }

}  // namespace engine
