/*
 * Turns the wheel to a given slot, slowing evenly, and then shows the text and picture of the
 * prize. setDisRoulet() works out speed and braking, step() applies them until the wheel stands,
 * and stop() ends the turn. While isRotate is set, a new list waits in next_, so the pictures do
 * not change on a turning wheel.
 */
#include "client/luck/UIRotateRoulet.h"

#include <algorithm>

#include "client/data/MyImage.h"
#include "client/shell/Canvas.h"
#include "client/ui/popups/InfoItemPopup.h"
#include "engine/core/Clock.h"
#include "engine/core/Loop.h"
#include "engine/templates/Reader.h"
#include "engine/ui/Button.h"
#include "engine/ui/Picture.h"

using namespace engine;

static const Registered<UIRotateRoulet> registered("UIRotateRoulet", {});

// --- What there is to win

void UIRotateRoulet::started() {
  const Object& slots = *object().find("RewardRoulet");
  for (size_t i = 0; i < slots.children().size(); ++i)
    slots.child(i).need<Button>().setOnClick([this, i] {
      if (i < listItem_.size()) tell(listItem_[i].text(), int(i));
    });
}

void UIRotateRoulet::setItemRoulet(Prizes list) {
  next_ = std::move(list);
  if (!isRotate) takeNext();
}

void UIRotateRoulet::takeNext() {
  if (!next_) return;
  listItem_ = std::move(*next_);
  next_.reset();
  setIcon();
}

// Until all pictures are there.
void UIRotateRoulet::setIcon() {
  isLoadAllIcon_ = true;
  const Object& slots = *object().find("RewardRoulet");
  for (size_t i = 0; i < slots.children().size(); ++i) {
    const ImagePtr image = i < listItem_.size() ? listItem_[i].image() : nullptr;
    auto& picture = slots.child(i).need<Picture>();
    picture.setSprite(MyImage::createSprite(image));
    picture.setColor(Color(1, 1, 1, image ? 1 : 0));
    // One picture still missing makes frame() try again; slots beyond the list do not count.
    isLoadAllIcon_ &= image || i >= listItem_.size();
  }
}

void UIRotateRoulet::tell(const std::string& text, int slot) const {
  InfoItemPopup::Icon picture;
  // The prize is copied into the function, so it outlives a change of listItem_.
  if (size_t(slot) < listItem_.size()) picture = [prize = listItem_[size_t(slot)]] { return prize.image(); };
  InfoItemPopup::gI().startHouseInfo(text, picture);
}

void UIRotateRoulet::frame() {
  for (const auto& slot : object().find("RewardRoulet")->children()) slot->setEuler(Vec3(0));  // upright
  if (!isLoadAllIcon_) setIcon();
}

// --- Turning

void UIRotateRoulet::setDisRoulet(const std::string& info, int index) {
  constexpr int kLength = 5000, kFull = 360, kSlot = 30;
  infoRoulet_ = info;
  idReward_ = index;
  isRotate = true;
  const auto timeRotate = float(kLength / timeLapRotate);
  const auto a = float(gameClock().random(10, 20)), b = float(gameClock().random(-10, 10));
  const float way = float(index) * kSlot + a * kFull + b - object().euler().z;
  const float n = timeRotate * kStepSeconds * 6;  // steps
  // Step k moves by n - k times the braking, which adds up to n(n - 1)/2 of it, and that has to be
  // the way. Slot 3 with a = 12 and b = -4, from angle 0, gives 4406 degrees: twelve full turns
  // and 86, within the slot around 90.
  giatocRoulet_ = -2 * way / (n * (n - 1));
  v_ = Vec3(0, 0, -n * giatocRoulet_);
}

void UIRotateRoulet::stop() {
  isRotate = false;
  v_ = Vec3(0);
  takeNext();
}

// A message that shows by then is read first.
void UIRotateRoulet::step() {
  if (!isRotate) return;
  v_.z = std::max(v_.z + giatocRoulet_, 0.f);
  if (v_.z == 0 && (!Canvas::gI().currentPopup || InfoItemPopup::gI().isCurrent())) {
    InfoItemPopup::gI().close();
    // This comes before stop(), which may bring in the waiting list and with it another prize in
    // this slot.
    tell(infoRoulet_, idReward_);
    stop();
  }
  object().setEuler(object().euler() + v_);
}
