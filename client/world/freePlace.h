#pragma once
#include <vector>

#include "engine/core/math.h"

class Base;
class Mirel;

// Nobody stands inside anybody: whoever is put or sent somewhere takes a place of his own there, also when
// the others are still on their way to theirs.

engine::Vec3 freePlace(engine::Vec3 at, const Base& who);  // the nearest one; `at` where there is none
// Out of a spot that he shares. The others may step aside at the same moment: each gets a place of his own.
engine::Vec3 placeAside(const Base& who);
// Right beside somebody who is there or goes there, nearest to the side that he looks to: for who holds,
// carries or serves him.
engine::Vec3 freeBeside(const Base& other, engine::Vec3 there, int angle, const Base& who);

// Who stands there already or will, so near that one sees only one of the two. None: nobody does.
const Mirel* whoIsIn(engine::Vec3 place, const Base& who);

bool isInCar(engine::Vec3 place);  // one that stands on the map

// --- For those who ask for places of their own kind

struct Taken {
  std::vector<engine::Vec3> people;
  float room(engine::Vec3 place) const;   // how far the next one is; 0: a car stands there
  bool isFree(engine::Vec3 place) const;  // a body's width from them, and in no car
};
// One can walk there from here, and it is no road, unless one comes from there.
bool isOpen(engine::Vec3 place, engine::Vec3 from);
