/*
 * Builds animals from the measures in an Animal: bones, a mesh that is bound to them, and clips
 * that move them, joined into a Model at the end. bonesOf settles names, places and parents; the
 * shapes follow bones by name and the clips reach them by path, so a change there concerns all
 * three. meshOf lets head, body and legs add to one Sculptor, whose chosen bone and paint stay in
 * force until the next choice. movesOf makes clips for one animal, tricks those that several can
 * share.
 */
#include "content/animals/Animal.h"

#include <algorithm>
#include <cmath>
#include <functional>

#include "content/models.h"

using namespace engine;

namespace content {

// The order matters: even legs are on the side of -x and odd ones on that of +x, the first two are
// the front pair, and an animal with two legs uses just these.
static constexpr const char* kLegs[] = {"legFL", "legFR", "legBL", "legBR"};
static const Color kDark{0.16f, 0.13f, 0.18f, 1}, kBlush{1, 0.6f, 0.62f, 1};

static int legsOf(const Animal& animal) { return animal.hasTwoLegs ? 2 : 4; }

static Vec3 hipOf(const Animal& animal, int leg) {
  const float side = leg % 2 ? 1.f : -1.f;
  // Leg 2, for instance, gets side -1 and stands 0.62 of body.z behind the middle; two legs stand
  // right below it.
  const float along = animal.hasTwoLegs ? 0 : animal.body.z * (leg < 2 ? 0.62f : -0.62f);
  return {side * animal.body.x * 0.58f, animal.leg + animal.legWidth * 0.6f, along};
}

std::vector<Sculptor::Bone> bonesOf(const Animal& animal) {
  const float middle = animal.middle();
  // The number is the parent's index in this list: the body hangs on the root, and head, tail and
  // legs on the body. Places are measured from the model's origin, not from the parent. The head's
  // bone lies 0.8 of a radius below its centre, so that it nods from the neck.
  std::vector<Sculptor::Bone> bones{{"root", -1, {0, 0, 0}},
                                    {"body", 0, {0, middle, 0}},
                                    {"head", 1, animal.headPlace() - Vec3(0, animal.head * 0.8f, 0)},
                                    {"tail", 1, {0, middle + animal.body.y * 0.3f, -animal.body.z * 0.85f}}};
  for (int leg = 0; leg < legsOf(animal); ++leg) bones.push_back({kLegs[leg], 1, hipOf(animal, leg)});
  return bones;
}

// --- Shapes

// What is too fine for clay.
static void addFace(Sculptor& it, const Animal& animal, const Clay& head) {
  const Vec3 at = animal.headPlace();
  const float r = animal.head;
  // Asks the finished clay where its skin is, so that blush and mouth follow the shape of the
  // head. lift then moves the point outwards by a share of the radius.
  const auto skinAt = [&](Vec3 way, float lift) { return head.surface(at, way * r) + way * (lift * r); };
  const auto spot = [&](Vec3 way, Vec2 half) {
    // right and up span a plane across way. It must not point straight up or down, because the
    // cross product would then be zero and have no direction.
    const Vec3 right = normalized(glm::cross(kUp, way)), up = normalized(glm::cross(way, right));
    it.surface(16, 2, [&](float u, float v) {
      const float a = -u * kTurn;
      return skinAt(way + v * (right * std::cos(a) * half.x + up * std::sin(a) * half.y), 0.015f);
    });
  };
  for (const float side : {-1.f, 1.f}) {
    // Places are given in radii of the head and mirrored by side: with a radius of 10, an x of
    // 0.42 lies 4.2 to either side of the centre.
    const auto on = [=](float x, float y, float z) { return at + Vec3(side * x, y, z) * r; };
    it.paint(glm::mix(animal.fur, kBlush, 0.7f));
    spot({side * 0.74f, -0.24f, 0.68f}, {0.19f, 0.13f});
    it.paint(kDark).ball(on(0.42f, 0.12f, 0.86f), Vec3(0.17f, 0.23f, 0.12f) * r, 20);
    // The small shift is added outside of on and so is not mirrored: the glint sits off to the
    // same side in both eyes.
    it.paint({1.5f, 1.5f, 1.5f, 1})
        .ball(on(0.42f, 0.21f, 0.95f) + Vec3(0.05f * r, 0, 0), Vec3(0.06f) * r, 12);
    it.paint(animal.accent);
    if (animal.ears == Animal::Long)
      it.limb({Vec4(on(0.38f, 1.05f, 0.07f), r * 0.05f), Vec4(on(0.42f, 1.4f, 0.05f), r * 0.12f),
               Vec4(on(0.46f, 1.8f, -0.03f), r * 0.14f), Vec4(on(0.49f, 2.15f, -0.1f), r * 0.07f)},
              0.4f, 10);
    if (animal.ears == Animal::Pointed)
      it.limb({Vec4(on(0.57f, 0.85f, 0.24f), r * 0.16f), Vec4(on(0.67f, 1.14f, 0.08f), r * 0.05f)}, 0.4f, 10);
  }
  // A beak takes the place of nose and mouth.
  if (animal.hasTwoLegs) {
    it.paint(animal.accent).ball(at + Vec3(0, -0.16f, 1) * r, Vec3(0.34f, 0.15f, 0.42f) * r, 16);
    return;
  }
  // A longer snout pushes the nose forward: with snout 1 it lies 1.34 radii before the centre,
  // with 0 only 1.07. The muzzle in addHead grows by the same measure, so the two have to be
  // changed together.
  const Vec3 nose = Vec3(0, -0.16f, 1.07f + 0.27f * animal.snout);
  it.paint(animal.ears == Animal::Long ? animal.accent : kDark)
      .ball(at + nose * r, Vec3(0.16f, 0.12f, 0.1f) * r, 20);
  it.paint(kDark);
  for (const float side : {-1.f, 1.f}) {  // a smile from below the nose
    std::vector<Vec4> mouth;
    // Both halves start at the same point under the nose, dip to 0.22 and rise to 0.17 at the
    // corner.
    for (const Vec2 way : {Vec2(0, 0.14f), Vec2(0.07f, 0.21f), Vec2(0.14f, 0.22f), Vec2(0.21f, 0.17f)})
      mouth.emplace_back(skinAt(nose + Vec3(side * way.x, -way.y, 0), 0), 0.028f * r);
    it.limb(mouth, 1, 5);
  }
}

static void addHead(Sculptor& it, const Animal& animal, float fine) {
  const Vec3 at = animal.headPlace();
  const float r = animal.head;
  const auto both = [&](auto&& each) {
    for (float side : {-1.f, 1.f})
      each([=](float x, float y, float z) { return at + Vec3(side * x, y, z) * r; });
  };
  Clay head;
  head.paint(animal.fur).soften(r * 0.5f).ball(at, {r * 1.04f, r * 0.96f, r * 0.98f});
  if (!animal.hasTwoLegs)
    head.paint(animal.belly)
        .ball(at + Vec3(0, -0.28f, 0.72f + 0.12f * animal.snout) * r,
              Vec3(0.46f, 0.34f, 0.3f + 0.16f * animal.snout) * r);
  // The ears blend in over a shorter distance than the muzzle, and the paint goes back from belly
  // to fur before they are added.
  head.soften(r * 0.22f).paint(animal.fur);
  both([&](auto&& on) {
    switch (animal.ears) {
      case Animal::Floppy:
        head.limb(on(0.8f, 0.55f, 0), on(1.2f, -0.45f, 0.05f), r * 0.26f, r * 0.34f);
        break;
      case Animal::Pointed:
        head.limb(on(0.52f, 0.6f, 0), on(0.72f, 1.3f, -0.05f), r * 0.38f, r * 0.08f);
        break;
      case Animal::Long:
        head.limb(on(0.36f, 0.8f, -0.1f), on(0.5f, 2.2f, -0.35f), r * 0.22f, r * 0.26f);
        break;
      case Animal::Round:
        head.ball(on(0.72f, 0.76f, -0.05f), Vec3(r * 0.36f));
        break;
      case Animal::NoEars:
        break;
    }
  });
  // White, because the clay brings its own colours. addFace chooses no bone, so it has to come
  // while the head is still being followed.
  it.follow({"head"}).paint(Color(1)).add(*head.finish(r * fine));

  addFace(it, animal, head);
}

static void addBody(Sculptor& it, const Animal& animal, float fine) {
  const float middle = animal.middle();
  const Vec3 size = animal.body, at(0, middle, 0);
  Clay body;
  body.paint(animal.fur).soften(size.y * 0.6f).ball(at, size);
  // The neck is part of the body's clay and moves with the body; it ends inside the head, half a
  // radius below the centre, so no gap shows there.
  body.limb(at + Vec3(0, size.y * 0.3f, size.z * 0.4f), animal.headPlace() - Vec3(0, animal.head * 0.5f, 0),
            size.x * 0.7f, animal.head * 0.55f);
  body.paint(animal.belly).soften(1);
  // The other colour lies on the front of an animal with two legs, and for the others underneath
  // and a little forward.
  if (animal.hasTwoLegs)
    body.stain(at + size * Vec3(0, 0, 1), size * Vec3(0.8f, 1.02f, 0.95f));
  else
    body.stain(at - size * Vec3(0, 0.75f, -0.3f), size * Vec3(0.75f, 0.55f, 0.9f));
  // A body of height measure 5 gets a grain of 1 at fine 0.2, and of 0.5 with two legs.
  const float grain = size.y * fine * (animal.hasTwoLegs ? 0.5f : 1);  // a shirt front has a clean edge
  it.follow({"body"}).paint(Color(1)).add(*body.finish(grain));

  it.follow({"tail"}).paint(animal.fur);
  // The same place as the tail's bone in bonesOf. If only one of them changes, the tail turns
  // about a point away from its root.
  const Vec3 back(0, middle + size.y * 0.3f, -size.z * 0.85f);
  if (animal.tail == Animal::Thin)
    it.limb({Vec4(back, 0.7f), Vec4(back + Vec3(0, 2.4f, -2.2f), 0.6f), Vec4(back + Vec3(0, 5, -2.4f), 0.5f)},
            1, 8);
  if (animal.tail == Animal::Bushy)
    it.limb({Vec4(back, 0.6f), Vec4(back + Vec3(0, 1.4f, -3), 1.7f), Vec4(back + Vec3(0, 4.4f, -5), 0.5f)}, 1,
            10);
  if (animal.tail == Animal::Stub)
    it.paint(animal.belly).ball(back + Vec3(0, 0, -0.4f), Vec3(size.x * 0.36f), 10);
}

static void addLegs(Sculptor& it, const Animal& animal) {
  for (int leg = 0; leg < legsOf(animal); ++leg) {
    const Vec3 hip = hipOf(animal, leg);
    const float w = animal.legWidth;
    // An alpha of 0 in legs means that no colour was given for them, and the fur's is taken.
    it.follow({kLegs[leg]})
        .paint(animal.hasTwoLegs   ? animal.accent
               : animal.legs.w > 0 ? animal.legs
                                   : animal.fur);
    it.limb({Vec4(hip, w), Vec4(hip.x, w * 0.9f, hip.z, w * 0.95f)}, 1, 10);
    // With a width of 2 the foot's centre is 1 above the ground and its half height 1.1, so it
    // dips 0.1 below and leaves no gap.
    it.paint(animal.accent)
        .ball({hip.x, w * 0.5f, hip.z + w * 0.3f}, Vec3(w * 1.1f, w * 0.55f, w * 1.3f), 10);
    if (!animal.hasTwoLegs) continue;
    const float side = leg % 2 ? 1.f : -1.f;  // and a wing above it
    // The wing follows the body, not the leg, and so does not swing with the steps.
    it.follow({"body"}).paint(animal.fur * Color(0.94f, 0.94f, 0.94f, 1));
    it.ball({side * animal.body.x * 0.98f, animal.middle() + animal.body.y * 0.1f, -0.3f},
            Vec3(0.22f, 0.62f, 0.6f) * animal.body, 12);
  }
}

MeshPtr meshOf(const Animal& animal, float size) {
  Sculptor it(bonesOf(animal));
  if (size != 1) it.at(Vec3(0), Vec3(0), Vec3(size));
  constexpr float kFine = 0.2f;
  addHead(it, animal, kFine);
  addBody(it, animal, kFine);
  addLegs(it, animal);
  // Comes last and finds the bone and paint of addLegs still set, so it has to choose its own.
  if (animal.more) animal.more(it, animal);
  return it.finish();
}

// --- Moves

namespace {

struct Pose {  // degrees about x, y and z for each bone, and how far the body is lifted
  Vec3 body{0}, head{0}, tail{0};
  float leg[4]{};
  float lift = 0;
};

// Samples pose at 17 moments, both ends included, and writes a key for each bone at each of them.
// turn runs from 0 to 1 whatever the length, so a clip of 2 seconds has a key every 0.125 seconds.
// A loop closes without a jump only if pose gives the same at 0 and at 1.
ClipPtr clipOf(const std::string& name, const Animal& animal, float seconds, Wrap wrap,
               const std::function<void(Pose&, float turn)>& pose) {
  constexpr int kKeys = 16;
  auto clip = std::make_shared<Clip>();
  clip->name = name;
  clip->length = seconds;
  clip->wrap = wrap;
  const auto track = [&](const std::string& path, Clip::Target target) -> Clip::Track& {
    Clip::Track& made = clip->tracks.emplace_back();
    made.path = path;
    made.target = target;
    return made;
  };
  const int legs = legsOf(animal);
  // track hands out references into this vector. Without the room reserved beforehand, a later
  // emplace_back could move the tracks and leave those references dangling; a further track needs
  // a larger number here.
  clip->tracks.reserve(size_t(legs) + 4);
  Clip::Track &lift = track("root/body", Clip::Target::Position),
              &body = track("root/body", Clip::Target::Rotation),
              &head = track("root/body/head", Clip::Target::Rotation),
              &tail = track("root/body/tail", Clip::Target::Rotation);
  Clip::Track* steps[4];
  for (int leg = 0; leg < legs; ++leg)
    steps[leg] = &track(std::string("root/body/") + kLegs[leg], Clip::Target::Rotation);
  for (int key = 0; key <= kKeys; ++key) {
    const float turn = float(key) / kKeys;
    Pose at;
    pose(at, turn);
    const auto put = [&](Clip::Track& on, Vec4 value) {
      on.times.push_back(turn * seconds);
      on.values.push_back(value);
    };
    const auto turned = [](Vec3 degrees) {
      const Quat q = fromEuler(degrees);
      return Vec4(q.x, q.y, q.z, q.w);
    };
    // The key replaces the bone's place instead of adding to it, so the body's height at rest has
    // to be included.
    put(lift, Vec4(0, animal.middle() + at.lift, 0, 0));
    put(body, turned(at.body));
    put(head, turned(at.head));
    put(tail, turned(at.tail));
    // A pose may set four legs even for an animal with two; the rest is dropped here.
    for (int leg = 0; leg < legs; ++leg) put(*steps[leg], turned({at.leg[leg], 0, 0}));
  }
  return clip;
}

// Counts in turns, not radians: wave(t * 3) swings three times in a clip and ends where it began,
// as a loop needs.
float wave(float turns) { return std::sin(turns * kTurn); }

}  // namespace

std::vector<ClipPtr> movesOf(const Animal& animal) {
  const bool bird = animal.hasTwoLegs;
  return {clipOf("idle", animal, 2.4f, Wrap::Loop,
                 [](Pose& pose, float t) {
                   pose.lift = 0.12f * wave(t);
                   pose.head = {3 * wave(t + 0.1f), 8 * wave(t * 1), 0};
                   pose.tail = {0, 22 * wave(t * 3), 0};
                 }),
          clipOf("walk", animal, bird ? 0.5f : 0.7f, Wrap::Loop,
                 [bird](Pose& pose, float t) {
                   // The absolute value lifts the body twice in each cycle, once for each step.
                   pose.lift = 0.35f * std::abs(wave(t));
                   pose.body = {0, 0, (bird ? 7 : 2) * wave(t)};
                   pose.head = {4 * wave(t * 2), 0, 0};
                   pose.tail = {0, 16 * wave(t), 0};
                   // Legs 0 and 3, a diagonal pair, swing together and the other two half a turn
                   // later. With two legs only 0 and 1 remain, which then alternate.
                   for (int leg = 0; leg < 4; ++leg)
                     pose.leg[leg] = 32 * wave(t + (leg == 0 || leg == 3 ? 0 : 0.5f));
                 }),
          clipOf("hungry", animal, 3, Wrap::Loop,
                 [](Pose& pose, float t) {
                   pose.head = {24 + 5 * wave(t), 6 * wave(t * 2), 0};
                   pose.tail = {20, 0, 0};
                   pose.lift = -0.1f;
                 }),
          clipOf("harvest", animal, 1.2f, Wrap::Loop, [](Pose& pose, float t) {
            // The negative half is cut off: the jump is highest at a quarter of the clip, and the
            // second half is spent on the ground.
            pose.lift = 1.8f * std::max(wave(t), 0.f);
            pose.head = {-14 * std::max(wave(t), 0.f), 0, 0};
            pose.tail = {-20, 30 * wave(t * 2), 0};
          })};
}

// Two of them before each other: one bows while the other jumps up.
static std::function<void(Pose&, float)> playful(float later) {
  return [later](Pose& pose, float t) {
    // in rises from 0 to 1 over the first sixth and falls again over the last, so the clip starts
    // and ends at rest.
    const float in = std::min(std::min(t, 1 - t) * 6, 1.f), turn = wave(t * 2 + later);
    // One of up and down is always 0. At t = 1/8 in is 0.75: with later 0 turn is 1 and up is
    // 0.75, while with later 0.5 turn is -1 and down is 0.75. So the two clips answer each other
    // when they start together.
    const float up = std::max(turn, 0.f) * in, down = std::max(-turn, 0.f) * in;
    pose.body = {18 * down - 34 * up, 0, 6 * in * wave(t * 4)};
    pose.head = {-14 * down + 16 * up, 12 * in * wave(t * 3), 0};
    pose.tail = {-15 * in, 36 * in * wave(t * 8), 0};
    for (int leg = 0; leg < 4; ++leg) pose.leg[leg] = leg < 2 ? 30 * up - 40 * down : 30 * up;
  };
}

std::vector<ClipPtr> tricks() {
  const Animal any;
  std::vector<ClipPtr> all{
      clipOf("pet_sit", any, 2, Wrap::Loop,
             [](Pose& pose, float t) {
               pose.body = {-24, 0, 0};
               pose.head = {18 + 3 * wave(t), 0, 0};
               pose.tail = {0, 28 * wave(t * 3), 0};
               // The forelegs take back the 24 degrees of the body they hang on, and so stay
               // upright. As a loop, this clip is in its pose from the first key on.
               pose.leg[0] = pose.leg[1] = 24;
               pose.leg[2] = pose.leg[3] = -50;
             }),
      clipOf("pet_spin", any, 1.6f, Wrap::Once,
             [](Pose& pose, float t) {
               // Sixteen steps of 22.5 degrees lead all the way round. The first and last key are
               // the same rotation, so it is the keys between them that make it turn.
               pose.body = {0, 360 * t, 0};
               for (int leg = 0; leg < 4; ++leg) pose.leg[leg] = 26 * wave(t * 3 + 0.25f * float(leg));
             }),
      clipOf("pet_beg", any, 2, Wrap::Once,
             [](Pose& pose, float t) {
               const float up = std::min(std::min(t, 1 - t) * 6, 1.f);
               pose.body = {-52 * up, 0, 0};
               pose.head = {34 * up, 0, 8 * wave(t * 2)};
               pose.leg[0] = 40 * up + 14 * wave(t * 6);
               pose.leg[1] = 40 * up - 14 * wave(t * 6);
               // The hind legs turn against the body by the same 52 degrees, so they stay upright
               // while it rears.
               pose.leg[2] = pose.leg[3] = 52 * up;
             }),
      clipOf("pet_nod", any, 1, Wrap::Once,
             [](Pose& pose, float t) {
               pose.head = {22 * wave(t * 2), 0, 0};
             }),
      clipOf("pet_stroke", any, 3, Wrap::Once,
             [](Pose& pose, float t) {
               // Here fading in and out takes a fifth of the clip each, 0.6 of its 3 seconds.
               const float in = std::min(std::min(t, 1 - t) * 5, 1.f);
               pose.head = {-16 * in, 10 * in * wave(t * 2), 14 * in * wave(t * 2 + 0.2f)};
               pose.body = {0, 0, 5 * in * wave(t * 2)};
               pose.tail = {-10 * in, 34 * in * wave(t * 6), 0};
             }),
      clipOf("pet_eat", any, 3, Wrap::Once,
             [](Pose& pose, float t) {
               const float in = std::min(std::min(t, 1 - t) * 5, 1.f);
               pose.head = {(40 + 9 * wave(t * 8)) * in, 0, 0};
               pose.body = {10 * in, 0, 0};
               pose.tail = {0, 26 * in * wave(t * 4), 0};
             }),
      clipOf("pet_play", any, 4, Wrap::Once, playful(0)),
      clipOf("pet_play_other", any, 4, Wrap::Once, playful(0.5f))};
  // The position keys hold the height of the Animal made above and would move others to it.
  // Without them only rotations remain, so a lift set in one of these poses has no effect.
  for (auto& clip : all)  // where the body is differs from one to the other
    std::erase_if(clip->tracks, [](auto& track) { return track.target == Clip::Target::Position; });
  return all;
}

Model modelOf(const Animal& animal, const std::vector<std::pair<std::string, MeshPtr>>& meshes,
              std::vector<ClipPtr> clips) {
  const auto bones = bonesOf(animal);
  Model model;
  for (auto& [name, mesh] : meshes) {
    // Each mesh gets a whole model with the same bones. The first is kept entire; from the others
    // only the last node is taken, which relies on skinnedModel putting the mesh's node behind
    // those of the bones. Without meshes, the result has clips but no nodes.
    Model one = skinnedModel(mesh, bones, name);
    if (model.nodes.empty()) {
      model = std::move(one);
    } else {
      model.nodes.push_back(std::move(one.nodes.back()));
    }
  }
  model.clips = std::move(clips);
  return model;
}

}  // namespace content
