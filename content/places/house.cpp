#include "content/home/Furniture.h"
#include "content/places/Grounds.h"

using namespace engine;
using namespace content::paint;

namespace content::things {
namespace {

constexpr float kDeep = 56, kFront = kDeep / 2;

// Lighter than paint: fronts face the viewer more than the light.
Color bright(Color color, float by = 0.25f) { return glm::mix(color, Color(1), by); }
const Color kFrame{1}, kInside = shining({1, 0.91f, 0.7f, 1}), kPane{0.66f, 0.9f, 1, 1};

// What is for sale stands on two boards, in the light.
void shopWindow(Sculptor& it, float middle, float half, int look) {
  const Color goods[] = {kCoral, kSun, kMint, kLilac, kSky, kWhite};
  it.paint(kFrame).box({middle, 17, kFront}, {half + 1.4f, 12.4f, 0.9f}, 0.5f, 1);
  it.paint(kInside).box({middle, 17, kFront + 0.6f}, {half, 11, 0.6f}, 0.3f, 1);
  for (int board = 0; board < 2; ++board) {
    const float foot = 7.4f + 10.4f * float(board);
    it.paint(bright(kWood)).box({middle, foot, kFront + 1.8f}, {half, 0.6f, 1.4f}, 0.2f, 1);
    const int count = int(half / 2.6f);
    for (int i = 0; i < count; ++i) {
      const int kind = (i * 5 + board * 3 + look) % 6;
      const float x = middle + half * (2 * (float(i) + 0.5f) / float(count) - 1),
                  size = 1.5f + 0.2f * float(kind);
      it.paint(bright(goods[kind]));
      if ((i + board + look) % 3)
        it.ball({x, foot + 0.6f + size, kFront + 1.8f}, Vec3(size, size, 1), 6);
      else
        it.box({x, foot + 3.2f, kFront + 1.8f}, {size, 2.8f, 1}, 0.5f, 1);
    }
  }
}

void door(Sculptor& it, float x, Color color) {
  it.paint(kFrame).box({x, 15.6f, kFront}, {8.4f, 15.6f, 0.7f}, 0.5f, 1);
  it.paint(bright(color)).box({x, 14.8f, kFront + 0.5f}, {6.8f, 14.8f, 0.8f}, 0.5f, 1);
  it.paint(kInside).box({x, 19, kFront + 1}, {4.4f, 7, 0.6f}, 0.4f, 1);
  it.paint(kSun).ball({x + 5, 13, kFront + 1.8f}, Vec3(0.9f), 6);
}

void window(Sculptor& it, float x, float y, Color trim, int number) {
  const Color panes[] = {kInside, kPane, shining(kPane)};  // not everybody is at home
  it.paint(kFrame).box({x, y, kFront}, {7.4f, 9.4f, 0.9f}, 0.5f, 1);
  it.paint(panes[number % 3]).box({x, y, kFront + 0.6f}, {5.9f, 7.9f, 0.6f}, 0.3f, 1);
  for (float side : {-1.f, 1.f})  // curtains
    it.paint(bright(trim, 0.5f))
        .at({x + side * 4.8f, y + 0.6f, kFront + 1.3f}, {0, 0, side * -5})
        .box(Vec3(0), {1.2f, 7, 0.3f}, 0.3f, 1);
  it.at().paint(kFrame).box({x, y, kFront + 1.4f}, {0.4f, 7.9f, 0.3f}, 0.1f, 1);
  it.paint(bright(trim)).box({x, y - 9.8f, kFront + 2}, {7.2f, 1.6f, 1.7f}, 0.5f, 1);
  it.paint(kCoral);
  for (float at = -5; at <= 5; at += 3.3f) it.ball({x + at, y - 7.6f, kFront + 2.2f}, Vec3(1.5f), 5);
}

void awning(Sculptor& it, const House& house) {
  const int stripes = int(house.wide / 8);
  const float wide = house.wide / float(stripes);
  for (int i = 0; i < stripes; ++i) {
    const float x = -house.wide / 2 + (float(i) + 0.5f) * wide;
    it.paint(i % 2 ? kFrame : bright(house.trim))
        .at({x, 35, kFront + 5.5f}, {30, 0, 0})
        .box(Vec3(0), {wide / 2, 0.6f, 6.2f}, 0.3f, 1);
    it.at().ball({x, 31.8f, kFront + 10.8f}, {wide / 2, 1.6f, 0.5f}, 6);
  }
}

void roof(Sculptor& it, const House& house, float half) {
  it.paint(bright(house.trim)).box({0, house.high + 2, 0}, {half + 2.4f, 2.4f, kDeep / 2 + 2.4f}, 1, 1);
  if (house.look == 0) {
    it.box({0, house.high + 6, 0}, {half - 4, 3, kDeep / 2 - 4}, 1.4f, 1);
  } else if (house.look == 1) {  // a garden on top
    for (float x = -half + 12; x < half - 6; x += 15)
      it.paint(kLeaf).ball({x, house.high + 7, 14}, {6.4f, 5, 5}, 9);
  } else {
    const float wide = half * 1.5f;
    it.at({0, house.high + 3, 0}, {0, 45, 0}).lathe({{0, 30}, {wide, 0}, {wide, -1}, {0, 0}}, 4).at();
  }
}

}  // namespace

MeshPtr house(const House& house) {
  const float half = house.wide / 2;
  Sculptor it;
  it.paint(bright(house.wall)).box({0, house.high / 2, 0}, {half, house.high / 2, kDeep / 2}, 1.5f, 1);
  it.paint(kFrame).box({0, 2, 0}, {half + 0.6f, 2, kDeep / 2 + 0.6f}, 0.6f, 1);
  it.box({0, 41, 0}, {half + 0.6f, 1, kDeep / 2 + 0.8f}, 0.5f, 1);
  shopWindow(it, half * 0.35f, half * 0.48f, house.look);
  door(it, house.wide * (kDoorAt - 0.5f), house.trim);
  awning(it, house);
  int count = house.look;
  for (float y = 56; y + 12 < house.high; y += 27)
    for (float x = -half + 15; x < half - 8; x += 25) window(it, x, y, house.trim, ++count);
  roof(it, house, half);
  return it.finish();
}

}  // namespace content::things
