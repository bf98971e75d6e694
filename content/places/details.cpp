/*
 * Builds small outdoor things from painted shapes: flowers, animals, toys, vehicles and what lies
 * on a beach. Functions that return a mesh fill a Sculptor of their own and finish it, while
 * hedge, lampString and cloth add to one that the caller holds, and row, bed and hopscotch lay
 * flat layers on a Grounds. A Sculptor keeps its last colour and place, so the order in a chain of
 * calls matters: at(...) holds for what follows until the next at, and at() without arguments goes
 * back to the origin. Where a surface is seen from one side, the direction in which u and v run
 * decides which side that is.
 */
#include "content/places/details.h"

#include <algorithm>
#include <cmath>
#include <tuple>

#include "content/home/Furniture.h"
#include "content/places/streetThings.h"

using namespace engine;
using namespace content::paint;

namespace content::details {

static const Color kSoil{0.56f, 0.44f, 0.33f, 1}, kSoilEdge{0.86f, 0.78f, 0.7f, 1};

MeshPtr tulips(Color color) {
  Sculptor it;
  for (int i = 0; i < 6; ++i) {
    // 2.4 radians is about the golden angle; with the root of the index as distance, things stand
    // evenly spread around the first one in the middle. bed and balloonCart place things in the
    // same way.
    const float a = float(i) * 2.4f, out = 2.2f * std::sqrt(float(i));
    const Vec3 foot{std::cos(a) * out, 0, std::sin(a) * out};
    const float high = 4.4f + float(i % 3) * 0.9f;
    it.paint(kLeaf).at(foot).lathe({{0.2f, high}, {0.25f, 0}}, 3, 1);
    for (const float side : {0.f, 180.f})
      it.at(foot, {0, a * 50 + side, 20}, {0.4f, 1, 1.1f}).lathe({{0, 4}, {0.9f, 1.8f}, {0.3f, 0}}, 3, 1);
    it.paint(glowing(color)).at(foot + Vec3(0, high, 0));
    it.surface(9, 3, [](float u, float v) {  // a cup with three petals
      static constexpr Vec2 kCup[]{{0, 0.9f}, {0.95f, 1.8f}, {1.4f, 0.3f}, {0.3f, -1.1f}};
      // At v = 1, int(v * 3) is 3, which would read past the four points of the cup; the min keeps
      // the last piece. v = 0.5 lies halfway between the second and third point, at (1.175, 1.05).
      const int row = std::min(int(v * 3), 2);
      const Vec2 edge = glm::mix(kCup[row], kCup[row + 1], v * 3 - float(row));
      // The petals rise where v is 1/3, at the upper edge of the cup; the second factor lets them
      // fade out to 0 at the points before and after it.
      const float a = u * kTurn, tip = 0.5f * std::cos(3 * a) * std::max(1 - std::abs(v * 3 - 1), 0.f);
      return Vec3(std::cos(a) * edge.x, edge.y + tip, std::sin(a) * edge.x);
    });
  }
  return it.at().finish();
}

void row(Grounds& place, const std::vector<Vec2>& through) {
  for (const auto& [half, color, height] : {std::tuple(6.4f, kSoilEdge, 0.44f), {4.8f, kSoil, 0.48f}}) {
    place.path(through, 2 * half, color, height, Cover::Soil);
    for (const Vec2 end : {through.front(), through.back()})
      place.disc(end, half, color, height, Cover::Soil);
  }
}

void bed(Grounds& place, Vec2 at, const std::vector<std::pair<std::string, int>>& rings) {
  int count = 0;
  for (const auto& ring : rings) count += ring.second;
  // The last plant, count - 1, stands furthest out; 3.2 more leaves soil around it. Ten plants
  // give 4.4 * 3 + 3.2 = 16.4. With none at all this would be the root of -1, so there must be at
  // least one.
  const float radius = 4.4f * std::sqrt(float(count - 1)) + 3.2f;
  place.disc(at, radius + 1.6f, kSoilEdge, 0.44f, Cover::Soil);
  place.disc(at, radius, kSoil, 0.48f, Cover::Soil);
  // From here on it is the number of the plant. It runs on from one entry of rings to the next,
  // which puts the first model in the middle and the later ones around it.
  count = 0;
  for (const auto& [model, many] : rings)
    for (int i = 0; i < many; ++i, ++count) {
      const float a = float(count) * 2.4f, way = 4.4f * std::sqrt(float(count));
      place.put(model, at + way * Vec2(std::sin(a), std::cos(a)), 5, float(count * 70));
    }
}

void hopscotch(Grounds& place, Vec2 at, float yaw) {
  constexpr float kHalf = 5, kLine = 1, kEdge = kHalf - 0.8f;
  const Color chalks[]{kWhite, {1, 0.6f, 0.6f, 1}, {0.5f, 0.75f, 0.98f, 1}};
  const Vec2 ahead{std::sin(glm::radians(yaw)), -std::cos(glm::radians(yaw))}, right{-ahead.y, ahead.x};
  const struct {
    Vec2 at;
    std::vector<Vec2> number;  // as the viewer sees it, within 1 each way
  } squares[]{{{0, -1}, {{-0.4f, 0.6f}, {0.1f, 1}, {0.1f, -1}}},
              {{0, 0}, {{-0.6f, 0.7f}, {0, 1}, {0.6f, 0.5f}, {-0.6f, -1}, {0.7f, -1}}},
              {{0, 1}, {{-0.6f, 1}, {0.6f, 1}, {0, 0.2f}, {0.6f, -0.4f}, {0, -1}, {-0.6f, -0.8f}}},
              {{-0.5f, 2}, {{0.3f, -1}, {0.3f, 1}, {-0.7f, -0.3f}, {0.7f, -0.3f}}},
              {{0.5f, 2}, {{0.6f, 1}, {-0.5f, 1}, {-0.5f, 0.2f}, {0.5f, 0.1f}, {0.5f, -0.9f}, {-0.6f, -1}}},
              {{0, 3}, {{0.4f, 1}, {-0.5f, 0}, {-0.5f, -1}, {0.5f, -1}, {0.5f, -0.1f}, {-0.5f, -0.1f}}}};
  for (const auto& each : squares) {
    const Vec2 middle = at + 2 * kHalf * (right * each.at.x + ahead * each.at.y);
    const Color chalk = chalks[int(each.at.y + 1) % 3];
    // Two lines across and two along, longer by half a line at both ends so that the corners are
    // closed.
    for (const auto& [way, along] : {std::pair(ahead, right), {right, ahead}})
      for (const float side : {-kEdge, kEdge})
        place.path({middle + side * way - (kEdge + kLine / 2) * along,
                    middle + side * way + (kEdge + kLine / 2) * along},
                   kLine, chalk, 0.3f);
    std::vector<Vec2> line;
    // The digits are laid out on the world's axes rather than on ahead and right, so they don't
    // turn with yaw: what is up in a digit points to -z.
    for (const Vec2& point : each.number) line.push_back(middle - 2.3f * point);
    place.path(line, 0.8f, chalk, 0.3f);
  }
}

MeshPtr cat(Color fur) {
  Sculptor it;
  it.paint(fur).ball({0, 4.2f, -1}, {3.2f, 4.4f, 3.8f}, 10).ball({0, 9.6f, 1.4f}, {3.1f, 2.7f, 2.7f}, 11);
  it.limb({{1.6f, 1, -4, 0.9f}, {4.6f, 0.9f, -3.4f, 0.9f}, {5.6f, 1, 0.4f, 0.7f}}, 1, 6);  // the tail
  for (const float x : {-1.f, 1.f}) {
    it.paint(fur).at({x * 1.9f, 11, 1.2f}, {0, 0, x * -10}).lathe({{0, 3}, {1.2f, 0}}, 6, 1).at();
    it.rod({x * 1.3f, 5, 1.8f}, {x * 1.3f, 1, 2.6f}, 0.9f, 6).ball({x * 1.3f, 0.8f, 3}, {1, 0.8f, 1.3f}, 6);
    it.paint(kDark).ball({x * 1.2f, 9.9f, 3.7f}, {0.42f, 0.6f, 0.3f}, 6);
  }
  it.paint(kWhite).ball({0, 8.7f, 3.4f}, {1.3f, 0.9f, 0.9f}, 8).ball({0, 4.6f, 1.6f}, {1.7f, 2.6f, 1.4f}, 8);
  return it.paint(kCoral).ball({0, 9.1f, 4.3f}, {0.45f, 0.35f, 0.3f}, 5).finish();
}

MeshPtr duck() {
  Sculptor it;
  it.paint(glowing(kWhite)).ball({0, 1.6f, 0}, {3.4f, 2.4f, 5}, 10).ball({0, 5.6f, 3.6f}, Vec3(2.1f), 9);
  it.at({0, 2.2f, -3.6f}, {-46, 0, 0}).lathe({{0, 3}, {0.9f, 2.5f}, {2, 0}}, 7).at();  // the tail points up
  it.paint(kSun).ball({0, 5.2f, 5.9f}, {1, 0.5f, 1.3f}, 6).paint(kDark);
  for (const float x : {-1.5f, 1.5f}) it.ball({x, 6.2f, 4.7f}, Vec3(0.4f), 6);
  return it.finish();
}

MeshPtr ball(Color one, Color other) {
  constexpr float kRadius = 4.4f;
  Sculptor it;
  for (int i = 0; i < 6; ++i)
    it.paint(i % 2 ? one : other).surface(2, 6, [i](float u, float v) {
      // With u the angle goes backwards while v goes down, which turns the faces outwards. 1 + cos
      // puts the lowest point at 0, so the ball lies on the ground.
      const float a = (float(i) + 1 - u) * glm::pi<float>() / 3, b = v * glm::pi<float>();
      return kRadius * Vec3(std::sin(b) * std::sin(a), 1 + std::cos(b), std::sin(b) * std::cos(a));
    });
  return it.finish();
}

void hedge(Sculptor& it, Vec2 from, Vec2 to, float high, bool hasLights) {
  constexpr float kHalf = 5;
  // out is the side that gets leaves and blossoms; a hedge towards +x shows it to +z. from and to
  // must differ, as a way of length 0 can't be normalized.
  const Vec2 along = glm::normalize(to - from), out{-along.y, along.x};
  const float length = glm::distance(from, to);
  const auto at = [=](float way, Vec2 profile) {
    const Vec2 flat = from + along * way + out * profile.x;
    return Vec3(flat.x, profile.y, flat.y);
  };
  const auto strip = [&](Color color, const std::vector<Vec2>& profile) {
    const int rows = int(profile.size()) - 1;
    // One column for 9 of length, so a hedge has to be at least 9 long to have any.
    it.paint(color).surface(int(length / 9), rows, [=](float u, float v) {
      // The wave depends on way alone, so strips that share a line of their profile bend alike and
      // leave no gap between them.
      const float way = length * (1 - u), wave = std::sin(way * 0.17f) + 0.6f * std::sin(way * 0.41f);
      const int row = std::min(int(v * float(rows)), rows - 1);
      const Vec2 edge =
          glm::mix(profile[size_t(row)], profile[size_t(row) + 1], v * float(rows) - float(row));
      return at(way, {edge.x + 0.5f * wave, edge.y * (1 + 0.05f * wave)});
    });
  };
  // Its side is darker, and its foot in the shade: so it stands out from the lawn from wherever one looks.
  const Color side = kHedge * Color(0.9f, 0.91f, 0.95f, 1);
  strip(kHedge, {{-kHalf, high}, {kHalf - 2.6f, high + 0.4f}, {kHalf, high - 3}});
  strip(side, {{kHalf, high - 3}, {kHalf, 2.4f}});
  strip(side * Color(0.76f, 0.78f, 0.84f, 1), {{kHalf, 2.4f}, {kHalf + 0.4f, 0}});
  strip(kHedge, {{-kHalf, 0}, {-kHalf, high}});  // its back
  for (int i = 0; float(i) * 3.1f < length - 4; ++i) {
    // Multiples of 0.618 spread the leaves over the height without rows, from 3.6 up to high -
    // 3.4. The wave pushes the side out by up to 0.8, so the 0.95 below keeps the leaves in front
    // of it.
    const float up = 3.6f + (high - 7) * glm::fract(float(i) * 0.618f);
    things::leaf(it.paint(side * (i % 3 ? Color(1.2f, 1.16f, 1.14f, 1) : Color(0.88f, 0.9f, 0.9f, 1))),
                 at(2 + float(i) * 3.1f, {kHalf + 0.95f, up}), Vec3(out.x, 0, out.y), 1.9f,
                 0.7f * std::sin(float(i) * 5));
  }
  // Towards those who look, most of them from +z.
  const Vec3 front = glm::normalize(Vec3(out.x, 0.6f, out.y < 0 ? out.y : out.y + 1));
  for (float way = 16; way < length - 16; way += 15) {
    const float up = high / 2 + 1.5f + 3 * std::sin(way * 2.3f);
    street::blossom(it, at(way, {kHalf + 1.4f, up}), front, 2.1f,
                    std::sin(way * 5) > 0 ? kWhite : Color{1, 0.74f, 0.8f, 1});
    if (!hasLights) continue;
    it.at().paint(shining({1, 0.9f, 0.62f, 1}));  // in an arc from blossom to blossom
    for (const float part : {0.2f, 0.5f, 0.8f})
      it.ball(at(way + 15 * part, {kHalf + 0.4f, high - 1.2f - 12 * part * (1 - part)}), Vec3(0.7f), 4);
  }
  it.at();
}

void lampString(Sculptor& it, Vec3 from, Vec3 to, float hangs, int count, float bulb,
                const std::vector<Color>& colors) {
  std::vector<Vec4> cord;
  for (int i = 0; i <= count; ++i) {
    const float part = float(i) / float(count);
    // 4 * part * (1 - part) is 0 at the ends and 1 in the middle, so hangs is how far the middle
    // sinks.
    const Vec3 at = glm::mix(from, to, part) - kUp * hangs * 4.f * part * (1 - part);
    cord.emplace_back(at, 0.3f);
    // Zero at both ends, where the cord is fastened, so a count of 18 gives 17 bulbs. count must
    // be above 0 and colors must have an entry, as both are divided by.
    if (i % count)
      it.paint(shining(colors[size_t(i) % colors.size()]))
          .ball(at - kUp * bulb * 1.2f, bulb * Vec3(0.95f, 1.25f, 0.95f), 8);
  }
  it.paint({0.3f, 0.28f, 0.34f, 1}).limb(cord, 1, 4);
}

MeshPtr lantern(Color cap) {
  Sculptor it;
  it.paint(kStone).lathe({{1.2f, 3}, {1.4f, 1}, {2.4f, 0}}, 8, 1);
  it.paint(shining({1, 0.93f, 0.7f, 1})).ball({0, 5.4f, 0}, {2.2f, 2.6f, 2.2f}, 8);
  it.paint(cap).lathe({{0, 9.6f}, {3.2f, 7.2f}}, 8, 1);
  // The underside of the cap. Its profile runs from the rim inwards, opposite to that of the top,
  // so that its face looks down on the light.
  return it.paint(lamplit(kWhite)).lathe({{3.2f, 7.2f}, {0, 7.4f}}, 8, 1).finish();
}

// It looks along +z.
static void wheel(Sculptor& it, Vec3 at, float radius, Color hub) {
  // lathe turns around y, so 90 degrees about x lays the axis along z. Tread, front and hub are
  // made, but no back, so it has to be seen from the front.
  it.at(at, {90, 0, 0}).paint(kDarkWood).lathe({{radius, 0.7f}, {radius, -0.7f}}, 14, 1);
  it.paint(kWood).lathe({{0, 0.7f}, {radius, 0.7f}}, 14, 1);
  it.paint(hub).lathe({{0, 1.3f}, {radius * 0.3f, 0.8f}}, 8, 1).at();
}

MeshPtr balloonCart() {
  const Color colors[]{kCoral, kSun, kSky, kLilac, kMint, {1, 0.72f, 0.8f, 1}};
  Sculptor it;
  it.paint(kCream).box({0, 8.4f, 0}, {8.4f, 3.6f, 5}, 0.8f, 1);
  for (int i = 0; i < 6; ++i)  // an edge with a scallop of each colour
    it.paint(i % 2 ? kWhite : kCoral).ball({-7 + 2.8f * float(i), 11.4f, 5}, {1.5f, 1.8f, 0.7f}, 7);
  it.paint(kCoral).box({0, 12.4f, 0}, {9, 0.7f, 5.6f}, 0.5f, 1);
  for (const float x : {-5.f, 5.f}) wheel(it, {x, 3.6f, 5.4f}, 3.6f, kSun);
  it.paint(kSun).rod({8, 9, 0}, {14, 13, 0}, 0.5f);
  for (int i = 0; i < 9; ++i) {
    const float a = float(i) * 2.4f, out = 1.9f * std::sqrt(float(i));
    const Vec3 at{std::sin(a) * out * 1.5f, 33 - 0.9f * float(i) + 1.6f * std::sin(float(i) * 2),
                  std::cos(a) * out};
    it.paint(kWhite).rod({0, 13, 0}, at, 0.12f, 3);
    balloon(it, at, 3.1f, glowing(colors[i % 6]), {-1.1f, 1.7f, 2}, at - Vec3(0, 13, 0), 14);
  }
  return it.finish();
}

MeshPtr birdBath() {
  const Color stone{0.9f, 0.85f, 0.77f, 1};
  Sculptor it;
  it.paint(stone).lathe({{8.6f, 13.6f}, {9.6f, 14}, {9.8f, 13}, {6, 10.6f}, {1.9f, 9.4f}}, 20);
  it.lathe({{1.9f, 9.6f}, {1.5f, 5}, {2.6f, 2.4f}, {4.4f, 1.6f}, {4.6f, 0}}, 14);
  it.paint({0.46f, 0.84f, 0.93f, 1}).lathe({{0, 13}, {8.8f, 13}}, 20, 1);
  it.paint({0.8f, 0.96f, 1, 1}).lathe({{2.6f, 13.1f}, {3.2f, 13.1f}}, 14, 1);
  for (const auto& [at, yaw, feathers] :
       {std::tuple(Vec3(-6.6f, 14.6f, 4.6f), 40.f, kCoral), {Vec3(2.4f, 13.2f, -1), -70.f, kSky}}) {
    it.at(at, {0, yaw, 0}).paint(feathers).ball({0, 1.7f, 0}, {1.7f, 1.7f, 2.3f}, 10);
    it.ball({0, 3.7f, 1.4f}, Vec3(1.4f), 10).limb({{0, 2, -1.6f, 0.8f}, {0, 3.2f, -4.4f, 0.5f}}, 0.4f, 6);
    it.paint(kWhite).ball({0, 1.5f, 1}, {1.2f, 1.3f, 1.5f}, 8);
    it.paint(kSun).ball({0, 3.5f, 2.9f}, {0.4f, 0.35f, 0.8f}, 6).paint(kDark);
    for (const float side : {-0.8f, 0.8f}) it.ball({side, 4.1f, 2.4f}, Vec3(0.28f), 5);
  }
  return it.at().finish();
}

MeshPtr rowingBoat() {
  Sculptor it;
  const auto around = [](float a, float out, float high) {
    const float s = std::sin(a), c = std::cos(a);
    // For c above 0 the width shrinks by up to 35 percent, which makes the narrower bow towards
    // +z; the other half stays a plain oval.
    return Vec3(s * 7.4f * out * (1 - 0.35f * std::max(c, 0.f) * std::abs(c)), high, c * 17 * out);
  };
  // From one part of its width, and one height, up to its rim; the inside is seen from the other side.
  const auto hull = [&](Color color, float from, float low, float turns) {
    it.paint(color).surface(16, 3, [=](float u, float v) {
      const float a = u * turns * glm::pi<float>(), c = std::cos(a);
      // v = 1 is the rim, which depends on neither from nor low, so the outer and the inner shell
      // meet there. It rises from 4 at the sides to 5.6 at the ends.
      return around(a, from + (1 - from) * v, glm::mix(low, 4 + 1.6f * c * c, v));
    });
  };
  hull(kCoral, 0.8f, 0, 2);  // the rest is under water
  hull(kWood, 0.76f, 1.2f, -2);
  it.paint(glowing({0.8f, 0.96f, 1, 1}));
  for (const float out : {0.84f, 1.1f})  // small waves
    it.surface(28, 1,
               [=](float u, float v) { return around(-2 * u * glm::pi<float>(), out + 0.07f * v, 0.7f); });
  it.paint(kDarkWood).ball({0, 1, -0.6f}, {5, 0.8f, 12}, 12);
  for (const float z : {-6.f, 4.f}) it.paint(kLightWood).box({0, 3, z}, {5.6f, 0.5f, 1.7f}, 0.4f, 1);
  for (const float side : {-1.f, 1.f})
    it.paint(kWood)
        .rod({side * 3, 4.6f, -1}, {side * 15, 1.4f, -4}, 0.45f)
        .ball({side * 16, 1, -4.3f}, {2.6f, 0.5f, 1.1f}, 6);
  return it.finish();
}

MeshPtr bicycle(Color color) {
  constexpr float kRadius = 6, kAxle = 10;
  const Vec3 back{-kAxle, kRadius, 0}, front{kAxle, kRadius, 0}, pedals{-1, 5.4f, 0}, seat{-4, 14, 0},
      head{7.4f, 14.6f, 0};
  Sculptor it;
  for (const Vec3& axle : {back, front}) {
    it.paint(kDark).at(axle).surface(24, 4, [](float u, float v) {
      const float a = u * kTurn, b = v * kTurn, out = kRadius - 0.7f * std::cos(b);
      return Vec3(out * std::sin(a), out * std::cos(a), 0.7f * std::sin(b));
    });
    it.paint(kStone);
    for (const float a : {0.3f, 1.35f, 2.4f}) {
      const Vec3 spoke = kRadius * Vec3(std::sin(a), std::cos(a), 0);
      it.rod(-spoke, spoke, 0.18f, 3);
    }
  }
  it.at().paint(color);
  for (const auto& [from, to] : {std::pair(back, seat),
                                 {back, pedals},
                                 {pedals, seat},
                                 {pedals, head},
                                 {seat - Vec3(0, 1.6f, 0), head},
                                 {front, head}})
    it.rod(from, to, 0.6f);
  it.paint(kDark)
      .rod(head, head + Vec3(-0.6f, 3, 0), 0.4f)
      .rod(head + Vec3(-2, 3, -4), head + Vec3(-2, 3, 4), 0.5f);
  it.paint(kDarkWood).ball(seat + Vec3(-0.6f, 0.8f, 0), {2.8f, 0.9f, 1.7f}, 7);
  it.rod({-6, 5.6f, 0.8f}, {-5, 0.4f, 2.6f}, 0.35f, 4);  // the stand
  for (const float side : {-1.f, 1.f}) {
    // side turns the whole offset round, so one pedal is in front and down while the other is
    // behind and up.
    const Vec3 crank = pedals + side * Vec3(1.6f, -2.2f, 1.4f);
    it.paint(kStone).rod(pedals + Vec3(0, 0, side * 1.4f), crank, 0.35f, 4);
    it.paint(kDark).box(crank + Vec3(0, 0, side), {1.3f, 0.4f, 0.9f}, 0.3f, 1);
  }
  it.paint(kLightWood).box(head + Vec3(4, 0.6f, 0), {2.8f, 2.2f, 3.4f}, 0.5f, 1);
  const Color blossoms[]{kCoral, kSun, kWhite};
  for (int i = 0; i < 6; ++i)
    it.paint(blossoms[i % 3])
        .ball(head + Vec3(2.6f + 2.8f * float(i % 2), 3.4f, -2.2f + 2.2f * float(i / 2)), Vec3(1.3f), 5);
  return it.finish();
}

MeshPtr suitcase(Color color) {
  Sculptor it;
  it.paint(color).box({0, 7, 0}, {7.4f, 6, 2.8f}, 1.3f);
  it.paint(kCream);
  // The straps stand out 0.15 from the case at top, bottom, front and back; with the same size
  // their faces would lie in one plane and flicker.
  for (const float x : {-4.f, 4.f}) it.box({x, 7, 0}, {0.7f, 6.15f, 2.95f}, 0.4f, 1);
  return it.paint(kDarkWood)
      .limb({{-2, 13, 0, 0.5f}, {-2, 14.6f, 0, 0.5f}, {2, 14.6f, 0, 0.5f}, {2, 13, 0, 0.5f}}, 1, 5)
      .finish();
}

MeshPtr sandcastle() {
  const Color sand{0.9f, 0.78f, 0.58f, 1}, light{1, 0.92f, 0.74f, 1}, shade{0.66f, 0.5f, 0.36f, 1};
  Sculptor it;
  it.paint(sand).lathe({{0, 5}, {4.6f, 4.7f}, {7.4f, 3.4f}, {9, 1}, {9.3f, 0}}, 26);
  for (const Vec3& tower : {Vec3(-4.6f, 0, 2), Vec3(4.4f, 0, 1.6f), Vec3(0, 3, -2)}) {
    it.at(tower).paint(light).lathe({{0, 9}, {2.5f, 9}, {3.1f, 0}}, 12);
    it.paint(sand).lathe({{0, 9.4f}, {3.2f, 9.4f}, {3.2f, 9.4f}, {3.2f, 8.2f}, {2.5f, 7.6f}}, 12, 1);
    it.paint(light);
    for (int i = 0; i < 6; ++i) {  // battlements
      const float a = float(i) * glm::pi<float>() / 3;
      it.at(tower + Vec3(2.6f * std::sin(a), 9.9f, 2.6f * std::cos(a)), {0, glm::degrees(a), 0})
          .box({}, {0.8f, 0.8f, 0.6f}, 0.2f, 1);
    }
    it.at(tower).paint(shade);
    for (const float side : {-1.f, 1.f}) it.ball({0, 5, side * 2.8f}, {0.7f, 1.1f, 0.5f}, 6);
  }
  it.at().paint(kCoral).limb({{0, 12, -2, 0.2f}, {0, 17, -2, 0.2f}}, 1, 4);
  it.limb({{0.4f, 16, -2, 1.3f}, {4, 15.6f, -2, 0.2f}}, 0.2f, 5);
  it.at({14, 0, 5}).paint(kSky).lathe({{2.8f, 0.6f}, {3.6f, 6.4f}, {3.8f, 6.4f}, {3, 0}}, 12);
  it.at({11, 0.6f, -5}, {0, 40, 0}).paint(kSun).box({0, 0, 0}, {0.6f, 0.5f, 5}, 0.4f, 1);
  return it.box({0, 0, 6.4f}, {2, 0.4f, 2.4f}, 0.4f, 1).at().finish();
}

void cloth(Sculptor& it, Vec2 half, Color color) {
  constexpr int kStripes = 7, kFringe = 14;
  const auto place = [&](float x, float z) {  // it lies on sand that isn't flat, and its rim on the ground
    // 1 in the middle and 0 at the rim, for both directions; within 6 percent of the rim the
    // height falls to 0, so the cloth has no open edge above the sand.
    const Vec2 in = 1.f - glm::abs(Vec2(x, z) / half);
    const float rim = glm::smoothstep(0.f, 0.06f, std::min(in.x, in.y));
    return Vec3(x + 0.35f * std::sin(0.32f * z), rim * (0.8f + 0.3f * std::sin(0.5f * x + 0.4f * z)),
                z + 0.3f * std::sin(0.4f * x));
  };
  for (int i = 0; i < kStripes; ++i)
    it.paint(i % 2 ? kWhite : color).surface(10, 3, [&](float u, float v) {
      // Stretched by 1.2 and cut off at the rim. With ten columns the first runs from 0.5 to 0.48,
      // narrow enough to carry the slope that place() gives the rim, instead of spreading it over
      // a tenth of the width.
      const float across = std::clamp((1 - u - 0.5f) * 1.2f, -0.5f, 0.5f);  // a narrow row at either rim
      return place(2 * half.x * across, half.y * (2 * (float(i) + v) / kStripes - 1));
    });
  it.paint(kWhite);
  for (const float end : {-1.f, 1.f})
    for (int i = 0; i < kFringe; ++i) {
      const float x = half.x * (2 * (float(i) + 0.5f) / kFringe - 1);
      // The same sine as in place(), taken at the cloth's end, so the fringe follows its shifted
      // edge. A tuft is as wide as half the distance between two.
      it.surface(1, 1, [&](float u, float v) {
        return Vec3(x + 0.35f * std::sin(0.32f * end * half.y) + (0.5f - u) * 0.5f * half.x / kFringe * 2,
                    0.3f, end * half.y + 1.5f * (v - 0.5f) + end * 0.6f);
      });
    }
}

MeshPtr towel(Color color) {
  Sculptor it;
  // cloth is long in z; turned, its 28 lie along x. It leaves the Sculptor's place as it finds it,
  // so at() is needed before pillow and sandals, which are given unturned.
  it.at({}, {0, 90, 0});
  cloth(it, {9, 14}, color);
  it.at();
  it.paint(kWhite).box({-10, 1.6f, 0}, {2.6f, 1.3f, 6}, 1.2f, 2);  // a pillow
  for (const float z : {-2.f, 2.f}) {                              // sandals
    it.paint(kCoral).ball({18, 0.5f, z}, {3.4f, 0.5f, 1.5f}, 10).paint(kWhite);
    for (const float side : {-1.2f, 1.2f}) it.rod({16.6f, 1.4f, z}, {19, 0.8f, z + side}, 0.35f, 4);
  }
  return it.finish();
}

}  // namespace content::details
