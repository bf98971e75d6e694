// What is cooked and baked.
#include <algorithm>
#include <cmath>

#include "content/goods/goods.h"

using namespace engine;

namespace content {
namespace {

// Models cooked and baked food with a Sculptor and lists it by name with the angles and gloss it
// is shown with. Shared parts come first in a dish: bowl or plate sets the base, tier and wedge
// build cakes, and noodlesIn fills a bowl, after which the toppings are placed by height. Those
// heights are plain numbers that depend on the base, so moving a bowl, plate or layer means moving
// what rests on it. Place and paint carry over between calls, which is why builders go back to
// at() before using plain coordinates again.
const Color kChina = rgb(0xfafbff), kDough = rgb(0xf2b765), kCrust = rgb(0xd98a3a), kGreen = rgb(0x62c455);

void friedEgg(Sculptor& on) {
  on.paint(rgb(0x4a4e6c)).lathe({{0, 0}, {7.6f, 0}, {9, 2.2f}, {9.6f, 2.2f}, {8.2f, -1}, {0, -1}}, 48);
  on.limb({{6.8f, 0.8f, 6, 1.2f}, {10.4f, 1.6f, 9.4f, 1.2f}}, 0.8f, 16);
  on.paint(rgb(0xe85a5a)).limb({{10, 1.6f, 9, 1.5f}, {15.6f, 3, 14.2f, 1.7f}}, 0.8f, 20);
  on.at({0, 0.9f, 0}, {-90, 0, 0}).paint(rgb(0xffffff));
  // The radius of the egg white by angle. It stays between 4.7 and 7.3, within the floor of the
  // pan at 7.6. The angle is multiplied by whole numbers only, so the outline closes after a full
  // turn.
  cutOut(on, 0.9f, [](float a) { return 6 + 0.8f * std::cos(3 * a + 0.6f) + 0.5f * std::cos(5 * a); });
  on.at().paint(rgb(0xffb21e)).ball({-0.4f, 1.6f, 0.6f}, {2.7f, 1.9f, 2.7f}, 28);
}

void pancakes(Sculptor& on) {
  plate(on, 11.5f, -4.4f, rgb(0x8fc8ff));
  for (int i = 0; i < 4; ++i) {
    // The pancakes are 2.5 thick but only 2.3 apart, so they press into each other. The remainders
    // shift them a little to make the stack uneven.
    const float y = -3 + 2.3f * float(i);
    on.at({0.5f * float(i % 2), y, -0.3f * float(i % 3)})
        .paint(rgb(0xffd58a))
        .ball({}, {8.2f, 1.25f, 8.2f}, 40);
    // This ball is narrower but rises 0.25 higher than the pale one, which leaves a brown top and
    // a light edge. It is drawn in the frame of the same pancake.
    on.paint(rgb(0xe0953f)).ball({0, 0.35f, 0}, {7.8f, 1.15f, 7.8f}, 40);
  }
  on.at({0, 5.2f, 0}, {-90, 0, 0}).paint(rgb(0xa8521a));
  cutOut(on, 0.45f, [](float a) { return 5.6f + 1 * std::cos(4 * a) + 0.6f * std::cos(7 * a); });
  on.at();
  // Only the direction of x and z counts here, while y says how far the syrup runs down. The drop
  // at (5.4, 2.4, 6.2) ends 8.5 from the middle at height 2.4.
  for (const Vec3 drop : {Vec3(1, 1.2f, 8.3f), {5.4f, 2.4f, 6.2f}, {-4.8f, 0, 6.8f}}) {
    const Vec3 out = normalized(Vec3(drop.x, 0, drop.z));
    on.limb({Vec4(out * 6.2f + Vec3(0, 5, 0), 1.1f), Vec4(out * 8.f + Vec3(0, 4, 0), 1),
             Vec4(out * 8.5f + Vec3(0, drop.y, 0), 1.2f)},
            1, 16);
  }
  on.at({0, 6.3f, 0}, {0, 30, 6}).paint(rgb(0xffe98a)).box({}, {2.2f, 0.9f, 2.2f}, 0.4f).at();
}

// The base of both noodle dishes and the fried rice. The broth lies at y 3, and what goes into the
// bowl is set to that height.
void bowl(Sculptor& on, Color outside, Color stripe, Color broth) {
  on.paint(outside).lathe(
      {{9.4f, 4}, {10.2f, 4}, {9.4f, 0}, {6.4f, -4.6f}, {4.4f, -5.6f}, {4.4f, -6.6f}, {0, -6.6f}}, 48);
  // The stripe follows the slope of the wall a little outside it. On the wall itself it would be
  // hidden or flicker.
  on.paint(stripe).lathe({{10.2f, 2.9f}, {10.15f, 2}, {9.75f, 1}}, 48);
  // A radius of 9.6 reaches past the inner lip at 9.4, so no gap shows from above.
  on.paint(broth).lathe({{0, 3}, {9.6f, 3}}, 48);
}

// Strands that lie in waves on the broth.
void noodlesIn(Sculptor& on, Color light, Color dark) {
  for (int i = 0; i < 13; ++i) {
    // Shortens the strands towards the sides to fit the round bowl: half a strand is about 6.8
    // long at x 0 and 3.7 at x 6.6. The lower bound of zero keeps the root valid if strands are
    // ever laid further out.
    const float x = -6.6f + 1.1f * float(i), half = std::sqrt(std::max(62 - x * x, 0.f)) * 0.86f;
    std::vector<Vec4> way;
    for (int step = 0; step <= 8; ++step) {
      const float part = float(step) / 4 - 1;
      // Nine points from end to end. The strand number shifts the wave so that neighbours do not
      // run alike. The height is 4.5 in the middle and about 3.7 at the ends, above the broth, and
      // the factor 0.9 keeps the root above zero there.
      way.emplace_back(x + 0.8f * std::sin(part * 5 + float(i)),
                       3.3f + 1.2f * std::sqrt(1 - part * part * 0.9f), part * half, 0.62f);
    }
    on.paint(i % 2 ? light : dark);
    // Joins the points with straight rods as thick as the strand. Comparing step + 1 avoids
    // subtracting from an unsigned size.
    for (size_t step = 0; step + 1 < way.size(); ++step)
      on.rod(Vec3(way[step]), Vec3(way[step + 1]), 0.62f, 10);
  }
}

void chopsticks(Sculptor& on) {
  on.paint(rgb(0xb5533a));
  // The second stick starts 1.8 along x from the first and ends lower, so the pair is not
  // parallel.
  for (const float apart : {0.f, 1.8f})
    on.rod({-2 + apart, 4, -2}, {12 + apart * 0.4f, 11 - apart, -7}, 0.55f, 12);
}

void noodleSoup(Sculptor& on) {
  bowl(on, kChina, rgb(0xf2545b), rgb(0xf0a848));
  noodlesIn(on, rgb(0xffe08a), rgb(0xf8cc66));
  chopsticks(on);
  on.at({-3.6f, 4.9f, 3.4f}, {-14, 0, 10}).paint(kChina).ball({}, {2.9f, 1.2f, 2.4f}, 24);
  // The yolk is drawn in the tilted frame of the egg white and so leans with it.
  on.paint(rgb(0xff9f1c)).ball({0, 0.7f, 0}, {1.5f, 0.8f, 1.3f}, 20);
  on.at().paint(kGreen);
  for (const Vec3 at : {Vec3(2, 5, 4), {4.2f, 4.6f, 2.4f}, {0.4f, 5.2f, 1.4f}, {3.2f, 5, 0}, {5.8f, 4.2f, 4}})
    on.ball(at, {0.9f, 0.5f, 0.9f}, 12);
}

void fireNoodles(Sculptor& on) {
  bowl(on, rgb(0x4a4468), rgb(0xffb92e), rgb(0xd02818));
  noodlesIn(on, rgb(0xff8a3c), rgb(0xee5a2a));
  on.paint(rgb(0xf0303c))
      .limb({{5.4f, 5.6f, 4, 1.4f}, {2, 6, 5, 1.5f}, {-1.6f, 5.4f, 5, 0.9f}, {-3.6f, 4.8f, 4.4f, 0.2f}}, 1,
            20);
  on.paint(kGreen)
      .ball({6, 5.7f, 3.8f}, Vec3(1.3f), 16)
      .limb({{6, 5.7f, 3.8f, 0.5f}, {8, 7, 3.4f, 0.4f}}, 1, 10);
  on.paint(rgb(0xff8a1e))
      .limb({{-1, 5, -2, 3.6f}, {-1.4f, 8.6f, -2, 3.3f}, {0.6f, 12.4f, -2, 1.4f}, {0, 15, -2, 0.1f}}, 0.6f,
            24);
  on.limb({{-3.4f, 5, -2, 1.6f}, {-4.4f, 8, -2, 1.4f}, {-4, 11, -2, 0.1f}}, 0.6f, 16);
  on.limb({{2, 5, -2, 1.6f}, {2.8f, 8, -2, 1.3f}, {3.4f, 10.4f, -2, 0.1f}}, 0.6f, 16);
  // The yellow core lies 1.6 nearer the viewer than the orange flames, which would otherwise
  // swallow it.
  on.paint(rgb(0xffdc4a))
      .limb({{-1, 5, -0.4f, 2.2f}, {-1.2f, 7.8f, -0.4f, 1.8f}, {-0.2f, 11, -0.4f, 0.1f}}, 0.5f, 20);
}

// A piece of a round cake, with its point towards the viewer.
void wedge(Sculptor& on, float low, float high, float grown, Color color) {
  // u runs round the three sides and v from the middle of the top, down the wall, to the middle of
  // the bottom. With 60 steps the corners fall exactly on steps and stay sharp.
  on.paint(color).surface(60, 10, [=](float u, float v) {
    constexpr Vec2 kCorners[] = {{0, 9.4f}, {7, -5}, {-7, -5}};
    Vec2 at = onEdge(kCorners, u);
    // The middle third of u is the side opposite the point. The sine is zero at both of its
    // corners, so the curve joins the straight sides, and it bulges by 2.4 halfway.
    if (u > 1 / 3.f && u < 2 / 3.f)
      at.y -= 2.4f * std::sin((u * 3 - 1) * glm::pi<float>());  // the crust is round
    const float in = std::min({v * 10, (1 - v) * 10, 1.f});
    const Vec2 middle{0, -1};
    // Scales about a point inside the slice. The first and last tenth of v shrink to that point
    // and close top and bottom; grown widens the whole layer, so 0.03 makes a filling stand out by
    // 3 percent.
    at = middle + (at - middle) * (in < 1 ? in * (1 + grown) : 1 + grown);
    // The height stays at high up to v 0.1 and at low from v 0.9, which keeps the closing faces
    // flat.
    return Vec3(at.x, glm::mix(high, low, std::clamp((v - 0.1f) / 0.8f, 0.f, 1.f)), at.y);
  });
}

void cakeSlice(Sculptor& on) {
  const Color sponge = rgb(0xffcf7a), cream = rgb(0xfff8f0), jam = rgb(0xf2546e);
  on.at({}, {0, -50, 0});
  // Each layer starts at the height where the one below ends. A change to one height has to be
  // made in both.
  wedge(on, -6, -3.2f, 0, sponge);
  wedge(on, -3.2f, -2.2f, 0.03f, jam);
  wedge(on, -2.2f, -1.2f, 0.03f, cream);
  wedge(on, -1.2f, 1.6f, 0, sponge);
  wedge(on, 1.6f, 3.4f, 0.06f, rgb(0xffb3cf));
  on.at().paint(cream);
  // The cream and the strawberry are placed in plain coordinates, so their spot, 3 from the middle
  // towards the crust, is turned by the same -50 degrees as the slice.
  const Vec3 top = fromEuler({0, -50, 0}) * Vec3(0, 0, -3);
  on.ball(top + Vec3(0, 3.8f, 0), {3, 1.4f, 3}, 24);
  strawberry(on, top + Vec3(0, 7, 0), 0.62f, {180, 0, 0});
}

// Builds a cookie lying flat and tilts it as a whole. Turns of about 60 degrees around x bring its
// upper face towards the viewer.
void cookie(Sculptor& on, Vec3 at, Vec3 euler) {
  on.at(at, euler).paint(rgb(0xdd9a4e)).ball({}, {7, 1.7f, 7}, 40);
  on.paint(rgb(0xecb266)).ball({0, 0.4f, 0}, {6.3f, 1.5f, 6.3f}, 40);
  on.paint(rgb(0x66381f));
  for (int i = 0; i < 9; ++i)
    on.ball(sown(i, 9, 5.4f) + Vec3(0, 1.7f - 0.09f * float(i), 0), {1.05f, 0.7f, 1.05f}, 12);
  on.at();
}

void cookies(Sculptor& on) {
  cookie(on, {4, 3.4f, -4}, {62, 0, -14});
  cookie(on, {-3, -2.2f, 2}, {56, 0, 8});
}

void tier(Sculptor& on, float radius, float low, float high, Color color, Color cream) {
  on.paint(color).lathe({{0, high}, {radius - 0.7f, high}, {radius, high - 0.7f}, {radius, low}, {0, low}},
                        48);
  on.paint(cream);
  // Rounded down, so 8.4 gives 18 blobs and 3.5 gives 7, which keeps them about 3 apart on tiers
  // of different size. A radius too small for one blob gives 0 and the loop is skipped, so nothing
  // is divided by it.
  const int blobs = int(radius * 2.2f);
  for (int i = 0; i < blobs; ++i) {
    const float a = kTurn * float(i) / float(blobs);
    on.ball({std::cos(a) * radius, high - 0.5f, std::sin(a) * radius}, {1.2f, 1.1f, 1.2f}, 12);
  }
}

void weddingCake(Sculptor& on) {
  plate(on, 11, -10, rgb(0xffd166));
  // The tiers meet at y -4 and 1, the top of one being the bottom of the next.
  tier(on, 8.4f, -9.6f, -4, rgb(0xfff7f2), rgb(0xff9cc0));
  tier(on, 5.9f, -4, 1, rgb(0xffc2d8), rgb(0xffffff));
  tier(on, 3.5f, 1, 5.4f, rgb(0xfff7f2), rgb(0xff9cc0));
  on.at({0, 8.6f, 0}, {0, -25, 0}, Vec3(2.8f)).paint(rgb(0xee3558));
  cutOut(on, 0.45f, heart);
  on.at();
}

void birthdayCake(Sculptor& on) {
  plate(on, 11, -7, rgb(0x7fd0f0));
  tier(on, 8.6f, -6.6f, 1, rgb(0xffa2c4), rgb(0xffffff));
  // The band bulges to 8.85, just outside the side of the cake at 8.6.
  on.paint(rgb(0xffffff)).lathe({{8.75f, -2.2f}, {8.85f, -3}, {8.75f, -3.8f}}, 48);
  const int candles[] = {0x4fb0f5, 0xffd23e, 0x7fd66a, 0xa98aff, 0xff7a5a};
  for (int i = 0; i < 5; ++i) {
    // The candles are 72 degrees apart, the first at 10.8. Their circle of 5 leaves the middle
    // free for the strawberry.
    const float a = kTurn * (float(i) + 0.15f) / 5;
    const Vec3 at{std::cos(a) * 5, 1, std::sin(a) * 5};
    on.at(at).paint(rgb(uint32_t(candles[i]))).rod({0, 0, 0}, {0, 6, 0}, 0.8f, 16);
    on.paint(rgb(0xffb020)).limb({{0, 6.6f, 0, 1}, {0, 8, 0, 0.9f}, {0, 10.2f, 0, 0.1f}}, 1, 16);
  }
  on.at();
  strawberry(on, {0, 3, 0}, 0.62f, {180, 0, 0});
}

void croissant(Sculptor& on) {
  for (int i = -4; i <= 4; ++i) {
    // Nine pieces lie on an arc of radius 8, and each is turned to run along it. They are 2.7
    // apart and reach 2.5 to either side, so they overlap. The thickness falls from 4.7 in the
    // middle to about 2 at the tips.
    const float a = float(i) * 0.34f, thick = 4.7f - 0.17f * float(i * i);
    on.at({std::sin(a) * 8, std::cos(a) * 8, 0}, {0, 0, -glm::degrees(a)})
        .paint(rgb(i % 2 ? 0xeaa045 : 0xf3b255));
    on.ball({}, {2.5f, thick, thick}, 28);
  }
  on.at();
}

// Spreads count things evenly along x, each in the middle of its share, at a fixed height and
// depth. With half.x 11 and 9 things they run from -9.8 to 9.8. It ends in the plain frame,
// whatever put has set.
void fill(Sculptor& on, Vec3 half, int count, const std::function<void(Vec3 at, int i)>& put) {
  for (int i = 0; i < count; ++i)
    put({half.x * (2 * (float(i) + 0.5f) / float(count) - 1), half.y, half.z}, i);
  on.at();
}

void baguette(Sculptor& on) {
  const Vec3 turned{0, 0, 24};
  // Places a part as if the bread lay level, then turns both its place and its angles by 24
  // degrees. Adding the angles works because the turns used are all about z. The return type must
  // be written out: a deduced one would be a copy, and the shapes would go into that.
  const auto lay = [&](Vec3 at, Vec3 more = {}) -> Sculptor& {
    return on.at(fromEuler(turned) * at, turned + more);
  };
  lay({0, -2.4f, 0}).paint(kCrust).block({}, {13, 2.8f, 4.6f}, 1.5f, 40);
  lay({0, -1.2f, 0}).paint(rgb(0xfff0cc)).block({}, {12.4f, 1.8f, 4.7f}, 1.5f, 40);
  // The lettuce reaches z 5.8 and the tomato 5.4, further out than the bread, so the filling shows
  // between the halves.
  fill(on, {11, 0.4f, 4.2f}, 9, [&](Vec3 at, int i) {
    lay(at).paint(rgb(i % 2 ? 0x7ad65c : 0x58bd48)).ball({}, {1.9f, 0.9f + 0.3f * float(i % 2), 1.6f}, 16);
  });
  fill(on, {8.6f, 1.5f, 3.4f}, 4, [&](Vec3 at, int) {
    lay(at).paint(rgb(0xf04a44)).ball({}, {2.4f, 0.7f, 2}, 20);
  });
  lay({0, 3.2f, -0.6f}).paint(rgb(0xe8a04a)).block({}, {13, 3, 4.4f}, 1.4f, 40);
  fill(on, {8, 5.4f, 1.4f}, 4, [&](Vec3 at, int) {
    lay(at, {0, 0, -34}).paint(rgb(0xffdda0)).ball({}, {0.7f, 2, 1.8f}, 16);
  });
  on.at();
}

void springRolls(Sculptor& on) {
  plate(on, 11.5f, -3, rgb(0x7fd0c0));
  const Vec3 places[] = {{-3.2f, -0.4f, 3.4f}, {2.6f, -0.4f, -1.4f}, {-0.6f, 3.6f, 0.6f}};
  for (const Vec3 at : places) {
    on.at(at, {0, 34, 0})
        .paint(rgb(0xe79a3e))
        .limb({{-7, 0, 0, 2.5f}, {0, 0, 0, 2.7f}, {7, 0, 0, 2.5f}}, 1, 24);
    on.paint(rgb(0xffcf85));
    for (const float x : {-4.2f, 0.f, 4.2f})
      on.at(at + fromEuler({0, 34, 0}) * Vec3(x, 0.1f, 0), {0, 34, 62}), hoop(on, 2.65f, 0.2f);
  }
  on.at({7.4f, -1, 5.6f}).paint(kGreen);
  for (int i = 0; i < 5; ++i) on.ball(sown(i, 5, 1.8f) + Vec3(0, 0.5f * float(i % 2), 0), Vec3(1.1f), 12);
  on.at();
}

void friedRice(Sculptor& on) {
  bowl(on, rgb(0x4f9bf0), rgb(0xffffff), rgb(0xffe9b0));
  on.paint(rgb(0xffe0a0)).ball({0, 3, 0}, {8.8f, 4.8f, 8.8f}, 32);
  const int colors[] = {0xfff6dc, 0xffecc0, 0xfff6dc, 0xff8a3c, 0xffecc0,
                        0x5cc24e, 0xfff6dc, 0xfff6dc, 0xf2606a};
  for (int i = 0; i < 190; ++i) {
    Vec3 at = sown(i, 190, 8.6f);
    // Lifts the grain onto the mound below it: 77.4 is about 8.8 squared, the mound's radius. In
    // the middle the height is 7.8, at the border of 8.6 about 4. The lower bound keeps the root
    // valid.
    at.y = 3 + 4.8f * std::sqrt(std::max(1 - (at.x * at.x + at.z * at.z) / 77.4f, 0.f));
    // These three remainders are the places of the orange, green and red colours in the list
    // above, which become round pieces. Reordering the colours means changing them too.
    const bool isRice = i % 9 != 3 && i % 9 != 5 && i % 9 != 8;
    on.at(at, {0, float(i * 77 % 180), 0}).paint(rgb(uint32_t(colors[i % 9])));
    on.ball({}, isRice ? Vec3(0.95f, 0.5f, 0.5f) : Vec3(0.9f), isRice ? 8 : 12);
  }
  on.at();
}

void corn(Sculptor& on) {
  on.at({}, {0, 0, -28})
      .paint(rgb(0xf2b324))
      .limb({{0, 10, 0, 1.6f}, {0, 4, 0, 3.4f}, {0, -6, 0, 3.9f}}, 1, 24);
  for (int row = 0; row < 13; ++row)
    for (int i = 0; i < 12; ++i) {
      // The ear narrows towards its tip: the first row at y 10.4 has a radius of 1.6, and from the
      // ninth row on it is the full 3.9. The highest y is 10.4, so the root never gets a negative
      // number.
      const float a = kTurn * float(i) / 12, y = 10.4f - 1.36f * float(row),
                  wide = 3.9f * std::sqrt(std::min((12.4f - y) / 12, 1.f));
      // Adding row and column lets the paler kernels run in slanting lines.
      on.paint(rgb((i + row) % 5 ? 0xffd23e : 0xffdf6c))
          .ball({std::cos(a) * wide, y, std::sin(a) * wide}, {0.95f, 0.8f, 0.95f}, 10);
    }
  for (int i = 0; i < 5; ++i) {
    const float a = kTurn * (float(i) + 0.2f) / 5, x = std::cos(a), z = std::sin(a);
    on.paint(rgb(i % 2 ? 0x58b84a : 0x76cf58))
        .limb({{0, -9.6f, 0, 1.8f},
               {x * 4.2f, -6, z * 4.2f, 2.6f},
               {x * 5.4f, -1, z * 5.4f, 2},
               {x * 7.6f, 3.4f, z * 7.6f, 0.2f}},
              0.4f, 16);
  }
  on.limb({{0, -9, 0, 1.2f}, {0, -12, 0, 1}}, 1, 12).at();
}

void dumplings(Sculptor& on) {
  on.paint(rgb(0xd9a05a)).lathe({{9.6f, -0.4f}, {11, -0.4f}, {11, -5}, {0, -5}}, 48, 1);
  on.paint(rgb(0xb97a3c));
  for (const float y : {-1.2f, -4.4f}) on.at({0, y, 0}), hoop(on, 11, 0.6f, 48);
  // The floor reaches 10 and so ends under the rim, which begins at 9.6.
  on.at().paint(rgb(0xf0cf98)).lathe({{0, -1.6f}, {10, -1.6f}}, 48);
  const Vec3 places[] = {{-4.6f, 0.4f, 3.2f}, {4.6f, 0.4f, 3.2f}, {0, 0.8f, -4.2f}};
  for (const Vec3 at : places) {
    on.at(at).paint(rgb(0xfffaf0)).surface(60, 20, [](float u, float v) {
      // b runs from the top to the bottom of the dumpling. top is 1 at the peak and 0 from the
      // widest ring down, so the folds and the pulled-up tip affect the upper half only.
      const float a = u * kTurn, b = v * glm::pi<float>(), top = std::max(std::cos(b), 0.f);
      // Ten folds, strongest near the top and gone at the widest ring. The 60 steps around give
      // six to a fold; far fewer would lose the shape.
      const float away = 4.5f * std::sin(b) * (1 + 0.09f * std::cos(10 * a) * top * 1.6f);
      // The fourth power lifts only the very tip, to 5.2 at the peak but by just 0.1 where top is
      // 0.5.
      return Vec3(away * std::cos(a), 3.6f * std::cos(b) + 1.6f * top * top * top * top, away * std::sin(a));
    });
    on.paint(rgb(0xf3dfc2)).ball({0, 5, 0}, {0.9f, 0.6f, 0.9f}, 12);
  }
  on.at();
}

void lobster(Sculptor& on) {
  const Color red = rgb(0xf0432f), dark = rgb(0xcc2a22);
  // This lean holds for the whole animal, since the frame is reset only at the end.
  on.at({}, {0, 0, -16}).paint(red).ball({0, 2.6f, 0}, {4.6f, 5.6f, 3.4f}, 28);
  for (int i = 0; i < 5; ++i)
    on.paint(i % 2 ? red : dark)
        .ball({0, -2.6f - 1.7f * float(i), 0}, {4 - 0.42f * float(i), 1.7f, 2.9f - 0.25f * float(i)}, 24);
  on.paint(red);
  for (const float x : {-2.8f, 0.f, 2.8f})
    on.limb({{0, -10, 0, 0.9f}, {x, -13.4f + std::abs(x) * 0.3f, 0, 1.7f}}, 0.5f, 16);
  // Both sides are built from the same numbers, with side mirroring x. Claws, legs, feelers and
  // eyes therefore stay symmetric.
  for (const float side : {-1.f, 1.f}) {
    on.paint(dark).limb({{side * 2.6f, 5, 0, 1}, {side * 6.6f, 5.6f, 0, 1}, {side * 7.4f, 9, 0, 1.1f}}, 1,
                        16);
    on.paint(red).ball({side * 7.8f, 11.4f, 0}, {3.5f, 3.7f, 2.2f}, 24);
    on.limb({{side * 8.8f, 12, 0, 2.3f}, {side * 9.4f, 15.4f, 0, 1.6f}, {side * 7.8f, 17.6f, 0, 0.3f}}, 0.8f,
            16);
    on.limb({{side * 6, 12, 0, 1.7f}, {side * 4.9f, 14.4f, 0, 1.1f}, {side * 5.6f, 16.2f, 0, 0.3f}}, 0.8f,
            16);
    for (int i = 0; i < 3; ++i)
      on.paint(dark).limb({{side * 3, 2 - 2 * float(i), 0, 0.8f},
                           {side * 6.6f, 1.6f - 2.4f * float(i), 0, 0.8f},
                           {side * 7.6f, -0.6f - 2.4f * float(i), 0, 0.5f}},
                          1, 12);
    on.paint(dark).limb({{side * 1.2f, 7, 1, 0.5f}, {side * 2.4f, 10, 1, 0.45f}, {side * 2, 13, 1, 0.4f}}, 1,
                        16);
    on.paint(rgb(0xffffff))
        .ball({side * 1.9f, 6.6f, 2.4f}, Vec3(1.5f), 16)
        .paint(rgb(0x2a2438))
        .ball({side * 1.9f, 6.8f, 3.4f}, Vec3(0.9f), 12);
  }
  on.at();
}

}  // namespace

// Built once on the first call, like any static local, and shared by reference afterwards. Dishes
// that are best seen from above get a larger pitch, such as 48 for the pan, while upright ones
// like the corn leave it at its default.
const Goods& dishes() {
  static const Goods all{{"friedEgg", {friedEgg, {.yaw = 0, .pitch = 48, .gloss = 0.3f}}},
                         {"pancakes", {pancakes, {.pitch = 24, .gloss = 0.25f}}},
                         {"noodleSoup", {noodleSoup, {.yaw = 0, .pitch = 32, .gloss = 0.25f}}},
                         {"fireNoodles", {fireNoodles, {.yaw = 0, .pitch = 26, .gloss = 0.25f}}},
                         {"cakeSlice", {cakeSlice, {.pitch = 22, .gloss = 0.15f}}},
                         {"cookies", {cookies, {.yaw = 0, .gloss = 0.1f}}},
                         {"weddingCake", {weddingCake, {.pitch = 16, .gloss = 0.15f}}},
                         {"birthdayCake", {birthdayCake, {.pitch = 20, .gloss = 0.15f}}},
                         {"croissant", {croissant, {.yaw = 12}}},
                         {"baguette", {baguette, {.yaw = 10, .pitch = 20, .gloss = 0.15f}}},
                         {"springRolls", {springRolls, {.yaw = 0, .pitch = 34, .gloss = 0.2f}}},
                         {"friedRice", {friedRice, {.pitch = 24, .gloss = 0.1f}}},
                         {"corn", {corn, {.yaw = 0}}},
                         {"dumplings", {dumplings, {.yaw = 0, .pitch = 34, .gloss = 0.15f}}},
                         {"lobster", {lobster, {.yaw = 0}}}};
  return all;
}

}  // namespace content
