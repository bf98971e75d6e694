#pragma once
#include <functional>
#include <memory>
#include <vector>

#include "client/base/Purse.h"
#include "client/shop/Basket.h"
#include "client/shop/SpotScreen.h"
#include "client/shop/StoreOwner.h"

struct SuportShop;
struct SuportTabItem;

// A shop in which several things are chosen and bought together, where the player stands.
class SuportShopScr : public SpotScreen, private StoreOwner {
 public:
  static SuportShopScr& gI() { return engine::single<SuportShopScr>(); }
  SuportShopScr();

  struct BlockItem {  // what the server puts in
    int16_t id = 0, count = 0;
  };
  void OpenShop(int8_t idShop, std::vector<BlockItem> blocked);
  void takeAgain() override;
  void update() override;

 private:
  void showStore(size_t tab = 0);
  const SuportTabItem& tab() const;
  bool isBlocked(int16_t id) const;
  void openBasket();
  void buyAll();
  void lookWhetherPaid();

  int openTab(size_t tab) override;
  size_t id(int row) const override;
  StoreLook look(int row) const override;
  bool use(int row) override;
  bool hasChosen() const override;
  void showDetails(int row) override;
  void closeStore() override { goBack(); }

  std::shared_ptr<SuportShop> shop_;
  std::vector<BlockItem> blocked_;
  size_t tab_ = 0;
  std::vector<std::shared_ptr<SuportItem>> items_;  // of the tab
  Basket basket_;
  struct Order {
    Purse purse;  // before
    Basket::Total price;
    std::function<void()> paid;
  } ordered_;  // last, unless it is paid
};
