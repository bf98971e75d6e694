// What grows on the plots. "1" to "3" are its stages, "5" is ripe.
#include <cmath>

#include "client/data/assetIds.h"
#include "content/home/Furniture.h"
#include "content/models.h"

using namespace engine;
using namespace content::paint;

namespace content {
namespace {

void leaves(Sculptor& on, int count, float from, float high, float wide, Color color) {
  on.paint(color);
  for (int i = 0; i < count; ++i) {
    const float a = float(i) * 2.4f, x = std::sin(a), z = std::cos(a),
                up = high * (0.8f + 0.2f * float(i % 3));
    // The middle point has done 0.8 of the climb but only 0.6 of the way out, so a leaf rises
    // steeply and then bends outwards. It is broadest there and narrows to the tip.
    on.limb({{x * 0.3f, from, z * 0.3f, 0.25f},
             {x * wide * 0.6f, from + up * 0.8f, z * wide * 0.6f, 0.9f},
             {x * wide, from + up, z * wide, 0.15f}},
            0.35f, 8);
  }
}

// The kind chooses the shape in ripe(), and the fruit's colour is used only there. Younger stages
// differ between crops by leaf colour alone.
struct Crop {
  enum Kind { Bush, Root, Stalk, Vine, Head } kind;
  Color fruit, leaf = kLeaf;
};

void ripe(Sculptor& on, const Crop& crop) {
  switch (crop.kind) {
    case Crop::Bush:
      // A darker core from height 0 to 8 fills the bush, so that one does not look straight
      // through between its leaves.
      on.paint(crop.leaf * Color(0.82f, 0.84f, 0.82f, 1)).ball({0, 4, 0}, {2, 4, 2}, 10);
      for (int tier = 0; tier < 3; ++tier) {  // of leaves, with fruit between them
        // Tiers start at 0.8, 3.1 and 5.4 and narrow from 5.2 to 4.3 and 3.4, which gives the bush
        // its cone.
        const float from = 0.8f + 2.3f * float(tier), wide = 5.2f - 0.9f * float(tier);
        leaves(on, 9, from, 3, wide, crop.leaf);
        on.paint(crop.fruit);
        for (int i = 0; i < 3; ++i) {
          // Steps of 2.1 radians are about a third of a turn. The 0.7 for each tier keeps fruit
          // from hanging right above that of the tier below.
          const float a = 2.1f * float(i) + 0.7f * float(tier) + 0.3f;
          on.ball({std::sin(a) * wide * 0.62f, from + 1.9f, std::cos(a) * wide * 0.62f}, Vec3(1.15f), 10);
        }
      }
      break;
    case Crop::Root:
      // The root reaches from -1.6 to 3.6, so part of it is below the base. Its leaves start at 3,
      // inside its top, and leave no gap.
      on.paint(crop.fruit).ball({0, 1, 0}, {2.4f, 2.6f, 2.4f}, 14);
      leaves(on, 9, 3, 7, 3, crop.leaf);
      break;
    case Crop::Stalk:
      on.paint(crop.leaf).limb({{0, 0, 0, 0.7f}, {0, 15, 0, 0.5f}}, 1, 8);
      leaves(on, 6, 2, 7, 4.4f, crop.leaf);
      on.paint(crop.fruit)
          .ball({0, 15.6f, 0.6f}, {3.4f, 3.4f, 1.2f}, 16)
          .paint(kEarth)
          .ball({0, 15.6f, 1.5f}, {1.7f, 1.7f, 0.7f}, 12);
      break;
    case Crop::Vine:
      on.paint(crop.fruit);
      // Seven balls, 2.6 in radius but only 2 from the axis, run into each other and look like the
      // ribs of one fruit.
      for (int i = 0; i < 7; ++i) {
        const float a = float(i) / 7 * kTurn;
        on.ball({std::sin(a) * 2, 3.4f, std::cos(a) * 2}, {2.6f, 3.2f, 2.6f}, 12);
      }
      on.paint(crop.leaf).limb({{0, 6, 0, 0.6f}, {0.8f, 8, 0, 0.4f}}, 1, 8);
      leaves(on, 5, 5.8f, 1, 2.8f, crop.leaf);
      break;
    case Crop::Head:
      on.paint(crop.fruit).ball({0, 3.2f, 0}, {3.8f, 3.4f, 3.8f}, 16);
      leaves(on, 9, 0.4f, 4.4f, 5.6f, crop.leaf);
      break;
  }
}

// Each stage is a part of its own under its name. Leaf angles depend on the index alone, so the
// first leaves of a later stage stand in the same directions as before, only larger.
void grow(Furniture& f, const Crop& crop) {
  f.isSolid = false;  // the plot is
  leaves(f.part("1"), 3, 0.2f, 2, 1.4f, crop.leaf);
  leaves(f.part("2"), 6, 0.3f, 4, 2.6f, crop.leaf);
  leaves(f.part("3"), 11, 0.4f, 6.4f, 3.8f, crop.leaf);
  ripe(f.part("5"), crop);
}

void plot(Furniture& f) {
  f.shape.paint(kEarth).box({0, 0.7f, 0}, {7.6f, 0.9f, 7.6f}, 0.7f);
  for (float x : {-4.6f, 0.f, 4.6f}) f.shape.box({x, 1.6f, 0}, {1.5f, 0.8f, 6.6f}, 0.7f);
  f.addPoint("posJ", {0, 2, 0});
}

void paintBucket(Furniture& f) {  // stands for a wall or floor covering while it is placed
  f.shape.paint(kStone).lathe({{4, 9}, {4.6f, 9.2f}, {4.6f, 8.4f}, {4, 0.4f}, {3.6f, 0}, {0, 0}}, 20);
  f.shape.paint(kCoral)
      .ball({0, 8.6f, 0}, {4, 0.5f, 4}, 16)
      .limb({{3.6f, 8.6f, 1.6f, 0.9f}, {4.4f, 6, 2, 0.8f}, {4.2f, 4.4f, 1.9f, 0.6f}}, 1, 8);
  f.shape.paint(kWood).limb({{-1, 8, 0, 0.6f}, {-4, 15, 0, 0.6f}}, 1, 8);
}

void thirst(Furniture& f) {
  f.floats = true;
  const Vec3 middle = addBubble(f.shape, {0, 8, 0}, 3.2f);
  // Placed from the middle that the bubble returns, so the drop follows if the bubble is moved.
  // Its thickness grows downwards from 0.15 to 1.5.
  f.shape.at(middle)
      .paint(shining({0.3f, 0.66f, 0.95f, 1}))
      .limb({{0, 2.3f, 0, 0.15f}, {0, 0.8f, 0, 0.9f}, {0, -0.6f, 0, 1.5f}}, 1, 14);
}

void sparkle(Furniture& f) {
  f.floats = true;
  f.shape.paint(kSun);
  // Two long, thin balls crossed at a right angle make a star of four points.
  for (float turn : {0.f, 90.f}) f.shape.at({0, 8, 0}, {0, 0, turn}).ball(Vec3(0), {0.7f, 2.6f, 0.7f}, 10);
}

const Adds crops([](Workshop& shop) {
  const Crop all[] = {{Crop::Root, {1, 0.56f, 0.25f, 1}},
                      {Crop::Bush, {0.95f, 0.32f, 0.28f, 1}},
                      {Crop::Bush, {0.98f, 0.35f, 0.5f, 1}},
                      {Crop::Head, {0.68f, 0.88f, 0.55f, 1}},
                      {Crop::Stalk, kSun},
                      {Crop::Vine, {1, 0.6f, 0.22f, 1}},
                      {Crop::Root, {0.75f, 0.35f, 0.6f, 1}},
                      {Crop::Bush, {0.38f, 0.45f, 0.9f, 1}},
                      {Crop::Root, {0.98f, 0.95f, 0.88f, 1}},
                      {Crop::Bush, {0.9f, 0.2f, 0.16f, 1}},
                      {Crop::Vine, {0.3f, 0.62f, 0.34f, 1}},
                      {Crop::Bush, {0.55f, 0.3f, 0.62f, 1}}};
  // Numbers follow the order of the array, from 1301 to 1312. A crop inserted anywhere but at the
  // end would shift the numbers of all those after it.
  int id = 1301;
  // The crop is captured by value because the array ends with this function, while the builder may
  // be kept for later.
  for (const Crop& crop : all) Furniture::add(shop, id++, 1, 1, [crop](Furniture& f) { grow(f, crop); });
  Furniture::add(shop, assetIds::kPaintBucket, 1, 1, paintBucket);
  Furniture::add(shop, assetIds::kPlot, 1, 1, plot);
  Furniture::add(shop, assetIds::kThirst, 1, 1, thirst);
  Furniture::add(shop, assetIds::kFed, 1, 1, sparkle);
});

}  // namespace
}  // namespace content
