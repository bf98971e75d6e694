/*
 * Shows one thing that is about to be placed, with a ring of buttons around it. start() takes
 * ownership of the thing and puts it on a free spot if there is one; update() then keeps its
 * state, the view and the buttons in step with it, while updateKey() passes the finger to the
 * drag. The OK button leads to agree(), which calls the caller's `ok` only if the place holds.
 * end() clears everything away and may also be called when nothing is shown.
 */
#include "client/home/Preview.h"

#include <cmath>

#include "client/home/HouseScr.h"
#include "client/shell/Canvas.h"
#include "client/shell/Main.h"
#include "client/texts/home.h"
#include "client/ui/Window.h"
#include "client/ui/parts/OverObject.h"
#include "client/ui/popups/InfoPopup.h"
#include "engine/ui/Button.h"
#include "engine/ui/Rect.h"

using namespace engine;

static const Window<Preview> window("/Popups/EditModeHouseItem",
                                    {part("BtnOK", &Preview::btnOK), part("BtnRotate", &Preview::btnRotate),
                                     part("BtnCancel", &Preview::btnCancel),
                                     part("BtnSell", &Preview::btnSell)});

// The previous thing goes first, since both would share the drag and the buttons.
void Preview::start(std::unique_ptr<HouseItem> item, Buttons buttons) {
  end();
  item_ = std::move(item);
  does_ = std::move(buttons);
  if (const auto spot = HouseScr::gI().getPosPutItem(*item_)) item_->setPosition(spot->cell, spot->direction);
  build();
}

void Preview::end() {
  if (group_) group_->destroy();
  // The drag is let go even without a thing, which sets the camera type back.
  drag_.release();
  drag_.leave();
  if (!item_) return;
  item_->destroy();
  item_.reset();
}

// Around the thing, from its right upwards.
void Preview::build() {
  constexpr float kAround = 260, kButton = 62;
  group_ = window.make(*this, Main::gI().panelWorld.get());
  if (!group_) return;
  btnOK.SetActionOnClick([this] { agree(); });
  btnRotate.SetActionOnClick([this] { turn(); });
  btnCancel.SetActionOnClick([this] { does_.cancel(); });
  btnSell.SetActionOnClick([this] { does_.sell(); });
  btnSell.SetActive(does_.sell != nullptr);
  place_ = group_->add<OverObject>();
  // A covering has no direction to turn to. This has to come before the loop, which leaves out
  // inactive buttons.
  btnRotate.SetActive(item_->kind != Footprint::Covers);
  const bool canSell = does_.sell != nullptr;
  // Three buttons stand at 280, 244 and 208 degrees; with the one for selling, four stand at 271,
  // 230, 189 and 148.
  const float first = canSell ? 271 : 280, apart = canSell ? 41 : 36;  // degrees
  int index = 0;
  for (MyButton* each : {&btnOK, &btnRotate, &btnCancel, &btnSell}) {
    if (!each->button->object().activeSelf()) continue;
    const float angle = glm::radians(first - apart * float(index++));
    const Vec2 place{kAround * std::cos(angle), -kAround * std::sin(angle)};
    each->button->rect().setAnchored(place);
    // Grows to enclose each button, 62 to every side of its middle.
    place_->reach = {glm::min(place_->reach.min, place - kButton),
                     glm::max(place_->reach.max, place + kButton)};
  }
}

void Preview::update() {
  constexpr float kWall = 35;
  if (!item_) return;
  item_->update();
  // A new thing, or one whose state was set back, becomes placeable and is tried at its own cell.
  if (item_->curState() == HouseItem::NotSelected) {
    item_->setState(HouseItem::Placeable);
    if (item_->obj) item_->setTempPosition(item_->cell());  // a covering shows at once
  }
  if (!group_ || !item_->obj) return;
  drag_.follow(*item_);
  place_->target = item_->obj;
  place_->raise = item_->kind == Footprint::Hangs ? kWall : 0;
  group_->setActive(!Canvas::gI().currentPopup);
}

void Preview::updateKey() {
  const Canvas& canvas = Canvas::gI();
  if (!item_) return;
  // Press, move and release are handled in this order, so a press and its release within one frame
  // still pair up.
  if (canvas.isPointerDown) drag_.pressOnly(*item_);
  drag_.move(*item_);
  if (canvas.isPointerRelease) drag_.release();
}

void Preview::turn() {
  item_->rotate(item_->direction + 1);
  // Turned, it may no longer fit where it stood, so the state is judged anew.
  item_->checkStateCurrentPos();
}

void Preview::agree() {
  const bool isCovering = item_->kind == Footprint::Covers;
  item_->checkStateCurrentPos();  // something else may have come there
  // A covering needs a chosen room as well; a negative number means none. On refusal the preview
  // stays open with a hint.
  if (item_->curState() != HouseItem::Placeable || (isCovering && item_->curRoomSelect() < 0))
    return InfoPopup::gI().startOK(isCovering ? MyTT::DiChuyenDenPhongMuonSOnHoacLatGach
                                              : MyTT::koTheDatOViTriHienTai);
  item_->setState(HouseItem::NotSelected);  // it stays there
  does_.ok();
}
