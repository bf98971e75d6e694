#pragma once
#include <array>
#include <functional>
#include <string>
#include <vector>

#include "client/data/pictures.h"
#include "client/shop/partPrices.h"
#include "client/ui/Popup.h"
#include "client/ui/parts/MyButton.h"

// Asks for how long something is to be bought: a week, a month or for ever. What buying means is said by
// whoever opens it. The server may offer vouchers, which lower the prices.
class SelectedTypeMoneyBuy : public Popup {
 public:
  static SelectedTypeMoneyBuy& gI() { return engine::single<SelectedTypeMoneyBuy>(); }
  SelectedTypeMoneyBuy() { SetNewUI(); }

  struct Offer {
    std::string name;
    PictureOf picture;
    Money money = Money::Coins;
    std::vector<RentPrice> prices;
    bool isSale = false;  // what it cost before is told
    int16_t idItem = -1;  // whose vouchers show, when the server tells them; -1: it has none
  };
  static Offer offerOf(const ItemPart& part);
  static constexpr int16_t kNoVoucher = -1;
  using Buy = std::function<void(Rent chosen, int16_t voucher)>;
  void start(Offer offer, Buy buy);  // without a price nothing opens

  struct Voucher {
    int16_t ID = kNoVoucher;  // of the item whose picture it has
    int percent = 0;
    int32_t lowered(int32_t price) const;
  };
  void setVoucher(int16_t idItem, std::vector<Voucher> vouchers);

  void update() override;
  void SetNewUI() override;

 private:
  void PaintListPrice();
  void paint(engine::Object& row, const RentPrice& price);
  void choose(const Voucher& voucher);
  Offer offer_;
  std::vector<Voucher> vouchers_;
  Voucher chosen_;
  Buy buy_;
  bool hasPicture_ = false;

 public:  // bound from the template
  MyButton btnClose;
  engine::Ref<engine::Label> nameItem, txtVouchers;
  engine::Ref<engine::Picture> icon;
  std::array<engine::Ref<engine::Object>, 3> rows;  // by the order of Rent
  engine::Ref<engine::Object> voucher, voucherContent;
};
