// Hats, wings and other things that hang on one bone. Their (0, 0, 0) is that bone.
#include "content/people/Skeleton.h"
#include "content/people/tailor.h"
#include "content/places/festive.h"

using namespace engine;

namespace content {
namespace {

// kHead is measured in the space of the whole body. Without the 18.4 up to the bone it fits the
// space in which the hats are built, and all of them start from here.
const Vec3 kSkull = kHead - Vec3(0, 18.4f, 0);  // from the bone at the chin

// `ribs` are how far it rises and falls around.
void dome(Sculptor& it, float thick, float reach, Vec3 at = Vec3(0), float ribs = 0) {
  // The twelve ribs are zero at each twenty-fourth of the turn, so 24 columns would miss them
  // altogether. With 48 every other column meets a ridge or a groove.
  it.surface(ribs > 0 ? 48 : 24, 8, [=](float u, float v) {
    // From the top, at 0, down to `reach`. A reach below half a turn's quarter-circle of 1.57 ends
    // the dome just above its widest line.
    const float a = u * kTurn, b = v * reach;
    // The sine of b lets the ribs fade out towards the top, where all columns meet in one point.
    const float rib = ribs * std::sin(b) * std::sin(a * 12);
    return kSkull + at + Vec3(0, 0.9f, -0.3f) +
           Vec3(std::sin(b) * std::cos(a), std::cos(b), std::sin(b) * std::sin(a)) *
               (kHeadSize + Vec3(thick + rib));
  });
}

void capHat(Sculptor& it, const Colors& colors) {
  it.paint(colors[0]);
  dome(it, 1.1f, 1.45f);
  // Its front is of the other colour. The peak leaves the eyes free, also for whoever looks down at them.
  const auto hem = [](float part, float narrow) {  // its outermost rows go straight down to the cap
    return part < narrow ? 0.1f * part : part > 1 - narrow ? 1 - 0.1f * (1 - part) : part;
  };
  it.paint(colors[1]).surface(16, 7, [=](float u, float v) {
    const float wide = hem(u, 0.06f), high = hem(v, 0.14f);
    // The sine of a points forwards, so 0.16 to 0.84 of a half turn is the front, about 29 to 151
    // degrees. Downwards it ends at 1.45, level with the dome.
    const float a = glm::pi<float>() * glm::mix(0.16f, 0.84f, wide), b = glm::mix(0.5f, 1.45f, high);
    // The side edges and the top are drawn in to 0.9, below the dome's 1.1, so no gap shows under
    // them. The lower edge is left out of this and stays at 1.25.
    const float out = std::min({u, 1 - u, v}) > 0.01f ? 1.25f : 0.9f;
    return kSkull + Vec3(0, 0.9f, -0.3f) +
           Vec3(std::sin(b) * std::cos(a), std::cos(b), std::sin(b) * std::sin(a)) * (kHeadSize + Vec3(out));
  });
  it.paint(shade(colors[0], 0.85f)).at(kSkull + Vec3(0, 2.5f, 5.4f), {-6, 0, 0});
  it.block({0, 0, 0.4f}, {4.5f, 0.4f, 3.7f}, 1.15f, 18).at();
  it.at(kSkull + Vec3(0, 4.95f, 4.75f), {-38, 0, 0});
  star(it, Vec3(0), 1.5f);
  // The button's place already contains kSkull, so the placement of the star must not apply to it
  // as well.
  it.at();
  it.paint(colors[0]).ball(kSkull + Vec3(0, 6.9f, -0.3f), {0.8f, 0.4f, 0.8f}, 8);
}

void beanie(Sculptor& it, const Colors& colors) {
  it.paint(colors[0]);
  dome(it, 0.8f, 1.4f, {0, 0.4f, 0}, 0.13f);
  it.paint(colors[1]).ball(kSkull + Vec3(0, 7.7f, -0.4f), Vec3(1.4f), 12);
  // A ring with a around the head and b around its own section. That section is 0.9 high but only
  // about 0.3 thick to each side, so it looks like a folded rim and not like a tube.
  it.surface(26, 8, [](float u, float v) {
    const float a = u * kTurn, b = v * kTurn;
    const float out = 1 + 0.05f * std::sin(b);
    return kSkull +
           Vec3(std::cos(a) * 6.1f * out, 2.3f + 0.9f * std::cos(b), -0.3f + std::sin(a) * 5.8f * out);
  });
}

// A ribbon with a flower goes around it, and its brim waves a little.
void strawHat(Sculptor& it, const Colors& colors) {
  it.paint(colors[0]);
  dome(it, 0.7f, 1.5f, {0, 0.6f, 0});
  it.surface(36, 6, [](float u, float v) {  // out above, and back below
    // One sheet makes both sides of the brim: v of 0 is at 0.6 of the width and 0.3 up, 0.5 is the
    // outer edge without any lift, and 1 is back at 0.6 but 0.3 down.
    const float a = u * kTurn, out = 1 - 0.4f * std::abs(1 - 2 * v), lift = 0.3f * (1 - 2 * v);
    // It is zero where the brim meets the dome, so the two stay joined. At the outer edge it lies
    // between -0.04 and -0.92: the brim droops by changing amounts but does not rise.
    const float wave = (out - 0.6f) * (1.1f * std::sin(a * 3 + 0.6f) - 1.2f);
    return kSkull + Vec3(std::cos(a) * out * 9.6f, 3 + wave + lift, -0.6f + std::sin(a) * out * 8.8f);
  });
  it.paint(colors[1]).ball(kSkull + Vec3(0, 3.7f, -0.3f), {6.35f, 0.9f, 6.05f}, 20);
  const Vec3 flower = kSkull + Vec3(4.1f, 4, 4.3f);
  for (int i = 0; i < 5; ++i) {
    // Five petals, 72 degrees apart. Their x and z move against each other, which turns the ring
    // to face diagonally forwards, the way in which the yellow middle is pushed out.
    const float a = float(i) * 0.4f * glm::pi<float>();
    it.paint({1, 1, 1, 1})
        .ball(flower + Vec3(0.8f * std::cos(a), 0.95f * std::sin(a), -0.8f * std::cos(a)), Vec3(0.7f), 7);
  }
  it.paint(rgb(0xffc94a)).ball(flower + Vec3(0.35f, 0, 0.35f), Vec3(0.65f), 8);
}

// Roses around the crown of the head, and behind them a veil that has room for all hair.
void veil(Sculptor& it, const Colors& colors) {
  constexpr int kRoses = 11;
  constexpr float kHalf = 1.2f;  // from the middle of the back to its edges
  const size_t first = it.size();
  // The veil and its hem are two strips with one formula. Both have an edge at 0.94, so they meet
  // there without a gap; change the two numbers together.
  for (const auto& [from, to, rows, color] :
       {std::tuple(0.f, 0.94f, 10, colors[0]), {0.94f, 1.f, 1, colors[1]}}) {
    it.paint(color).surface(36, rows, [&, from = from, to = to](float u, float v) {
      // Zero is the middle of the back, and the edges are 1.2 radians, about 69 degrees, to either
      // side.
      const float around = kHalf * (2 * u - 1), down = glm::mix(from, to, v);
      // The folds begin a little below the top and reach their full depth at 0.8 of the way down.
      const float folds = 1 + 0.045f * glm::smoothstep(0.1f, 0.8f, down) * std::sin(around * 11);
      // It reaches 1 at about 0.53 of the way down. Above that the veil widens from the head to
      // make room for hair, and below it hangs without getting wider.
      const float full = std::sin(std::min(down * 1.9f, 1.f) * glm::half_pi<float>());
      return kSkull + Vec3(std::sin(around) * glm::mix(3.6f, 6.f, full) * folds,
                           5.6f - 14.5f * std::pow(down, 1.25f) - 0.8f * (1 - std::cos(around)),
                           -0.8f - std::cos(around) * glm::mix(2.6f, 9.8f, full) * folds);
    });
  }
  // The same 11 as in the folds, so light and shade go along with them, between 0.9 and 1. It
  // comes before the roses are added, so that they keep their plain colours.
  it.tint(first, [](Vec3 at) { return 0.95f + 0.05f * std::sin(std::atan2(at.x, -at.z - 0.8f) * 11); });
  for (int i = 0; i < kRoses; ++i) {
    // From -2.1 to 2.1 radians with 0 at the front, so the wreath stays open at the back, where
    // the veil hangs.
    const float around = (float(i) - float(kRoses / 2)) * 0.42f;
    const Vec3 at = kSkull + Vec3(std::sin(around) * 5.3f, 4.1f + 0.5f * std::cos(around),
                                  -0.5f + std::cos(around) * 4.9f);
    const Vec3 out = normalized(at - kSkull);
    // The roses take the second and third colour in turn, so a veil needs three colours. The
    // larger ones have the third.
    const Color rose = colors[size_t(1 + i % 2)];
    it.paint(rgb(0x7fb86a)).ball(at - out * 0.2f + Vec3(0, -0.35f, 0), {1.1f, 0.35f, 1.1f}, 6);
    it.paint(rose).ball(at, Vec3(i % 2 ? 0.95f : 0.75f), 8);
    it.paint(shade(rose, 0.88f)).ball(at + out * 0.45f, Vec3(0.5f), 6);
  }
}

void crown(Sculptor& it, const Colors& colors) {
  it.paint(colors[0]).surface(20, 6, [](float u, float v) {
    const float a = u * kTurn, b = v * kTurn, out = 3.3f + 0.25f * std::sin(b);
    return kSkull + Vec3(std::cos(a) * out, 5 + 0.7f * std::cos(b), std::sin(a) * out);
  });
  for (int i = 0; i < 7; ++i) {
    // The quarter turn puts the first of the seven points at the very front.
    const float a = kTurn * float(i) / 7 + glm::pi<float>() / 2;
    const Vec3 foot = kSkull + Vec3(std::cos(a) * 3.4f, 5.2f, std::sin(a) * 3.4f);
    it.paint(colors[0]).limb(
        {Vec4(foot, 0.8f), Vec4(foot + Vec3(std::cos(a) * 0.5f, 2.2f, std::sin(a) * 0.5f), 0.2f)}, 0.6f, 6);
    it.paint(colors[1]).ball(foot + Vec3(std::cos(a) * 0.6f, 2.5f, std::sin(a) * 0.6f), Vec3(0.42f), 6);
  }
}

void bunnyEars(Sculptor& it, const Colors& colors) {
  std::vector<Vec4> band;  // over the head
  for (int i = 0; i <= 8; ++i) {
    // Half a circle from one ear over the top to the other: x goes from 6.1 to -6.1, and y from
    // 0.4 up to 6.15 and down again.
    const float a = glm::pi<float>() * float(i) / 8;
    band.emplace_back(kSkull + Vec3(std::cos(a) * 6.1f, 0.4f + std::sin(a) * 5.75f, -0.4f), 0.38f);
  }
  it.paint(colors[1]).limb(band, 1.6f, 6);
  onBothSides([&](float side, const std::string&) {
    const Vec3 foot = kSkull + mirrored(Vec3(1.9f, 4.8f, -0.4f), side);
    it.paint(colors[0]).limb({Vec4(foot, 0.8f), Vec4(foot + mirrored(Vec3(0.7f, 3, 0), side), 1.35f),
                              Vec4(foot + mirrored(Vec3(1.5f, 6.6f, -0.4f), side), 0.6f)},
                             0.55f, 12);
    // The inside of the ear follows the same curve but is slimmer and further forward, which
    // leaves a rim of the outer colour around it.
    it.paint(colors[1]).limb(
        {Vec4(foot + Vec3(0, 1, 0.45f), 0.4f), Vec4(foot + mirrored(Vec3(0.7f, 3, 0.62f), side), 0.8f),
         Vec4(foot + mirrored(Vec3(1.35f, 5.6f, 0.1f), side), 0.3f)},
        0.4f, 8);
  });
}

// Feathers in two rows along an arched arm, or four broad wings as butterflies have them.
void angelWings(Sculptor& it, const Colors& colors) {
  constexpr int kFeathers = 7;
  onBothSides([&](float side, const std::string&) {
    // The arch is highest at about 0.83 of its length and falls a little towards the tip. Feathers
    // and upper edge both take their places from here, so they stay attached when it changes.
    const auto arm = [&](float part) {
      return Vec3(0.9f + 6.6f * part, 1 + 7.4f * std::sin(part * 1.9f), -2.7f - 1.6f * part);
    };
    for (const bool isSmall : {false, true})
      for (int i = 0; i < kFeathers; ++i) {
        const float part = float(i) / (kFeathers - 1), long_ = isSmall ? 0.5f : 1;
        const Vec3 root = arm(part), way{0.3f + 0.6f * part, -1, -0.12f};
        // The long feathers grow from 5.6 at the body to about 9 at two thirds of the arm, then
        // get shorter again. The small ones have half of that.
        const Vec3 tip = root + normalized(way) * (5.6f + 3.4f * std::sin(part * 2.4f)) * long_;
        // The short row lies further back, so from behind it covers the upper halves of the long
        // feathers.
        const float behind = isSmall ? -0.45f : 0;
        it.paint(isSmall ? colors[0] : colors[1])
            .limb({mirrored(Vec4(root + Vec3(0, 0, behind), 0.9f), side),
                   mirrored(Vec4(glm::mix(root, tip, 0.6f) + Vec3(0, 0, behind), 1.25f), side),
                   mirrored(Vec4(tip + Vec3(0, 0, behind), 0.45f), side)},
                  0.35f, 6);
      }
    std::vector<Vec4> edge;
    for (int i = 0; i <= 4; ++i) edge.push_back(mirrored(Vec4(arm(float(i) / 4), 0.8f), side));
    it.paint(colors[0]).limb(edge, 1, 8);
  });
}

void fairyWings(Sculptor& it, const Colors& colors) {
  const auto wing = [&](float side, float face, Vec3 root, Vec3 tip, float wide, Color color) {
    // At right angles to the wing's length and to the way forwards, so the wing spreads sideways
    // and shows its broad face to front and back.
    const Vec3 way = tip - root, across = normalized(glm::cross(way, kForward)) * wide;
    it.paint(color).surface(18, 1, [=](float u, float v) {  // like a drop: pointed where it grows
      // The way around changes with the face and with the mirrored side, as mirroring turns a
      // surface inside out; so each sheet faces outwards. `along` is 0 at the root and 1 at the
      // tip.
      const float a = -side * face * u * kTurn, along = 0.5f - 0.5f * std::cos(a);
      const Vec3 edge = root + way * along + across * std::sin(a) * std::pow(along, 0.7f);
      // All rows start from one raised point at 0.62 of the length, so the wing is slightly domed
      // and not quite flat.
      return mirrored(glm::mix(root + way * 0.62f + Vec3(0, 0, 0.3f * face), edge, v), side);
    });
  };
  onBothSides([&](float side, const std::string&) {
    const Vec3 root{0.5f, 0.4f, -2.6f};
    for (const auto& [tip, wide, color, inner] :
         {std::tuple(Vec3(10, 7.4f, -4.8f), 3.5f, colors[0], colors[1]),
          {Vec3(7.6f, -5, -4.4f), 2.7f, colors[1], colors[0]}})
      for (const float face : {-1.f, 1.f}) {
        const auto at = [&, to = tip](float part, float out) {
          return glm::mix(root, to, part) + Vec3(0, 0, face * out);
        };
        // Three layers on each face, every one smaller and 0.2 further out than the last. What
        // remains visible of the lower ones makes the dark outline and the coloured band, and the
        // distance keeps them from flickering through each other.
        wing(side, face, root, tip, wide, shade(color, 0.78f));
        wing(side, face, at(0.12f, 0.2f), at(0.92f, 0.2f), wide * 0.8f, color);
        wing(side, face, at(0.4f, 0.4f), at(0.82f, 0.4f), wide * 0.42f, inner);
      }
  });
}

void rucksack(Sculptor& it, const Colors& colors) {
  it.paint(colors[0]).block({0, -1.4f, -3.3f}, {2.6f, 3, 1.4f}, 2.4f, 14);
  it.paint(colors[1]).block({0, -2.3f, -4.6f}, {1.8f, 1.4f, 0.6f}, 2.4f, 10);
  it.limb({{-0.8f, 1.3f, -3.6f, 0.25f}, {0, 2.4f, -3.6f, 0.25f}, {0.8f, 1.3f, -3.6f, 0.25f}}, 1, 6);
  onBothSides([&](float side, const std::string&) {
    // Each strap runs from the pack over the shoulder, down the chest and back below the arm.
    // Handle and straps keep the colour of the pocket, which was painted last.
    it.limb({mirrored(Vec4(1.5f, 0.9f, -2.4f, 0.3f), side), mirrored(Vec4(1.6f, 1.55f, 0, 0.3f), side),
             mirrored(Vec4(1.9f, -1, 2.2f, 0.3f), side), mirrored(Vec4(2.2f, -3.4f, -0.6f, 0.3f), side)},
            1, 6);
  });
}

void tail(Sculptor& it, const Colors& colors) {
  it.paint(colors[0]).limb({{0, -0.6f, -1.4f, 0.6f},
                            {0.5f, -1.4f, -4.2f, 1.1f},
                            {1.3f, 0.4f, -7, 1.75f},
                            {2, 3.6f, -7.6f, 1.95f},
                            {2.3f, 5.6f, -6.9f, 1.6f}},
                           1, 14);
  // The tip starts inside the tail and is a little thicker there, 1.72 against 1.6 at the tail's
  // end, so it hides that end.
  it.paint(colors[1]).limb({{2.2f, 5.2f, -7.1f, 1.72f}, {2.4f, 7, -6, 1.2f}, {2.1f, 8.6f, -4.6f, 0.25f}}, 1,
                           14);
}

void balloon(Sculptor& it, const Colors& colors) {
  // The string ends at hand + cord, and the balloon is given the same point and the same cord, so
  // the two stay together when either is moved.
  const Vec3 hand{4.2f, -3.5f, 0.3f}, cord{2.1f, 21, -2.1f};
  it.paint({0.95f, 0.95f, 0.95f, 1}).limb({Vec4(hand, 0.12f), Vec4(hand + cord, 0.12f)}, 1, 5);
  details::balloon(it, hand + cord, 3.5f, colors[0], {-0.4f, 0.5f, 0.8f}, cord);
}

void bracelet(Sculptor& it, const Colors& colors) {
  // An even number, so the two colours also alternate where the ring closes. Neighbours are about
  // 0.65 apart and 0.8 thick, so they touch; fewer or smaller beads would leave gaps.
  for (int i = 0; i < 10; ++i) {
    const float a = kTurn * float(i) / 10;
    it.paint(colors[size_t(i % 2)]).ball({std::cos(a) * 1.05f, 0.4f, std::sin(a) * 1.05f}, Vec3(0.4f), 6);
  }
}

}  // namespace

const Looks& hangingLooks() {
  // The part of a name before the dot is the bone from which the thing is measured, so a builder
  // listed under another bone would need other coordinates. The bracelet is small and round enough
  // to serve both wrist and ankle.
  static const Looks looks{{"head.cap", capHat},
                           {"head.beanie", beanie},
                           {"head.straw", strawHat},
                           {"head.crown", crown},
                           {"head.bunny", bunnyEars},
                           {"head.veil", veil},
                           {"spine3.wings", angelWings},
                           {"spine3.fairyWings", fairyWings},
                           {"spine3.rucksack", rucksack},
                           {"hip.tail", tail},
                           {"spine3.balloon", balloon},
                           {"Left_Hand.bracelet", bracelet},
                           {"Right_foot.bracelet", bracelet}};
  return looks;
}

}  // namespace content
