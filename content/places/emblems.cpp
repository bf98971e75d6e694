/*
 * Builds small pictures as relief meshes for signs. Each picture is a function in the table
 * `kReliefs` that paints pieces into a `Relief`, which writes their corners and triangles straight
 * into one mesh. Nothing is cut or sorted: a swollen piece or a bar lies 0.3 higher than the one
 * before it, so the order of calls decides what covers what. `relief()` runs one such function,
 * while `roundSign()` lays a plate first and then has the picture start on top of it. `finish()`
 * comes last, as it needs all the triangles.
 */
#include "content/places/emblems.h"

#include <algorithm>
#include <cmath>
#include <map>
#include <vector>

#include "content/home/Furniture.h"

using namespace engine;
using namespace content::paint;

namespace content {
namespace {

const Color kGold{0.96f, 0.7f, 0.2f, 1}, kRed{0.93f, 0.36f, 0.36f, 1}, kBlue{0.3f, 0.6f, 0.9f, 1},
    kPlum{0.5f, 0.38f, 0.82f, 1}, kGreen{0.36f, 0.68f, 0.38f, 1}, kSkin{1, 0.84f, 0.7f, 1};

// Soft pieces that lie on each other. All is drawn as one sees it, x to the right, within 10 of the middle.
class Relief {
 public:
  // By night its own light is the rest of `alpha`.
  Relief& paint(Color color, float alpha = 0.8f) {
    // The alpha that `color` brings is dropped. The paint stays until the next call, so pieces
    // that follow may leave it out.
    color_ = {Vec3(color), alpha};
    return *this;
  }
  // What follows is so much smaller, and lies on what is there.
  Relief& on(float size) {
    // The foot is taken before the height grows. The size replaces the former one and is not
    // multiplied with it.
    size_ = size, foot_ = high_ + kFlat, high_ += 0.8f;
    return *this;
  }

  // The corners go clockwise, and all of them can be seen from their middle.
  Relief& pad(const std::vector<Vec2>& corners) {
    // Each corner gives way to two points, one on either side of it, which rounds it off. They lie
    // 1 away from it, but at most 0.35 of the side: on a side of 10 that is 1, on one of 2 it is
    // 0.7. So the cuts from both ends never meet.
    std::vector<Vec2> edge;
    for (size_t i = 0; i < corners.size(); ++i)
      for (const size_t beside : {i + corners.size() - 1, i + 1}) {
        // The neighbour before comes first, which keeps the points clockwise.
        const Vec2 way = corners[beside % corners.size()] - corners[i];
        edge.push_back(corners[i] + way * std::min(1 / glm::length(way), 0.35f));
      }
    return swell(edge);
  }
  Relief& box(Vec2 center, Vec2 half) {
    return pad(
        {center - half, center + Vec2(-half.x, half.y), center + half, center + Vec2(half.x, -half.y)});
  }
  Relief& ball(Vec2 center, Vec2 half, int around = 13) { return swell(round(center, half, around)); }
  Relief& ball(Vec2 center, float radius, int around = 13) { return ball(center, Vec2(radius), around); }

  Relief& star(Vec2 center, float radius) {
    std::vector<Vec2> edge;
    for (int i = 0; i < 10; ++i)
      edge.push_back(center + radius * (i % 2 ? 0.5f : 1.f) * onCircle(float(i) / 10));
    return swell(edge);
  }

  // Clockwise from the top, without repeating the first point at the end, as `swell()` and
  // `flat()` close the outline themselves.
  static std::vector<Vec2> round(Vec2 center, Vec2 half, int around) {
    std::vector<Vec2> edge;
    for (int i = 0; i < around; ++i) edge.push_back(center + half * onCircle(float(i) / float(around)));
    return edge;
  }

  // Without a soft edge, for what is small. Two of them may lie side by side, not on each other.
  Relief& flat(const std::vector<Vec2>& corners) {
    // A fan from the first corner, so the outline must be convex or at least wholly visible from
    // there. The height isn't raised: flats in a row share one level and would flicker if they
    // overlapped, while the next swollen piece comes to lie 0.1 above them.
    const auto first = uint32_t(mesh_->positions.size());
    for (const Vec2& corner : corners) add(corner, high_ + kFlat, Vec2(0));
    for (uint32_t i = 2; i < corners.size(); ++i) addTriangle(first, first + i - 1, first + i);
    return *this;
  }
  Relief& field(Vec2 center, Vec2 half) {
    return flat(
        {center - half, center + Vec2(-half.x, half.y), center + half, center + Vec2(half.x, -half.y)});
  }

  // A round bar through the points, half as wide; a ring if it ends where it begins.
  Relief& bar(const std::vector<Vec2>& points, float wide) {
    // Needs two points or more, and no two neighbours may be the same, or there is no direction to
    // normalize.
    const uint32_t first = rise();
    const size_t last = points.size() - 1;
    // Compared with some room, since sine and cosine of a whole turn don't quite give the first
    // point again.
    const bool isRing = glm::distance(points[0], points[last]) < 0.01f;
    // In a ring the last point repeats the first, so the neighbours across the seam are `last - 1`
    // and 1. An open bar takes the direction of its end piece there.
    for (size_t i = 0; i <= last; ++i) {
      const size_t before = i > 0    ? i - 1
                            : isRing ? last - 1
                                     : 0,
                   after = i < last ? i + 1
                           : isRing ? 1
                                    : last;
      const Vec2 way = glm::normalize(points[after] - points[before]), left{-way.y, way.x};
      add(points[i] + left * wide, foot_, left);
      add(points[i], high_, Vec2(0));
      add(points[i] - left * wide, foot_, -left);
    }
    // Three corners belong to each point: left foot, ridge, right foot. Every step joins them to
    // the next three with two strips; the ends stay open.
    for (uint32_t a = first; a + 3 < mesh_->positions.size(); a += 3)
      for (const uint32_t i : {a, a + 1}) {
        addTriangle(i, i + 3, i + 1);
        addTriangle(i + 1, i + 3, i + 4);
      }
    return *this;
  }
  // A part of a ring; 0 is at the top, 0.25 at the right.
  Relief& ring(Vec2 center, Vec2 half, float wide, float from = 0, float to = 1, int steps = 12) {
    // There is one point more than steps, so a whole turn ends where it began and `bar()` closes
    // it.
    std::vector<Vec2> points;
    for (int i = 0; i <= steps; ++i)
      points.push_back(center + half * onCircle(glm::mix(from, to, float(i) / float(steps))));
    return bar(points, wide);
  }

  MeshPtr finish() {
    mesh_->parts = {{0, uint32_t(mesh_->indices.size())}};
    mesh_->findBounds();
    return mesh_;
  }

 private:
  static constexpr float kFlat = 0.2f;  // above what it lies on

  static Vec2 onCircle(float part) { return {std::sin(part * kTurn), std::cos(part * kTurn)}; }

  // Must run before the piece adds its corners, since it returns the index of the first of them.
  // The 0.3 is more than `kFlat`, so a piece also covers the flats before it.
  uint32_t rise() {
    high_ += 0.3f;
    return uint32_t(mesh_->positions.size());
  }

  // x changes its sign because the picture is seen from +z. Dividing by 10 brings it within 1, and
  // `size_` leaves the height alone. `lean` tilts the normal: 0 looks straight at the viewer,
  // while a length of 1 leaves just 0.3 towards him.
  void add(Vec2 at, float high, Vec2 lean) {
    mesh_->positions.push_back(Vec3(-at.x * size_, at.y * size_, high) / 10.f);
    mesh_->normals.push_back(glm::normalize(Vec3(-lean.x, lean.y, 1.3f - glm::length(lean))));
    mesh_->colors.push_back(color_);
  }

  void addTriangle(uint32_t a, uint32_t b, uint32_t c) {
    mesh_->indices.insert(mesh_->indices.end(), {a, b, c});
  }

  // A middle point, an inner ring at full height and an outer ring down at the foot. The outline
  // must be clockwise, or `out` would point inwards and turn the bevel and its light around.
  Relief& swell(const std::vector<Vec2>& edge) {
    const uint32_t first = rise(), count = uint32_t(edge.size());
    Vec2 middle(0);
    for (const Vec2& point : edge) middle += point / float(count);
    add(middle, high_ + 0.15f, Vec2(0));
    for (uint32_t i = 0; i < count; ++i) {
      const Vec2 way = edge[(i + 1) % count] - edge[(i + count - 1) % count],
                 out = glm::normalize(Vec2(-way.y, way.x));
      // The bevel is 0.8 wide, but at most 0.3 of the way to the middle: 0.8 for a ball of radius
      // 4, 0.33 for one of 1.1.
      add(edge[i] - out * std::min(0.3f * glm::distance(edge[i], middle), 0.8f), high_, out * 0.4f);
      add(edge[i], foot_, out);
    }
    for (uint32_t i = 0; i < count; ++i) {
      const uint32_t here = first + 1 + 2 * i, next = first + 1 + 2 * ((i + 1) % count);
      addTriangle(first, here, next);
      addTriangle(here, here + 1, next);
      addTriangle(next, here + 1, next + 1);
    }
    return *this;
  }

  MeshPtr mesh_ = std::make_shared<Mesh>();
  Color color_{1};
  float size_ = 1;
  float foot_ = 0, high_ = 0.8f;
};

// The roof's eaves lie at 0 and the wall ends at 1, so the two overlap without a gap. Door and
// window share one level, which works as they lie side by side.
void house(Relief& it, Vec2 at, float size, Color wall, Color roof) {
  const auto place = [&](float x, float y) { return at + Vec2(x, y) * size; };
  it.paint(wall).box(place(0, -3.4f), Vec2(5, 4.4f) * size);
  it.paint(roof).pad({place(-7.4f, 0), place(0, 7.4f), place(7.4f, 0)});
  it.paint(kWood).field(place(-1.8f, -4.8f), Vec2(1.4f, 3) * size);
  it.paint(kWater).field(place(2.3f, -3.2f), Vec2(1.4f) * size);
}

// To be called after the body, so that the wheels lie on its lower edge. `y` is the height of
// their middles.
void wheels(Relief& it, float y) {
  for (const float x : {-4.6f, 4.6f})
    it.paint(kDark).ball({x, y}, 2.1f, 10).paint(kWhite).ball({x, y}, 0.9f, 5);
}

// Every emblem but `None` has an entry, and a new one needs its own. What is at the back is drawn
// first.
const std::map<Emblem, void (*)(Relief&)> kReliefs{
    {Emblem::Tree,
     [](Relief& it) {
       it.paint(kWood).bar({{0, -8.6f}, {0, 0}}, 1.5f);
       it.paint(kGreen).ball({-3.8f, -0.4f}, 4).ball({3.8f, -0.4f}, 4);
       it.paint({0.46f, 0.78f, 0.42f, 1}).ball({0, 3.6f}, 5);
       for (const Vec2& apple : {Vec2(-4.4f, -0.4f), Vec2(3.6f, 0.2f), Vec2(0.4f, 4.4f)})
         it.paint(kRed).ball(apple, 1.1f, 5);
     }},
    {Emblem::Shops,
     [](Relief& it) {
       it.paint(kLilac).box({0, -2.4f}, {7, 5.6f});
       it.paint(kSun).field({-2.4f, -3.2f}, {2.9f, 2.2f}).paint(kPlum).field({3.7f, -4.3f}, {1.6f, 3.3f});
       it.paint(kWhite).pad({{-8.4f, 1}, {-6.8f, 7}, {6.8f, 7}, {8.4f, 1}});
       // The awning has five stripes, each 0.4 wide in `x`. The red ones begin at -1, -0.2 and
       // 0.6, and the white pad shows between them; at the lower edge the first goes from -8.4 to
       // -5.
       for (const float x : {-1.f, -0.2f, 0.6f})
         it.paint(kRed).pad({{x * 8.4f, 0.2f}, {x * 6.8f, 7}, {x * 6.8f + 2.8f, 7}, {x * 8.4f + 3.4f, 0.2f}});
     }},
    {Emblem::Parasol,
     [](Relief& it) {
       it.paint(kGold).ball({0, -6.2f}, {7.4f, 2.2f}, 12);
       it.paint(kWood).bar({{0.4f, -6}, {0, 7.8f}}, 0.7f);
       it.paint(kRed).pad(
           {{-8.2f, 0.4f}, {-6.6f, 4}, {-3.4f, 6.6f}, {0, 7.6f}, {3.4f, 6.6f}, {6.6f, 4}, {8.2f, 0.4f}});
       it.paint(kWhite).flat({{-5, 1}, {-3.4f, 4.8f}, {0, 7}, {-1.6f, 1}});
       it.flat({{1.6f, 1}, {0, 7}, {3.4f, 4.8f}, {5, 1}});
     }},
    {Emblem::Music,
     [](Relief& it) {
       it.paint(kPlum).bar({{-3, -4.6f}, {-3, 5.4f}}, 0.9f).bar({{6, -2.8f}, {6, 7.2f}}, 0.9f);
       // It reaches to the outer sides of the stems, -3 - 0.9 and 6 + 0.9, and covers their open
       // tops.
       it.pad({{-3.9f, 3}, {-3.9f, 6.4f}, {6.9f, 8.6f}, {6.9f, 5.2f}});
       it.ball({-4.9f, -5}, {3, 2.4f}).ball({4.1f, -3.2f}, {3, 2.4f});
     }},
    {Emblem::Rings,
     [](Relief& it) {
       it.paint(kGold).ring({-2.9f, -2.4f}, Vec2(4.2f), 1).ring({2.9f, -2.4f}, Vec2(4.2f), 1);
       // The first ring again, from 0.1 to 0.35 of a turn. It now passes over the second at the
       // upper crossing, near 0.12, but stays below it at the lower one, near 0.38.
       it.ring({-2.9f, -2.4f}, Vec2(4.2f), 1, 0.1f, 0.35f, 4);  // they hang together
       it.paint(kRed).pad({{0, 2.4f}, {-3.4f, 5.8f}, {-2.4f, 8}, {0, 7}, {2.4f, 8}, {3.4f, 5.8f}});
     }},
    {Emblem::Paw,
     [](Relief& it) {
       it.paint({0.72f, 0.47f, 0.34f, 1})
           .pad({{-5, -5.6f},
                 {-4.4f, -2},
                 {-1.6f, 1},
                 {1.6f, 1},
                 {4.4f, -2},
                 {5, -5.6f},
                 {2.4f, -7},
                 {-2.4f, -7}});
       for (const float side : {-1.f, 1.f})
         it.ball({side * 6.4f, 1}, {1.7f, 2.3f}, 11).ball({side * 2.5f, 4.6f}, {1.8f, 2.6f}, 11);
     }},
    {Emblem::House,
     [](Relief& it) {
       house(it, {0, 0.2f}, 1, kSun, kRed);
     }},
    {Emblem::Houses,
     [](Relief& it) {
       house(it, {3.4f, 1.8f}, 0.78f, kSky, kPlum);
       house(it, {-2.2f, -1.6f}, 0.86f, kSun, kRed);
     }},
    {Emblem::Car,
     [](Relief& it) {
       it.paint(kRed).pad({{-5, 0.4f}, {-3, 4.8f}, {3, 4.8f}, {5.4f, 0.4f}});
       it.paint(kWater).flat({{-3.6f, 0.8f}, {-2.2f, 3.7f}, {-0.4f, 3.7f}, {-0.4f, 0.8f}});
       it.flat({{0.6f, 0.8f}, {0.6f, 3.7f}, {2.4f, 3.7f}, {4, 0.8f}});
       it.paint(kRed).pad({{-8.2f, -3.8f}, {-8, 0}, {-5, 1.2f}, {5.4f, 1.2f}, {8.2f, 0}, {8.4f, -3.8f}});
       wheels(it, -3.8f);
     }},
    {Emblem::Shirt,
     [](Relief& it) {
       for (const float side : {-1.f, 1.f}) {
         std::vector<Vec2> sleeve{{-3, 6.6f}, {-3, 1.6f}, {-6, 0.2f}, {-8.4f, 3}};
         // Mirroring alone would make the corners run anticlockwise, so the right sleeve lists
         // them in another order.
         if (side > 0) sleeve = {{3, 1.6f}, {3, 6.6f}, {8.4f, 3}, {6, 0.2f}};
         it.paint(kBlue).pad(sleeve);
       }
       it.pad({{-4.6f, -7}, {-4.6f, 6.6f}, {4.6f, 6.6f}, {4.6f, -7}});
       it.paint(kPlum).flat({{-2, 6.7f}, {2, 6.7f}, {1.2f, 5.2f}, {-1.2f, 5.2f}});
       it.paint(kWhite).ring({0, 6.8f}, {2.3f, 1.9f}, 0.5f, 0.25f, 0.75f, 6);
       it.paint(kSun).star({0, -0.6f}, 2.8f);
     }},
    {Emblem::Bottle,
     [](Relief& it) {
       it.paint(kGold).ball({0, 6.4f}, {1.5f, 2.2f}, 8);
       it.paint(kWater).box({0, -3}, {3.9f, 5.6f});
       it.paint(kWhite).field({0, -4}, {2.8f, 3.2f});
       it.paint(kRed).box({0, 3.4f}, {3.7f, 1.5f});
       // These may come only after the red box, which has raised the height: they lie at 1.9, the
       // white field at 1.6. Right after that field they would share its level and flicker.
       it.paint(kBlue).field({1.8f, -2.6f}, {0.9f, 0.4f}).field({1.8f, -4.6f}, {0.9f, 0.4f});
     }},
    {Emblem::Cup,
     [](Relief& it) {
       for (const float x : {-2.2f, 0.f, 2.2f}) {  // first, so that it lies flat
         std::vector<Vec2> steam;
         // Steps of 0.5 are exact in a float, so 4 is reached: nine points, and about one whole
         // wave, as 4 * 1.6 is 6.4.
         for (float up = 0; up <= 4; up += 0.5f)
           steam.emplace_back(x + 0.5f * std::sin(up * 1.6f), 4.3f + up);
         it.paint({0.7f, 0.86f, 1, 1}).bar(steam, 0.45f);
       }
       it.paint(kSky).ball({0, -6}, {7.6f, 1.7f}, 12);
       it.paint(kRed).ring({4.8f, -0.8f}, {2.9f, 2.4f}, 0.8f, 0, 0.5f, 9);
       it.pad({{-3, -6}, {-5.2f, -3}, {-5.6f, 2.2f}, {5.6f, 2.2f}, {5.2f, -3}, {3, -6}});
       it.paint(kEarth).ball({0, 2.2f}, {5.2f, 1.2f}, 12);
     }},
    {Emblem::Lantern,
     [](Relief& it) {
       it.paint(kGold).bar({{0, 9}, {0, 5}}, 0.5f).bar({{0, -5}, {0, -9}}, 0.8f);
       it.paint(kRed).ball({0, 0}, {7, 5.4f}, 18);
       it.paint({1, 0.55f, 0.4f, 1}).ball({0, 0}, {3, 5.2f}, 10);
       it.paint(kGold).box({0, 5.2f}, {3.4f, 1}).box({0, -5.2f}, {3.4f, 1});
     }},
    {Emblem::Flag,
     [](Relief& it) {
       it.paint(kWood).bar({{-6.6f, -8.4f}, {-6.6f, 8}}, 0.8f);
       it.paint(kWhite).pad({{-6, -2.4f}, {-6, 7.4f}, {8, 7.4f}, {8, -2.4f}});
       // Four columns and three rows. Adding the row `i / 4` shifts every other row by one, so 1,
       // 3, 4, 6, 9 and 11 are dark.
       for (int i = 0; i < 12; ++i)
         if ((i + i / 4) % 2)
           it.paint(kDark).field({-4.2f + 3.4f * float(i % 4), 5.6f - 3.1f * float(i / 4)}, {1.7f, 1.55f});
     }},
    {Emblem::Trophy,
     [](Relief& it) {
       // One arc from the right through the bottom to the left makes both handles; the cup covers
       // its middle.
       it.paint(kGold).ring({0, 3.6f}, {6.6f, 3}, 0.9f, 0.2f, 0.8f, 10).bar({{0, -5}, {0, 0}}, 1.2f);
       it.pad({{-2, -1.4f}, {-4.4f, 2}, {-5, 7.6f}, {5, 7.6f}, {4.4f, 2}, {2, -1.4f}});
       it.paint(kWood).box({0, -6.4f}, {4.2f, 1.7f});
       it.paint(kWhite).star({0, 3.8f}, 2.2f);
     }},
    {Emblem::Bus,
     [](Relief& it) {
       it.paint(kGold).box({0, 0.4f}, {8.2f, 5.2f});
       for (const float x : {-5.2f, -0.8f, 3.6f}) it.paint(kWater).field({x, 2}, {1.8f, 1.8f});
       it.paint(kRed).field({0, -1.6f}, {7.6f, 0.6f});
       wheels(it, -4.4f);
     }},
    {Emblem::Map,
     [](Relief& it) {
       // The three sheets share edges but no area, so they can lie on one level.
       it.paint(kSky).flat({{-8, -5}, {-8, 6.4f}, {-2.7f, 5}, {-2.7f, -6.4f}});
       it.paint(kMint).flat({{-2.7f, -6.4f}, {-2.7f, 5}, {2.7f, 6.4f}, {2.7f, -5}});
       it.paint(kSun).flat({{2.7f, -5}, {2.7f, 6.4f}, {8, 5}, {8, -6.4f}});
       it.paint(kRed).pad(
           {{0.2f, -2.4f}, {-2.6f, 2.4f}, {-1.8f, 4.6f}, {0.2f, 5.4f}, {2.2f, 4.6f}, {3, 2.4f}});
       it.paint(kWhite).ball({0.2f, 2.8f}, 1.1f, 6);
     }},
    {Emblem::Globe,
     [](Relief& it) {
       it.paint(kBlue).ball({0, 0}, 8, 16);
       it.paint(kGreen).pad({{-5.6f, -1}, {-5.4f, 3.6f}, {-1, 6.2f}, {0.4f, 3}, {-2, 0}});
       it.pad({{0.6f, -5.6f}, {0, -1}, {3, 1.4f}, {6, -0.4f}, {4, -5}});
     }},
    {Emblem::Doll,
     [](Relief& it) {
       const Color hair{0.92f, 0.45f, 0.2f, 1};
       for (const float side : {-1.f, 1.f}) it.paint(hair).ball({side * 6.6f, -1.2f}, {2, 4}, 9);
       it.ball({0, 1.4f}, {6.2f, 6.6f}, 14).paint(kSkin).ball({0, -0.6f}, {5.2f, 4.8f}, 12);
       for (const float side : {-1.f, 1.f}) {
         it.paint(kDark).ball({side * 2, -0.4f}, {0.8f, 1.1f}, 6);
         it.paint(kCoral).ball({side * 3.4f, -2.4f}, {1, 0.7f}, 6);
         it.paint(kGold).ball({side * 6.2f, 2.6f}, 1.2f, 6);
       }
     }},
    {Emblem::Sofa,
     [](Relief& it) {
       it.paint(kWood).field({-4.6f, -6}, {0.8f, 1.4f}).field({4.6f, -6}, {0.8f, 1.4f});
       it.paint(kCoral).box({0, 1}, {6.4f, 4.6f}).paint(kRed).box({0, -2.6f}, {6, 2.2f});
       it.box({-6.6f, -1.4f}, {1.8f, 3.6f}).box({6.6f, -1.4f}, {1.8f, 3.6f});
     }},
    {Emblem::Moon,
     [](Relief& it) {
       it.paint(kPlum).ball({0, 0}, 8.4f, 18).paint(kSun).ball({-0.8f, -0.4f}, 5.6f, 16);
       // The crescent is what this ball leaves uncovered. It must have the colour of the disc,
       // since it reaches beyond the yellow one.
       it.paint(kPlum).ball({1.6f, 1.2f}, 4.5f, 14).paint(kSun).star({3, 2.6f}, 2);
     }},
    {Emblem::Bear,
     [](Relief& it) {
       it.paint(kWood).ball({-5, 4.6f}, 2.8f, 9).ball({5, 4.6f}, 2.8f, 9).ball({0, -0.6f}, {7.4f, 6.6f}, 14);
       it.paint(kCream).ball({0, -2.8f}, {3.4f, 2.7f}, 10).paint(kDark).ball({0, -1.6f}, {1.3f, 0.9f}, 6);
       it.ball({-3, 1.2f}, 0.9f, 6).ball({3, 1.2f}, 0.9f, 6);
     }},
    {Emblem::Bath,
     [](Relief& it) {
       for (const Vec3& foam : {Vec3(-4, 1.6f, 2.2f), Vec3(-0.4f, 2.6f, 2.6f), Vec3(3.4f, 1.4f, 2)})
         it.paint(kWhite).ball(Vec2(foam), foam.z, 9);
       it.paint(kBlue).pad({{-4.6f, -6}, {-7.4f, -2.6f}, {-8, 1}, {8, 1}, {7.4f, -2.6f}, {4.6f, -6}});
       // The arc ends at 6.4 + 1.6 = 8, where the straight pipe goes on downwards.
       it.paint(kGold).ring({6.4f, 4}, {1.6f, 2}, 0.6f, -0.25f, 0.25f, 5).bar({{8, 4}, {8, 0}}, 0.6f);
     }},
    {Emblem::Key,
     [](Relief& it) {
       it.paint(kGold).bar({{0, 1}, {0, -8.6f}}, 1).ring({0, 4.4f}, Vec2(3.6f), 1.3f);
       it.field({1.9f, -7.6f}, {1.6f, 0.7f}).field({1.6f, -5}, {1.4f, 0.7f});
     }},
    {Emblem::Star, [](Relief& it) {
       it.paint({0.42f, 0.27f, 0.7f, 1}).ball({0, 0}, 8.6f, 32);
       it.paint(kGold, 0.6f).star({0, -0.4f}, 7.8f).paint({1, 0.76f, 0.3f, 1}, 0.5f).star({0, -0.4f}, 5.6f);
     }}};

}  // namespace

MeshPtr relief(Emblem emblem) {
  Relief it;
  // `None` has no entry, so `at()` throws `std::out_of_range` for it.
  kReliefs.at(emblem)(it);
  return it.finish();
}

MeshPtr roundSign(Emblem emblem, Color rim) {
  constexpr int kAround = 32;
  Relief it;
  it.paint(rim, 0.75f).ball({0, 0}, 10, kAround);
  // The rim's middle is at 1.25 and this disc at 1.3, just above it. `on()` comes after it, so
  // that the disc keeps its size and the picture's foot starts at 1.3. A picture that reaches 10
  // then ends at 8.3, within the 8.7 of the disc.
  it.paint({1, 0.97f, 0.9f, 1}, 0.55f).flat(Relief::round({0, 0}, Vec2(8.7f), kAround)).on(0.83f);
  if (emblem != Emblem::None) kReliefs.at(emblem)(it);
  return it.finish();
}

}  // namespace content
