#pragma once
#include <string_view>
#include <vector>

#include "engine/core/Component.h"
#include "engine/core/clipTargets.h"
#include "engine/ui/Area.h"

namespace engine {

class Widget;

// Where a UI object lies in its parent. In canvas units: the screen is 1080 high, y grows up.
//
// Two anchors are points of the parent, from (0, 0) at its lower left to (1, 1). Where they are one point,
// the object has a size of its own; where they lie apart, it grows with its parent. The pivot is the object's
// own point that is placed, and about which it turns and scales.
//
// Every value is current when it is read, also after a text or a row around it has changed.
class Rect final : public Component, public PositionTarget {
 public:
  Vec2 size() const;
  float width() const { return size().x; }
  float height() const { return size().y; }
  void setSize(Vec2 size);  // whatever the anchors
  void setWidth(float width) { setSize({width, size().y}); }
  void setHeight(float height) { setSize({size().x, height}); }

  // The pivot's place, counted from the anchors. Clips change it too.
  Vec2 anchored() const;
  void setAnchored(Vec2 position);
  void setLaidOutPosition(Vec3 position) override { setAnchored(Vec2(position)); }
  void setAnchoredX(float x) { setAnchored({x, anchored().y}); }
  void setAnchoredY(float y) { setAnchored({anchored().x, y}); }

  Vec2 anchorMin() const { return anchorMin_; }
  Vec2 anchorMax() const { return anchorMax_; }
  void setAnchors(Vec2 min, Vec2 max);
  void setAnchorMin(Vec2 min) { setAnchors(min, anchorMax_); }
  void setAnchorMax(Vec2 max) { setAnchors(anchorMin_, max); }
  void setAnchor(Vec2 point) { setAnchors(point, point); }
  // Also sets the pivot and lets the object lie against that place: "center", "left", "top right", "stretch",
  // "stretch top" (as wide as the parent, at its top), "stretch left", and so on.
  void anchorTo(std::string_view place);

  Vec2 pivot() const { return pivot_; }
  void setPivot(Vec2 pivot);  // moves the picture, not the pivot

  // How much larger it is than what lies between its anchors.
  Vec2 sizeDelta() const;
  void setSizeDelta(Vec2 delta);
  // From the edges between the anchors to its own, counted inwards: left, bottom, right, top.
  Vec4 offsets() const;
  void setOffsets(Vec4 offsets);
  void setOffsets(float all) { setOffsets(Vec4(all)); }

  // Of what is written on it: that of the surfaces on this object. None: ask the parent.
  const Color* textColor() const;

  // About the pivot, in its object's local space.
  Area area() const;
  // On the screen, in pixels: the smallest upright rectangle around it.
  Area onScreen() const;
  bool contains(Vec2 pixel) const;    // also when it is turned
  Vec2 fromScreen(Vec2 pixel) const;  // into the local space

 protected:
  void attached() override;
  void becameEnabled() override;
  void becameDisabled() override;
  void destroyed() override;
  void parentChanged(Keep keep) override;
  void childrenChanged() override;
  void poseChanged() override;

 private:
  friend class Widget;
  friend class Painter;
  friend class Layout;
  Rect* parent() const;
  Area parentArea() const;
  Vec2 ownAnchored() const;
  void place();
  void placeChildren();
  void tellSize();
  void askParent();  // to arrange its children

  Vec2 anchorMin_{0.5f}, anchorMax_{0.5f}, pivot_{0.5f}, delta_{100}, anchored_{0};
  // What follows from these and the parent. `placed_` is the local position that was set last: another one
  // means that somebody has moved the object directly.
  Vec2 size_{100}, reference_{0}, placed_{0};
  std::vector<Widget*> widgets_;  // of the same object
  Widget* arranger_ = nullptr;    // the row or column that places the children
};

}  // namespace engine
