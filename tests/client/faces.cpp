/*
 * Drives a face step by step on a mesh of five shapes and reads back the weights it sets there.
 * The fixture puts the renderer on an object named head and lets the face wear it, so the tests
 * only run updateFace and look at the shapes. One step stands for 0.02 seconds here, and the
 * expected numbers rest on that.
 */
#include "engine/render/SkinnedRenderer.h"
#include "tests/client/People.h"

namespace {

constexpr int kNeutral = Face::Type_faceDefault, kMouth = Face::Type_faceTalk,
              kEyes = Face::Type_faceCloseEye, kSmile = 3, kSad = 4;

struct Faces : People {
  Faces() {
    engine::Object& head = engine::Object::make("head", own->gameObj.get());
    auto mesh = std::make_shared<engine::Mesh>();
    mesh->shapes.resize(5);
    renderer = head.add<engine::SkinnedRenderer>();
    renderer->setMesh(mesh);
    face.wear(head);
  }
  void steps(int count) {
    while (count-- > 0) face.updateFace();
  }
  float weight(int shape) const { return renderer->shapeWeight(shape); }

  engine::Ref<engine::SkinnedRenderer> renderer;
  Face& face = own->face;
};

TEST_F(Faces, showAnExpressionForSevenSeconds) {
  steps(10);
  EXPECT_EQ(weight(kNeutral), 100);
  face.playFaceAni(kSmile);
  steps(2);
  EXPECT_EQ(weight(kSmile), 40);
  EXPECT_EQ(weight(kNeutral), 60);
  steps(8);
  EXPECT_EQ(weight(kSmile), 100);
  face.playFaceAni(kSad);  // one passes into the other
  steps(2);
  EXPECT_EQ(weight(kSmile), 60);
  EXPECT_EQ(weight(kSad), 40);
  // Seven seconds are 350 steps. This ends at step 347, still in full, and the next 12 reach 359,
  // past the five that a fade of 20 a step takes.
  steps(345);
  EXPECT_EQ(weight(kSad), 100);
  steps(12);
  EXPECT_EQ(weight(kSad), 0);
  EXPECT_EQ(weight(kNeutral), 100);
  face.playFaceAni(5);  // which it does not have
  steps(10);
  EXPECT_EQ(weight(kNeutral), 100);
}

TEST_F(Faces, blinkNowAndThen) {
  std::vector<int> blinks;
  bool closed = false;
  for (int step = 0; step < 50 * 60; ++step) {
    steps(1);
    if (weight(kEyes) > 50 && !closed) blinks.push_back(step);
    closed = weight(kEyes) > 50;
  }
  // Even at 550 steps apart, five blinks are over by step 2750 of the 3000.
  ASSERT_GE(blinks.size(), 5u);
  for (size_t k = 1; k < blinks.size(); ++k) {
    EXPECT_GE(blinks[k] - blinks[k - 1], 250);
    EXPECT_LE(blinks[k] - blinks[k - 1], 550);
  }
}

TEST_F(Faces, moveTheMouthWhileTheyTalk) {
  // The weight moves by 15 a step between -15 and 90, and stays at -15 once these 29 steps are
  // over.
  face.chat = 0.02f * 29;
  std::string seen;
  for (int step = 0; step < 36; ++step) {
    steps(1);
    seen += std::to_string(int(weight(kMouth))) + ' ';
  }
  EXPECT_EQ(seen,
            "15 30 45 60 75 90 90 75 60 45 30 15 0 -15 0 15 30 45 60 75 90 90 75 60 45 30 15 0 -15 -15 "
            "-15 -15 -15 -15 -15 -15 ");
}

TEST_F(Faces, thatAreToldBeforeTheHeadShowWithIt) {
  Mirel late;
  late.face.changeFace(kSmile, 0);
  // The parent is passed, so the head has to be found below it.
  late.face.wear(*renderer->object().parent());
  late.face.changeFace(kSad, 0);  // that of the head itself
  for (int step = 0; step < 550; ++step) late.face.updateFace();
  EXPECT_EQ(weight(kSmile), 100);
  EXPECT_EQ(weight(kSad), 0);
}

TEST_F(Faces, restInAnotherExpression) {
  face.changeFace(kSmile, 0);
  steps(550);
  EXPECT_EQ(weight(kSmile), 100);
  EXPECT_EQ(weight(kNeutral), 0);
}

}  // namespace
