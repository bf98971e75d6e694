/*
 * Builds clothes as surfaces on a Sculptor, most of them functions from u and v in 0..1 to a
 * point, with u going around the body and v down it. clothAt and skirtAt hold the shapes of shirt
 * and skirt, so trimmings that ask them keep lying on the cloth when a cut changes. Bones from
 * follow and the colour from paint hold for the surfaces after them, so those calls come first.
 * Where cloth must bend for sitting, size is noted before building, and share works from there on
 * afterwards.
 */
#include "content/people/tailor.h"

#include <array>

#include "content/people/Skeleton.h"

using namespace engine;

namespace content {
namespace {

constexpr float kNeck = 18.1f;  // to here the shoulders would rise
constexpr float kCollar = 17.15f;
constexpr float kDeep = 0.82f;  // a chest from front to back, as a part of its width
constexpr float kWaist = 11.6f;
constexpr int kAroundArm = 18, kAroundLeg = 16, kAroundBody = 28;  // corners

// Shoulder at 0, elbow at 0.5, wrist at 1: a part of 0.25 gives (3.45, 14.95, 0). Beyond 1 it runs
// on along the forearm, as sleeveEnds needs for a full sleeve.
Vec4 alongArm(float part, float radius, float side) {
  const Vec3 shoulder{2.4f, 16, 0}, elbow{4.5f, 13.9f, 0}, wrist{6.3f, 11.9f, 0};
  const Vec3 at = part < 0.5f ? glm::mix(shoulder, elbow, part * 2) : glm::mix(elbow, wrist, part * 2 - 1);
  return mirrored(Vec4(at, radius), side);
}

// Around a sleeve or a leg, from one point (x, y, z, radius) to another, and turned in at both ends.
void ring(Sculptor& it, Vec4 from, Vec4 to, int around) {
  // Front is forward without its share along the way, so the ring stands square to the limb. The
  // way must not run straight forwards, or nothing is left to normalize.
  const Vec3 way = normalized(Vec3(to - from)), front = normalized(kForward - way * way.z),
             side = glm::cross(front, way);
  it.surface(around, 5, [=](float u, float v) {
    // Pairs of place along the way and part of the radius. The last is there twice, so that v = 1,
    // with index 5, still has a next one. At v = 0.5 place is 2.5, which gives the middle of the
    // way and 1.09 radii.
    constexpr std::array<Vec2, 7> kShape{
        {{0, 0.85f}, {0.1f, 1.07f}, {0.35f, 1.09f}, {0.65f, 1.09f}, {0.9f, 1.07f}, {1, 0.66f}, {1, 0.66f}}};
    const float place = std::clamp(v, 0.f, 1.f) * 5, a = u * kTurn;
    const Vec2 at = glm::mix(kShape[size_t(place)], kShape[size_t(place) + 1], glm::fract(place));
    const Vec4 middle = glm::mix(from, to, at.x);
    return Vec3(middle) + middle.w * at.y * (side * std::cos(a) + front * std::sin(a));
  });
}

// A skirt swings with the legs, each side of it with its own. The thighs of who sits have turned by a right
// angle, and the knees have only moved forwards and up. So at the front it comes to lie on the lap, and hangs
// down again from the knees; behind it stays above the seat.
Sculptor::Shares withLegs(Vec3 at) {
  constexpr float kLeg = 10, kThigh = 4.4f, kLap = 11.4f, kMost = 0.7f, kHanging = 0.2f, kFollows = 0.32f;
  const float side = std::abs(at.x), front = glm::smoothstep(-2.f, 2.5f, at.z);
  // With its edges swapped smoothstep falls with height: the knee's share grows from 9.5 down to
  // 6.5, holds to 5 and is gone at 1.
  const float knee = kFollows * glm::smoothstep(9.5f, 6.5f, at.y) * glm::smoothstep(1.f, 5.f, at.y);
  const float lap = kLap - kThigh * knee - 1.6f * glm::smoothstep(2.8f, 4.2f, side);  // it falls beside it
  // A thigh turned by a right angle about height 10 brings a point to height 10 + z, so a share s
  // lifts it by s * (10 + z - y); the knee adds 4.4 times its own share. This is solved for the
  // height of the lap: at x = 2, y = 8, z = 3 the knee has 0.16, lap is 10.7 and the share 2.7 / 5
  // = 0.54. Near the waist the divisor would reach 0, hence the 1.
  const float onLap = std::clamp((lap - at.y) / std::max(kLeg + at.z - at.y, 1.f), 0.f, kMost);
  const float atFront = glm::mix(onLap, std::min(onLap, kHanging), glm::smoothstep(5.5f, 1.5f, at.y));
  const float atBack = glm::mix(0.15f, 0.5f, glm::smoothstep(6.f, 2.f, at.y));
  const float thighs = glm::smoothstep(kWaist, kWaist - 1.2f, at.y) * glm::mix(atBack, atFront, front);
  // In the middle both legs pull alike, and the knee's share is 0 where its name changes sides, so
  // the cloth doesn't tear there.
  const float right = glm::smoothstep(-2.6f, 2.6f, at.x);
  return {{"Left_Leg", thighs * (1 - right)},
          {"Right_Leg", thighs * right},
          {at.x < 0 ? "Left_Knee" : "Right_Knee", knee * glm::smoothstep(0.f, 1.6f, side)}};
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
    const float a = u * kTurn, within = radius * (1 - v);
    return Vec3(std::cos(a) * within, kCollar - 0.9f * v, std::sin(a) * within * kDeep);
  });
  it.paint(color).surface(kAroundBody, 5, [=](float u, float v) {
    const float a = u * kTurn, b = v * kTurn, out = radius + 0.2f * std::sin(b);
    return Vec3(std::cos(a) * out, kCollar + 0.24f * std::cos(b), std::sin(a) * out * kDeep);
  });
}

// How far the cloth is from the middle of the body, to the sides and then to the front.
Vec2 clothAt(const Top& cut, float y) {
  constexpr float kChest = 14.6f, kBelow = 12.4f;
  // It is 0 up to the chest and 1 at kNeck, where the root below brings the radius to 0, so y may
  // not lie above kNeck. At the collar it is 0.58, which leaves 1.68 of a radius of 2.6.
  const float shoulders = std::pow(std::max((y - kChest) / (kNeck - kChest), 0.f), 1.7f);
  const float below = glm::smoothstep(kBelow, cut.hem, y), edge = glm::smoothstep(cut.hem + 0.5f, cut.hem, y);
  const float radius =
      (glm::mix(2.6f, cut.width, below) + cut.loose - 0.12f * edge) * std::sqrt(1 - shoulders);
  return radius * Vec2(1, kDeep + 0.08f * below);
}

Vec3 skirtAt(const Skirt& cut, float u, float v, float lift) {
  const float a = u * kTurn, hips = glm::smoothstep(0.f, 1.8f, v * cut.length) * (1 - v);
  const float out = glm::mix(2.3f, cut.width, std::pow(std::max(v, 0.f), cut.slope)) + 0.5f * hips + lift;
  // Folds deepen with v, so the waist stays round. With a width of 5 and deep = 0.04 the hem lies
  // between 4.8 and 5.2. Their number is whole, so the wave closes at u = 1.
  const float round = out * (1 + cut.deep * v * std::sin(a * float(cut.folds)));
  const float behind = 1 + cut.train * v * v * glm::smoothstep(0.2f, -1.f, std::sin(a));
  return {std::cos(a) * round, kWaist - v * cut.length,
          std::sin(a) * round * behind * (glm::mix(0.7f, 1.08f, v) + 0.15f * hips)};
}

}  // namespace

void sleeves(Sculptor& it, float length, float radius, float end) {
  onBothSides([&](float side, const std::string& name) {
    it.follow({"spine3", name + "Arm", name + "ForeArm", name + "Hand"});
    std::vector<Vec4> way;  // out of the shirt and around the shoulder, in steps of the same size
    for (const Vec4 at : {Vec4(1, 16.2f, 0, 0.75f), Vec4(1.75f, 16.17f, 0, 0.92f), Vec4(2.45f, 15.85f, 0, 1),
                          Vec4(2.97f, 15.4f, 0, 1)})
      way.push_back(mirrored(at * Vec4(1, 1, 1, radius), side));
    // Stops 0.05 before the length, so that the end point doesn't crowd the one before it. A
    // length of 0.4 gets only 0.25 here, a length of 1 six points up to 0.875.
    for (float part = 0.25f; part < length - 0.05f; part += 0.125f)
      way.push_back(alongArm(part, radius, side));
    way.push_back(alongArm(length, end, side));
    it.sleeve(way, 1, kAroundArm, length > 0.5f ? 24 : 16);
  });
}

void puffs(Sculptor& it) {
  onBothSides([&](float side, const std::string& name) {
    it.follow({name + "Arm"}).ball(mirrored(Vec3(3, 15.5f, 0), side), {1.75f, 1.6f, 1.6f}, 12);
  });
}

static void sleeveEnds(Sculptor& it, float length, float radius) {
  constexpr float kWide = 0.1f;
  onBothSides([&](float side, const std::string& name) {
    it.follow({"spine3", name + "Arm", name + "ForeArm", name + "Hand"});
    ring(it, alongArm(length - kWide, radius, side), alongArm(length + 0.02f, radius, side), kAroundArm);
  });
}

void top(Sculptor& it, Color color, const Top& cut) {
  // Bands must be sorted from top to bottom. Each reaches down to the start of the next, the last
  // to the hem, and one without height is skipped, so a band from the collar itself replaces the
  // main colour. With a hem of 9.5 and a band from 12, the first has 8 rows and the second 4.
  std::vector<Band> bands{{kCollar, color}};
  bands.insert(bands.end(), cut.bands.begin(), cut.bands.end());
  const size_t first = it.size();
  it.follow({"hip", "spine1", "spine2", "spine3"});
  for (size_t i = 0; i < bands.size(); ++i) {
    const float from = bands[i].from, to = i + 1 < bands.size() ? bands[i + 1].from : cut.hem;
    if (to >= from) continue;
    it.paint(bands[i].color)
        .surface(kAroundBody, std::max(int((from - to) * 1.6f), 1), [&](float u, float v) {
          const float a = u * kTurn, y = glm::mix(from, to, v);
          const Vec2 away = clothAt(cut, y);
          return Vec3(std::cos(a) * away.x, y, std::sin(a) * away.y);
        });
  }
  // Called before collar and sleeves are built, as it would bend them too.
  it.share(first, withThighs);
  collar(it, cut.collar.value_or(shade(color, 0.9f)), clothAt(cut, kCollar).x);
  const float arm = 1.3f + cut.loose * 0.5f;
  it.paint(cut.arms.value_or(color));
  if (cut.sleeve > 0) sleeves(it, cut.sleeve, arm, arm);
  if (cut.ends) it.paint(*cut.ends), sleeveEnds(it, cut.sleeve, arm);
  it.paint(color);
}

void belt(Sculptor& it, float height, float radius) {
  const size_t first = it.size();
  it.follow({"hip", "spine1"}).surface(20, 5, [=](float u, float v) {
    const float a = u * kTurn, b = v * kTurn, out = radius + 0.22f * std::sin(b);
    return Vec3(std::cos(a) * out, height + 0.4f * std::cos(b), std::sin(a) * out * 0.8f);
  });
  it.share(first, withThighs);  // as the shirt over it
}

// --- Below the waist

static void bothLegs(Sculptor& it, float end, float width, float cuff) {
  constexpr float kHip = 9.8f, kKnee = 5.8f;
  // Long legs get their middle point at the knee. For short ones it must lie between hip and end,
  // or the way would turn back on itself: an end of 8 gives 8.9.
  const float middle = end < kKnee ? kKnee : (kHip + end) / 2;
  onBothSides([&](float side, const std::string& name) {
    it.follow({"hip", name + "Leg", name + "Knee"})
        .sleeve({mirrored(Vec4(1.45f, kHip, 0, width + 0.1f), side),
                 mirrored(Vec4(1.65f, middle, 0, width), side), mirrored(Vec4(1.8f, end, -0.1f, cuff), side)},
                1, kAroundLeg, 16);
  });
}

void legs(Sculptor& it, float end, float width, float cuff) {
  const size_t first = it.size();
  it.follow({"hip", "spine1"}).sleeve({{0, 10.4f, 0, 2.4f}, {0, 11.3f, 0, 2.25f}}, 0.7f, 14, 6);
  it.share(first, withThighs);
  bothLegs(it, end, width, cuff);
}

void leggings(Sculptor& it, Color color, float end) {
  constexpr float kKnee = 5.6f;
  it.paint(color);
  bothLegs(it, end, end < kKnee ? 1.32f : 1.02f, end < kKnee ? 1.12f : 1.02f);
}

void turnUps(Sculptor& it, float end, float radius) {
  constexpr float kHigh = 0.85f;
  onBothSides([&](float side, const std::string& name) {
    it.follow({"hip", name + "Leg", name + "Knee"});
    ring(it, mirrored(Vec4(1.8f, end + kHigh, -0.08f, radius), side),
         mirrored(Vec4(1.8f, end, -0.1f, radius), side), kAroundLeg);
  });
}

void skirt(Sculptor& it, const Skirt& cut, const Piece& piece) {
  constexpr float kShade = 0.28f;
  const size_t first = it.size();
  it.follow({"hip"}).surface(piece.columns, piece.rows, [&](float u, float v) {
    const float around = glm::mix(piece.begin, piece.end, u);
    const float rise = piece.scallops * (0.5f - 0.5f * std::sin(around * kTurn * float(cut.folds)));
    return skirtAt(cut, around, glm::mix(piece.from, piece.to - rise, v), piece.lift);
  });
  it.tint(first, [&](Vec3 at) {  // between the folds
    // From none at the waist the shade grows to 0.28 at the hem, deepest where the wave of skirtAt
    // is lowest. As folds is a whole number, the jump of atan2 after a full turn doesn't show.
    const float down = (kWaist - at.y) / cut.length;
    return 1 - kShade * down * (0.5f - 0.5f * std::sin(std::atan2(at.z, at.x) * float(cut.folds)));
  });
  it.share(first, withLegs);
}

void dots(Sculptor& it, const Skirt& cut, int around, int rows, float size) {
  const size_t first = it.size();
  it.follow({"hip"});
  for (int row = 0; row < rows; ++row)
    for (int i = 0; i < around; ++i) {
      constexpr float kLift = 0.1f, kStep = 0.01f;
      // Odd rows are moved by half a step, so that dots alternate. Four rows lie at v = 0.25,
      // 0.45, 0.65 and 0.85; it takes at least two, as their number less one divides.
      const float u = (float(i) + 0.5f * float(row % 2)) / float(around),
                  v = 0.25f + 0.6f * float(row) / float(rows - 1);
      const Vec3 middle = skirtAt(cut, u, v, kLift);
      const Vec3 across = normalized(skirtAt(cut, u + kStep, v, kLift) - middle),
                 down = normalized(skirtAt(cut, u, v + kStep, kLift) - middle);
      it.surface(7, 1, [&](float turn, float out) {
        // Runs backwards, so that the dot faces outwards as the skirt does.
        const float a = -turn * kTurn;
        return middle + size * out * (across * std::cos(a) + down * std::sin(a));
      });
    }
  it.share(first, withLegs);
}

// --- Trimmings

Cloth clothOf(const Top& cut) {
  // Holds a copy of the cut, so it may outlive the one given. An angle of 0 is the front here, but
  // the side in top.
  return [cut](float around, float y, float lift) {
    const Vec2 away = clothAt(cut, y) + lift;
    return Vec3(std::sin(around) * away.x, y, std::cos(around) * away.y);
  };
}

void bendWithHem(Sculptor& it, size_t from) { it.share(from, withThighs); }

void patch(Sculptor& it, const Cloth& on, int wide, int high, float thick,
           const std::function<Vec2(float across, float down)>& place) {
  it.surface(wide, high, [&](float u, float v) {
    constexpr float kTurnedIn = 0.06f;
    const Vec2 at = place(1 - 2 * u, v);
    // The edge lies 0.06 under the cloth, and full height is reached a third of the way in: a
    // thickness of 0.2 gives -0.06 at the edge and 0.14 from there on.
    return on(at.x, at.y, std::min(3 * std::min({u, 1 - u, v, 1 - v}), 1.f) * thick - kTurnedIn);
  });
}

void star(Sculptor& it, Vec3 middle, float size) {
  constexpr int kCorners = 10;
  const auto corner = [=](int i) {
    const float a = float(i) * kTurn / kCorners, out = size * (i % 2 ? 0.45f : 1);
    return out * Vec2(std::sin(a), std::cos(a));
  };
  it.surface(kCorners, 4, [=](float u, float v) {
    // The whole turn added keeps place positive for a u just below 0; corners repeat after ten, so
    // it changes nothing else.
    const float place = (u + 1) * kCorners, b = v * glm::pi<float>();
    const Vec2 edge = glm::mix(corner(int(place)), corner(int(place) + 1), glm::fract(place));
    return middle + Vec3(edge * std::sin(b), 0.3f * size * std::cos(b));
  });
}

void disc(Sculptor& it, Vec3 middle, float size, int petals) {
  it.surface(std::max(8, petals * 5), 1, [=](float u, float v) {
    // The minus makes it face forwards. Petals reach from 0.5 to 1.1 of the size; 0 of them leave
    // a plain circle.
    const float a = -u * kTurn, out = size * v * (petals ? 0.8f + 0.3f * std::cos(a * float(petals)) : 1);
    return middle + Vec3(out * std::cos(a), out * std::sin(a), 0.3f * size * (1 - v) - 0.15f * out);
  });
}

void bow(Sculptor& it, Vec3 knot, float size) {
  onBothSides([&](float side, const std::string&) {
    it.limb(
        {Vec4(knot, 0.3f * size), Vec4(knot + mirrored(Vec3(0.8f, 0.12f, -0.1f), side) * size, 0.52f * size),
         Vec4(knot + mirrored(Vec3(1.2f, 0.18f, -0.25f), side) * size, 0.5f * size)},
        0.5f, 8);
  });
  it.ball(knot, Vec3(0.4f, 0.42f, 0.38f) * size, 8);
}

}  // namespace content
