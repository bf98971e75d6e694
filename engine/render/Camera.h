#pragma once
#include <cstdint>
#include <string>
#include <vector>

#include "engine/core/Component.h"
#include "engine/core/Ref.h"
#include "engine/core/math.h"
#include "engine/render/Material.h"

namespace engine {

// Objects of this layer are seen by cameras that name it, and by no other. Meshes and particles among widgets
// lie there, since widgets stand at their pixels in the world. The UI's camera (orthographic, depth 1, clear
// "depth", layers "31") draws them over the widgets.
inline constexpr int kUiLayer = 31;

// Sees the scene from its object, along its forward direction. Cameras draw in the order of their depth, each
// over the ones before.
class Camera : public Component {
 public:
  enum class Clear { Sky, Color, Depth };  // what it draws on; Depth keeps the picture below

  bool orthographic = false;
  float fieldOfView = 60;  // from bottom to top, in degrees
  float lift = 0;          // by how much of half its height the picture is moved up: more ground, less sky
  float size = 5;          // orthographic: half the height that it sees
  float near = 0.3f, far = 1000;
  bool keepsWidth = false;  // in a picture narrower than 4:3 it sees more above and below, and as much beside
  float depth = 0;
  Clear clear = Clear::Sky;
  Color background{0.2f, 0.3f, 0.5f, 1};
  uint32_t layers = ~(1u << kUiLayer);  // a bit for each
  Ref<Object> only;                     // with all below it: it sees nothing else. None: it sees all
  std::vector<float> layerDistances;    // up to where the objects of a layer are seen; 0 or missing: `far`
  bool useLayerDistances = true;
  // What rests is kept for the shadows of one view: a second one of the same scene does without them.
  bool shadows = true;
  bool ownLight = false;  // it shines on what it sees, whatever the hour out there. Nothing casts shadows
  Vec4 part{0, 0, 1, 1};  // of the screen: x, y, width, height, from the lower left

  // Instead of the screen it draws into this, before all others. See `newTarget`.
  TexturePtr target;
  // The one camera that shows the target, if there is only one: while that is hidden, nothing is drawn.
  Ref<Camera> shownBy;
  Vec4 shownPart{0, 0, 1, 1};  // of the target, as `part`: what lies elsewhere may be missing
  MaterialPtr effect;          // its finished picture is drawn again through this

  // Draws once with the next picture, although it is switched off. Until then that can be called off.
  void drawOnce(bool on = true) { drawOnce_ = on; }
  bool isToDrawOnce() const { return drawOnce_; }

  // --- Where things are. Screen points are pixels from the lower left.
  Vec4 pixels() const;      // its part of the screen: x, y, width, height
  Mat4 projection() const;  // left-handed, into -1..1
  Mat4 worldToCamera() const;
  bool sees(const Bounds& bounds) const;  // some of it is in the picture, if nothing hides it
  Ray ray(Vec2 screen) const;             // from the near plane
  Vec3 toScreen(Vec3 world) const;        // z: how far in front; 0 or less is behind
  Vec3 toWorld(Vec3 screen) const;        // the other way round

  std::vector<std::string> layerList() const;  // as templates say it
  void setLayerList(const std::vector<std::string>& layers);

 protected:
  void created() override;
  void destroyed() override;

 private:
  friend class Drawing;
  bool drawOnce_ = false;
};

// All there are, in the order of their making.
const std::vector<Camera*>& allCameras();

// A texture that cameras can draw into.
TexturePtr newTarget(int width, int height);
Image readTarget(const Texture& target);  // what they have drawn there; in `afterRender`

}  // namespace engine
