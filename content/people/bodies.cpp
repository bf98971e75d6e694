// The two bodies that everything is worn on: a skeleton, a plain figure until the clothes are there, and a
// breath. And the archives of clips, one for each gender.
#include "content/Workshop.h"
#include "content/models.h"
#include "content/people/Skeleton.h"
#include "content/people/moves.h"
#include "content/xml.h"
#include "engine/core/Bytes.h"

using namespace engine;

namespace content {
namespace {

MeshPtr plainFigure() {
  Sculptor it(skeleton());
  it.paint({0.86f, 0.88f, 0.96f, 1});
  it.follow({"head"}).ball({0, 24, 0}, {5.4f, 5.2f, 5}, 14);
  it.follow({"hip", "spine1", "spine2", "spine3"})
      .limb({{0, 9.6f, 0, 2.7f}, {0, 12.4f, 0, 2.5f}, {0, 16.5f, 0, 2}}, 0.8f, 12);
  onBothSides([&](float side, const std::string& name) {
    it.follow({name + "Arm", name + "ForeArm", name + "Hand"})
        .limb({{side * 2.2f, 16.2f, 0, 1.2f}, {side * 4.5f, 13.9f, 0, 1.1f}, {side * 6.8f, 11.2f, 0, 1.1f}},
              1, 8);
    it.follow({name + "Leg", name + "Knee", name + "foot"})
        .limb({{side * 1.5f, 9.6f, 0, 1.4f}, {side * 1.7f, 5.6f, 0, 1.3f}, {side * 1.85f, 1.3f, 0.3f, 1.3f}},
              1, 8);
  });
  return it.finish();
}

// The plain figure lies beside the skeleton as "low", where the client looks for it.
Bytes makeBody() {
  Model model = skinnedModel(plainFigure(), skeleton(), "low");
  for (const ClipPtr& clip : allMoves())
    if (clip->name == "idle_dung") model.clips = {clip};
  return writeGlb(model);
}

Bytes bodyTemplate(const std::string& file) {
  const std::string text = xml(R"(<Model file="{}" name="{}"><Animation clip="{}#idle_dung"/></Model>)", file,
                               file.substr(file.rfind('/') + 1), file);
  const BytesView bytes = bytesOf(text);
  return {bytes.begin(), bytes.end()};
}

const Adds bodies([](Workshop& shop) {
  for (const std::string name : {"Data/bbone", "Data/gbone"}) {
    shop.addBuiltIn(name + ".glb", makeBody);
    shop.addBuiltIn(name + ".xml", [name] { return bodyTemplate(name); });
  }
  for (const ClipPtr& move : allMoves())
    for (const char* gender : {"b@", "g@"})
      shop.addPack(AssetKind::Clip, gender + move->name,
                   [move](AssetPack& pack) { addClip(pack, move, skeleton()); });
});

}  // namespace
}  // namespace content
