/*
 * Wraps OpenGL objects so that they are made when first needed and deleted with their owners.
 * GlName owns one driver name; programs, texture copies, vertex streams and render targets are
 * built on it. A texture's copy hangs on the texture itself, is filled when it is bound or first
 * drawn into, and is filled anew when its version or settings have changed. forgetUnused() takes
 * back what can be made again, and the next use makes it. All of this needs a current context, and
 * most calls change what is bound.
 */
#include "engine/render/gl.h"

#include <algorithm>
#include <array>
#include <glm/gtc/type_ptr.hpp>
#include <stdexcept>
#include <utility>

#include "engine/core/Loop.h"
#include "engine/core/log.h"
#include "engine/resources/scaling.h"

namespace engine {

bool processorDraws() {
  // The driver's name for what draws; Mesa calls its software renderers llvmpipe and softpipe.
  // There must be a current context, or there is no name to read.
  const std::string name = reinterpret_cast<const char*>(glGetString(GL_RENDERER));
  return name.find("llvmpipe") != name.npos || name.find("softpipe") != name.npos;
}

// --- GlName

GlName::GlName(Kind kind) : kind_(kind), context_(glContext()) {
  // The context's number is kept with the name, which means nothing in a context that did not make
  // it.
  if (!context_) throw std::logic_error("drawing without a context");
  switch (kind) {
    case Kind::None:
      break;
    case Kind::Texture:
      glGenTextures(1, &name_);
      break;
    case Kind::Buffer:
      glGenBuffers(1, &name_);
      break;
    case Kind::VertexArray:
      glGenVertexArrays(1, &name_);
      break;
    case Kind::Program:
      name_ = glCreateProgram();
      break;
    case Kind::Framebuffer:
      glGenFramebuffers(1, &name_);
      break;
    case Kind::Renderbuffer:
      glGenRenderbuffers(1, &name_);
      break;
  }
}

GlName::~GlName() {
  if (!*this) return;
  switch (kind_) {
    case Kind::None:
      break;
    case Kind::Texture:
      glDeleteTextures(1, &name_);
      break;
    case Kind::Buffer:
      glDeleteBuffers(1, &name_);
      break;
    case Kind::VertexArray:
      glDeleteVertexArrays(1, &name_);
      break;
    case Kind::Program:
      glDeleteProgram(name_);
      break;
    case Kind::Framebuffer:
      glDeleteFramebuffers(1, &name_);
      break;
    case Kind::Renderbuffer:
      glDeleteRenderbuffers(1, &name_);
      break;
  }
}

namespace {
// What the driver has of a texture. Version and settings are those of the last upload, by which
// renew() sees whether it still fits.
struct TextureCopy {
  GlName name{GlName::Kind::Texture};
  uint32_t version = 0;
  std::array<bool, 3> settings{};
  GlName frame, depth;  // of those that are drawn into
  double lastUse = 0;
};
// What can be made again.
struct Forgettable {
  // Weak, so that this list keeps no copy alive once its texture is gone.
  std::vector<std::weak_ptr<TextureCopy>> copies;
  bool compiler = false;  // the driver keeps some megabytes for it
  // Loop time in seconds before which forgetUnused() does nothing.
  double next = 0;
};
}  // namespace

// --- Program

static void compile(GLuint program, GLenum stage, const std::string& name, const std::string& source) {
  GLuint shader = glCreateShader(stage);
  // GLSL wants the version before all else, so sources come without one.
  std::string whole = "#version 330 core\n" + source;
  const char* text = whole.c_str();
  glShaderSource(shader, 1, &text, nullptr);
  glCompileShader(shader);
  GLint fine = 0;
  glGetShaderiv(shader, GL_COMPILE_STATUS, &fine);
  if (!fine) {
    // Longer messages are cut off to fit.
    char message[2000] = "";
    glGetShaderInfoLog(shader, sizeof message, nullptr, message);
    glDeleteShader(shader);
    throw std::runtime_error("shader " + name + ": " + message);
  }
  glAttachShader(program, shader);
  glDeleteShader(shader);  // it goes with the program
}

void Program::build() {
  // Tells forgetUnused() that there is a compiler to release again.
  single<Forgettable>().compiler = true;
  program_ = GlName(GlName::Kind::Program);
  // Places of uniforms belong to one linked program, so those of an earlier one must go.
  places_.clear();
  compile(program_, GL_VERTEX_SHADER, name_, vertex_);
  compile(program_, GL_FRAGMENT_SHADER, name_, fragment_);
  glLinkProgram(program_);
  GLint fine = 0;
  glGetProgramiv(program_, GL_LINK_STATUS, &fine);
  if (fine) return;
  char message[2000] = "";
  glGetProgramInfoLog(program_, sizeof message, nullptr, message);
  throw std::runtime_error("shader " + name_ + ": " + message);
}

void Program::use() {
  // Built at its first use, not before, since that needs a context. A shader's errors are thrown
  // from here.
  if (!program_) build();
  glUseProgram(program_);
}

GLint Program::place(std::string_view uniform) {
  auto found = places_.find(uniform);
  // Asked of the driver once for each name. A uniform that the program lacks gives -1, which is
  // kept too; OpenGL ignores values set there.
  if (found == places_.end())
    found = places_.emplace(uniform, glGetUniformLocation(program_, std::string(uniform).c_str())).first;
  return found->second;
}

// These set values in the program that is in use, so use() must come first.
void Program::set(std::string_view uniform, int value) { glUniform1i(place(uniform), value); }
void Program::set(std::string_view uniform, float value) { glUniform1f(place(uniform), value); }
void Program::set(std::string_view uniform, Vec2 value) { glUniform2f(place(uniform), value.x, value.y); }
void Program::set(std::string_view uniform, Vec3 value) {
  glUniform3f(place(uniform), value.x, value.y, value.z);
}
void Program::set(std::string_view uniform, Vec4 value) {
  glUniform4f(place(uniform), value.x, value.y, value.z, value.w);
}
void Program::set(std::string_view uniform, const Mat4& value) {
  // GL_FALSE: glm keeps matrices by columns, as OpenGL expects them.
  glUniformMatrix4fv(place(uniform), 1, GL_FALSE, glm::value_ptr(value));
}

// --- Textures

using Parts = std::array<GLint, 4>;

static void uploadWhole(const Image& image) {
  constexpr Parts kAll{GL_RED, GL_GREEN, GL_BLUE, GL_ALPHA};
  // Set even though it is the usual order: the same texture may have been filled by uploadOne()
  // before, and its order would stay.
  glTexParameteriv(GL_TEXTURE_2D, GL_TEXTURE_SWIZZLE_RGBA, kAll.data());
  // Without pixels the driver still reserves the memory, which is enough for a texture that is
  // drawn into.
  glTexImage2D(GL_TEXTURE_2D, 0, GL_RGBA8, image.width, image.height, 0, GL_RGBA, GL_UNSIGNED_BYTE,
               image.empty() ? nullptr : image.rgba.data());
}

// One of its parts, from which the shader gets all. That takes a quarter of the memory, and where the
// processor draws, less work for each pixel.
static void uploadOne(const Image& image, size_t part, const Parts& shown) {
  std::vector<uint8_t> values(image.rgba.size() / 4);
  // Pixels have four bytes: part 3 of pixel 2 is byte 11.
  for (size_t i = 0; i < values.size(); ++i) values[i] = image.rgba[i * 4 + part];
  // Rows are packed here. With the usual alignment of 4, a row of 5 pixels would be read as 8
  // bytes.
  glPixelStorei(GL_UNPACK_ALIGNMENT, 1);
  glTexParameteriv(GL_TEXTURE_2D, GL_TEXTURE_SWIZZLE_RGBA, shown.data());
  glTexImage2D(GL_TEXTURE_2D, 0, GL_R8, image.width, image.height, 0, GL_RED, GL_UNSIGNED_BYTE,
               values.data());
}

static bool isGrey(const Image& image) {
  for (size_t i = 0; i < image.rgba.size(); i += 4) {
    const uint8_t* const pixel = &image.rgba[i];
    // Must be opaque as well, since the alpha is not kept but shown as 1.
    if (pixel[0] != pixel[1] || pixel[0] != pixel[2] || pixel[3] != 255) return false;
  }
  // An empty picture has no values to keep and goes to uploadWhole(), which can do without pixels.
  return !image.empty();
}

// As glGenerateMipmap, but what can't be seen in a picture gives its outline no dark rim.
static void uploadSmaller(const Image& image) {
  Image smaller = halved(image);
  // Goes on down to 1 x 1, since a texture with mipmaps is complete only with all its levels:
  // after 4 x 4 come 2 x 2 and 1 x 1.
  for (int level = 1;; ++level, smaller = halved(smaller)) {
    glTexImage2D(GL_TEXTURE_2D, level, GL_RGBA8, smaller.width, smaller.height, 0, GL_RGBA, GL_UNSIGNED_BYTE,
                 smaller.rgba.data());
    if (smaller.width == 1 && smaller.height == 1) return;
  }
}

static bool isClearSomewhere(const Image& image) {
  for (size_t i = 3; i < image.rgba.size(); i += 4)
    if (image.rgba[i] != 255) return true;
  return false;
}

static void upload(const Texture& texture) {
  // A reference, so the pixels must stay until the last level has been made.
  const Image& image = texture.image();
  if (texture.white)
    uploadOne(image, 3, {GL_ONE, GL_ONE, GL_ONE, GL_RED});
  else if (texture.mipmaps && isGrey(image))
    uploadOne(image, 0, {GL_RED, GL_RED, GL_RED, GL_ONE});
  else
    uploadWhole(image);
  GLint edge = texture.repeat ? GL_REPEAT : GL_CLAMP_TO_EDGE;
  glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_WRAP_S, edge);
  glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_WRAP_T, edge);
  GLint near = texture.smooth ? GL_LINEAR : GL_NEAREST;
  glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MAG_FILTER, near);
  // The mipmap filter is for textures that have the levels; without them such a texture would be
  // incomplete and could not be read. It takes the nearest level and smooths within it.
  glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MIN_FILTER, texture.mipmaps ? GL_LINEAR_MIPMAP_NEAREST : near);
  // What repeats lies on a surface: there opacity may mean something else.
  if (texture.mipmaps && !texture.repeat && isClearSomewhere(image))
    uploadSmaller(image);
  else if (texture.mipmaps)
    glGenerateMipmap(GL_TEXTURE_2D);
  // Last, since the smaller levels above are still made from the image.
  texture.forget();
}

// The copy is bound.
static void renew(TextureCopy& copy, const Texture& texture) {
  const std::array settings{texture.repeat, texture.smooth, texture.mipmaps};
  // A change of one setting uploads the picture again too, since the settings decide how it is
  // stored.
  if (copy.version == texture.version && copy.settings == settings) return;
  copy.version = texture.version;
  copy.settings = settings;
  upload(texture);
}

static const Texture& whiteTexture() {
  // Made once, at the first need, and kept until the program ends.
  static const Texture white = [] {
    Image image(1, 1);
    image.rgba.assign(4, 255);
    return Texture(std::move(image), "white");
  }();
  return white;
}

static std::shared_ptr<TextureCopy> copyOf(const Texture& texture) {
  auto copy = std::static_pointer_cast<TextureCopy>(texture.gpu);
  // A copy whose name forgetUnused() has emptied counts as none: a new one takes its place and is
  // listed again.
  if (!copy || !copy->name) {
    texture.gpu = copy = std::make_shared<TextureCopy>();
    if (texture.canForget()) single<Forgettable>().copies.push_back(copy);
  }
  // Each request counts as a use and puts off the forgetting.
  copy->lastUse = loop().seconds();
  return copy;
}

bool hasCopy(const Texture& texture) {
  const auto copy = std::static_pointer_cast<TextureCopy>(texture.gpu);
  return copy && copy->name;
}

void forgetUnused() {
  constexpr double kUnused = 180, kPause = 10;
  auto& [copies, compiler, next] = single<Forgettable>();
  const double now = loop().seconds();
  if (now < next) return;
  // Looks at the list at most once in 10 seconds, however often it is called.
  next = now + kPause;
  // Once after programs were built, not each time; a later build makes the driver load its
  // compiler again.
  if (std::exchange(compiler, false)) glReleaseShaderCompiler();
  std::erase_if(copies, [&](const std::weak_ptr<TextureCopy>& each) {
    const auto copy = each.lock();
    // A copy last used at second 100 stays until the first look at second 280 or later.
    if (copy && now - copy->lastUse < kUnused) return false;
    // The texture still holds the emptied copy, from which copyOf() knows that it needs a new one.
    // The entry leaves the list in either case.
    if (copy) copy->name = GlName();
    return true;
  });
}

void drawInto(const Texture& texture) {
  auto copy = copyOf(texture);
  // Frame and depth are made once for a copy. Sets no viewport, unlike RenderTarget::use().
  if (!copy->frame) {
    glBindTexture(GL_TEXTURE_2D, copy->name);
    // Gives the texture its memory, without which it could not be attached to the frame.
    renew(*copy, texture);
    copy->frame = GlName(GlName::Kind::Framebuffer);
    copy->depth = GlName(GlName::Kind::Renderbuffer);
    glBindFramebuffer(GL_FRAMEBUFFER, copy->frame);
    glFramebufferTexture2D(GL_FRAMEBUFFER, GL_COLOR_ATTACHMENT0, GL_TEXTURE_2D, copy->name, 0);
    glBindRenderbuffer(GL_RENDERBUFFER, copy->depth);
    // As large as the texture, so that depth and stencil cover all of it.
    glRenderbufferStorage(GL_RENDERBUFFER, GL_DEPTH24_STENCIL8, texture.width(), texture.height());
    glFramebufferRenderbuffer(GL_FRAMEBUFFER, GL_DEPTH_STENCIL_ATTACHMENT, GL_RENDERBUFFER, copy->depth);
  }
  glBindFramebuffer(GL_FRAMEBUFFER, copy->frame);
}

void finishInto(const Texture& texture) {
  if (!texture.mipmaps) return;
  glBindTexture(GL_TEXTURE_2D, copyOf(texture)->name);
  // Drawing changes the largest level alone; without this the smaller ones would show the old
  // picture.
  glGenerateMipmap(GL_TEXTURE_2D);
}

void bindTexture(int unit, const Texture* texture) {
  // An empty image alone does not mean white: with a copy in the driver, the texture may have been
  // drawn into or its pixels let go.
  if (!texture || (!texture->gpu && texture->image().empty())) texture = &whiteTexture();
  glActiveTexture(GLenum(GL_TEXTURE0 + unit));
  auto copy = copyOf(*texture);
  // Bound before renew(), since uploads go to whatever texture is bound at the active unit.
  glBindTexture(GL_TEXTURE_2D, copy->name);
  renew(*copy, *texture);
}

// --- VertexStream

void describeVertices(size_t vertexSize, std::span<const Attribute> attributes) {
  for (auto& each : attributes) {
    glEnableVertexAttribArray(GLuint(each.place));
    // Whole numbers are scaled to fractions, so a byte of 255 arrives as 1; floats pass as they
    // are. The pointer is tied to the array buffer bound now, so the caller binds that first.
    glVertexAttribPointer(GLuint(each.place), each.count, each.type, each.type != GL_FLOAT,
                          GLsizei(vertexSize), reinterpret_cast<const void*>(each.offset));
  }
}

void VertexStream::fill(const void* vertices, size_t vertexCount, std::span<const uint32_t> indices) {
  if (!array_) {
    array_ = GlName(GlName::Kind::VertexArray);
    vertices_ = GlName(GlName::Kind::Buffer);
    indices_ = GlName(GlName::Kind::Buffer);
    glBindVertexArray(array_);
    // The vertex array remembers its index buffer, so it must be bound before. That is why later
    // fills bind the array and the vertices but not the indices.
    glBindBuffer(GL_ELEMENT_ARRAY_BUFFER, indices_);
    glBindBuffer(GL_ARRAY_BUFFER, vertices_);
    describeVertices(vertexSize_, attributes_);
  }
  glBindVertexArray(array_);
  glBindBuffer(GL_ARRAY_BUFFER, vertices_);
  // Both buffers get new memory each time, so the driver need not wait for draws that still read
  // the old.
  glBufferData(GL_ARRAY_BUFFER, GLsizeiptr(vertexCount * vertexSize_), vertices, GL_STREAM_DRAW);
  glBufferData(GL_ELEMENT_ARRAY_BUFFER, GLsizeiptr(indices.size_bytes()), indices.data(), GL_STREAM_DRAW);
}

void VertexStream::draw(size_t firstIndex, size_t indexCount) {
  glBindVertexArray(array_);
  // With a buffer bound, the last argument is an offset in bytes: index 6 begins at 24.
  glDrawElements(GL_TRIANGLES, GLsizei(indexCount), GL_UNSIGNED_INT,
                 reinterpret_cast<const void*>(firstIndex * sizeof(uint32_t)));
}

// --- RenderTarget

RenderTarget::RenderTarget(int width, int height, int samples)
    : width_(width),
      height_(height),
      samples_(samples),
      frame_(GlName::Kind::Framebuffer),
      color_(GlName::Kind::Renderbuffer),
      depth_(GlName::Kind::Renderbuffer) {
  glBindFramebuffer(GL_FRAMEBUFFER, frame_);
  glBindRenderbuffer(GL_RENDERBUFFER, color_);
  // 0 and 1 both mean plain storage. Colour and depth need the same number of samples, or the
  // frame is not complete.
  glRenderbufferStorageMultisample(GL_RENDERBUFFER, samples > 1 ? samples : 0, GL_RGBA8, width, height);
  glFramebufferRenderbuffer(GL_FRAMEBUFFER, GL_COLOR_ATTACHMENT0, GL_RENDERBUFFER, color_);
  glBindRenderbuffer(GL_RENDERBUFFER, depth_);
  glRenderbufferStorageMultisample(GL_RENDERBUFFER, samples > 1 ? samples : 0, GL_DEPTH24_STENCIL8, width,
                                   height);
  glFramebufferRenderbuffer(GL_FRAMEBUFFER, GL_DEPTH_STENCIL_ATTACHMENT, GL_RENDERBUFFER, depth_);
  // The names are members already made, so they are deleted even when this throws.
  if (glCheckFramebufferStatus(GL_FRAMEBUFFER) != GL_FRAMEBUFFER_COMPLETE)
    throw std::runtime_error("no picture of " + std::to_string(width) + " x " + std::to_string(height));
}

void RenderTarget::use() {
  glBindFramebuffer(GL_FRAMEBUFFER, frame_);
  glViewport(0, 0, width_, height_);
}

// Frame 0 is the window's own. Both sides have the same size, which OpenGL demands where samples
// are mixed.
void RenderTarget::copyTo(GLuint frame) const {
  glBindFramebuffer(GL_READ_FRAMEBUFFER, frame_);
  glBindFramebuffer(GL_DRAW_FRAMEBUFFER, frame);
  glDisable(GL_SCISSOR_TEST);  // it would clip the copy
  glBlitFramebuffer(0, 0, width_, height_, 0, 0, width_, height_, GL_COLOR_BUFFER_BIT, GL_NEAREST);
}

Image RenderTarget::read() {
  if (samples_ > 1) {  // the driver mixes the samples while it copies
    // glReadPixels can't read a frame with several samples, so a second target takes the mixed
    // picture and is read instead.
    RenderTarget plain(width_, height_);
    copyTo(plain.frame_);
    return plain.read();
  }
  glBindFramebuffer(GL_FRAMEBUFFER, frame_);
  Image image(width_, height_);
  glPixelStorei(GL_PACK_ALIGNMENT, 1);
  glReadPixels(0, 0, width_, height_, GL_RGBA, GL_UNSIGNED_BYTE, image.rgba.data());
  // Its first row is the lowest. In place: memory for a whole picture is slow to get.
  const size_t row = size_t(width_) * 4;
  // Swaps rows from the outside in until both meet; of three rows the first and last change places
  // and the middle one stays.
  for (auto low = image.rgba.begin(), high = image.rgba.end() - ptrdiff_t(row); low < high;
       low += ptrdiff_t(row), high -= ptrdiff_t(row))
    std::swap_ranges(low, low + ptrdiff_t(row), high);
  return image;
}

}  // namespace engine
