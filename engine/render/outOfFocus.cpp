/*
 * Blurs the target by shrinking its picture and enlarging it again. Blits bring it down to a
 * quarter of the window's size, then shader passes go on to the smallest copy and back up through
 * the same copies, overwriting them, and at last into the target. The copies are kept between
 * calls and made anew when the window's size or the context changes.
 */
#include "engine/render/outOfFocus.h"

#include <algorithm>
#include <vector>

#include "engine/core/Singles.h"
#include "engine/render/Window.h"
#include "engine/render/gl.h"

namespace engine {

// The corners run from 0 to 1 and serve as texture coordinates as they are; doubled and less 1
// they span the whole target from -1 to 1.
static const char* const kVertexShader = R"(
layout(location = 0) in vec2 place;
out vec2 uv;
void main() {
  uv = place;
  gl_Position = vec4(place * 2.0 - 1.0, 0.0, 1.0);
})";

static const char* const kFragmentShader = R"(
in vec2 uv;
uniform sampler2D picture;
uniform vec2 around;  // mixes in what lies so far away, or steps would show along edges
out vec4 result;
void main() {
  vec2 other = vec2(around.x, -around.y);
  result = vec4(0.25 * (texture(picture, uv + around) + texture(picture, uv - around) +
                        texture(picture, uv + other) + texture(picture, uv - other)).rgb, 1.0);
})";

namespace {

// The picture, or a smaller copy of it.
struct Copy {
  int width, height;
  GlName texture{GlName::Kind::Texture}, frame{GlName::Kind::Framebuffer};

  Copy(int width, int height);
  void takeFrom(GLuint other, int itsWidth, int itsHeight) const;
  void takeFrom(const Copy& other) const { takeFrom(other.frame, other.width, other.height); }
};

struct OutOfFocus {
  std::vector<Copy> copies;  // each half as large as the one before
  Program program{"out of focus", kVertexShader, kFragmentShader};
  VertexStream corners{sizeof(Vec2), {{0, 2, GL_FLOAT, 0}}};

  void resize(int width, int height);
  void draw(const Copy& from, GLuint to, int width, int height);
};

}  // namespace

// Leaves its own frame and texture bound. Clamping keeps the blur from fetching colours from the
// opposite edge, and the filter must be one without mipmaps, since there are none.
Copy::Copy(int width, int height) : width(width), height(height) {
  glBindTexture(GL_TEXTURE_2D, texture);
  glTexImage2D(GL_TEXTURE_2D, 0, GL_RGBA, width, height, 0, GL_RGBA, GL_UNSIGNED_BYTE, nullptr);
  for (const GLenum side : {GL_TEXTURE_WRAP_S, GL_TEXTURE_WRAP_T})
    glTexParameteri(GL_TEXTURE_2D, side, GL_CLAMP_TO_EDGE);
  for (const GLenum size : {GL_TEXTURE_MIN_FILTER, GL_TEXTURE_MAG_FILTER})
    glTexParameteri(GL_TEXTURE_2D, size, GL_LINEAR);
  glBindFramebuffer(GL_FRAMEBUFFER, frame);
  glFramebufferTexture2D(GL_FRAMEBUFFER, GL_COLOR_ATTACHMENT0, GL_TEXTURE_2D, texture, 0);
}

void Copy::takeFrom(GLuint other, int itsWidth, int itsHeight) const {
  glBindFramebuffer(GL_READ_FRAMEBUFFER, other);
  glBindFramebuffer(GL_DRAW_FRAMEBUFFER, frame);
  const bool same = itsWidth == width && itsHeight == height;  // all that is allowed with several samples
  glBlitFramebuffer(0, 0, itsWidth, itsHeight, 0, 0, width, height, GL_COLOR_BUFFER_BIT,
                    same ? GL_NEAREST : GL_LINEAR);
}

// The copy at which blits give way to shader passes, and from which the target is drawn in the
// end: a quarter of the width and height.
static constexpr size_t kShown = 2;

void OutOfFocus::resize(int width, int height) {
  constexpr int kLeastHeight = 40;  // so small that nothing can be read any more
  // A frame from a context that has ended counts as false, so the copies are also renewed when the
  // size is the same.
  if (!copies.empty() && copies[0].frame && copies[0].width == width && copies[0].height == height) return;
  copies.clear();
  // At least three copies are made, however low the window is, because kShown must exist. For 1920
  // by 1080 the heights are 1080, 540, 270, 135 and 67; 33 would be too small.
  for (; copies.size() <= kShown || height >= kLeastHeight; width /= 2, height /= 2)
    copies.emplace_back(std::max(width, 1), std::max(height, 1));
}

// The texture goes to the active unit, and the program must be in use. Source and target must
// differ, as reading a texture while drawing into it is undefined.
void OutOfFocus::draw(const Copy& from, GLuint to, int width, int height) {
  constexpr Vec2 kCorners[] = {{0, 0}, {1, 0}, {1, 1}, {0, 1}};
  constexpr uint32_t kTriangles[] = {0, 1, 2, 0, 2, 3};
  glBindFramebuffer(GL_FRAMEBUFFER, to);
  glViewport(0, 0, width, height);
  glBindTexture(GL_TEXTURE_2D, from.texture);
  // When halving, a new pixel's middle lies where four old ones meet. Reading 0.75 of a pixel away
  // weighs the nearer one 3/4 and the next 1/4 in each direction, so the four reads cover 4 by 4
  // pixels.
  program.set("around", Vec2(0.75f / float(from.width), 0.75f / float(from.height)));
  corners.draw<Vec2>(kCorners, kTriangles);
}

void putOutOfFocus() {
  GLint target = 0, samples = 0;
  // Asked before resize, which may bind the frames of new copies.
  glGetIntegerv(GL_DRAW_FRAMEBUFFER_BINDING, &target);
  glGetIntegerv(GL_SAMPLES, &samples);
  const int width = window().width(), height = window().height();
  auto& all = single<OutOfFocus>();
  all.resize(width, height);
  const auto& copies = all.copies;

  // Halved and doubled step by step, each pixel is mixed with all around it.
  const size_t first = samples > 1 ? 0 : 1;  // several samples a pixel can only be copied in the same size
  copies[first].takeFrom(GLuint(target), width, height);
  for (size_t i = first + 1; i <= kShown; ++i) copies[i].takeFrom(copies[i - 1]);
  all.program.use();
  all.program.set("picture", 0);
  glActiveTexture(GL_TEXTURE0);
  // With only three copies both loops do nothing, and the last one is drawn straight into the
  // target.
  for (size_t i = kShown + 1; i < copies.size(); ++i)
    all.draw(copies[i - 1], copies[i].frame, copies[i].width, copies[i].height);
  for (size_t i = copies.size() - 1; i > kShown; --i)
    all.draw(copies[i], copies[i - 1].frame, copies[i - 1].width, copies[i - 1].height);
  // This also leaves the target bound and the viewport at the window's size for what is drawn
  // next.
  all.draw(copies[kShown], GLuint(target), width, height);
}

}  // namespace engine
