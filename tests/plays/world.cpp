/*
 * Plays one client in the shared rooms against a test server: walking, sitting, portals, the bus,
 * the camera, loading and lost connections. The tests steer it with driver lines such as "tap3d"
 * and "step", or by direct calls, and then read the state of the world, the popups and the own
 * player. Where it matters what others see, a bot joins the same server and reads the messages
 * that reach it. Some tests take the server's part themselves and hand a join, a map or raw
 * messages straight to the client. Much of this runs over many steps, so waitFor and "wait" lines
 * must come before the checks that depend on them.
 */
#include "client/base/Res.h"
#include "client/base/layers.h"
#include "client/base/maps.h"
#include "client/chat/ChatScreen.h"
#include "client/data/AssetManager.h"
#include "client/net/Cmd_Message.h"
#include "client/net/GlobalMessageHandler.h"
#include "client/shell/Main.h"
#include "client/texts/connection.h"
#include "client/ui/display/Hud.h"
#include "client/ui/popups/FadeScreen.h"
#include "client/ui/popups/MsgPopup.h"
#include "client/world/Bus.h"
#include "client/world/CameraPlayer.h"
#include "client/world/ChairObj.h"
#include "client/world/MapPath.h"
#include "engine/physics/Collider.h"
#include "engine/render/Camera.h"
#include "engine/render/Window.h"
#include "engine/render/WorldText.h"
#include "engine/resources/Pack.h"
#include "engine/ui/Button.h"
#include "engine/ui/Input.h"
#include "tests/plays/InTheWorld.h"
#include "tools/Bot.h"

using namespace engine;

namespace {

// Adds a second player, driven by a bot without a window. The constructor returns only when the
// client has both his record and his gameObj, so the tests may use his body at once.
struct WithNam : InTheWorld {
  WithNam() {
    nam.enter(server->gamePort());
    nam.join(13, {300, 0, 60});
    waitFor("Nam", [this] { return namHere() && namHere()->gameObj; });
  }
  // Looks him up anew each time, since he leaves and returns within some tests; null while he
  // isn't in the room.
  Mirel* namHere() { return load.getMirel(nam.id); }
  Bot nam{"Nam"};
};

TEST_F(WithNam, playersSeeEachOtherWalkSitAndLeave) {
  ASSERT_TRUE(namHere());
  EXPECT_EQ(namHere()->name, "Nam");
  const Vec3 goal{340, 0, 20};
  nam.park.doMove(goal, 45);
  waitFor("his walk", [&] { return glm::distance(namHere()->GetPosition(), goal) < 2; });
  const Vec3 near = own().GetPosition() + Vec3(20, 0, 30);
  expect("walk " + std::to_string(near.x) + " " + std::to_string(near.z));
  expect("step 5");
  // The record holds the id first and then the goal, so the reads below must keep this order.
  Message move = nam.wait(Cmd_Message::MOVE_PARK);
  EXPECT_EQ(move.r.ReadInt(), own().ID);
  EXPECT_LT(glm::distance(move.r.ReadShort3(), near), 3);

  nam.park.setAction(0, 0, 90, {});
  waitFor("him to sit", [this] { return namHere()->action == Base::SIT; });
  // Seat 0 of chair 0 is taken as long as he sits there, and must be free again once he has left
  // the room without standing up first.
  EXPECT_FALSE(load.getChairObj(0)->checkCanSit(0));
  nam.park.doJoin(21, -1, {});
  waitFor("him to leave", [this] { return !namHere(); });
  EXPECT_TRUE(load.getChairObj(0)->checkCanSit(0));
}

TEST_F(WithNam, whoeverWavesOnASeatSitsOn) {
  constexpr int16_t kWave = 100;
  nam.park.setAction(0, 0, 90, {});
  waitFor("him to sit", [this] { return namHere()->action == Base::SIT; });
  // Sitting down takes a while; the hips are measured only when they have come to rest.
  expect("step 50");
  const auto hips = [this] { return namHere()->hipObj->position(); };
  const Vec3 sitting = hips();
  nam.park.doAction(kWave, -1);
  waitFor("the wave", [this] { return namHere()->action == kWave; });
  expect("step 30");
  // The action is now the wave, yet the hips may not rise by even one unit: he waves sitting, and
  // goes back to SIT by himself afterwards.
  EXPECT_LT(glm::distance(hips(), sitting), 1);
  waitFor("its end", [this] { return namHere()->action == Base::SIT; });
}

TEST_F(WithNam, aSeatThatIsLeftOnTheWayStaysFree) {
  nam.park.setAction(0, 0, 90, {});
  // IDChair is set while he is still on his way to the seat, so the walk below interrupts him
  // before he sits.
  waitFor("him to set out", [this] { return namHere()->IDChair == 0; });
  const Vec3 goal = namHere()->GetPosition() + Vec3(30, 0, 30);
  nam.park.doMove(goal, 45);
  waitFor("his walk", [&] { return glm::distance(namHere()->GetPosition(), goal) < 2; });
  // Time enough for a sitting down that was not called off to show itself after all.
  expect("step 100");
  EXPECT_EQ(namHere()->action, namHere()->standAction);
  EXPECT_TRUE(load.getChairObj(0)->checkCanSit(0));

  // The same for the own player, whose way to the seat is cut off after 5 steps by the two resets.
  own().OnActionItem(0, 0, 90);
  expect("step 5");
  own().resetAction();  // another board of the same place
  own().resetMove();
  expect("step 100");
  EXPECT_EQ(own().action, own().standAction);
}

TEST_F(WithNam, whoeverReadsTheChatStands) {
  const Vec3 start = own().GetPosition();
  own().SetMoveTo(start + Vec3(60, 0, 40), -1, true);
  // The chat has to open in the middle of the walk, or there would be nothing to stop.
  waitFor("the way", [&] { return glm::distance(own().GetPosition(), start) > 10; });
  ChatScreen::gI().start();
  const Vec3 here = own().GetPosition();
  expect("step 100");
  EXPECT_LT(glm::distance(own().GetPosition(), here), 2);
  EXPECT_EQ(own().action, own().standAction);
  Vec3 told{0};
  // Nam may first be told of the walk to the old goal, so messages are read until one names the
  // place where she stopped. Otherwise he would see her walk on.
  while (glm::distance(told, here) > 2) {
    Message move = nam.wait(Cmd_Message::MOVE_PARK);
    move.r.ReadInt();
    told = move.r.ReadShort3();
  }
}

TEST_F(WithNam, aNewcomerSeesWhoSitsAndWhoDances) {
  constexpr int16_t kDance = 111;
  // Leaves for room 21 and returns, so that the client learns of the others from what it is told
  // on joining and not from having watched them.
  const auto comeAgain = [this] {
    for (int room : {21, 13}) {
      ParkService::gI().doJoin(room, -1, Vec3(0));
      arrive(room);
    }
  };
  nam.park.setAction(0, 0, 90, {310, 10});
  // Once this reaches Nam, the server has dealt with his sitting down, and whoever joins later can
  // be told of it.
  nam.wait(Cmd_Message::SET_ACTION);
  comeAgain();
  waitFor("him to sit", [this] { return namHere() && namHere()->action == Base::SIT; });
  EXPECT_FALSE(load.getChairObj(0)->checkCanSit(0));

  // The bench is for two.
  standAt("seatsForTwo/chairForward_0");
  expect("tap3d /Map 13/seatsForTwo/chairForward_0/posS1");
  waitFor("a seat beside him", [] { return own().action == Base::SIT; });
  // Nam has seat 0, so the other one of the bench is left.
  EXPECT_EQ(own().IDSeat, 1);
  own().SetMoveTo(own().GetPosition() + Vec3(30, 0, 30), -1, true);
  // Both are needed: the seat must be given up, so that Hoa can take it, and the walk must be
  // over.
  waitFor("the end of the walk", [] { return own().IDChair == -1 && !own().isWaitMove; });
  Bot hoa("Hoa");
  hoa.enter(server->gamePort());
  hoa.join(13);
  hoa.park.setAction(0, 1, 90, {310, 10});
  waitFor("Hoa to sit", [this] { return !load.getChairObj(0)->checkCanSit(1); });
  // Asks the server directly for the seat that Nam holds, without a tap, and the refusal has to
  // name him.
  ParkService::gI().setAction(0, 0, 90, Vec2(0));
  expect("wait 10 popup=InfoPopup");
  EXPECT_EQ(expect("text /Canvas/PanelPopup/InfoPopup/Bg/Info"), "Nam sits there already.");
  expect("tap /Canvas/PanelPopup/InfoPopup/Bg/Bot/BtnRight");

  nam.park.doMove({300, 0, 60}, 0);
  nam.park.doAction(kDance, 45);
  // As with the seat, the dance must have passed through the server before the client goes away.
  nam.wait(Cmd_Message::MIREL_FEEL);
  comeAgain();
  waitFor("his dance", [this] { return namHere() && namHere()->action == kDance; });
}

TEST_F(WithNam, whoTapsOnWhatIsSolidStandsBeforeIt) {
  const Vec3 pond = load.mapObject->find("pond")->position();
  own().setPosition(pond + Vec3(60, 0, 130));
  expect("step 150");
  expect("tap3d /Map 13/pond");
  // First the start and then the end: before the walk begins, isWaitMove is false as well, and the
  // second wait would be over at once.
  waitFor("the walk", [] { return own().isWaitMove; });
  waitFor("its end", [] { return !own().isWaitMove; });
  const Vec3 place = own().GetPosition();
  // Types up to DO_BOI are those on which one can move.
  EXPECT_LE(MapPath::gI().GetType(place), MapPath::DO_BOI);
  EXPECT_LT(glm::distance(place, pond), 110) << "as near as one gets";
  Vec3 seen(0);  // by the other one
  // Messages about others are passed over, and earlier places of the same walk too, until Nam has
  // been told where it really ended.
  while (glm::distance(seen, place) > 3) {
    Message move = nam.wait(Cmd_Message::MOVE_PARK);
    if (move.r.ReadInt() == own().ID) seen = move.r.ReadShort3();
  }
}

// Behind a fence, where only pets run.
TEST_F(InTheWorld, aTapOnGroundThatNobodyReachesLeadsTowardsIt) {
  goTo(maps::kPetArena);
  expect("step 100");
  const Vec3 start = own().GetPosition(), track(start.x + 60, start.y, 30);
  const Vec3 pixel = Main::gI().camera->toScreen(track);
  // The driver counts the height from the opposite edge to toScreen: in a window 1080 high, a y of
  // 300 becomes 780.
  expect("tap " + std::to_string(pixel.x) + " " + std::to_string(float(window().height()) - pixel.y));
  waitFor("the walk", [] { return own().isWaitMove; });
  waitFor("its end", [] { return !own().isWaitMove; });
  const Vec3 place = own().GetPosition();
  // The goal is 60 further along x, so the distance at the start was at least 60. Anything less
  // means that she came nearer.
  EXPECT_LT(glm::distance(place, track), 60) << "at the fence before it";
  EXPECT_TRUE(MapPath::gI().FindIEnum(place, start).reaches) << "there is a way back";
}

TEST_F(InTheWorld, onesWayToWhereverOneIsPutIsFree) {
  for (const int room : {maps::kPark, maps::kStreet, maps::kBeach, maps::kSquare, maps::kTownHouses,
                         maps::kCafe, maps::kPetArena, maps::kWeddingGarden, maps::kHall}) {
    if (room != maps::kPark) goTo(room);
    const Vec3 from = own().GetPosition();
    // Counted so that a map in which no posJoin is found fails instead of passing unchecked.
    int places = 0;
    load.mapObject->visit([&](const Object& each) {
      if (each.name != "posJoin") return;
      ++places;
      const auto way = MapPath::gI().FindIEnum(from, each.position());
      // A way that ends early or that holds no points at all does not count.
      EXPECT_TRUE(way.reaches && !way.points.empty()) << room << ": " << each.path();
    });
    EXPECT_GT(places, 0) << room;
  }
}

TEST_F(InTheWorld, tapsSitDownAndWalkThroughPortals) {
  standAt("seatsForTwo/chairForward_0");
  expect("tap3d /Map 13/seatsForTwo/chairForward_0");
  waitFor("a seat", [] { return own().action == Base::SIT; });
  EXPECT_EQ(own().IDChair, 0);

  expect("step 50");  // he has sat down
  standAt("beach/posJoin");
  expect("tap3d /Map 13/beach");
  // This comes while she is still on her way to the gate, and has to replace that goal.
  expect("walk " + std::to_string(own().GetPosition().x - 40) + " " + std::to_string(own().GetPosition().z));
  // Long enough for her to have gone through the gate, had the first tap still counted.
  expect("step 150");
  EXPECT_EQ(world.roomID, 13) << "the last tap wins";
  expect("tap3d /Map 13/beach");
  arrive(21);
}

TEST_F(InTheWorld, twoFingersZoomAndTiltHoweverTheyMove) {
  const Object& eye = Main::gI().camera->object();
  // How near the camera is to what it looks at; it falls when one zooms in.
  const auto distance = [&] {
    return glm::distance(eye.position(), own().body.GetCameraTarget().position());
  };
  // Left unscoped so that a failed check can print it, as 0, 1 or 2.
  enum Way { Together, InTurn, OneRests };
  // By so many pixels each, a little in each frame.
  const auto move = [&](Way way, Vec2 first, Vec2 second) {
    // Each gesture starts from the same view, at rest, so that the results can be compared with
    // one another.
    CameraPlayer::gI()->setCamera(CameraPlayer::Type_Map);
    expect("step 150");
    const Vec2 from[]{{800, 540}, {1100, 540}}, by[]{first, second};
    // Writes one finger as the driver reads it: number, x and y. With a movement of -80 along x,
    // finger 0 is at 760 after 10 of the 20 frames and at 720 at the end.
    const auto finger = [&](int i, float part) {
      const Vec2 at = from[i] + by[i] * part;
      return " " + std::to_string(i) + " " + std::to_string(at.x) + " " + std::to_string(at.y);
    };
    expect("press" + finger(0, 0) + finger(1, 0));
    constexpr int kFrames = 20;
    for (int i = 1; i <= kFrames; ++i) {
      const float part = float(i) / kFrames;
      // Together sends both fingers in one line. InTurn sends a line for each, so that between the
      // two only one of them has moved.
      if (way == Together) expect("move" + finger(0, part) + finger(1, part));
      if (way != Together) expect("move" + finger(0, part));
      if (way == InTurn) expect("move" + finger(1, part));
    }
    expect("release" + finger(0, 1) + finger(1, 1));
    expect("step 50");
  };
  // Two fingers that rest give the distance and the tilt against which the others are measured.
  move(Together, Vec2(0), Vec2(0));
  const float far = distance(), high = eye.euler().x;
  for (const Way way : {Together, InTurn, OneRests}) {
    move(way, {-80, 0}, {80, 0});
    // The fingers move away from each other, from 300 pixels to 460 when both move, and the view
    // must come nearer by more than 15.
    EXPECT_LT(distance(), far - 15) << way;
  }
  for (const Way way : {Together, InTurn}) {
    move(way, {0, -60}, {0, -60});
    // Only the size of the change counts here, not its direction.
    EXPECT_GT(std::abs(eye.euler().x - high), 3) << way;
  }
}

// The places at the edges that keep taps from the world are as large as the buttons there.
TEST_F(InTheWorld, inANarrowWindowATapBelowTheButtonsLeadsThere) {
  window().resize(950, 1040);
  expect("step 50");
  const Vec3 before = own().GetPosition();
  expect("tap 25 260");
  // More than 5 units show that the tap reached the ground and was not kept back by the buttons.
  waitFor("a step", [&] { return glm::distance(own().GetPosition(), before) > 5; });
}

TEST_F(InTheWorld, theMarkStandsWhereOneGoes) {
  const auto isShown = [this] { return load.arrowTarget->activeSelf(); };
  // A walk and its mark are set by separate calls, and the tests need both, as after a tap on the
  // ground.
  const auto go = [this](Vec3 goal) {
    own().PrepairMove(goal);
    load.ShowBlueIcon(goal);
  };
  const Vec3 start = own().GetPosition(), there = start + Vec3(0, 0, 120), back = start - Vec3(0, 0, 60);
  go(there);
  expect("step 20");
  // She turns round on the way: the end of the first walk may not take away the mark of the
  // second.
  go(back);
  bool wasHidden = false;
  waitFor("her", [&] {
    const bool isThere = glm::distance(own().GetPosition(), back) < 10;
    // Checked at each poll, but only until she is within 10 units of the goal, since the mark may
    // vanish on arrival.
    wasHidden = wasHidden || (!isThere && !isShown());
    return isThere;
  });
  EXPECT_FALSE(wasHidden) << "on her way back";
  expect("step 5");
  EXPECT_FALSE(isShown());

  go(there);
  expect("step 20");
  go(start);
  expect("step 2");
  // A walk that is given up has to take its mark along, just as one that ends at its goal.
  EXPECT_TRUE(own().turnBack()) << "before she has turned round";
  expect("step 5");
  EXPECT_FALSE(isShown());
}

TEST_F(InTheWorld, signsLeadToOtherBoards) {
  standAt("zone");
  expect("tap3d /Map 13/zone");
  expect("wait 5 popup=SelectSection");
  expect("tap /Canvas/PanelDialog/ZoneScr/Bg/ScrollViewZone/Content/ObjZone3");
  waitFor("the other board", [this] { return world.boardID == 3; });
  expect("wait 5 popup=none");
  // The sign writes the number with two digits, so board 3 becomes "03".
  EXPECT_EQ(load.mapObject->find("zone/sign/Zone")->need<WorldText>().text(), "03");
}

TEST_F(WithNam, theOverviewLeadsAnywhereByBus) {
  const std::string menu = "/Canvas/PanelGeneral/MainScr/MenuLeft";
  expect("wait 5 active " + menu + "/BtnLeft");
  expect("tap " + menu + "/BtnLeft");
  expect("tap " + menu + "/PanelLeft/Bg/BtnExit");
  expect("wait 5 screen=MiniMapScr");
  expect("wait 5 popup=none");
  // Opening the overview means leaving the room, and the others there have to be told.
  EXPECT_EQ(nam.wait(Cmd_Message::PLAYER_LEAVE_PARK).r.ReadInt(), own().ID);

  expect("press 0 960 540");
  expect("move 0 980 540");
  expect("release 0 980 540");
  expect("step 30");
  EXPECT_EQ(driver().state("screen"), "MiniMapScr") << "it was moved, not tapped";
  // It rests with the finger, and when a second one has come and both have gone.
  const Object& eye = Main::gI().camera->object();
  for (const char* line : {"press 0 960 540", "move 0 1060 540", "press 1 300 300", "release 0 1060 540"}) {
    expect(line);
    // Taken right after the line has been carried out; in the 20 frames that follow, the view may
    // not glide on or jump to the finger that is left.
    const Vec3 place = eye.position();
    expect("frame 20");
    EXPECT_EQ(eye.position(), place) << line;
  }
  expect("release 1 300 300");
  expect("frame 5");
  expect("press 0 960 540");  // on the square, until the window is hidden
  expect("frame 5");
  // The finger is gone without a release, which must not count as a tap on the place below it.
  engine::input().pointerLost(0);
  expect("step 30");
  EXPECT_EQ(driver().state("screen"), "MiniMapScr");
  expect("tap3d /Map 15/small/fark");
  arrive(13);
  EXPECT_FALSE(own().isShowModel) << "it sits in the bus";
  const std::string messages = "/Canvas/PanelGeneral/MainScr/Top/MenuHouseScr/BtnMess";
  expect("step 2");
  EXPECT_FALSE(scene().find(messages)->need<Button>().interactable()) << "that waits, and looks so";
  // Calls the button's action directly, past its look: that, too, must do nothing while she is in
  // the bus.
  Hud::gI().doPerformButton(MyScreen::BT_MSG);
  EXPECT_EQ(driver().state("screen"), "GameScr");
  // Read before she gets out, so that her places and the camera's can be compared with these
  // afterwards.
  const Vec3 door = scene().find("/BUS_model/diemdau_xebus")->position(),
             place = load.mapObject->find("posBus/posJoin")->position(),
             view = Main::gI().camera->object().position();
  waitFor("the way out", [this] { return own().isShowModel; });
  EXPECT_LT(glm::distance(own().GetPosition(), door), 5);
  waitFor("its place", [this] { return !own().isWaitMove; });
  EXPECT_LT(glm::distance(own().GetPosition(), place), 2);
  EXPECT_LT(glm::distance(Main::gI().camera->object().position(), view), 2) << "one has seen all of that";
  // The order matters: first the door of the bus, where she appears, and then the place to which
  // she walks.
  for (const Vec3 each : {door, place}) {  // the others see that way, too
    Message told = nam.wait(Cmd_Message::MOVE_PARK);
    EXPECT_EQ(told.r.ReadInt(), own().ID);
    EXPECT_LT(glm::distance(told.r.ReadShort3(), each), 2);
  }
  nam.join(maps::kStreet);
  waitFor("his way", [this] { return !namHere(); });
  nam.join(maps::kPark, Vec3(0));
  // He is sent to a spot 30 units from the bus stop, so that only the way he came tells him from
  // somebody who got out there.
  nam.park.doMove(place + Vec3(30, 0, 0), 0);
  waitFor("Nam, who comes through a gate nearby", [this] { return namHere() && namHere()->isShowModel; });
  EXPECT_FALSE(namHere()->isWaitMove) << "no bus has brought him";
  // Lets the bus drive off, after which the button works again and a second ride is possible.
  expect("step 400");
  EXPECT_TRUE(scene().find(messages)->need<Button>().interactable());
  EXPECT_FALSE(Bus::gI().isJoinBus);
  EXPECT_LE(MapPath::gI().GetType(own().GetPosition()), MapPath::DO_BOI) << "it can walk on";

  take("bus");
  expect("wait 10 screen=MiniMapScr");
  expect("wait 5 popup=none");
  expect("tap3d /Map 15/small/mapsv21");
  arrive(21);

  // From the sea it goes home: there is neither water nor the overview's clouds.
  expect("step 500");
  // Put into the water and sent a little further, since swimming is to begin in the course of a
  // walk.
  own().setPosition({0, 0, -600});
  own().SetMoveTo({8, 0, -608}, -1, true);
  waitFor("the sea", [] { return own().isSwimming(); });
  expect("tap " + menu + "/BtnLeft");
  expect("tap " + menu + "/PanelLeft/Bg/BtnExit");
  expect("wait 5 screen=MiniMapScr");
  expect("wait 5 popup=none");
  // The overview has this fog; the same check at home must find it gone.
  EXPECT_TRUE(load.skyFog);
  expect("tap3d /Map 15/small/house");
  expect("wait 10 screen=HouseScr");
  expect("wait 10 popup=none");
  EXPECT_FALSE(load.skyFog);
  EXPECT_FALSE(own().isSwimming());
}

TEST_F(InTheWorld, anyWindowShowsTheWholeFaceWhileItLoads) {
  constexpr float kHalfFace = 6;
  // One wide shape, one nearly square and one upright: the narrower the window, the sooner a face
  // would be cut off at the sides.
  for (const auto& [width, height] : {std::pair(1920, 1080), {900, 700}, {700, 900}}) {
    window().resize(width, height);
    MsgPopup::gI().startWaiting();
    expect("frame 2");
    const Camera& eye = scene().find("/ObjArm/objLookAt/SecondCamera")->need<Camera>();
    // Both edges of the face, 6 units to either side of the head, must lie between 0 and the width
    // in pixels.
    for (const float side : {-kHalfFace, kHalfFace}) {
      const float x = eye.toScreen(own().headObj->position() + Vec3(side, 0, 0)).x;
      EXPECT_TRUE(x > 0 && x < float(width)) << width << " wide, seen at " << x;
    }
    MsgPopup::gI().endNoWait();
  }
}

TEST_F(InTheWorld, whoeverStandsWavesWhileItLoads) {
  waitFor("him to stand", [] { return own().clips.animPlaying == "stand"; });
  MsgPopup::gI().startLoading();
  waitFor("a wave", [] { return own().clips.animPlaying == "wave_on"; });
  // Only the animation changes. The action stays STAND, and so the wave is not what the others
  // see.
  EXPECT_EQ(own().action, Base::STAND) << "for all others";
  MsgPopup::gI().end();
  expect("wait 5 popup=none");
  waitFor("him to stand again", [] { return own().clips.animPlaying == "stand"; });

  // Whoever swims must not start to wave, and 60 steps leave time for it to happen.
  own().SetDefaultAction(Base::TYPE_SWIM);
  MsgPopup::gI().startLoading();
  expect("step 60");
  EXPECT_NE(own().clips.animPlaying, "wave_on");
  MsgPopup::gI().endNoWait();
}

TEST_F(InTheWorld, portalsLeadOnAndNobodyGetsStuck) {
  standAt("seatsForTwo/chairForward_0");
  // She is seated when she takes the portal, and must get out of the seat to do so.
  ParkService::gI().setAction(0, 0, 90, {});
  waitFor("a seat", [] { return own().action == Base::SIT; });
  take("beach");
  arrive(21);
  EXPECT_EQ(load.mapObject->name, "Map 21");
  const Vec3 way = load.mapObject->find("pathPark/posJoin")->position();
  EXPECT_LT(glm::distance(own().GetPosition(), way), 15) << "it comes in where the way back is";

  // A name that leads to no place: the popup must close and the darkened picture clear up again,
  // or the player would be stuck behind it.
  take("nowhere");
  expect("wait 5 popup=none");
  waitFor("the picture", [] { return FadeScreen::gI().fade == FadeScreen::Idle; });
  EXPECT_EQ(FadeScreen::gI().color.a, 0);

  take("mapsv777");  // the server refuses it
  expect("wait 5 popup=InfoPopup");
  expect("step 20");
  expect("tap /Canvas/PanelPopup/InfoPopup/Bg/Bot/BtnRight");
  expect("wait 5 popup=none");
  EXPECT_EQ(world.roomID, 21);
  EXPECT_LT(glm::distance(own().GetPosition(), way), 15) << "it is back from the loading view";

  // Portals come in pairs: pathPark leads back to where the gate to the beach is.
  take("pathPark");
  arrive(13);
  EXPECT_LT(glm::distance(own().GetPosition(), load.mapObject->find("beach/posJoin")->position()), 50);
}

// One sees far past it, through its opening.
TEST_F(InTheWorld, aGateThatNamesNoPlaceBeforeItLeadsToItself) {
  constexpr float kHigh = 60;
  Object& gate = Object::make("mapsv21", load.mapObject.get());
  gate.layer = layers::Thing;
  // The box is centred on its object, so half of its height is added; it then reaches from the
  // ground at her feet up to 60.
  gate.setPosition(own().GetPosition() + Vec3(-60, kHigh / 2, 20));
  gate.add<BoxCollider>().setSize({40, kHigh, 4});
  expect("tap3d " + gate.path());
  waitFor("him to set out", [] { return !own().isSettingOut(); });
  // The gate has no posJoin below it, so the goal is the gate's own place.
  EXPECT_LT(std::abs(own().GetGoal().z - gate.position().z), 4);
  arrive(21);
}

TEST_F(InTheWorld, aMapThatCannotBeHadIsAnEmptyPlaceWithAWayOut) {
  GameScr::Join join;
  join.room = 2;  // its model is the server's, which has none
  world.onJoin(std::move(join));
  expect("wait 10 popup=none");
  // No map, but the loading has ended all the same, and a portal still leads out.
  EXPECT_FALSE(load.mapObject);
  EXPECT_FALSE(MapLoader::gI().isWaiting());
  take("pathPark");
  arrive(13);
}

// Packs a small map of the kind that the server sends: a floor whose upper side lies at 0 (centre
// -5, height 10), one chair with one seat, and a place to come in at {50, 0, 60}. The tests below
// rely on these numbers.
Bytes makeMap() {
  const std::string model = R"(<Object name="502">
    <Object name="ground" layer="Ground" tag="floor"><BoxCollider center="0 -5 0" size="900 10 900"/></Object>
    <Object name="seats" tag="chairForward"><Object><Object name="posS1"/></Object></Object>
    <Object name="posJoin" position="50 0 60"/></Object>)";
  PackWriter pack;
  pack.add("502.xml", Bytes(model.begin(), model.end()));
  Bytes grid{100, 0, 3, 0, 3, 0, 0, 0, 0, 0, 0, 0, 0, 1, 0, 0, 0, 0};
  // Encoded before it goes into the pack, as the client expects to find it there.
  Res::encodeData(grid);
  pack.add("map2", std::move(grid));
  return pack.write();
}

TEST_F(InTheWorld, waitsForAMapThatIsStillOnItsWay) {
  // Keeps the server from answering, so that the map stays outstanding until the test delivers it.
  server->command("ignore -15");
  GameScr::Join join;
  join.room = 2;
  world.onJoin(std::move(join));
  expect("step 100");
  EXPECT_TRUE(MapLoader::gI().isWaiting());
  EXPECT_EQ(driver().state("popup"), "MsgPopup");

  // The data has to be stored before its arrival is announced. Both calls name the same kind and
  // name, 3 and "502".
  Res::WriteData("502", int8_t(3), makeMap());
  AssetManager::gI().arrived(3, "502");
  expect("wait 10 popup=none");
  ASSERT_TRUE(load.mapObject);
  EXPECT_EQ(load.mapObject->name, "MapDynamic 2");
  EXPECT_EQ(MapPath::gI().GetType({150, 0, 150}), MapPath::XE);
  EXPECT_EQ(load.listChairs.size(), 1u);
  // The join gave no position, so the map's own posJoin decides.
  EXPECT_LT(glm::distance(own().GetPosition(), Vec3(50, 0, 60)), 15);
}

TEST_F(InTheWorld, onAMapOfTheServerOneStandsWhereItSays) {
  server->command("ignore -15");
  GameScr::Join join;
  join.room = 502;
  join.position = {90, 0, 20};
  world.onJoin(std::move(join));
  expect("step 50");
  Res::WriteData("502", int8_t(3), makeMap());
  AssetManager::gI().arrived(3, "502");
  expect("wait 10 popup=none");
  // The position of the join wins over the posJoin of the map. The two are about 57 units apart,
  // so they can't be mistaken for each other.
  EXPECT_LT(glm::distance(own().GetPosition(), Vec3(90, 0, 20)), 2);
}

// Writes one player as the join messages carry him; order and width of the fields must match what
// the client reads. With a speed of 0 the last flag is 0 and nothing follows. Otherwise it is 1,
// followed by the actions for moving and standing and the speed.
void writePlayer(myWriter& out, int32_t id, Vec3 position, int speed = 0) {
  out.writeInt(id);
  out.writeUTF("player " + std::to_string(id));
  out.writeByte(0);
  out.writeShort(0);
  out.writeShort3(position);
  for (int i = 0; i < 2; ++i) out.writeShort(0);
  out.writeByte(1);
  for (int i = 0; i < 5; ++i) out.writeShort(-1);
  for (int i = 0; i < 2; ++i) out.writeInt(0);
  out.writeByte(0);  // not in a car
  out.writeByte(int8_t(speed != 0));
  if (speed == 0) return;  // walks as usual
  for (const int value : {int(Base::MOVE), int(Base::STAND), speed}) out.writeShort(value);
}

// While the bodies of those who are there are built, one a frame, the server goes on telling.
TEST_F(InTheWorld, theFullRoomKeepsUpWithWhatHappensMeanwhile) {
  constexpr int kPlayers = 20;
  // Hands a message to the client as if it had come from the server. takeData leaves the writer
  // empty, so one writer serves for all of them.
  const auto tell = [](int8_t command, myWriter& out) {
    Message message(command, out.takeData());
    GlobalMessageHandler::gI().onMessage(message);
  };
  myWriter out;
  // The last number is how many players follow, and has to agree with the loop below.
  for (int number : {13, 0, 300, 0, 60, kPlayers}) out.writeShort(number);
  for (int id = 101; id <= 100 + kPlayers; ++id) writePlayer(out, id, {300, 0, 60}, id == 115 ? 2 : 0);
  out.writeByte(0);
  const Bytes join = out.takeData();
  for (int time = 0; time < 2; ++time) {  // the second one ends what the first began
    out.write(join);
    tell(Cmd_Message::ME_JOIN_PARK, out);
  }
  // Both messages have been handled, but of the 20 players hardly any has a body yet. What follows
  // therefore concerns people who are still to be built.
  EXPECT_LT(load.listPlayer.size(), 5u);

  out.writeInt(118);
  tell(Cmd_Message::PLAYER_LEAVE_PARK, out);
  out.writeInt(119);
  out.writeShort3({200, 0, 0});
  out.writeByte(0);
  out.writeShort(90);
  tell(Cmd_Message::MOVE_PARK, out);
  // Player 120 is in the list already and joins once more; he may not be there twice.
  writePlayer(out, 120, {250, 0, 0});
  tell(Cmd_Message::PLAYER_JOIN_PARK, out);
  out.writeInt(117);
  // Chair 2, seat 0, and an angle of 90.
  for (int number : {2, 0, 90, 0, 0}) out.writeShort(number);  // sits down
  tell(Cmd_Message::SET_ACTION, out);
  for (int kind : {1, 3}) out.writeByte(kind);  // grows
  out.writeInt(116);
  for (int number : {100, 150, 100}) out.writeShort(number);
  tell(Cmd_Message::GET_MUSIC_DATA, out);

  expect("frame 30");
  // 20 less number 118, who has left before his turn came, and with 120 counted once: 19.
  EXPECT_EQ(load.listPlayer.size(), size_t(kPlayers - 1));
  EXPECT_FALSE(load.getMirel(118));
  ASSERT_TRUE(load.getMirel(119) && load.getMirel(117));
  EXPECT_NEAR(load.getMirel(119)->GetPosition().x, 200, 1);
  // The sizes are sent in hundredths, so 150 for the height becomes 1.5.
  EXPECT_EQ(load.getMirel(116)->gameObj->localScale().y, 1.5f);
  EXPECT_EQ(load.getMirel(115)->v, 2) << "units a step, as the server says";
  EXPECT_TRUE(load.getChairObj(2)->checkCanSit(0)) << "that waits until all have come";
  expect("step 160");
  EXPECT_FALSE(load.getChairObj(2)->checkCanSit(0));

  // What is cut short changes nothing.
  out.write(BytesView(join).first(join.size() - 20));
  EXPECT_THROW(tell(Cmd_Message::ME_JOIN_PARK, out), BadRecord);
  // The room must still be as it was, so the record may not be applied before it has been read to
  // the end.
  EXPECT_EQ(load.listPlayer.size(), size_t(kPlayers - 1));
}

TEST_F(InTheWorld, aServerThatOnlyPausesIsWaitedFor) {
  sleep(true);
  expect("step 800");  // 16 seconds
  sleep(false);
  // A step is a 50th of a second, so this is another 30 seconds, in which a loss that is noticed
  // late would still come up.
  expect("step 1500");
  EXPECT_EQ(driver().state("popup"), "none");
  EXPECT_EQ(driver().state("room"), "13");
}

TEST_F(InTheWorld, aLineThatFallsSilentIsLost) {
  sleep(true);
  expect("wait 40 popup=InfoPopup");
  // The player is told the reason, and only the tap on the button leads home.
  EXPECT_EQ(expect("text /Canvas/PanelPopup/InfoPopup/Bg/Info"), MyTT::MatKetNoi);
  expect("tap /Canvas/PanelPopup/InfoPopup/Bg/Bot/BtnRight");
  expect("step 100");
  sleep(false);
  expect("wait 10 screen=HouseScr");
}

TEST_F(InTheWorld, whatWasTappedBeforeALostConnectionIsForgotten) {
  world.exit();
  expect("wait 5 screen=MiniMapScr");
  expect("wait 5 popup=none");
  server->command("ignore -1");
  // The tap gets no answer, so the journey is still open when the connection drops.
  expect("tap3d /Map 15/small/fark");
  server->command("drop game");
  expect("wait 10 popup=InfoPopup");
  server->command("ignore 0");
  beginAgain();
  // Time for the old journey to go on after all, if it were still remembered.
  expect("step 100");
  EXPECT_EQ(driver().state("screen"), "HouseScr");
}

TEST_F(InTheWorld, aLostConnectionLeadsHome) {
  server->command("drop game");
  tapOk();
  // The restart must have begun before the house is looked for, so that it is the house of the new
  // beginning.
  waitFor("the restart", [this] { return load.mapCurrent == -1; });
  expect("wait 10 screen=HouseScr");
  EXPECT_EQ(Canvas::gI().mirel->name, "Lan");
}

TEST_F(InTheWorld, theDriverAnswersOnceOneSeesThePlace) {
  const auto isSeen = [] { return !MsgPopup::gI().isOpen && FadeScreen::gI().fade == FadeScreen::Idle; };
  for (const char* const line : {"go 11", "go 13", "go mapsv21", "go 3", "go dance", "go exit"}) {
    expect(line);
    // Asked right after the answer, without a step in between: the driver itself has to wait until
    // loading and fading are over.
    EXPECT_TRUE(isSeen()) << line;
  }
  EXPECT_EQ(driver().state("room"), std::to_string(maps::kOverview));
  ParkService::gI().doJoin(11, -1, Vec3(0));
  // Covers the view while the room changes, so "wait" may not answer as soon as the number of the
  // room is right.
  MsgPopup::gI().startWaiting();
  expect("wait 20 room=11");
  EXPECT_TRUE(isSeen());
  const Vec3 near = own().GetPosition() + Vec3(20, 0, 30);
  expect("walk " + std::to_string(near.x) + " " + std::to_string(near.z));

  // Uses answer and not expect, since here an error is the wanted result; the reason has to be in
  // it, too.
  const auto isRefused = [](const char* line, const std::string& why) {
    const std::string answer = driver().answer(line);
    EXPECT_TRUE(answer.starts_with("error") && answer.find(why) != answer.npos) << line << ": " << answer;
  };
  isRefused("go nowhere", "isn't there");
  // Too large for a 32-bit number, so it has to be refused like an unknown name.
  isRefused("go 99999999999", "isn't there");
  // Many number parsers accept "nan", and as a goal it would spoil each calculation that it
  // enters.
  isRefused("walk nan 0", "not a number: nan");
  isRefused("go 99", "You can't go there.");
  EXPECT_EQ(driver().state("room"), "11");
  expect("key escape");
  sleep(true);
  isRefused("go 13", MyTT::MatKetNoi);
  // The second time the line has been lost already, and the driver must give the same reason
  // again.
  isRefused("go 13", MyTT::MatKetNoi);
}

}  // namespace
