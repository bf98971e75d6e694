/*
 * Turns a camera's settings into matrices and leads points from the world to the screen and back.
 * `projection` and `worldToCamera` are the base for the rest; `toWorld` undoes both by hand, so a
 * change to the lens has to be matched there. Cameras enter a shared list when created and leave
 * it when destroyed.
 */
#include "engine/render/Camera.h"

#include <algorithm>
#include <glm/ext/matrix_clip_space.hpp>

#include "engine/core/Object.h"
#include "engine/render/DrawList.h"
#include "engine/render/Window.h"
#include "engine/render/gl.h"
#include "engine/templates/LayerNames.h"
#include "engine/templates/Reader.h"

namespace engine {

namespace {
struct Cameras {
  std::vector<Camera*> all;
};
}  // namespace

const std::vector<Camera*>& allCameras() { return single<Cameras>().all; }

void Camera::created() { single<Cameras>().all.push_back(this); }

void Camera::destroyed() {
  // Does not make the list again if it is already gone.
  if (auto* cameras = singleIfMade<Cameras>()) std::erase(cameras->all, this);
}

TexturePtr newTarget(int width, int height) {
  Image image;  // its pixels are the driver's alone
  image.width = width;
  image.height = height;
  return std::make_shared<Texture>(std::move(image), "target");
}

Image readTarget(const Texture& target) {
  Image image(target.width(), target.height());
  // `glReadPixels` reads what is bound, so the target must be bound first. The lowest row comes
  // first.
  drawInto(target);
  glPixelStorei(GL_PACK_ALIGNMENT, 1);
  glReadPixels(0, 0, image.width, image.height, GL_RGBA, GL_UNSIGNED_BYTE, image.rgba.data());
  return image;
}

Vec4 Camera::pixels() const {
  // `part` divides the screen only; a target is filled whole.
  if (target) return {0, 0, target->width(), target->height()};
  Vec2 screen(window().width(), window().height());
  // A part of 0.5, 0, 0.5, 1 on 800 by 600 pixels is 400, 0, 400, 600.
  return {Vec2(part) * screen, Vec2(part.z, part.w) * screen};
}

Mat4 Camera::projection() const {
  Vec4 area = pixels();
  // At least one pixel each way, so an empty window does not divide by zero.
  float aspect = std::max(area.z, 1.f) / std::max(area.w, 1.f);
  if (orthographic) return glm::orthoLH_NO(-size * aspect, size * aspect, -size, size, near, far);
  constexpr float kUsual = 4.f / 3;
  const float shown = keepsWidth ? std::max(aspect, kUsual) : aspect;
  Mat4 lens = glm::perspectiveLH_NO(glm::radians(fieldOfView), shown, near, far);
  // Keeps the picture undistorted. At aspect 1 with `keepsWidth`, `shown` is 4/3: the width is
  // that of a 4:3 picture, and the factor 0.75 makes room for a third more height.
  lens[1][1] *= aspect / shown;
  // Adds `lift` times the depth to y. The later division by the depth leaves the same shift near
  // and far.
  lens[2][1] = lift;
  return lens;
}

Mat4 Camera::worldToCamera() const {
  // The object's scale does not count.
  Mat4 pose = glm::mat4_cast(object().rotation());
  pose[3] = Vec4(object().position(), 1);
  return glm::inverse(pose);
}

bool Camera::sees(const Bounds& bounds) const {
  View view;
  view.both = projection() * worldToCamera();
  return view.sees(bounds);
}

Ray Camera::ray(Vec2 screen) const {
  Vec3 from = toWorld(Vec3(screen, near));
  // Orthographic rays are parallel; the others spread from the camera's position.
  if (orthographic) return {from, object().forward()};
  return {from, normalized(from - object().position())};
}

Vec3 Camera::toScreen(Vec3 world) const {
  Vec4 seen = worldToCamera() * Vec4(world, 1), clip = projection() * seen, area = pixels();
  // The absolute value keeps a point behind the camera on its own side, where dividing by a
  // negative w would mirror it.
  Vec2 at = Vec2(clip) / (clip.w == 0 ? 1e-6f : std::abs(clip.w)) * 0.5f + 0.5f;
  return {Vec2(area) + at * Vec2(area.z, area.w), seen.z};
}

Vec3 Camera::toWorld(Vec3 screen) const {
  Vec4 area = pixels();
  Vec2 at = (Vec2(screen) - Vec2(area)) / Vec2(std::max(area.z, 1.f), std::max(area.w, 1.f)) * 2.f - 1.f;
  Mat4 lens = projection();
  // Takes `lift` off again; it is 0 in an orthographic lens.
  at.y -= lens[2][1];
  // What lies at x = 1 on the picture is so far to the side at this depth.
  Vec2 reach = Vec2(1 / lens[0][0], 1 / lens[1][1]) * (orthographic ? 1 : screen.z);
  // With a field of view of 90 degrees `lens[1][1]` is 1, so without lift the upper edge at depth
  // 10 lies 10 above the middle.
  return object().position() + object().rotation() * Vec3(at * reach, screen.z);
}

std::vector<std::string> Camera::layerList() const {
  std::vector<std::string> list;
  for (int layer = 0; layer < 32; ++layer)
    if (layers & (1u << layer)) list.push_back(std::to_string(layer));
  return list;
}

void Camera::setLayerList(const std::vector<std::string>& list) {
  // The list replaces the old layers; an empty one leaves the camera none.
  layers = 0;
  for (auto& each : list) layers |= 1u << layerCalled(each);
}

template <>
inline constexpr Choice<Camera::Clear> choices<Camera::Clear>[] = {
    {"sky", Camera::Clear::Sky}, {"color", Camera::Clear::Color}, {"depth", Camera::Clear::Depth}};

// `layers` goes through its two list functions, so a template holds strings and not the mask.
static const Registered<Camera> registered("Camera",
                                           {
                                               field("orthographic", &Camera::orthographic),
                                               field("fieldOfView", &Camera::fieldOfView),
                                               field("size", &Camera::size),
                                               field("near", &Camera::near),
                                               field("far", &Camera::far),
                                               field("depth", &Camera::depth),
                                               field("clear", &Camera::clear),
                                               field("background", &Camera::background),
                                               field("layers", &Camera::layerList, &Camera::setLayerList),
                                               field("layerDistances", &Camera::layerDistances),
                                               field("useLayerDistances", &Camera::useLayerDistances),
                                               field("part", &Camera::part),
                                           });

}  // namespace engine
