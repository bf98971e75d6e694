#pragma once
#include "client/shop/CastStore.h"
#include "client/shop/SpotScreen.h"

// Rocks and what else upgrades need, sold where the player stands.
class RockShop : public SpotScreen, private CastStore {
 public:
  static RockShop& gI() { return engine::single<RockShop>(); }
  RockShop();

  void show() override;
  void takeAgain() override { show(); }

 private:
  bool tryOn(const CastType&) override { return true; }
  void confirm(const CastType& entry) override;
  void adjust(const CastType& entry, StoreLook& look) const override;
  void closeStore() override { goBack(); }
};
