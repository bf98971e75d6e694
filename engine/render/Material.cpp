/*
 * Stores what a shader reads in three maps by name: values, pictures and matrices. Numbers are
 * colours with four equal parts, of which number() reads the first. Reading a missing name gives a
 * default and adds no entry, so comparing two materials is not changed by looking at them.
 * Changing the shader leaves the maps alone.
 */
#include "engine/render/Material.h"

#include <algorithm>

#include "engine/core/log.h"
#include "engine/render/shaders.h"

namespace engine {

Material::Material(std::string_view shader) { setShader(shader); }

const std::string& Material::shader() const { return shader_->name; }

void Material::setShader(std::string_view name) {
  shader_ = findShader(name);
  if (shader_) return;
  log("no shader is called " + std::string(name));
  // The rest dereferences shader_ without a test, so "Diffuse" has to exist.
  shader_ = findShader("Diffuse");
}

bool Material::has(std::string_view property) const {
  return std::ranges::find(shader_->properties, property) != shader_->properties.end();
}

void Material::set(std::string_view name, TexturePtr texture) {
  pictures_[std::string(name)].texture = std::move(texture);
}

void Material::set(std::string_view name, const Mat4& matrix) {
  matrices_.insert_or_assign(std::string(name), matrix);
}

// What was set comes first, then a default that depends on the name; 0 is the default of the
// others.
Color Material::color(std::string_view name) const {
  auto found = values_.find(name);
  if (found != values_.end()) return found->second;
  if (name == "_Color" || name == "_Color2") return Color(1);
  if (name == "_TintColor") return Color(0.5f);  // neutral: it counts twice
  if (name == "_CExposure" || name == "_GlowIntensity") return Color(1);
  if (name == "_PixelCountU" || name == "_PixelCountV") return Color(200);
  return Color(0);
}

// Points into the map, so it lasts only as long as the entry. Its texture may be null, as an
// offset or tiling alone makes an entry too.
const Material::Picture* Material::picture(std::string_view name) const {
  auto found = pictures_.find(name);
  return found == pictures_.end() ? nullptr : &found->second;
}

TexturePtr Material::texture(std::string_view name) const {
  auto* found = picture(name);
  return found ? found->texture : nullptr;
}

Mat4 Material::matrix(std::string_view name) const {
  auto found = matrices_.find(name);
  return found == matrices_.end() ? Mat4(1) : found->second;
}

// Changes only this part of the entry, so texture, tiling and offset can be set in any order.
void Material::setOffset(Vec2 offset, std::string_view name) { pictures_[std::string(name)].offset = offset; }
void Material::setTiling(Vec2 tiling, std::string_view name) { pictures_[std::string(name)].tiling = tiling; }
Vec2 Material::offset(std::string_view name) const {
  auto* found = picture(name);
  return found ? found->offset : Vec2(0);
}
Vec2 Material::tiling(std::string_view name) const {
  auto* found = picture(name);
  return found ? found->tiling : Vec2(1);
}

}  // namespace engine
