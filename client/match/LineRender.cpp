/*
 * Hangs a Trail just beyond each hand and colours it: cyan as a rule, random during the show time.
 * AddLineToObj has to find the hands first; until then there is nothing to paint or destroy.
 */
#include "client/match/LineRender.h"

#include "client/base/layers.h"
#include "client/world/Show.h"
#include "engine/core/Clock.h"

using namespace engine;

static constexpr Color kCyan{0, 1, 1, 0.5f};

static Object* firstChild(Object* object, int times) {
  for (; object && times > 0; --times) object = object->children().empty() ? nullptr : &object->child(0);
  return object;
}

void LineRender::AddLineToObj() {
  constexpr float kBeyond = 1.7f;
  Object* const root = object().findDeep("root");
  Object* const chest = root ? firstChild(root->find("hip"), 3) : nullptr;
  for (size_t i = 0; chest && i < trails_.size(); ++i) {
    Object* const forearm = firstChild(chest->find(i == 0 ? "Left_Shoulder" : "Right_Shoulder"), 2);
    Object* const hand = firstChild(forearm, 1);
    if (!hand) continue;
    Object& end = Object::make(i == 0 ? "LeftObjRender" : "RightObjRender", hand, layers::Trail);
    // Goes on in the forearm's direction: with the forearm at x 8 and the hand at 10, the end lies
    // at 11.7.
    end.setPosition(hand->position() + kBeyond * normalized(hand->position() - forearm->position()));
    Trail& trail = end.add<Trail>();
    trail.time = 0.5f;
    trail.startWidth = 3;
    trail.endWidth = 1;
    trails_[i] = trail;
  }
  paint(kCyan);
}

void LineRender::paint(Color color) {
  for (auto& each : trails_) {
    if (!each) continue;
    each->startColor = color;
    each->endColor = Color(Vec3(color), 0);
  }
}

void LineRender::frame() {
  constexpr int kEvery = 6;
  if (!Show::now().isShowTime) {
    // frames_ is 0 again after this, so cyan is restored once when the show time ends.
    if (std::exchange(frames_, 0) != 0) paint(kCyan);
    return;
  }
  if (++frames_ % kEvery != 0) return;
  const auto channel = [] { return gameClock().random(0.f, 1.f); };
  paint({channel(), channel(), channel(), kCyan.a});
}

void LineRender::destroyed() {
  // The ends are objects of their own under the hands, so removing this behaviour alone would
  // leave them there.
  for (auto& each : trails_)
    if (each) each->object().destroy();
}
