// Heads with their faces, and the skin of neck, arms and legs.
#include "content/people/Skeleton.h"
#include "content/people/looks.h"
#include "engine/modelling/Clay.h"

using namespace engine;

namespace content {
namespace {

const Color kDark{0.16f, 0.13f, 0.2f, 1}, kLips{0.8f, 0.34f, 0.36f, 1}, kBrows{0.2f, 0.13f, 0.12f, 1};
constexpr float kWrist = 0.68f, kEyeAside = 1.72f;
const Vec3 kShade{0.87f, 0.75f, 0.7f};  // of skin
const Vec3 kMouth = kHead + Vec3(0, -2.4f, 4.45f);

// Flat on the skin, so that nothing of it stands out beyond a face seen from the side. `way` leads from the
// middle of the head to the spot's own; what lies on another spot is lifted more.
void lieOnFace(Sculptor& it, Vec3 way, Vec2 half, float lift = 0.04f) {
  const Vec3 right = normalized(glm::cross(kUp, way)), up = normalized(glm::cross(way, right));
  it.surface(20, 2, [&](float u, float v) {
    const float a = -u * kTurn;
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
    const Vec3 eye = mirrored(Vec3(kEyeAside, -0.35f, 4.74f), side);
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
  it.paint(glm::mix(shade(iris, 0.5f), kBrows, 0.75f));
  onBothSides([&](float side, const std::string&) {
    const Vec3 brow = kHead + mirrored(Vec3(kEyeAside, 1.45f, 4.54f), side);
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
    const Vec3 eye = kHead + mirrored(Vec3(kEyeAside, -0.35f, 5.1f), side);
    std::vector<Vec4> ring;
    for (int i = 0; i <= 12; ++i) {
      const float a = float(i) / 12 * kTurn;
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

// From the wrist along the arm, and out of the palm.
static const Vec3 kFromWrist = normalized(Vec3(0.65f, -0.76f, 0)), kRightWrist{6, 12.15f, 0};
const Vec3 kOutOfPalm{kFromWrist.y, -kFromWrist.x, 0},
    kInPalm = kRightWrist + kFromWrist * 1.7f + kOutOfPalm * 0.45f;
constexpr float kKnuckles = 1.1f, kHole = 0.72f;  // so far from the wrist they bend, around a handle
const Vec3 kInFist = kRightWrist + kFromWrist * kKnuckles + kOutOfPalm * kHole;

// Where something of the right hand is: from the wrist, to the thumb's side, and out of the palm.
static Vec3 inHand(float along, float aside, float out) {
  return kRightWrist + kFromWrist * along + kOutOfPalm * out + kForward * aside;
}

// Fingers at rest are bent a little, and further apart at their tips.
static float bentAt(float along) { return 0.1f * std::max(along - kKnuckles, 0.f) * (along - kKnuckles); }
static float spreadAt(float along) { return 0.62f + 0.25f * std::max(along - kKnuckles, 0.f); }

static const Vec3 kThumbRoot = inHand(0.6f, 0.38f, -0.05f), kThumbJoint = inHand(1.15f, 1.3f, 0.25f),
                  kThumbTip = inHand(1.85f, 1.68f, 0.4f);

// A palm and three fingers that flow into each other, and the thumb.
Fingers addHand(Sculptor& it, float side, float grown) {
  constexpr float kCell = 0.3f;
  Clay hand, thumb;
  const auto add = [&](Clay& to, Vec3 from, Vec3 end, float radiusFrom, float radiusTo) {
    to.limb(mirrored(from, side), mirrored(end, side), radiusFrom + grown, radiusTo + grown);
  };
  hand.soften(0.3f);
  for (const float finger : {-1.f, 0.f, 1.f}) {
    add(hand, inHand(-0.5f, 0, 0), inHand(0, 0, 0), kWrist - 0.12f, kWrist - 0.1f);
    add(hand, inHand(0, 0, 0), inHand(kKnuckles, 0.6f * finger, 0), kWrist - 0.1f, 0.46f);
  }
  hand.soften(0.12f);
  for (const float finger : {-1.f, 0.f, 1.f}) {
    const float length = finger == 0 ? 2.75f : finger > 0 ? 2.6f : 2.4f, middle = (kKnuckles + length) / 2;
    const auto at = [&](float along) { return inHand(along, finger * spreadAt(along), bentAt(along)); };
    add(hand, at(kKnuckles), at(middle), 0.4f, 0.36f);
    add(hand, at(middle), at(length), 0.36f, 0.32f);
  }
  thumb.soften(0.2f);
  add(thumb, kThumbRoot, kThumbJoint, 0.42f, 0.37f);
  add(thumb, kThumbJoint, kThumbTip, 0.37f, 0.32f);
  Fingers places{it.size(), 0, 0};
  places.thumb = it.add(*hand.finish(kCell)).size();
  places.to = it.add(*thumb.finish(kCell)).size();
  return places;
}

// Around the handle: from the palm's side (0) the way of the fingers, or that of the thumb below 0.
static Vec3 aroundHandle(float angle) { return kFromWrist * std::sin(angle) - kOutOfPalm * std::cos(angle); }

static Vec3 fingerInFist(Vec3 at) {
  const float along = glm::dot(at - kRightWrist, kFromWrist), out = glm::dot(at - kRightWrist, kOutOfPalm);
  if (along < kKnuckles) return at;
  return kInFist + (kHole - out + bentAt(along)) * aroundHandle((along - kKnuckles) / kHole) +
         kForward * (at.z * spreadAt(0) / spreadAt(along));
}

static Vec3 thumbInFist(Vec3 at) {
  constexpr float kFrom = -0.7f, kAside = 0.5f;
  static const Vec3 way = normalized(kThumbTip - kThumbRoot),
                    inner = normalized(kOutOfPalm - way * glm::dot(way, kOutOfPalm));
  const Vec3 off = at - kThumbRoot;
  const float angle = kFrom - glm::dot(off, way) / kHole;
  return kInFist + (kHole + 0.05f - glm::dot(off, inner)) * aroundHandle(angle) +
         kForward * (kAside + glm::dot(off, glm::cross(way, inner)));
}

// The fingers go around the handle, and the thumb comes to meet them.
void addGrip(Sculptor& it, Fingers right) {
  it.shape("grip", right.from, right.thumb, fingerInFist);
  it.shape("grip", right.thumb, right.to, thumbInFist);
}

const StickHand kStickHand{{4.5f, 12.7f, 4.5f},
                           normalized(Vec3(0.42f, -0.83f, 0.37f)),
                           {-0.91f, -0.41f, 0.1f},
                           {3.6f, 17.4f, 15.9f}};

const Looks& headLooks() {
  static const Looks looks{
      {"head.boy", boysHead}, {"head.girl", girlsHead}, {"head.glasses", headWithGlasses}};
  return looks;
}

}  // namespace content
