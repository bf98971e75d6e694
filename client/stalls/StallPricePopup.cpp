/*
 * Asks for the price and the count of one item before it is offered at the stall. Typing and the
 * buttons both end in change(), which keeps a number within its limits and calls paint(); that
 * copies both numbers into item_ and shows total and fee from it. So item_ follows every change
 * and goes to the callback as it is. start() must come first, as it sets the limits and the
 * callback.
 */
#include "client/stalls/StallPricePopup.h"

#include <algorithm>
#include <charconv>

#include "client/base/amounts.h"
#include "client/data/LatePicture.h"
#include "client/data/ResGame.h"
#include "client/data/tables/IconTables.h"
#include "client/shop/StoreLook.h"
#include "client/texts/buttons.h"
#include "client/texts/buying.h"
#include "client/texts/shop.h"
#include "client/texts/stalls.h"
#include "client/texts/times.h"
#include "client/ui/Showcase.h"
#include "engine/text/letters.h"
#include "engine/ui/Button.h"
#include "engine/ui/InputField.h"

using namespace engine;

static const Window<StallPricePopup> window(
    "/Popups/StallPricePopup",
    {part("Bg/Name", &StallPricePopup::txtName), part("Bg/Item/Icon", &StallPricePopup::icon),
     part("Bg/TotalPrice", &StallPricePopup::objTotal), part("Bg/Fee", &StallPricePopup::objFee),
     part("Bg/Bot/BtnLeft", &StallPricePopup::btnLeft), part("Bg/Bot/BtnRight", &StallPricePopup::btnRight)});

void StallPricePopup::SetNewUI() {
  if (!build(window)) return;
  bind(0, "Bg/DonGia");
  bind(1, "Bg/SoLuong");
  btnLeft.SetActionOnClick([this] { close(); });
  btnRight.SetActionOnClick([this] {
    for (size_t each : {0, 1}) fields[each]->leave();
    close();
    offer_(item_);
  });
}

void StallPricePopup::bind(size_t which, const char* path) {
  using Kind = PointerEvents::Kind;
  Object& line = *objPopup->find(path);
  fields[which] = line.find("Field")->need<InputField>();
  // What holds is the hint of the empty field, so that typing begins anew.
  fields[which]->setOnChange([this, which](const std::string& typed) {
    // An empty field stands for its hint. Dots are dropped, so "1.500" reads as 1500; text that
    // does not begin with a number leaves 0, which change() then brings within the limits.
    std::string text = typed.empty() ? fields[which]->placeholder() : typed;
    std::erase(text, '.');
    int64_t number = 0;
    std::from_chars(text.data(), text.data() + text.size(), number);
    change(which, number);
    // Only what is too high is replaced at once: with limits of 100 and 5'000, 9000 becomes 5000,
    // but a 2 stays in the field, as it may grow to 250.
    if (number > numbers_[which].value) fields[which]->setText(std::to_string(numbers_[which].value));
  });
  fields[which]->setOnEnd([this](bool) { paintNumbers(); });
  for (const auto& [name, step] : {std::pair("BtnSub", -1), {"BtnAdd", 1}}) {
    MyButton button(line.find(name));
    button.SetActionOnPointer(
        [this, which, step = step](auto&) { numbers_[which].step = step, numbers_[which].held = 0; },
        Kind::Down);
    button.SetActionOnPointer(
        [this, which](auto&) {
          Number& number = numbers_[which];
          // A short tap thus counts one step; after a long hold the release adds one more.
          if (number.held >= 0) change(which, int64_t(number.value) + number.step);
          paintNumbers();
          number.held = -1;
        },
        Kind::Up);
  }
}

void StallPricePopup::start(const ItemShopSell& item, const std::string& name, PictureOf picture,
                            Offer offer) {
  item_ = item;
  offer_ = std::move(offer);
  // The highest count is kept here because paint() overwrites item_.numberItem with the count
  // chosen.
  numbers_ = {Number{item.normalPrice, item.minPrice, item.maxPrice}, Number{1, 1, item.numberItem}};
  show();
  if (!objPopup) return;
  txtName->setText(oneLine(name));
  icon->SetImage(std::move(picture));
  objPopup->find("Bg/DonGia/Title")->need<Label>().setText(MyTT::giatri_donvi);
  objPopup->find("Bg/SoLuong/Title")->need<Label>().setText(MyTT::soluong);
  btnLeft.SetText(MyTT::cancel);
  btnRight.SetText(MyTT::putOnSale);
  paint();
  paintNumbers();
}

// The first jump comes at the 20th update of a hold, then one of 10 every 10 updates. Holding for
// 35 updates from 100 gives 110, 120 and, with the release, 121.
void StallPricePopup::update() {
  constexpr int kEvery = 10;
  for (size_t which : {0, 1}) {
    Number& number = numbers_[which];
    if (number.held < 0 || ++number.held <= kEvery || number.held % kEvery != 0) continue;
    change(which, int64_t(number.value) + number.step * kEvery);
    paintNumbers();
  }
}

void StallPricePopup::change(size_t which, int64_t to) {
  Number& number = numbers_[which];
  // Reckoned in 64 bits, so that a step at the edge cannot overflow. An upper limit below the
  // lower one is raised to it, as std::clamp requires them in order.
  number.value = int32_t(std::clamp<int64_t>(to, number.least, std::max(number.most, number.least)));
  paint();
}

// Typing does not call this until it ends, as it empties the fields.
void StallPricePopup::paintNumbers() {
  for (size_t which : {0, 1}) {
    fields[which]->setText("");
    fields[which]->setPlaceholder(amountInFull(numbers_[which].value));
  }
}

void StallPricePopup::paint() {
  item_.normalPrice = numbers_[0].value;
  item_.numberItem = numbers_[1].value;
  const auto show = [](Object& line, const std::string& title, int64_t amount, int8_t money) {
    line.find("Title")->need<Label>().setText(title);
    showPrice(*line.find("Price"), ResGame::convertMoneyToString(amount),
              money == ItemShopSell::XU ? Money::Coins : Money::Gems);
    line.find("Price/Text")->need<Label>().setColor(rgb(0x2c2752));
  };
  show(*objTotal, MyTT::tong, item_.total(), item_.typeMoneySell);
  show(*objFee, MyTT::stallFee, item_.fee(), item_.typeMoneyFee);
}

static const Showcase showcase("StallPricePopup", [] {
  ItemShopSell item;
  item.normalPrice = 500, item.minPrice = 100, item.maxPrice = 5'000, item.numberItem = 30;
  // A rate of 5'000 is 5 %: stallFee() makes 25 of a price of 500.
  item.percentFee = 5'000;
  StallPricePopup::gI().start(
      item, "Lucky Star", [] { return IconTables::getTexturePar(5001); }, [](const ItemShopSell&) {});
});
