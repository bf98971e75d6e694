#include "client/characters/Place.h"

#include "engine/core/Singles.h"

namespace {

struct Entered {
  Place openGround;
  Place* place = &openGround;
};

Entered& entered() { return engine::single<Entered>(); }

}  // namespace

Place& Place::gI() { return *entered().place; }

void Place::enter(Place* place) { entered().place = place ? place : &entered().openGround; }

Place::~Place() = default;
