/*
 * Dresses a person in different clothes, takes pictures from near and far, and reads single pixels
 * to see whether skin shows where it should. Positions come from the bones, and the eye of the
 * fitting turns them into places in the picture. Pose, distance and picture must therefore belong
 * together: after a change of the first two, a new picture has to be taken before at() is called.
 */
#include "tools/Fitting.h"

#include "engine/render/Quality.h"
#include "tests/client/Device.h"

using namespace engine;

namespace {

struct Worn {
  int16_t id;
  bool covers;  // all from the waist to the ankles
};

struct FittingRoom : Device {
  Fitting fitting;
  Image picture;

  Color at(Vec3 point) const {
    const Vec3 place = fitting.eye().toScreen(point);
    // Screen places count from the bottom, the rows of the picture from the top.
    const int x = int(place.x), y = picture.height - 1 - int(place.y);
    const uint8_t* const pixel = &picture.rgba[size_t(y * picture.width + x) * 4];
    return Color(pixel[0], pixel[1], pixel[2], 255) / 255.f;
  }
  Vec3 bone(const std::string& name) {
    return fitting.person()
        .gameObj->findDeep([&](const Object& each) { return each.name == name; })
        ->position();
  }
  // Bright red alone is not enough, since white would pass too; it has to exceed blue by 0.08.
  static bool isSkin(Color seen) { return seen.r > 0.7f && seen.r > seen.b + 0.08f; }
};

// Skin is the only bright red there: hair is brown, and what they wear is blue.
TEST_F(FittingRoom, facesAreFreeAndClothesWholeFromAfar) {
  for (const Worn& worn : {Worn{343, true}, {174, true}, {218, false}, {491, true}}) {
    const auto part = GameData::gI().parts->getPart(worn.id);
    fitting.dress(*part);
    for (const int16_t action : {Mirel::STAND, Mirel::MOVE, Mirel::SIT}) {
      fitting.take(action, 180);
      for (const int level : {0, Quality::kBest})
        for (const float steps : {5.f, 40.f}) {
          SCOPED_TRACE(part->name + ", action " + std::to_string(action) + ", graphic " +
                       std::to_string(level) + ", " + std::to_string(int(steps)) + " steps away");
          quality().setLevel(level);
          fitting.stepBack(Fitting::kToOwn + steps * Fitting::kStep);
          // Only the second picture counts; this one is drawn for its effect and dropped.
          window().shot();  // the coarser meshes are made
          loop().runFrame(false);
          picture = window().shot();
          // Midway between them is 4.1 above the head bone and 4.7 in front of it.
          const Vec3 forehead = bone("head") + Vec3(0, 6, -4.8f), chin = bone("head") + Vec3(0, 2.2f, -4.6f);
          EXPECT_TRUE(isSkin(at(glm::mix(forehead, chin, 0.5f)))) << "between the eyes";
          EXPECT_TRUE(isSkin(at(chin)));
          for (const std::string side : {"Left_", "Right_"}) {
            const Vec3 hip = bone(side + "Leg"), knee = bone(side + "Knee"), foot = bone(side + "foot");
            // A moving hand may hang before the thigh, so skin is allowed there then.
            const bool isBehindHand = action == Mirel::MOVE;
            EXPECT_TRUE(isBehindHand || !isSkin(at(glm::mix(hip, knee, 0.6f)))) << side << "thigh";
            if (!worn.covers) continue;
            EXPECT_FALSE(isSkin(at(knee))) << side << "knee";
            EXPECT_FALSE(isSkin(at(glm::mix(knee, foot, 0.4f)))) << side << "shin";
          }
        }
    }
  }
}

}  // namespace
