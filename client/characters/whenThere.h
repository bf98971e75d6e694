#pragma once
#include <cstdint>
#include <functional>

class Mirel;

// What the server tells of somebody waits for the body: in a full room they are built one after the other.
//
//   void apply() const {
//     whenThere(player, [pet = pet](Mirel& who) { PetManager::gI().follow(who, pet); });
//   }
//
// At once where the body is there. Never for one who is not on the map, or leaves before.
void whenThere(int32_t id, std::function<void(Mirel&)> news);

void isThere(Mirel& who);  // the map has just built it
