#pragma once
#include "engine/core/Component.h"
#include "engine/core/Object.h"
#include "engine/core/clipTargets.h"
#include "engine/ui/Rect.h"

namespace engine {

class Painter;
struct PaintState;

// What a UI object can carry: a picture, a text, a button, a rule for its children. It brings a Rect along if
// the object has none.
class Widget : public Behaviour {
 public:
  Rect& rect() const { return *object().rect(); }

  // Drawing goes from the back to the front: an object, then its children in order. `surround` changes how
  // the object and all below it come out.
  virtual void surround(PaintState& /*state*/) const {}
  virtual void draw(Painter& /*painter*/) {}
  // In front of the children; only asked for when `hasOverlay`.
  virtual bool hasOverlay() const { return false; }
  virtual void drawOverlay(Painter& /*painter*/) {}
  // What a finger at this point of the rectangle (local space) meets here.
  enum class Touch {
    Nothing,  // unless another component of the object takes it
    Taken,
    Hole  // it reaches what lies behind, whatever else the object has
  };
  virtual Touch touch(Vec2 /*point*/) const { return Touch::Nothing; }
  // A press on it, or on something in it, is not one on what holds it: a tap on a window must not close it,
  // though the backdrop around it is a button.
  virtual bool solid() const { return false; }
  // The colour of texts on it that have none of their own.
  virtual const Color* textColor() const { return nullptr; }

 protected:
  friend class Rect;
  void attached() override;
  void destroyed() override;
  void changed();  // it looks different now

  // Sizes and places by a rule are worked out when somebody reads one: `arrange` then runs once, however much
  // has changed before.
  void arrangeLater();
  virtual void arrange() {}
  virtual void resized() {}  // its rectangle has another size

 private:
  friend struct Arrangements;
  bool due_ = false;
};

// Something with a colour, which clips can animate.
class Graphic : public Widget, public ColorTarget {
 public:
  virtual Color color() const { return color_; }
  void setColor(Color color) override;
  void setOpacity(float opacity) { setColor({Vec3(color()), opacity}); }

  // Without taps, fingers reach what lies behind.
  void setTakesTaps(bool takes) { takesTaps_ = takes; }
  bool takesTaps() const { return takesTaps_; }
  Touch touch(Vec2) const override { return takesTaps_ && color().a > 0 ? Touch::Taken : Touch::Nothing; }

 protected:
  Color color_{1, 1, 1, 1};
  bool takesTaps_ = true;
};

}  // namespace engine
