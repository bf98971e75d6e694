#pragma once
#include <cstdint>
#include <string>

#include "client/base/Price.h"
#include "client/shop/CastStore.h"
#include "client/ui/Coverable.h"
#include "client/ui/MyScreen.h"

struct ItemPart;

// Clothes for somebody else: they are tried on by the character of that player's profile, and given for a
// while. The way back leads to the profile.
class GiftClothScreen : public MyScreen, public Coverable, private CastStore {
 public:
  static GiftClothScreen& gI() { return engine::single<GiftClothScreen>(); }
  GiftClothScreen();

  void show() override;
  void takeAgain() override { show(); }
  void update() override;
  void updateKey() override;
  bool goBack() override;

  struct Present {
    int16_t id;
    std::string name;
    int typeDay;
    std::string ngay;  // for how long, in words
    Price price;
    bool withLocked = false;  // locked gems pay for it, too
  };
  static void startRequestGiftInfo(int32_t idGiftPlayer, const std::string& nameGiftPlayer,
                                   const Present& present);

 private:
  bool tryOn(const CastType& entry) override;
  void confirm(const CastType& entry) override;
  void adjust(const CastType& entry, StoreLook& look) const override;
  const std::string& title() const override { return title_; }
  void closeStore() override { goBack(); }
  std::string title_;
};
