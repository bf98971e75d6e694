/*
 * Remembers which map the characters are on, with a built-in open ground as the start and the
 * fallback, so gI() has a place to return before any enter().
 */
#include "client/characters/Place.h"

#include "client/characters/Mirel.h"
#include "client/shell/Canvas.h"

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

Mirel* Place::getMirel(int32_t id) {
  Mirel* const own = Mirel::own();
  return own && own->ID == id ? own : findPlayer(id);
}
