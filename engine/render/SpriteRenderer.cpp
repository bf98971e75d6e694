/*
 * Draws one textured rectangle, centred on its object, through the draw list. Bounds and corners
 * both start from half of size() in the object's own units and go through its world matrix, so
 * scale and rotation count in both. Without a material or a sprite nothing reaches the list.
 */
#include "engine/render/SpriteRenderer.h"

#include "engine/core/Object.h"
#include "engine/render/DrawList.h"
#include "engine/render/readMaterial.h"

namespace engine {

void SpriteRenderer::created() {
  if (sharedMaterials().empty()) setMaterial(std::make_shared<Material>("Mirel/AlphaNoLight"));
}

Bounds SpriteRenderer::bounds() const {
  Vec3 half(size() * 0.5f, 0);
  return transformed({-half, half}, object().world());
}

void SpriteRenderer::draw(DrawList& list) {
  auto material = sharedMaterial();
  if (!material || !sprite) return;
  const Mat4& world = object().world();
  Vec2 half = size() * 0.5f;
  constexpr float kBelowAll = 1e6f;  // far away, all of them: then one call draws them
  // This place goes to the list along with the quad; the corners below come from the world matrix,
  // so they stay where the object is.
  const Vec3 place = lies ? list.view.eye + list.view.forward * kBelowAll : object().position();
  auto corners = list.quads(1, *material, sprite.texture.get(), place);
  for (int i = 0; i < 4; ++i) {
    // Corners run from the lower left: 0 left bottom, 1 right bottom, 2 right top, 3 left top.
    bool right = i == 1 || i == 2, top = i > 1;
    corners[size_t(i)].position = Vec3(world * Vec4(right ? half.x : -half.x, top ? half.y : -half.y, 0, 1));
    // The area counts from the picture's top, v from its bottom: with area.y = 0 and area.w = 0.25
    // the top corners get v = 1, the bottom ones 0.75.
    corners[size_t(i)].uv = {right ? sprite.area.z : sprite.area.x,
                             1 - (top ? sprite.area.y : sprite.area.w)};
    corners[size_t(i)].setColor(color);
  }
}

static const Registered<SpriteRenderer> registered("SpriteRenderer",
                                                   {field("sprite", &SpriteRenderer::sprite),
                                                    field("color", &SpriteRenderer::color),
                                                    field("pixelsPerUnit", &SpriteRenderer::pixelsPerUnit),
                                                    field("lies", &SpriteRenderer::lies), materialField()});

}  // namespace engine
