#include "client/shop/SelectedTypeMoneyBuy.h"

#include <algorithm>

#include "client/base/MyTT.h"
#include "client/data/GameData.h"
#include "client/data/IconTables.h"
#include "client/data/PartTable.h"
#include "client/data/ResGame.h"
#include "client/data/SetTextureUI.h"
#include "client/shop/StoreLook.h"
#include "client/ui/Showcase.h"
#include "engine/text/letters.h"
#include "engine/ui/Label.h"
#include "engine/ui/Picture.h"

using namespace engine;

static Part<SelectedTypeMoneyBuy> row(const char* name, size_t index) {
  Part<SelectedTypeMoneyBuy> part;
  part.add<Object>(std::string("Bg/BgBot/") + name, true,
                   [index](SelectedTypeMoneyBuy& popup) -> Ref<Object>& { return popup.rows[index]; });
  return part;
}

static const Window<SelectedTypeMoneyBuy> window("/Popups/ItemTabPopup",
                                                 {part("Bg/NameItem", &SelectedTypeMoneyBuy::nameItem),
                                                  part("Bg/Item/Icon", &SelectedTypeMoneyBuy::icon),
                                                  row("Aweek", 0), row("Amonth", 1), row("Forever", 2)});

void SelectedTypeMoneyBuy::SetNewUI() { build(window); }

SelectedTypeMoneyBuy::Offer SelectedTypeMoneyBuy::offerOf(const ItemPart& part) {
  const auto picture = GameData::gI().icons->getIconPartInfo(part.ID);
  return {part.name, [picture] { return picture->image(); }, lowestPrice(part).money, rentPricesOf(part),
          part.typeInfo == ItemPart::SALE_OFF};
}

void SelectedTypeMoneyBuy::start(Offer offer, Buy buy) {
  if (offer.prices.empty()) return;
  offer_ = std::move(offer);
  buy_ = std::move(buy);
  show();
  if (!objPopup) return;
  nameItem->setText(oneLine(offer_.name));
  hasPicture_ = false;
  update();
  PaintListPrice();
}

void SelectedTypeMoneyBuy::update() {
  if (!hasPicture_) hasPicture_ = SetTextureUI(*icon, offer_.picture(), 1.5f);
}

void SelectedTypeMoneyBuy::PaintListPrice() {
  const std::string* const titles[]{&MyTT::tuan1, &MyTT::thang1, &MyTT::vinhvien};
  for (size_t i = 0; i < rows.size(); ++i) {
    const auto found = std::ranges::find(offer_.prices, Rent(int(Rent::Week) + int(i)), &RentPrice::rent);
    rows[i]->setActive(found != offer_.prices.end());
    if (!rows[i]->activeSelf()) continue;
    const RentPrice price = *found;
    MyButton button(rows[i]->find("Btn"));
    rows[i]->find("Btn/Title")->need<Label>().setText(*titles[i]);
    button.SetActionOnClick([this, price] {
      close();
      buy_(price);
    });
    showPrice(*rows[i]->find("Price"), ResGame::convertMoneyToString(price.price), offer_.money);
    Object& before = *rows[i]->find("PriceSale");
    before.setActive(offer_.isSale && price.before > 0);
    before.find("Text")->need<Label>().setText("<s color=#FF0000>" +
                                               ResGame::convertMoneyToString(price.before) + "</s>");
  }
}

static const Showcase showcase("SelectedTypeMoneyBuy", [] {
  const SelectedTypeMoneyBuy::Offer offer{
      "Campus Jacket",
      [] { return IconTables::getTextureIconHouse(1); },
      Money::Coins,
      {{Rent::Week, 500, 800}, {Rent::Month, 1'300, 0}, {Rent::ForEver, 1'250'000, 2'000'000}},
      true};
  SelectedTypeMoneyBuy::gI().start(offer, [](const RentPrice&) {});
});
