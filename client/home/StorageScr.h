#pragma once
#include <variant>

#include "client/home/HomeShop.h"

// What the owner has put away, to be put somewhere else or sold.
class StorageScr : public HomeShop {
 public:
  static StorageScr& gI() { return engine::single<StorageScr>(); }
  StorageScr() { IDscreen = 27; }

  void startInventory();
  void refresh();  // it holds something else now

  struct Stored {
    int16_t ID = 0, IDInfo = 0;  // of a plot: HouseItem::PLOT
    int32_t count = 0;           // of food for animals
  };
  // As the server told last.
  std::vector<Stored> listStoreItem, listStoreTree, listStableFood;
  void forget(int16_t ID, bool isPlot);
  bool isEmpty() const { return listStoreItem.empty() && listStoreTree.empty() && listStableFood.empty(); }

 private:
  int openTab(size_t tab) override;
  const std::string& ifEmpty() const override;
  size_t id(int row) const override;
  StoreLook look(int row) const override;
  void use(int row) override;
  void showDetails(int row) override { use(row); }
  void browse() override;
  void agree(const HouseItem& item) override;

  size_t tab_ = 0;
  std::vector<Stored> curList_;  // of the tab
  Stored placed_;
};
