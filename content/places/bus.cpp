// The parks' bus. It comes to a stop at the place where it stands, and drives on. People use its rear door,
// on the left.
#include "content/Workshop.h"
#include "content/home/Furniture.h"
#include "content/models.h"
#include "content/places/Grounds.h"

using namespace engine;
using namespace content::paint;

namespace content {
namespace {

MeshPtr body() {
  constexpr float kLong = 56, kWide = 17, kDoor = -45;
  const Color glass{0.72f, 0.9f, 0.98f, 1};
  Sculptor it;
  it.paint(kSun).box({0, 18, 0}, {kWide, 13, kLong}, 4, 4);
  it.paint(kWhite).box({0, 36, 0}, {kWide - 0.6f, 10, kLong - 1}, 4, 4);
  it.paint(kCoral).box({0, 24.6f, 0}, {kWide + 0.3f, 1.2f, kLong + 0.3f}, 1);
  it.paint(glass);
  for (const float side : {-1.f, 1.f})
    for (float z = -42; z <= 44; z += 17.2f)
      if (side > 0 || z > kDoor + 10) it.box({side * (kWide - 0.2f), 35, z}, {0.7f, 5.6f, 7}, 0.6f);
  for (const float end : {-1.f, 1.f}) it.box({0, 35, end * (kLong - 0.6f)}, {13, 6, 0.8f}, 0.7f);
  it.paint(glass).box({-kWide, 24, kDoor}, {0.6f, 17, 8}, 0.5f);  // the door
  it.paint(kDark).box({-kWide - 0.4f, 24, kDoor}, {0.5f, 17, 0.5f}, 0.3f);
  for (const float side : {-1.f, 1.f})
    for (const float z : {-25.f, 36.f})
      it.paint(kDark)
          .ball({side * (kWide - 1.5f), 7, z}, {3.4f, 7.4f, 7.4f}, 18)
          .paint(kStone)
          .ball({side * (kWide + 1.2f), 7, z}, {1.2f, 3.4f, 3.4f}, 12);
  for (const float end : {-1.f, 1.f}) {
    it.paint(kStone).box({0, 9, end * kLong}, {kWide - 2, 2, 1.6f}, 1.4f, 1);
    it.paint(kWhite).box({0, 14.4f, end * kLong}, {5, 2, 0.7f}, 0.5f, 1);
  }
  for (const float x : {-11.f, 11.f}) {
    it.paint(shining({1, 0.97f, 0.8f, 1})).ball({x, 16, kLong}, {3, 3, 1.4f}, 12);
    it.paint(kCoral).ball({x, 16, -kLong}, {2.6f, 2.6f, 1.2f}, 12);
  }
  return it.finish();
}

const Adds bus([](Workshop& shop) {
  constexpr int kBus = 2090;
  shop.loadFirst(AssetKind::HouseModel, kBus);
  shop.addPack(AssetKind::HouseModel, kBus, [](AssetPack& pack) {
    pack.add(modelOf(body(), "mesh"), "bus");
    addOutdoors(pack);
    pack.setTemplate(R"(<Object name="2090">
  <Animation>
    <clip name="run 0"><position object="bus" keys="0 -12 0 -620, 0.6 -12 0 -360, 1.2 -12 0 -165, 1.8 -12 0 -48, 2.3 -12 0 -8, 2.7 -12 0 0"/></clip>
    <clip name="run 1"><position object="bus" keys="0 -12 0 0, 0.4 -12 0 16, 0.8 -12 0 62, 1.4 -12 0 190, 2 -12 0 380, 2.7 -12 0 660"/></clip>
  </Animation>
  <Model file="bus" node="mesh" material="outdoors" name="bus" position="-12 0 0"/>
  <Object name="diemdau_xebus" position="-34 0 -45"/></Object>)");
  });
});

}  // namespace
}  // namespace content
