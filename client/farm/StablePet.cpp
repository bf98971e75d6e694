/*
 * Gives one animal its time, its model and its movement. update() first lets life run on, then
 * loads the model if there is none yet, and otherwise compares life with what was last shown and
 * renews look, colour and animation where they differ. addFood() and harvest() change life from
 * outside and start what is seen of it. newPos_ is the goal of a walk and also the place that
 * other animals keep away from; it has to be set before ACT_MOVE begins. Life goes on without a
 * model, while walking and animating need one.
 */
#include "client/farm/StablePet.h"

#include <algorithm>
#include <limits>
#include <utility>

#include "client/data/AssetManager.h"
#include "client/data/GameData.h"
#include "client/data/tables/HouseItemTable.h"
#include "client/farm/StableManager.h"
#include "client/home/HouseScr.h"
#include "engine/animation/Animation.h"
#include "engine/core/Clock.h"
#include "engine/core/Loop.h"
#include "engine/render/Renderer.h"

using namespace engine;

StablePet::~StablePet() {
  if (obj_) obj_->destroy();
}

// --- Its stable

HouseItem* StablePet::stable() {
  // Asked again until the stable is found, and then kept.
  if (!stable_) stable_ = HouseScr::gI().getHouseItem(IDparent);
  return stable_.get();
}

const StableInfo* StablePet::info() {
  // The stable is needed only for the first lookup; afterwards the entry is at hand.
  if (const HouseItem* const home = info_ ? nullptr : stable())
    info_ = GameData::gI().houseItems->listStableInfo.find(home->IDInfo);
  return info_.get();
}

void StablePet::showFood(bool isShown) {
  const HouseItem* const home = stable();
  if (Object* const food = home && home->obj ? home->obj->find("food") : nullptr) food->setActive(isShown);
}

// --- Living

void StablePet::update() {
  // Gives the seconds since the last call and moves the mark to now: from 1000 to 1500 is 0.5.
  const auto since = [](int64_t& last, int64_t now) { return double(now - std::exchange(last, now)) / 1000; };
  const double lived = since(livedUntil_, gameClock().withSleep());
  const double awake = since(awakeUntil_, gameClock().milliseconds());
  // Both marks have moved by now, so time spent waiting for the stable isn't lived through in one
  // go later.
  if (!stable() || !info()) return;
  const bool wasEating = life.state == PetLife::Eating;
  life.live(lived, awake, *info_);
  // A young one has emptied its trough. A grown one goes to Ready instead, and its food stays
  // until harvest() hides it.
  if (wasEating && life.state == PetLife::Hungry) showFood(false);
  if (!obj_) return loadModel();
  if (life.state != shownState_ || life.isGrownUp() != isShownGrown_) showLook();
  if (life.statusHeal != shownHeal_) showHeal();
  if (gift_) rise();
  act();
}

void StablePet::addFood() {
  if (!info()) return;
  life.addFood(*info_);
  showFood(true);
  const Object* const trough = obj_ && stable_->obj ? stable_->obj->find("posF") : nullptr;
  // Without a model or a trough the meal still counts; there is only no walk to it.
  if (!trough) return;
  constexpr float kYoung = 9, kGrown = 11, kMore = 3;
  const Vec3 food = obj_->parent()->toLocal(trough->position());
  const Vec3 way = (obj_->localPosition() - food) * Vec3(1, 0, 1);
  // A young one stops 9 to 12 from the food and a grown one 11 to 14, so that they don't form an
  // exact circle.
  const float apart = (life.isGrownUp() ? kGrown : kYoung) + gameClock().random(0.f, kMore);
  // The meal may just have made it grown, so the look is renewed before it sets off.
  showLook();
  // An animal exactly on the food has no direction to keep, and normalizing a zero vector would
  // give no usable one, so it takes kForward.
  newPos_ = besideFood(food * Vec3(1, 0, 1), (glm::length(way) > 0 ? glm::normalize(way) : kForward) * apart);
  playAnim(ACT_MOVE);
}

// What it gives is seen in the own home.
void StablePet::harvest() {
  life.harvest();
  showFood(false);
  Object* const gift = obj_ && HouseScr::gI().isOwner() ? obj_->find("3") : nullptr;
  if (!gift) return;
  // The last gift ended high above the animal, so it is put back first.
  gift->setLocalPosition(Vec3(0));
  gift->setActive(true);
  gift_ = gift;
}

void StablePet::rise() {
  constexpr float kStep = 0.5f, kTop = 30;
  const Vec3 place = gift_->localPosition() + kUp * kStep;
  gift_->setLocalPosition(place);
  // At 0.5 a step it stands at 30 after 60 steps and is hidden by the 61st.
  if (place.y <= kTop) return;
  gift_->setActive(false);
  gift_ = nullptr;
}

// --- How it looks

void StablePet::loadModel() {
  const HouseItem& home = *stable_;
  // The animal is hung into the stable's model, so it waits for that and tries again at the next
  // update.
  if (!home.obj || home.isLoadBasicModel) return;
  if (!asset_) asset_ = AssetManager::gI().GetAsset(AssetKind::HouseModel, info_->IDmodel, true);
  const TemplatePtr model = asset_->HasData() ? asset_->GetAsset() : nullptr;
  if (!model) return;
  Object* const middle = home.obj->find("posJ");
  // Chosen while obj_ is still empty, so somewhere() has no old place to keep a distance from. It
  // serves as place and goal at once.
  newPos_ = somewhere();
  obj_ = instantiate(*model, middle ? middle : home.obj.get());
  obj_->name = "StablePet_" + std::to_string(ID);
  obj_->setLocalPosition(newPos_);
  obj_->setLocalEuler({0, float(gameClock().random(0, 360)), 0});
  shownHeal_ = -1;
  showLook();
  playAnim(ACT_IDLE);
  // It may have come in during a meal, when addFood() was not called to show the food.
  if (life.state == PetLife::Eating) showFood(true);
}

// "0" is the young one, "1" the grown one, "2" one that has something to give.
void StablePet::showLook() {
  constexpr float kYoung = 0.7f;
  shownState_ = life.state;
  isShownGrown_ = life.isGrownUp();
  if (!obj_) return;
  const char* const look = !isShownGrown_ ? "0" : life.state == PetLife::Ready ? "2" : "1";
  obj_->setLocalScale(isShownGrown_ ? 1 : kYoung);
  // Only children with a name of one character are looks; others such as "shadow" are left alone.
  // A gift that is still rising stays visible through a change of look.
  for (const auto& part : obj_->children())
    if (part->name.size() == 1) part->setActive(part->name == look || part.get() == gift_.get());
  showHeal();
}

void StablePet::showHeal() {
  // In the order of PetLife::Heal, which is the index. A value outside of it gets plain ones below
  // instead of a read beyond the table.
  static constexpr Color kColors[]{{0.7f, 1, 0.7f, 1}, {1, 1, 1, 1}, {1, 1, 0.5f, 1}};
  shownHeal_ = life.statusHeal;
  const bool isKnown = shownHeal_ >= PetLife::Ill && shownHeal_ <= PetLife::Boosted;
  if (Object* const sign = obj_->find("ill")) sign->setActive(shownHeal_ == PetLife::Ill);
  for (Renderer* each : obj_->getBelow<Renderer>(false)) {
    const std::string& name = each->object().name;
    // The shadow, the gift and the sign keep their own colours.
    if (name == "shadow" || name == "3" || name == "ill") continue;
    for (size_t i = 0; i < each->sharedMaterials().size(); ++i)
      if (Material* const material = each->material(i)) {
        material->setShader("Mirel/TreeColor");
        material->set("_Color", isKnown ? kColors[shownHeal_] : Color(1));
      }
  }
}

// --- What it does

float StablePet::speed() const {
  return life.statusHeal == PetLife::Ill ? 0.8f : life.statusHeal == PetLife::Boosted ? 1.2f : 1;
}

void StablePet::playAnim(Act action) {
  // Indexed by Act, so the order has to be the same.
  static constexpr const char* kClips[]{"idle", "walk", "hungry", "harvest"};
  constexpr float kFade = 0.5f;
  // Noted before the clip is looked for, so that an animal without clips still walks and rests.
  action_ = action;
  auto* const clips = obj_->get<Animation>();
  ClipState* const clip = clips ? clips->clip(kClips[action]) : nullptr;
  if (!clip) return;
  clip->setWrap(Wrap::Loop);
  clips->crossFade(clip->name, kFade);
  clip->setSpeed(speed());
  // A random start keeps animals with the same clip from moving in step.
  clip->setTime(gameClock().random(0.1f, 1.f));
}

StablePet::Act StablePet::wanted() const {
  if (life.state == PetLife::Hungry) return ACT_HUNGRY;
  return life.state == PetLife::Ready ? ACT_HARVEST : ACT_IDLE;
}

void StablePet::act() {
  // A walk is finished first, even if the state changes on the way; walk() then picks the act that
  // fits.
  if (action_ == ACT_MOVE) return walk();
  if (action_ != wanted()) playAnim(wanted());
  if (action_ == ACT_IDLE) rest();
}

void StablePet::rest() {
  // 0 means that no pause is drawn yet. Both counters return to 0 at the end, so the next rest
  // gets a new length between 5 and 10 seconds.
  if (timeRandom_ == 0) timeRandom_ = float(gameClock().random(5, 10));
  timeState_ += kStepSeconds;
  if (timeState_ < timeRandom_) return;
  timeState_ = timeRandom_ = 0;
  newPos_ = somewhere();
  playAnim(ACT_MOVE);
}

// To the nearest other animal: to where it stands or goes.
float StablePet::roomAt(const Vec3& place) const {
  // An animal alone keeps this largest value, which passes for enough room.
  float least = std::numeric_limits<float>::max();
  for (const StablePet* each : StableManager::gI().getListPet(IDparent))
    if (each->obj_ && each != this) least = std::min(least, glm::distance(place, each->newPos_));
  return least;
}

static constexpr float kNear = 14;  // two that are farther apart don't touch

// On the side from which it comes, or where there is still room.
Vec3 StablePet::besideFood(const Vec3& food, const Vec3& way) const {
  constexpr float kRow = 13, kFence = 10;
  // Places beyond the fence count as having no room: with a distanceMove of 30 the limit is 40,
  // and a place at x = 41 gets 0.
  const float far = info_->distanceMove + kFence;
  Vec3 best = food + way;
  float most = roomAt(best);
  // Tries its own side first, then turns by 40 degrees to either side, and then the same in a
  // second row 13 farther out. The first place with 14 of room ends the search; otherwise the
  // roomiest wins, and the earlier one on a tie.
  for (const float behind : {0.f, kRow})
    for (const float turn : {0.f, 40.f, -40.f, 80.f, -80.f, 120.f, -120.f}) {
      if (most >= kNear) return best;
      const Vec3 place = food + fromEuler({0, turn, 0}) * (way + glm::normalize(way) * behind);
      const float room = std::max(std::abs(place.x), std::abs(place.z)) < far ? roomAt(place) : 0;
      if (room > most) most = room, best = place;
    }
  return best;
}

// Not too near to anybody, and rather beside the others than before or behind them, where two would look like
// one. The first ones leave them the middle.
Vec3 StablePet::somewhere() const {
  constexpr int kTries = 60;
  constexpr float kRoom = 4, kLeastWay = 10;  // room counts most
  const float far = info_->distanceMove;
  // Stays the middle if all 60 tries fall too close to where the animal stands.
  Vec3 best{0};
  float most = std::numeric_limits<float>::lowest();
  for (int i = 0; i < kTries; ++i) {
    const Vec3 place{gameClock().random(-far, far), 0, gameClock().random(-far, far)};
    if (obj_ && glm::distance(place, obj_->localPosition()) < kLeastWay) continue;
    // Room is capped at 14, as otherwise a far neighbour, or none, would outweigh the rest. With
    // the nearest at 20, x = -10 and z = 6 this gives 56 + 5 - 6 = 55.
    const float room = kRoom * std::min(roomAt(place), kNear) + 0.5f * std::abs(place.x) - std::abs(place.z);
    if (room > most) most = room, best = place;
  }
  return best;
}

void StablePet::walk() {
  constexpr float kTurn = 10;
  const Vec3 way = newPos_ - obj_->localPosition();
  const float left = glm::length(way), step = info_->vPet * speed();
  // The longest step is 1.2 times vPet, for a boosted animal, so stopping within twice vPet keeps
  // it from stepping over its goal and back.
  if (left < 2 * info_->vPet) return playAnim(wanted());
  // Turns by a share of the remaining angle at each step, and on the last bit of the way keeps its
  // heading.
  if (left >= 1)
    obj_->setLocalRotation(
        glm::slerp(obj_->localRotation(), lookRotation(way * Vec3(1, 0, 1)), kTurn * kStepSeconds));
  obj_->setLocalPosition(obj_->localPosition() + way / left * step);
}
