#pragma once
#include "engine/ui/Widget.h"

namespace engine {

// Places the active children of its object one after the other, in their order. A child keeps its size,
// unless `stretch` makes it as wide as the column or as high as the row.
class Layout : public Widget {
 public:
  void setSpacing(float spacing);
  void setPadding(Vec4 padding);  // left, bottom, right, top
  void setAlign(
      Vec2 align);  // where the children stand together: (0, 1) is the upper left, (0.5, 0.5) the middle
  void setStretch(bool stretch);  // across
  void setFollow(bool follow);    // its own length becomes that of all children

 protected:
  explicit Layout(int axis) : axis_(axis) {}
  void attached() override;
  void becameEnabled() override { arrangeLater(); }
  void arrange() override;
  void resized() override { arrangeLater(); }

 private:
  int axis_;
  float spacing_ = 0;
  Vec4 padding_{0};
  Vec2 align_{0, 1};
  bool stretch_ = false, follow_ = false;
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
