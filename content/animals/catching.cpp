// What is thrown at wild pets. It is as large as they are: where one is caught, it closes around the pet.
#include "content/Workshop.h"
#include "content/models.h"
#include "content/xml.h"

using namespace engine;

namespace content {
namespace {

// Builds two scene packs, a bubble and a wreath, each out of balls that a Sculptor joins into one
// mesh. Each builder adds its model under a file name and then sets a template that refers to it
// by that same name, so the two have to change together.
void makeBubble(AssetPack& pack) {
  Sculptor it;
  it.paint({0.65f, 0.9f, 1, 0.35f}).ball({0, 7, 0}, Vec3(8), 28);
  it.paint({1, 1, 1, 0.8f}).ball({-3.4f, 11, 4.6f}, {1.5f, 1.1f, 0.8f}, 12);
  it.paint({1, 0.75f, 0.95f, 0.6f}).ball({4, 3.4f, 4.8f}, {1, 0.7f, 0.6f}, 10);
  pack.add(modelOf(it.finish(), "mesh", {.name = "bubble", .blended = true, .unlit = true}), "bubble");
  pack.setTemplate(xml(R"(<Model file="bubble" name="{}"/>)", pack.id()));
}

void makeWreath(AssetPack& pack) {
  constexpr int kFlowers = 14;
  const Color colors[]{{1, 0.6f, 0.75f, 1}, {1, 0.87f, 0.45f, 1}, {0.75f, 0.7f, 1, 1}};
  Sculptor it;
  for (int i = 0; i < kFlowers; ++i) {
    const float a = kTurn * float(i) / kFlowers;
    const Vec3 place{std::cos(a) * 7, 1, std::sin(a) * 7};
    it.paint({0.45f, 0.75f, 0.45f, 1}).ball(place - Vec3(0, 0.5f, 0), {1.9f, 0.6f, 1.9f}, 8);
    // With 14 flowers the last has 13 % 3 = 1 and the first has 0, so colours also differ where
    // the ring closes; 13 flowers would put two alike side by side.
    it.paint(colors[i % 3]).ball(place, {1.3f, 0.9f, 1.3f}, 10);
    it.paint(Color(1)).ball(place + Vec3(0, 0.7f, 0), Vec3(0.5f), 6);
  }
  pack.add(modelOf(it.finish()), "wreath");
  pack.setTemplate(xml(R"(<Model file="wreath" name="{}"/>)", pack.id()));
}

const Adds things([](Workshop& shop) {
  shop.addPack(AssetKind::Scene, 731, makeBubble);
  shop.addPack(AssetKind::Scene, 732, makeWreath);
});

}  // namespace
}  // namespace content
