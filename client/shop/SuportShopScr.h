#pragma once
#include <memory>
#include <vector>

#include "client/shop/Basket.h"
#include "client/shop/StoreOwner.h"
#include "client/ui/MyScreen.h"

class Figure;
struct SuportShop;
struct SuportTabItem;

// A shop in which several things are chosen and bought together, where the player stands.
class SuportShopScr : public MyScreen, private StoreOwner {
 public:
  static SuportShopScr& gI() { return engine::single<SuportShopScr>(); }
  SuportShopScr();
  ~SuportShopScr() override;

  struct BlockItem {  // what the server puts in
    int16_t id = 0, count = 0;
  };
  void OpenShop(int8_t idShop, std::vector<BlockItem> blocked);

  void update() override;
  void updateKey() override;
  bool goBack() override;

 private:
  void showStore();
  const SuportTabItem& tab() const;
  bool isBlocked(int16_t id) const;
  void openBasket();
  void buyAll();

  int openTab(size_t tab) override;
  StoreLook look(int row) const override;
  bool use(int row) override;
  void showDetails(int row) override;
  void closeStore() override { goBack(); }

  std::shared_ptr<SuportShop> shop_;
  std::vector<BlockItem> blocked_;
  size_t tab_ = 0;
  std::vector<std::shared_ptr<SuportItem>> items_;  // of the tab
  Basket basket_;
  std::unique_ptr<Figure> figure_;
};
