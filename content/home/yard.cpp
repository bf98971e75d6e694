// Things for the yard, with stables and their animals; the numbers are those of furniture.xml.
#include <sstream>

#include "content/animals/Animal.h"
#include "content/home/Furniture.h"
#include "content/models.h"
#include "content/xml.h"

using namespace engine;
using namespace content::paint;

namespace content {
namespace {

// Box takes half sizes, so legs at height 4 with half height 4 run from the ground up to 8 and end
// inside the slats, which fill 7.6 to 8.8. The seats at 8.9 lie just above the slats; whoever
// moves one must move the other.
void bench(Furniture& f) {
  for (float x : {-12.f, 12.f}) {
    f.shape.paint(kDark).box({x, 4, 0}, {0.8f, 4, 4.6f}, 0.5f).box({x, 12, -5}, {0.8f, 6, 0.7f}, 0.5f);
  }
  f.shape.paint(kWood);
  for (float z : {-3.f, 0.f, 3.f}) f.shape.box({0, 8.2f, z}, {14.6f, 0.6f, 1.2f}, 0.5f);
  for (float y : {12.f, 15.4f}) f.shape.box({0, y, -4.2f}, {14.6f, 1.2f, 0.5f}, 0.45f);
  for (const float x : {-12.f, 12.f}) f.spots.push_back({{x, 1.4f}, {13, 26}});
  f.addSeat({6.5f, 8.9f, 0});
  f.addSeat({-6.5f, 8.9f, 0});
}

const Color kSandstone{0.92f, 0.86f, 0.78f, 1};  // warm at night too

void flowerBed(Furniture& f) {
  f.shape.paint(kSandstone)
      .box({0, 1.6f, 0}, {14.8f, 1.6f, 6.8f}, 1)
      .paint(kEarth)
      .box({0, 3, 0}, {13.4f, 0.6f, 5.6f}, 0.5f);
  const Color petals[] = {kCoral, kSun, kLilac, kWhite, kSky};
  // Six stand in a row, so 17 leave the last row one short. The division and remainder must stay
  // integer: flower 16 gets column 4 and row 2, thus x 6.8 and z 3.8. As 6 is even, i % 2 shifts
  // the same columns in every row, and the gaps between them alternate between 5.6 and 3.6.
  for (int i = 0; i < 17; ++i) {
    const float x = -11.6f + float(i % 6) * 4.6f + float(i % 2), z = -3.8f + float(i / 6) * 3.8f,
                high = 7 + float(i * 7 % 4);
    f.shape.paint(kLeaf)
        .limb({{x, 3, z, 0.35f}, {x, high, z, 0.25f}}, 1, 6)
        .ball({x + 0.9f, 4.6f, z}, {1.1f, 0.4f, 0.7f}, 8);
    // Five colours against six flowers in a row shift the colours by one column from row to row,
    // so that equal ones don't stand behind each other.
    f.shape.paint(petals[i % 5])
        .ball({x, high, z}, {1.5f, 0.7f, 1.5f}, 10)
        .paint(kSun)
        .ball({x, high + 0.5f, z}, Vec3(0.6f), 8);
  }
}

void fountain(Furniture& f) {
  f.spots.push_back({{0, 5}, {66, 66}});
  // The pairs are radius and height, from the inner rim over the top and down the outside to the
  // axis. The rim starts at radius 12 and height 4.4, while the water below reaches 12.8 at height
  // 4, so the water's edge is hidden under the stone.
  f.shape.paint(kSandstone).lathe({{12, 4.4f}, {14.6f, 5}, {15, 4}, {14.4f, 0.6f}, {14, 0}, {0, 0}}, 28);
  f.shape.lathe({{0, 15.6f}, {6.8f, 16}, {7, 15}, {2.4f, 12.4f}, {1.7f, 8}, {2.6f, 3}}, 20);
  const auto water = [&](float radius, float high) {  // darker at its edge, with rings where drops fall
    const Color deep = kWater * Color(0.8f, 0.86f, 0.93f, 0.85f), crest{0.84f, 0.95f, 1, 0.8f};
    // At night a lamp shines below it.
    f.shape.paint(deep).lathe({{radius * 0.84f, high}, {radius, high}}, 24);
    // The inner disc ends at 0.84 of the radius, just where the darker edge begins. Both are
    // see-through, so an overlap would show as a band of its own.
    f.shape.paint(kWater * Color(1, 1, 1, 0.75f)).lathe({{0, high}, {radius * 0.84f, high}}, 24);
    // The rings lie 0.1 above the water; in the same plane they would flicker against it.
    for (const float ring : {0.42f, 0.66f})
      f.shape.paint(crest).lathe({{radius * ring, high + 0.1f}, {radius * (ring + 0.05f), high + 0.1f}}, 24);
  };
  water(12.8f, 4);
  water(6.3f, 16.1f);
  f.shape.paint({0.84f, 0.95f, 1, 0.8f});
  f.shape.limb({{0, 15, 0, 0.8f}, {0, 21, 0, 0.5f}}, 1, 8).ball({0, 21, 0}, {1.3f, 0.9f, 1.3f}, 10);
  for (int i = 0; i < 6; ++i) {  // it falls over the rim
    const float a = float(i) * 1.0472f;
    const Vec3 out{std::sin(a), 0, std::cos(a)};
    const Vec3 aside = 0.6f * Vec3(out.z, 0, -out.x);
    // Outwards the ribbon moves evenly with v, downwards with its square, as falling water does;
    // that bend is why v has 6 steps. It goes from radius 6.6 at height 16.3 to 10.6 at 4.1, just
    // above the lower water and into the middle of the splash drawn next. Its half width grows
    // from 0.3 to 0.66 along "aside", which is level and at right angles to "out".
    f.shape.surface(1, 6, [&](float u, float v) {  // a ribbon that widens
      return out * (6.6f + 4 * v) + Vec3(0, 16.3f - 12.2f * v * v, 0) +
             aside * ((1 - 2 * u) * (0.5f + 0.6f * v));
    });
    f.shape.ball(out * 10.6f + Vec3(0, 4.1f, 0), {1.7f, 0.4f, 1.7f}, 7);
  }
}

void mailbox(Furniture& f) {
  f.shape.paint(kWhite).limb({{0, 0.6f, 0, 0.9f}, {0, 15, 0, 0.9f}}, 1, 10).paint(kCoral);
  f.shape.box({0, 17.6f, 0}, {3.4f, 3, 4.8f}, 2.4f, 4)
      .paint(kSun)
      .box({3.8f, 19.6f, 1}, {0.3f, 1.8f, 0.4f}, 0.2f)
      .box({3.8f, 20.8f, 2}, {0.3f, 0.7f, 1.2f}, 0.2f);
}

// --- Stables: a hut on fenced straw, which looks right by night too. The animals live around "posJ" and eat
// at "posF".

// Upright boards on all four sides, up to the roof, with dark joints between them.
void boards(Sculptor& it, Vec3 middle, Vec2 half, float ridge, float eaves, Color color) {
  constexpr float kBoard = 3, kJoint = 0.2f;
  for (int side = 0; side < 4; ++side) {
    // Sides 0 and 2 are the gables and run along x, sides 1 and 3 run along z. "wide" is half the
    // width of the side, "out" its distance from the middle, so the two halves change places with
    // each turn.
    const float wide = side % 2 ? half.y : half.x, out = side % 2 ? half.x : half.y;
    // For the hut's gable, 15 to each side, this gives 28 at x 0, 22.5 at 7.5 and 17 at 15. The
    // other sides are level.
    const auto top = [&](float x) { return side % 2 ? eaves : glm::mix(ridge, eaves, std::abs(x) / wide); };
    // The dark backing. A surface of one step has a straight upper edge, so each side needs two of
    // them that meet under the ridge; a single one would run from eaves to eaves and cut the peak
    // off.
    const auto board = [&](float from, float to, float before) {
      it.surface(1, 1, [&](float u, float v) {
        // u goes from right to left and v downwards, so the cross product of the two points away
        // from the wall. Swapping "to" and "from" turns the board's face inwards.
        const float x = glm::mix(to, from, u);
        return Vec3(x, glm::mix(top(x), 0.f, v), out + before);
      });
    };
    it.at(middle, {0, 90 * float(side), 0}).paint(color * Color(0.62f, 0.56f, 0.56f, 1));
    board(-wide, 0, 0);
    board(0, wide, 0);
    // Rounding before doubling keeps the count even, and no board with its straight top spans the
    // peak. A gable 15 to each side gets 10 boards of 3; a side of 10 gets 6 of 3.33, as the width
    // gives way to the count.
    const int count = int(std::round(wide / kBoard)) * 2;  // the ridge is above a joint
    for (int i = 0; i < count; ++i) {
      const float from = wide * (2 * float(i) / float(count) - 1), to = from + 2 * wide / float(count);
      const float shade = 1 - 0.05f * float(i * 5 % 3);
      it.paint(color * Color(shade, shade, shade, 1)).surface(1, 1, [&](float u, float v) {
        // Each edge gives up 0.2, so 0.4 of the backing shows between two boards. The tops are
        // taken at the shortened ends and still follow the slope.
        const float x = glm::mix(to - kJoint, from + kJoint, u);
        return Vec3(x, glm::mix(top(x), 0.f, v), out + 0.2f);
      });
    }
  }
  it.at();
}

// The hut fills the rear of the stable, from z -28 to -8, and leaves the ground before it to the
// animals. Its parts are set by hand to the ridge of 28 and the eaves of 17: changing these moves
// the walls, but not the roof, the posts or the window.
void hut(Sculptor& it, Color walls, Color roof) {
  constexpr float kMiddle = -18, kFront = kMiddle + 10, kRidge = 28, kEaves = 17;
  boards(it, {0, 0, kMiddle}, {15, 10}, kRidge, kEaves, walls);
  it.paint(kWhite);
  for (const float x : {-15.f, 15.f})
    for (const float z : {kMiddle - 10, kFront}) it.box({x, 8.4f, z}, {1, 8.6f, 1}, 0.4f, 1);
  for (const float side : {-1.f, 1.f}) {
    // A plank goes 4.6 out and 3.1 down from the last one, a slope of 34 degrees, but is itself
    // tilted by only 29. So its lower edge stays above the upper edge of the next: for the first
    // two these are at about 25.5 and 25.3.
    for (int row = 0; row < 4; ++row) {  // each over the next lower one
      const float shade = row % 2 ? 0.94f : 1;
      it.at({side * (2.7f + 4.6f * float(row)), 26.9f - 3.1f * float(row), kMiddle}, {0, 0, side * -29})
          .paint(roof * Color(shade, shade, shade, 1))
          .box(Vec3(0), {3, 0.8f, 12.6f}, 0.5f, 1);
    }
    it.at({side * 9.4f, 21.2f, kFront + 2.4f}, {0, 0, side * -34}).paint(kWhite);
    it.box(Vec3(0), {11.2f, 1.1f, 0.5f}, 0.3f, 1);  // along the gable
  }
  it.at().paint(roof * Color(0.86f, 0.84f, 0.84f, 1)).box({0, 29, kMiddle}, {1.5f, 0.9f, 12.8f}, 0.7f, 1);

  // It is open: one looks into the dark between its posts, and the door leans on the wall.
  it.paint({0.3f, 0.21f, 0.2f, 1}).box({0, 6, kFront}, {4.6f, 6, 0.5f}, 0.2f, 1);
  it.paint({0.94f, 0.78f, 0.42f, 1}).ball({0, 0.6f, kFront + 0.4f}, {4.4f, 2.2f, 1}, 10);  // straw
  it.paint(kWhite).box({0, 12.6f, kFront + 0.6f}, {6.2f, 0.9f, 0.9f}, 0.3f, 1);
  for (const float x : {-5.3f, 5.3f}) it.box({x, 6, kFront + 0.6f}, {0.9f, 6.4f, 0.8f}, 0.3f, 1);
  // From here to the next placement all is measured from the middle of the door.
  it.at({10, 6.2f, kFront + 1}).paint(roof).box(Vec3(0), {3.6f, 5.6f, 0.4f}, 0.2f, 1).paint(kWhite);
  for (const float y : {-4.f, 4.f}) it.box({0, y, 0.5f}, {3.6f, 0.6f, 0.3f}, 0.2f, 1);
  it.rod({-3, -3.6f, 0.5f}, {3, 3.6f, 0.5f}, 0.55f, 4);
  // Turned by 90 degrees about x, the lathe's axis points out of the wall. Heights become
  // distances from it: the frame stands out 0.8, the glass 1, and the bars cross before it along x
  // and z.
  it.at({0, 19, kFront}, {90, 0, 0}).paint(kWhite).lathe({{0, 0.8f}, {3.4f, 0.8f}, {3.4f, 0}}, 18, 1);
  it.paint(lamplit({0.62f, 0.84f, 0.96f, 1})).lathe({{0, 1}, {2.5f, 1}, {2.5f, 0.8f}}, 18, 1);
  it.paint(kWhite).box({0, 1, 0}, {0.3f, 0.3f, 2.6f}, 0.1f, 1).box({0, 1, 0}, {2.6f, 0.3f, 0.3f}, 0.1f, 1);
  it.at();
}

void trough(Sculptor& it, Vec3 at) {
  it.at(at).paint(kWood);
  for (const float side : {-1.f, 1.f}) {
    it.box({side * 6.8f, 2.2f, 0}, {0.5f, 2.4f, 3}, 0.3f, 1);
    // The long sides lean out by 18 degrees, so that the trough is wider at the top. The placement
    // goes back to the trough afterwards, as the next end board and the floor are measured from
    // there.
    it.at(at + Vec3(0, 2.7f, side * 2.4f), {side * 18, 0, 0})
        .box(Vec3(0), {6.8f, 1.7f, 0.4f}, 0.3f, 1)
        .at(at);
  }
  it.paint(kDarkWood).box({0, 1.6f, 0}, {6.6f, 0.5f, 2.2f}, 0.2f, 1).at();
}

void stable(Furniture& f, Color walls, Color roof) {
  constexpr float kHalf = 31;
  f.shape.paint({0.83f, 0.7f, 0.47f, 1}).box({0, 0.2f, 0}, {kHalf, 0.4f, kHalf}, 0.3f);
  for (int i = 0; i < 70; ++i) {  // loose straw
    // Steps of 2.4 radians with a root for the distance spread the straws evenly instead of
    // crowding them in the middle. The last lies 3.5 * sqrt(69), about 29, out and so within the
    // fence at 31. In z the spread is 0.8 of that about z 5, thus at most 28.3.
    const float a = float(i) * 2.4f, out = 3.5f * std::sqrt(float(i)), turn = a * 3.7f;
    const Vec3 way{std::sin(turn), 0, std::cos(turn)}, aside{way.z, 0, -way.x};
    f.shape.paint(i % 3 ? Color(0.95f, 0.83f, 0.55f, 1) : Color(0.72f, 0.57f, 0.36f, 1))
        .surface(1, 1, [&](float u, float v) {
          // At 0.75 the straws lie above the ground's top, which is at 0.6.
          return Vec3(std::sin(a) * out, 0.75f, 5 + 0.8f * std::cos(a) * out) + way * (2.4f * (v - 0.5f)) +
                 aside * (0.5f * (0.5f - u));
        });
  }
  f.shape.paint(kWhite);
  for (float side : {-kHalf, kHalf})
    for (float at = -kHalf; at <= kHalf; at += kHalf / 2) {
      f.shape.box({side, 4, at}, {0.9f, 4, 0.9f}, 0.6f, 1);
      // Only the middle post of the front is left out. There the rails end at 15 to each side,
      // which leaves a gate of 30 between the posts at 15.5.
      if (side < 0 || at != 0) f.shape.box({at, 4, side}, {0.9f, 4, 0.9f}, 0.6f, 1);
    }
  for (float y : {3.f, 6.f}) {
    for (float side : {-kHalf, kHalf}) f.shape.box({side, y, 0}, {0.4f, 0.7f, kHalf}, 0.35f, 1);
    f.shape.box({0, y, -kHalf}, {kHalf, 0.7f, 0.4f}, 0.35f, 1);
    for (float side : {-1.f, 1.f})
      f.shape.box({side * 23, y, kHalf}, {8, 0.7f, 0.4f}, 0.35f, 1);  // the gate is open
  }
  hut(f.shape, walls, roof);
  trough(f.shape, {23.4f, 0.4f, -5});  // behind the animals, as one sees them
  // The food is a part of its own and not in f.shape with the trough that holds it.
  f.part("food").paint(kSun).ball({23.4f, 3.6f, -5}, {6, 1.2f, 2.2f});
  f.addPoint("posJ", {0, 0.8f, 8});
  f.addPoint("posF", {20, 0.8f, -4});
}

// --- Animals. "0" is a young one, "1" a grown one, "2" one that has something to give, and "3" that. In a
// bubble above the ill is what they need.
void makeAnimal(AssetPack& pack, const Animal& animal, Color youngFur, void (*gift)(Sculptor& on),
                void (*change)(Animal& young) = nullptr) {
  const std::string& id = pack.id();
  Sculptor present, pill;
  gift(present);
  // The bubble hangs above the head of the grown animal and returns its middle, where the pill is
  // put. Its red half is a little thicker than the white one and covers its end.
  const Vec3 middle = addBubble(pill, {0, animal.headPlace().y + animal.head + 2, 0}, 3.4f);
  pill.at(middle, {0, 0, 40});
  pill.paint(shining({0.8f, 0.82f, 0.92f, 1})).limb({{0, -1.4f, 0, 0.9f}, {0, 0.1f, 0, 0.9f}});
  pill.paint(shining({0.95f, 0.3f, 0.34f, 1})).limb({{0, 0.4f, 0, 1}, {0, 1.4f, 0, 1}});
  Animal young = animal;
  young.fur = youngFur;
  young.head *= 1.12f;
  // This comes last, so a change has the final word: the chick's head would be 2 * 1.12 = 2.24,
  // but hatch makes it 2.5. Without one, the young differs in fur and head alone.
  if (change) change(young);
  // It alters the mesh it is given and hands the same one back, so that it can be wrapped around
  // meshOf below.
  const auto lit = [](const MeshPtr& mesh) {  // their colours for health take no light
    mesh->findBounds();
    lightUp(*mesh, {0.8f, 0.78f, 0.82f});
    return mesh;
  };
  // The three stages share one set of moves, made from the grown animal and not from the young
  // one.
  Model model = modelOf(
      animal, {{"1", lit(meshOf(animal))}, {"0", lit(meshOf(young))}, {"2", lit(meshOf(animal, 1.06f))}},
      movesOf(animal));
  // So that its picture for the shops isn't lit twice.
  for (Model::Material& each : model.materials) each.shader = "Mirel/DefaultNoLight";
  pack.add(model);
  pack.add(content::modelOf(present.finish(), "3"), "gift");
  pack.add(content::modelOf(pill.finish(), "ill"), "pill");
  // The first six places take the id, the last one the shadow, which grows with the body. The
  // files "gift" and "pill" and the nodes "3" and "ill" must be those added above.
  pack.setTemplate(xml(
      R"(<Model file="{}" name="{}"><Animation clip="{}#idle, {}#walk, {}#hungry, {}#harvest"/><Model file="gift" node="3"/><Model file="pill" node="ill"/>{}</Model>)",
      id, id, id, id, id, id, spotBelow({0, 0.1f, 0}, {animal.body.x * 3.6f, animal.body.z * 3.2f})));
}

// The gifts are modelled about their own origin and stand on height 0: the egg has its middle at 2
// and is 2 high to each side.
void egg(Sculptor& on) { on.paint(kCream).ball({0, 2, 0}, {1.5f, 2, 1.5f}); }
void milk(Sculptor& on) {
  on.paint(kWhite)
      .lathe({{1, 6}, {1.1f, 5}, {1.9f, 4}, {2, 0.4f}, {1.8f, 0}, {0, 0}})
      .paint(kSky)
      .ball({0, 6.1f, 0}, {1.2f, 0.4f, 1.2f}, 10);
}
void wool(Sculptor& on) {
  on.paint(kWhite).ball({0, 2.6f, 0}, {2.8f, 2.4f, 2.8f}).ball({1.6f, 3.4f, 0.8f}, Vec3(1.6f));
}

const Color kBeak{1, 0.62f, 0.2f, 1};

// The comb and the drops below the beak are in multiples of the head and move with it. The tail
// feathers start from the body's size, but their lengths are fixed.
void plumage(Sculptor& on, const Animal& animal) {
  on.follow({"head"}).paint({0.95f, 0.3f, 0.3f, 1});
  for (int i = -1; i <= 1; ++i)
    on.ball(animal.headPlace() + Vec3(0, 1.1f - 0.1f * float(i * i), 0.34f * float(i) + 0.1f) * animal.head,
            Vec3(0.18f, 0.42f, 0.26f) * animal.head, 8);
  for (const float side : {-0.13f, 0.13f})
    on.ball(animal.headPlace() + Vec3(side, -0.48f, 0.98f) * animal.head,
            Vec3(0.12f, 0.2f, 0.1f) * animal.head, 10);
  const Vec3 back(0, animal.middle() + animal.body.y * 0.3f, -animal.body.z * 0.7f);
  on.follow({"tail"}).paint(animal.fur * Color(0.94f, 0.94f, 0.94f, 1));  // as the wings
  for (int i = -1; i <= 1; ++i)
    on.limb({Vec4(back, 1.2f), Vec4(back + Vec3(0.5f * float(i), 1.3f, -1.1f), 1.1f),
             Vec4(back + Vec3(0.9f * float(i), 2.4f - 0.4f * float(i * i), -1.7f), 0.75f)},
            0.8f, 10);
}
// A chick is round, and has a tuft of down.
void hatch(Animal& young) {
  young.belly = {1, 0.95f, 0.7f, 1};
  young.body = {2.8f, 2.5f, 2.7f};
  young.head = 2.5f;
  young.headHigh = 3.3f;
  // This replaces the hen's plumage, so a chick has neither comb nor tail feathers. The fur is
  // read from the animal passed in, which is the young one with its own colour.
  young.more = [](Sculptor& on, const Animal& animal) {
    on.follow({"head"}).paint(animal.fur);
    for (const float side : {-1.f, 0.f, 1.f})
      on.limb(
          {Vec4(animal.headPlace() + Vec3(0, 0.85f, 0) * animal.head, 0.34f),
           Vec4(animal.headPlace() + Vec3(0.2f * side, 1.2f - 0.08f * std::abs(side), -0.05f) * animal.head,
                0.16f)},
          1, 10);
  };
}

void cowsBack(Sculptor& on, const Animal& animal) {
  on.follow({"head"}).paint(kCream);
  for (float side : {-1.f, 1.f})
    on.limb({Vec4(animal.headPlace() + Vec3(side * 0.6f, 0.7f, 0) * animal.head, 0.5f),
             Vec4(animal.headPlace() + Vec3(side * 0.9f, 1.25f, 0.1f) * animal.head, 0.15f)},
            1, 8);
  on.follow({"body"}).paint(kDark);
  const Vec3 middle(0, animal.middle(), 0);
  // Places and sizes are fractions of the body, so the patches stay on its flanks when it changes.
  // The two differ, or the sides would mirror each other.
  on.ball(middle + animal.body * Vec3(0.72f, 0.3f, -0.3f), animal.body * Vec3(0.3f, 0.42f, 0.3f), 12);
  on.ball(middle + animal.body * Vec3(-0.66f, 0.42f, 0.25f), animal.body * Vec3(0.32f, 0.42f, 0.32f), 12);
}
void fleece(Sculptor& on, const Animal& animal) {
  on.follow({"body"}).paint(kWhite);
  for (int i = 0; i < 26; ++i) {
    // Points in a spiral over a ball: y goes down in equal steps and r keeps each at distance 1
    // from the middle. The half step keeps y between -1 and 1, so the root is never of a negative
    // number. Tufts below -0.5 are skipped: 20 of 26 remain, and the belly is bare.
    const float a = float(i) * 2.4f, y = 1 - 2 * (float(i) + 0.5f) / 26, r = std::sqrt(1 - y * y);
    if (y < -0.5f) continue;
    on.ball(Vec3(0, animal.middle(), 0) + animal.body * Vec3(r * std::cos(a), y, r * std::sin(a)) * 0.95f,
            Vec3(1.6f), 8);
  }
  on.follow({"head"}).ball(animal.headPlace() + Vec3(0, 0.85f, -0.1f) * animal.head,
                           Vec3(0.7f, 0.4f, 0.6f) * animal.head, 12);
}

// Each line gives a number, the cells across and deep, and what builds it. The shapes are not
// scaled to their cells here: a bench for 2 by 1 is 29 wide, a stable for 4 by 4 is 62.
const Adds yard([](Workshop& shop) {
  Furniture::add(shop, 1001, 2, 1, bench);
  Furniture::add(shop, 1002, 2, 1, flowerBed);
  Furniture::add(shop, 1003, 2, 2, fountain);
  Furniture::add(shop, 1004, 1, 1, mailbox);
  Furniture::add(shop, 1101, 4, 4, [](Furniture& f) {
    stable(f, {0.97f, 0.86f, 0.64f, 1}, {0.84f, 0.46f, 0.4f, 1});
  });
  Furniture::add(shop, 1102, 4, 4, [](Furniture& f) { stable(f, kWhite, kSky); });
  Furniture::add(shop, 1103, 4, 4, [](Furniture& f) { stable(f, kMint, kLilac); });

  shop.addPack(AssetKind::HouseModel, 1201, [](AssetPack& pack) {
    // Fields that aren't named keep the defaults of Animal, and C++ wants the named ones in the
    // order in which they are declared. Of the three animals only this one passes a change for its
    // young.
    makeAnimal(pack,
               {.fur = kWhite,
                .belly = kWhite,
                .accent = kBeak,
                .body = {2.6f, 2.7f, 3},
                .leg = 1.6f,
                .legWidth = 0.5f,
                .head = 2,
                .headHigh = 3.6f,
                .ears = Animal::NoEars,
                .tail = Animal::Stub,
                .hasTwoLegs = true,
                .more = plumage},
               {1, 0.86f, 0.42f, 1}, egg, hatch);
  });
  shop.addPack(AssetKind::HouseModel, 1202, [](AssetPack& pack) {
    makeAnimal(pack,
               {.fur = kWhite,
                .belly = {1, 0.76f, 0.74f, 1},
                .accent = kDark,
                .body = {4.2f, 4, 6.4f},
                .leg = 4,
                .legWidth = 1.4f,
                .head = 3.8f,
                .headHigh = 3.4f,
                .snout = 1.2f,
                .more = cowsBack},
               {1, 0.97f, 0.92f, 1}, milk);
  });
  shop.addPack(AssetKind::HouseModel, 1203, [](AssetPack& pack) {
    makeAnimal(pack,
               {.fur = {0.36f, 0.32f, 0.36f, 1},
                .belly = {0.42f, 0.38f, 0.42f, 1},
                .accent = kDark,
                .body = {3.4f, 3.3f, 4.6f},
                .leg = 2.8f,
                .head = 2.9f,
                .snout = 0.8f,
                .tail = Animal::Stub,
                .more = fleece},
               {0.62f, 0.57f, 0.57f, 1}, wool);
  });
});

}  // namespace
}  // namespace content
