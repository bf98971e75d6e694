#pragma once
#include <functional>
#include <memory>
#include <vector>

#include "client/shop/StoreOwner.h"
#include "engine/core/Singles.h"

struct ShopItemInfo;

// Useful things in the store's grid. Each asks its own question before it is bought.
class ItemKitDiag : public StoreOwner {
 public:
  static ItemKitDiag& gI() { return engine::single<ItemKitDiag>(); }

  std::vector<int8_t> listIDTabSell;  // as the server has told last
  bool hasAny() const;                // to sell
  // Opened again, the same goods stay at their tab. `accepted` follows each purchase.
  void start(
      bool isAgain, std::function<void()> closed, std::function<void()> accepted = [] {});
  void close();

 private:
  int openTab(size_t tab) override;
  size_t id(int row) const override;
  StoreLook look(int row) const override;
  bool use(int) override { return true; }
  bool letsGo() const override { return true; }
  void buy(int row) override;
  void showDetails(int row) override;
  void closeStore() override { closed_(); }

  std::function<void()> closed_, accepted_;
  std::vector<int8_t> tabs_;  // that show
  size_t tab_ = 0;
  std::vector<std::shared_ptr<ShopItemInfo>> things_;
};
