/*
 * Works out the local position and size of a UI object from its anchors, pivot and size delta, and
 * from its parent's rectangle. The setters store their values and end in place(), the one step
 * that computes both. A new size goes down to the children, on to the widgets of the object, and
 * up to a parent that arranges its children. Other code may also move the object directly;
 * comparing its position with `placed_` reveals this, and the move is then kept as a new offset
 * from the anchors.
 */
#include "engine/ui/Rect.h"

#include <algorithm>
#include <limits>

#include "engine/core/Object.h"
#include "engine/templates/Reader.h"
#include "engine/ui/Arrangements.h"
#include "engine/ui/Painter.h"
#include "engine/ui/Widget.h"

namespace engine {

// A plain object that holds parts of the UI is as large as its parent.
static void makeHolder(Object& object) {
  // parent() looks just one object up, so a gap in the chain would cut a rectangle off from those
  // above. Attaching one here runs attached() for it, which closes the next gap further up. With
  // no rectangle above, the object is outside the UI and stays plain.
  Object* above = object.parent();
  while (above && !above->rect()) above = above->parent();
  if (object.rect() || !above) return;
  auto& rect = static_cast<Rect&>(object.attach(newComponent<Rect>()));
  rect.anchorTo("stretch");
  rect.setOffsets(0);
}

void Rect::attached() {
  if (object().rect_) throw std::logic_error(object().path() + " has two rectangles");
  object().rect_ = this;
  // It stands first, since the others of its object need it when they are copied.
  auto& all = object().components_;
  // The new component is the last one: [A, B, Rect] becomes [Rect, A, B], and the others keep
  // their order.
  std::rotate(all.begin(), all.end() - 1, all.end());
  watchPose();
  // The parent's rectangle has to exist before place() reads its area. The children are placed
  // explicitly, since place() reaches them only when the size changes.
  if (object().parent()) makeHolder(*object().parent());
  place();
  placeChildren();
}

void Rect::destroyed() {
  // The object may live on, and its children with it.
  if (object().rect_ == this) object().rect_ = nullptr;
}

Rect* Rect::parent() const { return object().parent() ? object().parent()->rect() : nullptr; }

// Counted from the parent's pivot, as local positions are: 200 x 100 with the pivot (0.5, 0) spans
// (-100, 0) to (100, 100). Reads `size_` and not size(), so that placing doesn't set off an
// arrangement.
Area Rect::parentArea() const {
  Rect* parent = this->parent();
  return parent ? Area{-parent->pivot_ * parent->size_, (1.f - parent->pivot_) * parent->size_} : Area();
}

// --- What follows from the anchors

static Vec2 mix(Vec2 from, Vec2 to, Vec2 part) { return from + (to - from) * part; }

// With the reference at 100 and an offset of 20 the object was placed at 120; found at 150, it has
// been moved, and the offset is 50.
Vec2 Rect::ownAnchored() const {
  Vec2 now(object().position_);
  return now == placed_ ? anchored_ : now - reference_;
}

void Rect::place() {
  Area parent = parentArea();
  // Has to come before `reference_` changes, since a direct move is measured from the old one.
  anchored_ = ownAnchored();
  reference_ = parent.at(mix(anchorMin_, anchorMax_, pivot_));
  placed_ = reference_ + anchored_;
  if (placed_ != Vec2(object().position_)) object().setLocalPosition({placed_, object().position_.z});
  // In a parent 400 wide, anchors at 0.25 and 0.75 and a delta of 20 give 400 * 0.5 + 20 = 220. An
  // unchanged size ends the walk down the tree here.
  Vec2 size = parent.size() * (anchorMax_ - anchorMin_) + delta_;
  if (size == size_) return;
  size_ = size;
  tellSize();
}

void Rect::placeChildren() {
  for (auto& child : object().children())
    if (Rect* rect = child->rect()) rect->place();
  painterChanged();
}

// The children are in place before the widgets hear of the new size. The loop goes by index, which
// stays valid if a widget joins `widgets_` meanwhile.
void Rect::tellSize() {
  placeChildren();
  for (size_t i = 0; i < widgets_.size(); ++i) widgets_[i]->resized();
  askParent();
}

void Rect::askParent() {
  if (!awake()) return;
  if (Rect* parent = this->parent())
    if (parent->arranger_) parent->arranger_->arrangeLater();
}

// For Keep::World the offset is derived from the position that the object already has, so place()
// leaves it there and only the size can follow the new parent. Otherwise the offset stays and is
// counted from the new parent's anchors.
void Rect::parentChanged(Keep keep) {
  if (keep == Keep::World) {  // it stands where it should, whatever the new anchors
    reference_ = parentArea().at(mix(anchorMin_, anchorMax_, pivot_));
    anchored_ = Vec2(object().position_) - reference_;
    placed_ = Vec2(object().position_);
  }
  place();
  askParent();
  painterChanged();
}

void Rect::childrenChanged() {
  if (arranger_ && awake()) arranger_->arrangeLater();
  painterChanged();
}

void Rect::becameEnabled() {
  askParent();
  painterChanged();
}

void Rect::becameDisabled() {
  askParent();
  painterChanged();
}

void Rect::poseChanged() { painterChanged(); }

// --- Values

Vec2 Rect::size() const {
  settleArrangements();
  return size_;
}

// The reverse of the sum in place(): 300 wide in a parent of 400 with anchors at 0 and 1 needs a
// delta of -100.
void Rect::setSize(Vec2 size) { setSizeDelta(size - parentArea().size() * (anchorMax_ - anchorMin_)); }

Vec2 Rect::sizeDelta() const {
  settleArrangements();
  return delta_;
}

void Rect::setSizeDelta(Vec2 delta) {
  if (delta == delta_) return;
  delta_ = delta;
  place();
}

Vec2 Rect::anchored() const {
  settleArrangements();
  return ownAnchored();
}

void Rect::setAnchored(Vec2 position) {
  anchored_ = position;
  placed_ = Vec2(object().position_);  // so that `place` takes the new value
  place();
}

// The offset keeps its number, so the object moves along with the anchors: from 0 to 1 in a parent
// 400 wide, an offset of 10 goes from 10 to 410. Taking ownAnchored() first saves a direct move
// from being lost.
void Rect::setAnchors(Vec2 min, Vec2 max) {
  anchored_ = ownAnchored();
  placed_ = Vec2(object().position_);
  anchorMin_ = min;
  anchorMax_ = max;
  place();
}

void Rect::setPivot(Vec2 pivot) {
  if (pivot == pivot_) return;
  anchored_ = ownAnchored();
  placed_ = Vec2(object().position_);
  pivot_ = pivot;
  place();
  placeChildren();  // they are counted from the pivot
}

// Words are searched for anywhere, in any order; "center" matches none and leaves 0.5. The pivot
// is taken before "stretch" pulls the anchors apart: "stretch top" gives the anchors (0, 1) and
// (1, 1) and the pivot (0.5, 1).
void Rect::anchorTo(std::string_view place) {
  auto has = [&](std::string_view word) { return place.find(word) != place.npos; };
  Vec2 min(0.5f), max(0.5f);
  if (has("left")) min.x = max.x = 0;
  if (has("right")) min.x = max.x = 1;
  if (has("bottom")) min.y = max.y = 0;
  if (has("top")) min.y = max.y = 1;
  Vec2 pivot = min;
  if (has("stretch")) {
    bool upright = has("left") || has("right"), level = has("top") || has("bottom");
    if (!upright) min.x = 0, max.x = 1;
    if (!level) min.y = 0, max.y = 1;
  }
  setAnchors(min, max);
  setPivot(pivot);
}

Vec4 Rect::offsets() const {
  settleArrangements();
  Vec2 anchored = ownAnchored();
  Vec2 low = anchored - delta_ * pivot_, high = anchored + delta_ * (1.f - pivot_);
  return {low.x, low.y, -high.x, -high.y};
}

// Margins of 10 on the left and 30 on the right give low 10, high -30, a delta of -40 and, with
// the pivot at 0.5, an offset of -10. In a stretched parent of 400 that is 360 wide, from 10 to
// 370.
void Rect::setOffsets(Vec4 offsets) {
  Vec2 low(offsets.x, offsets.y), high(-offsets.z, -offsets.w);
  anchored_ = mix(low, high, pivot_);
  placed_ = Vec2(object().position_);
  delta_ = high - low;
  place();
}

const Color* Rect::textColor() const {
  for (Widget* widget : widgets_)
    if (const Color* color = widget->enabledSelf() ? widget->textColor() : nullptr) return color;
  return nullptr;
}

Area Rect::area() const {
  Vec2 size = this->size();
  return {-pivot_ * size, (1.f - pivot_) * size};
}

Area Rect::onScreen() const {
  // Starts inside out, so that the first corner sets both ends. All four are needed, because on a
  // turned object any of them can be the outermost.
  Area own = area(), all{Vec2(std::numeric_limits<float>::max()), Vec2(std::numeric_limits<float>::lowest())};
  for (Vec2 corner : {own.min, own.max, Vec2(own.min.x, own.max.y), Vec2(own.max.x, own.min.y)}) {
    Vec2 pixel(object().toWorld({corner, 0}));
    all = {glm::min(all.min, pixel), glm::max(all.max, pixel)};
  }
  return all;
}

// The pixel gets the object's own depth before it is turned back into local space.
Vec2 Rect::fromScreen(Vec2 pixel) const { return Vec2(object().toLocal({pixel, object().position().z})); }

bool Rect::contains(Vec2 pixel) const { return area().contains(fromScreen(pixel)); }

// --- In templates

static Field<Rect> anchorField() {  // a short way to say the three below it
  return Field<Rect>({"anchor",
                      [](Component& to, const Reader& reader, std::string_view name) {
                        static_cast<Rect&>(to).anchorTo(reader.get<std::string>(name));
                      },
                      {},
                      {}});
}

static Field<Rect> marginsField() {  // another way to say size and place
  return Field<Rect>({"margins",
                      [](Component& to, const Reader& reader, std::string_view name) {
                        static_cast<Rect&>(to).setOffsets(reader.get<Vec4>(name));
                      },
                      {},
                      {}});
}

// "size" is the delta: with anchors apart, -40 means 40 less than the room between them. "margins"
// writes the same delta and the offset too.
static const Registered<Rect> registered("Rect",
                                         {
                                             anchorField(),
                                             field("anchorMin", &Rect::anchorMin, &Rect::setAnchorMin),
                                             field("anchorMax", &Rect::anchorMax, &Rect::setAnchorMax),
                                             field("pivot", &Rect::pivot, &Rect::setPivot),
                                             field("size", &Rect::sizeDelta, &Rect::setSizeDelta),
                                             marginsField(),
                                             field("at", &Rect::anchored, &Rect::setAnchored),
                                         });

}  // namespace engine
