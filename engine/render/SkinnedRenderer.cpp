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
  uint32_t version = 0;
};

SkinnedRenderer::SkinnedRenderer()
    : forPictures_(std::make_unique<Skin>()), forShadows_(std::make_unique<Skin>()) {
  shadows = true;
}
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
    all = any ? Bounds{glm::min(all.min, part.min), glm::max(all.max, part.max)} : part;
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

static void bend(Skin& skin) {
  const auto& corners = skin.moved.empty() ? skin.level->corners : skin.moved;
  SkinMesh::bend(*skin.level, corners, skin.bones, skin.bent);
}

void SkinnedRenderer::bend(float detail) {
  if (mesh_ && follow(*forPictures_, detail)) engine::bend(*forPictures_);
}

bool SkinnedRenderer::follow(Skin& skin, float detail) const {
  auto mesh = SkinMesh::of(*mesh_);
  const SkinMesh::Level& level = levelFor(mesh->levels(), detail);
  findBones(*mesh, skin.next);
  bool sameShape = &level == skin.level && weights_ == skin.weights;
  if (sameShape && std::memcmp(skin.next.data(), skin.bones.data(), skin.next.size() * sizeof(Mat4)) == 0)
    return false;
  if (!sameShape) {
    skin.mesh = mesh;
    skin.level = &level;
    skin.weights = weights_;
    skin.moved = moveCorners(level, weights_);
  }
  skin.bones.swap(skin.next);
  skin.bent.resize(level.corners.size());
  ++skin.version;
  return true;
}

Mesh SkinnedRenderer::bentMesh() const {
  Mesh now;
  if (!mesh_) return now;
  Skin skin;
  follow(skin, 0);
  engine::bend(skin);
  for (const auto& corner : skin.bent) now.positions.emplace_back(corner.position);
  now.indices = skin.level->indices;
  now.parts = skin.level->parts;
  return now;
}

// Clothes lie closer to each other and to the skin than what one may lose of things in the distance. More
// than this, and a body comes through its clothes, or hair through a face.
static constexpr float kClose = 0.5f;

// A shadow that loses more lacks a head.
static constexpr float kShadow = 1.5f;

// Of who is larger in the picture than this, one sees each corner of an outline. Few are, so they may be
// finer.
static constexpr float kLarge = 0.08f;

// The shadow of a brim or a fringe is too coarse for a face that one looks at closely.
static constexpr float kShadeless = 18;

void SkinnedRenderer::draw(DrawList& list) {
  if (!mesh_ || mesh_->indices.empty() || sharedMaterials().empty()) return;
  MeshCopy::toDraw(*mesh_);
  Bounds place = bounds();
  Skin& skin = list.view.onlyShadows ? *forShadows_ : *forPictures_;
  const float unseen = list.view.unseen(place);
  float lost = coarser * unseen * std::min(unseen / kLarge, 1.f);
  Vec3 shift(0);
  if (list.view.onlyShadows) {
    lost = std::min(2 * lost, kShadow);
  } else {
    lost = std::min(lost, kClose);
    // Coarse clothes would sink into what is below them, so they come a little nearer to the eye, and are
    // finer than that, which would show at their edges.
    shift = normalized(list.view.toEye(place.center())) * (0.6f * lost * over);
    if (over > 0) lost *= 0.6f;
  }
  if (follow(skin, lost / largestScale(skin.bones.empty() ? object().world() : skin.bones[0])))
    list.bendLater([&skin] { engine::bend(skin); });
  for (size_t i = 0; i < skin.level->parts.size(); ++i) {
    auto& part = skin.level->parts[i];
    auto material = materialFor(i);
    if (material && part.indexCount)
      list.addBent({nullptr, part.firstIndex, part.indexCount, skin.version, kShadeless}, *material, shift,
                   place, *skin.level, skin.bent.data());
  }
}

static const Registered<SkinnedRenderer> registered(
    "SkinnedRenderer", {field("mesh", &SkinnedRenderer::mesh, &SkinnedRenderer::setMesh),
                        field("bones", &SkinnedRenderer::bones, &SkinnedRenderer::setBones), materialField(),
                        field("shapes", &SkinnedRenderer::shapeWeights, &SkinnedRenderer::setShapeWeights),
                        field("shadows", &Renderer::shadows)});

}  // namespace engine
