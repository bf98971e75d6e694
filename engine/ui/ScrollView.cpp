/*
 * Scrolls by moving the content's anchored position, and measures how far it is scrolled back from
 * the rectangles instead of storing it. Drags, the wheel, the glide and scrollTo() all change the
 * place through put(). In late() the view glides while no finger holds it, otherwise derives a
 * speed from the finger's movement for the glide to use later; then it fades the bar and calls the
 * listeners. The wheel's goal goes before that speed.
 */
#include "engine/ui/ScrollView.h"

#include <algorithm>
#include <cmath>
#include <optional>

#include "engine/core/Loop.h"
#include "engine/core/log.h"
#include "engine/templates/Reader.h"
#include "engine/ui/Group.h"
#include "engine/ui/Painter.h"
#include "engine/ui/paintBelow.h"

namespace engine {

void ScrollView::created() {
  if (!content_)
    for (const char* path : {"Content", "Viewport/Content"})
      if (Object* found = object().find(path)) setContent(*found);
}

void ScrollView::setContent(Object& content) {
  content_ = content;
  if (!content.rect()) content.add<Rect>();
  Rect& rect = *content.rect();
  const bool centered = rect.anchorMin() == Vec2(0.5f) && rect.anchorMax() == Vec2(0.5f);
  if (centered || rect.offsets() == Vec4(0)) {  // nothing was said about it
    // Read before the anchors change, since the size may depend on them. With pivot and anchors at
    // the upper left, content that grows extends down and to the right.
    Vec2 size = rect.size();
    rect.setPivot({0, 1});
    rect.setAnchors({0, 1}, horizontal_ ? Vec2(0, 1) : Vec2(1, 1));
    rect.setSize({horizontal_ ? size.x : window().width(), size.y});
    rect.setAnchored({0, 0});
  }
  Object& window = *content.parent();
  // A separate window needs a mask to cut the content. If this object is itself the window,
  // surround() does the clipping.
  if (&window != &object() && !window.get<Mask>()) window.add<Mask>();
  // Placing the content here must not count as a movement in the next late().
  last_ = scrolled();
}

// Both this and window() go through content_, so a content must have been set.
Rect& ScrollView::content() const { return *content_->rect(); }
Rect& ScrollView::window() const { return *content_->parent()->rect(); }

// From the upper left corner of the window to that of the content.
Vec2 ScrollView::scrolled() const {
  // The content's local position carries its area over into the window's coordinates. With both
  // upper edges at 0 and the content moved up by 150, y is 0 + 150 - 0 = 150.
  Area area = content().area(), window = this->window().area();
  Vec2 place(content_->localPosition());
  return {window.min.x - area.min.x - place.x, area.max.y + place.y - window.max.y};
}
// Content smaller than the window gives 0 and not a negative range, which also keeps the lower
// limit of the clamps below the upper one.
Vec2 ScrollView::range() const { return glm::max(content().size() - window().size(), Vec2(0)); }

void ScrollView::put(Vec2 scrolled) {
  Vec2 before = this->scrolled();
  if (!horizontal_) scrolled.x = before.x;
  if (!vertical_) scrolled.y = before.y;
  // Scrolling right moves the content left, hence the -1. Going from 100 to 130 adds 30 to the
  // anchored y, but takes 30 from the anchored x.
  if (scrolled != before) content().setAnchored(content().anchored() + (scrolled - before) * Vec2(-1, 1));
}

void ScrollView::scrollTo(Vec2 scrolled) {
  // If the speed or the goal stayed, glide() would carry the content away again.
  speed_ = Vec2(0);
  hasGoal_ = false;
  put(glm::clamp(scrolled, Vec2(0), range()));
}

void ScrollView::scrollIntoSight(const Rect& part) {
  const Area all = content().area(), own = part.area();
  const Vec2 at(part.object().localPosition());
  const Vec2 first{at.x + own.min.x - all.min.x, all.max.y - at.y - own.max.y};
  // The part is in full sight between two places: its end at the window's end, and its start at
  // the window's start. For a part at 500 that is 100 long in a window of 400 these are 200 and
  // 500, so 0 becomes 200, 300 stays and 600 becomes 500. If the part is longer than the window,
  // the outer min makes its start win.
  scrollTo(glm::min(glm::max(scrolled(), first + own.size() - window().size()), first));
}

// --- Fingers

// Beyond its end the content follows the finger less and less.
static float resisting(float place, float range, float window) {
  float over = place < 0 ? place : std::max(place - range, 0.f);
  // The stretch approaches the window's size but does not reach it: pulled 400 too far in a window
  // of 400, it is (1 - 1 / 1.55) * 400, about 142.
  float stretched = (1 - 1 / (std::abs(over) * 0.55f / std::max(window, 1.f) + 1)) * window;
  return std::clamp(place, 0.f, range) + std::copysign(stretched, over);
}

void ScrollView::touched(const Pointer&) {
  // finger_ is not set until a drag begins, so content beyond an end goes on springing back under
  // a mere touch.
  speed_ = Vec2(0);
  hasGoal_ = false;
}

// A list that runs one way leaves the other way to a list around it.
bool ScrollView::takesDrag(const Pointer& pointer) {
  // A drag that goes equally far both ways counts as vertical. While one finger drags, a second is
  // refused.
  Vec2 way = glm::abs(pointer.position - pointer.start);
  return content_ && finger_ == kNobody && (way.y >= way.x ? vertical_ : horizontal_);
}

void ScrollView::dragBegan(const Pointer& pointer) {
  finger_ = pointer.finger;
  pulled_ = scrolled();
}

void ScrollView::dragged(const Pointer& pointer) {
  if (pointer.finger != finger_) return;
  // The sum is kept without resistance, so the stretch depends on where the finger is and not on
  // the steps it took. Dividing by the scale turns pointer distances into the window's units: at
  // scale 2 a delta of 10 scrolls by 5. The lower limit avoids a division by zero.
  pulled_ += pointer.delta * Vec2(-1, 1) / std::max(window().object().worldScale().y, 1e-3f);
  Vec2 range = this->range(), size = window().size();
  put({resisting(pulled_.x, range.x, size.x), resisting(pulled_.y, range.y, size.y)});
}

void ScrollView::dragEnded(const Pointer& pointer) {
  if (pointer.finger == finger_) finger_ = kNobody;
}

bool ScrollView::wheel(float notches) {
  if (!content_ || (!vertical_ && !horizontal_)) return false;
  constexpr float kNotch = 160;
  // A view that scrolls both ways gives the wheel to the vertical one.
  Vec2 way = vertical_ ? Vec2(0, -notches) : Vec2(-notches, 0);
  // Notches add up while the content is still on its way: two quick ones of -1 from 0 aim at 160
  // and then 320, as far as the range allows.
  goal_ = glm::clamp((hasGoal_ ? goal_ : scrolled()) + way * kNotch, Vec2(0), range());
  hasGoal_ = true;
  speed_ = Vec2(0);
  return true;
}

void ScrollView::becameDisabled() {
  // A finger left here would make takesDrag() refuse later drags and keep late() from gliding.
  finger_ = kNobody;
  speed_ = Vec2(0);
}

// --- Movement

bool ScrollView::glide() {
  Vec2 now = scrolled(), next = now, range = this->range();
  const float seconds = loop().frameSeconds();
  if (hasGoal_) {
    // Takes 28% of the remaining way per call: from 160 away it moves 44.8, then about 32.3. The
    // last half unit is jumped, since the steps alone would only come ever closer.
    next = now + (goal_ - now) * 0.28f;
    if (glm::distance(next, goal_) < 0.5f) next = goal_, hasGoal_ = false;
  } else {
    for (int axis : {0, 1}) {
      float limit = std::clamp(now[axis], 0.f, range[axis]);
      if (std::abs(now[axis] - limit) > 0.01f) {  // springs back
        // The speed is carried into the spring, so content flung past an end is slowed there and
        // brought back instead of stopping dead.
        next[axis] = smoothDamp(now[axis], limit, speed_[axis], 0.1f, 1e6f, seconds);
        if (std::abs(next[axis] - limit) < 0.5f) next[axis] = limit, speed_[axis] = 0;
      } else if (speed_[axis] != 0) {
        // The power makes the slowing independent of the frame rate: a speed of 1000 is 120 after
        // one second, in however many frames.
        speed_[axis] *= std::pow(0.12f, seconds);
        if (std::abs(speed_[axis]) < 8) speed_[axis] = 0;
        next[axis] = now[axis] + speed_[axis] * seconds;
      }
    }
  }
  put(next);
  return next != now;
}

void ScrollView::late() {
  if (!content_) return;
  if (finger_ == kNobody) glide();
  Vec2 now = scrolled();
  // Blending evens out jerky frames: from rest, 10 units in 0.02 seconds are 500 per second, of
  // which 35%, or 175, is taken over. This is the speed with which glide() goes on after release.
  if (finger_ != kNobody) speed_ = glm::mix(speed_, (now - last_) / loop().frameSeconds(), 0.35f);
  bool moved = now != last_;
  // Stored before the listeners run, so if one of them scrolls, that counts as a movement in the
  // next frame.
  last_ = now;
  // Once nothing moves, the bar fades from 1 to 0 in 34 calls.
  float shown = moved || finger_ != kNobody ? 1 : std::max(barShown_ - 0.03f, 0.f);
  if (shown != barShown_) changed();
  barShown_ = shown;
  if (!moved) return;
  // An action may add another one, which can move the vector's storage. So the loop goes by index
  // and calls a copy.
  for (size_t i = 0; i < actions_.size(); ++i) {
    auto action = actions_[i];
    guarded("a scroll view", action);
  }
}

// --- Looks

void ScrollView::surround(PaintState& state) const {
  if (content_ && content_->parent() == &object()) state.clip = state.clip.shared(rect().onScreen());
}

// How much of the window belongs to a row that its edge cuts: nothing when all rows end before it.
float ScrollView::cutBy(int axis, bool isUpper) const {
  constexpr float kWhole = 6;  // a row that lacks no more than this
  const auto& rows = content().object().children();
  // The window in the content's coordinates, in which the rows' places are given too. Upper means
  // the larger coordinate: the top, or the right.
  const Area seen = window().area().moved(-Vec2(content_->localPosition()));
  float most = rows.empty() ? seen.size()[axis] : 0;  // a text is cut anywhere
  for (const auto& row : rows) {
    if (!row->activeSelf() || !row->rect()) continue;
    const Area place = row->rect()->area().moved(Vec2(row->localPosition()));
    const float above = place.max[axis] - seen.max[axis], below = seen.min[axis] - place.min[axis];
    if ((isUpper ? above : below) <= kWhole) continue;
    // The part of the row still in sight. With the window's top at 0, a row from -50 to 30 gives
    // 50; one wholly above, from 10 to 90, gives -10 and so changes nothing.
    most = std::max(most, isUpper ? seen.max[axis] - place.min[axis] : place.max[axis] - seen.min[axis]);
  }
  return most;
}

// Where it cuts a row, its edge has the colour of what lies below and then ever less of it.
void ScrollView::fade(Painter& painter) const {
  constexpr float kLong = 56, kBeyond = 2;  // the edge may lie within a pixel, which the row fills
  const bool isOwn = &window() == &rect();
  // Painting happens in this object's coordinates, so a window that is a child is moved by its
  // local position.
  const Area place = window().area().moved(isOwn ? Vec2(0) : Vec2(window().object().localPosition()));
  const Vec2 hiddenBefore = scrolled(), hiddenBehind = range() - hiddenBefore;
  const auto strip = [&](int axis, bool isUpper) {
    const float length = std::min(cutBy(axis, isUpper), kLong);
    if (length <= 0) return;
    const Area seen = window().onScreen();
    // First means the top or the left edge, where the box's top colour belongs; at the other two
    // edges the colours change places.
    const bool isFirst = isUpper == (axis == 1);
    const auto paint =
        paintBelow(object(), isFirst ? Vec2(seen.min.x, seen.max.y) : Vec2(seen.max.x, seen.min.y));
    if (!paint) return;
    Area strip = place;
    (isUpper ? strip.min : strip.max)[axis] = isUpper ? place.max[axis] - length : place.min[axis] + length;
    (isUpper ? strip.max : strip.min)[axis] += isUpper ? kBeyond : -kBeyond;
    Box box;
    box.sideways = axis == 0;
    (isFirst ? box.top : box.bottom) = *paint;
    (isFirst ? box.bottom : box.top) = Color(Vec3(*paint), 0);
    // Where one coat covers half, two cover three quarters.
    for (int i = 0; i < 2; ++i) painter.box(strip, box);  // so nothing dark ends at the edge
  };
  if (vertical_ && hiddenBefore.y > 1) strip(1, true);
  if (vertical_ && hiddenBehind.y > 1) strip(1, false);
  if (horizontal_ && hiddenBefore.x > 1) strip(0, false);
  if (horizontal_ && hiddenBehind.x > 1) strip(0, true);
}

// A thin bar tells where one is while it moves.
void ScrollView::drawOverlay(Painter& painter) {
  if (!content_) return;
  fade(painter);
  if (barShown_ <= 0) return;
  Vec2 all = content().size(), size = window().size(), range = this->range();
  Area place = rect().area();
  auto bar = [&](int axis) {
    // Leaves out a bar with nothing to scroll, and keeps the division by the range below from
    // meeting zero.
    if (range[axis] < 1) return;
    // In a view 416 long whose window shows 400 of 1600, the bar is 0.25 * 400 = 100 long, and
    // halfway down it starts at 0.5 * 300 + 8 = 158. The 8% minimum keeps it visible for very long
    // content.
    float length = std::max(size[axis] / all[axis], 0.08f) * (place.size()[axis] - 16);
    float part = std::clamp(scrolled()[axis] / range[axis], 0.f, 1.f);
    float from = part * (place.size()[axis] - 16 - length) + 8;
    Area bar =
        axis == 1
            ? Area{{place.max.x - 14, place.max.y - from - length}, {place.max.x - 6, place.max.y - from}}
            : Area{{place.min.x + from, place.min.y + 6}, {place.min.x + from + length, place.min.y + 14}};
    Box box;
    box.radius = 4;
    box.top = box.bottom = Color(0.17f, 0.15f, 0.32f, 0.35f * barShown_);
    painter.box(bar, box);
  };
  if (vertical_) bar(1);
  if (horizontal_) bar(0);
}

static const Registered<ScrollView> registered(
    "ScrollView",
    {
        field("vertical", &ScrollView::vertical, &ScrollView::setVertical),
        field("horizontal", &ScrollView::horizontal, &ScrollView::setHorizontal),
    },
    {"Rect"});

}  // namespace engine
