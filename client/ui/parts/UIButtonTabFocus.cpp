/*
 * Animates a button under the finger and gives it the look of an open or closed tab. created and
 * started keep its normal picture, pivot, scale and place, from which zoom computes and to which
 * rest returns. A press shrinks it, a release enlarges it, and frame ends that after a moment.
 */
#include "client/ui/parts/UIButtonTabFocus.h"

#include "client/base/mSystem.h"
#include "engine/templates/Reader.h"
#include "engine/ui/Label.h"

using namespace engine;

static const Registered<UIButtonTabFocus> registered("UIButtonTabFocus",
                                                     {field("textUnfocus", &UIButtonTabFocus::TextUnfocus),
                                                      field("textFocus", &UIButtonTabFocus::TextFocus),
                                                      field("imgFocus", &UIButtonTabFocus::ImgFocus),
                                                      field("isStatic", &UIButtonTabFocus::isStatic)},
                                                     {"Rect"});

static Label* captionOf(const Object& button) {
  Object* text = button.find("Text");
  return text ? text->get<Label>() : nullptr;
}

void UIButtonTabFocus::created() {
  if (auto* picture = object().get<Picture>()) ImgBase_ = picture->sprite();
}

void UIButtonTabFocus::started() {
  pivotBase_ = rect().pivot();
  baseScale_ = object().localScale();
  basePos_ = rect().anchored();
}

void UIButtonTabFocus::SetFocus(bool isFocus) {
  auto* picture = object().get<Picture>();
  const Sprite& sprite = isFocus ? ImgFocus : ImgBase_;
  // If there is no sprite for this state, the picture stays as it is and only the text changes
  // colour.
  if (picture && sprite) picture->setSprite(sprite);
  colorText(isFocus ? TextFocus : TextUnfocus);
}

void UIButtonTabFocus::colorText(Color color) {
  if (Label* text = captionOf(object())) text->setColor(color);
}

// --- Pressed and let go

void UIButtonTabFocus::zoom(float factor) {
  // Moving the pivot to the middle would shift the button, so its position moves by the same way:
  // with pivot (0, 0), size 100 by 40 and scale 1 that is (50, 20). It is reckoned from the kept
  // values, so repeated zooms do not add up.
  const Vec2 shift = (Vec2(0.5f) - pivotBase_) * rect().size() * Vec2(baseScale_);
  rect().setPivot(Vec2(0.5f));
  rect().setAnchored(basePos_ + shift);
  object().setLocalScale(baseScale_ * factor);
}

void UIButtonTabFocus::rest() {
  isHover_ = false;
  rect().setPivot(pivotBase_);
  rect().setAnchored(basePos_);
  object().setLocalScale(baseScale_);
}

void UIButtonTabFocus::pointerDown(const Pointer&) {
  // A button that moves with its window takes its resting place anew at each press. During the
  // jump its position still includes zoom's shift and must not be kept.
  if (!isHover_ && !isStatic) basePos_ = rect().anchored();
  zoom(0.9f);
  // The colour has to be read before the next line changes it; pointerUp puts it back.
  if (Label* text = captionOf(object())) txtColorTemp_ = text->color();
  colorText(TextFocus);
}

void UIButtonTabFocus::pointerUp(const Pointer& pointer) {
  isHover_ = true;
  timeHover_ = mSystem::currentTimeMillis();
  isInside_ = rect().contains(pointer.position);
  zoom(1.2f);
  colorText(txtColorTemp_);
}

void UIButtonTabFocus::frame() {
  constexpr int64_t kShown = 71;  // milliseconds
  if (!isHover_ || mSystem::currentTimeMillis() - timeHover_ < kShown) return;
  rest();
  // Let go outside, the button gets the look of a tab that is not open.
  if (!isInside_) SetFocus(false);
}

void UIButtonTabFocus::becameDisabled() {
  // While disabled it may get no more frames to end the jump, so it goes back at once.
  if (isHover_) rest();
}
