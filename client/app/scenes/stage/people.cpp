/*
 * Builds a person out of code: a tree of bone objects and the skinned meshes that follow it. The
 * mesh functions model in the space of the whole person, over the bones of skeleton(), and
 * Wardrobe keeps their results so that people share them. makePerson makes the bones first, then
 * wear binds each mesh to them with a colour of its own, and the animations come last. The order
 * of skeleton() ties these steps together, as parents and mesh bindings both go by a bone's place
 * in it.
 */
#include "client/app/scenes/stage/people.h"

#include <algorithm>
#include <array>

#include "client/app/scenes/stage/moves.h"
#include "engine/animation/Animation.h"
#include "engine/core/Clock.h"
#include "engine/core/Object.h"
#include "engine/render/SkinnedRenderer.h"

using namespace engine;

namespace stage {

// A parent stands before its children, because makePerson takes the parent's object by index while
// it is still making the rest. Positions are those in the whole person, not relative to the
// parent, and L is the side of negative x.
const std::vector<Sculptor::Bone>& skeleton() {
  static const std::vector<Sculptor::Bone> bones{
      {"root", -1, {0, 0, 0}},          {"hip", 0, {0, 10.6f, 0}},        {"spine1", 1, {0, 11.8f, 0}},
      {"spine2", 2, {0, 13.6f, 0}},     {"spine3", 3, {0, 15.4f, 0}},     {"neck", 4, {0, 17.3f, 0}},
      {"head", 5, {0, 18.4f, 0}},       {"shoulderL", 4, {-1, 16.6f, 0}}, {"armL", 7, {-2.4f, 16.3f, 0}},
      {"elbowL", 8, {-4.5f, 13.9f, 0}}, {"handL", 9, {-6.4f, 11.7f, 0}},  {"shoulderR", 4, {1, 16.6f, 0}},
      {"armR", 11, {2.4f, 16.3f, 0}},   {"elbowR", 12, {4.5f, 13.9f, 0}}, {"handR", 13, {6.4f, 11.7f, 0}},
      {"legL", 1, {-1.5f, 10, 0}},      {"kneeL", 15, {-1.7f, 5.6f, 0}},  {"footL", 16, {-1.8f, 1.3f, -0.2f}},
      {"legR", 1, {1.5f, 10, 0}},       {"kneeR", 18, {1.7f, 5.6f, 0}},   {"footR", 19, {1.8f, 1.3f, -0.2f}},
  };
  return bones;
}

// Climbs to the root by recursion: "legL" gives "root/hip/legL". A name that is no bone comes back
// unchanged.
std::string pathOf(const std::string& bone) {
  auto& all = skeleton();
  auto found = std::ranges::find(all, bone, &Sculptor::Bone::name);
  if (found == all.end()) return bone;
  return found->parent < 0 ? bone : pathOf(all[size_t(found->parent)].name) + "/" + bone;
}

// --- Shapes. Each is built once; what is white takes the wearer's colour.

namespace {

constexpr Vec3 kHead{0, 24, 0}, kHeadSize{5.4f, 5.2f, 5};
const Color kWhite{1}, kDark{0.16f, 0.13f, 0.2f, 1};

Vec3 mirrored(Vec3 v, float side) { return {v.x * side, v.y, v.z}; }
Vec4 mirrored(Vec4 v, float side) { return {v.x * side, v.y, v.z, v.w}; }

template <class F>
void onBothSides(F each) {
  each(-1.f, "L");
  each(1.f, "R");
}

// The head with its face, hands and what else of the skin is seen. Shapes: 0 at rest, 1 an open mouth, 2
// closed eyes.
MeshPtr face() {
  Sculptor it(skeleton());
  it.follow({"head"}).paint(kWhite).ball(kHead, kHeadSize, 22);
  onBothSides([&](float side, const char*) {
    it.ball(kHead + mirrored(Vec3(5.2f, -0.6f, 0), side), {0.9f, 1.2f, 0.8f}, 8);
    it.paint({1, 0.72f, 0.7f, 1})
        .ball(kHead + mirrored(Vec3(3.1f, -1.9f, 3.75f), side), {0.95f, 0.6f, 0.4f}, 8);
    it.paint(kWhite);
  });
  it.follow({"spine3", "neck", "head"}).limb({{0, 16.6f, 0, 1.3f}, {0, 20, 0, 1.3f}}, 1, 10);
  onBothSides([&](float side, const char* name) {
    it.follow({std::string("elbow") + name, std::string("hand") + name})
        .limb({mirrored(Vec4(4.7f, 13.7f, 0, 0.95f), side), mirrored(Vec4(6.2f, 11.9f, 0, 0.85f), side)}, 1,
              8)
        .ball(mirrored(Vec3(6.8f, 11.2f, 0.1f), side), {1.15f, 1.2f, 1.05f}, 10);
    it.follow({std::string("knee") + name, std::string("foot") + name})
        .limb({mirrored(Vec4(1.72f, 4.7f, 0, 0.8f), side), mirrored(Vec4(1.8f, 1.6f, -0.1f, 0.8f), side)}, 1,
              8);
  });

  // The marks eyes and mouth cut the mesh into ranges for the shapes below: the eyes with their
  // gleams lie between the two, the lips from mouth to the end. More skin has to be added before
  // this line, or it would move with one of them.
  size_t eyes = it.size();
  it.follow({"head"}).paint(kDark);
  onBothSides([&](float side, const char*) {
    it.ball(kHead + mirrored(Vec3(1.95f, -0.35f, 4.55f), side), {0.68f, 1, 0.35f}, 10);
  });
  it.paint({1.6f, 1.6f, 1.6f, 1});
  onBothSides([&](float side, const char*) {
    // The 0.2 is added after mirroring, so both gleams sit off centre towards the same side, as
    // from one light.
    it.ball(kHead + mirrored(Vec3(1.95f, 0, 4.85f), side) + Vec3(0.2f, 0, 0), {0.2f, 0.26f, 0.1f}, 6);
  });
  size_t mouth = it.size();
  Vec3 lips = kHead + Vec3(0, -2.4f, 4.45f);
  it.paint({0.75f, 0.28f, 0.3f, 1})
      .limb({Vec4(lips + Vec3(-0.95f, 0.3f, -0.1f), 0.17f), Vec4(lips + Vec3(0, -0.05f, 0), 0.24f),
             Vec4(lips + Vec3(0.95f, 0.3f, -0.1f), 0.17f)},
            1, 6);

  it.shape("rest", 0, 0, {});
  it.shape("mouth", mouth, it.size(), [=](Vec3 p) { return lips + (p - lips) * Vec3(0.8f, 3.5f, 1); });
  it.shape("eyes", eyes, mouth, [=](Vec3 p) {
    // Squeezes the eyes to a tenth of their height about a line at 23.3: the top at 24.65 comes to
    // 23.435 and the bottom at 22.65 to 23.235.
    float lid = kHead.y - 0.7f;
    return Vec3(p.x, lid + (p.y - lid) * 0.1f, p.z);
  });
  return it.finish();
}

// A cap over the skull that leaves the face free.
Vec3 hairAt(float u, float v, float thickness, float fringe) {
  float a = u * 2 * glm::pi<float>(), b = v * glm::pi<float>();
  Vec3 way{std::sin(b) * std::cos(a), std::cos(b), std::sin(b) * std::sin(a)};
  // Near 1 where the direction points forwards and lies below the fringe, 0 at the back and the
  // crown; the smooth steps make the hairline soft.
  float face =
      glm::smoothstep(0.1f, 0.45f, way.z) * (1 - glm::smoothstep(fringe - 0.12f, fringe + 0.12f, way.y));
  float low = 1 - glm::smoothstep(-0.75f, -0.45f, way.y);
  // Where face or low is 1 the surface shrinks to 0.9 of the skull and so disappears inside it,
  // which spares cutting a hole. Elsewhere a thickness of 0.09 puts it at 1.09.
  float size = glm::mix(1 + thickness, 0.9f, std::max(face, low));
  return kHead + Vec3(0, 0.15f, -0.2f) + way * kHeadSize * size;
}

// Kind 0 is plain, 1 has a lower fringe and a tail, 2 has two buns and 3 is thick all over.
// makePerson counts on 0 and 1 being the flat ones.
MeshPtr hair(int kind) {
  Sculptor it(skeleton());
  it.follow({"head"}).surface(22, 16, [=](float u, float v) {
    return hairAt(u, v, kind == 3 ? 0.3f : 0.09f, kind == 1 ? 0.4f : 0.5f);
  });
  if (kind == 1)
    it.limb({{0, 27, -4.6f, 1.3f}, {0, 24, -6.8f, 1.9f}, {0, 19.5f, -6.2f, 0.7f}}, 1, 10);  // a tail
  if (kind == 2)
    onBothSides([&](float side, const char*) {
      it.ball(kHead + mirrored(Vec3(3.9f, 4.1f, -0.6f), side), Vec3(2), 10);
    });
  return it.finish();
}

// Kind 1 is longer and wider at the hem, kind 2 has long sleeves. face() models no skin on the
// trunk or the upper arms, so each shirt has to cover both.
MeshPtr shirt(int kind) {
  Sculptor it(skeleton());
  float hem = kind == 1 ? 9.2f : 10.4f;
  it.follow({"hip", "spine1", "spine2", "spine3"})
      .limb({{0, hem, 0, kind == 1 ? 3.4f : 2.75f},
             {0, 12.4f, 0, 2.5f},
             {0, 14.6f, 0, 2.6f},
             {0, 16.5f, 0, 2.05f}},
            0.78f, 16);
  onBothSides([&](float side, const char* name) {
    std::string arm = std::string("arm") + name, elbow = std::string("elbow") + name;
    Vec4 end = kind == 2 ? Vec4(6, 12.2f, 0, 1.25f) : Vec4(4.2f, 14.3f, 0, 1.35f);
    it.follow({arm, elbow})
        .limb({mirrored(Vec4(1.7f, 16.4f, 0, 1.3f), side), mirrored(Vec4(3, 15.6f, 0, 1.35f), side),
               mirrored(end, side)},
              1, 10);
  });
  return it.finish();
}

MeshPtr trousers(int kind) {
  Sculptor it(skeleton());
  if (kind == 1) {  // a skirt: it swings with both legs
    it.follow({"hip"}).surface(18, 8, [](float u, float v) {
      float a = u * 2 * glm::pi<float>(), width = glm::mix(2.3f, 4.6f, std::sqrt(v));
      return Vec3(std::cos(a) * width, 11.4f - v * 5, std::sin(a) * width * 0.85f);
    });
  } else {
    it.follow({"hip", "spine1"}).limb({{0, 11, 0, 2.1f}, {0, 9.8f, 0, 2.4f}}, 0.8f, 14);
  }
  onBothSides([&](float side, const char* name) {
    // The skin of the shins begins at a height of 4.7, so even the short legs of kind 2 reach down
    // to 4.4 to meet it.
    float end = kind == 2 ? 4.4f : 2.2f, wide = kind == 1 ? 1.05f : 1.45f;
    it.follow({"hip", std::string("leg") + name, std::string("knee") + name})
        .limb({mirrored(Vec4(1.45f, 9.8f, 0, wide + 0.1f), side), mirrored(Vec4(1.65f, 5.8f, 0, wide), side),
               mirrored(Vec4(1.8f, end, -0.1f, wide - 0.1f), side)},
              1, 10);
  });
  return it.finish();
}

MeshPtr shoes() {
  Sculptor it(skeleton());
  onBothSides([&](float side, const char* name) {
    it.follow({std::string("foot") + name}).paint(kWhite);
    it.ball(mirrored(Vec3(1.9f, 1.25f, 0.7f), side), {1.45f, 1.2f, 2.3f}, 12);
    it.paint({1.3f, 1.3f, 1.3f, 1})
        .block(mirrored(Vec3(1.9f, 0.35f, 0.7f), side), {1.5f, 0.35f, 2.4f}, 1.6f, 12);
  });
  return it.finish();
}

MeshPtr extra(int kind) {
  Sculptor it(skeleton());
  if (kind == 0) {  // a cap
    it.follow({"head"}).surface(20, 8, [](float u, float v) {
      float a = u * 2 * glm::pi<float>(), b = v * 1.5f;
      return kHead + Vec3(0, 1.5f, -0.3f) +
             Vec3(std::sin(b) * std::cos(a), std::cos(b), std::sin(b) * std::sin(a)) * Vec3(6.05f, 5, 5.75f);
    });
    it.ball(kHead + Vec3(0, 2.1f, 5), {4, 0.4f, 3}, 14);
  } else if (kind == 1) {  // a rucksack
    it.follow({"spine3"}).block({0, 13.8f, -3.2f}, {2.5f, 2.9f, 1.4f}, 2, 14);
    it.paint({0.8f, 0.8f, 0.8f, 1}).block({0, 13, -4.5f}, {1.7f, 1.4f, 0.6f}, 2, 10);
  } else {  // a scarf
    it.follow({"neck"}).surface(18, 10, [](float u, float v) {
      float a = u * 2 * glm::pi<float>(), b = v * 2 * glm::pi<float>();
      // A tube of radius 0.85 bent into a ring of radius 2.1: its inner side, at 1.25, lies just
      // within the neck of radius 1.3, so no gap shows.
      float ring = 2.1f + 0.85f * std::sin(b);
      return Vec3(std::cos(a) * ring, 17.6f + 0.85f * std::cos(b), std::sin(a) * ring);
    });
    it.follow({"spine3"}).limb({{1.2f, 17, 2.2f, 0.7f}, {1.5f, 13.4f, 2.7f, 0.9f}}, 0.4f, 8);
  }
  return it.finish();
}

// --- Wearing

struct Wardrobe {
  // The calls need stage:: because members of the same name hide the functions in here.
  MeshPtr face = stage::face(), shoes = stage::shoes();
  std::array<MeshPtr, 4> hair{stage::hair(0), stage::hair(1), stage::hair(2), stage::hair(3)};
  std::array<MeshPtr, 3> shirts{shirt(0), shirt(1), shirt(2)},
      trousers{stage::trousers(0), stage::trousers(1), stage::trousers(2)},
      extras{extra(0), extra(1), extra(2)};
};

Color rgb(uint32_t value) {
  return {float(value >> 16 & 255) / 255, float(value >> 8 & 255) / 255, float(value & 255) / 255, 1};
}

// A model has its own copy of the skeleton's names; here it gets the wearer's bones instead.
Object& wear(Object& person, const std::string& name, const MeshPtr& mesh, Color color) {
  Object& piece = Object::make(name, &person);
  auto& renderer = piece.add<SkinnedRenderer>();
  renderer.setMesh(mesh);
  std::vector<Ref<Object>> bones;
  // The mesh knows its bones by their place in skeleton(), so this list keeps that order. The
  // bones must already hang below the person for find to reach them.
  for (auto& bone : skeleton()) bones.emplace_back(person.find(pathOf(bone.name)));
  renderer.setBones(bones);
  // The colour belongs to the material, so each piece gets a new one; a shared one would recolour
  // everybody who wears the mesh.
  auto material = std::make_shared<Material>("Diffuse");
  material->set("_Color", color);
  renderer.setMaterial(std::move(material));
  renderer.shadows = true;
  return piece;
}

}  // namespace

// What the person wears is drawn from gameClock().random, while number goes into the name. The
// moves are only added here; the blinking is what gets played.
Object& makePerson(int number, Object& parent) {
  Object& person = Object::make("person" + std::to_string(number), &parent);
  std::vector<Object*> bones;
  for (auto& bone : skeleton()) {
    Object& above = bone.parent < 0 ? person : *bones[size_t(bone.parent)];
    Object& made = Object::make(bone.name, &above);
    // Turns positions in the person into local ones: elbowL at {-4.5, 13.9, 0} below armL at
    // {-2.4, 16.3, 0} gets {-2.1, -2.4, 0}.
    made.setLocalPosition(bone.position -
                          (bone.parent < 0 ? Vec3(0) : skeleton()[size_t(bone.parent)].position));
    bones.push_back(&made);
  }

  static constexpr uint32_t skins[] = {0xffd9bd, 0xf3c19a, 0xd99b6c, 0xa86b45, 0x7a4a32, 0xffe0cc};
  static constexpr uint32_t hairs[] = {0x2e2430, 0x5a3825, 0x8a5a34, 0xe0b060, 0xd05a3a, 0x4a3a70, 0xe88ab0};
  static constexpr uint32_t clothes[] = {0xff6f7d, 0xffb43a, 0x4fcf8b, 0x49b6f5, 0x8f74ff,
                                         0xff8ad0, 0xf4f1ea, 0x35c9c0, 0x4a5a8a};
  auto pick = [&](auto& list) { return rgb(list[size_t(gameClock().random(0, int(std::size(list))))]); };
  auto any = [&](auto& list) -> auto& { return list[size_t(gameClock().random(0, int(std::size(list))))]; };

  auto& all = single<Wardrobe>();
  Object& head = wear(person, "face", all.face, pick(skins));
  // The upper bound is not drawn itself. With the cap, kind 0, the hair is therefore 0 or 1, which
  // reaches 5.4 * 1.09 = 5.9 to the sides, within the cap's 6.05; the thick kind 3 would reach 7
  // and stick out.
  int extra = gameClock().random(0, int(all.extras.size()));
  // Only flat hair fits under a cap.
  int hair = gameClock().random(0, extra == 0 ? 2 : int(all.hair.size()));
  wear(person, "hair", all.hair[size_t(hair)], pick(hairs));
  wear(person, "shirt", any(all.shirts), pick(clothes));
  wear(person, "trousers", any(all.trousers), pick(clothes));
  wear(person, "shoes", all.shoes, pick(clothes));
  wear(person, "extra", all.extras[size_t(extra)], pick(clothes));

  auto& moves = person.add<Animation>();
  for (auto& clip : allMoves()) moves.add(clip);
  // The blink plays on the face piece, whose mesh has the "eyes" shape, and so runs independently
  // of the moves on the person.
  auto& eyes = head.add<Animation>();
  ClipState& blinking = eyes.add(blink());
  // A speed and a starting point of its own keep a crowd from blinking in step.
  blinking.setSpeed(gameClock().random(0.7f, 1.2f));
  eyes.play("blink");
  blinking.setTime(gameClock().random(0.f, blinking.length()));
  return person;
}

}  // namespace stage
