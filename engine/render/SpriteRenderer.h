#pragma once
#include "engine/render/Renderer.h"
#include "engine/resources/Texture.h"

namespace engine {

// A picture that stands in the world, facing along -z of its object like a quad.
class SpriteRenderer : public Renderer {
 public:
  Sprite sprite;
  Color color{1};
  float pixelsPerUnit = 100;
  bool lies = false;  // on the ground: all else that one sees through is over it

  Vec2 size() const { return sprite.size / pixelsPerUnit; }  // in the object's own units
  Bounds bounds() const override;
  void draw(DrawList& list) override;
  void setColor(Color value) override { color = value; }

 protected:
  void created() override;
};

}  // namespace engine
