#pragma once
#include <array>
#include <cstdint>

#include "client/ui/Popup.h"
#include "client/ui/parts/MyButton.h"

// How much to give to the clan. The longer a button is held, the faster the amount changes.
class MoneyClanPopup : public Popup {
 public:
  static MoneyClanPopup& gI() { return engine::single<MoneyClanPopup>(); }
  MoneyClanPopup() { SetNewUI(); }

  void startMoneyPopup(int type);

  static constexpr size_t COIN = 0, GEM = 1;
  std::array<int32_t, 2> amounts{};
  void hold(size_t money, int sign);  // 1 more, -1 less
  void release();

  void SetNewUI() override;
  void InitUI() override;
  void update() override;

 private:
  void change(int32_t step);
  void showAmounts();
  void BtnRight_Click();
  struct Hold {
    bool sub = false, add = false;
  };
  std::array<Hold, 2> held_;
  int32_t t_ = -1;  // steps since the press; -1: nothing is held
  bool isFirstValue_ = false;

 public:  // bound from the template
  engine::Ref<engine::Label> title, txtCoin, txtGem;
  MyButton btnLeft, btnRight, btnSubCoin, btnAddCoin, btnSubGem, btnAddGem;
};
