#pragma once
#include <memory>

#include "client/shop/CastStore.h"
#include "client/ui/MyScreen.h"

class Figure;

// Rocks and what else upgrades need, sold where the player stands.
class RockShop : public MyScreen, private CastStore {
 public:
  static RockShop& gI() { return engine::single<RockShop>(); }
  RockShop();
  ~RockShop() override;

  void show() override;
  void update() override;
  void updateKey() override;
  bool goBack() override;

 private:
  bool tryOn(const CastType&) override { return true; }
  void confirm(const CastType& entry) override;
  void adjust(const CastType& entry, StoreLook& look) const override;
  void closeStore() override { goBack(); }
  std::unique_ptr<Figure> figure_;
};
