// What covers all from the shoulders to the knees or feet: dresses, suits and pyjamas.
#include "content/people/Skeleton.h"
#include "content/people/tailor.h"

using namespace engine;

namespace content {
namespace {

// --- Dresses

void summerDress(Sculptor& it, const Colors& colors) {
  // One cut serves the skirt, its border and the dots, so that all three lie on the same folds.
  const Skirt cut{.length = 6.6f, .width = 4.7f, .folds = 10, .deep = 0.025f, .slope = 1.1f};
  leggings(it, shade(colors[0], 0.9f), 6.6f);
  top(it, colors[0], {.hem = 11.2f, .width = 2.5f, .collar = colors[1], .ends = colors[1]});
  skirt(it, cut, {.to = 0.9f, .columns = 50, .rows = 6});
  it.paint(colors[1]);
  // The border starts at 0.9, where the skirt ends, with the same 50 columns, so that the two
  // edges meet point for point.
  skirt(it, cut, {.from = 0.9f, .columns = 50, .rows = 1});
  dots(it, cut, 12, 4, 0.36f);
  belt(it, 11.7f, 2.55f);
  it.follow({"spine1"});
  bow(it, {0, 11.8f, 2.35f}, 1);
}

// From a heart-shaped neckline down to the waist, over a yoke of another colour.
void bodice(Sculptor& it, Color color, Color yoke) {
  const Top cut{.hem = 11.2f, .width = 2.5f, .sleeve = 0, .bands = {{14, color}}, .collar = yoke};
  top(it, yoke, cut);
  it.paint(color)
      .follow({"spine1", "spine2", "spine3"})
      .surface(28, 3, [on = clothOf(cut)](float u, float v) {
        // While u goes from 0 to 1, `around` goes from pi at the back through 0 in front to -pi.
        // The sine is 0 in the middle and greatest near 0.68 to either side, which gives the two
        // arcs of the heart.
        const float around = glm::pi<float>() * (1 - 2 * u), heart = std::abs(std::sin(around * 2.3f));
        // The edges stand in falling order, so this is 1 in front and 0 from 1.6 on, which keeps
        // the further waves of the sine off the back. At 0.68 it is about 0.79, and the neckline
        // rises there from 14.6 to about 14.6 + 0.95 * 0.79 = 15.35.
        const float front = glm::smoothstep(1.6f, 0.3f, std::abs(around));
        // The upper and lower edges lie almost on the top below, so that no gap shows there.
        return on(around, glm::mix(14.6f + 0.95f * heart * front, 12.3f, v),
                  v > 0.01f && v < 0.99f ? 0.14f : 0.02f);
      });
}

void gown(Sculptor& it, const Colors& colors) {
  const Skirt cut{.length = 10, .width = 5.7f, .folds = 10, .deep = 0.03f, .slope = 0.85f, .train = 0.12f};
  const Color pale = glm::mix(colors[0], Color(1), 0.6f);
  // Parts of a turn. The coloured skirt goes from 0.365 round the back to 1.135, which is 0.135 of
  // the next turn, and the pale panel fills 0.135 to 0.365: together just one turn.
  constexpr float kFront = 0.25f, kOpen = 0.115f, kSeam = 0.008f;
  leggings(it, pale, 1.8f);
  bodice(it, colors[0], pale);
  it.paint(colors[0]);
  puffs(it);
  skirt(it, cut, {.to = 0.94f, .begin = kFront + kOpen, .end = kFront + 1 - kOpen, .columns = 50, .rows = 8});
  it.paint(pale);
  skirt(it, cut, {.begin = kFront - kOpen, .end = kFront + kOpen, .columns = 14, .rows = 8});
  it.paint(colors[1]);
  skirt(it, cut,
        {.from = 0.94f, .begin = kFront + kOpen, .end = kFront + 1 - kOpen, .columns = 50, .rows = 1});
  // Two narrow strips, raised by 0.18, cover the lines where panel and skirt meet: 0.127 to 0.143
  // and 0.357 to 0.373.
  for (const float side : {-1.f, 1.f})
    skirt(it, cut,
          {.lift = 0.18f,
           .begin = kFront + side * kOpen - kSeam,
           .end = kFront + side * kOpen + kSeam,
           .columns = 2,
           .rows = 8});
  belt(it, 11.6f, 2.75f);
  it.follow({"spine1"});
  bow(it, {0, 11.8f, 2.35f}, 0.9f);
}

// Long and white, with lace over it, a little train, and a great bow behind.
void weddingDress(Sculptor& it, const Colors& colors) {
  const Skirt cut{.length = 10.2f, .width = 5.8f, .folds = 9, .deep = 0.035f, .slope = 0.8f, .train = 0.2f};
  leggings(it, colors[0], 1.8f);
  bodice(it, colors[0], colors[1]);
  it.paint(colors[0]);
  puffs(it);
  // The columns are a multiple of the 9 folds, 7 for each here and 6 in the upper layer, so that
  // the folds come out alike.
  skirt(it, cut, {.to = 0.95f, .columns = 63, .rows = 8});
  it.paint(colors[1]);
  skirt(it, cut, {.from = 0.95f, .columns = 63, .rows = 1});
  it.paint(colors[0]);
  skirt(it, cut, {.to = 0.5f, .lift = 0.35f, .columns = 54, .rows = 4});
  it.paint(colors[1]);
  // The lift and the columns have to be those of the layer above, or its border would come away
  // from it.
  skirt(it, cut, {.from = 0.5f, .to = 0.56f, .lift = 0.35f, .columns = 54, .rows = 1});
  it.paint(colors[2]);
  belt(it, 11.6f, 2.75f);
  it.follow({"hip", "spine1"});
  bow(it, {0, 11.7f, -2.5f}, 1.7f);
}

// --- Suits

// A white shirt with a bow tie between satin lapels.
void suit(Sculptor& it, const Colors& colors) {
  constexpr float kNeck = 17.1f, kClosed = 12.3f;
  const Color white = rgb(0xfafbff);
  const Top cut{.hem = 9.1f, .width = 3.3f, .sleeve = 0.9f, .loose = 0.1f, .collar = white, .ends = white};
  const Cloth on = clothOf(cut);
  it.paint(shade(colors[0], 0.92f));
  legs(it, 1.7f, 1.42f, 1.32f);
  top(it, colors[0], cut);
  // bendWithHem gets this number below, so it has to be read before the shirt is added.
  const size_t first = it.size();
  it.follow({"hip", "spine1", "spine2", "spine3"});
  it.paint(white).surface(6, 6, [&](float u, float v) {
    return on(glm::mix(0.62f, 0.02f, v) * (1 - 2 * u), glm::mix(kNeck, kClosed, v), 0.07f);
  });
  it.paint(colors[1]);
  onBothSides([&](float side, const std::string&) {
    patch(it, on, 4, 8, 0.26f, [&](float across, float down) {
      // At the neck the middle is at 0.72 and the half width 0.12, so the inner edge at 0.60
      // covers the shirt's edge at 0.62. A lapel is widest a little before halfway down, and ends
      // 0.2 below the shirt's point to cover that too.
      const float middle = glm::mix(0.72f, 0.1f, down),
                  half = 0.26f * std::sin(glm::pi<float>() * (0.15f + 0.8f * down));
      return Vec2(side * middle + across * half, glm::mix(kNeck, kClosed - 0.2f, down));
    });
  });
  for (const float y : {11.7f, 10.5f}) disc(it, on(0, y, 0.12f), 0.3f);
  bendWithHem(it, first);
  it.paint(colors[2]);
  bow(it, on(0, 16.35f, 0.35f), 0.85f);
  patch(it, on, 3, 3, 0.25f, [](float across, float down) {  // a handkerchief
    return Vec2(-0.98f + 0.15f * across, 15.2f - 0.7f * down);
  });
}

void tracksuit(Sculptor& it, const Colors& colors) {
  // The trousers are a look of their own, found by name; at() throws if that name is gone.
  clothesLooks().at("legs.joggers")(it, colors);
  // Each band holds from its height down to the next, which makes a broad stripe from 14.4 to 13.7
  // and a narrow one from 13.4 to 13.1.
  const Top cut{.sleeve = 0.95f,
                .loose = 0.15f,
                .bands = {{14.4f, colors[1]}, {13.7f, colors[0]}, {13.4f, colors[1]}, {13.1f, colors[0]}},
                .collar = colors[1],
                .ends = colors[1]};
  top(it, colors[0], cut);
  const size_t first = it.size();
  it.paint(shade(colors[1], 0.85f)).follow({"hip", "spine1", "spine2", "spine3"});  // a zip
  patch(it, clothOf(cut), 3, 8, 0.12f,
        [](float across, float down) { return Vec2(0.05f * across, glm::mix(17.f, 10.8f, down)); });
  bendWithHem(it, first);
}

void overalls(Sculptor& it, const Colors& colors) {
  top(it, colors[1], {.hem = 11.6f, .width = 2.6f, .sleeve = 0.5f});
  it.paint(colors[0]);
  legs(it, 1.8f, 1.5f, 1.45f);
  it.follow({"hip", "spine1", "spine2"}).limb({{0, 10.4f, 0, 2.95f}, {0, 12.2f, 0, 2.8f}}, 0.8f, 16);
  it.follow({"spine2", "spine3"}).block({0, 13.7f, 1.85f}, {1.7f, 1.5f, 0.4f}, 3, 12);
  it.paint(shade(colors[0], 0.8f)).box({0, 13.6f, 2.25f}, {0.95f, 0.75f, 0.2f}, 0.15f, 1).paint(colors[0]);
  onBothSides([&](float side, const std::string&) {
    // A strap goes up from the bib, over the shoulder and down the back, where it comes nearer to
    // the middle: x falls from 1.35 to 1.
    it.limb({mirrored(Vec4(1.35f, 14.9f, 2, 0.3f), side), mirrored(Vec4(1.5f, 16.7f, 0.9f, 0.3f), side),
             mirrored(Vec4(1.4f, 16.2f, -1.2f, 0.3f), side), mirrored(Vec4(1, 12.6f, -2.2f, 0.3f), side)},
            1, 6);
    // Paint stays until it is changed, so the cloth's colour has to come back here for the strap
    // of the other side.
    it.paint(colors[2]).ball(mirrored(Vec3(1.35f, 14.8f, 2.35f), side), Vec3(0.32f), 8).paint(colors[0]);
  });
  it.paint(glm::mix(colors[0], Color(1), 0.45f));
  // These are the first and last widths given to legs above; change them together.
  turnUps(it, 1.8f, 1.45f);
}

// --- Pyjamas, all in one and without a hem, with a hood that has ears

void pyjamas(Sculptor& it, const Colors& colors) {
  // Height and half width of the body, the same numbers as the first three points of the limb
  // below. The belly is laid out by them, so a change to one needs the other.
  constexpr Vec2 kBody[] = {{10, 3.55f}, {12.4f, 2.9f}, {14.6f, 3}};
  it.paint(colors[0]).follow({"hip", "spine1", "spine2", "spine3"});
  it.limb({{0, 10, 0, 3.55f}, {0, 12.4f, 0, 2.9f}, {0, 14.6f, 0, 3}, {0, 16.5f, 0, 2.05f}}, 0.78f, 18);
  sleeves(it, 1, 1.45f, 1.4f);
  legs(it, 1.5f, 1.75f, 1.7f);
  it.follow({"spine3", "neck"})
      .limb({{-1.9f, 17, -1.3f, 1}, {0, 17.3f, -2.3f, 1.4f}, {1.9f, 17, -1.3f, 1}}, 0.9f, 10);
  it.follow({"hip"}).ball({0, 10.2f, -3.2f}, Vec3(1), 10);
  const Cloth on = [&](float around, float y, float lift) {
    // Picks the two points around y: the first pair up to 12.4, the second above it. At 11.2,
    // halfway, the width is 3.225 before the lift.
    const Vec2 below = kBody[y > 12.4f], above = kBody[(y > 12.4f) + 1];
    const float out = glm::mix(below.y, above.y, glm::smoothstep(below.x, above.x, y)) + lift;
    return Vec3(std::sin(around) * out, y, std::cos(around) * out * 0.78f);
  };
  it.paint(colors[1]).follow({"hip", "spine1", "spine2"}).surface(18, 3, [&](float u, float v) {  // the belly
    // The rings grow quickly to about 0.93 and end at 1, so the last one is narrow. The belly then
    // spans 12.4 - 1.9 = 10.5 to 14.3, inside the heights of kBody.
    const float a = -u * kTurn, out = v < 0.67f ? v * 1.4f : 0.9f + 0.1f * v;
    // The outermost ring goes below the cloth, which hides the belly's edge.
    return on(-0.75f * out * std::cos(a), 12.4f - 1.9f * out * std::sin(a), v > 0.9f ? -0.2f : 0.2f);
  });
}

void bear(Sculptor& it, const Colors& colors) {
  pyjamas(it, colors);
  it.follow({"spine3"});
  onBothSides([&](float side, const std::string&) {
    // The hood hangs down the back, so the ears look backwards: their inner colour lies further
    // behind, not in front.
    it.paint(colors[0]).ball(mirrored(Vec3(1.7f, 17.4f, -3.3f), side), {0.95f, 0.95f, 0.6f}, 10);
    it.paint(colors[1]).ball(mirrored(Vec3(1.7f, 17.4f, -3.65f), side), {0.55f, 0.55f, 0.4f}, 8);
  });
}

void bunny(Sculptor& it, const Colors& colors) {
  pyjamas(it, colors);
  it.follow({"spine3"});
  onBothSides([&](float side, const std::string&) {
    it.paint(colors[0]).limb(
        {mirrored(Vec4(0.9f, 17.3f, -3.3f, 0.55f), side), mirrored(Vec4(1.3f, 15.4f, -3.8f, 0.85f), side),
         mirrored(Vec4(1.6f, 13.6f, -3.7f, 0.5f), side)},
        0.5f, 8);
    it.paint(colors[1]).limb(
        {mirrored(Vec4(1.1f, 16.3f, -3.95f, 0.25f), side), mirrored(Vec4(1.5f, 14.2f, -4.1f, 0.4f), side)},
        0.5f, 6);
  });
  // This covers the tail that pyjamas has made: that one reaches 0.1 + 1 = 1.1 from the new
  // middle, and the new one 1.15.
  it.paint(colors[1]).follow({"hip"}).ball({0, 10.2f, -3.3f}, Vec3(1.15f), 10);
}

}  // namespace

// The table is built at the first call and then kept. The names have to match the looks in
// tables/parts.xml, and a new outfit with an open skirt also has to be named in clothOf of
// people.cpp, or its inside is not drawn.
const Looks& outfitLooks() {
  static const Looks looks{
      {"outfit.dress", summerDress}, {"outfit.gown", gown},           {"outfit.wedding", weddingDress},
      {"outfit.suit", suit},         {"outfit.tracksuit", tracksuit}, {"outfit.overalls", overalls},
      {"outfit.bear", bear},         {"outfit.bunny", bunny}};
  return looks;
}

}  // namespace content
