// Heads with their faces, and the skin of neck, arms and legs.
#include "content/people/Skeleton.h"
#include "content/people/looks.h"

using namespace engine;

namespace content {
namespace {

const Color kDark{0.16f, 0.13f, 0.2f, 1}, kLips{0.8f, 0.34f, 0.36f, 1};
constexpr float kWrist = 0.68f;
const Vec3 kShade{0.87f, 0.75f, 0.7f};  // of skin
const Vec3 kMouth = kHead + Vec3(0, -2.4f, 4.45f);

// Flat on the skin, so that nothing of it stands out beyond a face seen from the side. `way` leads from the
// middle of the head to the spot's own; what lies on another spot is lifted more.
void lieOnFace(Sculptor& it, Vec3 way, Vec2 half, float lift = 0.04f) {
  const Vec3 right = normalized(glm::cross(kUp, way)), up = normalized(glm::cross(way, right));
  it.surface(20, 2, [&](float u, float v) {
    const float a = -u * 2 * glm::pi<float>();
    const Vec3 to = way + v * (right * std::cos(a) * half.x + up * std::sin(a) * half.y);
    const Vec3 point = to / glm::length(to / kHeadSize);
    return kHead + point + lift * normalized(point / (kHeadSize * kHeadSize));
  });
}

// Skin that lies in soft shadows: 1 is the deepest.
void addShaded(Sculptor& it, Sculptor& part, const std::function<float(Vec3)>& shadow) {
  Mesh mesh = *part.finish();
  for (size_t i = 0; i < mesh.positions.size(); ++i)
    mesh.colors[i] = Color(glm::mix(Vec3(1), kShade, shadow(mesh.positions[i])), 1);
  it.add(mesh);
}

Fingers skin(Sculptor& it, Color color) {
  Fingers right{};
  it.follow({"head"}).paint(color);
  addShaded(it, Sculptor().ball(kHead, kHeadSize, 36), [](Vec3 at) {  // the fringe throws a soft shadow
    return 0.6f * glm::smoothstep(1.2f, 3.2f, at.y - kHead.y);
  });
  onBothSides([&](float side, const std::string&) {
    const Vec3 ear = kHead + mirrored(Vec3(5.5f, -0.7f, 0.2f), side),
               inner = ear + mirrored(Vec3(0.45f, 0, 0.95f), side);
    addShaded(it, Sculptor().ball(ear, {1.1f, 1.4f, 0.95f}, 16),
              [&](Vec3 at) { return glm::smoothstep(0.85f, 0.3f, glm::distance(at, inner)); });
    it.paint({1, 0.66f, 0.64f, 1});
    lieOnFace(it, mirrored(Vec3(3.1f, -1.9f, 3.75f), side), {1, 0.66f});
    it.paint(color);
  });
  it.ball(kHead + Vec3(0, -1.25f, 4.85f), {0.5f, 0.42f, 0.45f}, 12);  // the nose
  it.follow({"spine3", "neck", "head"});
  const std::vector<Vec4> neck{
      {0, 16.4f, 0, 1.75f}, {0, 17.6f, 0, 1.3f}, {0, 18.8f, 0, 1.25f}, {0, 20, 0, 1.5f}};
  addShaded(it, Sculptor().limb(neck, 0.9f, 16),
            [](Vec3 at) { return glm::smoothstep(16.9f, 18.8f, at.y); });  // below the chin
  onBothSides([&](float side, const std::string& name) {
    it.follow({name + "Arm", name + "ForeArm", name + "Hand"})  // from within the sleeve, with which it bends
        .limb({mirrored(Vec4(3.2f, 15.2f, 0, 0.9f), side), mirrored(Vec4(4.5f, 13.9f, 0, 0.92f), side),
               mirrored(Vec4(6, 12.15f, 0, kWrist), side)},
              1, 18);
    right = addHand(it, side);
    it.follow({"hip", name + "Leg", name + "Knee", name + "foot"})
        .limb({mirrored(Vec4(1.6f, 8.6f, 0, 0.86f), side), mirrored(Vec4(1.72f, 5.4f, 0, 0.82f), side),
               mirrored(Vec4(1.8f, 1.6f, -0.1f, 0.8f), side)},
              1, 12);
  });
  return right;
}

// The places of a face's movable things among its points.
struct Features {
  size_t eyes, brows, mouth, end;
};

Features paintFace(Sculptor& it, Color iris, bool lashes) {
  Features at{};
  it.follow({"head"});
  at.eyes = it.size();
  onBothSides([&](float side, const std::string&) {
    const Vec3 eye = mirrored(Vec3(1.95f, -0.35f, 4.65f), side);
    it.paint(kDark);
    lieOnFace(it, eye, {0.76f, 1.05f});
    it.paint(iris);
    lieOnFace(it, eye + Vec3(0, -0.36f, 0), {0.5f, 0.5f}, 0.08f);
    it.paint({1, 1, 1, 1});
    lieOnFace(it, eye + Vec3(0.2f, 0.36f, 0), {0.23f, 0.28f}, 0.12f);
    if (lashes)
      it.paint(kDark).limb({Vec4(kHead + eye + mirrored(Vec3(0.35f, 0.85f, -0.1f), side), 0.14f),
                            Vec4(kHead + eye + mirrored(Vec3(1.05f, 1.15f, -0.55f), side), 0.08f)},
                           0.6f, 5);
  });
  at.brows = it.size();
  it.paint(shade(iris, 0.5f));
  onBothSides([&](float side, const std::string&) {
    const Vec3 brow = kHead + mirrored(Vec3(1.95f, 1.45f, 4.45f), side);
    it.limb(
        {Vec4(brow - mirrored(Vec3(0.7f, 0.1f, -0.1f), side), 0.15f), Vec4(brow + Vec3(0, 0.12f, 0), 0.18f),
         Vec4(brow + mirrored(Vec3(0.7f, -0.12f, -0.32f), side), 0.12f)},
        0.5f, 5);
  });
  at.mouth = it.size();
  it.paint(kLips).limb(
      {Vec4(kMouth + Vec3(-0.95f, 0.3f, -0.1f), 0.13f), Vec4(kMouth + Vec3(-0.55f, 0.07f, 0), 0.2f),
       Vec4(kMouth + Vec3(0, -0.05f, 0), 0.23f), Vec4(kMouth + Vec3(0.55f, 0.07f, 0), 0.2f),
       Vec4(kMouth + Vec3(0.95f, 0.3f, -0.1f), 0.13f)},
      1, 6);
  at.end = it.size();
  it.omit([](Vec3 p) { return glm::length((p - kHead) / kHeadSize) < 0.97f; });  // the backs of all these
  return at;
}

// What an expression does to eyes, brows and mouth.
struct Expression {
  const char* name;
  float eyes;       // how far open: 1 as at rest
  float brows;      // up
  float browsTilt;  // the inner ends up
  Vec2 mouth;       // how much wider and higher
  float corners;    // of the mouth, up
  float slant = 0;  // one corner further up, and the brow on that side
  float wink = 0;   // how far one eye closes alone
};
// The first three are the client's own: at rest, speaking, blinking.
constexpr Expression kExpressions[] = {
    {"neutral", 1, 0, 0, {1, 1}, 0},
    {"mouth", 1, 0, 0, {0.8f, 3.5f}, 0},
    {"closed", 0.1f, 0, 0, {1, 1}, 0},
    {"smile", 1, 0.2f, 0, {1.35f, 1.5f}, 0.35f},
    {"laugh", 0.12f, 0.4f, 0, {1.4f, 4}, 0.3f},
    {"sad", 0.8f, 0, 0.5f, {0.9f, 1}, -0.6f},
    {"surprised", 1.2f, 0.7f, 0, {0.55f, 4.5f}, -1.7f},
    {"angry", 0.75f, -0.3f, -0.6f, {0.9f, 1}, -0.4f},
    {"kiss", 0.15f, 0.2f, 0, {0.45f, 2.2f}, -0.8f},
    {"wink", 1, 0.2f, 0, {1.35f, 1.5f}, 0.35f, 0.15f, 0.88f},
    {"grin", 0.8f, 0.4f, 0, {1.6f, 2.6f}, 0.3f},
    {"content", 0.12f, 0.35f, 0.1f, {1.15f, 1.1f}, 0.3f},
    {"smirk", 0.6f, 0, -0.15f, {1.2f, 1.1f}, 0.1f, 0.35f},
    {"unsure", 0.9f, 0.2f, 0.2f, {0.9f, 1}, -0.35f, 0.3f},
    {"bored", 0.45f, -0.25f, 0, {1.1f, 0.8f}, -0.3f},
    {"sobbing", 0.12f, 0.1f, 0.7f, {1.1f, 3.2f}, -1.7f},
    {"scared", 1.25f, 0.5f, 0.5f, {1.15f, 1.8f}, -1.1f},
    {"furious", 0.6f, -0.45f, -0.8f, {1.2f, 2.6f}, -1.4f},
    {"sleepy", 0.3f, 0.3f, 0.2f, {0.45f, 2.8f}, -1.1f},
};

void addShapes(Sculptor& it, const Features& at) {
  for (const Expression& each : kExpressions) {
    const auto place = [each](Vec3 p) {
      const Vec3 from = p - kHead;
      if (from.y > 1) {  // a brow
        const float inwards = 1 - (std::abs(from.x) - 1.25f) / 1.4f;
        const float side = from.x > 0 ? each.slant : -each.slant;
        const float up = each.brows + each.browsTilt * inwards + side;
        return p + Vec3(0, up, std::max(-0.35f * up, 0.f));  // the forehead is rounder further down
      }
      if (from.y > -1.6f) {  // an eye
        const float lid = kHead.y - 0.6f;
        const float open = from.x > 0 ? each.eyes - each.wink : each.eyes;
        return Vec3(p.x, lid + (p.y - lid) * open, p.z);
      }
      const Vec3 lips = p - kMouth;
      return kMouth +
             Vec3(lips.x * each.mouth.x,
                  lips.y * each.mouth.y + each.corners * (lips.x * lips.x - 0.3f) + each.slant * lips.x,
                  lips.z);
    };
    if (std::string_view(each.name) == "neutral")
      it.shape(each.name, 0, 0, {});
    else
      it.shape(each.name, at.eyes, at.end, place);
  }
}

void head(Sculptor& it, const Colors& colors, bool lashes) {
  const Fingers right = skin(it, colors[0]);
  addShapes(it, paintFace(it, colors[1], lashes));
  addGrip(it, right);
}

void boysHead(Sculptor& it, const Colors& colors) { head(it, colors, false); }
void girlsHead(Sculptor& it, const Colors& colors) { head(it, colors, true); }

void glasses(Sculptor& it, const Colors& colors) {
  it.follow({"head"}).paint(colors[2]);
  onBothSides([&](float side, const std::string&) {
    const Vec3 eye = kHead + mirrored(Vec3(1.95f, -0.35f, 5.1f), side);
    std::vector<Vec4> ring;
    for (int i = 0; i <= 12; ++i) {
      const float a = float(i) / 12 * 2 * glm::pi<float>();
      ring.emplace_back(eye + Vec3(std::cos(a) * 1.45f, std::sin(a) * 1.45f, 0), 0.16f);
    }
    it.limb(ring, 1, 6);
    it.limb({Vec4(eye + mirrored(Vec3(1.45f, 0.2f, 0), side), 0.14f),  // around the temple, to the ear
             Vec4(kHead + mirrored(Vec3(4.85f, -0.05f, 3.3f), side), 0.14f),
             Vec4(kHead + mirrored(Vec3(5.8f, 0, 0.4f), side), 0.14f)},
            1, 6);
  });
  it.limb({Vec4(kHead + Vec3(-0.5f, -0.25f, 5.1f), 0.14f), Vec4(kHead + Vec3(0.5f, -0.25f, 5.1f), 0.14f)}, 1,
          6);
}

void headWithGlasses(Sculptor& it, const Colors& colors) {
  boysHead(it, colors);
  glasses(it, colors);
}

}  // namespace

// All in one, from within the wrist to three fingertips side by side, a little bent; and the thumb at the
// front.
Fingers addHand(Sculptor& it, float side, float grown) {
  const size_t first = it.size();
  it.surface(24, 10, [&](float u, float v) {
    u = -side * u - std::floor(-side * u);
    v = 1 - (1 - v) * (1 - v);  // more rows at the tips
    const float way = 4 * std::abs(u - 0.5f) - 1, wrist = 1 - glm::smoothstep(0.f, 0.4f, v);
    // From the thumb and back. The wrist is as round as the arm.
    const float across = glm::mix(way, std::sin(way * glm::half_pi<float>()), wrist);
    // `between` two fingers it is 1, and on each of them 0.
    const float finger = std::round(across * 1.5f) / 1.5f, fingers = glm::smoothstep(0.3f, 0.65f, v);
    const float between = 9 * (across - finger) * (across - finger) * fingers;
    const float wide = glm::mix(kWrist, 1.1f, glm::smoothstep(0.f, 0.45f, v)) + grown;
    const float length = 2.95f - 0.45f * between - 0.3f * std::pow(std::abs(across), 4.f) * fingers + grown;
    const float tip = std::max(v - 0.7f, 0.f) / 0.3f, edge = std::pow(std::abs(across), 2 + 4 * fingers);
    const float palm = glm::mix(kWrist, 1.f, glm::smoothstep(0.f, 0.25f, v)) - 0.5f * v;
    const float thick = (palm + grown) * (1 - 0.35f * between) * std::sqrt((1 - tip * tip) * (1 - edge));
    const Vec2 down = length * v * glm::mix(Vec2(0.66f, -0.75f), Vec2(0.36f, -0.93f), v),
               out = (u < 0.5f ? thick : -thick) * glm::mix(Vec2(0.85f, 0.5f), Vec2(0.75f, 0.66f), wrist);
    return mirrored(Vec3(Vec2(6, 12.15f) + down + out, across * wide), side);
  });
  const Fingers fingers{first, it.size()};
  it.limb({mirrored(Vec4(6.4f, 11.65f, 0.5f, 0.44f + grown), side),
           mirrored(Vec4(6.85f, 11.15f, 1.2f, 0.4f + grown), side),
           mirrored(Vec4(7.1f, 10.6f, 1.5f, 0.32f + grown), side)},
          1, 8);
  return fingers;
}

// From the wrist along the arm, and out of the palm.
static const Vec3 kFromWrist = normalized(Vec3(0.65f, -0.76f, 0)), kOutOfPalm{kFromWrist.y, -kFromWrist.x, 0},
                  kRightWrist{6, 12.15f, 0};
constexpr float kKnuckles = 1, kHole = 0.82f;  // so far from the wrist they bend, around a handle
const Vec3 kInFist = kRightWrist + kFromWrist * kKnuckles + kOutOfPalm * kHole;

void addGrip(Sculptor& it, Fingers right) {
  it.shape("grip", right.from, right.to, [](Vec3 at) {
    constexpr float kBent = 0.128f;  // so much the fingers are at rest
    const float along = glm::dot(at - kRightWrist, kFromWrist);
    if (along < kKnuckles) return at;
    const float a = (along - kKnuckles) / kHole;
    const float out = kHole - glm::dot(at - kRightWrist, kOutOfPalm) + kBent * (along * along - kKnuckles);
    return kInFist + out * (kFromWrist * std::sin(a) - kOutOfPalm * std::cos(a)) + kForward * at.z;
  });
}

Quat alongStick() { return fromTo(normalized(kFromWrist + 1.7f * kForward), kFromWrist); }

const Looks& headLooks() {
  static const Looks looks{
      {"head.boy", boysHead}, {"head.girl", girlsHead}, {"head.glasses", headWithGlasses}};
  return looks;
}

}  // namespace content
