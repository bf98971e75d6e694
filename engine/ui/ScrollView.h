#pragma once
#include <functional>

#include "engine/ui/Pointer.h"
#include "engine/ui/Widget.h"

namespace engine {

// Moves a large content behind a small window. The content's anchored y is how far it is scrolled down, its
// anchored -x how far to the right. At both ends it stretches and springs back.
//
// The content is the child "Content" or "Viewport/Content" unless another one is set. The window is the
// parent of the content, and cuts off what lies outside.
class ScrollView : public Widget, public PressTarget, public DragTarget, public WheelTarget {
 public:
  Rect& content() const;
  void setContent(Object& content);
  Rect& window() const;

  void setVertical(bool on) { vertical_ = on; }
  void setHorizontal(bool on) { horizontal_ = on; }

  // How far it is scrolled, and how far it can be. Beyond either end while it stretches.
  Vec2 scrolled() const;
  Vec2 range() const;
  void scrollTo(Vec2 scrolled);  // within the range; stops a movement
  void scrollToEnd() { scrollTo(range()); }

  // On every movement, also when the content was moved by code.
  void addOnScroll(std::function<void()> action) { actions_.push_back(std::move(action)); }
  bool dragging() const { return finger_ >= 0; }

  void created() override;
  void late() override;
  void draw(Painter& painter) override;
  bool takesTap(Vec2) const override { return true; }
  void pointerDown(const Pointer& pointer) override;
  bool takesDrag(const Pointer& pointer) override;
  void dragBegan(const Pointer& pointer) override;
  void dragged(const Pointer& pointer) override;
  void dragEnded(const Pointer& pointer) override;
  bool wheel(float notches) override;

 protected:
  void becameDisabled() override;

 private:
  void put(Vec2 scrolled);
  void glide();

  Ref<Object> content_;
  std::vector<std::function<void()>> actions_;
  Vec2 dragFrom_{0}, contentFrom_{0}, speed_{0}, goal_{0}, told_{0};
  bool vertical_ = true, horizontal_ = false, hasGoal_ = false;
  int finger_ = -1;
  int64_t movedAt_ = 0;
};

}  // namespace engine
