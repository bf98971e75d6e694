/*
 * Lets the player choose how many coins and gems to give, from zero up to what the purse holds,
 * and sends both amounts to the server. Pressing a button marks it in held_ and starts the counter
 * t_. While it is held, update() calls change() with a step that grows with t_, and release()
 * clears the marks and stops the counter.
 */
#include "client/social/MoneyClanPopup.h"

#include <algorithm>

#include "client/data/ResGame.h"
#include "client/net/GlobalService.h"
#include "client/shell/Canvas.h"
#include "client/social/kinds.h"
#include "client/texts/buttons.h"
#include "client/texts/clans.h"
#include "client/ui/Showcase.h"
#include "client/ui/popups/UIQuickMsgPopup.h"
#include "engine/text/letters.h"
#include "engine/ui/Button.h"
#include "engine/ui/Label.h"

using namespace engine;

static const Window<MoneyClanPopup> window(
    "/Popups/MoneyClanPopup",
    {part("Bg/Title", &MoneyClanPopup::title), part("Bg/Bot/BtnLeft", &MoneyClanPopup::btnLeft),
     part("Bg/Bot/BtnRight", &MoneyClanPopup::btnRight), part("Bg/Coin/BtnSub", &MoneyClanPopup::btnSubCoin),
     part("Bg/Coin/BtnAdd", &MoneyClanPopup::btnAddCoin), part("Bg/Gem/BtnSub", &MoneyClanPopup::btnSubGem),
     part("Bg/Gem/BtnAdd", &MoneyClanPopup::btnAddGem), part("Bg/Coin/TextSoluong", &MoneyClanPopup::txtCoin),
     part("Bg/Gem/TextSoluong", &MoneyClanPopup::txtGem)});

void MoneyClanPopup::SetNewUI() {
  if (!build(window)) return;
  using Kind = PointerEvents::Kind;
  const auto bind = [this](MyButton& button, size_t money, int sign) {
    button.SetActionOnPointer([this, money, sign](auto&) { hold(money, sign); }, Kind::Down);
    button.SetActionOnPointer([this](auto&) { release(); }, Kind::Up);
  };
  bind(btnSubCoin, COIN, -1);
  bind(btnAddCoin, COIN, 1);
  bind(btnSubGem, GEM, -1);
  bind(btnAddGem, GEM, 1);
  btnLeft.SetActionOnClick([this] { close(); });
  btnRight.SetActionOnClick([this] { BtnRight_Click(); });
}

void MoneyClanPopup::startMoneyPopup(int) { show(); }

void MoneyClanPopup::InitUI() {
  title->setText(toUpper(MyTT::donggop));
  btnLeft.SetText(MyTT::huybo);
  btnRight.SetText(MyTT::agree);
  amounts = {};
  held_ = {};
  t_ = -1;
  isFirstValue_ = false;
  showAmounts();
}

// Locked gems can't be given.
static std::array<int32_t, 2> most() {
  const Purse& purse = Canvas::gI().purse;
  return {purse.money1, purse.money2};
}

void MoneyClanPopup::showAmounts() {
  const auto ofAll = [this](size_t money) {
    return ResGame::convertMoneyToString(amounts[money]) + " / " +
           ResGame::convertMoneyToString(most()[money]);
  };
  txtCoin->setText(ofAll(COIN));
  txtGem->setText(ofAll(GEM));
  btnRight.SetReady(amounts[COIN] || amounts[GEM]);
}

void MoneyClanPopup::BtnRight_Click() {
  // With nothing chosen no request is sent and the popup stays open.
  if (!amounts[COIN] && !amounts[GEM]) return addQuickMsgNow(MyTT::chooseDonation);
  GlobalService::gI().addMoneyToClan(clanKinds::Give, amounts[COIN], amounts[GEM]);
  close();
}

// --- Holding a button

void MoneyClanPopup::hold(size_t money, int sign) {
  (sign < 0 ? held_[money].sub : held_[money].add) = true;
  t_ = 0;
  isFirstValue_ = true;
}

void MoneyClanPopup::release() {
  if (isFirstValue_) change(1);  // a short tap may pass between two steps
  isFirstValue_ = false;
  held_ = {};
  t_ = -1;
}

void MoneyClanPopup::update() {
  if (t_ == -1) return;
  ++t_;
  // The first update after a press changes the amount by 1, and the next ones by 0, because
  // exchange() returns the flag and clears it. From t_ 10 on the step is 5, from 100 on it is 10,
  // from 1000 on it is 100.
  if (t_ < 10)
    change(std::exchange(isFirstValue_, false));
  else
    change(t_ < 100 ? 5 : t_ < 1000 ? 10 : 100);
}

void MoneyClanPopup::change(int32_t step) {
  constexpr std::array kUnits{100, 1};
  for (const size_t money : {COIN, GEM}) {
    const auto [sub, add] = held_[money];
    if (!sub && !add) continue;
    // Coins move by hundreds and gems by ones, so step 5 means 500 coins or 5 gems. The sum is
    // made in 64 bits and limited before it is narrowed again: with 250 coins in the purse, 200
    // and another 100 stop at 250.
    const int64_t by = int64_t(step) * kUnits[money], now = amounts[money];
    amounts[money] =
        int32_t(std::max<int64_t>(0, sub ? now - by : std::min<int64_t>(now + by, most()[money])));
    // Only one kind of money changes in a call, coins before gems.
    return showAmounts();
  }
}

static const Showcase showcase("MoneyClanPopup", [] { MoneyClanPopup::gI().startMoneyPopup(0); });
