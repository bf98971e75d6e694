#include "client/shell/ScaleGUI.h"

#include "engine/render/Window.h"

void ScaleGUI::initScaleGUI() {
  scaleH = float(engine::window().height()) / 640;
  WIDTH = float(engine::window().width()) / scaleH;
  HEIGHT = float(engine::window().height()) / scaleH;
}
