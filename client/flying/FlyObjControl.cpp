/*
 * Moves a thrown object from one person to another, frame by frame, and triggers the actions of
 * both. setPos turns the template's settings into absolute heights and speeds per frame, in place,
 * so it may run only once per object. It has to come before the first frame, since an object that
 * isn't flying counts as ended and is destroyed after timeDestroy. A straight path measures the
 * progress, while the height is worked out separately in nextHeight.
 */
#include "client/flying/FlyObjControl.h"

#include <algorithm>

#include "client/characters/Mirel.h"
#include "client/people/interactions.h"
#include "client/world/Load.h"
#include "engine/core/Clock.h"
#include "engine/core/Loop.h"
#include "engine/templates/Reader.h"

using namespace engine;

static const Registered<FlyObjControl> registered(
    "FlyObjControl",
    {field("yStart", &FlyObjControl::yStart), field("yMiddle", &FlyObjControl::yMiddle),
     field("yEnd", &FlyObjControl::yEnd), field("vFly", &FlyObjControl::vFly),
     field("autoSetVY", &FlyObjControl::autoSetVY), field("vYStart", &FlyObjControl::vYStart),
     field("vYEnd", &FlyObjControl::vYEnd), field("RandomPosEnd", &FlyObjControl::RandomPosEnd),
     field("RandomRange", &FlyObjControl::RandomRange), field("RandomRotate", &FlyObjControl::RandomRotate),
     field("vRotate", &FlyObjControl::vRotate), field("IsBumeran", &FlyObjControl::IsBumeran),
     field("actionEndFrom", &FlyObjControl::actionEndFrom), field("actionEndTo", &FlyObjControl::actionEndTo),
     field("timeDestroy", &FlyObjControl::timeDestroy)});

static void show(const Object& effect, const char* part, bool isShown) {
  if (Object* const found = effect.find(part)) found->setActive(isShown);
}

// Whoever has left meanwhile does nothing.
static void react(int32_t id, int16_t action, int32_t partner) {
  // An action of 0 means none, so the person isn't even looked up.
  Mirel* const who = action == 0 ? nullptr : Load::gI().getMirel(id);
  if (!who) return;
  onActionInterractNPC({.first = {.id = id}, .second = {}, .action = action});
  if (who->isOwn()) who->IDInteract = partner;
}

// Each axis is drawn separately, and the sign of a limit doesn't matter: 3 and -3 both give -3 to
// 3.
static Vec3 byChance(Vec3 most) {
  const auto upTo = [](float value) { return gameClock().random(-std::abs(value), std::abs(value)); };
  return {upTo(most.x), upTo(most.y), upTo(most.z)};
}

void FlyObjControl::created() {
  show(object(), "objM", false);
  show(object(), "objE", false);
}

void FlyObjControl::setAction(int32_t IDFrom1, int32_t IDTo1, int16_t actionEndFrom1, int16_t actionEndTo1) {
  IDFrom_ = IDFrom1;
  IDTo_ = IDTo1;
  if (actionEndFrom1 != 0) actionEndFrom = actionEndFrom1;
  if (actionEndTo1 != 0) actionEndTo = actionEndTo1;
}

// --- The flight

void FlyObjControl::setPos(Vec3 startPos1, Vec3 endPos1) {
  if (RandomPosEnd) endPos1 += byChance(RandomRange);
  if (RandomRotate) vRotate = byChance(vRotate);
  // The start and the middle are counted from the height of the start, the end from that of the
  // target.
  yStart += startPos1.y;
  yMiddle += startPos1.y;
  yEnd += endPos1.y;
  startPos_ = curPos_ = {startPos1.x, yStart, startPos1.z};
  endPos_ = {endPos1.x, yEnd, endPos1.z};
  yEN_ = yEnd;
  distance_ = glm::distance(startPos_, endPos_);
  vFly /= 10;
  vYStart /= 100;
  vYEnd /= 100;
  object().setPosition(startPos_);
  // Without a way or a speed the divisions below would fail. Such an object just ends, and nobody
  // reacts.
  isFlying_ = distance_ > 0 && vFly > 0;
  if (!isFlying_) return;
  vDir_ = (endPos_ - startPos_) / distance_;
  if (autoSetVY) setArc();
  object().setRotation(lookRotation(vDir_));
  // One full circle in the time of the straight path: at 3 units a frame, 120 units take 40
  // frames, so it turns 9 degrees in each.
  vBumeran_ = 360 * vFly / distance_;
}

// Flatter on short ways, taller on long ones.
void FlyObjControl::setArc() {
  // Needs the absolute heights and the speed per frame from setPos. Both formulas for high meet at
  // a distance of 100, where the template's arc stays as it is; 60 units give 60 percent of its
  // height, 200 units 150 percent.
  const float between = (startPos_.y + endPos_.y) / 2, part = vFly / (distance_ / 2);
  const float high = distance_ < 100 ? distance_ : 50 + distance_ / 2;
  yMiddle = between + (yMiddle - between) * high / 100;
  vYStart = std::abs(yMiddle - yStart) * part / 10;
  vYEnd = std::abs(yMiddle - yEnd) * part / 12;
}

void FlyObjControl::frame() {
  if (!isFlying_) {
    timeEnd_ += loop().frameSeconds();
    if (timeDestroy == 0 || timeEnd_ > timeDestroy) object().destroy();
    return;
  }
  curPos_ += vDir_ * vFly;
  // The height is taken before the move, which would overwrite it.
  const float left = glm::distance(curPos_, endPos_), height = object().position().y;
  if (IsBumeran)
    object().turnAround((startPos_ + endPos_) / 2.f, kUp, vBumeran_);
  else
    object().setPosition(curPos_);
  const Vec3 place = object().position();
  object().setPosition({place.x, nextHeight(height, left), place.z});
  // Half a circle has brought a boomerang to its target, who therefore reacts now and not at the
  // end.
  if (!isMiddle_ && left <= distance_ / 2) {
    isMiddle_ = true;
    if (IsBumeran) react(IDTo_, actionEndTo, IDFrom_);
    show(object(), "objM", true);
  }
  object().setRotation(object().rotation() * fromEuler(vRotate));
  // The margin is wider than one frame's step, so the flight can't skip past its end.
  if (left < vFly + 3) doEndAction();
}

// The way down is the way up from the other side, moved to where it begins.
float FlyObjControl::nextHeight(float height, float left) {
  const float climb = std::clamp(vYStart, 0.f, 1.f), fall = std::clamp(vYEnd, 0.f, 1.f);
  if (left > distance_ / 2 + 1) {
    if (vYStart == 0 || yMiddle == yStart) return height;
    // While it climbs, the way down is worked out backwards from the end. With the end at 0, the
    // middle at 100 and a fall of 0.5 this stores 50, 75 and 87.5, which are later taken from the
    // back.
    yEN_ += (yMiddle - yEN_) * fall;
    listYN_.push_back(yEN_);
    return height + (yMiddle - height) * climb;
  }
  if (vYEnd == 0 || yMiddle == yEnd) return height;
  float next = height + (yEnd - height) * fall;
  if (!listYN_.empty()) {
    next = listYN_.back();
    listYN_.pop_back();
  }
  if (yMiddle <= yEnd) return next;
  // If the stored way begins above the present height, it is lowered by the gap to avoid a jump:
  // at 80 with 87.5 stored, the offset is 7.5.
  if (yOffset_ == 0 && next > height) yOffset_ = next - height;
  return next - yOffset_;
}

void FlyObjControl::doEndAction() {
  react(IDFrom_, actionEndFrom, IDTo_);
  if (!IsBumeran) react(IDTo_, actionEndTo, IDFrom_);
  isFlying_ = false;
  show(object(), "objS", false);
  show(object(), "objE", true);
}
