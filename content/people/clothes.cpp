// Shirts, trousers, skirts and whole outfits. They lie a little off the body, so that it never shows through.
#include <optional>

#include "content/people/Skeleton.h"
#include "content/people/looks.h"

using namespace engine;

namespace content {
namespace {

// --- Pieces that several share

constexpr float kNeck = 18.1f;  // to here the shoulders would rise
constexpr float kCollar = 17.15f;
constexpr float kDeep = 0.82f;  // a chest from front to back, as a part of its width

// From this height down it has another colour.
struct Band {
  float from;
  Color color;
};

struct Top {
  float hem = 9.5f, width = 3.25f;  // wider than the trousers of who walks
  float sleeve = 0.4f;              // 0: none, 0.5: to the elbow, 1: to the wrist
  float loose = 0;
  std::vector<Band> bands{};
  float open = 0;                 // at the front, as a part of the way around
  Color below{1};                 // seen there
  std::optional<Color> collar{};  // none: a shade of the cloth
};

Vec4 alongArm(float part, float radius, float side) {
  const Vec3 shoulder{2.4f, 16, 0}, elbow{4.5f, 13.9f, 0}, wrist{6.3f, 11.9f, 0};
  const Vec3 at = part < 0.5f ? glm::mix(shoulder, elbow, part * 2) : glm::mix(elbow, wrist, part * 2 - 1);
  return mirrored(Vec4(at, radius), side);
}

void sleeves(Sculptor& it, float length, float radius, float cuff) {
  onBothSides([&](float side, const std::string& name) {
    it.follow({"spine3", name + "Arm", name + "ForeArm", name + "Hand"});
    std::vector<Vec4> way{mirrored(Vec4(1, 16.2f, 0, radius * 0.75f), side)};  // out of the shirt
    for (float part = 0; part < length; part += 0.25f) way.push_back(alongArm(part, radius, side));
    way.push_back(alongArm(length, cuff, side));
    it.sleeve(way, 1, 14);
  });
}

// Cloth at the front lies on the lap of who sits, and hangs down before the knees. There the thigh has turned
// by a right angle and the knee has only moved: a point is shared out between hip, thigh and knee so that it
// gets there. In the middle, which is neither knee's, the thighs alone bring it as high. What hangs beside
// and behind comes along with them as far as the knees, or it would hang through the seat.
Sculptor::Shares onTheLap(Vec3 at) {
  constexpr float kWaist = 11.6f, kBelly = 2.2f, kLeg = 10, kThigh = 4.6f, kLap = 11.8f, kKnees = 5.8f;
  const float along = kBelly + std::max(kWaist - at.y, 0.f), over = std::max(along - kKnees, 0.f);
  const Vec2 here(at.y, at.z), way = glm::smoothstep(kWaist, kWaist - 1, at.y) *
                                     (Vec2(kLap - over, std::min(along, kKnees) + 0.2f * over) - here);
  const Vec2 withThigh = Vec2(kLeg + at.z, kLeg - at.y) - here, withKnee(kThigh);
  const float area = 2 * kThigh * std::max(at.z, 1.5f);  // beside the legs all these ways are one
  const float isBeside = glm::smoothstep(0.f, 1.5f, std::abs(at.x));
  const float knee = isBeside * std::clamp((withThigh.x * way.y - withThigh.y * way.x) / area, 0.f, 0.9f);
  const float between = way.x / std::max(withThigh.x, 1.f),
              beside = (way.x * withKnee.y - way.y * withKnee.x) / area;
  const float thigh = std::clamp(glm::mix(between, beside, isBeside), 0.f, 0.9f - knee);

  const float isFront = glm::smoothstep(0.5f, 3.5f, at.z), hangs = glm::smoothstep(7.f, 4.f, at.y);
  const float behind = 0.8f * glm::smoothstep(kLeg, kLeg / 2, at.y);
  const float thighs = glm::mix(behind * (1 - hangs), thigh, isFront);
  const float right = glm::smoothstep(-2.f, 2.f, at.x);
  const float knees = glm::mix(behind * hangs, knee, isFront);
  return {{"Left_Leg", thighs * (1 - right)},
          {"Right_Leg", thighs * right},
          {"Left_Knee", knees * (1 - right)},
          {"Right_Knee", knees * right}};
}

// So that a short hem doesn't hang down between the legs of who sits.
Sculptor::Shares withThighs(Vec3 at) {
  const float part = 0.5f * glm::smoothstep(-1.f, 1.5f, at.z) * glm::smoothstep(11.8f, 10.4f, at.y);
  const float right = glm::smoothstep(-2.f, 2.f, at.x);
  return {{"Left_Leg", part * (1 - right)}, {"Right_Leg", part * right}};
}

// A ribbed ring around the neck. What one sees within, where nobody wears it, lies in the shade.
void collar(Sculptor& it, Color color, float radius) {
  it.follow({"spine3", "neck"}).paint(shade(color, 0.45f)).surface(16, 1, [=](float u, float v) {
    const float a = u * 2 * glm::pi<float>(), ring = radius * (1 - v);
    return Vec3(std::cos(a) * ring, kCollar - 0.9f * v, std::sin(a) * ring * kDeep);
  });
  it.paint(color).surface(20, 6, [=](float u, float v) {
    const float a = u * 2 * glm::pi<float>(), b = v * 2 * glm::pi<float>();
    const float ring = radius + 0.2f * std::sin(b);
    return Vec3(std::cos(a) * ring, kCollar + 0.24f * std::cos(b), std::sin(a) * ring * kDeep);
  });
}

// How far the cloth is from the middle of the body, to the sides and then to the front.
Vec2 clothAt(const Top& cut, float y) {
  constexpr float kChest = 14.6f, kWaist = 12.4f;
  const float shoulders = std::pow(std::max((y - kChest) / (kNeck - kChest), 0.f), 1.7f);
  const float below = glm::smoothstep(kWaist, cut.hem, y), edge = glm::smoothstep(cut.hem + 0.5f, cut.hem, y);
  const float radius =
      (glm::mix(2.6f, cut.width, below) + cut.loose - 0.12f * edge) * std::sqrt(1 - shoulders);
  return radius * Vec2(1, kDeep + 0.08f * below);
}

// From the shoulders to a straight hem. Stripes are part of the cloth, so that none is lost in the distance.
void top(Sculptor& it, Color color, const Top& cut) {
  std::vector<Band> bands{{kCollar, color}};
  bands.insert(bands.end(), cut.bands.begin(), cut.bands.end());
  const size_t first = it.size();
  it.follow({"hip", "spine1", "spine2", "spine3"});
  for (size_t i = 0; i < bands.size(); ++i) {
    const float from = bands[i].from, to = i + 1 < bands.size() ? bands[i + 1].from : cut.hem;
    if (to >= from) continue;
    const auto cloth = [&](Color color, float begin, float end) {
      it.paint(color).surface(
          std::max(int(18 * (end - begin)), 2), std::max(int((from - to) * 1.2f), 1), [&](float u, float v) {
            const float a = glm::mix(begin, end, u) * 2 * glm::pi<float>(), y = glm::mix(from, to, v);
            const Vec2 away = clothAt(cut, y);
            return Vec3(std::cos(a) * away.x, y, std::sin(a) * away.y);
          });
    };
    constexpr float kFront = 0.25f;
    cloth(bands[i].color, kFront + cut.open / 2, kFront + 1 - cut.open / 2);
    if (cut.open > 0) cloth(cut.below, kFront - cut.open / 2, kFront + cut.open / 2);
  }
  it.share(first, withThighs);
  collar(it, cut.collar.value_or(shade(color, 0.9f)), clothAt(cut, kCollar).x);
  it.paint(color);
  if (cut.sleeve > 0) sleeves(it, cut.sleeve, 1.3f + cut.loose * 0.5f, 1.3f + cut.loose * 0.5f);
}

void belt(Sculptor& it, float height, float radius) {
  const size_t first = it.size();
  it.follow({"hip", "spine1"}).surface(20, 6, [=](float u, float v) {
    const float a = u * 2 * glm::pi<float>(), b = v * 2 * glm::pi<float>();
    const float ring = radius + 0.22f * std::sin(b);
    return Vec3(std::cos(a) * ring, height + 0.4f * std::cos(b), std::sin(a) * ring * 0.8f);
  });
  it.share(first, withThighs);  // as the shirt over it
}

void legs(Sculptor& it, float end, float width, float cuff) {
  constexpr float kHip = 9.8f, kKnee = 5.8f;
  const float middle = end < kKnee ? kKnee : (kHip + end) / 2;
  const size_t first = it.size();
  it.follow({"hip", "spine1"}).sleeve({{0, kHip + 0.6f, 0, 2.4f}, {0, 11.3f, 0, 2.25f}}, 0.7f, 14);
  it.share(first, withThighs);
  onBothSides([&](float side, const std::string& name) {
    it.follow({"hip", name + "Leg", name + "Knee"})
        .sleeve({mirrored(Vec4(1.45f, kHip, 0, width + 0.1f), side),
                 mirrored(Vec4(1.65f, middle, 0, width), side), mirrored(Vec4(1.8f, end, -0.1f, cuff), side)},
                1, 10);
  });
}

// It hangs from the waist, with room for the knees of who runs. Its lining ends where nobody sees it.
void skirt(Sculptor& it, float length, float width, float folds) {
  const size_t first = it.size();
  it.follow({"hip"}).surface(60, 10, [=](float u, float v) {
    const float a = u * 2 * glm::pi<float>(), hips = glm::smoothstep(0.f, 1.8f, v * length) * (1 - v);
    const float out = glm::mix(2.3f, width, std::pow(v, 1.3f)) + 0.5f * hips;
    const float round = out * (1 + folds * v * std::sin(a * 10));
    return Vec3(std::cos(a) * round, 11.6f - v * length,
                std::sin(a) * round * (glm::mix(0.7f, 1.08f, v) + 0.15f * hips));
  });
  it.share(first, onTheLap);
}

// So wide that no knee comes through when it bends.
void leggings(Sculptor& it, Color color, float end) {
  it.paint(color);
  legs(it, end, 1.32f, 1.12f);
}

void lining(Sculptor& it, Color skirt, float end) { leggings(it, shade(skirt, 0.92f), end); }

void star(Sculptor& it, Vec3 middle, float size) {
  constexpr int kCorners = 10;
  const auto corner = [=](int i) {
    const float a = float(i) * 2 * glm::pi<float>() / kCorners, out = size * (i % 2 ? 0.45f : 1);
    return out * Vec2(std::sin(a), std::cos(a));
  };
  it.surface(kCorners, 4, [=](float u, float v) {
    const float place = (u + 1) * kCorners, b = v * glm::pi<float>();
    const Vec2 edge = glm::mix(corner(int(place)), corner(int(place) + 1), glm::fract(place));
    return middle + Vec3(edge * std::sin(b), 0.3f * size * std::cos(b));
  });
}

// --- Shirts

void tee(Sculptor& it, const Colors& colors) {
  top(it, colors[0], {});
  it.paint(colors[1]).follow({"spine2", "spine3"});
  star(it, {0, 14.2f, 2.1f}, 1.4f);
}

void striped(Sculptor& it, const Colors& colors) {
  const Color white = colors[0], blue = colors[1];
  top(it, white,
      {.sleeve = 0.95f,
       .bands = {
           {15.2f, blue}, {14.5f, white}, {13.5f, blue}, {12.8f, white}, {11.8f, blue}, {11.1f, white}}});
}

// Sewn onto the belly, with slanted openings for the hands.
void pocket(Sculptor& it, const Top& cut) {
  it.surface(16, 8, [&](float u, float v) {
    const float half = glm::mix(0.36f, 0.7f, std::min(v * 1.6f, 1.f)), y = glm::mix(12.9f, 10.9f, v);
    const float a = glm::half_pi<float>() + (2 * u - 1) * half;
    const float thick = std::min(3 * std::min({u, 1 - u, v, 1 - v}), 0.3f) - 0.06f;
    const Vec2 away = clothAt(cut, y) + thick;
    return Vec3(std::cos(a) * away.x, y, std::sin(a) * away.y);
  });
}

void hoodie(Sculptor& it, const Colors& colors) {
  const Color ribs = shade(colors[0], 0.85f);
  const Top cut{.hem = 9.6f, .sleeve = 0.95f, .loose = 0.3f, .bands = {{10.5f, ribs}}};
  top(it, colors[0], cut);
  it.follow({"spine3", "neck"})
      .limb({{-1.9f, 17, -1.3f, 1}, {0, 17.3f, -2.2f, 1.3f}, {1.9f, 17, -1.3f, 1}}, 0.9f, 10);
  it.paint(ribs).follow({"spine1", "spine2"});
  pocket(it, cut);
  it.paint(colors[1]).follow({"spine3"});
  onBothSides([&](float side, const std::string&) {
    it.limb({mirrored(Vec4(0.6f, 16.6f, 1.9f, 0.16f), side), mirrored(Vec4(0.7f, 14.4f, 2.45f, 0.16f), side)},
            1, 6);
  });
}

void jacket(Sculptor& it, const Colors& colors) {
  top(it, colors[0],
      {.sleeve = 0.95f, .loose = 0.15f, .bands = {{10.4f, colors[2]}}, .open = 0.12f, .below = colors[1]});
}

void blouse(Sculptor& it, const Colors& colors) {
  top(it, colors[0], {.hem = 10.4f});
  onBothSides([&](float side, const std::string& name) {
    it.follow({name + "Arm"}).ball(mirrored(Vec3(3, 15.5f, 0), side), {1.75f, 1.6f, 1.6f}, 12);
  });
  it.paint(colors[1]).follow({"spine3", "neck"});
  onBothSides([&](float side, const std::string&) {
    it.ball(mirrored(Vec3(0.95f, 16.5f, 1.6f), side), {0.95f, 0.6f, 0.4f}, 8);
  });
  it.ball({0, 16.5f, 1.8f}, Vec3(0.4f), 8);
}

void cropTop(Sculptor& it, const Colors& colors) {
  top(it, colors[0], {.hem = 10.4f, .width = 2.7f, .bands = {{11.3f, colors[1]}}, .collar = colors[1]});
  it.paint(colors[1]);
  onBothSides([&](float side, const std::string& name) {
    it.follow({"spine3", name + "Arm", name + "ForeArm", name + "Hand"})
        .sleeve({alongArm(0.34f, 1.42f, side), alongArm(0.42f, 1.42f, side)}, 1, 14);
  });
  it.follow({"spine2", "spine3"});
  onBothSides([&](float side, const std::string&) {  // a heart
    it.limb({mirrored(Vec4(0.42f, 14.8f, 2.05f, 0.48f), side), Vec4(0, 13.9f, 2.15f, 0.2f)}, 0.6f, 8);
  });
}

void cardigan(Sculptor& it, const Colors& colors) {
  top(it, colors[0], {.hem = 9.8f, .sleeve = 0.95f, .loose = 0.2f, .open = 0.22f, .below = colors[1]});
}

// --- Trousers and skirts

void jeans(Sculptor& it, const Colors& colors) {
  it.paint(colors[0]);
  legs(it, 1.8f, 1.42f, 1.3f);
  it.paint(colors[1]);
  belt(it, 10.9f, 2.3f);
}

void shorts(Sculptor& it, const Colors& colors) {
  it.paint(colors[0]);
  legs(it, 4.3f, 1.55f, 1.65f);
  it.paint(colors[1]);
  belt(it, 10.9f, 2.35f);
}

void joggers(Sculptor& it, const Colors& colors) {
  it.paint(colors[0]);
  legs(it, 1.9f, 1.6f, 1.15f);
  it.paint(colors[1]);
  onBothSides([&](float side, const std::string& name) {
    it.follow({"hip", name + "Leg", name + "Knee"})
        .limb({mirrored(Vec4(2.85f, 9.6f, 0, 0.35f), side), mirrored(Vec4(3.05f, 5.8f, 0, 0.32f), side),
               mirrored(Vec4(2.7f, 2.8f, -0.1f, 0.3f), side)},
              1.4f, 6);
  });
}

void pleated(Sculptor& it, const Colors& colors) {
  lining(it, colors[0], 8);
  it.paint(colors[0]);
  skirt(it, 5, 4.7f, 0.045f);
  it.paint(colors[1]);
  belt(it, 11.2f, 2.45f);
}

void tutu(Sculptor& it, const Colors& colors) {
  leggings(it, colors[2], 1.8f);
  it.paint(colors[0]);
  skirt(it, 3.6f, 5.6f, 0.05f);
  it.paint(colors[1]);
  skirt(it, 2.6f, 5, 0.06f);
}

void slimTrousers(Sculptor& it, const Colors& colors) {
  leggings(it, colors[0], 1.8f);
  it.paint(colors[1]);
  belt(it, 10.9f, 2.25f);
}

// --- Outfits

void dress(Sculptor& it, const Colors& colors) {
  lining(it, colors[0], 6.6f);
  top(it, colors[0], {.hem = 11.2f, .width = 2.5f});
  skirt(it, 6.4f, 5.1f, 0.025f);
  it.paint(colors[1]);
  belt(it, 11.7f, 2.55f);
  it.follow({"spine1"}).ball({0, 11.8f, 2.4f}, {0.5f, 0.5f, 0.4f}, 8);
  onBothSides([&](float side, const std::string&) {
    it.ball(mirrored(Vec3(1.05f, 12, 2.2f), side), {0.85f, 0.6f, 0.35f}, 8);
  });
}

void gown(Sculptor& it, const Colors& colors) {
  lining(it, colors[0], 1.8f);
  top(it, colors[0], {.hem = 11.2f, .width = 2.5f});
  it.paint(shade(colors[0], 0.92f));
  skirt(it, 9.8f, 5.8f, 0.035f);
  it.paint(colors[1]);
  belt(it, 11.7f, 2.55f);
}

void overalls(Sculptor& it, const Colors& colors) {
  top(it, colors[1], {.hem = 11.6f, .width = 2.6f, .sleeve = 0.5f});
  it.paint(colors[0]);
  legs(it, 1.8f, 1.5f, 1.45f);
  it.follow({"hip", "spine1", "spine2"}).limb({{0, 10.4f, 0, 2.95f}, {0, 12.2f, 0, 2.8f}}, 0.8f, 16);
  it.follow({"spine2", "spine3"}).block({0, 13.7f, 1.85f}, {1.7f, 1.5f, 0.4f}, 3, 12);
  onBothSides([&](float side, const std::string&) {
    it.limb({mirrored(Vec4(1.35f, 14.9f, 2, 0.3f), side), mirrored(Vec4(1.5f, 16.7f, 0.9f, 0.3f), side),
             mirrored(Vec4(1.4f, 16.2f, -1.2f, 0.3f), side), mirrored(Vec4(1, 12.6f, -2.2f, 0.3f), side)},
            1, 6);
    it.paint(colors[2]).ball(mirrored(Vec3(1.35f, 14.8f, 2.35f), side), Vec3(0.32f), 8).paint(colors[0]);
  });
}

void tracksuit(Sculptor& it, const Colors& colors) {
  joggers(it, colors);
  jacket(it, colors);
}

void bear(Sculptor& it, const Colors& colors) {
  it.paint(colors[0]).follow({"hip", "spine1", "spine2", "spine3"});  // all in one, without a hem
  it.limb({{0, 10, 0, 3.55f}, {0, 12.4f, 0, 2.9f}, {0, 14.6f, 0, 3}, {0, 16.5f, 0, 2.05f}}, 0.78f, 18);
  sleeves(it, 1, 1.45f, 1.4f);
  legs(it, 1.5f, 1.75f, 1.7f);
  it.paint(colors[1]).follow({"spine1", "spine2"}).ball({0, 12.3f, 1.35f}, {2.1f, 2.5f, 1.35f}, 14);
  it.paint(colors[0]).follow({"hip"}).ball({0, 10.2f, -3.2f}, Vec3(1), 10);
}

// --- Small things that bend with the body

void gloves(Sculptor& it, const Colors& colors) {
  onBothSides([&](float side, const std::string& name) {
    it.follow({name + "ForeArm", name + "Hand"}).paint(colors[0]);
    addHand(it, side, 0.16f);
    it.paint(colors[1]).ball(mirrored(Vec3(6, 12.1f, 0.05f), side), {1.15f, 0.9f, 1.15f}, 10);
  });
}

void necklace(Sculptor& it, const Colors& colors) {
  it.follow({"spine3"}).paint(colors[0]);
  for (int i = 0; i <= 12; ++i) {
    const float a = glm::pi<float>() * float(i) / 12;
    it.ball({std::cos(a) * 1.9f, 16.9f - std::sin(a) * 1.5f, 0.5f + std::sin(a) * 1.85f}, Vec3(0.3f), 6);
  }
  it.paint(colors[1]).ball({0, 14.9f, 2.5f}, {0.55f, 0.65f, 0.35f}, 10);
}

void ring(Sculptor& it, const Colors& colors) {
  it.follow({"Left_Hand"}).at({-6.85f, 10.55f, 0}, {0, 0, -28});  // around the middle finger
  it.paint(colors[0]).ball({}, {0.82f, 0.2f, 0.52f}, 14);
  it.paint(colors[1]).ball({-0.78f, 0, 0}, Vec3(0.27f), 8).at();
}

void wand(Sculptor& it, const Colors& colors) {
  it.follow({"Right_Hand"})
      .paint(colors[0])
      .limb({{6.9f, 11, 0.5f, 0.28f}, {7.6f, 12.6f, 6.5f, 0.22f}}, 1, 8);
  it.paint(colors[1]).ball({7.65f, 12.8f, 7.1f}, {1.2f, 1.2f, 0.5f}, 10);
  star(it, {7.65f, 12.8f, 7.1f}, 1.75f);
}

// Upright while one eats it, with the forearm raised.
void iceCream(Sculptor& it, const Colors& colors) {
  it.follow({"Right_Hand"});
  it.paint(colors[0]).limb({{7, 12.2f, 0.6f, 0.35f}, {7.3f, 8.8f, 0.7f, 1.5f}}, 1, 10);
  it.paint(colors[1]).ball({7.35f, 8, 0.75f}, Vec3(1.9f), 12);
  it.paint(colors[2]).ball({7.5f, 6.2f, 0.8f}, Vec3(1.5f), 12);
}

// Its tea ends below the rim, from which a straw looks out.
void glass(Sculptor& it, const Colors& colors) {
  it.follow({"Right_Hand"}).at({7.15f, 12.4f, 0.65f}, {180, 0, 0});
  it.paint(colors[0]).lathe({{0, 4.4f}, {1.6f, 4.4f}, {1.6f, 4.4f}, {1.3f, 0}, {1.3f, 0}, {0, 0}});
  it.paint(colors[1]).lathe(
      {{1.5f, 4.2f}, {1.6f, 5.6f}, {1.6f, 5.6f}, {1.85f, 5.6f}, {1.85f, 5.6f}, {1.7f, 4.2f}});
  it.paint(colors[2]).limb({{0, 3, 0, 0.3f}, {-1.1f, 8.2f, 0, 0.3f}}, 1, 8);
  it.at();
}

void plate(Sculptor& it, const Colors& colors) {
  it.follow({"Right_Hand"});
  it.paint(colors[0]).limb({{7.1f, 10.6f, 0.6f, 1.2f}, {7.2f, 9.8f, 0.7f, 3.4f}}, 1, 16);
  it.paint(colors[1]).ball({7.25f, 9, 0.7f}, {2.3f, 1.3f, 2.3f}, 12);
  it.paint(colors[2]).ball({7.3f, 7.6f, 0.7f}, Vec3(0.8f), 10);
}

// Upright where the forearm is level: a cake and a cup.
void tray(Sculptor& it, const Colors& colors) {
  it.follow({"Right_Hand"}).at({6.6f, 9.6f, 1.6f}, {90, 0, 0});
  it.paint(colors[0]).lathe({{0, 0.5f}, {4.9f, 0.6f}, {5.2f, 1}, {4.8f, 0}, {0, 0}}, 18);
  it.paint(colors[1]).at({7.8f, 9.6f, 2.2f}, {90, 0, 0}).lathe({{0, 2.6f}, {1.9f, 2.5f}, {2.1f, 0}}, 12);
  it.paint(colors[2]).ball({0, 3.2f, 0}, Vec3(0.9f), 8);
  it.paint(colors[0]).at({4.4f, 9.4f, 2.2f}, {90, 0, 0}).lathe({{0, 1.8f}, {1.4f, 2}, {0.9f, 0}}, 10);
  it.at();
}

// A phone on a stick, which goes on where the arm ends. Its lens is beyond, above the stick.
void selfieStick(Sculptor& it, const Colors& colors) {
  const Vec3 hand = placeOf("Right_Hand"), along = normalized(hand - placeOf("Right_ForeArm"));
  const Vec3 end = hand + along * 13.6f, below{0, 0, -1.5f};
  const Vec3 palm{6.05f, 10.75f, 0.65f};  // between thumb and fingers
  it.follow({"Right_Hand"});
  it.paint(colors[0]).limb({Vec4(palm - along * 1.6f, 0.36f), Vec4(palm + along * 2.f, 0.36f)}, 1, 8);
  it.limb({Vec4(palm, 0.2f), Vec4(end + below, 0.2f)}, 1, 8);
  it.paint(colors[1]).at(end, {0, 0, 41}).box(Vec3(0), {2.4f, 0.25f, 1.3f}, 0.2f);
  for (const float side : {-0.3f, 0.3f}) it.paint(colors[2]).ball({1.5f, side, 0.6f}, {0.5f, 0.1f, 0.5f}, 7);
  it.at();
}

// A bunch that is held out to somebody: upright where the forearm is level.
void flowers(Sculptor& it, const Colors& colors) {
  it.follow({"Right_Hand"});
  it.paint(colors[0]).limb({{7, 11, 0.6f, 0.5f}, {7.2f, 9.8f, 5.4f, 2.2f}}, 1, 10);
  for (int i = 0; i < 9; ++i) {
    const float a = float(i) * 2.4f, out = 0.85f * std::sqrt(float(i));
    it.paint(colors[size_t(1 + i % 2)])
        .ball({7.2f + std::sin(a) * out, 9.5f + std::cos(a) * out, 6.9f - out * 0.2f}, Vec3(1.05f), 8);
  }
}

}  // namespace

const Looks& clothesLooks() {
  static const Looks looks{{"top.tee", tee},
                           {"top.striped", striped},
                           {"top.hoodie", hoodie},
                           {"top.jacket", jacket},
                           {"top.blouse", blouse},
                           {"top.crop", cropTop},
                           {"top.cardigan", cardigan},
                           {"legs.jeans", jeans},
                           {"legs.shorts", shorts},
                           {"legs.joggers", joggers},
                           {"legs.pleated", pleated},
                           {"legs.tutu", tutu},
                           {"legs.slim", slimTrousers},
                           {"outfit.dress", dress},
                           {"outfit.gown", gown},
                           {"outfit.overalls", overalls},
                           {"outfit.tracksuit", tracksuit},
                           {"outfit.bear", bear},
                           {"hands.gloves", gloves},
                           {"neck.beads", necklace},
                           {"hand.ring", ring},
                           {"hand.flowers", flowers},
                           {"hand.icecream", iceCream},
                           {"hand.glass", glass},
                           {"hand.plate", plate},
                           {"hand.tray", tray},
                           {"hand.selfieStick", selfieStick},
                           {"hand.wand", wand}};
  return looks;
}

}  // namespace content
