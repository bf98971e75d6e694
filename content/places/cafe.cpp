// A café under the trees: a counter, and four tables where one sits down to order.
#include <cmath>
#include <sstream>

#include "client/base/maps.h"
#include "content/home/Furniture.h"
#include "content/places/Grounds.h"
#include "content/places/beyond.h"
#include "content/places/details.h"
#include "content/places/streetThings.h"

using namespace engine;
using namespace content::paint;

namespace content {
namespace {

const Color kGlow{1, 0.8f, 0.45f, 1}, kBoard{0.2f, 0.28f, 0.27f, 1}, kChocolate{0.48f, 0.3f, 0.23f, 1},
    kPink{1, 0.68f, 0.74f, 1}, kPaleSky{0.7f, 0.84f, 0.95f, 1};

void floor(Grounds& cafe) {
  constexpr float kPlank = 12.8f, kFrom = -112, kTo = 104;
  const Color planks[]{{0.87f, 0.68f, 0.5f, 1}, {0.83f, 0.63f, 0.45f, 1}, {0.9f, 0.72f, 0.54f, 1}};
  cafe.disc({0, 0}, 1200, {0.58f, 0.8f, 0.5f, 1}, 0, Cover::Lawn);
  // A base 6 wider and longer than the planks together. It shows as a rim around them and through
  // the gaps of 0.8 between them. Layers are told apart by height: lawn 0, base 0.1, planks 0.16,
  // rug from 0.2 on.
  cafe.path({{0, kFrom - 3}, {0, kTo + 3}}, 20 * kPlank + 6, kWood, 0.1f);
  for (int i = 0; i < 20; ++i) {
    const float x = kPlank * (float(i) - 9.5f);
    // Doubling i makes the colours go 0, 2, 1 and round again, so planks side by side always
    // differ.
    cafe.path({{x, kFrom}, {x, kTo}}, kPlank - 0.8f, planks[i * 2 % 3], 0.16f);
  }
  const Color rings[]{kCoral, kCream, kMint, kCream};  // a rug
  // Smaller discs lie 0.03 higher, so that of the larger ones only a ring 7 wide stays visible.
  for (int i = 0; i < 4; ++i) cafe.disc({0, 44}, 36 - 7 * float(i), rings[i], 0.2f + 0.03f * float(i));
}

// All around, with the path on which one comes from the shops.
void meadow(Grounds& cafe) {
  cafe.daisies({380, 300});
  // The path starts at 107, where the base of the terrace ends, so no lawn shows between them.
  cafe.path({{0, 107}, {0, 250}, {70, 430}, {-50, 700}, {40, 1150}}, 44, {0.95f, 0.87f, 0.72f, 1}, 0.12f,
            Cover::Gravel);
  beyond::hills(cafe, -900);
  beyond::country(cafe);
  beyond::wood(cafe, {{{-620, -400}, {620, -400}, 13},
                      {{-250, -210}, {-330, 40}, 4},
                      {{250, -210}, {330, 40}, 4},
                      {{-450, -300}, {-560, 150}, 6},
                      {{450, -300}, {560, 150}, 6}});
}

// --- What there is to eat

void cake(Sculptor& it, Vec3 at, Color dough, Color cream) {
  it.at(at).paint(kWhite).lathe({{0, 3}, {8, 3.4f}, {8, 2.6f}, {1.4f, 2}, {1.4f, 0.6f}, {4, 0}}, 18);
  it.paint(dough).lathe({{0, 9}, {6.4f, 9}, {6.4f, 9}, {6.4f, 3.4f}, {6.4f, 3.4f}}, 18);
  it.paint(cream).lathe({{0, 10.6f}, {6, 10.4f}, {7, 9}, {6.6f, 7.6f}}, 18);
  // Six steps of 1.0472 radians make a full turn; the two numbers have to change together.
  for (int i = 0; i < 6; ++i) {
    const float a = float(i) * 1.0472f;
    it.paint(cream).ball({std::sin(a) * 4.6f, 10.8f, std::cos(a) * 4.6f}, {1.5f, 1.2f, 1.5f}, 6);
    it.paint({0.9f, 0.25f, 0.28f, 1}).ball({std::sin(a) * 4.6f, 12.4f, std::cos(a) * 4.6f}, Vec3(1.1f), 6);
  }
  it.at();
}

void cupcake(Sculptor& it, Vec3 at, Color cream) {
  it.at(at).paint(kChocolate).lathe({{0, 4}, {3.4f, 4}, {2.4f, 0}, {0, 0}}, 10);
  it.paint(cream).lathe({{0, 9.4f}, {1.2f, 8.4f}, {2.2f, 7.4f}, {2.2f, 6.6f}, {3.6f, 5.4f}, {3.4f, 3.8f}},
                        12);
  it.paint({0.9f, 0.25f, 0.28f, 1}).ball({0, 9.8f, 0}, Vec3(1.1f), 6).at();
}

void doughnut(Sculptor& it, Vec3 at, Color glaze) {
  const auto ring = [&](float up, float thick, Color color) {
    it.paint(color).surface(14, 8, [&](float u, float v) {
      const float a = -u * 6.2832f, b = v * 6.2832f, out = 3.4f + thick * std::cos(b);
      return Vec3(std::cos(a) * out, up + thick * 0.8f * std::sin(b), std::sin(a) * out);
    });
  };
  it.at(at, {62, 0, 0});  // it leans, so that one sees its hole
  ring(0, 2, kLightWood);
  // The glaze is a slightly thinner ring, raised by 0.5. It tops the dough, 2.02 against 1.6, but
  // stays inside it at the sides, 5.3 against 5.4, so dough shows below it.
  ring(0.5f, 1.9f, glaze);
  it.at();
}

// --- Where it is sold

// Its wall is dark, so that one can read the waiter's name before it.
void kiosk(Grounds& cafe) {
  // This builds straight into the shape of the place, in its coordinates. The frame is shared with
  // whatever is added later, so it has to be reset after turned or shifted parts.
  auto& it = cafe.shape;
  it.paint(lamplit({0.68f, 0.5f, 0.34f, 1})).box({0, 30, -104}, {62, 30, 2}, 0.8f, 1);
  for (const float x : {-62.f, 62.f}) it.paint(kWhite).box({x, 25, -88}, {2.2f, 25, 16}, 1, 1);
  it.paint(kMint).box({0, 11.6f, -74}, {60, 11.6f, 8}, 1.6f);
  for (int i = 0; i < 5; ++i)
    it.paint({0.67f, 0.91f, 0.82f, 1}).box({-46 + 23 * float(i), 11.4f, -65.8f}, {9.6f, 8, 0.6f}, 0.5f, 1);
  it.paint(kLightWood).box({0, 24, -73}, {63, 1.2f, 11}, 1);
  for (const float y : {36.f, 46.f}) it.paint(kLightWood).box({-22, y, -99}, {34, 0.8f, 4}, 0.5f, 1);
  const Color cups[]{kCoral, kWhite, kSun, kSky};
  // Seven cups to a shelf. Their feet are at 36.8 and 46.8, the tops of the boards, which are
  // centred at 36 and 46 and 0.8 thick to either side.
  for (int i = 0; i < 14; ++i)
    it.paint(cups[i % 4])
        .at({-50 + 9 * float(i % 7), i < 7 ? 36.8f : 46.8f, -98})
        .lathe({{0, 4.4f}, {2.4f, 4.6f}, {1.7f, 0}, {0, 0}}, 8);
  it.at();
  it.paint({0.8f, 0.82f, 0.88f, 1})
      .box({-50, 32, -76}, {8, 7, 6}, 1.6f)
      .paint(kCoral)
      .box({-50, 40, -76}, {8.8f, 1.6f, 6.8f}, 1);  // the coffee machine
  it.paint(kDark).box({-50, 29, -69.6f}, {5, 2.6f, 0.8f}, 0.5f, 1);
  // The top of the board above: 24 + 1.2. The doughnuts get 4 more because they are built around
  // their middle, while the cakes stand on their foot.
  const float counter = 25.2f, before = -70;
  cake(it, {-34, counter, before}, kPink, kWhite);
  cupcake(it, {-20, counter, before}, kPink);
  cupcake(it, {-12, counter, before}, kMint);
  doughnut(it, {-1, counter + 4, before}, kPink);
  doughnut(it, {9, counter + 4, before}, kChocolate);
  cake(it, {23, counter, before}, kChocolate, kCream);
  constexpr int kStripes = 14;
  constexpr float kWide = 9.4f;
  for (int i = 0; i < kStripes; ++i) {
    // The 6.5 centres fourteen stripes. The tilt lowers the front end, and the ball that ends a
    // stripe in a scallop is placed in the same tilted frame, so it follows the slope.
    it.paint(i % 2 ? kWhite : kCoral).at({kWide * (float(i) - 6.5f), 54, -74}, {20, 0, 0});
    it.box(Vec3(0), {kWide / 2, 0.8f, 19}, 0.4f, 1).ball({0, -0.6f, 18.6f}, {kWide / 2, 3.4f, 0.9f}, 8);
  }
  // The frame is still that of the last stripe; without the reset the bulbs would be shifted and
  // tilted with it.
  it.at().paint(shining(kGlow));
  // An odd i gives a seam between two stripes, 9.4 * (i - 7), so seven bulbs hang at every second
  // seam from -56.4 to 56.4.
  for (int i = 1; i < kStripes; i += 2) it.ball({kWide * (float(i) - 7), 44.6f, -56.6f}, Vec3(1.3f), 7);
  cafe.blockBox({-66, -108}, {66, -63});
}

// What there is today: it stands on two legs, and leans back.
void chalkboard(Grounds& cafe, Vec2 at) {
  constexpr Vec3 kLean{-10, 8, 0};
  Sculptor it;
  it.at(Vec3(0), kLean).paint(kLightWood).box({0, 13, 0}, {10.4f, 13, 0.8f}, 0.6f, 1);
  it.paint(kBoard).box({0, 14, 0.5f}, {8.8f, 10.4f, 0.7f}, 0.3f, 1);
  const Color chalks[]{kCream, kPink, kCream, kMint};
  for (int i = 0; i < 4; ++i) {
    it.paint(chalks[i]).box({1.4f, 12.4f - 2.4f * float(i), 1.2f}, {4.6f - float(i % 2), 0.4f, 0.2f}, 0.2f,
                            1);
    it.box({-5.4f, 12.4f - 2.4f * float(i), 1.2f}, {0.8f, 0.6f, 0.2f}, 0.2f, 1);
  }
  // The back leg starts 10 behind and leans the other way. Both boards come to about z = -5 at the
  // top, so they meet there like a trestle.
  it.at({0, 0, -10}, {12, 8, 0}).paint(kLightWood).box({0, 12, 0}, {9, 12, 0.6f}, 0.5f, 1);
  // A position given to at is not turned by the angles given with it, so the point on the board is
  // turned by hand. The 1.2 is the board's front, 0.5 + 0.7.
  it.paint(Color(1)).at(fromEuler(kLean) * Vec3(0, 19, 1.2f), kLean, Vec3(4.6f)).add(*relief(Emblem::Cup));
  cafe.addModel("chalkboard", it.finish());
  cafe.put("chalkboard", at, 8);
}

void cat(Grounds& cafe, Vec3 at) {  // asleep, with its tail around it
  const Color fur{0.86f, 0.58f, 0.36f, 1}, stripes{0.6f, 0.36f, 0.24f, 1};
  auto& it = cafe.shape.at(at, {0, 20, 0}).paint(fur);
  // A paint at the end of a chain is meant for the loop after it: here the stripes, further down
  // the dark of the closed eyes.
  it.ball({0, 3.4f, 0}, {7, 3.8f, 5}, 14).ball({5.6f, 4, 3}, {3.5f, 3, 3.1f}, 12).paint(stripes);
  for (const float x : {-4.2f, -1.6f, 1.f})
    it.limb({{x, 5, -3.6f, 0.7f}, {x, 7, 0, 0.8f}, {x, 5.4f, 3.4f, 0.6f}}, 0.6f, 5);
  for (const float side : {4.f, 7.4f}) it.limb({{side, 6, 3, 1.2f}, {side, 8.6f, 3, 0.2f}}, 1, 5);
  it.limb({{-6.4f, 2, 1, 1.2f}, {-3, 1.4f, 5.4f, 1.2f}, {2, 1.4f, 6.6f, 0.8f}}, 1, 6);
  it.paint(kWhite).ball({5.8f, 3, 5.6f}, {1.6f, 1.1f, 1}, 7).paint(kDark);
  for (const float side : {4.3f, 7.2f}) it.box({side, 4.4f, 5.8f}, {0.8f, 0.22f, 0.3f}, 0.2f, 1);
  it.paint(kPink).ball({5.8f, 3.6f, 6.5f}, {0.5f, 0.35f, 0.3f}, 5).at();
}

// --- Where one sits

MeshPtr chair(Color cushion) {
  Sculptor it;
  it.paint(kWood).box({0, 6.4f, 0}, {6.2f, 0.8f, 6.2f}, 0.7f);
  it.limb({{-5.6f, 6, -5.6f, 0.8f},
           {-5.4f, 17, -6.4f, 0.8f},
           {0, 20.4f, -6.8f, 0.8f},
           {5.4f, 17, -6.4f, 0.8f},
           {5.6f, 6, -5.6f, 0.8f}},
          1, 6);
  // The legs spread by a tenth towards the floor, from 5 under the seat to 5.5.
  for (const float x : {-5.f, 5.f})
    for (const float z : {-5.f, 5.f}) it.limb({{x * 1.1f, 0, z * 1.1f, 0.7f}, {x, 6, z, 0.7f}}, 1, 5);
  it.paint(cushion).box({0, 7.6f, 0.4f}, {5.8f, 1, 5.6f}, 1).box({0, 13, -5.6f}, {4.6f, 3.8f, 1}, 1);
  return it.finish();
}

// Whoever sits there is seen from the front.
void table(Grounds& cafe, Vec2 at, Color cloth, Color runner, const std::string& chair) {
  constexpr Vec2 kAside{15, -11};
  constexpr float kYaw = 54;
  Sculptor it;
  it.paint(kWood).lathe({{1.4f, 13}, {1.4f, 2}, {7, 0.8f}, {7, 0}}, 12);
  it.paint(cloth).lathe({{0, 14.4f}, {10.4f, 14.4f}, {11, 13.6f}}, 28);
  // Fourteen folds over 56 steps leave four steps to a fold, just enough to catch its crest, its
  // trough and the slopes between.
  it.surface(56, 4, [](float u, float v) {  // it hangs down in folds
    const float a = u * kTurn, fold = 0.5f + 0.5f * std::cos(a * 14);
    // At the top the radius is 10.6 all around, hidden under the edge of the cloth at 11. At the
    // hem it swings between 11.4 and 12.7, and the parts that stand out hang 0.7 lower.
    const float out = 10.6f + v * (0.8f + 1.3f * fold);
    return Vec3(std::cos(a) * out, 14 - v * (4.2f + 0.7f * fold), std::sin(a) * out);
  });
  it.paint(runner).lathe({{0, 14.9f}, {6, 14.8f}, {6.4f, 14.2f}}, 20);
  it.paint(kSky).lathe({{0.9f, 18.4f}, {0.7f, 17.6f}, {1.6f, 15.8f}, {1.2f, 14.6f}}, 10);  // a vase
  for (const auto& [x, high, petals] : {std::tuple(-1.5f, 22.4f, kCoral), {1.7f, 21.2f, kPink}}) {
    it.paint(kLeaf).rod({x * 0.2f, 18, 0}, {x, high, 0.4f}, 0.25f, 4);
    street::blossom(it, {x, high, 0.8f}, {x * 0.2f, 0.4f, 1}, 1.9f, petals);
  }
  it.paint(kWhite).limb({{4, 14, 3, 1.1f}, {4, 17, 3, 1.1f}}, 1, 6);  // a candle
  it.paint(shining(kGlow)).ball({4, 19.2f, 3}, {1, 1.6f, 1}, 8);
  // Put as a mesh without a name, since its colours differ from call to call; the chairs come by
  // name and must have been added as models before.
  cafe.put(it.finish(), at);
  cafe.light(at, 62, kGlow);
  cafe.block(at, 10);
  for (const float side : {-1.f, 1.f}) {
    // Only x is mirrored, so both chairs stand 11 behind the table. From 15 aside and 11 back the
    // table lies at atan(15 / 11) = 53.7 degrees, so kYaw turns them to face it and has to follow
    // kAside.
    const Vec2 place = at + kAside * Vec2(side, 1);
    cafe.block(place, 4);
    cafe.seat(chair, place, -side * kYaw);
  }
}

// Over the tables, from the counter's roof to a post on each side.
void bulbs(Grounds& cafe) {
  for (const float side : {-1.f, 1.f}) {
    const Vec2 post{side * 122, -16};
    const std::string name = side < 0 ? "leftBulbs" : "rightBulbs";
    Sculptor it;
    it.paint(kWhite).limb({{0, 0, 0, 1.2f}, {0, 42, 0, 1.2f}}, 1, 7);
    // The points count from the post, where the model is put. On the +x side the far end is thus
    // at 122 - 64 = 58 and z = -16 - 72 = -88, over the counter. The two sides are mirrored, hence
    // two models.
    details::lampString(it, {side * -64, 52, -72}, {0, 42, 0}, 6, 8, 1.6f, {kGlow});
    cafe.addModel(name, it.finish());
    cafe.put(name, post, 3);
  }
}

// A box along the edge of the terrace.
MeshPtr flowerBox() {
  Sculptor it;
  it.paint(kWood).box({0, 2.6f, 0}, {17, 2.6f, 5}, 0.8f);
  it.paint(kLightWood).box({0, 5, 0}, {17.6f, 0.7f, 5.6f}, 0.5f, 1);
  // The line runs from x = 17 to -17, so length has to be 34 as well. Its height of 5.2 lies
  // inside the rim, which ends at 5.7.
  street::hedge(it, {.line = [](float along) { return Vec3(17 - 34 * along, 5.2f, 0); },
                     .length = 34,
                     .petals = {kCoral, kWhite, kLilac}});
  return it.finish();
}

Bytes makeCafe() {
  Grounds cafe(maps::kCafe, {320, 320});
  cafe.hasDays = true;
  cafe.moon.y = 0.024f;
  // Models are named before the calls below that put or seat them; table in particular relies on
  // coral and sky.
  cafe.addModel("tree", things::tree({0.46f, 0.74f, 0.44f, 1}, 58));
  cafe.addModel("blossom", things::tree({1, 0.72f, 0.8f, 0.78f}, 50));
  cafe.addModel("parasol", things::parasol(kCoral));
  cafe.addModel("bush", things::bush({0.45f, 0.72f, 0.4f, 1}, {1, 0.95f, 0.95f, 1}));
  cafe.addModel("flowerBox", flowerBox());
  cafe.addModel("coral", chair(kCoral));
  cafe.addModel("sky", chair(kSky));
  floor(cafe);
  meadow(cafe);
  kiosk(cafe);
  chalkboard(cafe, {-38, 0});
  cat(cafe, {-24.5f, 0, -54});
  for (const float x : {-52.f, 0.f, 52.f}) cafe.light({x, -60}, 110, {1, 0.76f, 0.45f, 1});  // the counter
  cafe.light({0, 20}, 150, {1, 0.74f, 0.42f, 1});
  bulbs(cafe);
  for (const float side : {-1.f, 1.f}) {
    table(cafe, {side * 76, -18}, kCream, kMint, "coral");
    cafe.put("parasol", {side * 76, -48}, 3);  // hides no face
    table(cafe, {side * 70, 50}, kPaleSky, kPink, "sky");
    // The boxes cover 37 to 71 and 77 to 111 on either side, which leaves the middle of the edge
    // open for the way out. Adding and taking away 17 after the sign keeps the lower corner first
    // on both sides.
    for (const float x : {54.f, 94.f}) {
      cafe.put("flowerBox", {side * x, 98}, 0);
      cafe.blockBox({side * x - 17, 94}, {side * x + 17, 102});
    }
  }
  for (int i = 0; i < 13; ++i) {
    // Thirteen trees from -138 to 138, a blossoming one at every third place. They stand within
    // the strip behind the counter that is blocked below.
    const float x = -138 + 23 * float(i);
    cafe.put(i % 3 ? "tree" : "blossom", {x, -134 + 8 * std::sin(x)}, 8, x);
  }
  for (float z = -84; z < 110; z += 24)
    for (const float x : {-140.f, 140.f}) cafe.put("bush", {x, z}, 7, z * 5);
  // Nobody leaves the terrace for the meadow around it.
  cafe.blockBox({-160, -160}, {-130, 160});
  // The strips reach 160, half of the 320 given to Grounds, and overlap at the corners so that no
  // gap stays between them.
  cafe.blockBox({130, -160}, {160, 160});
  cafe.blockBox({-160, -160}, {160, -112});
  cafe.wayOut("mapsv11", {0, 97}, 31, kSun, Emblem::Shops);
  // One arrives 42 inside the way out, clear of the tables, which stand at 70 and 76 to the sides.
  cafe.arrival("mapsv11", {0, 55});
  cafe.add(R"(<Object name="posJoin" position="0 0 45"/>)");
  return cafe.write();
}

// The function is handed over, not called here, so the place is built when the shop asks for its
// bytes.
const Adds cafe([](Workshop& shop) { shop.addBuiltIn("Data/Android/ImgMap8.bytes", makeCafe); });

}  // namespace
}  // namespace content
