/*
 * Checks which effect objects appear in the scene while a character plays an action, whom they
 * hang on, and that they go when the action ends or they are deleted. Effects are small packs
 * written into the client's resources by keep, and shown turns the scene into one string to
 * compare. The first test lets the character's own update load them; the others call the loader
 * directly.
 */
#include "client/base/Res.h"
#include "client/world/ActionParticleAudio.h"
#include "engine/resources/Pack.h"
#include "tests/client/People.h"

using namespace engine;

namespace {

constexpr int16_t kSing = 400;
// Kinds under which packs are kept. The tests below expect 10005 to find "5" among the furniture
// and 20007 to find "7" among the parts.
constexpr int8_t kPart = 1, kScene = 3, kFurniture = 10;

struct ActionEffects : People {
  ActionEffects() {
    addClip(*own, "sing", 1, true);
    action(kSing, ActionInfo::Type_Anim, "sing", true).IDParticleNew = 25;
  }
  // The script is pasted in as attributes of ActionParticleAudio. Inside the effect lies a "hip"
  // with a "tail", which the test of worn effects looks for.
  static void keep(int8_t kind, const std::string& id, const std::string& script) {
    const std::string text = "<Object name=\"" + id + "\"><ActionParticleAudio " + script +
                             "/><Object name=\"hip\"><Object name=\"tail\"/></Object></Object>";
    PackWriter pack;
    const BytesView bytes = engine::bytesOf(text);
    pack.add(id + ".xml", {bytes.begin(), bytes.end()});
    Res::WriteData(id, kind, pack.write());
  }
  void steps(int count) {
    while (count-- > 0) {
      frames(1);
      own->update();
    }
  }
  // What is there, with its parent; in brackets when it is hidden.
  static std::string shown() {
    // Each name is followed by a space, so one effect under Lan reads "25@Lan " and one without a
    // parent "25 ".
    std::string all;
    const auto look = [&](const Object& top) {
      const_cast<Object&>(top).visit([&](Object& each) {
        if (!each.get<ActionParticleAudio>()) return;
        const std::string name = each.name + (each.parent() ? "@" + each.parent()->name : "");
        all += each.activeSelf() ? name + ' ' : '(' + name + ") ";
      });
    };
    for (const auto& top : scene().top()) look(*top);
    return all;
  }
};

TEST_F(ActionEffects, showAsLongAsTheActionPlays) {
  own->setPosition({5, 0, 6});
  own->action = kSing;
  steps(2);
  EXPECT_EQ(shown(), "") << "not downloaded yet";
  // The pack arrives while the action is already playing, so the effect has to turn up without a
  // new start.
  keep(kScene, "25", "MirelParent=\"true\"");
  steps(400);
  EXPECT_EQ(shown(), "25@Lan ");
  const Ref<Object> effect = own->gameObj->find("25");
  EXPECT_EQ(effect->position(), Vec3(5, 0, 6));
  steps(10);
  EXPECT_TRUE(effect) << "it is not made again each step";
  own->action = own->standAction;
  // Standing gets the same clip but no effect of its own, so it is the change of action that
  // removes the old one.
  action(own->standAction, ActionInfo::Type_Move_Stand, "sing", true);
  steps(1);
  EXPECT_EQ(shown(), "");
}

TEST_F(ActionEffects, areForOneOfTwoOrForEachAnother) {
  keep(kScene, "25", "LoadPlayer2=\"false\"");
  keep(kScene, "26", "IDModelPlayer2=\"10005\" MirelParent=\"true\"");
  keep(kFurniture, "5", "MirelParent=\"true\"");
  const auto seen = [&](bool isPlayer2, int16_t id) {
    own->isPlayer2 = isPlayer2;
    // Five calls in a row must still leave a single effect.
    for (int k = 0; k < 5; ++k) own->effect.loadParticleAciton(kSing, id, 0);
    frames(1);
    return shown();
  };
  own->isLoadAllPart = true;
  EXPECT_EQ(seen(false, 25), "25 ") << "it stays where it began";
  EXPECT_EQ(seen(true, 25), "(25) ");
  // The same effect is shown again, so for the second player it was hidden and not deleted.
  EXPECT_EQ(seen(false, 25), "25 ");
  EXPECT_EQ(seen(false, 26), "26@Lan ");
  own->effect.deleteParticleAction();
  EXPECT_EQ(seen(true, 26), "5@Lan ");
  own->effect.deleteParticleAction();
  EXPECT_EQ(shown(), "");

  own->isLoadAllPart = false;  // the other one comes later
  EXPECT_EQ(seen(true, 26), "26@Lan ");
  own->isLoadAllPart = true;
  EXPECT_EQ(seen(true, 26), "5@Lan ");
}

TEST_F(ActionEffects, thatAreWornLeaveNothingInTheSkeleton) {
  // Has the same name as the hip in the pack, so the tail is hung here. Twenty rounds would let
  // anything left behind pile up and break the count of one.
  Object& hip = Object::make("hip", own->rootObj.get());
  keep(kPart, "7", "IsClothes=\"true\"");
  for (int k = 0; k < 20; ++k) {
    own->effect.loadParticleAciton(kSing, 20007, 0);
    ASSERT_EQ(hip.children().size(), 1u);
    EXPECT_EQ(own->gameObj->find("7")->localPosition(), Vec3(0, 15, 0)) << "the rest goes with the character";
    EXPECT_EQ(hip.child(0).name, "tail");
    own->effect.deleteParticleAction();
    EXPECT_TRUE(hip.children().empty());
  }
}

}  // namespace
