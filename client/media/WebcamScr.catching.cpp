// The player throws things at the wild pet, and the server tells what becomes of it.
#include "client/media/WebcamScr.h"

#include <algorithm>

#include "client/characters/Mirel.h"
#include "client/compass/CompassScr.h"
#include "client/data/AssetManager.h"
#include "client/data/GameData.h"
#include "client/data/ResGame.h"
#include "client/data/tables/IconTables.h"
#include "client/data/tables/PetTable.h"
#include "client/media/MyWebcam.h"
#include "client/net/GlobalService.h"
#include "client/pets/Pet.h"
#include "client/pets/PetManager.h"
#include "client/shell/Canvas.h"
#include "client/ui/popups/InfoItemPopup.h"
#include "client/ui/popups/UIQuickMsgPopup.h"
#include "engine/core/Loop.h"
#include "engine/ui/Label.h"
#include "engine/ui/Picture.h"

using namespace engine;

// In units of the older interface.
static constexpr int kAboveEdge = 60, kHalf = 45;

// --- What can be thrown

static std::shared_ptr<PetItemInfo> infoOf(const PetItem& item) {
  // The one test of whether something can be thrown: some must be left, and its kind must be known
  // and meant for throwing.
  const auto info = item.count > 0 ? GameData::gI().pets->getItemInfo(item.IDinfo) : nullptr;
  return info && info->isThrown() ? info : nullptr;
}

// Searched anew at each call, because the list may change between them. As soon as the last one is
// used up this gives null, though curIDItemPet_ still names it.
const PetItem* WebcamScr::curItem() const {
  const auto& items = PetManager::gI().listItemMainChar;
  const auto found = std::ranges::find(items, curIDItemPet_, &PetItem::ID);
  return found == items.end() || !infoOf(*found) ? nullptr : &*found;
}

// None as long as it isn't there.
static TemplatePtr templateOf(const PetItem& item) {
  const auto info = infoOf(item);
  return info ? AssetManager::gI().LoadAsset(AssetKind::Scene, std::to_string(info->IDmodel), true) : nullptr;
}

// The next one in that direction, else the first of all.
void WebcamScr::getNextItemCatchPet(bool isNext) {
  // With A, B and C all throwable, next from C starts at 3, past the end, and so at A; previous
  // from A starts at C. If the chosen one is no longer listed, the search starts at the front.
  const auto& items = PetManager::gI().listItemMainChar;
  const int size = int(items.size()), way = isNext ? 1 : -1;
  const auto now = std::ranges::find(items, curIDItemPet_, &PetItem::ID);
  // Runs one way without wrapping and gives 0 if nothing fits, which also covers an empty list.
  // The second search from the front makes up for the missing wrap.
  const auto find = [&](int from, int step) {
    for (; from >= 0 && from < size; from += step)
      if (infoOf(items[size_t(from)])) return items[size_t(from)].ID;
    return int16_t(0);
  };
  int from = now == items.end() ? 0 : int(now - items.begin()) + way;
  if (from < 0 || from >= size) from = isNext ? 0 : size - 1;
  curIDItemPet_ = find(from, way);
  if (curIDItemPet_ == 0) curIDItemPet_ = find(0, 1);
  if (const PetItem* const own = curItem()) templateOf(*own);  // so that it is there when it is thrown
}

// --- Throwing

static Vec2 restingPlace() { return {Canvas::gI().w / 2, Canvas::gI().h - kAboveEdge}; }

// A press on the waiting item picks it up, it follows the finger, and letting go hands the spot to
// checkShowItemPet. All this rests while a result is shown.
void WebcamScr::updateKey() {
  if (!isShowPet_ || isShowCatchPet_ || isShowInfoPetCatch_) return;
  const Canvas& canvas = Canvas::gI();
  const Vec2 finger{canvas.guiX(), canvas.guiY()}, rest = restingPlace();
  // True only in the step in which the finger goes down or up, as the old state is swapped for the
  // new one and compared with it.
  if (std::exchange(wasDown_, canvas.isPointerDown) != canvas.isPointerDown) {
    // Both distances must be within 45. On a canvas of 400 by 600 the item rests at (200, 540), so
    // (230, 500), which is 30 and 40 away, still counts.
    const Vec2 away = glm::abs(Vec2(canvas.toGui(canvas.pxL), canvas.toGui(canvas.pyL)) - rest);
    if (!canvas.isPointerDown && std::exchange(isMoveItemPet_, false))
      checkShowItemPet(finger);
    else if (canvas.isPointerDown)
      isMoveItemPet_ = !isShowItemPetModel_ && curItem() && away.x <= kHalf && away.y <= kHalf;
  }
  showItem(isMoveItemPet_ ? finger : rest);
}

// Draws the item at the given spot, or hides it while its model is in flight. If the chosen kind
// has run out, another is looked for first, and without one the arrows vanish too.
void WebcamScr::showItem(Vec2 at) {
  if (!curItem()) getNextItemCatchPet(true);  // that was the last one
  const PetItem* const own = curItem();
  item->object().setActive(own && !isShowItemPetModel_);
  for (MyButton* each : {&btnNext, &btnPrevious}) each->SetActive(own != nullptr);
  if (!own) return;
  const auto picture = IconTables::getTexturePar(infoOf(*own)->IDIcon);
  // A loading picture stands in until the icon is there.
  item->setTexture((picture ? picture : ResGame::gI().imgLoading)->texture);
  count->setText(std::to_string(own->count));
  // Turns the older units into those of the panel, measured from the middle of its lower edge with
  // y upwards. On 400 by 600 with a panel 1200 high the scale is 2, and (200, 540) becomes (0,
  // 120).
  const float scale = catching->rect()->height() / float(Canvas::gI().h);
  item->rect().setAnchored(Vec2(at.x - float(Canvas::gI().w) / 2, float(Canvas::gI().h) - at.y) * scale);
}

void WebcamScr::checkShowItemPet(Vec2 at) {
  constexpr float kBesideMiddle = 40, kLow = 100;
  const PetItem* const own = curItem();
  // Let go near the middle of the lower edge, the item isn't thrown. The resting place, 60 above
  // that edge, lies within this zone, so a mere tap costs nothing.
  const bool isPutBack =
      std::abs(at.x - restingPlace().x) <= kBesideMiddle && at.y >= float(Canvas::gI().h) - kLow;
  if (!own || isPutBack || !focusPet_) return clearShowItemPet();
  // The angle is brought to between 0 and 360: -30 is sent as 330, and 30 stays 30.
  GlobalService::gI().catchPet(IDpet_, own->ID, enableAR_, std::fmod(camObj_->euler().y + 360, 360.f));
  // Set even if the model can't be loaded, since the throw has been sent. It blocks another one
  // until clearShowItemPet.
  isShowItemPetModel_ = true;
  constexpr float kFromHand = 12;
  curItemPetModel_ = modelOf(*own);
  if (curItemPetModel_) curItemPetModel_->setPosition(camObj_->position() + camObj_->forward() * kFromHand);
}

// To the pet, or past it.
void WebcamScr::flyItem() {
  // Each step covers 14% of what is left, so a distance of 100 becomes 86, then about 74. The item
  // heads for a point before the pet until a miss is reported, and only then swerves aside. The
  // pet's object must exist, which update checks.
  constexpr float kShare = 0.14f, kBefore = 10, kAside = 26;
  const bool isMissed = isShowCatchPet_ && result_.typeCatch == Result::MISSED;
  const Object& pet = *focusPet_->gameObj;
  const Vec3 goal = pet.position() + (isMissed ? pet.right() * kAside : pet.forward() * kBefore);
  curItemPetModel_->setPosition(lerp(curItemPetModel_->position(), goal, kShare));
}

Ref<Object> WebcamScr::modelOf(const PetItem& item) {
  const TemplatePtr model = templateOf(item);
  return model ? Ref<Object>(instantiate(*model)) : nullptr;
}

// --- What becomes of it

void WebcamScr::onCatchPet(const Result& result) {
  result_ = result;
  timeShowCatchPet_ = 0;
  isShowCatchPet_ = isShowPet_;  // one may look at oneself by now
  isShowInfoPetCatch_ = false;
  if (!result.message.empty()) addQuickMsgNow(result.message);
  const PetItem* const own = curItem();
  // An action that isn't in the table is skipped, and the pet goes on with what it was doing.
  if (focusPet_ && GameData::gI().pets->listPetActionInfo.find(result.action))
    focusPet_->playAction(result.action);
  if (focusPet_ && result.effect != 0 && own) {
    // The effect's number only decides whether something is shown; what appears at the pet is
    // another model of the thrown item.
    curParticlePet_ = modelOf(*own);
    if (curParticlePet_) curParticlePet_->setPosition(focusPet_->GetPosition());
  }
}

void WebcamScr::update() {
  // Reached once a catch or an escape has been shown and no popup is open. The screen is left
  // first, so that the compass can be the current one when it is asked. Nothing below may run
  // after that, as the screen has been given up.
  if (isShowInfoPetCatch_ && !Canvas::gI().currentPopup) {
    goBack();
    if (CompassScr* const compass = singleIfMade<CompassScr>(); compass && compass->IsCurrent())
      compass->clearAndClose();
    return;
  }
  MyScreen::update();
  MyWebcam::gI().update();
  if (curItemPetModel_ && focusPet_ && focusPet_->gameObj) flyItem();
  if (isShowCatchPet_) showResult();
}

// Called each step while a result shows. It stays for more than 1 second after a miss and 3
// otherwise, and longer if the pet is still in its action, but that is waited for only until 6
// seconds.
void WebcamScr::showResult() {
  constexpr float kMissed = 1, kLonger = 3, kShrinks = 0.15f;
  timeShowCatchPet_ += kStepSeconds;
  const bool isMissed = result_.typeCatch == Result::MISSED;
  Object* const pet = focusPet_ ? focusPet_->gameObj.get() : nullptr;
  // Shrinks by 15% a step, from 1 to 0.85 to about 0.72, so the pet dwindles without reaching zero
  // at once.
  if (pet && result_.typeCatch == Result::GONE) pet->setLocalScale(pet->localScale() * (1 - kShrinks));
  constexpr float kLongest = 6;  // some tricks have no end
  const bool isBusy =
      focusPet_ && focusPet_->action != focusPet_->standAction && timeShowCatchPet_ < kLongest;
  if (isBusy || timeShowCatchPet_ <= (isMissed ? kMissed : kLonger)) return;
  // Also clears isShowCatchPet_, so the end of a result is handled once. After a miss the player
  // can throw again; otherwise the flag set below makes update leave the screen.
  clearShowItemPet();
  if (focusPet_) focusPet_->playAction(focusPet_->standAction);
  isShowInfoPetCatch_ = !isMissed;
  if (result_.typeCatch == Result::CAUGHT) showInfoPetCatch();
}

void WebcamScr::showInfoPetCatch() {
  Pet* const caught = Mirel::own() ? PetManager::gI().getPet(Mirel::own()->ID, result_.IDpet) : nullptr;
  // Without the pet no popup opens, and the next update leaves the screen directly if no other one
  // is open.
  if (!caught) return;
  caught->listInfo = result_.infoPet;
  if (const auto info = caught->info())
    InfoItemPopup::gI().startBoxItemInfoPet(caught->name, *info, result_.infoPet);
}

// Brings throwing back to its start, whether a throw has ended, was put back, or the screen
// closes.
void WebcamScr::clearShowItemPet() {
  for (const auto& each : {curItemPetModel_, curParticlePet_})
    if (each) each->destroy();
  isShowCatchPet_ = isShowItemPetModel_ = isMoveItemPet_ = false;
}
