#pragma once
#include "client/shop/StoreScreen.h"

// The store of the races. It has no tabs: only the first list can be reached.
class RaceStoreScreen : public StoreScreen {
 public:
  static RaceStoreScreen& gI() { return engine::single<RaceStoreScreen>(); }

 private:
  engine::Object* make() override;

 public:                 // bound from the template
  MyButton btnFindRoom;  // leads to the races
};
