#include "engine/render/ShadowMap.h"

#include <algorithm>
#include <glm/ext/matrix_clip_space.hpp>
#include <utility>

#include "engine/core/Object.h"
#include "engine/render/Light.h"
#include "engine/render/Pen.h"
#include "engine/render/Renderer.h"

namespace engine {

void ShadowMap::Layer::make(int size) {
  frame = GlName(GlName::Kind::Framebuffer);
  depth = GlName(GlName::Kind::Texture);
  glBindTexture(GL_TEXTURE_2D, depth);
  // The processor reads half as many bytes faster.
  glTexImage2D(GL_TEXTURE_2D, 0, processorDraws() ? GL_DEPTH_COMPONENT16 : GL_DEPTH_COMPONENT24, size, size,
               0, GL_DEPTH_COMPONENT, GL_UNSIGNED_INT, nullptr);
  glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MIN_FILTER, GL_LINEAR);
  glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MAG_FILTER, GL_LINEAR);
  glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_WRAP_S, GL_CLAMP_TO_EDGE);
  glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_WRAP_T, GL_CLAMP_TO_EDGE);
  glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_COMPARE_MODE, GL_COMPARE_REF_TO_TEXTURE);
  glBindFramebuffer(GL_FRAMEBUFFER, frame);
  glFramebufferTexture2D(GL_FRAMEBUFFER, GL_DEPTH_ATTACHMENT, GL_TEXTURE_2D, depth, 0);
  glDrawBuffer(GL_NONE);
  glReadBuffer(GL_NONE);
}

void ShadowMap::bind(int unit) const {
  glActiveTexture(GLenum(GL_TEXTURE0 + unit));
  glBindTexture(GL_TEXTURE_2D, all_.depth);
}

// What the light sees: a square that holds the viewer's surroundings, and a margin, so that it can stay where
// it is while the viewer walks a while. It moves in whole texels, so that edges do not flicker then.
static View viewFrom(const Light& light, const View& view, float reach, int size) {
  Quat turn = light.object().rotation();
  Vec3 center = view.eye + view.forward * reach * 0.45f;
  const float needed = reach * 0.6f, margin = needed / 8, radius = needed + margin;
  Vec3 local = glm::inverse(turn) * center;
  local = glm::round(local / (2 * margin)) * (2 * margin);

  View from;
  from.orthographic = from.onlyShadows = true;
  from.fine = view.fine;
  if (view.pixels.x > 0) from.pixels = Vec2(size);
  from.pixelsPerUnit = float(size) / (2 * radius);
  from.eye = turn * (local - Vec3(0, 0, radius * 3));
  from.forward = turn * kForward;
  from.toCamera = glm::transpose(glm::mat4_cast(turn));
  from.toCamera[3] = Vec4(-(glm::inverse(turn) * from.eye), 1);
  from.toPicture = glm::orthoLH_NO(-radius, radius, -radius, radius, 0.f, radius * 5);
  from.both = from.toPicture * from.toCamera;
  return from;
}

std::vector<ShadowMap::Caster> ShadowMap::castersFor(DrawList& list) const {
  std::vector<Caster> casters;
  for (Renderer* each : single<Renderers>().all()) {
    if (!each->shadows) continue;
    const Bounds bounds = each->bounds();
    if (!list.view.sees(bounds)) continue;
    const size_t first = list.size();
    each->draw(list);
    if (list.size() > first)
      casters.push_back(
          {{first, list.size()}, transformed(bounds, list.view.both), list.shadowLook(first, bounds)});
  }
  return casters;
}

static constexpr int64_t kRestsAfter = 30;  // pictures in which it looked the same

bool ShadowMap::findAges(std::span<Caster> casters, bool isElsewhere) {
  ++pictures_;
  // What comes into sight with a step rests, as most things do, until it is seen to move.
  const int64_t first = isElsewhere ? pictures_ - kRestsAfter : pictures_;
  for (Caster& each : casters) {
    Times& times = looks_.try_emplace(each.look, Times{first, 0}).first->second;
    times.last = pictures_;
    each.age = pictures_ - times.first;
  }
  bool gone = false;
  std::erase_if(looks_, [&](auto& each) {
    const Times& times = each.second;
    if (times.last == pictures_) return false;
    gone |= times.last - times.first >= kRestsAfter;
    return true;
  });
  return gone;
}

void ShadowMap::update(const View& view, const Light& light, float reach) {
  const int size = view.fine ? 2304 : 1152;
  if (!all_.frame || size != size_) {
    all_.make(size);
    resting_.make(size);
    size_ = size;
    view_ = Mat4(0);
    clear(all_);  // nothing else reaches its edge
  }
  DrawList list;
  list.view = viewFrom(light, view, reach, size);
  Mat4 half(0.5f);
  half[3] = Vec4(0.5f, 0.5f, 0.5f, 1);
  fromWorld_ = half * list.view.both;
  const bool isElsewhere = list.view.both != view_;
  view_ = list.view.both;
  // Where the processor draws, every second time will do: nobody sees a shadow come that little later, but in
  // a race it would jump to and fro.
  constexpr float kRace = 4;  // units from one picture to the next
  const bool isFast = glm::distance(std::exchange(eye_, view.eye), view.eye) > kRace;
  isFresh_ = isElsewhere || isFast || !isFresh_ || view.pixels.x == 0;
  if (!isFresh_) return;

  auto casters = castersFor(list);
  const bool gone = findAges(casters, isElsewhere);
  const auto firstMoving =
      std::partition(casters.begin(), casters.end(), [](auto& each) { return each.age >= kRestsAfter; });
  const std::span resting(casters.begin(), firstMoving), moving(firstMoving, casters.end());
  if (gone || isElsewhere) {
    clear(resting_);
    draw(resting_, list, resting, whole());
    moved_ = whole();
  } else {
    const auto calmed =
        std::partition(resting.begin(), resting.end(), [](auto& each) { return each.age == kRestsAfter; });
    draw(resting_, list, {resting.begin(), calmed}, whole());
  }
  copyResting(moved_);
  moved_ = around(moving);
  draw(all_, list, moving, moved_);
}

// --- Drawing. What lies outside reads the edge, which must not be in a shadow: nothing is drawn there. (A
// border colour does the same, but costs twice the time where pictures are drawn by software.)

ShadowMap::Part ShadowMap::around(std::span<const Caster> casters) const {
  if (casters.empty()) return {};
  Bounds all = casters.front().place;
  for (auto& each : casters) all.add(each.place);
  Part part = whole();
  for (int i = 0; i < 2; ++i) {
    const auto pixel = [&](float place) {
      return (std::clamp(place, -1.f, 1.f) * 0.5f + 0.5f) * float(size_);
    };
    part.from[i] = std::max(part.from[i], int(pixel(all.min[i])) - 1);
    part.to[i] = std::min(part.to[i], int(pixel(all.max[i])) + 2);
  }
  return part;
}

void ShadowMap::clear(const Layer& layer) const {
  glBindFramebuffer(GL_FRAMEBUFFER, layer.frame);
  glDisable(GL_SCISSOR_TEST);
  glDepthMask(GL_TRUE);
  glClear(GL_DEPTH_BUFFER_BIT);
}

void ShadowMap::copyResting(const Part& part) const {
  const int left = part.from[0], bottom = part.from[1], right = part.to[0], top = part.to[1];
  if (left >= right || bottom >= top) return;
  glBindFramebuffer(GL_READ_FRAMEBUFFER, resting_.frame);
  glBindFramebuffer(GL_DRAW_FRAMEBUFFER, all_.frame);
  glDisable(GL_SCISSOR_TEST);
  glBlitFramebuffer(left, bottom, right, top, left, bottom, right, top, GL_DEPTH_BUFFER_BIT, GL_NEAREST);
}

void ShadowMap::draw(const Layer& layer, DrawList& list, std::span<const Caster> casters,
                     const Part& part) const {
  if (casters.empty()) return;
  glBindFramebuffer(GL_FRAMEBUFFER, layer.frame);
  glViewport(0, 0, size_, size_);
  glEnable(GL_SCISSOR_TEST);
  glScissor(part.from[0], part.from[1], part.to[0] - part.from[0], part.to[1] - part.from[1]);
  glEnable(GL_DEPTH_TEST);
  glDepthMask(GL_TRUE);
  // Pushed away a little, or surfaces would shade themselves: the more, the wider edges are.
  glEnable(GL_POLYGON_OFFSET_FILL);
  glPolygonOffset(list.view.fine ? 4.f : 1.f, 2);
  Pen pen(list.view, true);
  std::vector<DrawList::Part> parts;
  for (auto& each : casters) parts.push_back(each.things);
  list.drawShadows(pen, parts);
  glDisable(GL_POLYGON_OFFSET_FILL);
}

}  // namespace engine
