// Shirts, trousers and skirts.
#include <utility>

#include "content/people/Skeleton.h"
#include "content/people/tailor.h"

using namespace engine;

namespace content {
namespace {

// --- Shirts

void tee(Sculptor& it, const Colors& colors) {
  // Paint and bones stay in force until they are set again, so the star needs its own after `top`.
  top(it, colors[0], {.collar = colors[1], .ends = colors[1]});
  it.paint(colors[1]).follow({"spine2", "spine3"});
  star(it, {0, 14.2f, 2.1f}, 1.4f);
}

void striped(Sculptor& it, const Colors& colors) {
  const Color white = colors[0], blue = colors[1];
  // Read downwards, each height starts a colour: blue stripes are 0.7 high and the white ones
  // between them 1.
  top(it, white,
      {.sleeve = 0.95f,
       .bands = {{15.2f, blue}, {14.5f, white}, {13.5f, blue}, {12.8f, white}, {11.8f, blue}, {11.1f, white}},
       .collar = blue,
       .ends = blue});
}

// Sewn onto the belly, with slanted openings for the hands.
void pouch(Sculptor& it, const Top& cut) {
  // Remembers where the new points begin, so that `bendWithHem` is told to start after the shirt's
  // own.
  const size_t first = it.size();
  // Half the width grows from 0.36 at the top to 0.7 at `down` = 0.625, height 11.65, and stays so
  // below. That makes the slanted openings.
  patch(it, clothOf(cut), 16, 8, 0.3f, [](float across, float down) {
    return Vec2(across * glm::mix(0.36f, 0.7f, std::min(down * 1.6f, 1.f)), glm::mix(12.9f, 10.9f, down));
  });
  bendWithHem(it, first);
}

void hoodie(Sculptor& it, const Colors& colors) {
  const Color ribs = shade(colors[0], 0.85f);
  // The shirt and the pouch share this cut, so a change of its looseness reaches both.
  const Top cut{.hem = 9.6f, .sleeve = 0.95f, .loose = 0.3f, .bands = {{10.5f, ribs}}};
  top(it, colors[0], cut);
  // No paint is set here: the hood, behind the neck at negative z, takes the colour that `top`
  // leaves.
  it.follow({"spine3", "neck"})
      .limb({{-1.9f, 17, -1.3f, 1}, {0, 17.3f, -2.2f, 1.3f}, {1.9f, 17, -1.3f, 1}}, 0.9f, 10);
  it.paint(ribs).follow({"spine1", "spine2"});
  pouch(it, cut);
  it.paint(colors[1]).follow({"spine3"});
  onBothSides([&](float side, const std::string&) {
    it.limb({mirrored(Vec4(0.6f, 16.6f, 1.9f, 0.16f), side), mirrored(Vec4(0.7f, 14.4f, 2.45f, 0.16f), side)},
            1, 6);
  });
}

// Sleeves and trimmings have colours of their own. It closes in the middle, between two pockets, and the
// heart wears a star.
void jacket(Sculptor& it, const Colors& colors) {
  // The first colour is the body's, the second the sleeves' and pockets', the third the
  // trimmings'.
  const Top cut{.sleeve = 0.95f,
                .loose = 0.15f,
                .bands = {{10.7f, colors[2]}, {10.35f, colors[0]}, {10, colors[2]}},
                .collar = colors[2],
                .arms = colors[1],
                .ends = colors[2]};
  const Cloth on = clothOf(cut);
  top(it, colors[0], cut);
  // Taken after `top`, so the strip, pockets and buttons are bent with the hem, while the star,
  // added after `bendWithHem`, is not.
  const size_t first = it.size();
  it.follow({"hip", "spine1", "spine2", "spine3"}).paint(shade(colors[0], 0.72f));
  // The strip ends at 10.7, where the first band of the hem starts.
  patch(it, on, 4, 8, 0.14f,
        [](float across, float down) { return Vec2(0.15f * across, glm::mix(17.f, 10.7f, down)); });
  it.paint(colors[1]);
  onBothSides([&](float side, const std::string&) {
    patch(it, on, 4, 5, 0.16f, [=](float across, float down) {
      // The pocket slants outwards, its middle going from 0.62 at the top to 0.86 at the bottom;
      // `side` mirrors it.
      return Vec2(side * (glm::mix(0.62f, 0.86f, down) + 0.07f * across), glm::mix(12.9f, 11.3f, down));
    });
  });
  it.paint(colors[2]);
  for (const float y : {16.1f, 14.5f, 12.9f, 11.3f}) disc(it, on(0, y, 0.2f), 0.27f);
  bendWithHem(it, first);
  star(it, {-1.45f, 14.6f, 1.95f}, 0.85f);
}

void blouse(Sculptor& it, const Colors& colors) {
  top(it, colors[0], {.hem = 10.4f});
  // Comes before the next paint, so the puffs keep the colour left by `top`.
  puffs(it);
  it.paint(colors[1]).follow({"spine3", "neck"});
  bow(it, {0, 16.5f, 1.9f}, 0.95f);
}

void cropTop(Sculptor& it, const Colors& colors) {
  top(it, colors[0],
      {.hem = 10.4f, .width = 2.7f, .bands = {{11.3f, colors[1]}}, .collar = colors[1], .ends = colors[1]});
  it.follow({"spine2", "spine3"}).paint(colors[1]);
  onBothSides([&](float side, const std::string&) {  // a heart
    // Two tapering limbs start at lobes left and right and share one tip at 13.8, which closes the
    // heart.
    it.limb({mirrored(Vec4(0.5f, 14.9f, 2.05f, 0.58f), side), Vec4(0, 13.8f, 2.15f, 0.2f)}, 0.6f, 8);
  });
}

// With buttons, and a flower at the heart.
void cardigan(Sculptor& it, const Colors& colors) {
  const Top cut{.hem = 9.8f,
                .sleeve = 0.95f,
                .loose = 0.2f,
                .bands = {{10.6f, shade(colors[0], 0.87f)}},
                .collar = colors[1],
                .ends = shade(colors[0], 0.87f)};
  top(it, colors[0], cut);
  const size_t first = it.size();
  it.follow({"hip", "spine1", "spine2", "spine3"}).paint(shade(colors[0], 0.87f));
  // Ends at 10.6, where the darker band of the hem begins.
  patch(it, clothOf(cut), 4, 8, 0.14f,
        [](float across, float down) { return Vec2(0.16f * across, glm::mix(17.f, 10.6f, down)); });
  it.paint(colors[1]);
  for (const float y : {15.9f, 14.3f, 12.7f, 11.1f}) disc(it, clothOf(cut)(0, y, 0.22f), 0.3f);
  bendWithHem(it, first);
  // Asking the cloth for the place keeps the flower on it when the cut changes. Negative x is the
  // person's left, and the flower's middle is put 0.2 further forward to show.
  const Vec3 flower = clothOf(cut)(-0.62f, 14.4f, 0.2f);
  disc(it, flower, 0.85f, 5);
  it.paint(rgb(0xfff3c4));
  disc(it, flower + Vec3(0, 0, 0.2f), 0.3f);
}

// --- Trousers and skirts

void jeans(Sculptor& it, const Colors& colors) {
  it.paint(colors[0]);
  legs(it, 1.8f, 1.42f, 1.3f);
  // Nearly half white, for the paler inside of the cloth: a channel of 0.2 becomes 0.56.
  it.paint(glm::mix(colors[0], Color(1), 0.45f));
  turnUps(it, 1.8f, 1.33f);
  it.paint(colors[1]);
  belt(it, 10.9f, 2.3f);
}

void shorts(Sculptor& it, const Colors& colors) {
  it.paint(colors[0]);
  legs(it, 4.3f, 1.55f, 1.65f);
  it.paint(colors[1]);
  // The same height as the legs' end, 4.3, so that the cuffs sit on the edge, below the knee at
  // 5.6.
  turnUps(it, 4.3f, 1.68f);
  belt(it, 10.9f, 2.35f);
}

void joggers(Sculptor& it, const Colors& colors) {
  it.paint(colors[0]);
  legs(it, 1.9f, 1.6f, 1.15f);
  it.paint(colors[1]);
  turnUps(it, 1.8f, 1.2f);
  onBothSides([&](float side, const std::string& name) {
    // The side stripe follows hip, leg and knee, and has a point near the knee, so that it bends
    // with the trousers.
    it.follow({"hip", name + "Leg", name + "Knee"})
        .limb({mirrored(Vec4(2.85f, 9.6f, 0, 0.35f), side), mirrored(Vec4(3.05f, 5.8f, 0, 0.32f), side),
               mirrored(Vec4(2.7f, 2.8f, -0.1f, 0.3f), side)},
              1.4f, 6);
  });
}

void pleated(Sculptor& it, const Colors& colors) {
  const Skirt cut{.length = 5.2f, .width = 4.4f, .folds = 15, .deep = 0.045f};
  leggings(it, shade(colors[0], 0.9f), 8);
  it.paint(colors[0]);
  // Drawn in two parts of one cut for the bright hem. Both meet at 0.84 and have 75 columns, five
  // to a fold, so their edges match.
  skirt(it, cut, {.to = 0.84f, .columns = 75, .rows = 6});
  it.paint(glm::mix(colors[0], Color(1), 0.75f));
  skirt(it, cut, {.from = 0.84f, .columns = 75, .rows = 1});
  it.paint(colors[1]);
  belt(it, 11.2f, 2.45f);
}

// Woven of two colours: broad bands with a fine bright line between them, crossed by others.
void tartan(Sculptor& it, const Colors& colors) {
  const Skirt cut{.length = 5.2f, .width = 4.4f, .folds = 12, .deep = 0.03f};
  leggings(it, shade(colors[0], 0.7f), 8);
  float from = 0;
  for (const auto& [color, to] : {std::pair(colors[0], 0.3f),
                                  {colors[1], 0.46f},
                                  {colors[2], 0.52f},
                                  {colors[0], 0.72f},
                                  {colors[1], 0.88f},
                                  {colors[2], 0.94f},
                                  {colors[0], 1.f}}) {
    it.paint(color);
    // `exchange` hands out the old end as this band's start and keeps the new one, so bands join
    // without gaps: 0 to 0.3, 0.3 to 0.46 and so on to 1. The first, the broadest, gets two rows.
    skirt(it, cut, {.from = std::exchange(from, to), .to = to, .columns = 48, .rows = to < 0.4f ? 2 : 1});
  }
  for (int i = 0; i < cut.folds; ++i) {
    // The middle of fold i: 0.042 for the first of twelve. Odd folds carry a stripe 0.028 wide,
    // even ones a fine line of 0.01, both lifted by 0.05 to lie over the bands.
    const float at = (float(i) + 0.5f) / float(cut.folds);
    it.paint(i % 2 ? colors[1] : colors[2]);
    const float half = i % 2 ? 0.014f : 0.005f;
    skirt(it, cut, {.lift = 0.05f, .begin = at - half, .end = at + half, .columns = 1, .rows = 5});
  }
  it.paint(colors[1]);
  belt(it, 11.2f, 2.45f);
}

void tutu(Sculptor& it, const Colors& colors) {
  // Two layers, the upper one shorter and narrower, so that the lower one shows beneath it.
  const Skirt below{.length = 4, .width = 5.2f, .folds = 12, .deep = 0.05f, .slope = 0.9f},
      above{.length = 2.8f, .width = 4.7f, .folds = 12, .deep = 0.06f, .slope = 0.8f};
  leggings(it, colors[2], 1.8f);
  it.paint(colors[0]);
  skirt(it, below, {.scallops = 0.12f, .rows = 6});
  it.paint(colors[1]);
  skirt(it, above, {.scallops = 0.16f, .rows = 5});
  it.paint(colors[2]);
  belt(it, 11.2f, 2.45f);
}

void slimTrousers(Sculptor& it, const Colors& colors) {
  it.paint(colors[0]);
  legs(it, 2.3f, 1.32f, 1.16f);
  it.paint(colors[1]);
  turnUps(it, 2.2f, 1.2f);
  belt(it, 10.9f, 2.25f);
}

}  // namespace

// Built once, at the first call. The jacket, tartan and tutu read three colours, the others two,
// so whoever picks a look must bring that many.
const Looks& clothesLooks() {
  static const Looks looks{{"top.tee", tee},           {"top.striped", striped},   {"top.hoodie", hoodie},
                           {"top.jacket", jacket},     {"top.blouse", blouse},     {"top.crop", cropTop},
                           {"top.cardigan", cardigan}, {"legs.jeans", jeans},      {"legs.shorts", shorts},
                           {"legs.joggers", joggers},  {"legs.pleated", pleated},  {"legs.tartan", tartan},
                           {"legs.tutu", tutu},        {"legs.slim", slimTrousers}};
  return looks;
}

}  // namespace content
