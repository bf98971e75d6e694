// What stands around a character: its name, what it says by itself, effects.
#include "client/app/scenes/builtAssets.h"
#include "client/base/Res.h"
#include "client/characters/UIAddMoney.h"
#include "client/data/tables/PartTable.h"
#include "client/data/tables/UpgradeTable.h"
#include "client/match/makeRoomForNames.h"
#include "client/net/Cmd_Message.h"
#include "client/net/GlobalMessageHandler.h"
#include "client/shell/Main.h"
#include "client/shell/StoredSettings.h"
#include "engine/core/Loop.h"
#include "engine/render/Camera.h"
#include "engine/render/MeshRenderer.h"
#include "engine/render/Particles.h"
#include "engine/render/WorldText.h"
#include "engine/ui/Label.h"
#include "engine/ui/Rect.h"
#include "engine/ui/UiRoot.h"
#include "tests/client/People.h"

using namespace engine;

namespace {

// The fixture rebuilds the other character as a girl: its first object is destroyed and the gender
// set before createBody, which makes the object that the tests look at.
struct Tags : People {
  Tags() {
    useBuiltContent({14});
    other.gameObj->destroy();
    other.gender = Base::GIRL;
    other.body.createBody(false);
  }
  // A step is one engine frame and then one update of the other character, in that order, so what
  // the last update changes has not been through a frame yet when this returns.
  void steps(int count) {
    while (count-- > 0) {
      frames(1);
      other.update();
    }
  }
  // The pattern is the body of the message in hex, without the command. It goes through the real
  // handler, so the tests cover the reading of the message as well as its effect.
  static void receive(const char* pattern, int8_t command) {
    Message message(command, ::bytesOf(pattern));
    GlobalMessageHandler::gI().onMessage(message);
  }
  Object& name() const { return *other.gameObj->find("name"); }
  WorldText& text() const { return name().find("nameOwner")->need<WorldText>(); }
};

TEST_F(Tags, aNameStandsOverTheHeadWithItsBadges) {
  EXPECT_EQ(name().localPosition().y, 17);
  frames(1);
  EXPECT_EQ(text().text(), "Nam");
  const Color usual = text().color();
  EXPECT_GT(name().position().y, other.headObj->position().y + 10);
  EXPECT_FALSE(name().find("iconRing"));

  // Both badges use the same picture. It is written to the store before loadNameImg is called.
  other.idImgRing = other.idImgClan = 1240;
  Res::WriteData("1240", 21, BuiltAsset{14, "1240"}.bytes());
  other.tag.loadNameImg();
  steps(20);
  // The text is centred on the name, so half its width reaches either end; the ring stands 2 units
  // beyond the right end and the clan badge 2 units beyond the left one.
  const float half = text().preferredWidth() / 2;
  EXPECT_NEAR(name().find("iconRing")->localPosition().x, half + 2, 0.01f);
  EXPECT_NEAR(name().find("iconClan")->localPosition().x, -half - 2, 0.01f);
  // 00000008 is the other character. The byte before it chooses what changes: 01 takes the ring
  // away here, 02 below sets the colour of the name.
  receive("01 00000008 00", Cmd_Message::UPDATE_ALL_IMG_PLAYER);
  steps(2);
  EXPECT_FALSE(name().find("iconRing")->active());
  // A red of 255 is divided by 256, so it ends just below 1, while the alpha is a full 1.
  receive("02 00000008 00FF0000 000000FF", Cmd_Message::UPDATE_ALL_IMG_PLAYER);
  EXPECT_EQ(text().color(), Color(255.f / 256, 0, 0, 1));
  // Zeros for red, green and blue don't paint the name black but bring the usual colour back.
  receive("02 00000008 00000000 000000FF", Cmd_Message::UPDATE_ALL_IMG_PLAYER);
  steps(2);
  EXPECT_EQ(text().color(), usual);
}

TEST_F(Tags, ofDancersBehindEachOtherOneReadsTheOwnName) {
  auto& main = Object::make("main").add<Main>();
  // Main is needed for its camera; switched off, it doesn't run its own updates during the test.
  main.setEnabled(false);
  main.camera = Object::make("Camera").add<Camera>();
  own->gameObj->destroy();
  own->body.createBody(false);
  own->setPosition({0, 0, 30});
  // The camera stands at the height of the names and in line with both characters, the own one 30
  // units farther away, so the names cover each other. makeRoomForNames then switches off the text
  // of the one that has to give way.
  const auto isRead = [&](const Mirel& who) {
    main.camera->object().setPosition({0, name().position().y, -90});
    makeRoomForNames({own, Ref<Mirel>(other)});
    frames(1);
    return who.gameObj->find("name/nameOwner")->need<WorldText>().enabledSelf();
  };
  frames(1);
  EXPECT_TRUE(isRead(*own));
  EXPECT_FALSE(isRead(other)) << "though he stands before her";
  other.setPosition({40, 0, 0});
  frames(1);
  EXPECT_TRUE(isRead(other));
}

TEST_F(Tags, aNameStandsAboveTallEars) {
  constexpr int16_t kHead = 10, kEars = 504;
  steps(1);
  const float usual = name().position().y;
  download({kHead, kEars});
  for (const int16_t id : {kHead, kEars}) other.clothes.addNewSeriPart(*data().parts->getPart(id));
  float top = 0;
  // The parts arrive over several frames. A top of 0 means that the head has no mesh yet, and
  // after 100 steps the search gives up, so that the check below fails instead of the test
  // hanging.
  for (int i = 0; i < 100 && top == 0; ++i, steps(1))
    for (const MeshRenderer* each : other.headObj->getBelow<MeshRenderer>())
      top = std::max(top, each->bounds().max.y);
  steps(2);
  EXPECT_GT(top, usual);
  EXPECT_GT(name().position().y, top);
  other.clothes.deletePart(other.clothes.getSeriByID(kEars)->sub_Cmd, kEars);
  steps(100);
  EXPECT_NEAR(name().position().y, usual, 0.5f) << "who breathes";
}

TEST_F(Tags, someSayTheirLinesToWhoIsNear) {
  download({10, 260});
  for (const int16_t id : {10, 260}) other.clothes.addNewSeriPart(*data().parts->getPart(id));
  steps(100);
  // This is 77359400 in the message below. Two lines follow it there, each with its length before
  // it ("Hi" and "Bye"), then the pauses in milliseconds, 170C for 5900 and 2710 for 10000.
  other.ID = 2'000'000'000;  // played by the server
  // Two lines, 5.9 s between them and 10 s after the last one.
  receive("0001 77359400 02 0002 4869 0003 427965 0000170C 00002710", Cmd_Message::AUTO_CHAT);
  std::string times;
  // 50 updates make a second, and face.chat jumps up when a line begins. The pause of 5900 ms
  // counts as 5 whole seconds, so lines begin at 0 and 5, 10 seconds later at 15, then at 20, 30
  // and 35; with 5.9 s the fourth would come at 21.
  for (int step = 0; step < 50 * 40; ++step) {
    const float before = other.face.chat;
    other.update();
    if (other.face.chat > before) times += std::to_string(step / 50) + ' ';
  }
  EXPECT_EQ(times, "0 5 15 20 30 35 ");
  own->setPosition({500, 0, 0});
  // Set to 0 so that any later line would show as a positive value; 1000 steps are 20 s, longer
  // than the whole round of 15 s.
  other.face.chat = 0;
  steps(1000);
  EXPECT_LE(other.face.chat, 0);
}

TEST_F(Tags, upgradesShineAtTheirBones) {
  constexpr int16_t kShoes = 219, kStars = 31;
  download({10, kShoes});
  Res::WriteData("31", 3, BuiltAsset{3, "31"}.bytes());
  other.clothes.addNewSeriPart(*data().parts->getPart(10));
  other.clothes.addSeriPartFromSv(kShoes, {data().upgrades->getUpdateParticleInfo(kStars)});
  steps(200);
  // Looks below both feet, because the effect of the shoes is one particle system at each foot
  // bone.
  const auto count = [&] {
    int count = 0;
    for (const char* foot : {"Left", "Right"})
      count += int(other.rootObj->findDeep(std::string(foot) + "_foot")->getBelow<Particles>().size());
    return count;
  };
  EXPECT_EQ(count(), 2);
  StoredSettings::gI().realLevelGraphics = 2;
  // Cleared so that the next steps decide again about the particles, now under the new level of
  // graphics.
  other.clothes.getSeriByID(kShoes)->isAddParticle = false;
  steps(2);
  EXPECT_EQ(count(), 0) << "too much for this device";
  StoredSettings::gI().realLevelGraphics = 3;
  other.clothes.getSeriByID(kShoes)->isAddParticle = false;
  steps(2);
  EXPECT_EQ(count(), 2);
  other.clothes.deletePart(1, kShoes);
  steps(2);
  EXPECT_EQ(count(), 0);
}

TEST_F(Tags, aRingTellsTheTeam) {
  // The ring object is there for teams without a ring too, only inactive, so activeSelf has to be
  // asked before its texture.
  const auto ring = [&](int team) -> std::string {
    other.team = team;
    other.tag.createCircleWaitRoom();
    if (!other.tag.oTeam->activeSelf()) return "none";
    return other.tag.oTeam->need<MeshRenderer>().material()->texture()->name;
  };
  EXPECT_EQ(ring(-1), "none");
  EXPECT_NE(ring(0).find("focusred"), std::string::npos);
  EXPECT_NE(ring(1).find("focusblue"), std::string::npos);
  EXPECT_EQ(ring(2), "none");
  EXPECT_TRUE(other.tag.oHost && other.tag.oSS && other.tag.oWatch && other.tag.oDownload);
  other.tag.destroyCircleWaitRoom();
  EXPECT_FALSE(other.tag.oTeam);
}

TEST_F(Tags, anAmountFliesUpAndIsGone) {
  auto& main = Object::make("main").add<Main>();
  main.setEnabled(false);
  Object& canvas = Object::make("Canvas");
  canvas.add<UiRoot>();
  main.panelWorld = canvas;
  main.camera = Object::make("Camera").add<Camera>();
  // From z 90 the character is behind the camera, where no label may appear; from z -90 it is in
  // front.
  main.camera->object().setPosition({0, 20, 90});
  other.tag.AddMoney(UIAddMoney::Coins, 5);
  EXPECT_TRUE(canvas.children().empty()) << "behind the camera";
  main.camera->object().setPosition({0, 20, -90});
  // An amount of 0 makes no label, so the three calls leave two.
  other.tag.AddMoney(UIAddMoney::Coins, 0);
  other.tag.AddMoney(UIAddMoney::Coins, 1);
  other.tag.AddMoney(UIAddMoney::Gems, -50);
  // A reference to the live list of children, so the later checks see labels come and go without
  // asking again.
  const auto& labels = canvas.children();
  ASSERT_EQ(labels.size(), 2u);
  EXPECT_EQ(labels[0]->find("Text")->need<Label>().text(), "+1");
  EXPECT_EQ(labels[1]->find("Text")->need<Label>().text(), "-50");
  const float before = labels[0]->rect()->anchored().y;
  EXPECT_LT(labels[1]->rect()->anchored().y, before - 40) << "one covers the other";
  frames(60);
  // 72 units in 60 frames are 1.2 a frame; after 30 frames more the labels have removed
  // themselves.
  EXPECT_NEAR(labels[0]->rect()->anchored().y, before + 72, 0.1f);
  frames(30);
  EXPECT_TRUE(labels.empty());

  own->headObj = other.headObj;
  receive("02 0000000A 0000 00000001 00000002 00000003", Cmd_Message::ON_MONEY);
  EXPECT_EQ(Canvas::gI().purse.money3, 3);
  EXPECT_EQ(labels.size(), 1u);
  // Level 4 here against 0005 in the message makes it a rise in level, which adds three labels to
  // the one of the money.
  own->myDanceLevel = 4;
  receive("00000064 0005 07 0000 00", Cmd_Message::UPDATE_LV);
  EXPECT_EQ(labels.size(), 4u) << "the experience, a level and its part";
  other.tag.CreateLevelUpParticle(1, 0);
  other.tag.addInfoFly("YUS");
  EXPECT_EQ(labels.back()->find("Text")->need<Label>().text(), "YUS");
  EXPECT_TRUE(other.hipObj->find("lvUp1"));
}

}  // namespace
