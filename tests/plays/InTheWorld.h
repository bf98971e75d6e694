/*
 * Brings a new player into room 13 and offers short ways to walk through its portals or stand
 * beside a named object of the map.
 */
#pragma once
#include "client/world/GameScr.h"
#include "client/world/Load.h"
#include "engine/core/Object.h"
#include "tests/plays/Play.h"

// Stories that begin in the park.
struct InTheWorld : Play {
  InTheWorld() {
    create("Lan");
    goTo(13);
  }
  void take(const std::string& portal) { GameScr::gI().doJoin(portal); }
  // Hides the standAt of Play, which takes a position and also tells the server.
  void standAt(const std::string& place) {
    own().setPosition(load.mapObject->find(place)->position() + engine::Vec3(0, 0, 30));
    expect("step 150");  // the camera follows
  }

  Load& load = Load::gI();
  GameScr& world = GameScr::gI();
  static Mirel& own() { return *Canvas::gI().mirel; }
};
