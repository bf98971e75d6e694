#pragma once
#include <array>
#include <functional>
#include <memory>
#include <string>
#include <vector>

#include "client/shop/partPrices.h"
#include "client/ui/MyButton.h"
#include "client/ui/Popup.h"

class MyImage;

// Asks for how long something is to be bought: a week, a month or for ever. What buying means is said by
// whoever opens it.
class SelectedTypeMoneyBuy : public Popup {
 public:
  static SelectedTypeMoneyBuy& gI() { return engine::single<SelectedTypeMoneyBuy>(); }
  SelectedTypeMoneyBuy() { SetNewUI(); }

  struct Offer {
    std::string name;
    std::function<std::shared_ptr<MyImage>()> picture;
    Money money = Money::Coins;
    std::vector<RentPrice> prices;
    bool isSale = false;  // what it cost before is told
  };
  static Offer offerOf(const ItemPart& part);
  using Buy = std::function<void(const RentPrice& chosen)>;
  void start(Offer offer, Buy buy);  // without a price nothing opens

  void update() override;
  void SetNewUI() override;

 private:
  void PaintListPrice();
  Offer offer_;
  Buy buy_;
  bool hasPicture_ = false;

 public:  // bound from the template
  engine::Ref<engine::Label> nameItem;
  engine::Ref<engine::Picture> icon;
  std::array<engine::Ref<engine::Object>, 3> rows;  // by the order of Rent
};
