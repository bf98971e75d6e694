// The pets; the numbers are those of pets.xml.
#include <cmath>

#include "content/Workshop.h"
#include "content/animals/Animal.h"
#include "content/models.h"
#include "content/people/babies.h"
#include "content/tables/modelIds.h"
#include "content/xml.h"

using namespace engine;

namespace content {
namespace {

// Turns a table of animals into scene packs, and the tricks into clip packs that babies can play
// too. Each row of the table pairs a pack's number with an Animal; from that one description come
// the skin, the skeleton, the moves and the place of the food bowl, so they fit each other. Rows
// may carry a function that sculpts extra parts, which it measures from headPlace(), middle() and
// the body's size. The clips are added with one skeleton that joins the bones of pets and babies.
void unicornsHorn(Sculptor& on, const Animal& animal) {
  const Vec3 at = animal.headPlace();
  const float r = animal.head;
  on.follow({"head"}).paint({1, 0.84f, 0.4f, 1});
  on.limb({Vec4(at + Vec3(0, 0.75f, 0.55f) * r, r * 0.2f), Vec4(at + Vec3(0, 1.7f, 1) * r, r * 0.04f)}, 1, 8);
  const Color mane[] = {
      {1, 0.62f, 0.78f, 1}, {1, 0.85f, 0.5f, 1}, {0.6f, 0.9f, 0.75f, 1}, {0.62f, 0.75f, 1, 1}};
  // Each ball of the mane is 0.42 of the head's size lower and further back than the last, from
  // 0.98 above the head's middle to 0.28 below it. The step is shorter than the balls are thick,
  // so they overlap into one strand.
  for (int i = 0; i < 4; ++i)
    on.paint(mane[i]).ball(at + Vec3(0, 0.98f - 0.42f * float(i), -0.1f - 0.42f * float(i)) * r,
                           Vec3(0.34f, 0.46f, 0.42f) * r, 10);
}

void dragonsBack(Sculptor& on, const Animal& animal) {
  on.follow({"body"}).paint(animal.accent);
  const float top = animal.middle() + animal.body.y;
  // The square makes the row of spikes follow the round back: the middle one is at the top, those
  // at i = -2 and 2 are 0.6 lower and 3.2 away along z.
  for (int i = -2; i <= 2; ++i)
    on.ball({0, top - 0.15f * float(i * i), float(i) * 1.6f}, {0.3f, 0.8f, 0.7f}, 8);
  // A wing's ball lies 2.6 out from its joint and is 2.9 long to each side, so its inner end
  // reaches 0.3 past the joint. Both turns change sign with the side, which keeps the wings
  // mirrored.
  for (float side : {-1.f, 1.f})
    on.at({side * animal.body.x * 0.6f, top - 0.5f, 0}, {0, side * -25, side * 32})
        .ball({side * 2.6f, 0.6f, 0}, {2.9f, 1.7f, 0.3f}, 14);
  // Ends the placement of the last wing. The horns below are measured from the animal's origin and
  // would otherwise be turned and moved along with that wing.
  on.at();
  const Vec3 at = animal.headPlace();
  on.follow({"head"});
  for (float side : {-1.f, 1.f})
    on.limb({Vec4(at + Vec3(side * 0.4f, 0.8f, 0) * animal.head, 0.6f),
             Vec4(at + Vec3(side * 0.6f, 1.5f, -0.3f) * animal.head, 0.12f)},
            1, 8);
}

struct Named {
  int scene;
  Animal animal;
};

const Color kWhite{1, 0.98f, 0.94f, 1}, kPink{1, 0.7f, 0.74f, 1}, kDark{0.25f, 0.22f, 0.28f, 1};

std::vector<Named> allPets() {
  using A = Animal;
  // Fields that a row leaves out keep the defaults of Animal, so changing a default changes these
  // pets as well: 702, for one, takes its leg, head and tail from there. Named fields have to stay
  // in the order in which Animal declares them.
  return {
      {701,
       {.fur = {0.9f, 0.62f, 0.36f, 1},
        .belly = kWhite,
        .accent = kWhite,
        .body = {3, 3, 5},
        .leg = 2.2f,
        .snout = 1.2f,
        .ears = A::Pointed,
        .tail = A::Stub}},
      {702,
       {.fur = {0.96f, 0.86f, 0.72f, 1},
        .belly = kWhite,
        .accent = {0.87f, 0.68f, 0.5f, 1},
        .body = {2.6f, 2.6f, 4.4f},
        .snout = 0.1f,
        .ears = A::Pointed}},
      {703,
       {.fur = kWhite,
        .belly = kWhite,
        .accent = kPink,
        .body = {2.6f, 2.7f, 3.4f},
        .leg = 1.6f,
        .head = 3,
        .headHigh = 3.2f,
        .snout = 0,
        .ears = A::Long,
        .tail = A::Stub}},
      {704,
       {.fur = {0.94f, 0.5f, 0.27f, 1},
        .belly = kWhite,
        .accent = kDark,
        .body = {2.5f, 2.5f, 4.6f},
        .snout = 1.6f,
        .ears = A::Pointed,
        .tail = A::Bushy}},
      {705,
       {.fur = kWhite,
        .belly = kWhite,
        .accent = kDark,
        .legs = kDark,
        .body = {3.6f, 3.5f, 4.2f},
        .leg = 2,
        .legWidth = 1.5f,
        .head = 3.8f,
        .snout = 0.4f,
        .ears = A::Round,
        .tail = A::Stub,
        .more =
            [](Sculptor& on, const Animal& animal) {
              on.follow({"head"}).paint(kDark);
              for (float side : {-1.f, 1.f}) {
                on.ball(animal.headPlace() + Vec3(side * 0.44f, 0.08f, 0.76f) * animal.head,
                        Vec3(0.27f, 0.34f, 0.14f) * animal.head, 12);
                on.ball(animal.headPlace() + Vec3(side * 0.72f, 0.78f, -0.05f) * animal.head,
                        Vec3(0.39f) * animal.head, 12);
              }
              // These spots come last and in a loop of their own because the paint holds for
              // whatever follows. Their middles are at 0.9 of the head's size, about where the
              // dark patches end (0.76 + 0.14), so about half of each spot stands out.
              on.paint({1.5f, 1.5f, 1.5f, 1});
              for (float side : {-1.f, 1.f})
                on.ball(animal.headPlace() + Vec3(side * 0.42f, 0.14f, 0.9f) * animal.head,
                        Vec3(0.08f) * animal.head, 8);
            }}},
      {706,
       {.fur = {0.32f, 0.36f, 0.48f, 1},
        .belly = kWhite,
        .accent = {1, 0.68f, 0.25f, 1},
        .body = {2.9f, 3.9f, 2.7f},
        .leg = 1,
        .head = 2.8f,
        .headHigh = 4.4f,
        .ears = A::NoEars,
        .tail = A::Stub,
        .hasTwoLegs = true,
        .more =
            [](Sculptor& on, const Animal& animal) {  // dark eyes are lost on dark feathers
              // With two legs headPlace() puts the head at z = 0.6, above the body, and not near
              // its front end. These balls reach 0.7 + 0.24 = 0.94 of the head's size forward from
              // there.
              on.follow({"head"}).paint(kWhite);
              for (float side : {-1.f, 1.f})
                on.ball(animal.headPlace() + Vec3(side * 0.4f, 0.04f, 0.7f) * animal.head,
                        Vec3(0.36f, 0.42f, 0.24f) * animal.head, 20);
            }}},
      {707,
       {.fur = kWhite,
        .belly = kWhite,
        .accent = {0.8f, 0.68f, 1, 1},
        .body = {2.7f, 2.8f, 4.6f},
        .leg = 4.6f,
        .headHigh = 4.6f,
        .snout = 1.8f,
        .ears = A::Pointed,
        .tail = A::Bushy,
        .more = unicornsHorn}},
      {708,
       {.fur = {0.46f, 0.8f, 0.62f, 1},
        .belly = {0.95f, 0.93f, 0.66f, 1},
        .accent = {1, 0.62f, 0.4f, 1},
        .body = {2.8f, 2.9f, 4.4f},
        .leg = 2.4f,
        .snout = 1.5f,
        .ears = A::NoEars,
        .more = dragonsBack}},
  };
}

// It stands there while the pet eats.
MeshPtr bowlBefore(const Animal& animal) {
  Sculptor it;
  // Just before the mouth, whatever the pet's size: for 701 the head is at 5 * 0.95 = 4.75, and
  // 3.3 * 0.85 more gives about 7.6.
  it.at({0, 0, animal.headPlace().z + animal.head * 0.85f}, Vec3(0), Vec3(0.8f))
      .paint({0.36f, 0.6f, 0.95f, 1});
  // The outline, as radius and height, starts at the inner wall, goes over the rim and down the
  // outside, and closes below at the axis. It has no inner floor; the food is heaped over that
  // opening.
  it.lathe({{1.8f, 1.2f}, {2.2f, 1.9f}, {2.5f, 1.8f}, {2.9f, 0.3f}, {2.7f, 0}, {0, 0}}, 18);
  it.paint({0.72f, 0.44f, 0.26f, 1});
  for (int i = 0; i < 6; ++i) {
    const float a = float(i) * 2.4f;
    it.ball({std::sin(a) * 1.1f, 1.5f + 0.3f * float(i % 2), std::cos(a) * 1.1f}, Vec3(0.8f), 8);
  }
  return it.finish();
}

void makePet(AssetPack& pack, const Animal& animal) {
  const std::string& id = pack.id();
  pack.add(modelOf(animal, {{"skin", meshOf(animal)}}, movesOf(animal)));
  // The bowl is a model of its own, so the pet's bones don't move it. Its node has to be called
  // "pet_eat" here and in the template, which starts with it switched off.
  pack.add(content::modelOf(bowlBefore(animal), "pet_eat"), "bowl");
  pack.setTemplate(xml(
      R"(<Model file="{}" name="{}"><Animation clip="{}#idle, {}#walk"/><Model file="bowl" node="pet_eat" active="false"/></Model>)",
      id, id, id, id));
}

// The bones of pets and those of babies, below one root.
const std::vector<Sculptor::Bone>& bonesOfAll() {
  static const std::vector<Sculptor::Bone> bones = [] {
    auto all = bonesOf(Animal());
    // The babies' root is left out and its children hang from the pets' root, so other baby bones
    // move up by one less than the number of pet bones. With 10 pet bones, baby bone 1 becomes 10,
    // and a bone whose parent was 1 gets parent 10. This needs the babies' root to be their first
    // bone and the only one without a parent.
    const int first = int(all.size()) - 1;
    for (const auto& each : babySkeleton())
      if (each.parent >= 0)
        all.push_back({each.name, each.parent == 0 ? 0 : each.parent + first, each.position});
    return all;
  }();
  return bones;
}

// Babies that are taken along do what begging is for pets.
ClipPtr forBabiesToo(const ClipPtr& trick) {
  if (trick->name != "pet_beg") return trick;
  // A copy, as the tracks are added to it and the clip that was passed in is shared. The babies'
  // move is asked for with the trick's own length, so that both parts end together.
  auto both = std::make_shared<Clip>(*trick);
  const ClipPtr babys = babyMove("cheer", trick->name, trick->length);
  for (const auto& track : babys->tracks) both->tracks.push_back(track);
  return both;
}

// Over a coat that has been brushed.
constexpr const char* kShinyCoat = R"(
  <Particles name="730" position="0 7 0" shape="sphere" extent="6" rate="7" speed="0 1" lifetime="0.6 1" size="2 4"
             turn="0 90" spin="-40 40" inWorld="false" colors="#ffffff00, #ffffff, #ffffff00">
    <material shader="Legacy Shaders/Particles/Alpha Blended" texture="Particle/glint"/>
  </Particles>)";

const Adds pets([](Workshop& shop) {
  shop.addPack(AssetKind::Scene, kGlints, [](AssetPack& pack) { pack.setTemplate(kShinyCoat); });
  // Each builder holds its own copy of the animal, because the list from allPets() is gone once
  // this loop ends.
  for (auto& pet : allPets())
    shop.addPack(AssetKind::Scene, pet.scene,
                 [animal = pet.animal](AssetPack& pack) { makePet(pack, animal); });
  for (const ClipPtr& trick : tricks())
    shop.addPack(AssetKind::Clip, trick->name,
                 [trick](AssetPack& pack) { addClip(pack, forBabiesToo(trick), bonesOfAll()); });
});

}  // namespace
}  // namespace content
