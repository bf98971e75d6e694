/*
 * Lets the player type or step a count and pay for it in one of the currencies offered. Each
 * change of the field goes through setCountBuy, which limits the count and repaints the prices. A
 * tap on a price closes the dialog and hands the count and currency to the caller's function.
 */
#include "client/shop/BuyManyPopup.h"

#include <algorithm>
#include <charconv>

#include "client/data/LatePicture.h"
#include "client/data/ResGame.h"
#include "client/data/tables/IconTables.h"
#include "client/ui/Showcase.h"
#include "client/ui/parts/bindSteps.h"
#include "engine/text/letters.h"
#include "engine/ui/Button.h"
#include "engine/ui/InputField.h"
#include "engine/ui/Label.h"

using namespace engine;

static constexpr int32_t kMost = 9999;

static const Window<BuyManyPopup> window("/Popups/BuyManyPopup",
                                         {part("Bg/NameItem", &BuyManyPopup::nameItem),
                                          part("Bg/Item/Icon", &BuyManyPopup::icon),
                                          part("Bg/NhapSoLuong/SoLuong", &BuyManyPopup::tf),
                                          part("Bg/NhapSoLuong/Prices/Xu", &BuyManyPopup::objXu),
                                          part("Bg/NhapSoLuong/Prices/Luong", &BuyManyPopup::objLuong)});

void BuyManyPopup::SetNewUI() {
  // The parts are bound only if the build succeeds, so nothing below may touch them otherwise.
  if (!build(window)) return;
  tf->setPlaceholder("1");
  tf->setOnChange([this](auto&) { setCountBuy(); });
  bindSteps(*objPopup->find("Bg/NhapSoLuong"), *tf, kMost, [this] { setCountBuy(); });
}

void BuyManyPopup::start(const std::string& name, PictureOf picture, std::vector<Price> prices, Buy buy) {
  // Without a price there is nothing to tap, so the dialog doesn't open and keeps what it had.
  if (prices.empty()) return;
  prices_ = std::move(prices);
  buy_ = std::move(buy);
  countBuy_ = 1;
  show();
  // The window may not have been built; its parts can't be filled then.
  if (!objPopup) return;
  nameItem->setText(oneLine(name));
  icon->SetImage(std::move(picture));
  // An empty field shows the placeholder "1", which agrees with countBuy_. The prices are painted
  // explicitly, whether or not setting the text reports a change.
  tf->setText("");
  paintPrices();
}

void BuyManyPopup::setCountBuy() {
  const std::string text = tf->text();
  int64_t typed = 0;
  std::from_chars(text.data(), text.data() + text.size(), typed);
  // An empty field leaves 0 and so counts as 1. The wide type lets a number such as 3000000000 be
  // read and then cut to 9999, where 32 bits would overflow.
  countBuy_ = int32_t(std::clamp<int64_t>(typed, 1, kMost));
  // Only too high a number is corrected in the field. A 0 or an empty field stays as typed, so
  // that the player can go on typing, though the count is 1. The corrected text is within the
  // limit, so a further call for it changes nothing.
  if (typed > kMost) tf->setText(std::to_string(countBuy_));
  paintPrices();
}

void BuyManyPopup::paintPrices() {
  for (const auto& [line, money] : {std::pair(objXu, Money::Coins), {objLuong, Money::Gems}}) {
    const auto price = std::ranges::find(prices_, money, &Price::money);
    line->setActive(price != prices_.end());
    // A currency that isn't offered has no price to read, so its line is hidden and left before
    // `price` is used.
    if (!line->activeSelf()) continue;
    line->find("Price")->need<Label>().setText(ResGame::convertMoneyToString(price->total(countBuy_)));
    line->need<Button>().setOnClick([this, money] {
      // Closes first, so that a dialog which the caller opens in answer isn't closed along with
      // this one.
      close();
      buy_(countBuy_, money);
    });
  }
}

static const Showcase showcase("BuyManyPopup", [] {
  BuyManyPopup::gI().start(
      "Star Stone", [] { return IconTables::getTexturePar(5002); },
      {{Money::Coins, 1'500}, {Money::Gems, 12}}, [](int32_t, Money) {});
});
