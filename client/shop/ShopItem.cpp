/*
 * Draws one cell of a store's grid and passes its clicks on to the store with the number of its
 * row. SetInfo() must come first: it keeps the look, the store and the row that the other methods
 * use. Expand() then sets the height and the buy button, while frame() goes on asking for pictures
 * until they have come. The same code serves several templates; optional parts, above all
 * btnSuDung, decide which of the details are shown.
 */
#include "client/shop/ShopItem.h"

#include <algorithm>

#include "client/data/SetTextureUI.h"
#include "client/shop/StoreScreen.h"
#include "engine/resources/Pictures.h"
#include "engine/templates/Reader.h"
#include "engine/ui/Label.h"
#include "engine/ui/Picture.h"

using namespace engine;

static const Registered<ShopItem> registered("ShopItem",
                                             {operation("Click", &ShopItem::Click),
                                              operation("BtnMua_Click", &ShopItem::BtnMua_Click),
                                              operation("BtnInfo_Click", &ShopItem::BtnInfo_Click)},
                                             {"Rect"});
static const Binding<ShopItem> parts(
    {part("Unfocus", &ShopItem::unfocus), part("Focus", &ShopItem::focus), part("Icon", &ShopItem::icon),
     part("Price", &ShopItem::objPrice), optionalPart("PriceSale", &ShopItem::objPriceSale),
     optionalPart("PriceSale/Text", &ShopItem::txtPriceSale), part("Status", &ShopItem::rimgStatus),
     part("Lock", &ShopItem::objLock), part("BtnInfo", &ShopItem::btnInfo), part("BtnMua", &ShopItem::btnMua),
     part("BtnMua/Text", &ShopItem::txtBtnMua), optionalPart("Lock/Pill/Level", &ShopItem::txtLevel),
     optionalPart("NumItem", &ShopItem::txtNumItem), optionalPart("BtnSuDung", &ShopItem::btnSuDung),
     optionalPart("BtnSuDung/Text", &ShopItem::txtBtnSuDung), optionalPart("Toggle", &ShopItem::objToggle),
     optionalPart("Rocks", &ShopItem::objRocks)});

void ShopItem::created() {
  parts.bind(*this, object());
  // Must be read before SetInfo() moves the icon, or the template's own height would be lost.
  aboveFoot_ = icon->rect().anchored().y;
}

// Labels count from 1: 2 takes kNames[1], "Hot". Anything outside 1 to 3 hides the picture.
static void showLabel(Picture& status, int8_t label) {
  static constexpr const char* kNames[]{"New", "Hot", "Sale"};
  const bool isShown = label >= 1 && label <= 3;
  status.object().setActive(isShown);
  if (isShown)
    status.setSprite(
        loadSprite("NewUI/VX2/image/Mission - Chat/Label_" + std::string(kNames[size_t(label - 1)])));
}

void ShopItem::SetInfo(StoreLook look, StoreScreen& store, int row) {
  look_ = std::move(look);
  store_ = &store;
  row_ = row;
  hasPicture_ = false;
  // The rocks need their objects before frame() runs, which reaches them by the same index as
  // look_.rocks.
  if (objRocks) showRocks();
  frame();
  showPrice(*objPrice, look_.text, look_.money);
  if (objPriceSale) {
    objPriceSale->setActive(!look_.old.empty());
    txtPriceSale->setText("<s color=#FF0000>" + look_.old + "</s>");
  }
  // The foot is the use button where the template has one, otherwise the price. Without a foot the
  // picture goes to the middle, at -260 / 2 = -130; with a level to show it stands 26 lower than
  // usual.
  const bool hasFoot = btnSuDung ? !look_.use.empty() : !look_.text.empty();
  constexpr float kBetweenCorners = 0.8f, kSmall = 0.7f, kLower = 26;
  const bool hasLevel = txtLevel && look_.isLocked && !look_.level.empty();
  icon->rect().setAnchoredY(hasFoot ? aboveFoot_ - (hasLevel ? kLower : 0) : -kHigh / 2);
  const bool hasCorners = look_.hasDetails || look_.inUse != StoreLook::InUse::Unmarked;
  // The picture shrinks to leave room: to 0.7 for a level or an old price, to 0.8 if only the
  // corners are taken.
  icon->object().setLocalScale(hasLevel || !look_.old.empty() ? kSmall : hasCorners ? kBetweenCorners : 1);
  showLabel(*rimgStatus, look_.label);
  objLock->setActive(look_.isLocked);
  icon->setColor(look_.isLocked ? Color(0.84f, 0.82f, 0.9f, 0.7f) : Color(1));
  if (txtLevel) {
    txtLevel->setText("Lv " + look_.level);
    txtLevel->object().parent()->setActive(!look_.level.empty());
  }
  btnInfo->setActive(look_.hasDetails);
  txtBtnMua->setText(look_.buy);
  if (txtNumItem) txtNumItem->setText(look_.count);
  btnSuDung ? showUse() : showFoot();
}

// It is there for the price.
void ShopItem::showFoot() {
  // Sprites 0 and 1 are the backs with a foot, unchosen and chosen; 2 and 3 are the same without
  // one.
  const bool hasFoot = !look_.text.empty();
  const std::string path = "NewUI/VX2/image/Popup - Store/Item_BG_";
  unfocus->need<Picture>().setSprite(loadSprite(path + (hasFoot ? "0" : "2")));
  focus->need<Picture>().setSprite(loadSprite(path + (hasFoot ? "1" : "3")));
}

// Leaves one empty picture for each rock, after removing those of the look before; frame() fills
// them.
void ShopItem::showRocks() {
  while (!objRocks->children().empty()) objRocks->children().back()->destroy();
  for (size_t i = 0; i < look_.rocks.size(); ++i) {
    Object& rock = Object::make("Rock_" + std::to_string(i), objRocks.get());
    rock.add<Rect>();
    rock.add<Picture>();
  }
}

void ShopItem::showUse() {
  btnSuDung->setActive(!look_.use.empty());
  txtBtnSuDung->setText(look_.use);
  objToggle->object().setActive(look_.inUse != StoreLook::InUse::Unmarked);
  // The comparison becomes 0 or 1 and so picks the sprite.
  objToggle->setSprite(loadSprite("NewUI/VX2/image/Popup - Store/Item_Check_" +
                                  std::to_string(look_.inUse == StoreLook::InUse::Yes)));
}

// A row with nothing to buy keeps its height of 260 but still gets the focus; with a button it
// grows to 340. A selected row keeps the focus when it isn't expanded.
bool ShopItem::Expand(bool isExpanded) {
  const bool hasButton = isExpanded && !look_.buy.empty();
  object().rect()->setHeight(hasButton ? kHigh + kLonger : kHigh);
  unfocus->setActive(!isExpanded && !look_.isSelected);
  focus->setActive(!unfocus->activeSelf());
  btnMua->setActive(hasButton);
  if (isExpanded) object().setLast();  // over the row below
  return hasButton;
}

// Larger ones are made to fit.
void ShopItem::frame() {
  icon->object().setActive(bool(look_.picture));
  // Once everything has come this returns early, so that a finished cell costs next to nothing per
  // frame.
  if (hasPicture_ || !look_.picture) return;
  constexpr float kMost = 170, kScale = 1.5f;
  hasPicture_ = SetTextureUI(*icon, look_.picture(), kScale);
  const Vec2 size = icon->rect().size();
  // The longer side is held to 170 and the shape kept: 340 by 200 becomes 170 by 100. Smaller
  // pictures aren't enlarged, and the 1 in the maximum prevents a division by zero.
  icon->rect().setSize(size * std::min(1.f, kMost / std::max({size.x, size.y, 1.f})));
  constexpr Vec2 kRock{44, 44};
  for (size_t i = 0; objRocks && i < look_.rocks.size(); ++i) {
    auto& rock = objRocks->children()[i]->need<Picture>();
    // With &= each rock is asked for even if one before it is still missing, and a single missing
    // one makes the next frame try again.
    hasPicture_ &= SetTextureUI(rock, look_.rocks[i](), 1);
    rock.rect().setSize(kRock);
  }
}

void ShopItem::Click() { store_->Click(row_); }
void ShopItem::BtnMua_Click() { store_->buy(row_); }
void ShopItem::BtnInfo_Click() { store_->showDetails(row_); }
