/*
 * Dresses a character in parts whose models arrive late, fail or keep changing, and checks what
 * can be seen of it. A test picks clothes with wear(), lets models come with download() or fail
 * with fail(), and moves on with steps(), which checks after every update that the body is either
 * the plain one or has exactly one head. shown() then names the visible parts by slot and id.
 * Clothes and models may come in either order, since the body has to wait for what it lacks.
 */
#include <set>

#include "client/app/scenes/builtAssets.h"
#include "client/base/Res.h"
#include "client/data/AssetManager.h"
#include "client/data/tables/PartTable.h"
#include "engine/core/Clock.h"
#include "engine/render/SkinnedRenderer.h"
#include "engine/resources/Pack.h"
#include "engine/templates/Template.h"
#include "tests/client/People.h"

using namespace engine;

namespace {

constexpr int8_t kPart = 1;
constexpr int16_t kHead = 1, kHair = 341, kShirt = 342, kTrousers = 343, kShoes = 344, kOutfit = 481,
                  kOtherHead = 21, kBraid = 401, kWings = 515;

struct Bodies : People {
  Bodies() {
    useBuiltContent({});
    other.gender = Base::BOY;
    // Removes the object that other already has, so that each test builds the body itself with
    // createBody.
    other.gameObj->destroy();
  }
  static void fail(int16_t id) {
    const std::string model = std::to_string(GameData::gI().parts->getPart(id)->model(3));
    // Asking without permission to download makes a model that is not on the device fail. The
    // failed entry stays in the cache, so it must be made before the clothes ask for the same
    // model.
    AssetManager::gI().GetAsset(AssetKind(kPart), model, false);
  }
  // Hair with bones of its own.
  static void keepBraid() {
    PackWriter pack;
    // The bones braid and end come with the hair and have to be hung below the head, and to
    // disappear with the hair later.
    const BytesView bytes = engine::bytesOf(
        "<Object name=\"401\"><Object name=\"head\"><Object name=\"braid\"><Object name=\"end\"/></Object>"
        "</Object></Object>");
    pack.add("401.xml", {bytes.begin(), bytes.end()});
    Res::WriteData("401", kPart, pack.write());
  }
  void wear(std::initializer_list<int16_t> ids) {
    for (const int16_t id : ids) other.clothes.addNewSeriPart(*data().parts->getPart(id));
  }
  void steps(int count) {
    while (count-- > 0) {
      frames(1);
      other.update();
      // Checked at every step and not just at the end, because a change of clothes could leave no
      // head, or two, for a moment.
      EXPECT_TRUE(isPlain() || hasOneHead()) << "headless";
    }
  }
  bool isPlain() const { return other.gameObj->find("low")->active(); }
  bool hasOneHead() const {
    return count([](const Object& each) {
             // The underscore belongs to the prefix, so slot 1 matches "1_21" but not a name from
             // slot 15.
             return each.name.starts_with("1_") || each.name.starts_with("11_");
           }) == 1;
  }
  int count(const std::function<bool(const Object&)>& fits) const {
    int count = 0;
    other.gameObj->visit([&](Object& each) { count += fits(each) && each.active(); });
    return count;
  }
  // The worn parts that one sees, by slot and id.
  std::string shown() const {
    // Sorted as text, not by number: "20_481" comes before "2_341", because the digit 0 sorts
    // before the underscore. Expected strings must follow this order.
    std::set<std::string> all;
    other.gameObj->visit([&](Object& each) {
      // Takes just the topmost object of each worn part, as those below it carry the same tag.
      if (each.tag == "Player" && each.active() && each.parent()->tag != "Player") all.insert(each.name);
    });
    std::string text;
    for (const std::string& name : all) text += name + ' ';
    return text;
  }
};

TEST_F(Bodies, arePlainUntilTheClothesHaveCome) {
  other.body.createBody(false);
  wear({kHead, kHair, kShirt, kTrousers, kShoes, kWings});
  download({kHead, kHair, kTrousers});
  // Head, hair and trousers are there, but without the shirt the plain body stays. Shoes and wings
  // are not waited for: the body is dressed without them below, while finishLoading stays false
  // until they have come.
  steps(300);
  EXPECT_TRUE(isPlain()) << "the shirt is late";
  download({kShirt});
  steps(200);
  EXPECT_FALSE(isPlain());
  EXPECT_FALSE(other.body.finishLoading());
  download({kShoes, kWings});
  steps(200);
  EXPECT_TRUE(other.body.finishLoading());
  EXPECT_EQ(shown(), "1_1 2_341 3_342 4_343 5_344 7_515 ");
}

TEST_F(Bodies, keepWhatTheyWoreUntilTheNewIsThere) {
  download({kHead, kHair, kShirt, kTrousers, kShoes});
  other.body.createBody(false);
  wear({kHead, kHair, kShirt, kTrousers, kShoes});
  steps(200);
  const std::string before = shown();
  EXPECT_EQ(before, "1_1 2_341 3_342 4_343 5_344 ");
  wear({kOtherHead, kOutfit});
  steps(100);
  EXPECT_EQ(shown(), before);
  download({kOtherHead, kOutfit});
  steps(200);
  // The outfit takes the place of shirt and trousers, so slots 3 and 4 are gone while hair and
  // shoes stay.
  EXPECT_EQ(shown(), "1_21 20_481 2_341 5_344 ");
  // Hair alone leaves no head and no clothes to show, so the plain body returns.
  other.clothes.SetListPart(std::vector<int16_t>{kHair});
  steps(20);
  EXPECT_TRUE(isPlain());
}

TEST_F(Bodies, wearPlainClothesInPlaceOfThoseThatCannotBeHad) {
  // Head 1 and part 184 are not worn by request; they are there to replace the head and the outfit
  // that fail.
  download({kHead, kHair, kTrousers, 184});
  for (const int16_t id : {kOtherHead, kOutfit, kWings}) fail(id);
  other.body.createBody(false);
  wear({kOtherHead, kHair, kOutfit, kWings});
  steps(200);
  EXPECT_TRUE(other.body.finishLoading());
  // A replacement goes under the id of the part it stands for. The wings have none and are left
  // out, yet loading still counts as finished.
  EXPECT_EQ(shown(), "1_21 20_481 2_341 ");
  EXPECT_TRUE(other.clothes.getSeriByID(kWings)->error);
}

TEST_F(Bodies, stayPlainWithoutAnyHead) {
  download({kShirt});
  // Head 1 fails as well, so there is no replacement either. The body must finish loading and stay
  // plain instead of appearing with a shirt and no head.
  for (const int16_t id : {kHead, kOtherHead}) fail(id);
  other.body.createBody(false);
  wear({kOtherHead, kShirt});
  steps(200);
  EXPECT_TRUE(other.body.finishLoading());
  EXPECT_TRUE(isPlain());
}

// The hand belongs to the same mesh as the face.
TEST_F(Bodies, closeTheirHandAroundAHandleAndWithNoFace) {
  constexpr int16_t kWand = 514, kStick = 529;
  const std::vector<int16_t> plain{kHead, kHair, kShirt, kTrousers, kShoes};
  download({kHead, kHair, kShirt, kTrousers, kShoes, kWand, kStick});
  other.body.createBody(false);
  wear({kHead, kHair, kShirt, kTrousers, kShoes});
  steps(200);
  // Collects the weights in a set, so {0} or {100} means that all grip shapes agree, and an empty
  // set, when none is found, matches neither.
  const auto fist = [this] {
    std::set<float> weights;
    for (const SkinnedRenderer* each : other.gameObj->getBelow<SkinnedRenderer>())
      for (size_t i = 0; i < each->shapeCount(); ++i)
        if (each->mesh()->shapes[i].name == "grip") weights.insert(each->shapeWeight(int(i)));
    return weights;
  };
  const std::set<float> open{0}, closed{100};
  // Faces change shapes on the mesh that also has the grip, so each of them could close the hand
  // by mistake.
  for (int16_t face = 0; face < 40; ++face) {
    other.face.changeFace(face, 0);
    steps(6);
    other.face.playFaceAni(face + 1);
    steps(6);
    ASSERT_EQ(fist(), open) << "with face " << face;
  }
  wear({kWand});
  steps(100);
  EXPECT_EQ(fist(), closed);
  // The reverse case: a new face must not open a hand that holds something.
  other.face.changeFace(3, 0);
  steps(20);
  EXPECT_EQ(fist(), closed);
  other.clothes.SetListPart(plain);
  steps(100);
  EXPECT_EQ(fist(), open);

  // Numbers from 20000 on name a part's model to hold up, here that of the stick. The hand closes
  // and opens at once, without a step in between.
  const auto holdUp = int16_t(20000 + data().parts->getPart(kStick)->model(3));
  other.effect.loadParticleAciton(0, holdUp, 0);
  EXPECT_EQ(fist(), closed);
  other.effect.deleteParticleAction();
  EXPECT_EQ(fist(), open);
}

TEST_F(Bodies, leaveNothingBehindWhenTheyChangeTheirClothes) {
  std::vector<int16_t> all;
  for (const auto& part : data().parts->listPart)
    if (part->gender != Base::GIRL && part->zOrder < ItemPart::FL_END && part->zOrder != ItemPart::XE_HOI &&
        part->ID < 600)
      download({part->ID}), all.push_back(part->ID);
  const std::vector<int16_t> plain{kHead, kHair, kShirt, kTrousers, kShoes};
  // Guards against a filter that matches next to nothing, which would make the changes below
  // meaningless.
  ASSERT_GT(all.size(), 30u);
  keepBraid();
  other.body.createBody(false);
  wear({kHead, kBraid});
  steps(100);
  EXPECT_TRUE(other.headObj->find("braid/end"));
  // Puts the same plain clothes on and waits before counting, so that both counts describe the
  // same state. It goes through the whole scene, so parts that came loose from the body are found
  // as well.
  const auto objects = [&] {
    other.clothes.SetListPart(plain);
    steps(200);
    int count = 0;
    for (const auto& top : scene().top()) top->visit([&](Object&) { ++count; });
    return count;
  };
  const int before = objects();
  for (int change = 0; change < 1000; ++change) {
    wear({all[size_t(gameClock().random(0, int(all.size())))]});
    // Few or no steps pass between changes, so new clothes often come while the last ones are
    // still being put on. That is where a leftover object is most likely.
    steps(gameClock().random(0, 12));
  }
  EXPECT_EQ(objects(), before);
}

}  // namespace
