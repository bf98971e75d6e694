#pragma once
#include <memory>
#include <span>
#include <vector>

#include "engine/core/Singles.h"
#include "engine/resources/Texture.h"
#include "engine/ui/PaintState.h"

namespace engine {

class Object;
class TextBlock;

// A surface with round corners. The lengths are canvas units.
struct Box {
  Color top{1, 1, 1, 1}, bottom{1, 1, 1, 1};
  bool sideways = false;  // the first colour is at the left, the second one at the right
  float radius = 0;
  float border = 0;
  Color borderColor{0, 0, 0, 0};
  float softness = 0;  // of the edge, for shadows and light
  Area hidden;         // something opaque comes over this part: it need not be drawn
};

// Draws the UI in a few goes: what shares a texture is drawn together wherever nothing else lies between.
// What it made stays until something changes.
class Painter {
 public:
  Painter();
  ~Painter();

  // --- For widgets, while they draw: places in the local space of their object.
  void box(const Area& place, const Box& box);
  // `part` of the texture: left, top, right, bottom in 0..1.
  void picture(const Texture* texture, const Area& place, Vec4 part, Color color, float radius = 0);
  // `lit`: how much whiter the letters are at the top, or below 0 how much darker at the bottom.
  void text(const TextBlock& text, Vec2 topLeft, float lit = 0);
  float unit() const { return units_.y; }  // in pixels
  float opacity() const { return state_.opacity; }
  void putWorldOutOfFocus() { isOutOfFocus_ = !keepsFocus_; }
  void keepWorldInFocus() { keepsFocus_ = true; }  // for what is drawn later

  // --- For the engine
  void build();        // works out what to draw, when something has changed
  void draw();         // needs the window's context
  bool fillsScreen();  // an opaque surface hides all that lies behind the UI
  void change() { stale_ = true; }

  struct Figures {
    size_t builds, vertices, drawCalls;
  };
  Figures figures() const;

 private:
  struct Corner;
  struct Shape;
  struct Vertex;
  struct Batch;
  struct Piece;
  struct Gpu;

  void visit(Object& object, const PaintState& from);
  void stand(const Object& object, const PaintState& state);  // from here on widgets of this object draw
  Vec2 onScreen(Vec2 local) const { return origin_ + across_ * local.x + up_ * local.y; }
  void hideIfFull(const Area& surface);
  void beginPiece(const Texture* texture, const Area& bounds, bool large = false);
  void quad(const Corner* corners, const Shape& shape);        // cut to the clip
  void put(const Corner* corners, size_t count, Shape shape);  // as it is
  void sort();
  void drawPictures() const;
  void forget();  // what has been drawn so far

  std::vector<Vertex> vertices_;
  std::vector<uint32_t> indices_, sorted_;
  std::vector<Batch> batches_;
  std::vector<Piece> pieces_;
  std::unique_ptr<Gpu> gpu_;

  // Of the object being drawn
  PaintState state_;
  Vec2 across_{1, 0}, up_{0, 1}, origin_{0};  // its axes and place on the screen
  Vec2 units_{1};                             // their lengths in pixels
  bool upright_ = true;

  bool stale_ = true, fillsScreen_ = false, isOutOfFocus_ = false, keepsFocus_ = false;
  uint32_t textVersion_ = 0;  // of the letters' textures
  uint32_t uploadedTo_ = 0;   // the context that has these vertices
  size_t builds_ = 0;
};

inline Painter& painter() { return single<Painter>(); }

// Something looks different now. Cheap, and makes no painter when nobody draws.
void painterChanged();

}  // namespace engine
