#pragma once
#include "client/farm/SellList.h"
#include "client/farm/Warehouse.h"
#include "client/ui/MyScreen.h"
#include "client/ui/parts/HeldButtons.h"

namespace engine {
class InputField;
class Label;
class RecycledList;
}  // namespace engine

// The warehouse: one chooses how much of each harvest to sell, and can make it larger.
class FarmInvenScr : public MyScreen {
 public:
  static FarmInvenScr& gI() { return engine::single<FarmInvenScr>(); }
  FarmInvenScr();
  ~FarmInvenScr() override;

  void start();
  void refresh();  // there is something else in it, or more room: what is chosen stays so
  void cancel();   // nothing is chosen any more
  void update() override;
  bool goBack() override;

 private:
  void build();
  void SetTabSelect(int tab);
  void showProducts();
  void fill(engine::Object& cell, const Warehouse::ProductItem& product);
  void Click(int16_t product);
  void SetLuongBan(int64_t count);  // of the chosen one
  void type();
  void sell();
  void showNumbers();
  void lookBeside() const;

  int indexTab_ = 0;
  int16_t selected_ = -1;
  SellList sells_;
  HeldButtons held_;

 public:  // bound from the template
  MyButton btnBack, btnHuy, btnGiaoDich, btnSub, btnAdd, btnUpKho;
  std::array<MyButton, 2> tabs;
  engine::Ref<engine::Label> txtTitle, txtLuongBan, txtSucChua, txtTongSo, txtGiaTri, capacity, total, value;
  engine::Ref<engine::InputField> txtCount;
  engine::Ref<engine::RecycledList> list;
};
