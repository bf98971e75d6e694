/*
 * Lays out a fan of buttons around an object and runs the action of the one that is clicked. start
 * stores actions and target before it shows the popup, because InitUI builds the buttons from
 * actions_ and update closes the popup as soon as the target is gone.
 */
#include "client/home/EditGoodsPopup.h"

#include <cmath>

#include "client/net/TouchCheck.h"
#include "client/shell/Canvas.h"
#include "client/ui/parts/OverObject.h"
#include "client/ui/templates.h"
#include "engine/resources/Pictures.h"
#include "engine/ui/Button.h"
#include "engine/ui/Picture.h"

using namespace engine;

static const Window<EditGoodsPopup> window("/Popups/FanEditMode", {part("Fan", &EditGoodsPopup::Fan)});

void EditGoodsPopup::SetNewUI() {
  if (!build(window)) return;
  objPopup->name = "EditGoodsPopup";
  place_ = Fan->add<OverObject>();
}

void EditGoodsPopup::start(Object& around, std::vector<HouseAction> actions, float raise) {
  Canvas::gI().isPointerClick = false;
  actions_ = std::move(actions);
  if (!objPopup) SetNewUI();
  if (!objPopup) return;
  place_->target = around;
  place_->raise = raise;
  show();
}

void EditGoodsPopup::InitUI() {
  constexpr float kAround = 260, kFirst = 280, kApart = 36;  // degrees
  constexpr float kButton = 62;
  Fan->destroyChildren();
  place_->reach = {Vec2(-kButton), Vec2(kButton)};
  for (size_t i = 0; i < actions_.size(); ++i) {
    Object* const made = instantiate(newUI("/BtnActionFan"), Fan.get());
    if (!made) return;
    // Button 0 stands at 280 degrees, about (45, 256); button 1 at 244 degrees, about (-114, 234).
    const float angle = glm::radians(kFirst - kApart * float(i));
    made->name = "Action: " + std::to_string(i);
    const Vec2 place{kAround * std::cos(angle), -kAround * std::sin(angle)};
    made->rect()->setAnchored(place);
    // The reach grows to hold the full square of each button, not just its centre.
    place_->reach = {glm::min(place_->reach.min, place - kButton),
                     glm::max(place_->reach.max, place + kButton)};
    made->find("RawImage")->need<Picture>().setSprite(loadSprite(actions_[i].img));
    made->need<Button>().setOnClick([this, i] { perform(i); });
  }
  place_->place();
}

void EditGoodsPopup::perform(size_t index) {
  // A copy, since the action may call start, which replaces actions_ while it runs. Closing comes
  // first, so that a popup opened by the action isn't closed by end.
  const HouseAction action = actions_.at(index);
  if (!action.staysOpen) end();
  const TouchCheck touch;
  action.perform();
}

void EditGoodsPopup::end() {
  if (objPopup) objPopup->setActive(false);
  if (isCurrent()) close();
}

void EditGoodsPopup::update() {
  if (!place_ || !place_->target) end();
}
