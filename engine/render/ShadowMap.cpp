#include "engine/render/ShadowMap.h"

#include <glm/ext/matrix_clip_space.hpp>

#include "engine/core/Object.h"
#include "engine/render/Light.h"
#include "engine/render/Renderer.h"

namespace engine {

void ShadowMap::make(int size) {
  size_ = size;
  frame_ = GlName(GlName::Kind::Framebuffer);
  depth_ = GlName(GlName::Kind::Texture);
  glBindTexture(GL_TEXTURE_2D, depth_);
  glTexImage2D(GL_TEXTURE_2D, 0, GL_DEPTH_COMPONENT24, size_, size_, 0, GL_DEPTH_COMPONENT, GL_UNSIGNED_INT,
               nullptr);
  glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MIN_FILTER, GL_LINEAR);
  glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MAG_FILTER, GL_LINEAR);
  glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_WRAP_S, GL_CLAMP_TO_EDGE);
  glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_WRAP_T, GL_CLAMP_TO_EDGE);
  glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_COMPARE_MODE, GL_COMPARE_REF_TO_TEXTURE);
  glBindFramebuffer(GL_FRAMEBUFFER, frame_);
  glFramebufferTexture2D(GL_FRAMEBUFFER, GL_DEPTH_ATTACHMENT, GL_TEXTURE_2D, depth_, 0);
  glDrawBuffer(GL_NONE);
  drawn_ = 0;
}

void ShadowMap::bind(int unit) const {
  glActiveTexture(GLenum(GL_TEXTURE0 + unit));
  glBindTexture(GL_TEXTURE_2D, depth_);
}

// What the light sees: a square that holds the viewer's surroundings.
static View viewFrom(const Light& light, const View& view, float reach, int size) {
  Quat turn = light.object().rotation();
  Vec3 center = view.eye + view.forward * reach * 0.45f;
  float radius = reach * 0.6f;
  // Moves in whole texels, so that edges do not flicker while the viewer walks.
  float texel = radius * 2 / float(size);
  Vec3 local = glm::inverse(turn) * center;
  local = glm::floor(local / texel) * texel;

  View from;
  from.orthographic = from.onlyShadows = true;
  from.fine = view.fine;
  from.pixelsPerUnit = 1 / texel;
  from.eye = turn * (local - Vec3(0, 0, radius * 3));
  from.forward = turn * kForward;
  from.toCamera = glm::transpose(glm::mat4_cast(turn));
  from.toCamera[3] = Vec4(-(glm::inverse(turn) * from.eye), 1);
  from.toPicture = glm::orthoLH_NO(-radius, radius, -radius, radius, 0.f, radius * 5);
  from.both = from.toPicture * from.toCamera;
  return from;
}

void ShadowMap::update(const View& view, const Light& light, float reach) {
  int size = view.fine ? 2048 : 1024;
  if (!frame_ || size != size_) make(size);
  DrawList casters;
  casters.view = viewFrom(light, view, reach, size);
  for (Renderer* each : single<Renderers>().all())
    if (each->shadows && casters.view.sees(each->bounds())) each->draw(casters);
  Mat4 half(0.5f);
  half[3] = Vec4(0.5f, 0.5f, 0.5f, 1);
  fromWorld_ = half * casters.view.both;

  uint64_t now = casters.fingerprint();
  if (now == drawn_) return;
  drawn_ = now;
  glBindFramebuffer(GL_FRAMEBUFFER, frame_);
  glViewport(0, 0, size_, size_);
  glDisable(GL_SCISSOR_TEST);
  glEnable(GL_DEPTH_TEST);
  glDepthMask(GL_TRUE);
  glClear(GL_DEPTH_BUFFER_BIT);
  // Pushed away a little, or surfaces would shade themselves.
  glEnable(GL_POLYGON_OFFSET_FILL);
  glPolygonOffset(1, 2);
  casters.drawShadows();
  glDisable(GL_POLYGON_OFFSET_FILL);

  // What lies outside reads the edge, which must not be in a shadow. (A border colour does the same, but
  // costs twice the time where pictures are drawn by software.)
  glEnable(GL_SCISSOR_TEST);
  for (glm::ivec4 edge : {glm::ivec4(0, 0, size_, 1), glm::ivec4(0, size_ - 1, size_, 1),
                          glm::ivec4(0, 0, 1, size_), glm::ivec4(size_ - 1, 0, 1, size_)}) {
    glScissor(edge.x, edge.y, edge.z, edge.w);
    glClear(GL_DEPTH_BUFFER_BIT);
  }
}

}  // namespace engine
