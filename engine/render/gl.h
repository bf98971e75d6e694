#pragma once
#include <epoxy/gl.h>

#include <cstdint>
#include <map>
#include <memory>
#include <span>
#include <string>
#include <string_view>
#include <vector>

#include "engine/core/math.h"
#include "engine/resources/Texture.h"

// Thin wrappers for all that draws. They need the window's context: call them only while drawing, when it is
// current. Whatever belonged to a context that has ended is made anew in the next.
namespace engine {

// The context that is current, counted from 1; 0 while there is none.
uint32_t glContext();

// Without graphics hardware.
bool processorDraws();

// A name that the driver gave out, and gets back with its owner.
class GlName {
 public:
  enum class Kind { None, Texture, Buffer, VertexArray, Program, Framebuffer, Renderbuffer };
  GlName() = default;
  explicit GlName(Kind kind);
  GlName(GlName&& other) noexcept { swap(other); }
  GlName& operator=(GlName&& other) noexcept {
    GlName(std::move(other)).swap(*this);
    return *this;
  }
  ~GlName();
  // False too when its context has ended.
  explicit operator bool() const { return name_ && context_ == glContext(); }
  operator GLuint() const { return name_; }

 private:
  void swap(GlName& other) noexcept {
    std::swap(kind_, other.kind_);
    std::swap(name_, other.name_);
    std::swap(context_, other.context_);
  }
  Kind kind_ = Kind::None;
  GLuint name_ = 0;
  uint32_t context_ = 0;
};

// A vertex and a fragment shader, written without the "#version" line. Attributes take the places that the
// vertex shader gives them.
class Program {
 public:
  Program(std::string name, std::string vertexShader, std::string fragmentShader)
      : name_(std::move(name)), vertex_(std::move(vertexShader)), fragment_(std::move(fragmentShader)) {}

  void use();  // from then on `set` applies to it
  void set(std::string_view uniform, int value);
  void set(std::string_view uniform, float value);
  void set(std::string_view uniform, Vec2 value);
  void set(std::string_view uniform, Vec3 value);
  void set(std::string_view uniform, Vec4 value);
  void set(std::string_view uniform, const Mat4& value);

 private:
  void build();
  GLint place(std::string_view uniform);

  std::string name_, vertex_, fragment_;
  GlName program_;
  std::map<std::string, GLint, std::less<>> places_;
};

// The texture's copy in the driver, renewed when its pixels have changed. None reads as white.
void bindTexture(int unit, const Texture* texture);
bool hasCopy(const Texture& texture);
// A texture that can be drawn again goes when it hasn't been bound for some minutes, and so does what was
// needed to compile. Call it once a picture.
void forgetUnused();

// From here on all drawing goes into this texture, which has no pixels of its own. It gets a depth too.
void drawInto(const Texture& texture);
void finishInto(const Texture& texture);  // then it can be shown smaller too, if it has `mipmaps`

// One attribute of a vertex: its place in the shader, how many values, and where they lie.
struct Attribute {
  int place, count;
  GLenum type;  // GL_FLOAT, or a whole kind that is read as a part of its range
  size_t offset;
};

// Describes the vertices in the buffer that is bound to the vertex array that is bound.
void describeVertices(size_t vertexSize, std::span<const Attribute> attributes);

// Vertices that are made anew each time they are drawn.
class VertexStream {
 public:
  VertexStream(size_t vertexSize, std::vector<Attribute> attributes)
      : vertexSize_(vertexSize), attributes_(std::move(attributes)) {}

  template <class Vertex>
  void draw(std::span<const Vertex> vertices, std::span<const uint32_t> indices) {
    fill(vertices.data(), vertices.size(), indices);
    draw(0, indices.size());
  }
  // In several goes, with other textures or clipping between them: fill once, then draw parts of it.
  void fill(const void* vertices, size_t vertexCount, std::span<const uint32_t> indices);
  void draw(size_t firstIndex, size_t indexCount);

 private:
  size_t vertexSize_;
  std::vector<Attribute> attributes_;
  GlName array_, vertices_, indices_;
};

// A picture to draw into, with depth. With several samples a pixel, edges come out smooth.
class RenderTarget {
 public:
  RenderTarget(int width, int height, int samples = 1);
  void use();                       // from here on all drawing goes into it
  Image read();                     // rows from the top
  void copyTo(GLuint frame) const;  // of the same size; 0 is the window
  int width() const { return width_; }
  int height() const { return height_; }
  int samples() const { return samples_; }

 private:
  int width_, height_, samples_;
  GlName frame_, color_, depth_;
};

}  // namespace engine
