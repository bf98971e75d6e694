#pragma once
#include <set>

#include "engine/render/DrawList.h"

namespace engine {

bool seeThrough(const Material& material);  // it is drawn after all others

// Readies the driver for one thing after another. What stays the same between two is not set again.
class Pen {
 public:
  explicit Pen(const View& view, bool depthOnly = false) : view_(view), depthOnly_(depthOnly) {}
  // Quads bring the material's colour in their corners, and may have another texture than it.
  void use(const Material& material, const Mat4& toWorld, float shadeless = 0);
  void useForQuads(const Material& material, const Texture* texture);

 private:
  void useProgram(const Material& material, bool hasPicture);
  void setMaterial(const Material& material);
  void setPlace(const Material& material, const Mat4& toWorld);

  std::string switchesFor(const Material& material, bool hasPicture) const;

  const View& view_;
  bool depthOnly_;
  std::set<Program*> prepared_;
  Program* program_ = nullptr;
  const Material* material_ = nullptr;
};

// What the material's colours multiply the texture with.
Color tintOf(const Material& material);

}  // namespace engine
