#pragma once
#include <functional>
#include <vector>

#include "engine/ui/Pointer.h"
#include "engine/ui/Widget.h"

namespace engine {

// Moves a large content behind a small window. The content's anchored y is how far it is scrolled down, its
// anchored -x how far to the right. At both ends it stretches and springs back.
//
// The content is the child "Content" or "Viewport/Content" unless another one is set. The window is the
// parent of the content, and cuts off what lies outside.
class ScrollView : public Widget, public DragTarget, public WheelTarget {
 public:
  Rect& content() const;
  void setContent(Object& content);
  Rect& window() const;

  void setVertical(bool on) { vertical_ = on; }
  bool vertical() const { return vertical_; }
  void setHorizontal(bool on) { horizontal_ = on; }
  bool horizontal() const { return horizontal_; }

  // How far it is scrolled, and how far it can be. While it stretches it is beyond either end.
  Vec2 scrolled() const;
  Vec2 range() const;
  void scrollTo(Vec2 scrolled);  // within the range; ends any movement
  void scrollToEnd() { scrollTo(range()); }
  void scrollIntoSight(const Rect& part);  // a child of the content; no further than needed

  // In each frame with a movement, also when the content was moved by code.
  void addOnScroll(std::function<void()> action) { actions_.push_back(std::move(action)); }
  bool dragging() const { return finger_ != kNobody; }

  void created() override;
  void late() override;
  void surround(PaintState& state) const override;
  bool hasOverlay() const override { return true; }
  void drawOverlay(Painter& painter) override;

  void touched(const Pointer& pointer) override;
  bool takesDrag(const Pointer& pointer) override;
  void dragBegan(const Pointer& pointer) override;
  void dragged(const Pointer& pointer) override;
  void dragEnded(const Pointer& pointer) override;
  bool wheel(float notches) override;

 protected:
  void becameDisabled() override;

 private:
  static constexpr int kNobody = -1;
  void put(Vec2 scrolled);
  bool glide();  // whether it has moved by itself
  float cutBy(int axis, bool isUpper) const;
  void fade(Painter& painter) const;

  Ref<Object> content_;
  std::vector<std::function<void()>> actions_;
  Vec2 pulled_{0};  // where the finger has it, without the resistance at the ends
  Vec2 speed_{0}, goal_{0}, last_{0};
  bool vertical_ = true, horizontal_ = false, hasGoal_ = false;
  int finger_ = kNobody;
  float barShown_ = 0;
};

}  // namespace engine
