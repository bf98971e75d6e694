/*
 * Shows short-lived pictures over dancers and notices on the screen. The `Add` methods only queue
 * an effect; `frame` makes its picture, then moves, scales and finally destroys it. Effects stay
 * in the order in which they were added, and `makeRoom` relies on this: a later one gives way to
 * earlier ones. Whether a notice is showing is worked out first, because it limits how high the
 * others may stand.
 */
#include "client/match/UIEffectDance.h"

#include <algorithm>

#include "client/data/MyImage.h"
#include "client/data/tables/IconTables.h"
#include "client/match/pictures.h"
#include "client/shell/Main.h"
#include "engine/core/Loop.h"
#include "engine/render/Camera.h"
#include "engine/resources/Pictures.h"
#include "engine/ui/Picture.h"

using namespace engine;

UIEffectDance::Effect& UIEffectDance::add(int type, Object* target) {
  // A list keeps its elements in place, so the reference stays good while others are added or
  // erased.
  Effect& effect = listEff_.emplace_back();
  effect.type = type;
  effect.objTarget = target;
  return effect;
}

void UIEffectDance::AddEffectMesseage(int index, Object& obj, int countPerfect, float offsetScale) {
  Effect& effect = add(index, &obj);
  effect.countPerfect = countPerfect;
  effect.offsetScale = offsetScale;
}

void UIEffectDance::AddEffectBonus(int index, Object& obj, Bonus bonus) { add(index, &obj).bonus = bonus; }

void UIEffectDance::AddEffectNotice(int index, float timeBegin, float timeEnd) {
  Effect& effect = add(index, nullptr);
  // The wait runs out before the time on screen begins: from 2 to 5 means two seconds of waiting
  // and three of showing.
  effect.time = timeEnd - timeBegin;
  effect.timeBegin = timeBegin;
}

void UIEffectDance::frame() {
  // Notices that still wait do not count, so they do not push the others down early.
  isNoticeShown_ = std::ranges::any_of(
      listEff_, [](const Effect& each) { return each.isNotice() && each.timeBegin <= 0; });
  for (auto each = listEff_.begin(); each != listEff_.end();) {
    // If the layer is gone no picture is made, and `advance` then reports the effect as over.
    if (!each->objEff) make(*each);
    if (advance(*each)) {
      ++each;
    } else {
      if (each->objEff) each->objEff->destroy();
      each = listEff_.erase(each);
    }
  }
}

// --- Pictures, one to the right of the other

static Sprite part(const char* name) { return loadSprite("hd/ResImg/BoardDance/" + std::string(name)); }

// Returns the right edge, where the next picture starts: one 40 wide, begun at 100, has its middle
// at 120 and returns 140.
static float addRight(Object& parent, const std::string& name, Sprite sprite, float from) {
  Picture& picture = addPicture(parent, name, std::move(sprite));
  picture.rect().setAnchored({from + picture.rect().width() / 2, 0});
  return from + picture.rect().width();
}

static float addNumber(Object& parent, int number, float from) {
  constexpr int kMost = 999;
  for (const char digit : std::to_string(std::clamp(number, 0, kMost)))
    from = addRight(parent, "Num" + std::to_string(cellOfDigit(digit)), spriteOfDigit(digit), from);
  return from;
}

void UIEffectDance::make(Effect& effect) {
  if (!parent_) return;
  const std::string text = effect.type == SHOWTIME    ? "Text_Showtime"
                           : effect.type == KEYFINISH ? "Text_Finish"
                                                      : "text_Effect" + std::to_string(effect.type);
  Picture& picture = addPicture(*parent_, "EffDance", effect.isBonus() ? Sprite() : part(text.c_str()));
  effect.objEff = picture.object();
  // A bonus has no sprite of its own; this picture only carries the badge that `addBonus` hangs on
  // it.
  if (effect.isBonus()) picture.setColor(Color(0));
  effect.objEff->setActive(false);
  if (effect.isNotice()) picture.rect().setAnchored({0, noticeHigh_});
  // Notices and runs start at full size, the others grow from nothing.
  if (!effect.isNotice() && effect.type != COMBO) effect.objEff->setLocalScale(0);
  // A run of one is not worth a number, so the sign and digits begin at two.
  if (effect.countPerfect < 2) return;
  const float from = addRight(*effect.objEff, "textXA", part("Text_Xa"), picture.rect().width() / 2);
  addPicture(*effect.objEff->find("textXA"), "textX", part("Text_X"));
  addNumber(*effect.objEff, effect.countPerfect, from);
}

void UIEffectDance::addBonus(Effect& effect) {
  constexpr float kAbove = 110;
  const auto image = IconTables::getTexturePar(effect.bonus.idBonusImg);
  // Without an image or a positive number no badge is made. `advance` looks for it each frame, so
  // it is tried again while the bonus lasts.
  if (!image || effect.bonus.numberBonus <= 0) return;
  Object& badge = Object::make("Bonus", effect.objEff.get());
  badge.add<Rect>().setAnchored({0, kAbove});
  const bool isPlus = effect.bonus.typeBonus == 1, isTimes = effect.bonus.typeBonus == 2;
  float to = isPlus || isTimes ? addRight(badge, "Sign", part(isPlus ? "Text_Plus" : "Text_X"), 0) : 0;
  to = addNumber(badge, effect.bonus.numberBonus, to);
  addRight(badge, "ImgBonus", MyImage::createSprite(image), to);
}

// --- Each frame

void UIEffectDance::place(Effect& effect) const {
  constexpr float kAboveDancer = 40, kOnChest = 9, kApart = 115;
  const auto& camera = Main::gI().camera;
  if (!effect.objTarget || !camera) return;
  const auto put = [&](float high) {
    const Vec3 seen = camera->toScreen(effect.objTarget->position() + kUp * high);
    effect.objEff->setPosition({seen.x, seen.y, 0});
  };
  // Tries the place above the head first. If that, with the lines added by `makeRoom`, ends up too
  // high, the effect goes down to the chest for the rest of its life, so it cannot jump between
  // the two. The limit is the height of notices, and 115 less while one is showing: 352 becomes
  // 237.
  if (!effect.isLow) {
    put(kAboveDancer);
    makeRoom(effect);
    const float highest = noticeHigh_ - (isNoticeShown_ ? kApart : 0);
    if (effect.objEff->rect()->anchored().y <= highest) return;
    effect.isLow = true;
    // Lines were counted for the place above the head, so they are counted afresh for the lower
    // one.
    effect.line = 0;
  }
  // Without room above the head it lies on the clothes, and leaves the face free.
  put(kOnChest);
  makeRoom(effect);
}

// Dancers stand side by side: what came later goes a line higher, and stays there.
void UIEffectDance::makeRoom(Effect& effect) const {
  Rect& rect = *effect.objEff->rect();
  // Must be the bare place that `put` has just set; otherwise the lines would be added again each
  // frame.
  const Vec2 at = rect.anchored();
  for (const Effect& other : listEff_) {
    // Only effects added earlier are looked at, so of two that collide just the later one moves.
    if (&other == &effect) break;
    if (!other.objEff || !other.objTarget || other.objTarget == effect.objTarget) continue;
    const Rect& beside = *other.objEff->rect();
    const float high = at.y + rect.height() * float(effect.line) - beside.anchored().y;
    // They collide when they overlap both sideways and in height. `line` only grows here, so the
    // effect does not drop back when its neighbour goes.
    if (std::abs(at.x - beside.anchored().x) < (rect.width() + beside.width()) / 2 &&
        std::abs(high) < rect.height())
      ++effect.line;
  }
  rect.setAnchored(at + Vec2(0, rect.height() * float(effect.line)));
}

bool UIEffectDance::advance(Effect& effect) {
  const float seconds = loop().frameSeconds();
  // Effects over a dancer end at once when the dancer is gone; notices have no target to lose.
  if (!effect.objEff || (!effect.isNotice() && !effect.objTarget)) return false;
  if (effect.timeBegin > 0) {
    effect.timeBegin -= seconds;
    return true;
  }
  effect.time -= seconds;
  // The effect ends only below zero, so a notice with no time at all is over on its first counted
  // frame.
  if (effect.time < 0) return false;
  effect.objEff->setActive(true);
  if (effect.isNotice()) return true;

  constexpr float kGrown = 0.7f, kShrinks = 0.3f, kBadge = 0.6f, kWide = 4;
  const bool isBonus = effect.isBonus();
  if (isBonus && !effect.objEff->find("Bonus")) addBonus(effect);
  place(effect);
  // The share of the remaining way that the scale covers per frame.
  const float scale = isBonus ? kBadge : effect.offsetScale, share = isBonus ? 0.3f : 0.5f;
  Vec3 goal(scale);
  // In the last 0.3 seconds a bonus shrinks to nothing, while the others are drawn out to four
  // times their width and flattened.
  if (effect.time < kShrinks) goal = isBonus ? Vec3(0) : Vec3(kWide * scale, 0, 0);
  const bool isMoving = effect.time >= kGrown || effect.time < kShrinks;
  // Of the usual one second, the first 0.3 approach the goal and the last 0.3 leave it. In between
  // the scale is set exactly, since the approach alone would never quite get there.
  effect.objEff->setLocalScale(isMoving ? lerp(effect.objEff->localScale(), goal, share) : goal);
  return true;
}
