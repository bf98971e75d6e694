/*
 * Makes babies out of what is drawn for grown people. Meshes and bones go through the same
 * shrinking function, so they still fit each other, and clips are copied without the places that
 * suit only large bodies. The results are then registered as two models and four extra clips.
 */
#include "content/people/babies.h"

#include <algorithm>

#include "content/Workshop.h"
#include "content/models.h"
#include "content/people/Skeleton.h"
#include "content/people/looks.h"
#include "content/people/moves.h"
#include "content/xml.h"

using namespace engine;

namespace content {

static constexpr float kBody = 0.36f, kSmallHead = 0.62f, kNeck = 17;

// Heights shrink by 0.36 up to the neck and by 0.62 above it, without a jump at 17: a top at 30
// ends at 6.12 + 8.06 = 14.18. Widths blend between the two factors from 15 to 18.5.
static Vec3 small(Vec3 at) {
  const float wide = glm::mix(kBody, kSmallHead, glm::smoothstep(kNeck - 2, kNeck + 1.5f, at.y));
  const float high = kBody * std::min(at.y, kNeck) + kSmallHead * std::max(at.y - kNeck, 0.f);
  return {at.x * wide, high, at.z * wide};
}

const std::vector<Sculptor::Bone>& babySkeleton() {
  static const std::vector<Sculptor::Bone> bones = [] {
    auto all = skeleton();
    for (auto& bone : all) bone.position = small(bone.position);
    return all;
  }();
  return bones;
}

// Changes the given mesh itself and returns it, so a second call would shrink it again.
MeshPtr babySized(const MeshPtr& mesh) {
  for (Vec3& each : mesh->positions) each = small(each);
  // Taken as offsets, these need just the factor that `small` has above the neck.
  for (auto& shape : mesh->shapes)  // of faces
    for (Vec3& each : shape.positions) each *= kSmallHead;
  // The bind poses must undo the new resting places, in the same order of bones.
  const auto& bones = babySkeleton();
  for (size_t i = 0; i < mesh->bindPoses.size(); ++i)
    mesh->bindPoses[i] = glm::translate(Mat4(1), -bones[i].position);
  mesh->findBounds();
  return mesh;
}

// `ofPeople` must name one of `allMoves()`. The clip is copied first, since the original is
// shared.
ClipPtr babyMove(const std::string& ofPeople, const std::string& name, float seconds) {
  const auto found = std::ranges::find(allMoves(), ofPeople, &Clip::name);
  auto move = std::make_shared<Clip>(**found);
  // These tracks would lift a baby's hip to a grown height of 10.6, where its own rests at about
  // 3.8.
  std::erase_if(move->tracks, [](auto& track) { return track.target == Clip::Target::Position; });
  // A factor for times: 1.1 seconds squeezed into 0.55 gives 0.5.
  const float faster = seconds > 0 ? seconds / move->length : 1;
  for (auto& track : move->tracks)
    for (float& time : track.times) time *= faster;
  move->length *= faster;
  move->name = name;
  return move;
}

namespace {

// Head and shoes are drawn at full size and shrunk together at the end. The clips' names must
// match those after # in the template.
void makeBaby(AssetPack& pack, const std::string& head, const Colors& colors) {
  Sculptor it(skeleton());
  headLooks().at(head)(it, colors);
  onBothSides([&](float side, const std::string& name) {
    it.follow({name + "foot"}).paint({1, 1, 1, 1}).ball({side * 1.85f, 1.1f, 0.5f}, {1.5f, 1.3f, 2.3f}, 10);
  });
  Model model = skinnedModel(babySized(it.finish()), babySkeleton(), "skin");
  model.clips = {babyMove("stand", "idle"), babyMove("walk", "walk", 0.55f)};
  const std::string& id = pack.id();
  pack.add(model);
  pack.setTemplate(
      xml(R"(<Model file="{}" name="{}"><Animation clip="{}#idle, {}#walk"/></Model>)", id, id, id, id));
}

const Adds babies([](Workshop& shop) {
  shop.addPack(AssetKind::Scene, 722, [](AssetPack& pack) {
    makeBaby(pack, "head.boy", {Color(1, 0.85f, 0.74f, 1), Color(0.35f, 0.25f, 0.2f, 1), Color(1)});
  });
  shop.addPack(AssetKind::Scene, 723, [](AssetPack& pack) {
    makeBaby(pack, "head.girl", {Color(1, 0.88f, 0.8f, 1), Color(0.35f, 0.42f, 0.7f, 1), Color(1)});
  });
  for (const auto& [ofPeople, name] :
       {std::pair("wave", "baby_wave"), {"clap", "baby_clap"}, {"hug", "baby_hug"}, {"cheer", "baby_cheer"}})
    shop.addPack(AssetKind::Clip, name,
                 [move = babyMove(ofPeople, name)](AssetPack& pack) { addClip(pack, move, babySkeleton()); });
});

}  // namespace
}  // namespace content
