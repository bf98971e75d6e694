#include "engine/render/SkinnedRenderer.h"

#include <algorithm>
#include <cstring>

#include "engine/core/Object.h"
#include "engine/render/DrawList.h"
#include "engine/render/SkinMesh.h"
#include "engine/render/readMaterial.h"

namespace engine {

struct Skin {
  // What the bent corners follow from.
  std::shared_ptr<const SkinMesh> mesh;
  const SkinMesh::Level* level = nullptr;  // of that
  std::vector<Mat4> bones, next;           // of the last time and of this one
  std::vector<float> weights;
  std::vector<SkinMesh::Corner> moved;  // by blend shapes; empty without them

  std::vector<SkinMesh::Bent> bent;
  uint32_t version = 0, uploaded = 0;
  GlName array, corners;
};

SkinnedRenderer::SkinnedRenderer()
    : forPictures_(std::make_unique<Skin>()), forShadows_(std::make_unique<Skin>()) {}
SkinnedRenderer::~SkinnedRenderer() = default;

void SkinnedRenderer::setMesh(MeshPtr mesh) {
  mesh_ = std::move(mesh);
  forPictures_->level = forShadows_->level = nullptr;
}

float SkinnedRenderer::shapeWeight(int shape) const {
  return shape >= 0 && size_t(shape) < weights_.size() ? weights_[size_t(shape)] : 0;
}

void SkinnedRenderer::setShapeWeight(int shape, float weight) {
  if (shape < 0 || size_t(shape) >= shapeCount()) return;
  weights_.resize(shapeCount());
  weights_[size_t(shape)] = weight;
}

// None where the list has a gap or the bone is gone.
Object* SkinnedRenderer::bone(size_t place) const {
  return place < bones_.size() && place < mesh_->bindPoses.size() ? bones_[place].get() : nullptr;
}

Bounds SkinnedRenderer::bounds() const {
  Vec3 here = object().position();
  Bounds all{here, here};
  if (!mesh_) return all;
  bool any = false;
  for (auto& each : SkinMesh::of(*mesh_)->bones()) {
    Bounds part;
    if (Object* bone = this->bone(each.place)) {
      const Mat4& world = bone->world();
      Vec3 center = Vec3(world[3]), radius(each.reach * glm::length(Vec3(world[0])));
      part = {center - radius, center + radius};
    } else {
      part = transformed(mesh_->bounds, object().world());
    }
    any ? all.add(part) : void(all = part);
    any = true;
  }
  return all;
}

void SkinnedRenderer::findBones(const SkinMesh& mesh, std::vector<Mat4>& matrices) const {
  matrices.resize(mesh.bones().size());
  for (size_t i = 0; i < matrices.size(); ++i) {
    size_t place = mesh.bones()[i].place;
    Object* bone = this->bone(place);
    matrices[i] = bone ? bone->world() * mesh_->bindPoses[place] : object().world();
  }
}

static std::vector<SkinMesh::Corner> moveCorners(const SkinMesh::Level& level,
                                                 const std::vector<float>& weights) {
  std::vector<SkinMesh::Corner> corners;
  for (size_t i = 0; i < std::min(weights.size(), level.shapes.size()); ++i) {
    float part = std::clamp(weights[i], 0.f, 100.f) / 100;
    if (part == 0) continue;
    if (corners.empty()) corners = level.corners;
    for (auto& move : level.shapes[i]) {
      corners[move.corner].position += move.position * part;
      corners[move.corner].normal += move.normal * part;
    }
  }
  return corners;
}

void SkinnedRenderer::bend(float detail) {
  if (mesh_) bend(*forPictures_, detail);
}

void SkinnedRenderer::bend(Skin& skin, float detail) const {
  auto mesh = SkinMesh::of(*mesh_);
  const SkinMesh::Level& level = levelFor(mesh->levels(), detail);
  findBones(*mesh, skin.next);
  bool sameShape = &level == skin.level && weights_ == skin.weights;
  if (sameShape && std::memcmp(skin.next.data(), skin.bones.data(), skin.next.size() * sizeof(Mat4)) == 0)
    return;
  if (!sameShape) {
    skin.mesh = mesh;
    skin.level = &level;
    skin.weights = weights_;
    skin.moved = moveCorners(level, weights_);
  }
  skin.bones.swap(skin.next);
  skin.bent.resize(level.corners.size());
  SkinMesh::bend(level, skin.moved.empty() ? level.corners : skin.moved, skin.bones, skin.bent);
  ++skin.version;
}

namespace {

// What does not change while the mesh bends: texture places, colours, triangles.
struct Still {
  GlName corners, indices;
  struct Corner {
    Vec2 uv;
    uint8_t color[4];
  };
};

}  // namespace

static const Still& stillOf(const Mesh& mesh, const SkinMesh::Level& level) {
  auto still = std::static_pointer_cast<Still>(level.gpu);
  if (still && still->corners) return *still;
  level.gpu = still = std::make_shared<Still>();
  still->corners = GlName(GlName::Kind::Buffer);
  still->indices = GlName(GlName::Kind::Buffer);
  std::vector<Still::Corner> corners;
  for (auto& corner : level.corners) {
    Vertex vertex;
    if (!mesh.colors.empty()) vertex.setColor(mesh.colors[corner.source]);
    auto& made = corners.emplace_back();
    if (!mesh.uvs.empty()) made.uv = mesh.uvs[corner.source];
    std::copy_n(vertex.color, 4, made.color);
  }
  glBindVertexArray(0);
  glBindBuffer(GL_ARRAY_BUFFER, still->corners);
  glBufferData(GL_ARRAY_BUFFER, GLsizeiptr(corners.size() * sizeof(Still::Corner)), corners.data(),
               GL_STATIC_DRAW);
  glBindBuffer(GL_ARRAY_BUFFER, still->indices);
  glBufferData(GL_ARRAY_BUFFER, GLsizeiptr(level.indices.size() * sizeof(uint32_t)), level.indices.data(),
               GL_STATIC_DRAW);
  return *still;
}

static void upload(Skin& skin, const Mesh& mesh) {
  if (!skin.array) {
    skin.array = GlName(GlName::Kind::VertexArray);
    skin.corners = GlName(GlName::Kind::Buffer);
    skin.uploaded = 0;
  }
  if (skin.uploaded == skin.version) return;
  skin.uploaded = skin.version;
  const Still& still = stillOf(mesh, *skin.level);
  const Attribute bent[] = {{0, 3, GL_FLOAT, offsetof(SkinMesh::Bent, position)},
                            {1, 3, GL_FLOAT, offsetof(SkinMesh::Bent, normal)}};
  const Attribute unbent[] = {{2, 2, GL_FLOAT, offsetof(Still::Corner, uv)},
                              {3, 4, GL_UNSIGNED_BYTE, offsetof(Still::Corner, color)}};
  glBindVertexArray(skin.array);
  glBindBuffer(GL_ARRAY_BUFFER, still.corners);
  describeVertices(sizeof(Still::Corner), unbent);
  glBindBuffer(GL_ELEMENT_ARRAY_BUFFER, still.indices);
  glBindBuffer(GL_ARRAY_BUFFER, skin.corners);
  glBufferData(GL_ARRAY_BUFFER, GLsizeiptr(skin.bent.size() * sizeof(SkinMesh::Bent)), skin.bent.data(),
               GL_STREAM_DRAW);
  describeVertices(sizeof(SkinMesh::Bent), bent);
}

// The shadow of a brim or a fringe is too coarse for a face that one looks at closely.
static constexpr float kShadeless = 18;

void SkinnedRenderer::draw(DrawList& list) {
  if (!mesh_ || mesh_->indices.empty() || sharedMaterials().empty()) return;
  MeshCopy::toDraw(*mesh_);
  Bounds place = bounds();
  Skin& skin = list.view.onlyShadows ? *forShadows_ : *forPictures_;
  const float unseen = list.view.unseen(place);
  bend(skin, coarser * unseen / largestScale(skin.bones.empty() ? object().world() : skin.bones[0]));
  upload(skin, *mesh_);
  // Coarse clothes would sink into what is below them, so they come a little nearer to the eye.
  Mat4 toWorld(1);
  if (!list.view.onlyShadows)
    toWorld[3] += Vec4(normalized(list.view.toEye(place.center())) * (unseen * over), 0);
  for (size_t i = 0; i < skin.level->parts.size(); ++i) {
    auto& part = skin.level->parts[i];
    auto material = materialFor(i);
    if (material && part.indexCount)
      list.add({skin.array, part.firstIndex, part.indexCount, skin.version, kShadeless}, *material, toWorld,
               place);
  }
}

static const Registered<SkinnedRenderer> registered(
    "SkinnedRenderer", {field("mesh", &SkinnedRenderer::mesh, &SkinnedRenderer::setMesh),
                        field("bones", &SkinnedRenderer::bones, &SkinnedRenderer::setBones), materialField(),
                        field("shapes", &SkinnedRenderer::shapeWeights, &SkinnedRenderer::setShapeWeights),
                        field("shadows", &Renderer::shadows)});

}  // namespace engine
