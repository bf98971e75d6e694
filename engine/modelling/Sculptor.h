#pragma once
#include <functional>
#include <string>
#include <vector>

#include "engine/modelling/kTurn.h"
#include "engine/resources/Mesh.h"

namespace engine {

// Builds soft shapes, with a colour for each and bones that they follow.
class Sculptor {
 public:
  struct Bone {
    std::string name;
    int parent;
    Vec3 position;  // at rest, all of them looking along +z
  };
  explicit Sculptor(const std::vector<Bone>& skeleton = {}) : skeleton_(skeleton) {}

  // For all shapes from here on.
  Sculptor& paint(Color color);
  // Where they stand, how they are turned and how large they are. Without arguments: as they say themselves.
  Sculptor& at(Vec3 position = Vec3(0), Vec3 euler = Vec3(0), Vec3 scale = Vec3(1));
  // The shape bends from one bone to the next, which is its child.
  Sculptor& follow(const std::vector<std::string>& bones);

  Sculptor& ball(Vec3 center, Vec3 radii, int detail = 12);
  // Through points (x, y, z, radius), with round ends. `depth` is its thickness from front to back, as a part
  // of its width.
  Sculptor& limb(const std::vector<Vec4>& points, float depth = 1, int around = 12);
  // The same, but cut off straight at its end, as sleeves are. Without `rows` it has as many as a limb.
  Sculptor& sleeve(const std::vector<Vec4>& points, float depth = 1, int around = 12, int rows = 0);
  // Between a box and a ball: the larger `edge`, the sharper.
  Sculptor& block(Vec3 center, Vec3 half, float edge, int detail = 16);
  // A box with flat sides and round edges.
  Sculptor& box(Vec3 center, Vec3 half, float round, int detail = 3);
  // A thin bar with flat ends that nobody sees.
  Sculptor& rod(Vec3 from, Vec3 to, float radius, int around = 5);
  // Turned on a lathe: through points (radius, height), from the top down. Equal points make a sharp edge.
  // With one row from each to the next it is straight in between.
  Sculptor& lathe(const std::vector<Vec2>& points, int around = 16, int rows = 3);
  // What was built elsewhere, with its colours times the paint: of clay, for instance.
  Sculptor& add(const Mesh& mesh);
  // Any surface: `place` gives the point for u once around and v from top to bottom.
  Sculptor& surface(int around, int along, const std::function<Vec3(float u, float v)>& place);

  // A blend shape that moves what was built between two values of `size`.
  void shape(const std::string& name, size_t from, size_t to,
             const std::function<Vec3(Vec3 position)>& place);
  size_t size() const { return mesh_->positions.size(); }
  // What was built from a value of `size` on also follows other bones: those that are named for a point, each
  // by its share of 1.
  using Shares = std::vector<std::pair<std::string, float>>;
  void share(size_t from, const std::function<Shares(Vec3 position)>& shares);
  // Makes lighter and darker what was built from a value of `size` on: 1 leaves a point as it is.
  void tint(size_t from, const std::function<float(Vec3 position)>& light);
  // Leaves out all so far that lies hidden: triangles with three such corners.
  void omit(const std::function<bool(Vec3 position)>& isHidden);

  MeshPtr finish();

 private:
  void addVertex(Vec3 position, Vec3 normal, Color color);
  // Between rows of so many vertices that were just added.
  void addRows(uint32_t first, uint32_t width);
  void addTriangle(uint32_t a, uint32_t b, uint32_t c);
  Sculptor& tube(const std::vector<Vec4>& points, float depth, int around, int rows, bool isCut);
  int boneOf(const std::string& name) const;
  void weigh(Vec3 position);
  Vec3 wayOf(int bone, int next) const;

  const std::vector<Bone> skeleton_;
  MeshPtr mesh_ = std::make_shared<Mesh>();
  Color color_{1};
  Mat4 place_{1};
  std::vector<int> chain_;
};

}  // namespace engine
