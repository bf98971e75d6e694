#pragma once
#include <cstdint>
#include <string>
#include <vector>

#include "client/shop/CastStore.h"
#include "client/shop/SpotScreen.h"

// What the server offers to give to the player who was tapped last, beside a copy of that player.
class GiftSVScr : public SpotScreen, private CastStore {
 public:
  static GiftSVScr& gI() { return engine::single<GiftSVScr>(); }
  struct Gift {
    int8_t typeGift = 0;  // 0 clothes, 1 a box, 2 a rock
    int16_t IdPart = 0;
    std::string askGift;
    int32_t maxCount = 0;  // clothes are given one by one
  };
  void start(std::vector<Gift> gifts);
  void takeAgain() override;

 private:
  void showGifts();
  const Gift* getGift(const CastType& entry) const;
  void startGiftMultiItem(const Gift& gift);
  bool tryOn(const CastType& entry) override;
  void confirm(const CastType& entry) override;
  const std::string& title() const override { return title_; }
  void adjust(const CastType& entry, StoreLook& look) const override;
  void closeStore() override { goBack(); }

  std::vector<Gift> gifts_;
  int32_t receiver_ = 0;
  std::string title_;
};
