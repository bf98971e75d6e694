#include "content/home/Furniture.h"
#include "content/places/Grounds.h"

using namespace engine;
using namespace content::paint;

namespace content::things {

MeshPtr house(const House& house) {
  constexpr float kDeep = 56;
  const float half = house.wide / 2;
  Sculptor it;
  it.paint(house.wall).box({0, house.high / 2, 0}, {half, house.high / 2, kDeep / 2}, 1.5f);
  it.paint(kWhite).box({0, 2, 0}, {half + 0.6f, 2, kDeep / 2 + 0.6f}, 0.6f);
  const float front = kDeep / 2;

  // The shop below, with its awning.
  it.paint({0.62f, 0.85f, 0.95f, 1}).box({half * 0.35f, 17, front}, {half * 0.48f, 11, 0.7f}, 0.5f);
  it.paint(kWhite)
      .box({half * 0.35f, 28.6f, front + 0.2f}, {half * 0.52f, 1, 0.9f}, 0.4f)
      .box({half * 0.35f, 5.4f, front + 0.2f}, {half * 0.52f, 1, 1.2f}, 0.4f);
  it.paint(house.trim).box({-half * 0.52f, 15, front}, {7.4f, 15, 0.8f}, 0.6f);
  it.paint({0.62f, 0.85f, 0.95f, 1}).box({-half * 0.52f, 19, front + 0.5f}, {4.6f, 7.4f, 0.6f}, 0.5f);
  it.paint(kSun).ball({-half * 0.52f + 5, 14, front + 1.4f}, Vec3(0.9f), 7);
  const int stripes = int(house.wide / 8);
  for (int i = 0; i < stripes; ++i) {
    const float x = -half + (float(i) + 0.5f) * house.wide / float(stripes);
    it.paint(i % 2 ? kWhite : house.trim)
        .at({x, 36, front + 6.5f}, {24, 0, 0})
        .box({0, 0, 0}, {house.wide / float(stripes) / 2, 0.6f, 7.4f}, 0.3f);
  }
  it.at();

  // Windows above, with flowers.
  for (float y = 54; y + 12 < house.high; y += 27)
    for (float x = -half + 15; x < half - 8; x += 25) {
      it.paint(kWhite).box({x, y, front}, {7.2f, 9.2f, 0.8f}, 0.6f);
      it.paint({0.55f, 0.8f, 0.95f, 1}).box({x, y, front + 0.5f}, {5.8f, 7.8f, 0.6f}, 0.4f);
      it.paint(house.trim).box({x, y - 9.6f, front + 1.8f}, {7, 1.6f, 1.7f}, 0.6f);
      for (float at = -5; at <= 5; at += 3.3f)
        it.paint(kCoral).ball({x + at, y - 7.4f, front + 2}, Vec3(1.5f), 6);
    }

  it.paint(house.trim).box({0, house.high + 2, 0}, {half + 2.4f, 2.4f, kDeep / 2 + 2.4f}, 1);
  if (house.look == 0) {
    it.box({0, house.high + 6, 0}, {half - 4, 3, kDeep / 2 - 4}, 1.4f);
  } else if (house.look == 1) {  // a garden on top
    for (float x = -half + 12; x < half - 6; x += 15)
      it.paint(kLeaf).ball({x, house.high + 7, 14}, {6.4f, 5, 5}, 9);
  } else {
    const float wide = half * 1.5f;
    it.at({0, house.high + 3, 0}, {0, 45, 0}, {1, 1, 1})
        .lathe({{0, 30}, {wide, 0}, {wide, -1}, {0, 0}}, 4)
        .at();
  }
  return it.finish();
}

}  // namespace content::things
