/*
 * Fills a label with an amount or a text, then lets it climb until it destroys its own object.
 * setInfo and setText write the content first and then call begin, which picks the start and the
 * height desPos_ that frame climbs to. The object must already hang below its parent by then,
 * since begin looks among the siblings for other labels to keep clear of.
 */
#include "client/characters/UIAddMoney.h"

#include <algorithm>
#include <cmath>

#include "client/base/amounts.h"
#include "client/data/ResGame.h"
#include "engine/templates/Reader.h"
#include "engine/ui/Label.h"
#include "engine/ui/Picture.h"
#include "engine/ui/Rect.h"
#include "engine/ui/spaces.h"

using namespace engine;

static const Registered<UIAddMoney> registered("UIAddMoney", {field("text", &UIAddMoney::txtMoney),
                                                              field("icon", &UIAddMoney::rimgMoney)});

void UIAddMoney::setInfo(int32_t addMoney, int8_t typeMoney, Vec2 pixel) {
  constexpr float kExperience = 2.2f;
  const ResGame& res = ResGame::gI();
  txtMoney->setText((addMoney > 0 ? "+" : "") + amountInFull(addMoney));
  const bool isGems = typeMoney == Gems || typeMoney == LockedGems;
  if (typeMoney >= Coins && typeMoney <= Experience) {
    txtMoney->setColor(isGems ? ResGame::GEM_COLOR : ResGame::COINS_COLOR);
    rimgMoney->setTexture(isGems ? res.texGem : typeMoney == Coins ? res.texCoin : res.texExp);
  }
  // arrange measures the text and the sprite, so both have to be set before it.
  arrange(typeMoney == Experience ? kExperience : 1);
  begin(pixel);
}

void UIAddMoney::setText(const std::string& text, Vec2 pixel) {
  constexpr float kFarther = 90;  // there is more to read
  txtMoney->setText(text);
  rimgMoney->object().setActive(false);
  begin(pixel);
  // begin assigns desPos_, so the extra way is added after it: 100 + 90 = 190 in all.
  desPos_ += kFarther;
}

// What comes together sets out in lines, one below the other.
void UIAddMoney::begin(Vec2 pixel) {
  constexpr float kRise = 100, kLine = 46, kBeside = 60;
  Vec2 from = canvasFromScreen(pixel);
  for (const auto& other : object().parent()->children()) {
    if (other.get() == &object() || !other->get<UIAddMoney>()) continue;
    const Vec2 there = other->rect()->anchored();
    // With another label at y 320, a start at 300 moves to 320 - 46 = 274; the lowest neighbour
    // decides.
    if (std::abs(there.x - from.x) < kBeside) from.y = std::min(from.y, there.y - kLine);
  }
  object().rect()->setAnchored(from);
  desPos_ = object().rect()->anchored().y + kRise;
}

void UIAddMoney::arrange(float scale) {
  constexpr float kGap = 5;
  // A text 80 wide and a picture 30 wide give -20 for the text and 20 + 15 + 5 = 40 for the
  // picture.
  const float quarter = txtMoney->preferredWidth() / 4;
  const Vec2 size = rimgMoney->sprite().size * scale;
  txtMoney->rect().setAnchoredX(-quarter);
  rimgMoney->rect().setSize(size);
  rimgMoney->rect().setAnchoredX(quarter + size.x / 2 + kGap);
}

void UIAddMoney::frame() {
  constexpr float kSpeed = 1.2f, kThere = 0.5f;
  Rect& rect = *object().rect();
  rect.setAnchoredY(std::min(rect.anchored().y + kSpeed, desPos_));
  // At 1.2 a frame, a way of 100 ends in the 83rd frame, with 0.4 left.
  if (desPos_ - rect.anchored().y < kThere) object().destroy();
}
