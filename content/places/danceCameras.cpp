// The cameras of a match: the flight with which it begins, and the mounts between which it changes.
#include "content/Workshop.h"
#include "content/models.h"

using namespace engine;

namespace content {
namespace {

struct View {
  Vec3 eye, at;
};

// A mount looks away from what its camera sees.
Vec4 turnOf(const View& view) {
  const Quat turn = lookRotation(view.eye - view.at);
  return {turn.x, turn.y, turn.z, turn.w};
}

void fly(Clip& clip, const std::string& mount, const std::vector<View>& way) {
  Clip::Track places{mount, Clip::Target::Position, false, {}, {}, 0},
      turns{mount, Clip::Target::Rotation, false, {}, {}, 0};
  for (size_t i = 0; i < way.size(); ++i) {
    const float time = clip.length * float(i) / float(way.size() - 1);
    places.times.push_back(time);
    turns.times.push_back(time);
    places.values.emplace_back(way[i].eye, 0);
    turns.values.push_back(turnOf(way[i]));
  }
  clip.tracks.push_back(std::move(places));
  clip.tracks.push_back(std::move(turns));
}

// A way through all points, without corners.
std::vector<View> smooth(const std::vector<View>& points) {
  constexpr int kBetween = 8;
  const auto curve = [](Vec3 a, Vec3 b, Vec3 c, Vec3 d, float t) {
    return 0.5f * (2.f * b + (c - a) * t + (2.f * a - 5.f * b + 4.f * c - d) * t * t +
                   (3.f * b - a - 3.f * c + d) * t * t * t);
  };
  std::vector<View> way;
  const auto last = points.size() - 1;
  for (size_t i = 0; i < last; ++i)
    for (int k = 0; k < kBetween; ++k) {
      const View &a = points[i == 0 ? 0 : i - 1], &b = points[i], &c = points[i + 1],
                 &d = points[std::min(i + 2, last)];
      const float t = float(k) / kBetween;
      way.push_back({curve(a.eye, b.eye, c.eye, d.eye, t), curve(a.at, b.at, c.at, d.at, t)});
    }
  way.push_back(points.back());
  return way;
}

Model rigOf(const std::vector<std::vector<View>>& mounts, float seconds) {
  Model rig;
  auto clip = std::make_shared<Clip>();
  clip->name = "fly";
  clip->length = seconds;
  for (size_t i = 0; i < mounts.size(); ++i) {
    Model::Node& node = rig.nodes.emplace_back();
    node.name = "Camera" + std::to_string(i + 1);
    node.position = mounts[i].front().eye;
    fly(*clip, node.name, smooth(mounts[i]));
  }
  rig.clips = {clip};
  return rig;
}

// Below the dancers there is room for the keys.
Model danceRig() {
  constexpr Vec3 kAll{0, 10, -45};
  return rigOf({{{{-22, 26, 92}, kAll}, {{0, 24, 82}, kAll}, {{22, 26, 92}, kAll}},
                {{{-70, 30, 60}, kAll}, {{-48, 26, 66}, kAll}, {{-26, 24, 70}, kAll}},
                {{{0, 62, 100}, kAll}, {{0, 44, 90}, kAll}, {{0, 26, 80}, kAll}},
                {{{70, 22, 56}, kAll}, {{52, 28, 64}, kAll}, {{28, 34, 76}, kAll}}},
               8);
}

Model introRig() {
  return rigOf({{{{-150, 90, 190}, {0, 40, -60}},
                 {{-40, 66, 150}, {0, 30, -60}},
                 {{70, 40, 96}, {0, 18, -50}},
                 {{34, 24, 60}, {0, 14, -45}},
                 {{0, 22, 74}, {0, 12, -45}}}},
               5.2f);
}

const Adds cameras([](Workshop& shop) {
  shop.addPack(AssetKind::Song, 8888, [](AssetPack& pack) {
    pack.add(danceRig(), "rig");
    pack.setTemplate(R"(<Model file="rig" name="8888"><Animation clip="rig#fly" autoPlay="false"/></Model>)");
  });
  shop.addBuiltIn("Camera/Beam.glb", [] {
    Sculptor beam;  // along its +z
    beam.at(Vec3(0), {90, 0, 0}).paint({1, 1, 1, 0.6f}).lathe({{1, 0}, {16, -112}}, 20);
    return writeGlb(modelOf(beam.finish()));
  });
  shop.addBuiltIn("Camera/InTro.glb", [] { return writeGlb(introRig()); });
  shop.addBuiltIn("Camera/InTro.xml", [] {
    const BytesView text = bytesOf(
        R"(<Model file="Camera/InTro" name="InTro"><Animation clip="Camera/InTro#fly" autoPlay="false"/></Model>)");
    return Bytes(text.begin(), text.end());
  });
});

}  // namespace
}  // namespace content
