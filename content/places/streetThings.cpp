#include "content/places/streetThings.h"

#include <algorithm>
#include <cmath>

#include "content/home/Furniture.h"

using namespace engine;
using namespace content::paint;

namespace content::street {
namespace {

const Color kChrome{0.88f, 0.89f, 0.93f, 1}, kLamp{1, 0.93f, 0.7f, 1};

// Between rows of numbers, of which the last one is at 1.
template <class Row, size_t kCount>
Row between(const Row (&rows)[kCount], float part) {
  const float place = std::clamp(part, 0.f, 1.f) * float(kCount - 1);
  const size_t i = std::min(size_t(place), kCount - 2);
  return glm::mix(rows[i], rows[i + 1], place - float(i));
}

float squarer(float wave, float by) { return std::copysign(std::pow(std::abs(wave), by), wave); }

// --- A car

void hull(Sculptor& it) {
  // From the back: where, half as wide, its lower and its upper edge.
  static constexpr Vec4 kRows[]{{-21.6f, 0, 8, 8},     {-21.2f, 9, 5, 11.4f}, {-19, 11.6f, 3.6f, 13.6f},
                                {-8, 12.4f, 3, 14.2f}, {5, 12.4f, 3, 14.2f},  {11, 12.2f, 3, 13.4f},
                                {18, 11.4f, 3.4f, 12}, {21.2f, 9, 4.8f, 10},  {21.8f, 0, 7.4f, 7.4f}};
  it.surface(18, 16, [](float u, float v) {
    const Vec4 row = between(kRows, v);
    const float a = u * kTurn, middle = (row.z + row.w) / 2, half = (row.w - row.z) / 2;
    return Vec3(row.y * squarer(std::cos(a), 0.6f), middle + half * squarer(std::sin(a), 0.6f), row.x);
  });
}

// The point of the cabin at an angle, and from its top down to the doors.
Vec3 cabin(float a, float v, float out = 0) {
  static constexpr Vec2 kRows[]{{0, 25.6f}, {0.5f, 25.2f}, {0.74f, 24}, {0.84f, 21.8f}, {0.92f, 18}, {1, 13}};
  const Vec2 row = between(kRows, v);
  return {(11.4f * row.x + out) * squarer(std::cos(a), 0.62f), row.y,
          (14.6f * row.x + out) * squarer(std::sin(a), 0.62f) - 4};
}

constexpr float kEaves = 0.5f;  // down to there its roof goes, and its windows begin

// One looks in. The far panes are seen from inside.
void windows(Sculptor& it, Color paint) {
  it.paint({0.76f, 0.97f, 1.1f, 1}).surface(20, 2, [](float u, float v) {
    return cabin(-u * kTurn, kEaves + (1 - kEaves) * v, -0.2f);
  });
  it.paint(paint);
  for (const auto& [angle, wide] :
       {std::pair(46.f, 1.f), {134.f, 1.f}, {0.f, 0.7f}, {180.f, 0.7f}, {226.f, 1.5f}, {314.f, 1.5f}}) {
    std::vector<Vec4> post;
    for (float v = kEaves; v < 1; v += 0.12f)  // thinner below the roof
      post.emplace_back(cabin(glm::radians(angle), v, -0.5f), wide * std::min(4 * v - 1.6f, 1.f));
    it.limb(post, 1, 7);
  }
}

void seats(Sculptor& it) {
  it.paint({0.66f, 0.5f, 0.48f, 1}).ball({0, 13.6f, -4}, {10.4f, 1, 13.4f}, 10);
  const Color leather{1.25f, 0.86f, 0.6f, 0.85f};
  for (const float side : {-4.6f, 4.6f})
    it.paint(leather)
        .box({side, 15.4f, -5}, {3, 3.4f, 1.3f}, 1)
        .box({side, 19.6f, -5}, {1.5f, 1, 0.9f}, 0.7f, 1);
  it.box({0, 14.6f, -14}, {7.6f, 2.4f, 1.3f}, 1, 1);
  std::vector<Vec4> ring;
  for (int i = 0; i <= 12; ++i) {
    const float a = float(i) * kTurn / 12;
    ring.emplace_back(4.6f + 2.4f * std::sin(a), 17.2f + 2.1f * std::cos(a), 2.6f - 1.1f * std::cos(a), 0.4f);
  }
  it.paint(kDark).limb(ring, 1, 5).rod({4.6f, 17.2f, 2.6f}, {4.6f, 14, 5}, 0.5f);
}

void wheel(Sculptor& it, Vec3 at) {
  it.at(at, {0, at.x > 0 ? 0.f : 180.f, 0}).paint(kDark).surface(18, 8, [](float u, float v) {
    const float a = v * kTurn, out = 3.7f + 1.3f * squarer(std::cos(a), 0.7f);
    return Vec3(1.9f * squarer(std::sin(a), 0.7f), std::cos(u * kTurn) * out, std::sin(u * kTurn) * out);
  });
  it.paint(kWhite)
      .ball({1, 0, 0}, {0.8f, 2.9f, 2.9f}, 10)
      .paint(kChrome)
      .ball({1.6f, 0, 0}, {0.7f, 1.3f, 1.3f}, 7);
  it.at();
}

// Round the upper half of a wheel.
void mudguard(Sculptor& it, Vec3 at) {
  std::vector<Vec4> arch;
  for (int i = 0; i <= 8; ++i) {
    const float a = glm::radians(22 + 17 * float(i));
    arch.emplace_back(at + Vec3(0, 5.9f * std::sin(a), 6.1f * std::cos(a)), 2.1f);
  }
  it.limb(arch, 1, 9);
}

void face(Sculptor& it) {
  it.paint(kChrome).box({0, 9, 21.2f}, {4.2f, 1.7f, 0.8f}, 0.8f, 2);
  it.paint(kDark).box({0, 9, 21.7f}, {3.6f, 1.1f, 0.6f}, 0.5f, 1).paint(kChrome);
  for (int i = -2; i <= 2; ++i) it.box({1.3f * float(i), 9, 22}, {0.25f, 1.1f, 0.5f}, 0.2f, 1);
  it.ball({0, 12.6f, 18.4f}, {0.9f, 0.6f, 0.9f}, 6);
}

}  // namespace

MeshPtr smallCar(Color paint) {
  Sculptor it;
  hull(it.paint(paint));
  it.paint(kCream).surface(24, 5, [](float u, float v) { return cabin(u * kTurn, kEaves * v, 0.3f * v); });
  it.paint({0.96f, 0.86f, 0.76f, 1}).surface(20, 2, [](float u, float v) {
    return cabin(-u * kTurn, kEaves * v, -0.3f) - Vec3(0, 0.5f, 0);
  });
  seats(it);
  windows(it, paint);
  face(it);
  for (const float side : {-1.f, 1.f}) {
    for (const float z : {-13.f, 13.f}) {
      mudguard(it.paint(paint), {side * 11.2f, 4.8f, z});
      wheel(it, {side * 11.4f, 5, z});
    }
    it.paint(kChrome).ball({side * 8, 9.8f, 20.2f}, {2.9f, 2.9f, 1.4f}, 12);
    it.paint(shining(kLamp)).ball({side * 8, 9.8f, 20.9f}, {2.3f, 2.3f, 1.3f}, 12);
    it.paint({0.85f, 0.2f, 0.24f, 1}).ball({side * 8.4f, 9.6f, -21}, {1.6f, 1.9f, 0.8f}, 8);
    it.paint(kChrome).box({side * 12.5f, 11.4f, -3}, {0.4f, 0.4f, 1.6f}, 0.3f, 1);  // a handle, and a mirror
    it.paint(paint).ball({side * 12.6f, 15.4f, 5}, {1.8f, 1.3f, 0.9f}, 7);
  }
  for (const float end : {-1.f, 1.f}) {
    it.paint(kChrome).box({0, 4.6f, end * 21.4f}, {10.4f, 1.1f, 1}, 0.9f, 2);
    it.paint(kWhite).box({0, 5.4f, end * 22.3f}, {3, 1.1f, 0.4f}, 0.3f, 1);
  }
  return it.finish();
}

void blossom(Sculptor& it, Vec3 at, Vec3 outwards, float radius, Color petals) {
  const Vec3 front = glm::normalize(outwards), across = glm::normalize(glm::cross(Vec3(0, 0.1f, -1), front)),
             up = glm::cross(front, across);
  const auto disc = [&](int around, float out, float high, float wave) {
    it.surface(around, 1, [=, &at](float u, float v) {
      const float a = u * kTurn, far = v * out * (1 - wave + wave * std::sqrt(std::abs(std::sin(a * 2.5f))));
      return at + front * (high - 0.3f * out * v) + far * (across * std::sin(a) + up * std::cos(a));
    });
  };
  it.paint(petals);
  disc(20, radius, 0.3f * radius, 0.5f);
  it.paint(kSun);
  disc(5, radius * 0.34f, 0.42f * radius, 0);
}

void hedge(Sculptor& it, const Hedge& look) {
  const auto point = [&](float along, Vec2 place) {  // out to its right side, and up
    constexpr float kNear = 0.01f;
    const Vec3 way = glm::normalize(look.line(along + kNear) - look.line(along - kNear));
    return look.line(along) + glm::cross(kUp, way) * place.x + kUp * place.y;
  };
  const auto wave = [&](float along) { return std::sin(along * look.length * 0.42f); };
  const auto skin = [](float a) { return Vec2(squarer(std::cos(a), 0.55f), squarer(std::sin(a), 0.55f)); };
  const size_t first = it.size();
  constexpr int kRound = 5;  // rows of each end
  const int rows = 2 * kRound + int(look.length / 2.8f);
  it.paint({0.53f, 0.8f, 0.46f, 1}).surface(14, rows, [&](float u, float v) {
    const float row = std::min(v, 1 - v) * float(rows), angle = std::min(row / kRound, 1.f) * kTurn / 4;
    const float cap = look.half / look.length,
                from = cap * (1 - std::cos(angle)) +
                       std::max(row - kRound, 0.f) * (1 - 2 * cap) / float(rows - 2 * kRound),
                along = v < 0.5f ? from : 1 - from;
    const Vec2 out = std::sin(angle) * Vec2(look.half, look.high + 0.35f * wave(along)) * skin(u * kTurn);
    return point(along, {out.x, std::max(out.y, 0.f)});
  });
  const float foot = look.line(0).y;  // where little light gets
  it.tint(first, [&](Vec3 at) { return 0.72f + 0.28f * std::clamp((at.y - foot) / look.high, 0.f, 1.f); });
  constexpr float kApart = 4.6f;
  const int count = int(look.length / kApart);
  for (int i = 1; i < count; ++i) {
    const float along = float(i) / float(count), a = 0.95f + 0.45f * std::sin(float(i) * 2.4f);
    blossom(it, point(along, 1.06f * Vec2(look.half, look.high) * skin(a)),
            point(along, {std::cos(a), std::sin(a)}) - look.line(along), 2,
            look.petals[size_t(i) % look.petals.size()]);
  }
}

void planter(Grounds& place, float from, float to, float z) {
  constexpr float kHalf = 5, kTrough = 3.6f;
  const float half = (to - from) / 2;
  auto& it = place.shape.at({(from + to) / 2, 0, z});  // far from 0, petals are too small to be exact
  it.paint(kCream).box({0, kTrough / 2, 0}, {half, kTrough / 2, kHalf}, 0.5f, 1);
  it.paint(kWhite).box({0, kTrough, 0}, {half + 0.5f, 0.5f, kHalf + 0.5f}, 0.4f, 1);
  hedge(it,
        {.line = [=](float along) { return Vec3(half * (1 - 2 * along), kTrough, 0); }, .length = to - from});
  it.at();
  place.blockBox({from, z - 4}, {to, z + 4});
}

MeshPtr pigeon() {
  const Color feathers{0.72f, 0.74f, 0.86f, 1};
  Sculptor it;
  it.paint(feathers).ball({0, 2.6f, 0}, {1.7f, 1.7f, 2.6f}, 8).ball({0, 5.2f, 2}, {1.2f, 1.2f, 1.2f}, 7);
  it.paint({0.55f, 0.72f, 0.7f, 1}).ball({0, 4, 1.6f}, {1.1f, 1.4f, 1.1f}, 6);
  it.paint({0.56f, 0.58f, 0.74f, 1}).ball({0, 2.8f, -2.6f}, {1, 0.5f, 2}, 5);
  it.paint(kSun).ball({0, 5, 3.3f}, {0.4f, 0.3f, 0.7f}, 4).paint(kDark);
  for (const float side : {-1.f, 1.f}) it.ball({side, 5.5f, 2.5f}, Vec3(0.3f), 4);
  it.paint(kCoral);
  for (const float side : {-0.7f, 0.7f}) it.box({side, 0.6f, 0.2f}, {0.2f, 0.6f, 0.2f}, 0.1f, 1);
  return it.finish();
}

MeshPtr flowerTub(Color petals) {
  Sculptor it;
  it.paint({0.93f, 0.62f, 0.5f, 1}).surface(14, 3, [](float u, float v) {
    static constexpr Vec2 kPot[]{{6.9f, 7}, {7, 5.4f}, {6.2f, 5.2f}, {4.8f, 0}};
    const Vec2 point = between(kPot, v);
    return Vec3(std::cos(u * kTurn) * point.x, point.y, std::sin(u * kTurn) * point.x);
  });
  it.paint(kLeaf).ball({0, 7, 0}, {6.2f, 4.4f, 6.2f}, 9);
  for (int i = 0; i < 9; ++i) {
    const float a = float(i) * 2.4f, out = 0.3f * std::sqrt(float(i));
    const Vec3 way{std::sin(a) * out, std::sqrt(1 - out * out), std::cos(a) * out};
    blossom(it, Vec3(0, 7, 0) + way * Vec3(6.2f, 4.4f, 6.2f), way, 2, i % 3 ? petals : kWhite);
  }
  return it.finish();
}

}  // namespace content::street
