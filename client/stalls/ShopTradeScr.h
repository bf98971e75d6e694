#pragma once
#include <string>
#include <vector>

#include "client/shop/CastStore.h"
#include "client/stalls/ItemShopSell.h"
#include "client/ui/Coverable.h"
#include "client/ui/MyScreen.h"
#include "client/ui/parts/MyButton.h"

namespace engine {
class InputField;
class RecycledList;
}  // namespace engine

// A stall. The player fills the own one with things from the inventory, at prices within what the server
// allows, and stands there while it is open; at somebody else's he buys. The grid of the shops shows the
// goods.
class ShopTradeScr : public MyScreen, public Coverable, private CastStore {
 public:
  static ShopTradeScr& gI() { return engine::single<ShopTradeScr>(); }
  ShopTradeScr();

  using Items = std::vector<ItemShopSell>;
  void setListItemSell(Items items);  // what the player can sell: the own stall is being set up
  void getInfoShopSell(int32_t userId, Items items, const std::string& callSell);
  void addListShopTrade(ItemShopSell item, int32_t fee);
  void removeItemShopTrade(int index);
  void ActiveShop(int32_t userId, bool isActive, const std::string& callSell, const std::string& info);
  void updateShopSeller(int idItem, int typeItem, int32_t count, int index, const std::string& text);

  void sellerGone(int32_t userId);
  bool isOpen() const { return mode_ == Mode::Open; }  // the own one

  void takeAgain() override;
  bool goBack() override;

 private:
  enum class Mode { None, SetUp, Open, Viewing } mode_ = Mode::None;
  Mode left_ = Mode::None;  // that it had until then
  void SetNewUI();
  bool open(Mode mode);
  void showGoods();
  void paintOwnStall();
  void setCallSell();
  void sendActive();

  // Also while another screen covers it, as one buys there then, too.
  bool sellsOwn() const { return (mode_ == Mode::None ? left_ : mode_) == Mode::Open; }
  Items& goods() { return sellsOwn() ? listItemShopTrade_ : listItemSell_; }
  const ItemShopSell* find(const CastType& entry) const;
  void takeBack(const ItemShopSell& item) const;
  void offer(const ItemShopSell& item);
  void buy(const ItemShopSell& item);
  void takeOut(int idItem, int typeItem, int32_t count, int index);  // it is sold

  bool tryOn(const CastType&) override { return true; }
  void confirm(const CastType& entry) override;
  void adjust(const CastType& entry, StoreLook& look) const override;
  const std::string& title() const override { return title_; }
  void closeStore() override { goBack(); }
  float freeFrom() const override;

  Borrowed others_;                         // while one sets up the stall
  Items listItemSell_, listItemShopTrade_;  // the goods in the grid, and those on the own stall
  int32_t userIdShop_ = -1;                 // whose stall it is
  std::string title_;
  double timeSetShopTrade_ = -100;  // seconds of the game

 public:  // bound from the template
  engine::Ref<engine::Object> objStoreTrade, objOpen;
  engine::Ref<engine::RecycledList> listTrade;
  engine::Ref<engine::InputField> inputCallSell;
  MyButton btnRao, btnSetShop, btnShopTrade, btnChat, btnMess, btnBack;
};
