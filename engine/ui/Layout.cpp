/*
 * Lines up the active children of an object along one axis, 0 for rows and 1 for columns. A setter
 * stores its value and asks for an arrangement later. arrange() then measures all children before
 * it places the first, as the alignment needs their whole length.
 */
#include "engine/ui/Layout.h"

#include "engine/templates/Reader.h"

namespace engine {

void Layout::attached() {
  Widget::attached();
  rect().arranger_ = this;
}

void Layout::created() { arrangeLater(); }

template <class V>
void Layout::set(V& value, const V& to) {
  // An equal value asks for nothing. Before the layout is awake the value is just stored, as
  // created() asks for the first arrangement.
  if (value == to) return;
  value = to;
  if (awake()) arrangeLater();
}

void Layout::setSpacing(float spacing) { set(spacing_, spacing); }
void Layout::setPadding(Vec4 padding) { set(padding_, padding); }
void Layout::setAlign(Vec2 align) { set(align_, align); }
void Layout::setStretch(bool stretch) { set(stretch_, stretch); }
void Layout::setFollow(bool follow) { set(follow_, follow); }

void Layout::arrange() {
  const int along = axis_, across = 1 - axis_;
  // Worked out anew at each call, because setSize() below may change the rectangle.
  auto inner = [&] {
    Area area = rect().area();
    return Area{area.min + Vec2(padding_.x, padding_.y), area.max - Vec2(padding_.z, padding_.w)};
  };
  children_.clear();
  float length = 0;
  for (auto& child : object().children()) {
    Rect* each = child->rect();
    if (!each || !child->activeSelf()) continue;
    each->setAnchor({0, 1});
    if (stretch_) {
      Vec2 size = each->size();
      size[across] = inner().size()[across];
      each->setSize(size);
    }
    length += each->size()[along] + (children_.empty() ? 0 : spacing_);
    children_.push_back(each);
  }
  if (follow_) {
    Vec2 size = rect().size();
    size[along] = length + (axis_ == 0 ? padding_.x + padding_.z : padding_.y + padding_.w);
    rect().setSize(size);
  }

  const Area area = inner();
  // Only the part along the axis is used. In a row 100 wide with children of 20 and 30 and a
  // spacing of 10, length is 60 and 40 are free; an align of 0.5 puts them at 20 and 50.
  const Vec2 free = area.size() - Vec2(length);
  // Rows run to the right, columns down.
  float place = axis_ == 0 ? area.min.x + free.x * align_.x : area.max.y - free.y * (1 - align_.y);
  for (Rect* each : children_) {
    Vec2 size = each->size(), low;
    low[along] = axis_ == 0 ? place : place - size.y;
    low[across] = area.min[across] + (area.size()[across] - size[across]) * align_[across];
    Vec2 upperLeft(rect().area().min.x, rect().area().max.y);
    // The anchor is the upper left corner, so the place of the pivot is counted from there.
    each->setAnchored(low + size * each->pivot() - upperLeft);
    place += (axis_ == 0 ? 1.f : -1.f) * (size[along] + spacing_);
  }
}

template <class T>
static std::vector<Field<T>> fields() {
  return {field("spacing", &Layout::spacing, &Layout::setSpacing),
          field("padding", &Layout::padding, &Layout::setPadding),
          field("align", &Layout::align, &Layout::setAlign),
          field("stretch", &Layout::stretch, &Layout::setStretch),
          field("follow", &Layout::follow, &Layout::setFollow)};
}

static const Registered<Row> registeredRow("Row", fields<Row>(), {"Rect"});
static const Registered<Column> registeredColumn("Column", fields<Column>(), {"Rect"});

}  // namespace engine
