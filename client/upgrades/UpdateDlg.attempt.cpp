// An attempt: it is checked, sent, and told when the materials have flown into the item and the server has
// answered.
#include "client/upgrades/UpdateDlg.h"

#include <algorithm>

#include "client/data/GameData.h"
#include "client/data/tables/UpgradeTable.h"
#include "client/net/GlobalService.h"
#include "client/shell/Canvas.h"
#include "client/texts/captions.h"
#include "client/texts/inventory.h"
#include "client/texts/money.h"
#include "client/texts/refusals.h"
#include "client/ui/parts/UIMoveItem.h"
#include "client/ui/popups/InfoPopup.h"
#include "client/ui/popups/UIQuickMsgPopup.h"
#include "client/upgrades/kinds.h"
#include "engine/text/letters.h"
#include "engine/ui/Button.h"

using namespace engine;

Price UpdateDlg::price() const {
  return isXu_ ? Price{Money::Coins, recipe_.price1} : Price{Money::Gems, recipe_.price2};
}

// The first fault found is the one told, so the order runs from what is chosen over money to
// materials. The second check matters for an inlay alone, where clothes may be chosen but no rock
// yet; otherwise both ids are the same. It reads `recipe_` and the counted extras, so these must
// be up to date.
const std::string* UpdateDlg::fault() const {
  const bool isRock = type_ == UpgradeType::UPDATE_DA;
  if (idItemUpdate_ == -1) return isRock ? &MyTT::ChuaChonDaNangCap : &MyTT::ChuaChonItemNangCap;
  if (idOfRecipe() == -1) return &MyTT::ChuaChonDaNangCap;
  if (!price().canPay(Canvas::gI().purse)) return &MyTT::bankodutien;
  const bool hasAll = std::ranges::all_of(recipe_.idMaterial, &MaterialItem::isEnough) &&
                      std::ranges::all_of(idMaterialSub_, &MaterialItem::isEnough);
  return hasAll ? nullptr : &MyTT::KoDuNguyenLieu;
}

bool UpdateDlg::mayTry() {
  const std::string* const why = fault();
  if (!why) return true;
  // Repeating ends before the reason is told, or the automatic mode would stay on with no attempt
  // under way.
  setAuto(false);
  InfoPopup::gI().startOK(*why);
  return false;
}

void UpdateDlg::setGop() {
  if (isSendUpdate_ || !mayTry()) return;
  const int money = isXu_ ? 1 : 2;
  // The flag blocks a second attempt and makes `onUpgradeItem` keep the answer. What the last
  // attempt left is cleared before sending, so `update` can't finish this one with an old landing
  // or result.
  isSendUpdate_ = true;
  hasLanded_ = false;
  result_.reset();
  if (type_ == UpgradeType::KHAM_DA) {
    GlobalService::gI().doGhepDa(idItemUpdate_, idDaKham_, money);
  } else {
    std::vector<int16_t> extras;
    // Empty slots are not sent: 12, -1, 15 becomes 12, 15.
    for (const MaterialItem& each : idMaterialSub_)
      if (each.id != -1) extras.push_back(each.id);
    GlobalService::gI().doUpdateRock(
        type_ == UpgradeType::UPDATE_DA ? upgradeKinds::UpgradeRock : upgradeKinds::UpgradeClothes,
        idItemUpdate_, money, extras);
  }
  run(objScreen, flyMaterials());
}

// The extras fly first, then the materials. `hasLanded_` is set only after both, which holds back
// `finish` even when the server answers sooner.
Task UpdateDlg::flyMaterials() {
  const Ref<Object> item = *btnItem.button->object().find("Icon");
  const UIMoveItem::Pictures extras = UIMoveItem::iconsIn(btnSubs), materials = UIMoveItem::iconsIn(btnRocks);
  co_await UIMoveItem::beginMove(extras, item, UIMoveItem::ZOOM_OUT);
  co_await UIMoveItem::beginMove(materials, item, UIMoveItem::ZOOM_IN);
  hasLanded_ = true;
}

void UpdateDlg::onUpgradeItem(Result result) {
  // Read before the result may be moved away. During an attempt the result waits for `finish`;
  // without one it is told at once.
  const bool isSuccess = result.status == Result::Success;
  isSendUpdate_ ? void(result_ = std::move(result)) : tell(result);
  if (!isSuccess) return;
  Inventory::gI().ask();
  if (type_ == UpgradeType::KHAM_DA) GlobalService::gI().doRefreshGhepDa();
}

// --- Its end

static Task showFor(Ref<Object> effect, float time) {
  effect->setActive(true);
  co_await seconds(time);
  effect->setActive(false);
}

void UpdateDlg::finish() {
  // `result_` must hold a value here, which `update` has checked. Taking it out keeps it from
  // being told again by `letGo`.
  const Result result = *std::exchange(result_, {});
  // Must come before the `setGop` below, which does nothing while an attempt is marked as sent.
  isSendUpdate_ = false;
  const bool isSuccess = result.status == Result::Success;
  if (isSuccess) run(objComplete, showFor(objComplete, 1.2f));
  // Only successes count down: with 3 to go, a failure leaves 3 and a success leaves 2. Repeating
  // ends before `tell`, so the last success comes as a popup and the earlier ones as quick
  // messages.
  const bool isLast = isSuccess && --numAuto_ <= 0;
  if (result.status == Result::EndsAuto || isLast) setAuto(false);
  tell(result);
  if (type_ == UpgradeType::KHAM_DA && isSuccess) idItemUpdate_ = idDaKham_ = -1;
  countExtras(idMaterialSub_);  // without what this attempt has used up
  // An extra that has run out frees its slot: with the only one used up, 0 of 1 is left and the
  // slot is emptied.
  for (MaterialItem& each : idMaterialSub_)
    if (!each.isEnough()) each = {};
  paint();
  preview();
  // The next attempt is checked afresh, so lack of money or materials ends the series with its
  // reason.
  if (isAuto_) setGop();
}

void UpdateDlg::letGo() {
  // A result still waiting for the flight is told now, before `isAuto_` is reset, since `tell`
  // reads it. An answer that comes after this is told by `onUpgradeItem` directly.
  if (const auto result = std::exchange(result_, {})) tell(*result);
  isAuto_ = isSendUpdate_ = false;
}

// Messages that one has to close would stop what goes on by itself.
void UpdateDlg::tell(const Result& result) const {
  const bool isFailure = result.status == Result::Failure;
  // A failure without a text gets a general one; any other result without a text says nothing.
  const std::string& text = result.infoFromSV.empty() && isFailure ? MyTT::CoLoiXayRa : result.infoFromSV;
  if (text.empty()) return;
  // A failed rock upgrade is told quickly, a single success in a popup, and an inlay in a popup
  // either way.
  const bool isQuick = type_ != UpgradeType::KHAM_DA && (isAuto_ || isFailure);
  isQuick ? addQuickMsg(text) : InfoPopup::gI().startOK(text);
}

// --- Again and again

void UpdateDlg::setAuto(bool isAuto) {
  isAuto_ = isAuto;
  paint();
}

// For an inlay it is the button that clears what was chosen.
void UpdateDlg::tapAuto() {
  if (type_ == UpgradeType::KHAM_DA) {
    clear();
    return preview();
  }
  constexpr int32_t kMostSuccesses = 10'000;
  if (isAuto_) return setAuto(false);
  if (isSendUpdate_ || !mayTry()) return;
  // `setAuto(true)` precedes `setGop`, whose check may turn it off again; the other way round, a
  // refused attempt would be left marked as automatic.
  const auto begin = [this](int32_t successes) {
    numAuto_ = successes;
    setAuto(true);
    setGop();
  };
  // Clothes are tried until the first success, without asking how many.
  if (type_ == UpgradeType::UPDATE_ITEM) return begin(1);
  const auto rock = GameData::gI().upgrades->getMaterialUpdateInfo(idItemUpdate_);
  const std::string what = MyTT::tudong + " " + MyTT::NangCap + " " + (rock ? rock->name : "");
  const std::string question = toUpper(what) + "\n" + MyTT::eachAttempt + price().text();
  InfoPopup::gI().askHowMany(question, kMostSuccesses, begin);
}
