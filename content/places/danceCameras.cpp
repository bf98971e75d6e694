// The cameras of a match: the flight with which it begins, and the mounts between which it changes.
#include "client/data/assetIds.h"
#include "content/Workshop.h"
#include "content/models.h"
#include "content/places/cameraRig.h"
#include "content/places/things.h"

using namespace engine;

namespace content {
namespace {

// Below the dancers there is room for the keys.
Model danceRig() {
  constexpr Vec3 kAll{0, 10, -45};
  return rigOf({{{{-22, 26, 92}, kAll}, {{0, 24, 82}, kAll}, {{22, 26, 92}, kAll}},
                {{{-70, 30, 60}, kAll}, {{-48, 26, 66}, kAll}, {{-26, 24, 70}, kAll}},
                {{{0, 62, 100}, kAll}, {{0, 44, 90}, kAll}, {{0, 26, 80}, kAll}},
                {{{70, 22, 56}, kAll}, {{52, 28, 64}, kAll}, {{28, 34, 76}, kAll}}},
               8, "Camera");
}

// The client counts the places of this mount backwards from a point above the car.
std::vector<View> aroundCar(std::vector<View> views) {
  constexpr Vec3 kAbove{0, 50, 0};
  for (View& each : views) each = {kAbove - each.eye, kAbove - each.at};
  return views;
}

// The first mount is for dances, the second one for races: from in front of the car to behind it.
Model introRig() {
  constexpr Vec3 kCar{0, 14, 0};
  return rigOf({{{{-150, 90, 190}, {0, 40, -60}},
                 {{-40, 66, 150}, {0, 30, -60}},
                 {{70, 40, 96}, {0, 18, -50}},
                 {{36, 22, 50}, {0, 15, -45}},
                 {{0, 20, 54}, {0, 14, -45}}},
                aroundCar({{{-50, 22, 130}, kCar},
                           {{60, 30, 120}, kCar},
                           {{125, 44, 20}, kCar},
                           {{90, 60, -90}, kCar},
                           {{0, 66, -120}, {0, 24, 20}}})},
               5.2f, "Camera");
}

const Adds cameras([](Workshop& shop) {
  shop.addPack(AssetKind::Song, assetIds::kDanceCameras, [](AssetPack& pack) {
    pack.add(danceRig(), "rig");
    pack.setTemplate(R"(<Model file="rig" name="8888"><Animation clip="rig#fly" autoPlay="false"/></Model>)");
  });
  shop.addBuiltIn("Camera/Beam.glb", [] {
    const MeshPtr beam = things::beam({1, 0}, {16, 112});
    for (Vec3& each : beam->positions) each = {each.x, -each.z, each.y};  // along its +z
    return writeGlb(modelOf(beam));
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
