/*
 * Turns prices and balances into text, and puts them into labels with the sign and colour of their
 * money. Shops fill a StoreLook through cost(), and its text and money later go to showPrice().
 */
#include "client/shop/StoreLook.h"

#include "client/data/ResGame.h"
#include "client/shell/Canvas.h"
#include "client/texts/money.h"
#include "engine/ui/Label.h"
#include "engine/ui/Picture.h"

using namespace engine;

StoreLook& StoreLook::cost(Price price) {
  money = price.money;
  // Without a kind of money the amount is ignored, and the text says that it is free.
  text = money == Money::None ? MyTT::free : convertMoneyShop(price.amount);
  return *this;
}

std::string convertMoneyShop(int64_t money) {
  constexpr int32_t kInFull = 999'999;
  return ResGame::convertMoneyToString(money, kInFull);
}

// A sentence or a fortune gets smaller letters, so that it stays in its cell.
static void fit(Label& label, float width) {
  // Shrinking is switched off before measuring, since the label may still be fitted to an earlier,
  // longer text.
  label.setShrink(false);
  label.setTextSize(label.textSize());
  const bool isTooWide = label.preferredWidth() > width;
  label.setFollow(isTooWide ? Label::Follow::No : Label::Follow::Both);
  label.setShrink(isTooWide);
  if (isTooWide) label.rect().setWidth(width);
}

void showPrice(Object& price, const std::string& text, Money money) {
  const ResGame& shared = ResGame::gI();
  const bool isCoins = money == Money::Coins;
  Label& label = price.find("Text")->need<Label>();
  label.setText(text);
  label.setColor(isCoins                ? ResGame::COINS_COLOR
                 : money == Money::Gems ? ResGame::GEM_COLOR
                                        : ResGame::QUANTITY_COLOR);
  Object& sign = *price.find("RawImage");
  sign.setActive(money != Money::None);
  if (sign.activeSelf()) sign.need<Picture>().setTexture(isCoins ? shared.texCoin : shared.texGem);
  constexpr float kRoundEnds = 24;
  // The sign takes its width and a fifth more: one of 20 leaves 96 of 120 for the text. Without a
  // sign, 24 stay free for the round ends.
  const float signAndSpace = sign.activeSelf() ? sign.rect()->width() * 1.2f : kRoundEnds;
  fit(label, price.rect()->width() - signAndSpace);
  price.setActive(!text.empty());
}

void showBalances(Object& bar) {
  const Purse& purse = Canvas::gI().purse;
  // `most` is the same limit as kInFull above, and it is higher for coins than for gems.
  const auto show = [&](const char* path, int32_t amount, int32_t most) {
    bar.find(path)->need<Label>().setText(ResGame::convertMoneyToString(amount, most));
  };
  show("Coin/Text", purse.money1, ResGame::BILLION);
  show("Gem/Text", purse.money2, ResGame::MILLION);
  show("GemLock/Text", purse.money3, ResGame::MILLION);
}
