// What windows show that are empty, and what stands for the crafts and on the tabs of shops.
#include "content/Workshop.h"
#include "content/goods/goods.h"
#include "content/models.h"
#include "content/people/Skeleton.h"
#include "content/people/looks.h"
#include "content/photo.h"
#include "content/tables/pictureIds.h"
#include "engine/modelling/Sculptor.h"
#include "engine/resources/images.h"

using namespace engine;

namespace content {
namespace {

const Color kCard = rgb(0xe3ac6e), kDark = rgb(0xb97f45), kInk = rgb(0x4a3028), kWhite = rgb(0xffffff);

// front is the z of the surface that carries the face. The mouth's middle lies 0.8 below its ends,
// which makes it smile.
void face(Sculptor& it, float front) {
  for (const float side : {-1.f, 1.f}) {
    it.paint(kInk).ball({side * 3, 6, front}, {1, 1.4f, 0.5f}, 20);
    it.paint(rgb(0xff9fa0)).ball({side * 5, 4, front}, {1.1f, 0.7f, 0.3f}, 16);
  }
  it.paint(kInk).limb({{-1.2f, 4.4f, front, 0.35f}, {0, 3.6f, front, 0.4f}, {1.2f, 4.4f, front, 0.35f}}, 1,
                      8);
}

void shirt(Sculptor& it) { clothesLooks().at("top.tee")(it, {rgb(0x4fc0e8), rgb(0xfff3c4), kWhite}); }
void trousers(Sculptor& it) { clothesLooks().at("legs.jeans")(it, {rgb(0x4a76c8), rgb(0x8a5a34), kWhite}); }
void skirt(Sculptor& it) { clothesLooks().at("legs.pleated")(it, {rgb(0x8f74ff), rgb(0x6d4df2), kWhite}); }

void dress(Sculptor& it) { outfitLooks().at("outfit.dress")(it, {rgb(0x3f8fe0), rgb(0xfff3c4), kWhite}); }
void sneakers(Sculptor& it) { shoesLooks().at("shoes.sneakers")(it, {rgb(0xf2545b), kWhite, kWhite}); }
void hat(Sculptor& it) { hangingLooks().at("head.straw")(it, {rgb(0xf0cf85), rgb(0x8f5fe8), kWhite}); }

// The names face and hair hide the functions of the same name in here. The cut at the chin is set
// after the head and before the hair, so these three steps must keep their order.
void head(Sculptor& it, const char* face, const char* hair, Color color) {
  headLooks().at(face)(it, {rgb(0xffdcc4), rgb(0x5a4a6a), rgb(0x3a3550)});
  constexpr float kChin = 18.8f;
  it.omit([](Vec3 p) { return p.y < kChin; });
  hairLooks().at(hair)(it, {color, rgb(0xff8fb8), kWhite});
}
void hair(Sculptor& it) { head(it, "head.girl", "hair.buns", rgb(0xd9692e)); }
void glasses(Sculptor& it) { head(it, "head.glasses", "hair.short", rgb(0x6a4228)); }

// Who dances together.
void dancers(Sculptor& it, int count) {
  // count may be 1 to 3, as it picks from this list and from the places below by number.
  const std::tuple<const char*, const char*, Color> kAll[] = {{"head.girl", "hair.buns", rgb(0xd9692e)},
                                                              {"head.boy", "hair.short", rgb(0x6a4228)},
                                                              {"head.glasses", "hair.bob", rgb(0x4a3a6a)}};
  const Vec3 kCrew[] = {{0, 0, 0}, {7.6f, 5, -7}, {-7.6f, 5, -7}}, kTurned{0, -12, 0};
  for (int i = 0; i < count; ++i) {
    // Each head is shaped in a Sculptor of its own and joins the others as a finished mesh, so the
    // cut that head asks for concerns one dancer alone.
    Sculptor one(skeleton());
    const auto& [face, hair, color] = kAll[i];
    head(one, face, hair, color);
    // Two stand side by side, 6.2 to either side of the middle. Otherwise the first is in the
    // middle, and the others look over its shoulders, 5 higher and 7 further back.
    const Vec3 place = count == 2 ? Vec3(i ? 6.2f : -6.2f, 0, 0) : kCrew[i];
    // The place is turned by the same angle as the dancer, so the group turns as one. Turning the
    // dancers alone would leave their row facing the viewer.
    it.at(fromEuler(kTurned) * place, kTurned).paint(kWhite).add(*one.finish());
  }
  it.at();
}
void single(Sculptor& it) { dancers(it, 1); }
void couple(Sculptor& it) { dancers(it, 2); }
void crew(Sculptor& it) { dancers(it, 3); }

// An open one that would like to be filled.
void box(Sculptor& it) {
  it.paint(kCard).box({0, 5, 0}, {8, 5, 6}, 0.5f);
  // Reaches 0.2 above the top of the box, which ends at 10, so the card does not cover it and the
  // box looks open.
  it.paint(kDark).box({0, 10, 0}, {7.2f, 0.2f, 5.2f}, 0.1f);
  for (const float side : {-1.f, 1.f})
    it.paint(rgb(0xf0c48c)).at({side * 10.4f, 9, 0}, {0, 0, side * -38}).box({0, 0, 0}, {3, 0.35f, 6}, 0.2f);
  // The flap at the back. The front has none, since it would hang before the face.
  it.at({0, 12, -7.6f}, {-60, 0, 0}).box({0, 0, 0}, {8, 0.35f, 2.8f}, 0.2f);
  it.at();
  face(it, 6);
}

void camera(Sculptor& it) {
  it.paint(rgb(0x8f74ff)).box({0, 6, 0}, {10, 6.5f, 3}, 2);
  // Larger than the body by 0.15 to the sides and to the front, so that it shows as a band around
  // it.
  it.paint(rgb(0xeae5ff)).box({0, 6, 0}, {10.15f, 2.6f, 3.15f}, 2.1f);
  it.paint(rgb(0x8f74ff)).box({0, 12.6f, 0}, {4, 2, 2.4f}, 1);
  it.paint(rgb(0xff7d8f)).box({7, 13, 0}, {1.6f, 1, 1.4f}, 0.7f);
  // The lens is a stack in which each ball reaches further forward than the last: 4.6, 5.4, 5.8
  // and 6 for the glint. Moving one back may hide it in the one before.
  it.paint(kWhite).ball({0, 6, 3}, {5.4f, 5.4f, 1.6f}, 36);
  it.paint(rgb(0x2c2752)).ball({0, 6, 4}, {4.2f, 4.2f, 1.4f}, 36);
  it.paint(rgb(0x6fc4ff)).ball({0, 6, 4.9f}, {2.6f, 2.6f, 0.9f}, 28);
  it.paint(kWhite).ball({-1.2f, 7.4f, 5.6f}, {0.8f, 0.8f, 0.4f}, 14);
  it.paint(rgb(0xffdc6b)).ball({-7, 9.6f, 3}, {1.3f, 1.3f, 0.5f}, 16);
}

void radio(Sculptor& it) {
  it.paint(rgb(0xff7fa8)).box({0, 6, 0}, {13, 6.5f, 3}, 2.7f, 10);
  const Color keys[] = {rgb(0xffdc6b), kWhite, kWhite, kWhite, rgb(0x7fe0c4)};
  // Five keys, 1.8 apart and centred: from -3.6 to 3.6.
  for (int i = 0; i < 5; ++i)
    it.paint(keys[i]).box({-3.6f + 1.8f * float(i), 12.6f, 0.4f}, {0.7f, 0.7f, 1.2f}, 0.3f, 5);
  it.paint(rgb(0xffd3e2)).box({0, 9.8f, 2.9f}, {5.2f, 1.2f, 0.4f}, 0.35f, 6);  // the stations
  // The marks at 0, 4 and 8 are longer, which puts them at both ends and in the middle of the
  // scale.
  for (int i = 0; i < 9; ++i)
    it.paint(rgb(0xc7477a)).box({-4 + float(i), 9.8f, 3.3f}, {0.1f, i % 4 ? 0.35f : 0.65f, 0.05f}, 0.05f);
  it.paint(rgb(0x6d4df2)).box({1.6f, 9.8f, 3.35f}, {0.22f, 0.95f, 0.1f}, 0.1f);
  // Again each layer comes forward a little: the frame to 3.3, the window to 3.5, the label to
  // 3.65, and the reels to 3.8.
  it.paint(kWhite).box({0, 4.4f, 2.9f}, {2.5f, 2.9f, 0.4f}, 0.4f, 6);  // a tape behind its window
  it.paint(rgb(0x2c2752)).box({0, 4.4f, 3.1f}, {2.1f, 2.4f, 0.4f}, 0.35f, 6);
  it.paint(rgb(0xffdc6b)).box({0, 4.6f, 3.3f}, {1.75f, 1.3f, 0.35f}, 0.3f, 6);
  for (const float side : {-1.f, 1.f}) {
    it.paint(kWhite).ball({side * 0.8f, 4.5f, 3.6f}, {0.55f, 0.55f, 0.2f}, 20);
    it.paint(rgb(0x2c2752)).ball({side * 0.8f, 4.5f, 3.75f}, {0.25f, 0.25f, 0.15f}, 14);
    it.paint(kWhite).ball({side * 7.2f, 5.4f, 2.8f}, {4.5f, 4.5f, 0.9f}, 32);
    it.paint(rgb(0x2c2752)).ball({side * 7.2f, 5.4f, 3.2f}, {3.7f, 3.7f, 0.9f}, 32);
    it.paint(rgb(0x8f74ff)).ball({side * 7.2f, 5.4f, 4}, {1.5f, 1.5f, 0.6f}, 28);
  }
  std::vector<Vec4> handle;
  // Half an oval in 17 points, both ends included, from -9 over the top at 16.2 to 9. It begins at
  // 11.6, below the case's top at 12.5, so its ends are sunk into the case.
  for (int i = 0; i <= 16; ++i) {
    const float turn = glm::pi<float>() * float(i) / 16;
    handle.emplace_back(-9 * std::cos(turn), 11.6f + 4.6f * std::sin(turn), 0, 0.8f);
  }
  it.paint(rgb(0x6d4df2)).limb(handle, 1, 12);
}

// Behind animals, since white ones are hardly to be seen on white.
void meadow(Sculptor& it) {
  // Depth decides what covers what: the sky at -60, the hills at -30, the meadow at -20 and the
  // flowers at 0.
  it.paint(rgb(0xa9dcf8)).box({0, 0, -60}, {60, 60, 1}, 0.1f);
  it.paint(rgb(0x9bd98a)).ball({-26, -22, -30}, {36, 23, 4}, 64).ball({30, -24, -30}, {34, 27, 4}, 64);
  it.paint(rgb(0x86cc74)).ball({0, -46, -20}, {90, 41, 4}, 96);
  const Color petals[] = {rgb(0xffffff), rgb(0xff9fc0), rgb(0xffe27a)};
  for (int i = 0; i < 26; ++i) {
    // Steps of 0.618 without their whole part spread the flowers evenly but not in a visible
    // pattern: x begins with -42, 9.9 and -22.2. No chance is involved, so each run gives the same
    // meadow.
    const float x = -42 + 84 * std::fmod(float(i) * 0.618f, 1.f),
                y = -7.6f - 4 * std::fmod(float(i) * 0.37f, 1.f);
    it.paint(petals[i % 3]).ball({x, y, 0}, {0.5f, 0.4f, 0.3f}, 12);
  }
}

// The same, wide, with trees and clouds that leave its middle free.
void park(Sculptor& it) {
  // The clouds at -40 fit between the sky and the hills, the trees at -12 between the meadow and
  // the flowers. A change of depth in meadow has to respect that.
  meadow(it);
  it.paint(rgb(0xffffff));
  for (const Vec3 at : {Vec3(-15, 6.4f, -40), Vec3(17, 8, -40)})
    it.ball(at, {4.6f, 1.5f, 1}, 24)
        .ball(at + Vec3(-1, 1.2f, 0), {2.2f, 1.8f, 1}, 24)
        .ball(at + Vec3(1.6f, 0.8f, 0), {1.8f, 1.4f, 1}, 24);
  const auto tree = [&](float x, float y, float size, Color leaves) {
    // x and y are where the trunk meets the ground, and size scales the tree about that point. The
    // last at() puts the Sculptor back for the next tree.
    it.at({x, y, -12}, {}, Vec3(size));
    it.paint(rgb(0xa8714a)).limb({{0, 0, 0, 0.9f}, {0, 6, 0, 0.6f}}, 1, 16);
    it.paint(leaves).ball({0, 8, 0}, {4, 3.6f, 3}, 32).ball({-2.4f, 6.4f, 0.6f}, {2.8f, 2.4f, 2}, 28);
    it.ball({2.5f, 6.6f, 0.6f}, {2.8f, 2.4f, 2}, 28).at();
  };
  tree(-37, -8, 1.3f, rgb(0x5fb86a));
  tree(-28, -7, 0.95f, rgb(0xf7a8c8));
  tree(29, -7, 1.1f, rgb(0x6fc274));
  tree(38, -8.4f, 1.35f, rgb(0xf7a8c8));
}

const Adds drawings([](Workshop& shop) {
  constexpr std::pair<const char*, void (*)(Sculptor&)> kAll[] = {
      {"box", box},       {"camera", camera}, {"radio", radio},       {"skirt", skirt},
      {"shirt", shirt},   {"dress", dress},   {"trousers", trousers}, {"sneakers", sneakers},
      {"hat", hat},       {"hair", hair},     {"glasses", glasses},   {"single", single},
      {"couple", couple}, {"crew", crew}};
  // The shape is copied into the function, since the list is local to this one. Nothing is drawn
  // here: that happens when the function is called.
  for (const auto& [name, shape] : kAll)
    shop.addBuiltIn("Data/Drawings/" + std::string(name) + ".png", [shape] {
      // Clothes and heads are shaped on a skeleton, so all of this list get one, even the box that
      // has no use for it.
      Sculptor it(skeleton());
      shape(it);
      return encodePng(photographOfThing(modelOf(it.finish()), {.yaw = 22, .pitch = 18, .size = 512}));
    });
  // These are backgrounds and are seen straight on, with a fixed frame. Turned like the things
  // above, they would show their edges.
  for (const auto& [name, shape, size] : {std::tuple("meadow", &meadow, 400), {"park", &park, 900}})
    shop.addBuiltIn("Data/Drawings/" + std::string(name) + ".png", [shape, size] {
      Sculptor it;
      shape(it);
      return encodePng(
          photograph(modelOf(it.finish()), {.yaw = 0, .pitch = 0, .size = size, .fills = 1, .frame = 90}));
    });
  const std::pair<const char*, int> kOfHomes[] = {{"chair", 1},
                                                  {"table", 12},
                                                  {"bed", 21},
                                                  {"lamp", 31},
                                                  {"television", 41},
                                                  {"bookshelf", 51},
                                                  {"picture", 62},
                                                  {"bathtub", 71},
                                                  {"stove", 81},
                                                  {"wallpaper", 101},
                                                  {"parquet", 114},
                                                  {"bench", 1001},
                                                  {"hen", kAnimals + 1101},
                                                  {"corn", kAnimalFoods + 1}};
  // These are not drawn anew: the name just leads to the icon with that number.
  for (const auto& [name, icon] : kOfHomes)
    shop.addBuiltIn("Data/Drawings/" + std::string(name) + ".png", AssetKind::HouseIcon, icon);
  for (const char* name : {"friedEgg", "boot", "present", "diamondRing", "clover", "carrot", "giantEgg",
                           "confettiCannon", "smallParty", "record", "home", "gems", "gemChest", "coinBag",
                           "coinChest", "bankCard", "phone", "paperBag"})
    shop.addBuiltIn("Data/Drawings/" + std::string(name) + ".png", [name] {
      // Each name must be one that findGood knows, as its result is used at once.
      const Good* const good = findGood(name);
      Sculptor it;
      good->make(it);
      // A copy, so that the size can change while the good keeps its own view.
      Viewpoint from = good->from;
      from.size = 256;
      return encodePng(photographOfThing(modelOf(it.finish()), from));
    });
});

}  // namespace
}  // namespace content
