/*
 * Runs a prize wheel, from the press on its button to the popup that tells the prize. Holding the
 * button gathers force, letting go sends a request, and the answer enters through
 * showRotateGiftForPlayer, which plans the whole spin before the first frame moves. updateFunction
 * then plays that plan frame by frame and, one call after the stop, tells the prize. isRotateItem
 * and isUpdateAfterRotate mark these two phases, and new prizes wait until both are over. Auto
 * mode enters the same path by asking again after each prize until the wanted one comes.
 */
#include "client/luck/RotateItemScr.h"

#include <cmath>

#include "client/base/MyTT.h"
#include "client/base/Price.h"
#include "client/base/layers.h"
#include "client/data/MyImage.h"
#include "client/inventory/SelectRotateItem.h"
#include "client/luck/kinds.h"
#include "client/money/MoneyScr.h"
#include "client/net/GlobalService.h"
#include "client/shell/Canvas.h"
#include "client/shell/Main.h"
#include "client/shell/Moment.h"
#include "client/shell/endTap.h"
#include "client/texts/gifts.h"
#include "client/ui/Showcase.h"
#include "client/ui/Window.h"
#include "client/ui/parts/onSwitch.h"
#include "client/ui/popups/InfoItemPopup.h"
#include "client/ui/popups/InfoPopup.h"
#include "client/ui/popups/MsgPopup.h"
#include "engine/core/Clock.h"
#include "engine/core/Loop.h"
#include "engine/physics/Physics.h"
#include "engine/render/Camera.h"
#include "engine/render/Renderer.h"
#include "engine/resources/Pictures.h"
#include "engine/templates/Reader.h"
#include "engine/text/letters.h"
#include "engine/ui/Label.h"
#include "engine/ui/spaces.h"

using namespace engine;

static constexpr float kHeld = 0.75f, kRests = 1.3f;  // how far the button stands out
// By how much the speed falls each frame: normally, with X2 and with X3. A larger value means a
// faster start and fewer frames for the same way; one full turn at 0.01 takes about 268 frames.
static constexpr float kSlow = 0.01f, kX2 = 0.18f, kX3 = 0.3f;
static constexpr float kShown = 2, kNoPopup = -1;  // seconds that the prize of an auto turn shows

static const Window<RotateItemScr> window(
    "/Scrs/RotateItemScr",
    {part("BtnBack", &RotateItemScr::btnBack), part("BtnAuto", &RotateItemScr::btnAuto),
     part("BtnX2", &RotateItemScr::btnX2), part("BtnX3", &RotateItemScr::btnX3),
     part("Title/Text", &RotateItemScr::txtTitle), part("Price", &RotateItemScr::objPrice),
     part("Price/Text", &RotateItemScr::txtPrice)});
static const At restart(Moment::RestartScreens, [] {
  // singleIfMade keeps a restart from building the screen just to clear it.
  if (auto* const screen = singleIfMade<RotateItemScr>()) screen->clearData();
});

// The callback is how the end of a turn, for example through refuse, gets to stop the wheel and
// auto mode.
RotateItemScr::RotateItemScr() : turn_(*this, [this] { stop(); }) {
  IDscreen = 35;
  isOver = isPaintMoney = true;
  objScreen = window.make(*this, Main::gI().panelGeneral.get());
  btnBack.SetActionOnClick([this] { goBack(); });
  onSwitch(btnAuto, [this] { BtnAuto_Click(); });
  // Each button passes its own flag first and the other's second, so that one method can serve
  // both.
  onSwitch(btnX2, [this] { BtnX_Click(isX2, isX3); });
  onSwitch(btnX3, [this] { BtnX_Click(isX3, isX2); });
}

// --- The model. It hangs on the camera, and goes with this screen.

namespace {

// Removes the model as soon as neither the wheel nor the money screen is current. Going to
// MoneyScr therefore keeps it, while after other screens OnShow has to load it again.
struct AutoDesCirle : Behaviour {
  void frame() override {
    if (!RotateItemScr::gI().IsCurrent() && !MoneyScr::gI().IsCurrent()) object().destroy();
  }
};
const Registered<AutoDesCirle> registered("AutoDesCirle", {});

}  // namespace

void RotateItemScr::loadModel() {
  const auto& camera = Main::gI().camera;
  // Called each time the screen shows, so a model that is still there is kept as it is.
  if (mainObjCircle_ || !camera) return;
  mainObjCircle_ = instantiate(
      "hd/ResImg/Gift/MainCircleObj_L" + std::to_string(MyTT::gI().getTypePathLange()), &camera->object());
  if (!mainObjCircle_) return;
  rootRotate = mainObjCircle_->find("Circle12/RootRotate");
  button_ = mainObjCircle_->find("Circle12/Button");
  force_ = mainObjCircle_->find("ForceRotateGift");
  erase_ = force_->find("Erase");
  light_ = force_->find("EffLight");
  place();
  mainObjCircle_->setLocalRotation(Quat(1, 0, 0, 0));
  // Taken before charge first changes them. charge works from these two values and not from its
  // own last result, so the bar does not drift.
  wideErase_ = erase_->localScale().x;
  leftLight_ = light_->localPosition().x;
  for (size_t i = 0; i < itemRandom_.size(); ++i) {
    itemRandom_[i] = rootRotate->find("Object" + std::to_string(i));
    // Hidden slots are how SetIcon knows which ones still need a picture.
    itemRandom_[i]->setActive(false);
  }
  // Slot 0 serves as the model for all: keepUpright gives each prize this same rotation.
  upright_ = itemRandom_[0]->localRotation();
  keepUpright();
}

// Cancels the wheel's own rotation in each prize, so it has to run again after every change to
// rootRotate.
void RotateItemScr::keepUpright() {
  for (const auto& prize : itemRandom_)
    prize->setLocalRotation(glm::inverse(rootRotate->localRotation()) * upright_);
}

// At the right, however wide the window is by now.
void RotateItemScr::place() {
  constexpr float kAway = 10, kToTheLeft = 0.5f;
  const auto& camera = Main::gI().camera;
  if (!mainObjCircle_ || !camera) return;
  const Vec2 screen = screenSize();
  const Vec3 right = camera->toWorld({screen.x * 0.75f, screen.y * 0.5f, kAway});
  mainObjCircle_->setPosition(right - camera->object().right() * kToTheLeft);
  // Comes after the model has moved, because the price follows the button's place on the screen.
  // The division turns pixels into units of the interface.
  objPrice->rect()->setAnchored(Vec2(camera->toScreen(button_->position())) / pixelsPerUnit());
}

// Runs every frame, because a picture may still be loading: its slot stays hidden and is tried
// again. Slots beyond the end of a short list stay hidden too.
void RotateItemScr::SetIcon() {
  for (size_t i = 0; i < itemRandom_.size(); ++i) {
    const auto& slot = itemRandom_[i];
    if (!slot || slot->activeSelf() || i >= listIDitem_.size()) continue;
    const ImagePtr image = listIDitem_[i].image();
    if (!image) continue;
    slot->need<Renderer>().material()->set("_MainTex", image->texture);
    slot->setActive(true);
  }
}

// --- Coming and going

void RotateItemScr::open(Prizes list, const std::string& price) {
  if (!rememberLast()) return;
  // Set before clearData, which leaves offer_ alone, so that it is still there when OnShow takes
  // it.
  offer_ = {std::move(list), price};
  if (IsCurrent()) return takeOffer();
  clearData();
  MsgPopup::gI().end();
  showNoResetMirel();
}

// Also behind a screen that has covered it, and with which the model went.
void RotateItemScr::OnShow() {
  loadModel();
  objPrice->find("Spin")->need<Label>().setText(toUpper(MyTT::spin));
  txtTitle->setText(toUpper(MyTT::QuaySoMayMan));
  RecoverButtonSpin();
  takeOffer();
}

void RotateItemScr::takeOffer() {
  // While the wheel turns or has yet to tell its prize, the offer is kept; updateAfterRotate calls
  // again.
  if (!offer_ || isRotateItem || isUpdateAfterRotate) return;
  listIDitem_ = std::move(offer_->prizes);
  txtPrice->setText(offer_->price);
  offer_.reset();
  for (const auto& slot : itemRandom_)
    if (slot) slot->setActive(false);  // until it has its picture
  // Also ends auto mode, so the wheel does not go on by itself with prizes and a price that the
  // player has not seen.
  RecoverButtonSpin();
}

void RotateItemScr::startSesectItemRotate(const std::string& question, int16_t idItem) {
  InfoPopup::gI().ask(question, [this, idItem] {
    // Set only once the player has agreed; a refused question leaves the earlier wish in place.
    idTargetItem = idItem;
    GlobalService::gI().requestRotateRandomGift(wheelKinds::Prizes, idItem);
  });
}

// Puts the spin, the buttons and the last prize back to their start. The wish in idTargetItem and
// a waiting offer survive.
void RotateItemScr::clearData() {
  if (mainObjCircle_) mainObjCircle_->destroy();
  setTurning(false);
  isUpdateAfterRotate = isCLickCircle_ = isAuto = isX2 = isX3 = false;
  isBeginAutoRotate_ = isPressSpin_ = false;
  perCentForce_ = veloCircle_ = addAngle_ = 0;
  timeEndPopup_ = kNoPopup;
  prize_ = {.id = -1};
}

bool RotateItemScr::goBack() {
  if (isRotateItem) return true;
  // Looked up before leaving, since the answer is needed after backToLast has changed screens.
  const bool isOverPrizes = lastScr == &SelectRotateItem::gI();
  backToLast();
  clearData();
  if (isOverPrizes) SelectRotateItem::gI().goBack();
  return true;
}

void RotateItemScr::RecoverButtonSpin() {
  showForce(false);
  isAuto = isX2 = isX3 = false;
  showAuto();
}

void RotateItemScr::stop() {
  RecoverButtonSpin();
  setTurning(false);
  isUpdateAfterRotate = false;
}

// --- The button: the longer it is held, the more turns

static float steps(float force) { return std::trunc(force / 6); }

// The order lets a press count at once: hold sets the flag and charge adds the first 2 in the same
// call, so a full charge takes 50 calls.
void RotateItemScr::updateKey() {
  SelectRotateItem::gI().updateKey();
  Canvas& canvas = Canvas::gI();
  if (!isCLickCircle_ && !isRotateItem && canvas.isPointerDown) hold();
  if (isCLickCircle_ && canvas.isPointerDown) charge();
  if (isCLickCircle_ && canvas.isPointerRelease) release();
}

void RotateItemScr::hold() {
  constexpr float kFar = 50;
  const auto& camera = Main::gI().camera;
  // Only a press that hits the wheel's layer within 50 units starts a charge.
  if (!camera || !rayCast(camera->ray(Canvas::gI().mousePosition), kFar, layerMask(layers::Wheel))) return;
  isCLickCircle_ = true;
  perCentForce_ = 0;
  showForce(true);
}

void RotateItemScr::release() {
  endTap();
  isCLickCircle_ = false;
  showForce(false);
  // The request does not carry the force. perCentForce_ stays as it is until the answer comes, and
  // generateCircleRotate uses it then.
  ask();
  InfoPopup::gI().startWaitingWithTime();
}

void RotateItemScr::ask() {
  std::vector<Vec2> prizes;
  // A Vec2 serves as a plain pair here, with the kind in x and the id in y.
  for (const Prize& each : listIDitem_) prizes.emplace_back(each.kind, each.id);
  GlobalService::gI().requestRotateRandomGiftNew(prizes);
}

void RotateItemScr::charge() {
  constexpr float kFaster = 2, kFull = 100, kLong = 1.82f;
  // Counted even without a model, as the length of the spin depends on it and not on the bar.
  perCentForce_ = std::min(perCentForce_ + kFaster, kFull);
  if (!force_) return;
  const Vec3 scale = erase_->localScale(), light = light_->localPosition();
  // The cover shrinks as the light moves right: at a force of 50 it has half its width and the
  // light has gone 0.91.
  erase_->setLocalScale({(kFull - perCentForce_) * wideErase_ / kFull, scale.y, scale.z});
  light_->setLocalPosition({leftLight_ + perCentForce_ / kFull * kLong, light.y, light.z});
}

void RotateItemScr::showForce(bool isHeld) {
  if (!force_) return;
  force_->setActive(isHeld);
  button_->setLocalScale({1, 1, isHeld ? kHeld : kRests});
}

// --- Turning

// The purse already has what was won, but tells it no sooner than the wheel does.
void RotateItemScr::setTurning(bool turns) {
  isRotateItem = turns;
  isPaintMoney = !turns;
  if (turns && std::exchange(isCLickCircle_, false))
    showForce(false);  // that finger would pay for another one
}

void RotateItemScr::showRotateGiftForPlayer(int posGetItem, const std::string& msgUtf, const Prize& prize) {
  if (!turn_.begin(msgUtf)) return;
  // With no model there is nothing to turn, so the turn is ended instead of being left open.
  if (!rootRotate) return turn_.end();
  posGetItem_ = posGetItem;
  // An id of -1 means that the prize is the one in the slot; at throws if the list has no such
  // place. It is copied because a waiting offer may replace the list before the prize is shown.
  prize_ = prize.id == -1 ? listIDitem_.at(size_t(posGetItem)) : prize;
  generateCircleRotate();
}

// The way is a sum of equal steps down to a stand, and of what is left over. It may not come out: then
// another place within the slot is tried.
void RotateItemScr::generateCircleRotate() {
  constexpr float kSlot = 30, kFull = 360;
  const float times = isX2 ? 2 : isX3 ? 3 : 1;
  tempVeloAuto_ = isX2 ? kX2 : isX3 ? kX3 : kSlow;
  // A force of 12 gives 1 + 2 = 3 turns, and 5 with X2. Even without force the wheel goes round
  // once.
  const float turns = 1 + steps(perCentForce_) * times;
  // The present angle is added to cancel it, so that the slot counts from zero wherever the last
  // spin ended. Up to 14 degrees either way stays inside a slot of 30, which reaches 15 to each
  // side.
  const float way = rootRotate->localEuler().z + float(posGetItem_) * kSlot + turns * kFull;
  while (!plan(way + float(gameClock().random(-14, 14)))) {
  }
  setTurning(true);
}

// Builds the spin backwards, from standing still up to its first speed. With a step of 1 and a way
// of 12, the speeds 1 to 4 cover 10; another 4 would be too far, so it starts at 4 with 2 left
// over and plays 6, 3, 2, 1. A way of 14 fails: after 10 the rest equals the speed, and the next
// step of 5 overshoots.
bool RotateItemScr::plan(float way) {
  float speed = 0, covered = 0;
  while (covered < way) {
    if (covered + speed > way) {
      veloCircle_ = speed;
      addAngle_ = way - covered;
      return true;
    }
    speed += tempVeloAuto_;
    covered += speed;
  }
  return false;
}

void RotateItemScr::updateRotateGift() {
  // The exchange lets the rest count in the first frame alone. The sign is negative because the
  // way is measured against the turning direction.
  rootRotate->turn(kForward, -(veloCircle_ + std::exchange(addAngle_, 0.f)));
  keepUpright();
  veloCircle_ -= tempVeloAuto_;
  if (veloCircle_ > 0) return;
  setTurning(false);
  isUpdateAfterRotate = true;
}

void RotateItemScr::updateAfterRotate() {
  // Cleared first, or takeOffer would put the new prizes off once more.
  isUpdateAfterRotate = false;
  takeOffer();
  perCentForce_ = veloCircle_ = 0;
  // Set after takeOffer, which may end auto mode, but before the wanted prize ends it below; so
  // that last popup also closes by itself.
  timeEndPopup_ = isAuto ? kShown : kNoPopup;
  // The popup gets its own copy of the prize and can ask for the picture again while it loads.
  InfoItemPopup::gI().startHouseInfo(turn_.take(), [prize = prize_] { return prize.image(); });
  Canvas::gI().isPointerClick = false;
  if (prize_.id == idTargetItem) isAuto = false;
  if (!isAuto) return;
  isBeginAutoRotate_ = true;
  // Without a wish, or with the wish just won, no request follows.
  if (isWanted()) ask();
}

void RotateItemScr::update() {
  MyScreen::update();
  SelectRotateItem::gI().update();
  place();
  SetIcon();
  btnBack.SetActive(!isRotateItem);
  // Runs out once: the value falls to zero or below, goes back to kNoPopup and closes the popup,
  // unless the player has already done so.
  if (timeEndPopup_ <= 0) return;
  timeEndPopup_ -= kStepSeconds;
  if (timeEndPopup_ > 0) return;
  timeEndPopup_ = kNoPopup;
  if (InfoItemPopup::gI().isCurrent()) InfoItemPopup::gI().close();
}

void RotateItemScr::updateFunction() {
  MyScreen::updateFunction();
  // Without a model neither phase can advance, and auto mode waits as well.
  if (!rootRotate) return;
  if (isRotateItem)
    updateRotateGift();
  else if (isUpdateAfterRotate)
    updateAfterRotate();
  if (isAuto) updateAutoRotate();
}

// --- By itself

void RotateItemScr::updateAutoRotate() {
  // Plays the button press of an auto turn. With a random force of 10 it charges from 0 to 12, the
  // first value above it, and then lets go. The request is already on its way, so the answer uses
  // whatever force has been reached.
  if (std::exchange(isBeginAutoRotate_, false)) {
    autoForce_ = float(gameClock().random(5, 20));
    isPressSpin_ = true;
  }
  if (!isPressSpin_) return;
  isPressSpin_ = perCentForce_ <= autoForce_;
  showForce(isPressSpin_);
  if (isPressSpin_) charge();
}

void RotateItemScr::BtnAuto_Click() {
  // Worked out first, because RecoverButtonSpin switches auto mode off, and X2 and X3 with it.
  const bool isOn = !isAuto;
  RecoverButtonSpin();
  isAuto = isOn;
  showAuto();
  if (isAuto && !isRotateItem && !isUpdateAfterRotate && isWanted()) ask();
}

void RotateItemScr::BtnX_Click(bool& chosen, bool& other) {
  chosen = !chosen;
  other = false;
  showAuto();
}

void RotateItemScr::showAuto() {
  const auto look = [](MyButton& button, bool isOn, const char* off, const char* on) {
    button.SetSprite(loadSprite("NewUI/VX2/image/Main/" + std::string(isOn ? on : off)));
  };
  look(btnAuto, isAuto, "Bt_Automatic_0", "Bt_Automatic_1");
  look(btnX2, isX2, "Bt_x2", "Bt_x2a");
  look(btnX3, isX3, "Bt_x3", "Bt_x3a");
  // The multipliers can be chosen in auto mode only.
  btnX2.Interactable(isAuto);
  btnX3.Interactable(isAuto);
}

// Beside somebody who has tried on what it can give.
static const Showcase showcase("RotateItemScr", [] {
  // Part 421 is also in the second slot of samplePrizes, so the wheel shown can give it.
  SelectRotateItem::gI().StartSelectItem({{421, 421, "Try for it?", "2 spins", "7 days"}});
  RotateItemScr::gI().open(samplePrizes(), Price{Money::Gems, 10}.text());
});
