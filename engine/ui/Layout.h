#pragma once
#include "engine/ui/Widget.h"

namespace engine {

// Places the active children of its object one after the other, in their order. A child keeps its size,
// unless `stretch` makes it as wide as the column or as high as the row.
class Layout : public Widget {
 public:
  void setSpacing(float spacing);
  float spacing() const { return spacing_; }
  void setPadding(Vec4 padding);  // left, bottom, right, top
  Vec4 padding() const { return padding_; }
  // Where the children stand together: (0, 1) is the upper left, (0.5, 0.5) the middle.
  void setAlign(Vec2 align);
  Vec2 align() const { return align_; }
  void setStretch(bool stretch);  // across
  bool stretch() const { return stretch_; }
  void setFollow(bool follow);  // its own length becomes that of all children
  bool follow() const { return follow_; }

  void created() override;

 protected:
  explicit Layout(int axis) : axis_(axis) {}
  void attached() override;
  void arrange() override;
  void resized() override {
    if (awake()) arrangeLater();
  }

 private:
  template <class V>
  void set(V& value, const V& to);

  int axis_;
  float spacing_ = 0;
  Vec4 padding_{0};
  Vec2 align_{0, 1};
  bool stretch_ = false, follow_ = false;
  std::vector<Rect*> children_;  // while arranging
};

class Row : public Layout {
 public:
  Row() : Layout(0) {}
};

class Column : public Layout {
 public:
  Column() : Layout(1) {}
};

}  // namespace engine
