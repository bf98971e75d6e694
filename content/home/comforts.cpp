// What makes a home: music, water, plants and toys; the numbers are those of furniture.xml.
#include <algorithm>
#include <cmath>

#include "content/home/Furniture.h"
#include "content/places/things.h"

using namespace engine;
using namespace content::paint;

namespace content {
namespace {

// Multiplies red, green and blue by the factor and sets the fourth component to 1, whatever the
// given colour had there. Nothing is clamped, so a factor above 1 can push a component past 1.
Color lighter(Color color, float by) { return {Vec3(color) * by, 1}; }

// A box is given by its middle and half its size. The cabinet, with middle 6 and half height 6,
// thus reaches from 0 to 12, and the top, from 11.8 to 13.4, sinks into it a little so that no gap
// shows.
void desk(Furniture& f) {
  f.shape.paint(kWhite).box({9.6f, 6, 0}, {4.6f, 6, 6}, 0.6f, 2).box({-13.4f, 6, 0}, {0.8f, 6, 6}, 0.5f, 1);
  // Each drawer front is 2.4 high and the next starts 3.2 further up, which leaves a gap of 0.8
  // between them.
  for (float y : {3.2f, 6.4f, 9.6f})
    f.shape.paint(kLightWood)
        .box({9.6f, y, 6}, {3.8f, 1.2f, 0.3f}, 0.2f, 1)
        .paint(kSun)
        .ball({9.6f, y, 6.6f}, Vec3(0.45f), 6);
  f.shape.paint(kLightWood).box({0, 12.6f, 0}, {15, 0.8f, 7}, 0.6f, 2);
  f.shape.paint(kStone).box({-4, 13.7f, 1}, {4.4f, 0.35f, 3}, 0.3f, 1);
  // The tilt set here also holds for the next line, so the bright panel lies flat on this one and
  // only its z differs. The bare at() there ends it; without that, all that follows would be
  // tilted too.
  f.shape.at({-4, 16.6f, -2.6f}, {-12, 0, 0}).box(Vec3(0), {4.4f, 3, 0.3f}, 0.3f, 1);
  f.shape.paint(lighter(kSky, 1.25f)).box({0, 0, 0.3f}, {3.9f, 2.5f, 0.15f}, 0.1f, 1).at();
  // A lathe profile lists radius and height, here from the top down. Ending at radius 0 closes it
  // underneath.
  f.shape.paint(kCoral).lathe({{1.3f, 16}, {1.4f, 15}, {1.2f, 13.4f}, {0, 13.4f}}, 12);
  f.shape.paint(kMint).at({10, 0, -2}).lathe({{2, 19}, {3.6f, 15.6f}, {3.2f, 15.4f}, {0, 18}}, 14);
  // Still in the frame that the shade set, so x 0 and z 0 mean the lamp's own axis. The fourth
  // number of a limb's point is how thick it is there.
  f.shape.paint(kDark)
      .limb({{0, 13.4f, 0, 0.4f}, {0, 17, 0, 0.4f}}, 1, 6)
      .ball({0, 13.5f, 0}, {1.8f, 0.4f, 1.8f}, 10)
      .at();
}

void bedsideTable(Furniture& f) {
  f.shape.paint(kLightWood)
      .box({0, 4.6f, 0}, {5.4f, 3.8f, 5}, 0.7f, 2)
      .box({0, 8.7f, 0}, {6, 0.6f, 5.6f}, 0.5f, 2);
  f.shape.paint(kWhite)
      .box({0, 4.8f, 5}, {4.4f, 2.6f, 0.4f}, 0.3f, 1)
      .paint(kSun)
      .ball({0, 4.8f, 5.8f}, Vec3(0.6f), 7);
  f.shape.paint(kCoral).lathe({{1, 12.6f}, {1.9f, 11}, {1.6f, 9.4f}, {0, 9.4f}}, 14);
  // This profile stops short of radius 0 at both ends, so the shade stays open above and below,
  // unlike the base under it.
  f.shape.paint(lighter(kSun, 1.15f)).lathe({{1.8f, 17.4f}, {2, 17.2f}, {3.8f, 12.6f}, {3.6f, 12.5f}}, 18);
}

void piano(Furniture& f) {
  const Color body = kCoral;
  f.shape.paint(body)
      .box({0, 11, -3.4f}, {14.4f, 11, 3.2f}, 0.9f, 3)
      .box({0, 9.8f, 2.6f}, {14.4f, 1.4f, 3.6f}, 0.8f, 2);
  f.shape.paint(lighter(body, 1.08f))
      .box({0, 22.2f, -3.2f}, {15, 0.8f, 3.9f}, 0.6f, 2)
      .box({0, 15.8f, 0}, {12.6f, 4, 0.4f}, 0.3f, 1);
  for (float x : {-13.2f, 13.2f}) f.shape.paint(body).limb({{x, 9, 5, 1}, {x, 0.6f, 5, 0.8f}}, 1, 8);
  // Ends with the dark paint because the loop below sets no colour of its own.
  f.shape.paint(kWhite).box({0, 11.3f, 3}, {12.8f, 0.5f, 2.6f}, 0.2f, 1).paint(kDark);
  // Leaving out remainders 2 and 6 groups the black keys in twos and threes, as on a real
  // keyboard: 0 and 1, then 3 to 5, then 7 and 8, and so on. Twelve of the 17 places get a key.
  for (int key = 0; key < 17; ++key)
    if (key % 7 != 2 && key % 7 != 6)
      f.shape.box({-11.6f + float(key) * 1.45f, 11.9f, 2.2f}, {0.4f, 0.4f, 1.5f}, 0.1f, 1);
  f.shape.paint(kWhite)
      .at({0, 17, 1}, {-14, 0, 0})
      .box({-2.6f, 0, 0}, {2.5f, 3.2f, 0.15f}, 0.1f, 1)
      .box({2.6f, 0, 0}, {2.5f, 3.2f, 0.15f}, 0.1f, 1);
  f.shape.paint(kDark);
  // The sheets' tilted frame still holds, so y counts from their middle. The sheets' faces are at
  // z 0.15 and the lines reach 0.25, which keeps them visible.
  for (float y : {-1.6f, 0.f, 1.6f}) f.shape.box({0, y, 0.2f}, {4.4f, 0.15f, 0.05f}, 0.04f, 1);
  f.shape.at()
      .paint(kSun)
      .ball({-9, 24, -3}, {1.6f, 1.4f, 1.6f}, 10)
      .paint(kLeaf)
      .ball({-9, 26, -3}, {2.4f, 1.8f, 2.4f}, 9);
}

void washingMachine(Furniture& f) {
  f.shape.paint(kWhite)
      .box({0, 8.2f, 0}, {6.6f, 8, 6.4f}, 1.1f, 3)
      .paint(kStone)
      .ball({0, 7.2f, 6.2f}, {4.6f, 4.6f, 0.9f}, 24);
  // Each flattened ball of the door has to reach further forward than the one before, or it would
  // vanish inside it: the ring ends at z 7.1, the glass at 7.6 and the gleam at 7.65.
  f.shape.paint(lighter(kSky, 1.1f))
      .ball({0, 7.2f, 6.7f}, {3.5f, 3.5f, 0.9f}, 22)
      .paint(kWhite)
      .ball({-1, 8.4f, 7.5f}, {1.2f, 0.7f, 0.15f}, 10);
  f.shape.paint(kMint)
      .box({-2.6f, 14, 6.3f}, {2.6f, 0.9f, 0.4f}, 0.3f, 1)
      .paint(kCoral)
      .ball({3.8f, 14, 6.5f}, {1, 1, 0.6f}, 10);
  f.shape.paint(kLightWood)
      .lathe({{4, 19.6f}, {4.3f, 19.8f}, {3.4f, 16.2f}, {0, 16.2f}}, 16)
      .paint(kCoral)
      .ball({1, 19.8f, 0}, {2.4f, 1.2f, 2}, 10)
      .paint(kSky)
      .ball({-1.4f, 19.6f, 0.6f}, {2, 1.2f, 2}, 10);
}

void aquarium(Furniture& f) {
  f.shape.paint(kLightWood).box({0, 4.6f, 0}, {14.4f, 4.4f, 6}, 0.8f, 2).paint(kWhite);
  for (float x : {-7.f, 7.f}) f.shape.box({x, 4.6f, 6}, {6.2f, 3.2f, 0.3f}, 0.2f, 1);
  f.shape.paint(kDark)
      .box({0, 9.6f, 0}, {13.8f, 0.7f, 5.6f}, 0.4f, 1)
      .box({0, 23, 0}, {13.8f, 0.9f, 5.6f}, 0.5f, 1);
  // The water is a single block with its front at z 4.4. Fish and plants are therefore centred at
  // z 4.6, partly in front of it; further back they would be buried.
  f.shape.paint({0.55f, 0.9f, 1.12f, 1}).box({0, 16.2f, -0.3f}, {13.3f, 6.2f, 4.7f}, 0.3f, 1);
  f.shape.paint(kCream).box({0, 10.9f, 4.4f}, {13.3f, 0.9f, 0.6f}, 0.4f, 1);
  const Color fish[]{{1.1f, 0.6f, 0.3f, 1}, lighter(kSun, 1.1f), kCoral, kLilac};
  for (int i = 0; i < 5; ++i) {
    // Multiplying by 3 before taking the remainder scatters the heights without repeating one: 14,
    // 18.5, 15.5, 20 and 17. Odd fish look towards positive x and even ones the other way; the
    // sign puts the tail behind and the eye ahead. The fifth fish takes the first colour again.
    const float x = -10 + float(i) * 4.8f, y = 14 + float(i * 3 % 5) * 1.5f, way = i % 2 ? 1.f : -1.f;
    f.shape.paint(fish[i % 4])
        .ball({x, y, 4.6f}, {1.6f, 1, 0.4f}, 10)
        .ball({x - way * 1.9f, y, 4.6f}, {0.6f, 0.9f, 0.25f}, 7);
    f.shape.paint(kDark).ball({x + way * 0.8f, y + 0.2f, 5}, Vec3(0.2f), 5);
  }
  f.shape.paint(lighter(kLeaf, 1.1f));
  // The tips follow x, from 15.8 for the leftmost plant to 18.15 for the last, so the row does not
  // end in a straight line.
  for (float x : {-12.f, -6.f, 3.f, 11.5f})
    f.shape.limb({{x, 11, 4.6f, 0.5f}, {x + 0.8f, 14, 4.6f, 0.5f}, {x - 0.4f, 17 + x * 0.1f, 4.6f, 0.2f}},
                 0.5f, 6);
}

void teddy(Furniture& f) {
  const Color fur{0.93f, 0.72f, 0.5f, 1}, belly{1.05f, 0.92f, 0.74f, 1};
  f.shape.paint(fur).ball({0, 6, 0}, {5, 5.6f, 4.4f}, 18).ball({0, 14.6f, 0.4f}, {4.6f, 4.2f, 4}, 18);
  f.shape.paint(belly).ball({0, 5.8f, 2.2f}, {3.4f, 4, 2.8f}, 14).ball({0, 13.4f, 3.6f}, {2, 1.5f, 1.3f}, 12);
  // The sign mirrors x alone, so a change to one ear, arm, leg or eye changes its twin as well.
  for (float side : {-1.f, 1.f}) {
    f.shape.paint(fur)
        .ball({side * 3.8f, 18, 0}, {1.7f, 1.7f, 1}, 12)
        .paint(belly)
        .ball({side * 3.8f, 18, 0.7f}, {1, 1, 0.5f}, 9);
    f.shape.paint(fur).limb({{side * 4, 9, 0.6f, 1.7f}, {side * 6, 5.6f, 3, 1.6f}}, 1, 10);
    // The leg takes its fur colour from the arm's line above, so it has to come before the paint
    // for the sole.
    f.shape.limb({{side * 2.6f, 2.2f, 2, 2}, {side * 3.8f, 2, 5.8f, 1.9f}}, 1, 10)
        .paint(belly)
        .ball({side * 3.9f, 2.1f, 7.4f}, {1.3f, 1.3f, 0.5f}, 9);
    f.shape.paint(kDark).ball({side * 1.8f, 15.4f, 4}, Vec3(0.5f), 7);
  }
  f.shape.paint(kDark).ball({0, 14, 4.9f}, {0.7f, 0.5f, 0.4f}, 7);
  f.shape.paint(kCoral).ball({0, 10.6f, 3.6f}, Vec3(0.8f), 8);
  // The two loops of the bow keep the coral set for its knot.
  for (float side : {-1.f, 1.f}) f.shape.ball({side * 1.9f, 10.7f, 3.4f}, {1.6f, 1.1f, 0.6f}, 9);
}

void wallClock(Furniture& f) {
  // This frame lasts to the end of the clock, so the face, dots and hands are all measured from
  // the middle of the dial.
  f.shape.at({0, 34, -6.9f})
      .paint(kCoral)
      .ball(Vec3(0), {6, 6, 0.9f}, 28)
      .paint(kWhite * Color(1.15f, 1.15f, 1.15f, 1))
      .ball({0, 0, 0.4f}, {5.1f, 5.1f, 0.8f}, 26);
  f.shape.paint(kDark);
  for (int hour = 0; hour < 12; ++hour) {
    // Sine goes to x and cosine to y, so hour 0 is at the top and hour 3 at x 4, y 0. Every third
    // dot is larger.
    const float a = float(hour) * glm::pi<float>() / 6;
    f.shape.ball({std::sin(a) * 4, std::cos(a) * 4, 1}, Vec3(hour % 3 ? 0.25f : 0.45f), 5);
  }
  // The short, thick hand is at z 1.3 and the long, thin one at 1.4, so that one passes over the
  // other where they cross.
  f.shape.limb({{0, 0, 1.3f, 0.3f}, {1.7f, 1.4f, 1.3f, 0.25f}}, 1, 5)
      .limb({{0, 0, 1.4f, 0.25f}, {-1.6f, 2.9f, 1.4f, 0.2f}}, 1, 5);
}

void tulips(Furniture& f) {
  f.shape.paint(kSky).lathe({{2.2f, 8}, {2.7f, 8.2f}, {2.2f, 6.6f}, {3.6f, 3.4f}, {2.4f, 0}, {0, 0}}, 18);
  const Color petals[]{kCoral, kSun, lighter(kLilac, 1.1f)};
  for (int i = 0; i < 9; ++i) {
    // A step of 2.4 radians is close to the golden angle, so flowers spread around without lining
    // up. Each is 0.5 further out and 0.5 lower than the last, from height 16 in the middle to 12
    // at the edge, which makes a dome.
    const float a = float(i) * 2.4f, r = 0.5f * float(i), high = 16 - r;
    const Vec3 top{std::cos(a) * r, high, std::sin(a) * r};
    // Stems start at 0.3 of the flower's distance, at most 1.2 from the axis, and so stay within
    // the neck of the vase.
    f.shape.paint(kLeaf).limb({{top.x * 0.3f, 7, top.z * 0.3f, 0.3f}, Vec4(top, 0.25f)}, 1, 5);
    f.shape.paint(petals[i % 3]).ball(top + Vec3(0, 0.9f, 0), {1.15f, 1.6f, 1.15f}, 8);
  }
}

void toilet(Furniture& f) {
  f.shape.paint(kWhite)
      .lathe({{3, 7}, {3.6f, 5}, {2.6f, 2}, {3.2f, 0}, {0, 0}}, 18)
      .box({0, 12, -5}, {5, 4.6f, 1.9f}, 1, 3);
  // The lid is 0.1 larger than the bowl in both x and z, so it covers the rim instead of sharing a
  // surface with it.
  f.shape.ball({0, 7.4f, 0.8f}, {4.7f, 1.6f, 5.6f}, 20)
      .paint(kMint)
      .ball({0, 8.6f, 0.8f}, {4.8f, 0.7f, 5.7f}, 20);
  f.shape.paint(kMint)
      .box({0, 17, -5}, {5.3f, 0.6f, 2.3f}, 0.5f, 2)
      .paint(kStone)
      .ball({0, 17.8f, -5}, {1, 0.5f, 1}, 8);
}

void shower(Furniture& f) {
  f.shape.paint(kWhite)
      .box({0, 0.9f, 0}, {7.4f, 0.9f, 7.4f}, 0.7f, 2)
      .paint(lighter(kSky, 1.15f))
      .box({0, 1.7f, 0}, {6.2f, 0.3f, 6.2f}, 0.2f, 1);
  // Walls stand only at the back and at negative x; the curtain's rail runs along the front.
  f.shape.paint(lighter(kMint, 1.1f))
      .box({0, 19, -7}, {7.2f, 18, 0.5f}, 0.4f, 1)
      .box({-7, 19, 0}, {0.5f, 18, 7.2f}, 0.4f, 1);
  f.shape.paint(kStone)
      .limb({{0, 12, -6, 0.5f}, {0, 35, -6, 0.5f}, {0, 36, -2, 0.5f}}, 1, 8)
      .lathe({{0, 36}, {0.8f, 36}, {3, 34.8f}, {3, 34.2f}, {0, 34.2f}}, 14);
  f.shape.paint(kSun).ball({0, 14, -5.6f}, {1.2f, 1.2f, 0.8f}, 9);
  f.shape.paint(kStone).limb({{-7, 37, 7, 0.35f}, {7, 37, 7, 0.35f}}, 1, 6).paint(kCoral);
  // Folds are 1.5 apart at the top but 1.6 at the bottom, so the curtain widens slightly as it
  // falls. The last one is at x 0.6 above, which leaves the other half of the rail bare.
  for (int fold = 0; fold < 5; ++fold)
    f.shape.limb({{6.6f - float(fold) * 1.5f, 36.6f, 7, 0.9f}, {6.6f - float(fold) * 1.6f, 4, 7, 1}}, 0.7f,
                 7);
}

// --- For the garden

void lantern(Furniture& f) {
  f.shape.paint(kDark)
      .lathe({{0.9f, 24}, {0.8f, 4}, {2.4f, 2}, {3, 0}, {0, 0}}, 12)
      .lathe({{0, 35}, {1, 34}, {4.6f, 31.4f}, {4.4f, 30.8f}, {0, 31.4f}}, 12);
  // The globe spans heights 23.8 to 31.4, so its poles disappear in the roof above and the collar
  // below.
  f.shape
      .paint({1, 0.97f, 0.86f, 0.2f})  // it shines at night, as the lamps of all places do
      .ball({0, 27.6f, 0}, {3.4f, 3.8f, 3.4f}, 14)
      .paint(kDark)
      .lathe({{3, 24.6f}, {3.2f, 24}, {0, 23.4f}}, 12);
}

void lounger(Furniture& f) {
  f.shape.paint(kLightWood).box({-1, 4, 0}, {15, 0.8f, 6}, 0.6f, 2);
  f.shape.paint(kWood).box({-1, 2.1f, 0}, {13.6f, 1.7f, 4.8f}, 0.5f, 1).paint(kLightWood);
  for (int slat = 0; slat < 8; ++slat)  // closed: the hair of whoever lies there hangs down behind them
    f.shape.box({-14 + 3.7f * float(slat), 2, 0}, {1.2f, 1.9f, 5.4f}, 0.4f, 1);
  // Cushions are 3.5 long but placed every 3.3, so neighbours overlap by 0.2 and no slit opens
  // between the stripes.
  for (int stripe = 0; stripe < 9; ++stripe)
    f.shape.paint(stripe % 2 ? kWhite : kSky)
        .box({13 - float(stripe) * 3.3f, 6, 0}, {1.75f, 1.4f, 5.6f}, 0.9f, 2);
  f.shape.paint(kSun).box({11.4f, 8, 0}, {2.4f, 1.1f, 4.4f}, 0.9f, 3);
  // The point is just below the cushions' top, which is at 7.4.
  f.addSeat({0, 7, 0});
}

void appleTree(Furniture& f) {
  f.spots.push_back({{0, 2}, {24, 24}});
  f.shape.paint(kWood).limb({{0, 0, 0, 3}, {0.5f, 14, 0, 2}, {0, 26, 0, 1.6f}}, 1, 9);
  constexpr Vec3 kMiddle{0, 34, 0};
  constexpr float kRadius = 12.4f;
  const std::vector<things::Bough> boughs{
      {kMiddle, kRadius, 16}, {{5, 41, 3}, 8.4f, 13}, {{-6, 31, 4}, 8.4f, 13}};
  f.shape.paint(Color(1)).add(*things::crown(boughs, lighter(kLeaf, 1.08f), 2, 44));
  for (int i = 0; i < 13; ++i) {
    // Elevation climbs from -0.5 to 0.7 radians while the angle turns by the golden angle, so the
    // apples wind around the crown from below its middle to well above it.
    const float a = float(i) * 2.4f, up = -0.5f + float(i) * 0.1f;
    const Vec3 out{std::cos(a) * std::cos(up), std::sin(up), std::sin(a) * std::cos(up)};
    float far = kRadius;
    // The distance is captured by reference, so each test sees the value that the loop below has
    // just raised.
    const auto isInside = [&](const things::Bough& bough) {
      return glm::distance(bough.at, kMiddle + far * out) < bough.radius;
    };
    while (std::ranges::any_of(boughs, isInside)) far += 0.2f;
    // Pulled back by 0.3 so that the apple is sunk a little into the leaves and does not float.
    // Where only the middle bough is in the way, that is about 12.1 from its centre.
    const Vec3 apple = kMiddle + (far - 0.3f) * out;
    f.shape.paint({1, 0.35f, 0.3f, 1}).ball(apple, {1.6f, 1.5f, 1.6f}, 10);
    things::leaf(f.shape.paint(lighter(kLeaf, 1.25f)), apple + 0.8f * out + Vec3(0, 1.7f, 0), out, 1.5f,
                 i % 2 ? 0.9f : -0.9f);
  }
}

void radio(Furniture& f) {
  f.shape.paint(kLightWood).box({0, 5, 0}, {5.6f, 0.7f, 4.4f}, 0.5f, 2);
  for (float x : {-4.4f, 4.4f})
    for (float z : {-3.2f, 3.2f}) f.shape.limb({{x, 5, z, 0.6f}, {x * 1.15f, 0.5f, z * 1.15f, 0.45f}}, 1, 6);
  f.shape.paint(kCoral).box({0, 10, 0}, {5.2f, 4, 2.6f}, 1.4f, 4);
  // Turning by 90 degrees about x lays the lathe's axis towards the front, so profile heights
  // become depth: the middle of the disc ends at z 3.1. The bars after it are at 3.2 to stay
  // visible.
  f.shape.paint(kCream).at({-2, 10, 2.6f}, {90, 0, 0}).lathe({{0, 0.5f}, {2.3f, 0.4f}, {2.5f, 0}}, 18).at();
  for (float y : {8.9f, 10.f, 11.1f})
    f.shape.paint(kDark).limb({{-3.4f, y, 3.2f, 0.2f}, {-0.6f, y, 3.2f, 0.2f}}, 1, 5);
  f.shape.paint(kWhite).box({2.6f, 11.4f, 2.6f}, {1.7f, 0.8f, 0.3f}, 0.2f, 1);
  f.shape.paint(kSun).ball({1.7f, 8.7f, 2.9f}, Vec3(0.75f), 9).ball({3.7f, 8.7f, 2.9f}, Vec3(0.75f), 9);
  f.shape.paint(kStone)
      .limb({{4, 13.5f, -1, 0.25f}, {7.4f, 21, -1.6f, 0.18f}}, 1, 6)
      .ball({7.4f, 21, -1.6f}, Vec3(0.45f), 6);
}

// Each line gives the catalogue number, the cells it takes in width and depth, and the builder.
// The tables in firstFurniture.cpp name pieces by these same numbers, so a changed number has to
// change there too.
const Adds comforts([](Workshop& shop) {
  Furniture::add(shop, 13, 2, 1, desk);
  Furniture::add(shop, 14, 1, 1, bedsideTable);
  Furniture::add(shop, 43, 2, 1, piano);
  Furniture::add(shop, 44, 1, 1, washingMachine);
  Furniture::add(shop, 45, 1, 1, radio);
  Furniture::add(shop, 63, 2, 1, aquarium);
  Furniture::add(shop, 64, 1, 1, teddy);
  Furniture::add(shop, 65, 1, 1, wallClock);
  Furniture::add(shop, 66, 1, 1, tulips);
  Furniture::add(shop, 72, 1, 1, toilet);
  Furniture::add(shop, 73, 1, 1, shower);
  Furniture::add(shop, 1005, 1, 1, lantern);
  Furniture::add(shop, 1006, 2, 1, lounger);
  Furniture::add(shop, 1007, 2, 2, appleTree);
});

}  // namespace
}  // namespace content
