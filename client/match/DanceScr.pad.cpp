// The keys for the thumbs. The player may put them where he likes.
#include "client/match/DanceScr.h"

#include <cmath>

#include "client/match/arrowAt.h"
#include "engine/files/Preferences.h"
#include "engine/resources/Pictures.h"
#include "engine/ui/Picture.h"
#include "engine/ui/spaces.h"

using namespace engine;

// Puts the thumb controls in place, turns touches on them into CommandAction and lets the player
// move and scale them. Init4K restores places and scale from the preferences, bindPad connects the
// touches, and BtnChangeBtn_Click starts and ends the moving, saving everything at its end.
// isChangeButton_ is shared by these: while it is set, a drag moves a control and SetTouch4K
// ignores the touch.
static constexpr int kPadFinger = 99;

// Degrees from the right, against the clock.
static float GetAngles(Vec2 way) {
  // atan2 gives -180 to 180, and the negative half is turned to run on up to 360. Straight down,
  // (0, -1), gives -90 and so 270.
  const float angle = glm::degrees(std::atan2(way.y, way.x));
  return angle < 0 ? angle + 360 : angle;
}

namespace {

struct Kept {  // where a control stands
  const char *x, *y;
  Vec2 otherwise;
};
constexpr Kept kMove{"xButton", "yButton", {-580, -130}}, kEnter{"xButtonEnter", "yButtonEnter", {600, -150}},
    kReset{"xButtonReset", "yButtonReset", {825, 0}};
constexpr const char* kScale = "valScaleButton";

void restore(Object& control, const Kept& place, float scale) {
  const Preferences& kept = preferences();
  control.setLocalPosition(
      {kept.getFloat(place.x, place.otherwise.x), kept.getFloat(place.y, place.otherwise.y), 0});
  control.setLocalScale({scale, scale, 1});
}

void keep(const Object& control, const Kept& place) {
  preferences().setFloat(place.x, control.localPosition().x);
  preferences().setFloat(place.y, control.localPosition().y);
}

}  // namespace

void DanceScr::bindPad() {
  using Kind = PointerEvents::Kind;
  // What is touched and what moves can differ: objDoc takes the touches, but rtMove is dragged.
  // The handler outlives this call and so holds its own Ref.
  const auto movable = [this](Object& touched, Object& moved, auto press) {
    auto& events = touched.add<PointerEvents>();
    events.on(Kind::Down, press);
    events.on(Kind::Drag, [this, moved = Ref(moved)](const Pointer& pointer) {
      if (isChangeButton_) moved->setPosition({pointer.position.x, pointer.position.y, 0});
    });
  };
  Object &enter = btnEnter.button->object(), &reset = btnReset.button->object();
  movable(objDoc->object(), *rtMove, [this](const Pointer& pointer) { SetTouch4K(pointer.position); });
  movable(enter, enter, [this](auto&) { CommandAction(Dance::ENTER, 0, 0, kPadFinger); });
  movable(reset, reset, [this](auto&) { CommandAction(Dance::RESET, 0, 0, kPadFinger); });
}

// A narrow window has smaller ones.
void DanceScr::fitToWidth() {
  constexpr float kWide = 1920;
  // Compares in units of the layout, not in pixels. A width of 1440 units gives 0.75, while 2400
  // would give 1.25 and is held at 1.
  const float scale = std::min(screenSize().x / pixelsPerUnit() / kWide, 1.f);
  if (go4K->localScale().x == scale) return;
  go4K->setLocalScale(scale);
  Content->parent()->setLocalScale(scale);
  btnChat.button->object().parent()->setLocalScale(scale);
}

void DanceScr::Init4K() {
  // An active pad has its places already; restoring them again would undo a move that is not saved
  // yet.
  if (go4K->activeSelf()) return;
  const float scale = preferences().getFloat(kScale, 1);
  restore(*rtMove, kMove, scale);
  restore(btnEnter.button->object(), kEnter, scale);
  restore(btnReset.button->object(), kReset, scale);
  go4K->setActive(true);
}

void DanceScr::SetTouch4K(Vec2 pixel) {
  if (isChangeButton_) return;
  // The angle runs from the middle of the pad to the finger: 100 right and 100 up gives 45
  // degrees.
  const int arrow = arrowAt(GetAngles(pixel - Vec2(rtMove->position())));
  SetTexturePadMove(arrow, true);
  CommandAction(arrow, 0, 0, kPadFinger);
}

void DanceScr::SetTexturePadMove(int arrow, bool isPressed) {
  const Ref<Picture> arrows[] = {btnUp, btnDown, btnLeft, btnRight};
  // Arrows count from 1 and the array from 0, so 1 is btnUp and 4 is btnRight. Any other number
  // changes no picture.
  if (arrow >= 1 && arrow <= 4)
    arrows[arrow - 1]->setSprite(loadSprite(isPressed ? "NewUI/VX2/image/Dance/PadMove_Arrow_01"
                                                      : "NewUI/VX2/image/Dance/PadMove_Arrow_00"));
  keyTouch_ = isPressed ? arrow : 0;
}

// --- Moving them about

void DanceScr::BtnChangeBtn_Click() {
  if (match->isBubbles()) return;
  isChangeButton_ = !isChangeButton_;
  goPanelChangeBtn->setActive(isChangeButton_);
  isChangeButton_ ? btnChangeBtn.SetColor(0, 255, 255) : btnChangeBtn.SetColor(255, 255, 255);
  if (isChangeButton_) return;
  // Reached only when moving ends. One scale is kept for all three controls, read from rtMove,
  // because ChangeScale sets them alike.
  keep(*rtMove, kMove);
  keep(btnEnter.button->object(), kEnter);
  preferences().setFloat(kScale, rtMove->localScale().x);
  keep(btnReset.button->object(), kReset);
}

void DanceScr::ChangeScale(float dScale) {
  constexpr float kLeast = 0.5f, kMost = 1.8f;
  const float scale = rtMove->localScale().x + dScale;
  // A step past the limits is refused whole and not cut to fit: 1.75 with 0.1 more would be 1.85,
  // so it stays at 1.75.
  if (scale > kMost || scale < kLeast) return;
  for (Object* each : {rtMove.get(), &btnEnter.button->object(), &btnReset.button->object()})
    each->setLocalScale({scale, scale, 1});
}
