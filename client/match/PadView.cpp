/*
 * Turns touches and keyboard keys into calls of the press callback, and shows which arrow was hit.
 * A touch on the disc becomes an angle and then an arrow; the keyboard's arrows join that path in
 * pressArrow, and the next step puts the picture back. In a second mode, switched by a button, the
 * same controls can be dragged and scaled. Leaving that mode writes places and scale to the
 * preferences, from which Init4K takes them when a hidden pad is shown.
 */
#include "client/match/PadView.h"

#include <cmath>

#include "client/match/arrowAt.h"
#include "engine/files/Preferences.h"
#include "engine/resources/Pictures.h"
#include "engine/templates/Binding.h"
#include "engine/ui/Button.h"
#include "engine/ui/Input.h"
#include "engine/ui/Picture.h"

using namespace engine;

static const Binding<PadView> parts(
    {"NewUI/Prefabs/VX2/Scrs/DanceScr"},
    {part("4K", &PadView::go4K), part("4K/Move", &PadView::rtMove), part("4K/Move/Doc", &PadView::objDoc),
     part("4K/Move/Doc/BtnUp", &PadView::btnUp), part("4K/Move/Doc/BtnDown", &PadView::btnDown),
     part("4K/Move/Doc/BtnLeft", &PadView::btnLeft), part("4K/Move/Doc/BtnRight", &PadView::btnRight),
     part("4K/BtnEnter", &PadView::btnEnter), part("4K/BtnReset", &PadView::btnReset),
     part("TopBtn/Right/BtnChangeBtn", &PadView::btnChangeBtn),
     part("TopBtn/PanelChangeBtn", &PadView::goPanelChangeBtn),
     part("TopBtn/PanelChangeBtn/BtnScaleUp", &PadView::btnScaleUp),
     part("TopBtn/PanelChangeBtn/BtnScaleDown", &PadView::btnScaleDown)});

// Degrees from the right, against the clock.
static float GetAngles(Vec2 way) {
  const float angle = glm::degrees(std::atan2(way.y, way.x));
  // atan2 gives -180 to 180, so the lower half is turned up: straight down is -90 and becomes 270.
  // A touch right on the centre gives 0, the same as one to the right.
  return angle < 0 ? angle + 360 : angle;
}

namespace {

// Two keys of the preferences, and the place that holds while nothing is stored under them.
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

// Dragging moves a control by setPosition, but the local position is stored, because restore puts
// it back with setLocalPosition.
void keep(const Object& control, const Kept& place) {
  preferences().setFloat(place.x, control.localPosition().x);
  preferences().setFloat(place.y, control.localPosition().y);
}

}  // namespace

PadView::PadView(Object& screen, std::function<void(int)> press) : press_(std::move(press)) {
  using Kind = PointerEvents::Kind;
  // Has to come first: the lines below already reach through objDoc, rtMove and the buttons, which
  // this fills.
  parts.bind(*this, screen);
  // The object touched and the one moved may differ: the disc takes the touch, but its parent
  // rtMove moves, so the arrows come along. The handlers stay for good and ask isChangeButton_ at
  // each drag. They hold `this`, so the view must stay where it was built.
  const auto movable = [this](Object& touched, Object& moved, auto pressed) {
    auto& events = touched.add<PointerEvents>();
    events.on(Kind::Down, pressed);
    events.on(Kind::Drag, [this, moved = Ref(moved)](const Pointer& pointer) {
      if (isChangeButton_) moved->setPosition({pointer.position.x, pointer.position.y, 0});
    });
  };
  Object &enter = btnEnter.button->object(), &reset = btnReset.button->object();
  movable(objDoc->object(), *rtMove, [this](const Pointer& pointer) { SetTouch4K(pointer.position); });
  movable(enter, enter, [this](auto&) { press_(Dance::ENTER); });
  movable(reset, reset, [this](auto&) { press_(Dance::RESET); });
  btnChangeBtn.SetActionOnClick([this] { BtnChangeBtn_Click(); });
  btnScaleUp.SetActionOnClick([this] { ChangeScale(0.1f); });
  btnScaleDown.SetActionOnClick([this] { ChangeScale(-0.1f); });
}

void PadView::show(bool isShown) { isShown ? Init4K() : go4K->setActive(false); }

void PadView::step() {
  if (keyTouch_ != 0) SetTexturePadMove(keyTouch_, false);
}

void PadView::Init4K() {
  // Showing a pad that is already shown must not load the stored places over a drag that has not
  // been kept yet.
  if (isShown()) return;
  const float scale = preferences().getFloat(kScale, 1);
  restore(*rtMove, kMove, scale);
  restore(btnEnter.button->object(), kEnter, scale);
  restore(btnReset.button->object(), kReset, scale);
  go4K->setActive(true);
}

// The angle is taken from the middle of rtMove, so it stays right wherever the player has put the
// pad.
void PadView::SetTouch4K(Vec2 pixel) { pressArrow(arrowAt(GetAngles(pixel - Vec2(rtMove->position())))); }

void PadView::pressArrow(int arrow) {
  // While the keys are moved about, a touch on the disc begins a drag and must not count as a
  // dance key.
  if (isChangeButton_) return;
  // keyTouch_ remembers a single arrow; without this step the one before would go on looking
  // pressed.
  step();  // two keys can come at once
  SetTexturePadMove(arrow, true);
  press_(arrow);
}

// Letters and Enter begin a line of chat.
void PadView::followKeys() {
  if (!isShown()) return;
  for (const auto& press : input().keyPresses()) {
    if (press.key == Key::Up) pressArrow(Dance::UP);
    if (press.key == Key::Down) pressArrow(Dance::DOWN);
    if (press.key == Key::Left) pressArrow(Dance::LEFT);
    if (press.key == Key::Right) pressArrow(Dance::RIGHT);
    if (press.key == Key::Space) press_(Dance::ENTER);
    if (press.key == Key::Backspace) press_(Dance::RESET);
  }
}

void PadView::SetTexturePadMove(int arrow, bool isPressed) {
  const Ref<Picture> arrows[] = {btnUp, btnDown, btnLeft, btnRight};
  // The order of the table ties the numbers to the pictures: arrow 2 is arrows[1], btnDown. Other
  // numbers leave the pictures alone.
  if (arrow >= 1 && arrow <= 4)
    arrows[arrow - 1]->setSprite(loadSprite(isPressed ? "NewUI/VX2/image/Dance/PadMove_Arrow_01"
                                                      : "NewUI/VX2/image/Dance/PadMove_Arrow_00"));
  // Going back to 0 here makes a further step() do nothing.
  keyTouch_ = isPressed ? arrow : 0;
}

// --- Moving them about

void PadView::BtnChangeBtn_Click() {
  isChangeButton_ = !isChangeButton_;
  goPanelChangeBtn->setActive(isChangeButton_);
  isChangeButton_ ? btnChangeBtn.SetColor(0, 255, 255) : btnChangeBtn.SetColor(255, 255, 255);
  // Beginning to move ends here; only the second click, which leaves the mode, stores anything.
  if (isChangeButton_) return;
  keep(*rtMove, kMove);
  keep(btnEnter.button->object(), kEnter);
  // One scale is enough for all three, since restore and ChangeScale give them the same one.
  preferences().setFloat(kScale, rtMove->localScale().x);
  keep(btnReset.button->object(), kReset);
}

void PadView::ChangeScale(float dScale) {
  constexpr float kLeast = 0.5f, kMost = 1.8f;
  const float scale = rtMove->localScale().x + dScale;
  // A step out of the range is refused whole, not cut to the limit: at 1.75 a further 0.1 would
  // give 1.85, so 1.75 stays.
  if (scale > kMost || scale < kLeast) return;
  for (Object* each : {rtMove.get(), &btnEnter.button->object(), &btnReset.button->object()})
    each->setLocalScale({scale, scale, 1});
}
