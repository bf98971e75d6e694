#pragma once
#include <functional>
#include <memory>
#include <span>
#include <vector>

#include "engine/core/runTogether.h"
#include "engine/render/Material.h"
#include "engine/render/MeshBuffer.h"
#include "engine/render/SkinMesh.h"

namespace engine {

class Camera;
class Pen;
class Renderer;
class ShadowMap;
struct Streams;
struct Surface;

// From where a picture is seen.
struct View {
  Mat4 toCamera{1}, toPicture{1}, both{1};
  Vec3 eye{0}, right{1, 0, 0}, up{0, 1, 0}, forward{0, 0, 1};
  float pixelsPerUnit = 1;  // how high a unit is drawn at distance 1, or anywhere when orthographic
  bool orthographic = false;
  bool flipped = false;      // into a texture: rows from the top
  bool onlyShadows = false;  // the light's own view
  bool fine = true;          // as beautiful as it gets, or as fast
  Vec4 haze{0};              // the colour that far things take on, and 1 / the distance of the farthest; or 0
  Vec4 shown{-1, -1, 1, 1};  // what of the picture counts: left, bottom, right, top
  const ShadowMap* shadows = nullptr;
  bool ownLight = false;  // see Camera
  bool seesAll = false;   // also what lies beside the picture
  Vec2 pixels{0};         // how many there are, of one sample each, where the processor draws; or 0

  bool sees(const Bounds& bounds) const;
  float distance(Vec3 point) const { return glm::dot(point - eye, forward); }
  Vec3 toEye(Vec3 point) const { return orthographic ? -forward : eye - point; }
  float pixelsPerUnitAt(Vec3 point) const;
  // So small that nobody misses it on something that lies there.
  float unseen(const Bounds& bounds) const;
};

// Whether the camera shows it in that view, if nothing hides it.
bool isShown(const Renderer& what, const Camera& camera, const View& view);

// What one camera sees, drawn in the order that it needs: solid things, then what is seen through, from
// far to near.
class DrawList {
 public:
  View view;

  struct Geometry {
    const MeshBuffer* buffer = nullptr;  // none: the mesh was bent for this picture
    uint32_t firstIndex = 0, indexCount = 0;
    uint32_t version = 0;  // of what that holds
    float shadeless = 0;   // what is nearer than that throws no shadow on it
  };
  void addStill(const Geometry& geometry, const Material& material, const Mat4& toWorld, const Bounds& place,
                const Mesh& mesh);
  // drawn together.
  void addBent(const Geometry& geometry, const Material& material, Vec3 at, const Bounds& place,
               const SkinMesh::Level& level, const SkinMesh::Bent* corners);
  // What such corners need before they are drawn: all processors do that together.
  void bendLater(std::function<void()> bend) { bends_.push_back(std::move(bend)); }

  // Quads in world coordinates, made for this picture: four corners each, in a circle. Fill them before the
  // next call. Neighbours in the picture with the same texture are drawn together.
  std::span<Vertex> quads(size_t count, const Material& material, const Texture* texture, Vec3 center);

  // Nothing is added any more: all processors look who is seen, while the driver gets other things.
  void prepare();
  void draw();

  // --- For shadows: only the depth of solid things counts.
  size_t size() const { return items_.size(); }  // things up to now
  struct Part {
    size_t first, last;
  };
  void drawShadows(Pen& pen, std::span<const Part> parts);
  // Of all from there on, which lies in `place`: another one when it would look different.
  uint64_t shadowLook(size_t first, const Bounds& place) const;

 private:
  void add(const Geometry& geometry, const Material& material, const Mat4& toWorld, const Bounds& place);
  struct Item {
    Geometry geometry;
    const Material* material;
    const Texture* texture;  // of quads
    Mat4 toWorld;
    float distance;
    bool quads;
    float front = 0;                         // the distance of its nearest place
    const Mesh* mesh = nullptr;              // of what stands still
    bool isPicked = false;                   // only those of its triangles are drawn that are seen
    const SkinMesh::Level* level = nullptr;  // of what was bent
    const SkinMesh::Bent* corners = nullptr;
  };
  using Order = std::vector<Item*>;
  bool areOne(const Item& a, const Item& b) const;
  void fillQuads(const Order& order);
  void pick();
  static void letNamesShineThrough(std::span<Item*> fromFar);
  static void groupSides(Order::iterator first, Order::iterator last);
  void draw(Pen& pen, std::span<Item* const> order) const;

  // What the driver needs, for any thread.
  Streams& streams() const;
  static Surface surfaceOf(const Item& item);
  void findTriangles(const Order& things);
  void prepareStill();
  void prepareBent(const Order& order);

  std::vector<Item> items_;
  std::vector<std::function<void()>> bends_;
  std::vector<Vertex> corners_;
  Order order_;
  size_t still_ = 0;    // so many come first that aren't bent
  size_t nearest_ = 0;  // and so many of these are drawn whole
  bool picks_ = false;  // all others aren't
  // One begins the other. The last members, since they read the others.
  std::unique_ptr<Meanwhile> bentReady_, stillReady_;
};

}  // namespace engine
