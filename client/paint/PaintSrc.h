#pragma once
#include <optional>
#include <string>

#include "client/paint/Sand.h"
#include "client/ui/MyScreen.h"
#include "client/ui/parts/MyButton.h"

// Painting on the beach: a flat piece of sand lies at the own character's feet, and what is painted on the
// screen shows on it.
class PaintSrc : public MyScreen {
 public:
  static PaintSrc& gI() { return engine::single<PaintSrc>(); }
  PaintSrc();

  enum Mode { MODE_PAINT, MODE_CLEAR, MODE_MOVE, kModes };
  int brushSize = 4, currentZoom = 100;  // pixels of the sand, percent
  Mode currentMode = MODE_PAINT;

  void show() override;
  void updateKey() override;
  bool goBack() override;
  void InitUI() override {}  // the display of the world is hidden
  void clearAll();
  // At a point of the painted area, counted from its upper left corner.
  void stroke(engine::Vec2 at);

  engine::TexturePtr mainTex;  // what is painted on, as it lies on the ground

 private:
  void loadModel();
  void setBrush(int size);
  void setZoom(int percent);
  void setMode(Mode mode);
  void move(glm::ivec2 by);
  void showSand();

  engine::Ref<engine::Object> paintModel_;
  std::optional<Sand> ground_, seen_;  // the same painting; the screen shows it larger, and has more pixels
  glm::ivec2 offset_{0};               // how far the enlarged sand is moved; 0 or less
  std::optional<glm::ivec2> last_;     // where the finger was

 public:  // bound from the template
  MyButton btnBack, btnBrush, btnZoom, btnClear, btnMode;
  engine::Ref<engine::Picture> sand;
};
