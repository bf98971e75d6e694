#pragma once
#include <map>
#include <memory>
#include <string>
#include <string_view>

#include "engine/core/math.h"
#include "engine/resources/Texture.h"

namespace engine {

struct Shader;

// How a surface looks: a shader by name and what that reads, by name too. Properties that the shader does not
// know are kept for the next one.
class Material {
 public:
  explicit Material(std::string_view shader = "Diffuse");

  const std::string& shader() const;
  void setShader(std::string_view name);      // an unknown one gives "Diffuse" and a line in the log
  bool has(std::string_view property) const;  // whether its shader reads that

  void set(std::string_view name, Color value) { values_.insert_or_assign(std::string(name), value); }
  void set(std::string_view name, float value) { set(name, Color(value)); }
  void set(std::string_view name, TexturePtr texture);
  void set(std::string_view name, const Mat4& matrix);
  Color color(std::string_view name = "_Color") const;
  float number(std::string_view name) const { return color(name).x; }
  TexturePtr texture(std::string_view name = "_MainTex") const;
  Mat4 matrix(std::string_view name) const;

  // How often a texture repeats on the surface and how far it is shifted, 1 being the whole texture. As for
  // all texture coordinates of a material, y grows upwards.
  void setOffset(Vec2 offset, std::string_view name = "_MainTex");
  void setTiling(Vec2 tiling, std::string_view name = "_MainTex");
  Vec2 offset(std::string_view name = "_MainTex") const;
  Vec2 tiling(std::string_view name = "_MainTex") const;

  // For whoever draws.
  struct Picture {
    TexturePtr texture;
    Vec2 tiling{1}, offset{0};
    bool operator==(const Picture&) const = default;
  };
  bool operator==(const Material&) const = default;  // they look the same
  const Shader& kind() const { return *shader_; }
  const Picture* picture(std::string_view name) const;

 private:
  const Shader* shader_;
  std::map<std::string, Color, std::less<>> values_;
  std::map<std::string, Picture, std::less<>> pictures_;
  std::map<std::string, Mat4, std::less<>> matrices_;
};

using MaterialPtr = std::shared_ptr<Material>;

}  // namespace engine
