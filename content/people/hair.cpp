// Hair, as one soft cap over the skull that leaves the face free, and what grows out of it.
#include "content/people/Skeleton.h"
#include "content/people/looks.h"

using namespace engine;

namespace content {
namespace {

struct Cap {
  float thick = 0.13f;
  float fringe = 0.45f;  // how high on the forehead it ends
  float side = -0.12f;   // how low before the ears
  float neck = -0.6f;    // and at the back
  float waves = 0;
  float part = 0;   // to one side
  float quiff = 0;  // how thick it is over the forehead, swept to that side
};

// Hair falls in locks: 1 in the middle of each, 0 between them, without an edge there.
float lock(float around) {
  constexpr float kSoft = 0.2f;
  const float side = std::sin(around * 4 + 0.9f);
  return (glm::length(Vec2(side, kSoft)) - kSoft) / (glm::length(Vec2(1, kSoft)) - kSoft);
}

float groove(float around) { return 0.05f * (1 - lock(around)) * (1 - lock(around)); }

// Light lies on it as a ring around the crown, and shade between the locks.
float gloss(Vec3 at) {
  constexpr float kRing = 0.66f, kWide = 0.16f;
  const Vec3 way = normalized(at - kHead);
  const float away = (way.y - kRing) / kWide, between = 1 - lock(std::atan2(way.x, way.z));
  const float below = glm::smoothstep(0.95f, 0.6f, way.y);
  return 1 - 0.28f * below * between * between + (0.42f - 0.25f * between) * std::exp(-away * away);
}

// Down to where it ends all around, with a soft rim: the rows lie along the edge, or it would be ragged.
void cap(Sculptor& it, const Cap& cap) {
  constexpr float kRim = 0.8f;  // from this part of the way on it turns in, below the skin
  const size_t first = it.size();
  it.follow({"head"}).surface(88, 22, [=](float u, float v) {
    // More columns around the face.
    const float from = u - std::floor(u), half = from < 0.5f ? from * 2 : 2 - from * 2;
    const float away = half + 0.09f * (std::sin(kTurn * (half + 0.17f)) - 0.876f);
    const float a = glm::pi<float>() * (from < 0.5f ? -away : away);  // from the front
    const float front = std::cos(a);
    const auto endAt = [&](float shorter) {
      const float fringe = cap.fringe + cap.part * std::sin(a) + shorter;
      const float face = glm::mix(cap.side, fringe, glm::smoothstep(0.15f, 0.55f, front));
      const float neck = cap.neck + 1.5f * shorter - 0.07f * glm::smoothstep(-0.5f, -1.f, front);
      return std::acos(std::max(glm::mix(neck, face, glm::smoothstep(-0.35f, 0.1f, front)), -0.98f));
    };
    const float end = endAt(0.1f * (0.5f - lock(a)));
    const float down = std::min(v / kRim, 1.f),
                in = std::max(v - kRim, 0.f) / (1 - kRim) * glm::half_pi<float>();
    const float b = end * down + cap.thick * 0.5f * std::sin(in);
    const float row = b * 1.6f, shift = std::floor(row) * glm::half_pi<float>();  // round ones in rows
    const float curls =
        cap.waves * std::sqrt(std::abs(std::sin(a * 4.5f + shift) * std::sin(row * glm::pi<float>())));
    const float swept =
        glm::smoothstep(0.1f, 0.75f, std::cos(a - 0.35f)) * glm::smoothstep(0.3f, 0.85f, b / endAt(0));
    const float out =
        glm::mix(0.92f, 1 + cap.thick + curls + cap.quiff * swept - groove(a) * std::sin(b), std::cos(in));
    return kHead + Vec3(0, 0.15f, -0.2f) +
           Vec3(std::sin(b) * std::sin(a), std::cos(b), std::sin(b) * std::cos(a)) * kHeadSize * out;
  });
  it.tint(first, gloss);
}

// What hangs down from one cheek around the back to the other, with each lock ending in a point.
struct Fall {
  float side, back;   // so low it ends there
  float slim = 0.3f;  // how much closer it gets on its way, as a part
  float waves = 0;
  float points = 0.9f;  // so much longer it is in the middle of a lock
  float aside = 0.5f;   // how far it goes back behind the shoulders, below the cheeks
};

void fall(Sculptor& it, const Fall& cut) {
  constexpr float kOpen = 0.98f, kThick = 0.14f;
  const size_t first = it.size();
  it.surface(64, 14, [=](float u, float v) {
    const float there = u - std::floor(u), half = there < 0.5f ? there * 2 : 2 - there * 2;
    const float open = kOpen + cut.aside * v * v * v;
    const float a = glm::mix(kTurn - open, open, half);  // from the front
    const float behind = glm::smoothstep(0.1f, -0.7f, std::cos(a));
    const float before = glm::smoothstep(-0.2f, 0.5f, std::cos(a));
    const float top = 25.6f + 2.2f * before;  // below the cap
    // The shorter the nearer to the face: it ends above the shoulders there.
    const float end = glm::mix(glm::mix(cut.side, cut.back, behind), 19.6f, 0.9f * before) +
                      cut.points * (1 - 0.7f * before) * (0.5f + 0.5f * std::cos(8 * a + 1.8f));
    const float y = glm::mix(top, end, v), down = (top - y) / 12.5f;
    const float edge = std::sqrt(std::max(std::sin(glm::pi<float>() * half) * (1 - v * v * v * v), 0.f));
    const float inside = there < 0.5f ? 0 : -1;
    const float wave = cut.waves * std::sin(down * 17) * glm::smoothstep(0.25f, 0.6f, down);
    const float low = y - 23.2f;  // from the ear on it hangs
    const float ear =
        std::pow(std::abs(std::sin(a)), 8.f) * std::exp((low < 0 ? -0.05f : -0.12f) * low * low);
    // It touches the cheek, and leaves it again for the shoulder, without a bend there.
    const float off = (y - kHead.y) / kHeadSize.y, over = 0.5f - off * off;
    const float cheek = std::sqrt(0.5f + 0.5f * (over + glm::length(Vec2(over, 0.2f))));
    const float close = glm::mix(1.f, cheek, before * glm::smoothstep(16.2f, 19.6f, y));
    const float free = glm::smoothstep(kOpen, kOpen + 0.5f, std::acos(std::cos(a)));
    const float out = 1.03f + 0.1f * free * glm::smoothstep(27.3f, 21.4f, y) + 0.11f * ear + wave -
                      cut.slim * glm::smoothstep(0.35f, 1.f, down) - 1.6f * free * (1 - ear) * groove(a) +
                      kThick * edge * (0.5f + inside);
    // Above the chin its inner side lies below the skin, or the ear would show between them.
    const float skin = 0.94f * std::sqrt(std::max(1 - off * off, 0.f));
    const float sunk =
        -inside * glm::smoothstep(0.f, 0.08f, std::min(half, 1 - half)) * glm::smoothstep(20.6f, 21.6f, y);
    const float far = glm::mix(out * close, skin, sunk);
    return Vec3(std::sin(a) * kHeadSize.x * far, y, std::cos(a) * kHeadSize.z * far - 0.2f * (1 - before));
  });
  it.tint(first, [](Vec3 at) {
    const float between = 1 - lock(std::atan2(at.x, at.z));
    return 1 - 0.3f * between * between;
  });
}

void shortHair(Sculptor& it, const Colors& colors) {
  it.paint(colors[0]);
  cap(it, {.fringe = 0.5f, .part = 0.14f, .quiff = 0.2f});
}

// Tufts that all lean the same way, as after a storm.
void spikyHair(Sculptor& it, const Colors& colors) {
  it.paint(colors[0]);
  cap(it, {.fringe = 0.52f, .quiff = 0.05f});
  const size_t first = it.size();
  for (const Vec3& to : {Vec3(-3.7f, 3.6f, 2.4f), Vec3(-1.5f, 4.5f, 3.1f), Vec3(0.9f, 4.6f, 3),
                         Vec3(3.2f, 3.9f, 2.2f), Vec3(-2.7f, 4.9f, -0.4f), Vec3(0, 5.3f, 0.2f),
                         Vec3(2.7f, 4.9f, -0.6f), Vec3(-1.3f, 4.6f, -2.9f), Vec3(1.6f, 4.5f, -3)}) {
    const Vec3 root = kHead + to, out = normalized(to), lean{0.5f, 0.9f, -0.25f};
    it.limb({Vec4(root - out * 1.9f, 1.9f), Vec4(root + out * 1.1f + lean * 0.4f, 1.25f),
             Vec4(root + out * 2.f + lean * 1.6f, 0.2f)},
            1, 10);
  }
  it.tint(first, [](Vec3 at) {
    return glm::mix(0.9f, 1.12f, glm::smoothstep(5.f, 8.5f, glm::distance(at, kHead)));
  });
}

void curlyHair(Sculptor& it, const Colors& colors) {
  it.paint(colors[0]);
  cap(it, {.thick = 0.1f, .fringe = 0.52f, .side = 0, .neck = -0.35f, .waves = 0.2f});
}

void bowlHair(Sculptor& it, const Colors& colors) {
  it.paint(colors[0]);
  cap(it, {.thick = 0.12f, .fringe = 0.36f, .side = 0.06f, .neck = -0.25f});
}

void bob(Sculptor& it, const Colors& colors) {
  it.paint(colors[0]);
  cap(it, {.thick = 0.16f, .fringe = 0.4f, .side = -0.2f, .neck = -0.75f});
  it.follow({"head"});
  fall(it, {.side = 18.9f, .back = 18.3f, .slim = 0.2f, .points = 0.25f, .aside = 0.15f});
}

void longHair(Sculptor& it, const Colors& colors) {
  it.paint(colors[0]);
  cap(it, {.thick = 0.16f, .fringe = 0.46f, .side = -0.2f, .neck = -0.5f, .part = -0.15f});
  it.follow({"head", "neck", "spine3"});
  fall(it, {.side = 16.8f, .back = 11.8f, .slim = 0.36f});
}

void wavyHair(Sculptor& it, const Colors& colors) {
  it.paint(colors[0]);
  cap(it, {.thick = 0.16f, .fringe = 0.46f, .side = -0.2f, .neck = -0.5f, .part = 0.15f});
  it.follow({"head", "neck", "spine3"});
  fall(it, {.side = 16.2f, .back = 12.4f, .slim = 0.26f, .waves = 0.045f});
}

void buns(Sculptor& it, const Colors& colors) {
  it.paint(colors[0]);
  cap(it, {.fringe = 0.5f});
  onBothSides([&](float side, const std::string&) {
    it.paint(colors[0]).ball(kHead + mirrored(Vec3(3.9f, 4.4f, -0.6f), side), Vec3(2.1f), 20);
    it.paint(colors[1]).ball(kHead + mirrored(Vec3(3, 3.3f, -0.4f), side), {1.3f, 0.6f, 1.3f}, 14);
  });
}

void ponytail(Sculptor& it, const Colors& colors) {
  it.paint(colors[0]);
  cap(it, {.fringe = 0.42f, .part = 0.12f});
  it.paint(colors[1]).ball({0, 26.6f, -5.9f}, {1.7f, 1.7f, 0.8f}, 16);
  const size_t first = it.size();
  it.paint(colors[0]).limb({{0, 26.6f, -4.4f, 1},
                            {0, 26.1f, -6.3f, 1.6f},
                            {0, 24.4f, -7.5f, 2},
                            {0, 22.2f, -7.8f, 2.05f},
                            {0, 20, -7.4f, 1.75f},
                            {0, 18.2f, -6.7f, 1.1f},
                            {0, 16.6f, -5.8f, 0.3f}},
                           1, 18);
  it.tint(first, [](Vec3 at) { return 0.86f + 0.2f * std::cos(std::atan2(at.x, -at.z - 6.4f) * 5); });
}

}  // namespace

// In the distance hair would come through a face that it lies close behind.
void omitBelowSkin(Sculptor& hair) {
  constexpr float kDeep = 0.97f;
  hair.omit([](Vec3 p) { return glm::length((p - kHead) / kHeadSize) < kDeep; });
}

void addFlatShape(Sculptor& hair) {
  hair.shape("flat", 0, hair.size(), [](Vec3 p) {
    const Vec3 middle = kHead + Vec3(0, 0.9f, -0.3f), room = kHeadSize + Vec3(0.3f);
    const Vec3 way = (p - middle) / room;
    const float out = glm::length(way), under = glm::smoothstep(0.6f, 2.2f, p.y - kHead.y);
    return out <= 1 ? p : glm::mix(p, middle + way / out * room, under);
  });
}

const Looks& hairLooks() {
  static const Looks looks{{"hair.short", shortHair}, {"hair.spiky", spikyHair}, {"hair.curly", curlyHair},
                           {"hair.bowl", bowlHair},   {"hair.bob", bob},         {"hair.long", longHair},
                           {"hair.wavy", wavyHair},   {"hair.buns", buns},       {"hair.ponytail", ponytail}};
  return looks;
}

}  // namespace content
