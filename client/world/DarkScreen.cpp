/*
 * Paints all children in one common colour that moves a little each frame while the show time
 * lasts, and afterwards leads each child back to the two colours noted for it in started. approach
 * does the moving for a single colour and for the cycle; it and returnToRest count time in the
 * same curTimeChangeColor_.
 */
#include "client/world/DarkScreen.h"

#include <array>

#include "client/world/Show.h"
#include "engine/core/Loop.h"
#include "engine/templates/Reader.h"

using namespace engine;

static const Registered<DarkScreen> registered(
    "DarkScreen", {field("colorST", &DarkScreen::colorST), field("colorST2", &DarkScreen::colorST2),
                   field("colorST3", &DarkScreen::colorST3), field("colorDefault", &DarkScreen::colorDefault),
                   field("timeChangeColor", &DarkScreen::TimeChangeColor)});

// After 14 frames about half the way is done (0.95^14 is 0.49), so the pace follows the frame
// rate.
static constexpr float kShare = 0.05f;  // of the way to another colour, each frame
static constexpr const char* kTint = "_TintColor";

void DarkScreen::started() {
  for (auto& each : object().children()) {
    auto* renderer = each->get<Renderer>();
    if (Material* material = renderer ? renderer->material() : nullptr)
      child_.push_back({renderer, material->color(), material->color(kTint)});
  }
  curColor_ = colorDefault;
}

void DarkScreen::frame() {
  if (colorDefault == colorST) return;
  if (!Show::now().isShowTime) return returnToRest();
  isChangeColor_ = true;
  if (TimeChangeColor > 0)
    cycle();
  else if (curColor_ != colorST)
    approach(colorST, 1);
}

void DarkScreen::cycle() {
  const std::array colors{colorDefault, colorST, colorST2, colorST3};
  // The round begins at colorDefault, which curColor_ already is, so the first frame just moves
  // the index on to colorST.
  if (!approach(colors[size_t(curPaintColor_)], TimeChangeColor)) return;
  curPaintColor_ = (curPaintColor_ + 1) % int(colors.size());
  // A white colorST2 gives the order 0, 1, 0, and colorST3 isn't reached either; a white colorST3
  // gives 0, 1, 2, 0. colorST itself is never skipped.
  if (curPaintColor_ > 1 && colors[size_t(curPaintColor_)] == Color(1)) curPaintColor_ = 0;
}

// True once it is reached, or its time has run out.
bool DarkScreen::approach(Color color, float within) {
  curTimeChangeColor_ += loop().frameSeconds();
  // The mix nears the colour by ever smaller steps; the time limit makes it exact.
  const bool isReached = curColor_ == color || curTimeChangeColor_ >= within;
  curColor_ = isReached ? color : glm::mix(curColor_, color, kShare);
  paint(curColor_);
  if (isReached) curTimeChangeColor_ = 0;
  return isReached;
}

void DarkScreen::paint(Color color) {
  for (auto& child : child_) {
    Material* material = child.renderer ? child.renderer->material() : nullptr;
    if (!material) continue;
    material->set(kTint, color);
    material->set("_Color", color);
  }
}

void DarkScreen::returnToRest() {
  // Set by a show, so the way back runs once after it and the materials are then left alone.
  if (!isChangeColor_) return;
  curColor_ = colorDefault;
  curTimeChangeColor_ += loop().frameSeconds();
  const bool isOver = curTimeChangeColor_ >= 1;
  for (auto& child : child_) {
    Material* material = child.renderer ? child.renderer->material() : nullptr;
    if (!material) continue;
    const float share = isOver ? 1 : kShare;
    material->set(kTint, glm::mix(material->color(kTint), child.tint, share));
    material->set("_Color", glm::mix(material->color(), child.main, share));
  }
  if (!isOver) return;
  isChangeColor_ = false;
  curTimeChangeColor_ = 0;
}
