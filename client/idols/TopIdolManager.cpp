#include "client/idols/TopIdolManager.h"

#include <algorithm>
#include <cmath>

#include "client/base/maps.h"
#include "client/characters/Mirel.h"
#include "client/data/AssetManager.h"
#include "client/inventory/GiftClothScreen.h"
#include "client/people/MenuChar.h"
#include "client/people/interactions.h"
#include "client/shell/Moment.h"
#include "client/social/ProfileScr.h"
#include "client/social/onSite.h"
#include "client/world/Load.h"
#include "engine/core/Loop.h"

using namespace engine;

static constexpr float kApart = 10;  // between the two

static const At step(Moment::WorldRides, [] { TopIdolManager::gI().update(); });
static const At left(Moment::PlaceLeft, [] { TopIdolManager::gI().clearData(); });

// Presents are chosen from the ring around an idol.
static bool isIdolInHall() {
  const auto& who = Load::gI().focusPlayer;
  return who && Load::gI().mapCurrent == maps::kHall && TopIdolManager::gI().isIdol(who->ID);
}
static const MenuChar::Entries present{
    {5, "hd/menuIcon/icn_Gift0", [](Mirel&) { MenuChar::gI().setInfoListAction(true); }, isIdolInHall, true}};

bool TopIdolManager::isIdol(int32_t id) const { return std::ranges::count(listIdol, id) > 0; }

// --- Who looks on

bool TopIdolManager::isWatching() const { return Load::gI().mapCurrent == maps::kHall && !paintMainChar_; }

bool TopIdolManager::isOwnOnStage() const {
  const Mirel* const own = Mirel::own();
  return scene_ && own && (scene_->idol.get() == own || scene_->giver.get() == own);
}

void TopIdolManager::setMainCharInfo(int32_t score, bool isShown) {
  maincharScore = score;
  paintMainChar_ = isShown;
}

void TopIdolManager::showOwn() {
  Mirel* const own = Mirel::own();
  if (!own || !own->gameObj) return;
  const bool isHidden = isWatching() && !isOwnOnStage();
  if (isHidden && own->isShowModel) {
    own->resetMove();
    own->resetAction();
    own->setPosition({0, own->GetPosition().y, 0});
    own->body.hideModel();
  } else if (!isHidden && isHidden_) {
    own->body.showModel();
  }
  isHidden_ = isHidden;
}

// --- One after another

void TopIdolManager::addActionGift(ActionGiftInfo action) { listActionGift_.push_back(std::move(action)); }

void TopIdolManager::clearData() {
  if (scene_) end();
  show_.reset();
  listActionGift_.clear();
  listIdol.clear();
  listTopGift.clear();
  if (Mirel* const own = Mirel::own(); own && std::exchange(isHidden_, false)) own->body.showModel();
}

void TopIdolManager::doNextActionGift() {
  while (!scene_ && !listActionGift_.empty()) {
    const ActionGiftInfo next = std::move(listActionGift_.front());
    listActionGift_.pop_front();
    if (!begin(next)) scene_.reset();
  }
}

static std::unique_ptr<Mirel> newcomer(const ActionGiftInfo& info) {
  std::vector<WornPart> parts;
  for (const int16_t part : info.listPart) parts.push_back({part, {}});
  auto made = makePerson(info.IDuser, info.name, info.gender, parts);
  static_cast<PlayerRecord&>(*made) = info.look;
  made->position = info.posStart;
  made->setMoveStandAction(info.typeMove);
  made->action = made->standAction;
  return made;
}

// False: it can't be played.
bool TopIdolManager::begin(const ActionGiftInfo& info) {
  Load& map = Load::gI();
  scene_.emplace(info).idol = map.getMirel(info.IDidol);
  const bool isChange = info.type == ActionGiftInfo::Change;
  if (info.IDuser == 0 ? !isChange || !scene_->idol : !isChange && !scene_->idol) return false;
  if (scene_->idol) scene_->idolLooks = scene_->idol->GetLookAngle();
  if (info.IDuser != 0) scene_->giver = map.getMirel(info.IDuser);
  if (info.IDuser == 0 || scene_->giver) {
    enter();
  } else {
    map.AddPlayer(newcomer(info));
    scene_->giver = map.getMirel(info.IDuser);
  }
  return true;
}

// The own present is to be seen.
static void closeProfile() {
  const auto isCurrent = [](const MyScreen* screen) { return screen && screen->IsCurrent(); };
  if (isCurrent(singleIfMade<ProfileScr>()) || isCurrent(singleIfMade<GiftClothScreen>()))
    ProfileScr::gI().close();
}

void TopIdolManager::enter() {
  if (isOwnOnStage()) closeProfile();
  go(scene_->info.type == ActionGiftInfo::Change ? Step::Changes : Step::Meets);
}

// --- The steps

static void take(Mirel* who, bool isHeld) {
  if (!who) return;
  who->resetMove();
  who->removeAction();
  who->resetAction();
  who->isWaitForAction = who->isControlByAction = isHeld;
}

// Back to the audience.
static void letGo(Mirel* idol, int angle) {
  take(idol, false);
  if (idol) idol->SetLookAngle(angle);
}

static void walk(Mirel* who, Vec3 to, int angle) {
  if (!who) return;
  take(who, true);
  if (to != Vec3(0)) who->SetMoveTo(to, angle, false);
  who->isWaitForAction = who->isControlByAction = true;
}

static Vec3 ahead(int angle) {
  const float yaw = glm::radians(float(angle));
  return {std::sin(yaw), 0, std::cos(yaw)};
}

void TopIdolManager::go(Step step) {
  scene_->step = step;
  scene_->time = 0;
  const ActionGiftInfo& info = scene_->info;
  Mirel *const idol = scene_->idol.get(), *const giver = scene_->giver.get();
  if (step == Step::Meets) meet();
  if (step == Step::Acts) act();
  if (step == Step::Leaves) {
    letGo(idol, scene_->idolLooks);
    walk(giver, info.posEnd, -1);
    if (scene_->item) scene_->item->destroy();
  }
  if (step == Step::Changes) {
    walk(idol, info.posEnd, -1);
    walk(giver, info.posAction, 0);
  }
}

void TopIdolManager::meet() {
  const ActionGiftInfo& info = scene_->info;
  Mirel *const idol = scene_->idol.get(), *const giver = scene_->giver.get();
  if (!idol || !giver) return;
  const int angle = info.angleAction != -1 ? info.angleAction : idol->GetAngle();
  const Vec3 place = info.posAction != Vec3(0) ? info.posAction : idol->GetPosition();
  if (giver->isOwn() && isWatching()) giver->setPosition(info.posStart);
  walk(idol, info.posAction, angle);
  idol->SetLookAngle(angle);
  walk(giver, place + ahead(angle) * kApart, angle + 180);
}

void TopIdolManager::act() {
  const ActionGiftInfo& info = scene_->info;
  const Mirel *const idol = scene_->idol.get(), *const giver = scene_->giver.get();
  if (!idol || !giver) return;
  const int angle = info.angleAction != -1 ? info.angleAction : idol->GetAngle();
  const Vec3 place = info.posAction != Vec3(0) ? info.posAction : idol->GetPosition();
  onActionInterractNPC({.first = {giver->ID, place + ahead(angle) * kApart, int16_t((angle + 180) % 360)},
                        .second = {idol->ID, info.posAction, int16_t(angle)},
                        .action = info.action});
  if (info.Item <= 0) return;
  const auto [kind, id] = ActionEffect::modelOf(info.Item);
  scene_->asset = AssetManager::gI().GetAsset(kind, id, true);
}

void TopIdolManager::showItem() {
  if (scene_->step != Step::Acts || !scene_->asset || scene_->item || !scene_->idol) return;
  const TemplatePtr model = scene_->asset->GetAsset();
  if (!model || !scene_->idol->gameObj) return;
  scene_->item = instantiate(*model);
  scene_->item->setPosition(scene_->idol->GetPosition());
  scene_->item->setRotation(scene_->idol->gameObj->rotation());
}

static bool stands(const Ref<Mirel>& who) {
  return !who || (who->action == who->standAction && !who->isWaitMove);
}

void TopIdolManager::update() {
  constexpr float kLongest = 15;
  if (!isWatching())
    show_.reset();
  else if (!show_)
    show_.emplace(Show::Rules{.taps = Show::Taps::Portals});
  showOwn();
  doNextActionGift();
  if (!scene_) return;
  scene_->time += kStepSeconds;
  showItem();
  const bool isLate = scene_->time > kLongest;
  const bool isReady = scene_->step != Step::Joins || !scene_->giver || scene_->giver->body.finishLoading();
  if (isLate || (isReady && stands(scene_->giver) && stands(scene_->idol))) goOn();
}

void TopIdolManager::goOn() {
  const bool isAlone = !scene_->idol && !scene_->giver;
  if (!isAlone && scene_->step == Step::Joins) return enter();
  if (!isAlone && scene_->step == Step::Meets) return go(Step::Acts);
  if (!isAlone && scene_->step == Step::Acts && scene_->info.posEnd != Vec3(0)) return go(Step::Leaves);
  end();
}

void TopIdolManager::end() {
  const Scene ended = *std::exchange(scene_, std::nullopt);
  const bool isChange = ended.info.type == ActionGiftInfo::Change;
  letGo(ended.idol.get(), ended.idolLooks);
  take(ended.giver.get(), false);
  if (ended.item) ended.item->destroy();
  const Ref<Mirel>& leaves = isChange ? ended.idol : ended.giver;
  if (!leaves || !(isChange || ended.info.deleteWhenEnd)) return;
  if (!leaves->isOwn()) return Load::gI().removePlayer(leaves->ID);
  if (isChange) paintMainChar_ = false;
}
