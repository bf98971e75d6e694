#pragma once
#include <functional>
#include <map>
#include <span>
#include <string>

#include "content/photo.h"
#include "engine/modelling/Sculptor.h"

namespace content {

// A small thing of shops and bags, which is only ever seen on its photograph.
// Rows name it by look="cotton".
struct Good {
  void (*make)(engine::Sculptor& on);
  Viewpoint from{.gloss = 0.3f};
};
using Goods = std::map<std::string, Good>;

const Goods& materials();  // each in the file of that name
const Goods& dishes();
const Goods& drinks();
const Goods& things();
const Goods& harvest();
const Goods& parties();
const Goods& pets();
const Goods& deeds();
const Goods& money();

const Good* findGood(const std::string& name);  // among all; or none

// --- Shapes that many of them have

inline constexpr engine::Vec2 kSquare[] = {{-1, 1}, {1, 1}, {1, -1}, {-1, -1}};
// Once around what has these corners.
engine::Vec2 onEdge(std::span<const engine::Vec2> corners, float part);

// A ring around the y axis.
void hoop(engine::Sculptor& on, float radius, float thickness, int around = 40);
// As if cut out of dough: what lies within so much of the middle at an angle
// from the top, towards the viewer.
void cutOut(engine::Sculptor& on, float depth, const std::function<float(float angle)>& radius);
void strawberry(engine::Sculptor& on, engine::Vec3 at, float size, engine::Vec3 euler = {});
void egg(engine::Sculptor& on, engine::Vec3 at, float size, engine::Vec3 euler = {});
float heart(float angle);  // outlines, about 1 wide
float star(float angle);
void flower(engine::Sculptor& on, engine::Vec3 at, float size, engine::Color color);
void note(engine::Sculptor& on, engine::Vec3 at, float size, engine::Color color);
// Flat, on something round that looks this way there.
void spot(engine::Sculptor& on, engine::Vec3 at, engine::Vec3 way, engine::Vec2 size);
void bubble(engine::Sculptor& on, engine::Vec3 at, float size);
// Both lie flat, with a face that looks up.
void coin(engine::Sculptor& on, engine::Vec3 at, engine::Vec3 euler, float size = 1);
void gem(engine::Sculptor& on, engine::Vec3 at, engine::Vec3 euler, float size, engine::Color color);
void plate(engine::Sculptor& on, float radius, float y, engine::Color color);
// Places on a disc, from its middle outwards, each as far from the next.
engine::Vec3 sown(int i, int count, float radius);

}  // namespace content
