/*
 * Ties a widget to its object's Rect: attaching adds a Rect where there is none and enters the
 * widget in its list.
 */
#include "engine/ui/Widget.h"

#include "engine/ui/Arrangements.h"
#include "engine/ui/Painter.h"

namespace engine {

void Widget::attached() {
  if (!object().rect()) object().add<Rect>();
  rect().widgets_.push_back(this);
}

void Widget::destroyed() {
  if (Rect* rect = object().rect()) {
    std::erase(rect->widgets_, this);
    // Else the Rect would keep a pointer to a destroyed widget.
    if (rect->arranger_ == this) rect->arranger_ = nullptr;
  }
  changed();
}

void Widget::changed() { painterChanged(); }

void Widget::arrangeLater() { arrangeWhenRead(*this); }

void Graphic::setColor(Color color) {
  if (color == color_) return;
  color_ = color;
  changed();
}

}  // namespace engine
