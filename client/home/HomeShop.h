#pragma once
#include <string>
#include <vector>

#include "client/home/Preview.h"
#include "client/ui/Coverable.h"
#include "client/ui/MyScreen.h"
#include "client/ui/parts/TabRow.h"

struct StoreLook;

// Goods over the home that shows, which goes on behind them. What is chosen takes the place of the grid until
// it has its own in the home.
class HomeShop : public MyScreen, public Coverable {
 public:
  HomeShop();
  ~HomeShop() override;
  void takeAgain() override;
  void update() override;
  void updateKey() override;
  bool goBack() override;
  const HouseItem* placed() const { return preview_.item(); }

 protected:
  void open(const std::string& title, const std::vector<TabRow::Tab>& tabs, size_t first = 0);
  static TabRow::Tab pictureOf(const std::string& tab);  // "icn_Tab_3"
  void hideGoods();
  virtual void browse();  // the goods again

  void place(std::unique_ptr<HouseItem> item, std::function<void()> sell = {});
  virtual void agree(const HouseItem& /*item*/) {}  // its place is fine

  // --- The goods. Rows are those of the open tab
  virtual int openTab(size_t tab) = 0;                      // how many it has
  virtual const std::string& ifEmpty() const;               // what it says without any
  virtual size_t id(int row) const { return size_t(row); }  // of what doesn't always stand there
  virtual StoreLook look(int row) const = 0;
  virtual void use(int row) = 0;
  virtual void showDetails(int row) = 0;

 private:
  struct Goods;  // in the store's grid
  const std::unique_ptr<Goods> goods_;
  void leave();
  Preview preview_;
  bool isBrowsing_ = false;
  std::string title_;
  std::vector<TabRow::Tab> tabs_;
};
