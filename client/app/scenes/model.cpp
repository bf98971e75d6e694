/*
 * Puts one asset on a lined ground and keeps a camera turned on the middle of its bounds. Keys and
 * driver commands both end in show, look or play, which change the stored model, angles and
 * distance; late then places the camera from these. A newly shown model renews the bounds, and so
 * the camera's distance follows its size.
 */
#include <algorithm>
#include <cmath>

#include "client/app/scenes/DeveloperScene.h"
#include "client/app/scenes/builtAssets.h"
#include "engine/animation/Animation.h"
#include "engine/core/Object.h"
#include "engine/driver/Driver.h"
#include "engine/modelling/Sculptor.h"
#include "engine/render/Camera.h"
#include "engine/render/Light.h"
#include "engine/render/MeshRenderer.h"
#include "engine/resources/Pack.h"
#include "engine/templates/Template.h"
#include "engine/ui/Input.h"
#include "engine/ui/Label.h"
#include "engine/ui/UiRoot.h"

using namespace engine;

// One asset of the server at a time, on a ground with a line every 10 units. The arrow keys step through
// them, dragging turns and the wheel comes nearer. For the driver: `model KIND ID`, `look YAW PITCH DISTANCE`
// (1 just holds it) and `play CLIP`.
namespace {

class ModelStand : public Behaviour {
 public:
  void show(const BuiltAsset& asset);
  void look(float yaw, float pitch, float distance);
  void play(const std::string& clip);

  void created() override;
  void frame() override;
  void late() override;

 private:
  void stepBy(int by);
  void findBounds();

  std::vector<BuiltAsset> assets_ = builtAssets({1, 3, 10, 11});
  // Index of the asset that the arrow keys reached last. The driver's model command leaves it
  // alone, so the keys go on from there.
  size_t shown_ = 0;
  Ref<Object> model_, eye_;
  Ref<Label> caption_;
  // A box of 10 units until a model with renderers has been measured, so that the camera has
  // something to frame from the start.
  Bounds bounds_{Vec3(-5), Vec3(5)};
  float yaw_ = 25, pitch_ = 12, distance_ = 1;
};

MeshPtr ground() {
  Sculptor it;
  const auto square = [&](Vec2 from, Vec2 to, float height) {
    it.surface(1, 1, [=](float u, float v) {
      // The second coordinate runs backwards, from to.y to from.y. Its direction decides the
      // winding of the triangles, and so which side of the square is the front.
      return Vec3(glm::mix(from.x, to.x, u), height, glm::mix(to.y, from.y, v));
    });
  };
  constexpr float kHalf = 200;
  it.paint({0.93f, 0.95f, 0.9f, 1});
  // The sheet lies slightly below the lines, as surfaces at the same height would flicker through
  // each other.
  square(Vec2(-kHalf), Vec2(kHalf), -0.05f);
  it.paint({0.8f, 0.84f, 0.8f, 1});
  for (float at = -kHalf; at <= kHalf; at += 10) {
    square({at - 0.1f, -kHalf}, {at + 0.1f, kHalf}, 0);
    square({-kHalf, at - 0.1f}, {kHalf, at + 0.1f}, 0);
  }
  return it.finish();
}

void ModelStand::created() {
  Object& sun = Object::make("sun");
  sun.setEuler({48, 145, 0});
  sun.add<Light>();
  auto& floor = Object::make("ground").add<MeshRenderer>();
  floor.setMesh(ground());
  floor.setMaterial(std::make_shared<Material>("Diffuse"));
  floor.shadows = false;

  eye_ = Object::make("camera");
  auto& camera = eye_->add<Camera>();
  camera.fieldOfView = 30;
  camera.near = 1;
  camera.far = 5000;

  Object& canvas = Object::make("Canvas");
  canvas.add<UiRoot>();
  Object& caption = Object::make("Caption", &canvas);
  caption_ = caption.add<Label>();
  caption_->setTextSize(36);
  caption_->setColor({0.3f, 0.35f, 0.4f, 1});
  caption_->alignTo("center");
  caption_->rect().setSize({1200, 60});
  caption_->rect().setAnchored({0, -480});
  // A step of 0 shows the first asset, or the message when there are none. It needs caption_, so
  // it comes last.
  stepBy(0);
}

void ModelStand::stepBy(int by) {
  if (assets_.empty()) return caption_->setText("There are no models yet.");
  // The size is added first so that a step back from 0 stays in range: with 4 assets, 0 + 4 - 1
  // gives 3. The cast of -1 wraps round, and the unsigned sum wraps back.
  shown_ = (shown_ + assets_.size() + size_t(by)) % assets_.size();
  show(assets_[shown_]);
}

void ModelStand::show(const BuiltAsset& asset) {
  // The former model goes before the new one is tried. If that cannot be made, the stand is left
  // empty under its caption and bounds_ keeps the old values.
  if (model_) model_->destroy();
  const PackPtr pack = openPack(asset.bytes());
  const auto made = pack ? pack->load<Template>(asset.id) : nullptr;
  caption_->setText(asset.name() + (made ? "" : " has nothing to show"));
  if (!made) return;
  model_ = instantiate(*made);
  findBounds();
}

void ModelStand::findBounds() {
  const auto parts = model_->getBelow<Renderer>(false);
  if (parts.empty()) return;
  // Begins with a real part instead of an empty or default box, which would pull the origin or the
  // old model's space into the result.
  bounds_ = parts.front()->bounds();
  for (const Renderer* part : parts) bounds_.add(part->bounds());
}

void ModelStand::look(float yaw, float pitch, float distance) {
  // Short of 90 degrees the view cannot tip over the top, and the lower limit of distance keeps
  // the camera from reaching the centre. Callers may pass any sum, since the limits are set here.
  yaw_ = yaw, pitch_ = std::clamp(pitch, -89.f, 89.f), distance_ = std::clamp(distance, 0.05f, 20.f);
}

void ModelStand::play(const std::string& clip) {
  auto* animation = model_ ? model_->getFirstBelow<Animation>() : nullptr;
  if (!animation || !animation->play(clip)) throw std::invalid_argument("it has no clip " + clip);
}

void ModelStand::frame() {
  if (input().pressed(Key::Right)) stepBy(1);
  if (input().pressed(Key::Left)) stepBy(-1);
  // The wheel multiplies, so a step feels alike near and far: a value of 2 gives 0.81 of the
  // distance, and 0 leaves it as it is.
  look(yaw_, pitch_, distance_ * std::pow(0.9f, input().freeWheel()));
  static Vec2 last{0};
  for (auto& finger : input().fingers()) {
    // A finger that has just come down only sets the starting point; otherwise the view would jump
    // by the way from the last drag. After that, 10 units sideways turn by 4 degrees.
    if (!finger.began)
      look(yaw_ + (finger.position.x - last.x) * 0.4f, pitch_ - (finger.position.y - last.y) * 0.4f,
           distance_);
    last = finger.position;
  }
}

void ModelStand::late() {
  // Half the diagonal, and at least 1 for tiny models. The starting box of 10 units gives about
  // 8.66, so at distance 1 the camera stands about 36.4 from the centre.
  const float radius = std::max(glm::length(bounds_.size()) / 2, 1.f);
  const Quat turn = fromEuler({pitch_, 180 - yaw_, 0});
  eye_->setRotation(turn);
  eye_->setPosition(bounds_.center() - turn * kForward * (radius * 4.2f * distance_));
}

void open() {
  Ref<ModelStand> stand = Object::make("stand").add<ModelStand>();
  driver().add("model", [stand](Arguments& in) {
    const int kind = int(in.number());
    stand->show({kind, in.word()});
    return "";
  });
  driver().add("look", [stand](Arguments& in) {
    // Read into variables one after the other, because the order in which a call evaluates its
    // arguments is not fixed and yaw and pitch could change places.
    const float yaw = float(in.number()), pitch = float(in.number());
    stand->look(yaw, pitch, in.empty() ? 1 : float(in.number()));
    return "";
  });
  driver().add("play", [stand](Arguments& in) { return stand->play(in.word()), ""; });
}

const DeveloperScene scene("model", open);

}  // namespace
