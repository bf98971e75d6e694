/*
 * Makes one picture out of turns, which are cameras and other drawers sorted by depth.
 * `turnsToDraw()` leaves out what is covered, `drawTargets()` then fills the textures that cameras
 * draw into, and after that the turns are drawn from the lowest up. For each camera a `DrawList`
 * is filled and prepared, shadows are brought up to date while its threads work, and the list is
 * drawn, with smoothing or an effect afterwards. The driver's state is reset before each turn,
 * because any of them may leave it changed.
 */
#include "engine/render/Drawing.h"

#include <algorithm>
#include <utility>

#include "engine/core/Object.h"
#include "engine/core/log.h"
#include "engine/render/Camera.h"
#include "engine/render/DrawList.h"
#include "engine/render/Light.h"
#include "engine/render/Quality.h"
#include "engine/render/Renderer.h"
#include "engine/render/ShadowMap.h"
#include "engine/render/Window.h"
#include "engine/render/gl.h"
#include "engine/render/smoothEdges.h"

namespace engine {

Drawing::Drawing() : shadows_(std::make_unique<ShadowMap>()) { window(); }

// Stands here because the header only declares `ShadowMap`, and deleting it needs the whole type.
Drawing::~Drawing() = default;

// Keeps the drawers sorted; one with the same depth as another comes after it. Turns point into
// this vector, so nothing may be added while a picture is drawn.
void Drawing::add(float depth, std::function<void()> draw, std::function<bool()> hidesAll) {
  auto place = std::ranges::upper_bound(drawers_, depth, {}, &Drawer::depth);
  drawers_.insert(place, {depth, std::move(draw), std::move(hidesAll)});
}

static constexpr float kShadowReach = 700;

static View viewOf(const Camera& camera) {
  const Object& object = camera.object();
  View view;
  view.flipped = camera.target != nullptr;
  view.toCamera = camera.worldToCamera();
  view.toPicture = camera.projection();
  // The vertical scale times half the height: a scale of 1 and 1080 pixels give 540 for a unit at
  // distance 1. Taken before the flip, which would make it negative.
  view.pixelsPerUnit = view.toPicture[1][1] * camera.pixels().w * 0.5f;
  if (view.flipped) {
    for (int i = 0; i < 4; ++i) view.toPicture[i][1] = -view.toPicture[i][1];
    const Vec2 from = Vec2(camera.shownPart) * 2.f - 1.f,
               to = from + Vec2(camera.shownPart.z, camera.shownPart.w) * 2.f;
    // The flip swaps bottom and top as well. A `shownPart` of 0, 0, 1, 0.5 reaches from -1 to 0 in
    // height, and from 0 to 1 once flipped.
    view.shown = {from.x, -to.y, to.x, -from.y};
  }
  // After the flip, so that `sees()` compares it with a `shown` that is flipped too.
  view.both = view.toPicture * view.toCamera;
  view.eye = object.position();
  view.right = object.right();
  view.up = object.up();
  view.forward = object.forward();
  view.orthographic = camera.orthographic;
  view.ownLight = camera.ownLight;
  bool hazy = camera.clear == Camera::Clear::Sky && !camera.orthographic && surroundings().sky;
  view.haze = Vec4(surroundings().horizon(), hazy ? 1 / camera.far : 0);
  return view;
}

// The sky is one quad behind everything.
static void addSky(DrawList& list, const Camera& camera) {
  auto& sky = surroundings().sky;
  if (camera.clear != Camera::Clear::Sky || !sky) return;
  const View& view = list.view;
  // A little before the far plane, which would otherwise cut it off.
  Vec3 center = view.eye + view.forward * (camera.far * 0.999f);
  Vec4 area = camera.pixels();
  // Half the height of the view at the far plane, and 1% more so that no edge stays open. With a
  // scale of 1 and `far` at 1000 it is 1010. The scale is negative in flipped views, hence the
  // `abs`.
  float up = 1.01f / std::abs(view.toPicture[1][1]) * (camera.orthographic ? 1 : camera.far);
  center -= view.up * (up * camera.lift);
  Vec3 high = view.up * up, wide = view.right * up * (area.z / area.w);
  // Used for sorting alone: it puts the sky last among solid things and first among those seen
  // through. Its corners lie at the far plane.
  constexpr float kBehindAll = 1e6f;
  auto corners = list.quads(1, *sky, nullptr, view.eye + view.forward * kBehindAll);
  corners[0].position = center - wide - high;
  corners[1].position = center + wide - high;
  corners[2].position = center + wide + high;
  corners[3].position = center - wide + high;
}

// Where the processor draws, depth alone takes four times as long to clear.
static constexpr GLbitfield kDepth = GL_DEPTH_BUFFER_BIT | GL_STENCIL_BUFFER_BIT;

// Clearing obeys the scissor and the write masks, so both must be set before. With `Depth`, the
// colours of lower turns remain.
static void clearFor(const Camera& camera) {
  if (camera.clear == Camera::Clear::Depth) return glClear(kDepth);
  glClearColor(camera.background.r, camera.background.g, camera.background.b, camera.background.a);
  glClear(GL_COLOR_BUFFER_BIT | kDepth);
}

static GLuint currentTarget() {
  GLint target = 0;
  glGetIntegerv(GL_DRAW_FRAMEBUFFER_BINDING, &target);
  return GLuint(target);
}

// Whoever drew before may have left anything behind.
static void resetDriver() {
  for (GLenum each : {GL_SCISSOR_TEST, GL_DEPTH_TEST, GL_STENCIL_TEST, GL_CULL_FACE, GL_BLEND})
    glDisable(each);
  // With a mask left off, the next clearing would skip that part without any error.
  glColorMask(GL_TRUE, GL_TRUE, GL_TRUE, GL_TRUE);
  glDepthMask(GL_TRUE);
}

void Drawing::draw(const Camera& camera, bool fine, bool all) {
  Vec4 area = camera.pixels();
  // Also keeps the height from being 0 where the sky divides by it.
  if (area.z < 1 || area.w < 1) return;
  DrawList list;
  list.view = viewOf(camera);
  list.view.fine = fine && quality().fine();
  list.view.seesAll = all;
  // This is what turns on the picking of triangles in the list. Views that see all leave it off.
  if (!fine && !all && processorDraws()) list.view.pixels = {int(area.z), int(area.w)};
  for (Renderer* each : single<Renderers>().all())
    if (isShown(*each, camera, list.view)) guarded("drawing", [&] { each->draw(list); });
  addSky(list, camera);
  // As early as possible: the threads look for triangles while the shadows are drawn below.
  list.prepare();

  const GLuint target = currentTarget();
  if (Light* light = Surroundings::light(); light && light->shadows && camera.shadows && !camera.ownLight &&
                                            !camera.orthographic && quality().shadows() &&
                                            surroundings().night < 1) {
    shadows_->update(list.view, *light, std::min(camera.far, kShadowReach));
    // Late enough, since the threads have no need of it, and early enough for the `Pen` that
    // `list.draw()` makes from the view.
    list.view.shadows = shadows_.get();
    glBindFramebuffer(GL_FRAMEBUFFER, target);
  }

  glViewport(int(area.x), int(area.y), int(area.z), int(area.w));
  glScissor(int(area.x), int(area.y), int(area.z), int(area.w));
  // The viewport alone would not keep the clearing within the camera's part.
  glEnable(GL_SCISSOR_TEST);
  glEnable(GL_DEPTH_TEST);
  glDepthFunc(GL_LEQUAL);
  clearFor(camera);

  list.draw();
  if (smoothsWorld && !fine && !camera.target && camera.clear != Camera::Clear::Depth)
    smoothEdges(int(area.x), int(area.y), int(area.z), int(area.w));
  if (!camera.effect || camera.target) return;
  // Sets `seen_`, which the copy below relies on, and makes it the target of that copy.
  drawInto(beforeEffect());
  glBindFramebuffer(GL_READ_FRAMEBUFFER, target);
  // Copying obeys the scissor too, and would be cut to the camera's part.
  glDisable(GL_SCISSOR_TEST);
  glBlitFramebuffer(0, 0, seen_->width(), seen_->height(), 0, 0, seen_->width(), seen_->height(),
                    GL_COLOR_BUFFER_BIT, GL_NEAREST);
  glBindFramebuffer(GL_FRAMEBUFFER, target);
  showSeen(camera, *camera.effect);
}

const Texture& Drawing::beforeEffect() {
  const int width = window().width(), height = window().height();
  if (!seen_ || seen_->width() != width || seen_->height() != height) seen_ = newTarget(width, height);
  return *seen_;
}

// What the camera has drawn, once more and through an effect.
void Drawing::showSeen(const Camera& camera, const Material& effect) {
  glDisable(GL_DEPTH_TEST);
  DrawList list;  // without a view, its coordinates are those of the picture
  Vec4 part = camera.part;
  auto corners = list.quads(1, effect, seen_.get(), Vec3(0));
  // Round from the left bottom: 0 and 3 are left, 2 and 3 are on top. For a `part` of 0.5, 0, 0.5,
  // 1 the texture runs from 0.5 to 1 across, and from 1 at the bottom to 0 on top.
  for (int i = 0; i < 4; ++i) {
    bool right = i == 1 || i == 2, top = i > 1;
    corners[size_t(i)].position = {right ? 1 : -1, top ? 1 : -1, 0};
    // The copy has its rows from the bottom.
    corners[size_t(i)].uv = {part.x + (right ? part.z : 0), 1 - part.y - (top ? part.w : 0)};
  }
  list.draw();
}

void Drawing::drawTargets(const std::vector<Turn>& turns, bool fine) {
  const auto isSeen = [&](const Ref<Camera>& camera) {
    return std::ranges::find(turns, camera.get(), &Turn::camera) != turns.end();
  };
  GLuint target = currentTarget();
  for (Camera* each : allCameras()) {
    if (!each->target || !(each->enabled() || each->drawOnce_)) continue;
    // Skipped before `drawOnce_` is cleared, so the request waits until the camera that shows it
    // is drawn.
    if (each->shownBy && !isSeen(each->shownBy)) continue;
    each->drawOnce_ = false;
    resetDriver();
    guarded("drawing", [&] {
      drawInto(*each->target);
      draw(*each, fine);
      finishInto(*each->target);
    });
  }
  glBindFramebuffer(GL_FRAMEBUFFER, target);
}

static bool fillsPicture(const Camera& camera) {
  return camera.clear != Camera::Clear::Depth && camera.part == Vec4(0, 0, 1, 1);
}

std::vector<Drawing::Turn> Drawing::turnsToDraw() {
  const auto hidesAll = [](const Turn& turn) {
    if (turn.camera) return fillsPicture(*turn.camera);
    bool hides = false;
    // If the question fails, `hides` stays false and what lies below is drawn.
    if (turn.drawer->hidesAll) guarded("drawing", [&] { hides = turn.drawer->hidesAll(); });
    return hides;
  };
  std::vector<Turn> turns;
  for (auto& each : drawers_) turns.push_back({each.depth, nullptr, &each});
  for (Camera* each : allCameras())
    if (each->enabled() && !each->target) turns.push_back({each->depth, each, nullptr});
  // Stable, so at equal depth drawers come before cameras, and those of one kind keep their order.
  std::ranges::stable_sort(turns, {}, &Turn::depth);
  // What lies below something that fills the picture is not worth drawing.
  auto lowest = std::find_if(turns.rbegin(), turns.rend(), hidesAll);
  // `base()` points one past what a reverse iterator means. With turns at -1, 0 and 1, where 0 is
  // the topmost that fills the picture, this is the turn at 0, and the one at -1 goes.
  const auto firstSeen = lowest == turns.rend() ? turns.begin() : lowest.base() - 1;
  // Holds for one picture. The covered turns stay at the front and are painted over later.
  if (std::exchange(preparesHidden_, false))
    std::for_each(turns.begin(), firstSeen, [](Turn& each) { each.isHidden = true; });
  else
    turns.erase(turns.begin(), firstSeen);
  return turns;
}

void Drawing::draw(bool fine) {
  const std::vector<Turn> turns = turnsToDraw();
  // First, since the cameras below may show these textures.
  drawTargets(turns, fine);
  resetDriver();
  // A camera that fills the picture clears it itself. A drawer in front gets a black one, whatever
  // its `hidesAll` says.
  if (turns.empty() || !turns.front().camera || !fillsPicture(*turns.front().camera)) {
    glClearColor(0, 0, 0, 1);
    glClear(GL_COLOR_BUFFER_BIT | kDepth);
  }
  for (auto& turn : turns) {
    resetDriver();
    if (turn.camera) {
      guarded("drawing", [&] { draw(*turn.camera, fine, turn.isHidden); });
      continue;
    }
    glViewport(0, 0, window().width(), window().height());
    guarded("drawing", turn.drawer->draw);
  }
  forgetUnused();
  if (GLenum error = glGetError()) log("drawing: the driver reports error " + std::to_string(error));
}

}  // namespace engine
