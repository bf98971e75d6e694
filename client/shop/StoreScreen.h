#pragma once
#include <string>
#include <vector>

#include "client/shop/StoreOwner.h"
#include "client/ui/Dialog.h"
#include "client/ui/parts/MyButton.h"
#include "client/ui/parts/TabRow.h"

namespace engine {
class Label;
class RecycledList;
}  // namespace engine
class MyScreen;

// The grid in which all shops show their goods, and players what they own: tabs, cells, the money bar, the
// way back. It knows neither what it shows nor which screen is open; that is its owner's. One entry is
// chosen: its cell is longer, lies over the row below, and has a button.
//
//   StoreScreen::gI().open(*this, MyTT::cuahang, tabs);
class StoreScreen : public Dialog {
 public:
  static StoreScreen& gI() { return engine::single<StoreScreen>(); }

  // `cell` is a template with a ShopItem. Buttons that only some owners use are hidden again: they show and
  // bind them afterwards.
  void open(StoreOwner& owner, const std::string& title, const std::vector<TabRow::Tab>& tabs,
            size_t first = 0, const std::string& cell = "/ShopItem");
  // Of a tab whose picture comes later.
  void showTabPicture(size_t tab, const PictureOf& picture);
  void close();  // until then it is there whenever its screen is, and no other dialog
  static void closeOf(const StoreOwner& owner);  // if it is the owner's now
  void stay();                                   // each physics step, until it is closed
  void showGoods(bool isShown);                  // without them, the way back stays
  // A button below them, for what is chosen; none without a caption.
  void showCommand(const std::string& caption, MyButton::Action onClick = {});
  void showInHand(const StoreLook& look);  // beside that way: what each tap uses now
  bool isOf(const StoreOwner& owner) const { return owner_ == &owner; }

  void SetTabSelect(size_t tab);
  size_t indexTab() const { return tabs_.marked(); }
  void refresh();  // the goods look different now

  // --- The cells
  void Click(int row);
  void buy(int row) { owner_->buy(row); }
  void showDetails(int row) { owner_->showDetails(row); }
  void chooseNothing();
  int indexItem() const { return indexItem_; }  // the chosen one; -1: none is

  void goBack() override { owner_->closeStore(); }
  void update() override;
  void SetNewUI() override;

 protected:
  virtual engine::Object* make();  // hidden

 private:
  void waitForRoom();  // not before the one that it belongs to
  void setCell(const std::string& cell);
  void expand(bool isExpanded);
  void lookBeside() const;

  StoreOwner* owner_ = nullptr;
  MyScreen* screen_ = nullptr;  // on which it was opened
  bool isBeside_ = false;       // that shows too
  TabRow tabs_;
  std::string cell_;
  int indexItem_ = -1;
  bool isExpanded_ = false;

 public:  // bound from the template
  MyButton btnBack, btnCommand, btnReset, btnSearch, btnMale, btnFemale;
  engine::Ref<engine::Object> objGender, objSpace, objInHand, goListTab, menuTabContent, objMoney, objGoods;
  engine::Ref<engine::Label> txtTitle;
  engine::Ref<engine::RecycledList> tabContent;
};
