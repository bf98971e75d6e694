/*
 * Plays with the things of a room, such as rides, a swing, a balloon, butterflies and apple trees,
 * together with a second player who is a bot on the same server. The player's own client taps and
 * walks, the bot sends its requests directly, and server commands start, end or remove a ride.
 * Most results come back over the network, so the tests poll for them. Things are looked up by
 * number again and again, because they may disappear at any time and the lookup then gives null.
 * Some tests hand made-up messages to the client instead, to see what it does with orders and with
 * broken ones.
 */
#include "client/base/Res.h"
#include "client/base/myWriter.h"
#include "client/chat/ChatScreen.h"
#include "client/data/AssetKind.h"
#include "client/data/AssetVersions.h"
#include "client/data/GameData.h"
#include "client/net/Cmd_Message.h"
#include "client/net/GlobalMessageHandler.h"
#include "client/people/MenuChar.h"
#include "client/shell/Main.h"
#include "client/things/DynamicObject.h"
#include "client/things/DynamicObjects.h"
#include "client/world/ChairObj.h"
#include "client/world/GameScr.h"
#include "client/world/Load.h"
#include "client/world/Taps.h"
#include "engine/core/log.h"
#include "engine/physics/Physics.h"
#include "engine/render/Camera.h"
#include "engine/render/MeshRenderer.h"
#include "engine/render/SkinnedRenderer.h"
#include "engine/render/WorldText.h"
#include "engine/resources/Pack.h"
#include "tests/client/bytes.h"
#include "tests/plays/Play.h"
#include "tools/Bot.h"

using namespace engine;

namespace {

constexpr int32_t kCarousel = 20'001, kButterfly = 20'010, kBalloon = 20'020, kAppleTree = 1'000'000'100;

struct AmongThings : Play {
  AmongThings() {
    // Her own client enters first, so that it sees the bot arrive. The tests begin when his body
    // and the model of the carousel are loaded, since they tap the one and read the seats of the
    // other.
    create("Lan");
    goTo(13);
    nam.enter(server->gamePort());
    nam.join(13, {300, 0, 60});
    waitFor("Nam", [this] { return namHere() && namHere()->body.finishLoading(); });
    waitFor("the models", [] { return thing(kCarousel) && thing(kCarousel)->gameObj; });
  }
  static DynamicObject* thing(int32_t id) { return DynamicObjects::gI().getDynamicObj(id); }
  Mirel* namHere() { return Load::gI().getMirel(nam.id); }
  static Mirel& own() { return *Canvas::gI().mirel; }
  // The thing has to exist. The place is set on the client and also sent to the server, so that
  // both agree on where she stands before she asks for anything.
  void standBefore(int32_t id, Vec3 away) {
    const Vec3 place = thing(id)->position + away;
    own().setPosition(place);
    ParkService::gI().doMove(place, 0);
    expect("step 150");  // the camera follows
  }
  static bool rides(const Mirel& who) { return who.isOnDynamicObj && who.parentObj; }
  // Being off the seat isn't enough: the chair has to be given back and the feet have to be down,
  // or the next ride would start from a half-finished state.
  static bool isOnGround(const Mirel& who) {
    return !who.parentObj && who.IDChair == -1 && who.GetPosition().y < 1;
  }
  void command(const std::string& what) {
    server->command("thing 13 " + std::to_string(kCarousel) + " " + what);
  }
  // Gives an empty text while the sign's model is still loading, so waiting for an empty one means
  // something only after a text has been seen.
  static std::string textOf(const char* part) {
    constexpr int32_t kSign = 20'000;
    const Object* const sign = thing(kSign)->gameObj.get();
    return sign ? sign->find(std::string("board/") + part)->need<WorldText>().text() : "";
  }
  Bot nam{"Nam"};
};

TEST_F(AmongThings, oneCatchesAButterflyAndAllSeeItGone) {
  const int32_t coins = Canvas::gI().purse.money1;
  standAt(thing(kButterfly)->gameObj->position());
  waitFor("the catch", [] { return !thing(kButterfly); });
  Message outcome = nam.wait(Cmd_Message::CATCH_CLEAR_DYNAMIC_OBJ);
  EXPECT_EQ(outcome.r.ReadInt(), kButterfly);
  // The byte between the two numbers has to be read as well, or the catcher's number would start
  // one byte too early.
  outcome.r.ReadByte();
  EXPECT_EQ(outcome.r.ReadInt(), own().ID);
  waitFor("the coins", [&] { return Canvas::gI().purse.money1 == coins + 50; });
}

TEST_F(AmongThings, aButterflyFliesOnFromAFullPurse) {
  server->command("money 1 2147433647");
  const Vec3 place = thing(kButterfly)->gameObj->position();
  standAt(place);
  expect("wait 10 text /Canvas/PanelPopup/QuickMsgPopup/Bg/Content Your purse has no room for so much.");
  // A caught butterfly would be gone from the list, so finding it more than 10 units away shows
  // both that it was kept and that it flies on.
  waitFor("its flight", [&] { return glm::distance(thing(kButterfly)->gameObj->position(), place) > 10; });
}

TEST_F(AmongThings, twoRideOnTheCarouselUntilItStopsOrGoes) {
  standBefore(kCarousel, {10, 0, 50});
  // The first round ends the ride and leaves the carousel standing for the second, which removes
  // it under its riders. Both have to put them back on the ground.
  for (const char* const end : {"ends", "gone"}) {
    expect("tap3d " + thing(kCarousel)->gameObj->path());
    waitFor("a horse", [] { return rides(own()); });
    // His client has other models, and so another number for the same horses.
    nam.park.setActionInteract(999, 2, 0, {400, 84}, kCarousel, -1);
    waitFor("his horse", [this] { return rides(*namHere()); });
    EXPECT_EQ(own().parentObj->name, "posS0");
    EXPECT_EQ(namHere()->parentObj->name, "posS2");

    const Vec3 before = namHere()->GetPosition();
    command("begins");
    waitFor("the ride", [&] { return glm::distance(before, namHere()->GetPosition()) > 20; });
    // Seats 0 and 2 lie across from each other, so two riders who had been put on one horse would
    // fail here.
    EXPECT_GT(glm::distance(own().GetPosition(), namHere()->GetPosition()), 30) << "opposite each other";
    command(end);
    waitFor("the ground", [this] { return isOnGround(own()) && isOnGround(*namHere()); });
    nam.park.doMove({300, 0, 60}, 0);  // he isn't in the way of the next tap
    expect("step 250");
  }
  EXPECT_FALSE(thing(kCarousel));
}

TEST_F(AmongThings, whoeverSatOnWhatHasGivenWayIsSeenOnceItHasGone) {
  nam.park.setActionInteract(999, 2, 0, {400, 84}, kCarousel, -1);
  waitFor("his horse", [this] { return rides(*namHere()); });
  standBefore(kCarousel, {0, 0, -60});  // the carousel is between her and the camera
  // The test first expects this to be false, which also shows that there are renderers to look at:
  // for an empty list all_of would be true. While he rides he fades with the carousel, and that
  // has to be undone when it goes, since nothing would do it later.
  const auto isSeen = [this] {
    return std::ranges::all_of(namHere()->gameObj->getBelow<SkinnedRenderer>(false), [](const auto* each) {
      return each->enabled() && each->sharedMaterial()->number("_Faded") == 0;
    });
  };
  EXPECT_FALSE(isSeen());
  command("gone");
  waitFor("the ground", [this] { return isOnGround(*namHere()); });
  EXPECT_TRUE(isSeen());
}

TEST_F(AmongThings, aRideThatAllHaveLeftWaitsForNobody) {
  nam.park.setActionInteract(999, 2, 0, {400, 84}, kCarousel, -1);
  waitFor("his horse", [this] { return rides(*namHere()); });
  command("begins");
  waitFor("the ride", [] { return thing(kCarousel)->isStartPlayAnim; });
  nam.park.doMove({300, 0, 60}, 0);
  waitFor("his leaving", [this] { return isOnGround(*namHere()); });
  ASSERT_TRUE(thing(kCarousel)->isStartPlayAnim);
  // She asks while the empty ride is still running. It has to stop for her, and she has to get her
  // horse without asking again.
  ParkService::gI().setActionInteract(thing(kCarousel)->idChair, 1, 0, {400, 84}, kCarousel, -1);
  waitFor("its end", [] { return !thing(kCarousel)->isStartPlayAnim; });
  waitFor("a horse", [] { return rides(own()); });
}

// Else fingers miss its buttons, and hit the horses behind.
TEST_F(AmongThings, aMenuStaysInThePictureDuringTheRide) {
  constexpr float kButton = 60;
  standBefore(kCarousel, {10, 0, 50});
  expect("tap3d " + thing(kCarousel)->gameObj->path());
  nam.park.setActionInteract(999, 1, 0, {400, 84}, kCarousel, -1);
  waitFor("their horses", [this] { return rides(own()) && rides(*namHere()); });
  command("begins");
  expect("step 100");
  MenuChar::gI().startAt(*namHere());
  expect("step 2");
  const auto place = [] { return scene().find("/Canvas/PanelWorld/MenuChar/Fan/Action: 1")->position(); };
  const Vec3 before = place(), there = own().GetPosition();
  // Her own way serves as the clock: once she has moved by more than 30 units the ride has carried
  // Nam along, too, and his menu may have moved by less than a button.
  waitFor("half a round", [&] { return glm::distance(own().GetPosition(), there) > 30; });
  EXPECT_LT(glm::distance(place(), before), kButton);
}

TEST_F(AmongThings, whoIsStillOnTheWayWhenARideEndsStaysOnTheGround) {
  nam.park.setActionInteract(999, 2, 0, {400, 84}, kCarousel, -1);
  // He has been given a chair but is still walking to it. The ride begins and ends in that time,
  // so his arrival must not put him on a horse afterwards.
  waitFor("his way", [this] { return namHere()->IDChair != -1 && namHere()->isWaitMove; });
  command("begins");
  command("ends");
  waitFor("its end", [this] { return !namHere()->isWaitMove; });
  expect("step 50");
  EXPECT_TRUE(isOnGround(*namHere()));
}

TEST_F(AmongThings, whoRidesInvitesOthersToTheNextSeat) {
  constexpr int kTogether = 3;
  standBefore(kCarousel, {10, 0, 50});
  nam.park.setActionInteract(999, 2, 0, {400, 84}, kCarousel, -1);
  waitFor("his horse", [this] { return rides(*namHere()); });
  nam.park.sendInvitePlayAction(kCarousel, own().ID, 999, 2);
  tapOk();
  waitFor("the next horse", [] { return rides(own()); });
  // Nam sits on seat 2, so accepting his invitation leads to seat 3.
  EXPECT_EQ(own().parentObj->name, "posS3");

  nam.park.setAction(-1, 0, 0, {});
  // Moving 45 units aside puts him clear of the carousel, so that the tap below hits him and not a
  // horse.
  nam.park.doMove(thing(kCarousel)->position + Vec3(-45, 0, 10), 0);
  waitFor("him on the ground", [this] { return isOnGround(*namHere()) && namHere()->action == Base::STAND; });
  expect("step 100");
  expect("tap3d /Players/" + namHere()->gameObj->name + "/root/hip/mirel_" + std::to_string(nam.id));
  expect("step 2");
  expect("tap /Canvas/PanelWorld/MenuChar/Fan/Action: " + std::to_string(kTogether));
  expect("wait 5 popup=InfoPopup");
  EXPECT_EQ(expect("text /Canvas/PanelPopup/InfoPopup/Bg/Info"), "Invite Nam for a ride?");
  tapOk();
  Message asked = nam.wait(Cmd_Message::INVITE_PLAY_ACTION);
  // A byte comes first, then the number of whoever invites and that of the thing.
  asked.r.ReadSByte();
  EXPECT_EQ(asked.r.ReadInt(), own().ID);
  EXPECT_EQ(asked.r.ReadInt(), kCarousel);

  nam.park.setAction(0, 0, 90, {});
  waitFor("him on a bench", [this] { return namHere()->isSitOnSomeThing(); });
  MenuChar::gI().startAt(*namHere());
  expect("step 2");
  expect("tap /Canvas/PanelWorld/MenuChar/Fan/Action: " + std::to_string(kTogether));
  EXPECT_EQ(expect("active /Canvas/PanelWorld/MenuChar/ListAction"), "true") << "who sits isn't asked";
}

// Both clients think that the first seat is free.
TEST_F(AmongThings, twoWhoTapTheSwingTogetherGetASeatEach) {
  constexpr int32_t kSwing = 20'002;
  waitFor("the swing", [] { return thing(kSwing) && thing(kSwing)->gameObj; });
  standBefore(kSwing, {10, 0, 50});
  // With the delay her tap goes out before she can hear of his seat. Both ask for the first one,
  // and the server has to give them different seats of the same swing.
  delayLine(150);
  nam.park.setActionInteract(999, 0, 0, {555, -164}, kSwing, -1);
  expect("tap3d " + thing(kSwing)->gameObj->path());
  waitFor("the ride", [] { return rides(own()); });
  EXPECT_EQ(namHere()->IDChair, own().IDChair);
  EXPECT_NE(namHere()->IDSeat, own().IDSeat);
}

TEST_F(AmongThings, aBalloonBelongsToTheFirstWhoGetsThere) {
  standBefore(kBalloon, {0, 0, 40});
  expect("tap3d " + thing(kBalloon)->gameObj->path());
  nam.park.setActionInteract(7, 0, 0, {100, 100}, kBalloon, -1);
  nam.park.doMove({100, 0, 100}, 0);  // and thinks better of it
  waitFor("the balloon", [] { return !thing(kBalloon); });
  // Getting the balloon must not leave her tied to a thing that has gone.
  EXPECT_TRUE(isOnGround(own()));
}

TEST_F(AmongThings, applesArePickedOnceAndOnlyByWhoStays) {
  constexpr const char* kBar = "/Canvas/PanelPopup/SliderCollectJob";
  const int32_t coins = Canvas::gI().purse.money1;
  // In the first round she walks off and the bar ends without a reward, in the second she stays.
  // The coins are compared with those from before both rounds, so +40 at the end also shows that
  // the first one paid nothing.
  for (const bool stays : {false, true}) {
    standBefore(kAppleTree, {36, 0, 30});
    expect("tap3d " + thing(kAppleTree)->gameObj->path());
    waitFor("the bar", [&] { return scene().find(kBar) != nullptr; });
    ChatScreen::gI().start();
    expect("step 2");
    ASSERT_TRUE(scene().find(kBar));
    EXPECT_FALSE(scene().find(kBar)->activeSelf()) << "it lies over no other screen";
    expect("key escape");
    expect("step 2");
    EXPECT_TRUE(scene().find(kBar)->activeSelf());
    if (!stays) own().SetMoveTo(own().GetPosition() + Vec3(0, 0, 30), -1, true);
    waitFor("its end", [&] { return scene().find(kBar) == nullptr; });
    if (!stays) continue;
    waitFor("the coins", [&] { return Canvas::gI().purse.money1 != coins; });
  }
  EXPECT_EQ(Canvas::gI().purse.money1, coins + 40);
  EXPECT_TRUE(thing(kAppleTree)) << "a tree stays";
}

TEST_F(AmongThings, aTapOnTheGrassBesideATreeMeansTheGrass) {
  standBefore(kAppleTree, {36, 0, 30});
  const Camera& eye = *Main::gI().camera;
  const auto tapped = [&](Vec3 beside) {
    return Taps::touchedBy(eye.toScreen(thing(kAppleTree)->position + beside))->object.tag;
  };
  EXPECT_NE(tapped({0, 37, 0}), "floor") << "the crown";
  // The ground 9 units to either side of the trunk has to be free, so what can be touched must be
  // narrower down there than the crown, which is hit at a height of 37.
  for (const float side : {-9.f, 9.f}) EXPECT_EQ(tapped({side, 0, 0}), "floor") << side;
}

TEST_F(AmongThings, whoeverStandsBehindATreeOrARideIsSeen) {
  const auto givesWay = [this](int32_t id) {
    standBefore(id, {0, 0, -30});
    // One part that is hidden or faded is enough, since a thing may consist of several and not all
    // of them are in the way.
    return std::ranges::any_of(thing(id)->gameObj->getBelow<MeshRenderer>(), [](const auto* each) {
      return !each->enabled() || each->sharedMaterial()->number("_Faded") > 0;
    });
  };
  for (const int32_t each : {kAppleTree, kCarousel}) EXPECT_TRUE(givesWay(each)) << each;
}

TEST_F(AmongThings, twoPickApplesFromOneTree) {
  const int32_t coins = Canvas::gI().purse.money1;
  Object& tree = *thing(kAppleTree)->gameObj;
  tree.setEuler({0, 270, 0});  // Nam stands beside it, and not before it
  const Vec3 place = tree.find("posJ")->position();
  nam.park.doMove(place, 0);
  waitFor("Nam before the tree", [&] { return glm::distance(namHere()->GetPosition(), place) < 2; });
  standBefore(kAppleTree, {36, 0, 30});
  expect("tap3d " + tree.path());
  // Nam occupies the place from which apples are picked. She has to be paid all the same, so the
  // spot can't be a condition.
  waitFor("the coins", [&] { return Canvas::gI().purse.money1 == coins + 40; });
}

TEST_F(AmongThings, theServerPutsSomebodyOnAThing) {
  own().setPosition(thing(kCarousel)->position + Vec3(0, 0, 60));
  const auto put = [](int32_t player, bool walks, bool asks) {
    myWriter out;
    // The order is fixed: the kind, the player, the thing, whether to walk there and whether to
    // ask. No seat is named, so the client has to find a free one, and the two must not end up on
    // the same.
    out.writeByte(4);
    out.writeInt(player);
    out.writeInt(kCarousel);
    out.writeBoolean(walks);
    out.writeBoolean(asks);
    Message message(Cmd_Message::NPC_INTERACT, out.takeData());
    GlobalMessageHandler::gI().onMessage(message);
  };
  put(own().ID, true, true);
  waitFor("the own horse", [] { return rides(own()); });
  put(nam.id, false, false);
  waitFor("his horse", [this] { return rides(*namHere()); });
  EXPECT_NE(own().IDSeat, namHere()->IDSeat);
}

// Each client has numbers of its own for them.
TEST_F(AmongThings, aSeatIsAskedForByItsThing) {
  constexpr int32_t kBench = 30'000;
  // A bench made for this test, with a single seat. It is written to the files and marked as up to
  // date before the thing is added, because adding it makes the client look for model 9990.
  const std::string model = R"(<Object name="9990" tag="sofa"><Object name="posS0"/></Object>)";
  PackWriter pack;
  pack.add("9990.xml", Bytes(model.begin(), model.end()));
  constexpr auto kKind = int8_t(AssetKind::HouseModel);
  Res::WriteData("9990", kKind, pack.write());
  GameData::gI().versions->SetNewVersion(kKind, "9990", 1);
  GameData::gI().versions->UpdateVersion(kKind, "9990");  // so the server isn't asked for it
  DynamicObjects::gI().addDynamicObj(std::make_unique<DynamicObject>(
      DynamicRecord{.ID = kBench, .IDmodel = 9990, .position = own().GetPosition()}));
  waitFor("the bench", [] { return thing(kBench)->chair(); });
  own().SetActionItem(*thing(kBench)->chair(), 0, "sofa");
  // The log has to contain the number of the thing, 30000, which means the same to every client,
  // unlike the number of a chair.
  waitFor("the request", [this] { return server->command("log 30").find("30000") != std::string::npos; });
}

TEST_F(AmongThings, aSignCountsDown) {
  waitFor("the notice", [] { return textOf("notice") == "Take a seat!"; });
  server->command("label 20000 90 Get on!");
  // 90 seconds are shown as one minute and thirty seconds. When the time is up the notice has to
  // go along with it.
  waitFor("the time", [] { return textOf("time") == "01:30"; });
  server->command("label 20000 1 Now!");
  waitFor("its end", [] { return textOf("notice").empty() && textOf("time").empty(); });
}

TEST_F(AmongThings, whatIsShortOrUnknownChangesNothing) {
  const size_t all = DynamicObjects::gI().listDynamicObj.size();
  const auto receive = [](int8_t command, std::string_view payload) {
    Message message(command, ::bytesOf(payload));
    guarded("a message", [&] { GlobalMessageHandler::gI().onMessage(message); });
  };
  constexpr int8_t kHappens = Cmd_Message::CATCH_CLEAR_DYNAMIC_OBJ, kArrives = Cmd_Message::ADD_DYNAMIC_OBJ;
  // The first number is the thing: 0x4E21 is 20'001, the carousel, while 0x63 is 99, which is not
  // in the room.
  receive(kHappens, "00004E21");                               // the carousel, and what?
  receive(kHappens, "00004E21 04 000003E9");                   // an outcome, cut short
  receive(kHappens, "00000063 00");                            // nobody knows it
  receive(kHappens, "00000063 04 00000063 05 01 00000005");    // nor whoever got it
  receive(kArrives, "00007530 02 3AFF 0A 0001 0000 0001 00");  // without its way
  receive(kArrives, "00007530 07 3AFF 0A 0001 0000 0001");     // of an unknown kind
  // Both follow the layout of the test in which the server puts somebody on a thing. This one
  // names an unknown player, the next an unknown thing and lacks its last byte.
  receive(Cmd_Message::NPC_INTERACT, "04 00000063 00004E21 01 00");
  receive(Cmd_Message::NPC_INTERACT, "04 000003E9 00000063 01");
  expect("step 10");
  // The count shows that nothing was added or removed, and the two checks after it that neither
  // the carousel nor Nam was damaged by a message that was half read.
  EXPECT_EQ(DynamicObjects::gI().listDynamicObj.size(), all);
  EXPECT_TRUE(thing(kCarousel)->gameObj);
  EXPECT_TRUE(namHere());
}

}  // namespace
