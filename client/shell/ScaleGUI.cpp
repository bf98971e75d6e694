/*
 * Converts the window's size from pixels to interface units: a 1280 pixel width at 2 pixels a unit
 * gives 640. The three fields are a snapshot and change only when this runs again.
 */
#include "client/shell/ScaleGUI.h"

#include "engine/render/Window.h"
#include "engine/ui/spaces.h"

void ScaleGUI::initScaleGUI() {
  scaleH = engine::pixelsPerGuiUnit();
  WIDTH = float(engine::window().width()) / scaleH;
  HEIGHT = float(engine::window().height()) / scaleH;
}
