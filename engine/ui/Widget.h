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
  // Whether a finger at this point of the rectangle (local space) stops here.
  virtual bool takesTap(Vec2 /*point*/) const { return false; }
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
  bool takesTap(Vec2) const override { return takesTaps_ && color().a > 0; }

 protected:
  Color color_{1, 1, 1, 1};
  bool takesTaps_ = true;
};

}  // namespace engine
