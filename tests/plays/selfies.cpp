/*
 * Plays the picture screen in the park, on a seat, and from a waiting room, and checks that
 * nothing of it outlasts it. Most tests call take(), which opens the screen directly and checks
 * the camera and the hidden names, then leave in some way and compare with what was noted before.
 * A second client, minh, stands for the others: what he receives tells which pose and direction
 * the server passes on. Messages are read field by field, so the order of reads in the helpers has
 * to match that of the message.
 */
#include "client/data/ActionInfo.h"
#include "client/media/EffectStrip.h"
#include "client/media/SeftfieScr.h"
#include "client/net/Cmd_Message.h"
#include "client/texts/social.h"
#include "client/world/ChairObj.h"
#include "tests/plays/Dancing.h"
#include "tests/plays/PhotoPlay.h"

using namespace engine;

namespace {

const std::string kScreen = "/Canvas/PanelGeneral/SelfieScr/", kHud = "/Canvas/PanelGeneral/MainScr/";
const std::string kRoom = "/Canvas/PanelGeneral/WaitRoomScr/";
// The first is what the others are told of somebody who stands, the second of somebody who sits.
constexpr int16_t kPose = ActionInfo::ACTION_SEFTFIE, kPoseOnSeat = 105;

struct Selfies : PhotoPlay {
  void take() {
    SeftfieScr::startSeftfie();
    expect("wait 5 screen=SeftfieScr");
    expect("frame 200");
    EXPECT_EQ(eye().currentType, CameraPlayer::Type_Seftfie);
    EXPECT_FALSE(seesNames());
  }
  // What Minh hears of Lan; the people of the park do something, too.
  int action() {
    // Messages about other people are dropped until one carries Lan's id. Behind the id come a
    // byte and a short, which have to be read to reach the action; that short is the direction
    // that the last park test looks at.
    Message told = minh.wait(Cmd_Message::MIREL_FEEL);
    while (told.r.ReadInt() != own().ID) told = minh.wait(Cmd_Message::MIREL_FEEL);
    told.r.ReadSByte(), told.r.ReadShort();
    return told.r.ReadShort();
  }
};

TEST_F(Selfies, areTakenInThePark) {
  const Vec3 place = eye().object().position();
  const int angle = own().GetLookAngle();
  expect("tap " + kHud + "MenuRight/BtnAction");
  const std::string menu = kHud + "MenuRight/MenuEmoji/Bg/ScrollView/Content/Item: 17";
  expect("wait 5 active " + menu);
  expect("frame 10");
  expect("tap " + menu);
  expect("wait 5 screen=SeftfieScr");
  EXPECT_EQ(action(), kPose);
  expect("frame 200");

  // The whole face lies in the picture.
  for (const Vec3 point : {Vec3(-5, 5, 0), Vec3(5, 5, 0), Vec3(0, 11, 0), Vec3(0, 0, 0)}) {
    const Vec3 pixel = eye().object().get<Camera>()->toScreen(own().headObj->toWorld(point));
    EXPECT_TRUE(pixel.x > 480 && pixel.x < 1440 && pixel.y > 0 && pixel.y < 1080)
        << pixel.x << " " << pixel.y;
  }
  expect("tap " + kScreen + "EffectStrip/Buttons/BtnName");
  EXPECT_TRUE(seesNames());
  expect("tap " + kScreen + "BtnChat");
  expect("type Cheese");
  expect("submit");
  EXPECT_EQ(minh.wait(Cmd_Message::CHAT_PARK).r.ReadInt(), own().ID);
  // This time no button is tapped: the key alone has to open the line for typing, or Minh would
  // hear no second message.
  for (const char* each : {"key h", "frame 2", "type i", "submit"}) expect(each);
  EXPECT_EQ(minh.wait(Cmd_Message::CHAT_PARK).r.ReadInt(), own().ID);

  expect("tap " + kScreen + "BtnBack");
  expect("wait 5 screen=GameScr");
  isBack("back");
  EXPECT_EQ(own().GetLookAngle(), angle);
  EXPECT_LT(glm::distance(eye().object().position(), place), 1);
}

TEST_F(Selfies, showWhoeverStandsBeside) {
  for (const float side : {-24.f, 24.f}) {
    minh.park.doMove(own().GetPosition() + Vec3(side, 0, 0), 0);
    expect("step 150");
    take();
    const Camera& camera = *eye().object().get<Camera>();
    const Object& head = *Load::gI().getMirel(minh.id)->headObj;
    // Both pointers must have the same type for the list in braces to compile, and as_const gives
    // Lan's head the const that Minh's already has.
    for (const Object* const each : {&head, &std::as_const(*own().headObj)})
      for (const float edge : {-8.f, 8.f}) {
        // Takes a point 8 units to either side of each head, as the camera sees it. A positive z
        // means in front of the camera; without it a point behind could pass for visible.
        const Vec3 pixel = camera.toScreen(each->position() + camera.object().right() * edge);
        EXPECT_TRUE(pixel.z > 0 && pixel.x > 0 && pixel.x < 1920) << side << ": " << pixel.x;
      }
    expect("tap " + kScreen + "BtnBack");
    expect("wait 5 screen=GameScr");
  }
}

// His head is so high in the picture that buttons would cover a bubble above it.
TEST_F(Selfies, letAFriendAskWhereItCanBeRead) {
  minh.park.doMove(own().GetPosition() + Vec3(24, 0, 0), 0);
  expect("step 150");
  take();
  minh.park.requestAddFriend(own().ID);
  expect("wait 5 text /Canvas/PanelPopup/InfoPopup/Bg/Info Minh" + MyTT::muonketbanvoiban);
}

TEST_F(Selfies, keepTheSeat) {
  own().SetActionItem(*Load::gI().getChairObj(0), 0, "sofa");
  waitFor("the seat", [] { return own().action == Base::SIT; });
  expect("step 100");
  const int angle = own().GetAngle();
  SeftfieScr::startSeftfie();
  expect("wait 5 screen=SeftfieScr");
  EXPECT_EQ(action(), kPoseOnSeat);
  expect("frame 180");
  EXPECT_EQ(own().GetAngle(), angle) << "the back of the seat stays behind him";
  expect("tap " + kScreen + "BtnBack");
  expect("step 50");
  EXPECT_EQ(own().action, Base::SIT);
  EXPECT_EQ(own().IDChair, 0);
  // For the others as well.
  while (action() != Base::SIT) {
  }
  // Lan must still hold her place on the server, too. Minh asks for a seat, and the answer carries
  // his id, a short that is skipped, and then place 1.
  minh.park.setAction(0, 0, 0, {});
  Message seat = minh.wait(Cmd_Message::SET_ACTION);
  EXPECT_EQ(seat.r.ReadInt(), minh.id);
  seat.r.ReadShort();
  EXPECT_EQ(seat.r.ReadShort(), 1) << "the place beside";
}

TEST_F(Selfies, endTheWayThatOneWasOn) {
  const Vec3 goal = own().GetPosition() + Vec3(0, 0, 60);
  own().PrepairMove(goal);
  Load::gI().ShowBlueIcon(goal);
  expect("step 20");
  // Makes sure that she is still on her way and the mark is visible; otherwise its absence after
  // take() would prove nothing.
  EXPECT_TRUE(own().isWaitMove && Load::gI().arrowTarget->activeSelf());
  take();
  EXPECT_FALSE(Load::gI().arrowTarget->activeSelf()) << "the mark would be in the picture";
}

// However it ends, nothing of it stays.
TEST_F(Selfies, endWithWhateverComes) {
  take();
  own().SetMoveTo(own().GetPosition() + Vec3(0, 0, 30), -1, true);
  expect("wait 5 screen=GameScr");
  isBack("somebody walks away");

  take();
  server->command("shop 3 1");
  expect("wait 10 screen=ShopScr");
  EXPECT_EQ(expect("active " + kScreen), "false");
  EXPECT_FALSE(hasPixels());

  ParkService::gI().doJoin(maps::kPark, -1, Vec3(0));
  expect("wait 10 screen=GameScr");
  isBack("a shop");

  take();
  ParkService::gI().doJoin(maps::kStreet, -1, Vec3(0));
  expect("wait 10 room=" + std::to_string(maps::kStreet));
  isBack("another place");

  take();
  dropConnection();
  isBack("a lost connection");

  // After the lost connection Lan is at home, so the same button now leads to HouseScr instead of
  // GameScr.
  take();
  expect("tap " + kScreen + "BtnBack");
  expect("wait 5 screen=HouseScr");
  isBack("at home");
}

TEST_F(Selfies, knowOneEffect) {
  take();
  EffectStrip& strip = *SeftfieScr::gI().effects;
  // Gives what is asked for, what is then chosen, and whether pixels are seen. Asking for 3 twice
  // keeps it on. The 5 comes right after a 3 and still gives 0, so a refused effect clears the old
  // one, while 9 is kept without pixels.
  const struct {
    int effect, chosen;
    bool isPixels;
  } effects[]{{3, 3, true}, {3, 3, true}, {5, 0, false}, {9, 9, false}, {3, 3, true}, {0, 0, false}};
  for (const auto& [effect, chosen, isPixels] : effects) {
    strip.ChangeEffect(effect);
    EXPECT_EQ(strip.curEffectType, chosen) << effect;
    EXPECT_EQ(hasPixels(), isPixels) << effect;
  }
  // The 3 follows 24 on purpose of the order: it has to give 0, not leave 24 in place.
  for (const auto& [filter, chosen] : {std::pair(2, 0), {24, 24}, {3, 0}}) {
    strip.ChangeFilter(filter);
    EXPECT_EQ(strip.curFilterType, chosen) << filter;
  }
  expect("tap " + kScreen + "EffectStrip/Buttons/BtnEffect");
  expect("tap " + kScreen + "EffectStrip/Effects/ScrollView/Content/Row 3");
  EXPECT_TRUE(hasPixels());
  EXPECT_EQ(expect("active " + kScreen + "EffectStrip/Effects"), "false");
}

TEST_F(Selfies, haveOneListOpenAtATime) {
  // Joins the names of the open lists, so two at once give "EffectsFilters" and match none of the
  // expected texts.
  const auto open = [this] {
    std::string lists;
    for (const char* each : {"Effects", "Filters"})
      if (expect("active " + kScreen + "EffectStrip/" + each) == "true") lists += each;
    return lists;
  };
  take();
  for (const auto& [button, list] :
       {std::pair("Effect", "Effects"), {"Filter", "Filters"}, {"Effect", "Effects"}, {"Effect", ""}}) {
    expect("tap " + kScreen + "EffectStrip/Buttons/Btn" + button);
    expect("frame 30");
    EXPECT_EQ(open(), list);
  }
  // The loop has ended with both lists closed. If each quick tap counted, the second would close
  // the list again.
  tapFast(kScreen + "EffectStrip/Buttons/BtnEffect");
  expect("frame 30");
  EXPECT_EQ(open(), "Effects") << "two quick taps are one";
}

TEST_F(Selfies, areSeenFromTheSameSideByAll) {
  eye().canRotateCamera = false;
  take();
  // Gives -1 for a message about somebody else, which can't equal 330, so the loop below passes
  // over it and waits for Lan's own.
  const auto angle = [this] {
    Message told = minh.wait(Cmd_Message::MIREL_FEEL);
    const bool isOwn = told.r.ReadInt() == own().ID;
    told.r.ReadSByte();
    return isOwn ? told.r.ReadShort() : -1;
  };
  while (angle() != 330) continue;
}

struct SelfiesInARoom : Dancing {
  SelfiesInARoom() { create("Lan"); }
};

TEST_F(SelfiesInARoom, leadBackToIt) {
  goToRooms();
  DanceService::gI().doCreateRoom("Lights", 0, "", 2);
  expect("wait 10 screen=WaitingRoomScr");
  expect("wait 10 popup=none");
  expect("step 100");
  const Vec3 place = CameraPlayer::gI()->object().position();
  expect("tap " + kRoom + "MenuMusic/BtnMusic");
  expect("tap " + kRoom + "MenuMusic/PanelMusic/BtnSelfie");
  expect("wait 5 screen=SeftfieScr");
  expect("frame 200");
  expect("key escape");  // the music menu isn't in sight any more
  expect("wait 5 screen=WaitingRoomScr");
  expect("step 100");
  EXPECT_LT(glm::distance(CameraPlayer::gI()->object().position(), place), 1);
  EXPECT_EQ(Mirel::own()->action, Mirel::own()->standAction);
}

}  // namespace
