/*
 * Offers an item for as many renting times as have a price, and hands the time and voucher picked
 * to the callback of whoever opened it. start() keeps the offer, opens the popup and paints it at
 * once without vouchers; setVoucher() may bring a list later. Each change of voucher goes through
 * choose(), which marks the cell and paints the prices again, so that the price shown and the
 * voucher sent belong together.
 */
#include "client/shop/SelectedTypeMoneyBuy.h"

#include <algorithm>

#include "client/data/GameData.h"
#include "client/data/LatePicture.h"
#include "client/data/ResGame.h"
#include "client/data/SetTextureUI.h"
#include "client/data/pictures.h"
#include "client/data/tables/IconTables.h"
#include "client/data/tables/ItemTable.h"
#include "client/data/tables/PartTable.h"
#include "client/shop/StoreLook.h"
#include "client/texts/buying.h"
#include "client/ui/Showcase.h"
#include "engine/text/letters.h"
#include "engine/ui/Button.h"
#include "engine/ui/Label.h"
#include "engine/ui/Picture.h"

using namespace engine;

// The rows live in an array, which a pointer to a member can't reach into, so the index is
// captured and the reference is looked up for the popup being bound.
static Part<SelectedTypeMoneyBuy> row(const char* name, size_t index) {
  Part<SelectedTypeMoneyBuy> part;
  part.add<Object>(std::string("Bg/BgBot/") + name, true,
                   [index](SelectedTypeMoneyBuy& popup) -> Ref<Object>& { return popup.rows[index]; });
  return part;
}

static const Window<SelectedTypeMoneyBuy> window(
    "/Popups/ItemTabPopup",
    {part("Bg/NameItem", &SelectedTypeMoneyBuy::nameItem), part("Bg/Item/Icon", &SelectedTypeMoneyBuy::icon),
     part("Bg/BtnClose", &SelectedTypeMoneyBuy::btnClose),
     part("Voucher/Around/Title", &SelectedTypeMoneyBuy::txtVouchers), row("Aweek", 0), row("Amonth", 1),
     row("Forever", 2), part("Voucher", &SelectedTypeMoneyBuy::voucher),
     part("Voucher/Viewport/Content", &SelectedTypeMoneyBuy::voucherContent)});

void SelectedTypeMoneyBuy::SetNewUI() {
  if (!build(window)) return;
  // A click on the background takes the voucher back: an empty Voucher has kNoVoucher as its ID.
  objPopup->find("Bg")->need<Button>().setOnClick([this] { choose({}); });
  btnClose.SetActionOnClick([this] { close(); });
}

SelectedTypeMoneyBuy::Offer SelectedTypeMoneyBuy::offerOf(const ItemPart& part) {
  return {part.name,
          pictureOfPart(part.ID),
          lowestPrice(part).money,
          rentPricesOf(part),
          part.typeInfo == ItemPart::SALE_OFF,
          part.ID};
}

// Starts the voucher list right of its title, whose length depends on the language. The title
// counts for no more than its own box: 150 wide in a box of 120 gives 40 + 120 + 32 = 192 as the
// left offset.
static void standBehind(const Label& word, Rect& vouchers) {
  constexpr float kBefore = 40, kBetween = 32;
  const float wide = std::min(word.preferredWidth(), word.rect().size().x);
  Vec4 margins = vouchers.offsets();
  margins.x = kBefore + wide + kBetween;
  vouchers.setOffsets(margins);
}

void SelectedTypeMoneyBuy::start(Offer offer, Buy buy) {
  if (offer.prices.empty()) return;
  offer_ = std::move(offer);
  buy_ = std::move(buy);
  show();
  if (!objPopup) return;
  nameItem->setText(oneLine(offer_.name));
  txtVouchers->setText(MyTT::vouchers);
  standBehind(*txtVouchers, *voucherContent->parent()->rect());
  hasPicture_ = false;
  // Tries for the picture at once; while it hasn't come, later calls of update() try again.
  update();
  // The empty list clears the cells of the offer before and, through choose(), paints the prices.
  // Without this call the rows would still show the last item.
  setVoucher(offer_.idItem, {});
}

void SelectedTypeMoneyBuy::update() {
  if (!hasPicture_) hasPicture_ = SetTextureUI(*icon, offer_.picture(), 1.5f);
}

// --- Prices

void SelectedTypeMoneyBuy::PaintListPrice() {
  for (size_t i = 0; i < rows.size(); ++i) {
    // Row 0 stands for Rent::Week and the next ones for the values after it, so the rows in the
    // template must keep the order of the enum. A time without a price hides its row.
    const auto price = std::ranges::find(offer_.prices, Rent(int(Rent::Week) + int(i)), &RentPrice::rent);
    rows[i]->setActive(price != offer_.prices.end());
    if (rows[i]->activeSelf()) paint(*rows[i], *price);
  }
}

void SelectedTypeMoneyBuy::paint(Object& row, const RentPrice& price) {
  // A voucher makes the ordinary price the struck-out one: 500 with 10 percent off shows 450 and,
  // struck out, 500. Without a voucher a sale shows its own earlier price, and 0 hides the old
  // price.
  const bool isLowered = chosen_.ID != kNoVoucher;
  const int32_t now = isLowered ? chosen_.lowered(price.price) : price.price, before = isLowered ? price.price
                                                                                       : offer_.isSale
                                                                                           ? price.before
                                                                                           : 0;
  row.find("Btn/Title")->need<Label>().setText(titleOf(price.rent));
  // Time and voucher are copied into the handler, which is set anew at each painting. The popup
  // closes before the callback runs.
  row.find("Btn")->need<Button>().setOnClick([this, rent = price.rent, voucher = chosen_.ID] {
    close();
    buy_(rent, voucher);
  });
  showPrice(*row.find("Price"), ResGame::convertMoneyToString(now), offer_.money);
  Object& old = *row.find("PriceSale");
  old.setActive(before > 0);
  old.find("Text")->need<Label>().setText("<s color=#FF0000>" + ResGame::convertMoneyToString(before) +
                                          "</s>");
}

// --- Vouchers

int32_t SelectedTypeMoneyBuy::Voucher::lowered(int32_t price) const {
  // The product is taken in 64 bits, as a large price times the percentage can exceed 32. At least
  // 1 comes off: 5 at 10 percent would round down to nothing, but gives 4.
  return price - std::max(int32_t(int64_t(price) * percent / 100), 1);
}

// The list may come when another thing is open, or nothing any more.
void SelectedTypeMoneyBuy::setVoucher(int16_t idItem, std::vector<Voucher> vouchers) {
  if (!isCurrent() || idItem != offer_.idItem) return;
  vouchers_ = std::move(vouchers);
  voucherContent->destroyChildren();
  voucher->setActive(!vouchers_.empty());
  for (const Voucher& each : vouchers_) {
    Object* const cell = instantiate(newUI("/ItemVoucher"), voucherContent.get());
    if (!cell) break;
    cell->name = "Voucher_" + std::to_string(each.ID);
    cell->find("Number")->need<Label>().setText("-" + std::to_string(each.percent) + "%");
    // The ID is captured by value, for the picture may be asked for after this loop has ended. An
    // item that isn't in the table gives null.
    cell->find("ImgVoucher")->need<LatePicture>().SetImage([id = each.ID] {
      const auto item = GameData::gI().items->getItemInventoryInfo(id);
      return item ? IconTables::getTextureIconHouse(item->IDIcon) : nullptr;
    });
    cell->need<Button>().setOnClick([this, each] { choose(each); });
  }
  choose({});
}

// Cell i belongs to vouchers_[i], so the cells must stay in the order of the list. An ID that
// isn't in it, such as kNoVoucher, leaves them unmarked.
void SelectedTypeMoneyBuy::choose(const Voucher& voucher) {
  chosen_ = voucher;
  for (size_t i = 0; i < vouchers_.size(); ++i)
    voucherContent->child(i).need<Picture>().setStyle(vouchers_[i].ID == chosen_.ID ? "cell.selected"
                                                                                    : "cell");
  PaintListPrice();
}

static const Showcase showcase("SelectedTypeMoneyBuy", [] {
  constexpr int16_t kJacket = 421, kTenPercentOff = 9, kQuarterOff = 10;
  const SelectedTypeMoneyBuy::Offer offer{
      "Campus Jacket",
      pictureOfPart(kJacket),
      Money::Coins,
      {{Rent::Week, 500, 800}, {Rent::Month, 1'300, 0}, {Rent::ForEver, 1'250'000, 2'000'000}},
      true,
      kJacket};
  SelectedTypeMoneyBuy::gI().start(offer, [](Rent, int16_t) {});
  // This must follow start(), since a list for an item that isn't on offer is dropped. With a
  // quarter off, the month costs 1300 - 325 = 975.
  SelectedTypeMoneyBuy::gI().setVoucher(kJacket, {{kTenPercentOff, 10}, {kQuarterOff, 25}});
});
