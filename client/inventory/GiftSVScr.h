#pragma once
#include <vector>

#include "client/shop/CastStore.h"
#include "client/shop/SpotScreen.h"
#include "client/ui/popups/InfoPopup.h"

// What the server offers to give to the player who was tapped last, beside a copy of that player.
class GiftSVScr : public SpotScreen, private CastStore {
 public:
  static GiftSVScr& gI() { return engine::single<GiftSVScr>(); }
  void start(std::vector<InfoPopup::Gift> gifts);

 private:
  const InfoPopup::Gift* getGift(const CastType& entry) const;
  bool tryOn(const CastType& entry) override;
  void confirm(const CastType& entry) override;
  const std::string& title() const override { return name_; }
  void adjust(const CastType& entry, StoreLook& look) const override;
  void closeStore() override { goBack(); }

  std::vector<InfoPopup::Gift> gifts_;
  int32_t receiver_ = 0;
  std::string name_;
};
