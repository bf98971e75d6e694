// Races, from the lobby and from a room, and all ways out of them.
#include <cmath>

#include "client/data/MyAsset.h"
#include "client/data/tables/PartTable.h"
#include "client/data/tables/RaceCarTable.h"
#include "client/match/kinds.h"
#include "client/net/Cmd_Message.h"
#include "client/net/ParkMessageHandler.h"
#include "client/racing/RaceResultDialog.h"
#include "client/racing/kinds.h"
#include "client/social/ProfileImageManager.h"
#include "client/texts/racing.h"
#include "client/texts/refusals.h"
#include "client/world/CameraPlayer.h"
#include "engine/core/log.h"
#include "engine/physics/Physics.h"
#include "engine/render/Camera.h"
#include "engine/render/Renderer.h"
#include "engine/ui/Label.h"
#include "server/Reply.h"
#include "tests/plays/Racing.h"
#include "tests/plays/Relay.h"
#include "tests/plays/asking.h"

using namespace engine;
using Cmd = Cmd_Message;

namespace {

// Two players share a room: the client under test, driven through its screens, and Minh, who
// speaks to the server directly and starts the races. Tests put both there with meet(), bring the
// race to a stage with start(), end it for the client with arrive() and for Minh with finish(),
// and return to the room with isIn(). Where Minh stays for another race, he reports Back first.
struct Race : Racing {
  RaceScr& race = RaceScr::gI();
  DanceService others{minh.session};

  // As somebody does who holds left or right until the car looks to the next bend.
  void steer() {
    constexpr float kNear = 500, kStraight = 4;
    const auto& points = Load::gI().mapObject->find("RaceMapCollider/Waypoints")->children();
    RaceCarObj& car = *race.currentCar;
    // Within 500 of a waypoint he aims at the next, and after the last at the first again, so any
    // number of laps can be driven.
    if (glm::distance(car.object().position(), points[aim]->position()) < kNear)
      aim = (aim + 1) % points.size();
    // In the car's own space z points ahead and x to the right, so atan2(x, z) is 0 straight ahead
    // and positive to the right. A waypoint at x = 10, z = 100 lies at 5.7 degrees, past the 4
    // allowed, so right is held.
    const Vec3 way = car.object().toLocal(points[aim]->position());
    const float angle = glm::degrees(std::atan2(way.x, way.z));
    angle > kStraight ? car.InputRight() : car.StopInputRight();
    angle < -kStraight ? car.InputLeft() : car.StopInputLeft();
  }
  size_t aim = 1;  // the waypoint that is driven to

  // Both go so far together.
  enum Stage { Loading, CountDown, Driving };
  void getReady() {
    expect("tap /Canvas/PanelGeneral/RaceWaitRoomScr/Bottom/BGMusicBox/BtnPlay");
    hearReady();
  }
  // Goes as far as the stage asked for. Loading stops when the track's screen is up, before Minh
  // says he is loaded; a test that stops there has to send that itself if it needs it. CountDown
  // stops without waiting for the clock to run.
  void start(Stage until = Driving) {
    getReady();
    minhs.doStartRace();
    expect("wait 20 screen=RaceScr");
    if (until == Loading) return;
    others.doLoaded(loadedKinds::Loaded);
    waitFor("the cars", [this] { return race.raceCars.size() == 6; });
    minh.wait(Cmd::LOADED_DANCE);
    minh.global.DoRaceScr(1, 0);
    waitFor("the countdown", [this] { return race.clock.beginCountDown(); });
    if (until == Driving) waitFor("the start", [this] { return race.clock.isRun; });
  }
  void meet() {
    openRoom(RaceRoomInfo::SOLO_RACE);
    enter();
  }
  // The own car, one lap after the other.
  void arrive() {
    // Laps are written straight into the car instead of being driven. The 15 frames between them
    // let the race notice one lap before the next; after the last it returns at once, so the
    // caller waits for the outcome.
    for (int lap = 1; lap <= race.totalLap; ++lap) {
      race.currentCar->lap = lap;
      if (lap < race.totalLap) expect("frame 15");
    }
  }
  void finish(Vec3 position) {
    for (int lap = 1; lap <= race.totalLap; ++lap) report(lap, position);
  }
  // One state of Minh's car, sent to the server under his name. Lap and place vary; the turn of 90
  // is fixed, and a later check relies on it.
  void report(int lap, Vec3 position) {
    minhs.SendCarData({0, lap, 1'000}, position, {0, 90, 0}, {30, 0, 0});
  }

  // Lists what a race changes outside itself: gravity, its objects in the scene, where the own
  // figure hangs and what the camera follows. Whichever way out a test takes, these have to be put
  // back.
  static void expectWorldAsBefore() {
    EXPECT_EQ(physics().gravity, Vec3(0, -9.81f, 0));
    EXPECT_FALSE(RaceScr::running());
    for (const char* left : {"RaceCamera", "InTro", "RaceMapCollider"})
      EXPECT_FALSE(scene().findByName(left)) << left;
    EXPECT_EQ(Mirel::own()->gameObj->parent(), &Mirel::playerHold());
    EXPECT_NE(CameraPlayer::gI()->currentType, CameraPlayer::Type_None);
  }
};

TEST_F(Race, practiceLeadsFromTheLobbyAndBack) {
  goToLobby();
  // The first round is driven to the end, the second is left by the exit button. Both start from
  // the same lobby, so the first way out must leave it usable.
  for (const bool isLeft : {false, true}) {
    expect("step 15");  // it is bright again
    expect("tap /Canvas/PanelGeneral/RaceFindRoomScr/Bg/BGbottom/Practice");
    waitFor("the track", [this] { return bool(race.currentCar); });
    race.currentCar->totalLap = 1;
    race.SetTimeWait(3);
    waitFor("the controls", [] { return RaceHud::gI().ActionPhrase->active(); });
    for (const auto& each : race.raceCars)
      EXPECT_TRUE(each->isMe || ProfileImageManager::gI().genders[each->IDPlayer]) << "a portrait in a hood";
    if (isLeft) {
      expect("tap /Canvas/PanelGeneral/MainRaceScr/BtnExit");
      expect("tap " + kInfo + "Bot/BtnRight");
    }
    // Fixes the order: even ids are put on lap 9 and odd ones on -9, again in every frame because
    // the cars go on driving. With two even ids the player must come in as 1 + 2 = 3, and the
    // title begins with 3/6.
    const auto isAhead = [](const RaceCarObj& car) { return car.IDPlayer % 2 == 0 && !car.isMe; };
    EXPECT_TRUE(runUntil([&] {
      steer();
      for (const auto& each : race.raceCars)
        if (!each->isMe) each->lap = isAhead(*each) ? 9 : -9;
      return RaceHud::gI().isShowingRewards();
    }));
    const std::string title = expect("text /Canvas/PanelGeneral/MainRaceScr/RewardPhrase/Title/TextBG/Text");
    const auto place =
        1 + std::ranges::count_if(race.raceCars, [&](const auto& each) { return isAhead(*each); });
    EXPECT_TRUE(title.starts_with(isLeft ? MyTT::leftTheRace : std::to_string(place) + "/6")) << title;
    if (isLeft)
      expect("tap /Canvas/PanelGeneral/MainRaceScr/BtnExit");
    else
      for (const auto& each : race.raceCars)
        if (each->rank < 3)
          waitFor("the cheer on the podium", [&] { return each->OwnerRace->action == 107; });
    expect("wait 20 screen=RaceFindRoomScreen");
    expect("wait 20 popup=none");
    expectWorldAsBefore();
  }
}

TEST_F(Race, whoeverSleepsWhileTheOthersStartDrivesAllTheSame) {
  meet();
  getReady();
  minhs.doStartRace();
  minh.wait(Cmd::START_DANCE);
  // From here Lan's client hears nothing for a while, so the waits on Minh's side prove that the
  // server goes on without it.
  server->command("silence 25 Lan");
  others.doLoaded(loadedKinds::Loaded);
  minh.wait(Cmd::LOADED_DANCE);
  minh.global.DoRaceScr(1, 0);
  minh.wait(Cmd::RACE_SCR);  // the countdown, and he still sees the room
  report(0, {});
  waitFor("the start", [this] { return race.clock.isRun; });
  waitFor("the controls", [] { return RaceHud::gI().ActionPhrase->active(); });
}

TEST_F(Race, whoMissesItReadsWhoHasWon) {
  meet();
  getReady();
  minhs.doStartRace();
  Message started = minh.wait(Cmd::START_DANCE);
  // The start message holds a short, a count in one byte and then that many ids. The last id is
  // kept as the winner.
  started.r.ReadShort();
  int32_t last = 0;
  for (int left = started.r.ReadSByte(); left > 0; --left) last = started.r.ReadInt();
  expect("wait 20 screen=RaceScr");
  // Minh has not loaded, so no cars exist yet and the winner's name has to be found without one.
  ASSERT_TRUE(race.raceCars.empty());
  RaceScr::DetailRaceInfo winner;
  winner.userID = last;
  race.onFinishInfo({winner});
  EXPECT_NE(RaceResultDialog::gI().Content->child(0).find("Name/Solo")->need<Label>().text(), "");
}

TEST_F(Race, whoWasInTheWayIsSeenAgainAtTheFinish) {
  meet();
  start();
  RaceCarObj& other = **std::ranges::find_if(race.raceCars, [&](const auto& each) {
    return each != race.currentCar && each->OwnerRace->name != "Minh";
  });
  // The strongest fading among the car's materials: 1 when some part is fully faded, 0 when none
  // is faded any more.
  const auto faded = [&] {
    float most = 0;
    for (const Renderer* const each : other.object().getBelow<Renderer>())
      for (const auto& look : each->sharedMaterials()) most = std::max(most, look->number("_Faded"));
    return most;
  };
  const auto drivesInTheWay = [&] {
    const Vec3 eye = Main::gI().camera->object().position(), own = race.currentCar->object().position();
    // Puts the car 40 % of the way from the camera to the own car. Since it drives on by itself,
    // this is repeated throughout the waits below.
    other.object().setPosition(glm::mix(eye, own, 0.4f));
  };
  for (int& lap = race.currentCar->lap; lap < race.totalLap - 1;) ++lap, expect("frame 15");
  EXPECT_TRUE(runUntil([&] { return drivesInTheWay(), faded() == 1; }));
  race.currentCar->lap = race.totalLap;
  EXPECT_TRUE(runUntil([&] { return drivesInTheWay(), RaceHud::gI().isShowingRewards(); }));
  EXPECT_EQ(faded(), 0);
}

TEST_F(Race, twoRaceForPrizesAndComeBack) {
  meet();
  start();
  expect("frame 30");
  const Ref<RaceCarObj> his = race.getRaceCar(minh.id);
  ASSERT_TRUE(his);
  EXPECT_EQ(race.raceCars.size(), 6u);
  const Vec3 there = race.currentCar->object().position() + race.currentCar->object().forward() * 300.f;
  for (int i = 0; i < 10; ++i) {
    report(0, there);
    expect("frame 6");
  }
  waitFor("his car", [&] { return glm::distance(his->object().position(), there) < 200; });
  finish(there);
  waitFor("his finish", [&] { return his->isFinish; });

  const int32_t coins = Canvas::gI().purse.money1;
  arrive();
  waitFor("the prizes", [] { return RaceHud::gI().isShowingRewards(); });
  waitFor("the money", [&] { return Canvas::gI().purse.money1 == coins + 400; });
  waitFor("the standings", [] { return RaceResultDialog::gI().isShown(); });
  expect("key escape");
  isIn();
  expectWorldAsBefore();
  // His reports turned the car by 90, so a figure that kept the car's heading would show here.
  EXPECT_EQ(Load::gI().getMirel(minh.id)->GetAngle(), 0) << "he no longer looks where his car went";
  others.doLoaded(loadedKinds::Back);

  start();
  arrive();
  waitFor("the prizes", [] { return RaceHud::gI().isShowingRewards(); });
  // 310 reports at ten a second make 31 seconds, past the half minute that the others wait.
  for (int i = 0; i < 310; ++i) report(0, there);  // he is too slow: nobody waits for him
  isIn();
  others.doLoaded(loadedKinds::Back);

  start();
  arrive();
  waitFor("the prizes", [] { return RaceHud::gI().isShowingRewards(); });
  expect("tap /Canvas/PanelGeneral/MainRaceScr/BtnExit");
  expect("tap " + kInfo + "Bot/BtnRight");
  expect("wait 5 screen=RaceWaitingRoomScr");  // without the standings
  EXPECT_FALSE(RaceScr::running());
}

// The server follows the car along its own course, also when it falls off the world and is put back.
TEST_F(Race, whoDrivesRoundIsBelieved) {
  constexpr int kPart = 300, kFalls = 2'000;  // frames
  constexpr Vec3 kDeep{0, -400, 0};
  meet();
  start();
  const int32_t coins = Canvas::gI().purse.money1;
  server->command("haste 1");
  int frames = 0;
  EXPECT_TRUE(runUntil([&] {
    if (RaceHud::gI().isShowingRewards()) return true;
    if (frames++ % kPart == 0) server->command("pass 6");  // the client is faster than clocks
    Object& car = race.currentCar->object();
    // The comparison holds in one frame, so the car is dropped by 400 once and steering goes on
    // from wherever it is put back.
    if (frames == kFalls) car.setPosition(car.position() + kDeep);
    steer();
    return false;
  }));
  // The money comes from the server, so it proves that the driven course was accepted there, fall
  // included.
  waitFor("the prize", [&] { return Canvas::gI().purse.money1 > coins; });
}

TEST_F(Race, whoComesMeanwhileStandsWhereHeWentTo) {
  constexpr Vec3 kPlace{-40, 0, 10};
  meet();
  start();
  Bot late("Hoa");
  late.enter(server->gamePort());
  late.park.doJoinRaceRoom(GameScr::gI().roomID, GameScr::gI().boardID, "", Vec3(0));
  late.wait(Cmd::ME_JOIN_PARK);
  // She moves while the client is on the track, so the move has to be kept until the room shows
  // again.
  late.park.doMove(kPlace, 0);
  waitFor("her", [&] { return Load::gI().getMirel(late.id) != nullptr; });
  finish(Vec3(0));
  arrive();
  waitFor("the standings", [] { return RaceResultDialog::gI().isShown(); });
  expect("key escape");
  isIn();
  const Vec3 at = Load::gI().getMirel(late.id)->GetPosition();
  EXPECT_LT(glm::distance(Vec2(at.x, at.z), Vec2(kPlace.x, kPlace.z)), 5) << at.x << ", " << at.z;
}

TEST_F(Race, standingsEndTheDriveOfWhoeverIsOnHisWay) {
  meet();
  start();
  finish(Vec3(0));
  minh.wait(Cmd::STATE_DANCE);
  // The own car stays where it is for 310 reports, 31 seconds at ten a second, so the wait that
  // began with Minh's finish runs out.
  for (int i = 0; i < 310; ++i) race.currentCar->moved(Vec3(0), Vec3(0), Vec3(0));  // half a minute
  waitFor("the standings", [] { return RaceResultDialog::gI().isShown(); });
  EXPECT_TRUE(race.currentCar->isFinish);
  EXPECT_FALSE(RaceHud::gI().ActionPhrase->active());
  isIn();
}

// All racers see the computer's cars in one place, and find them in the standings.
TEST_F(Race, theComputerDrivesForAll) {
  constexpr int kSeconds = 3;
  meet();
  start();
  expect("frame " + std::to_string(60 * kSeconds));
  int near = 0;  // on a busy machine the client may be late now and then
  // 8 hits are needed within 40 samples, so up to 32 late ones are forgiven; they need not follow
  // one another.
  for (int seen = 0; near < 8 && seen < 40;) {
    Message told = minh.wait(Cmd::STATE_DANCE);
    const Ref<RaceCarObj> car = race.getRaceCar(told.r.ReadInt());
    // Positive ids are people. A message with others queued behind it is old, and its place would
    // be compared with where the car is now, so such messages are skipped without using up a
    // sample.
    if (!car || car->IDPlayer > 0 || !minh.received.empty()) continue;
    told.r.ReadShort();
    near += glm::distance(told.r.ReadInt3() / 10.f, car->object().position()) < 150;
    expect("frame 6");
    ++seen;
  }
  EXPECT_EQ(near, 8);
  finish(Vec3(0));
  arrive();
  waitFor("the standings", [] { return RaceResultDialog::gI().isShown(); });
  EXPECT_EQ(RaceResultDialog::gI().Content->children().size(), 6u);
}

TEST_F(Race, whoNeedsTooLongWinsNothing) {
  // 1060 reports at ten a second are 106 seconds on lap 0. The 44 bytes after the id are a short
  // (2), ten ints (40) and two single bytes, so the next byte read is the place.
  constexpr int kReports = 1060, kWhere = 44;  // ten in a second; bytes before his place
  meet();
  start();
  for (int i = 0; i < kReports; ++i) report(0, Vec3(0));
  finish(Vec3(0));
  while (true) {
    Message told = minh.wait(Cmd::STATE_DANCE);
    if (told.r.ReadInt() != minh.id) continue;
    for (int i = 0; i < kWhere; ++i) told.r.ReadByte();
    EXPECT_EQ(told.r.ReadByte(), 5) << "his place, behind the computer's cars";
    EXPECT_EQ(told.r.ReadByte(), 0) << "prizes";
    break;
  }
}

// On a slow line a guest asks for another screen just before or after the host starts.
TEST_F(Race, beginsWhateverElseWasAskedFor) {
  const struct {
    // Negative frames put the request before the start: -8 asks 8 frames ahead of it, 14 asks 14
    // frames after. With 150 ms each way the two can cross on the line.
    int button, frames;  // from the start to the request
  } cases[] = {{MyScreen::BT_QUEST, 14},
               {MyScreen::BT_PROFILE, 6},
               {MyScreen::BT_QUEST, -8},
               {MyScreen::BT_RECORD, -8}};
  meet();
  for (const auto& [button, frames] : cases) {
    getReady();
    delayLine(150);
    if (frames < 0) ask(button), expect("frame " + std::to_string(-frames));
    minhs.doStartRace();
    if (frames >= 0) expect("frame " + std::to_string(frames)), ask(button);
    expect("wait 20 screen=RaceScr");
    others.doLoaded(loadedKinds::Loaded);
    waitFor("the cars", [this] { return race.raceCars.size() == 6; });
    minh.global.DoRaceScr(1, 0);
    waitFor("the start", [this] { return race.clock.isRun; });
    EXPECT_FALSE(Canvas::gI().currentDialog);
    arrive();
    waitFor("the prizes", [] { return RaceHud::gI().isShowingRewards(); });
    expect("tap /Canvas/PanelGeneral/MainRaceScr/BtnExit");
    expect("tap " + kInfo + "Bot/BtnRight");
    isIn();
    others.doLoaded(loadedKinds::Back);
    delayLine(0);
  }
}

TEST_F(Race, whoLeavesKeepsNobodyWaiting) {
  for (const Stage when : {Loading, CountDown, Driving}) {
    meet();
    start(when);
    minh.session.close();
    // Minh is gone, at whichever stage, so the server has to start the race and take his car away
    // without a word from him.
    waitFor("the start", [this] { return race.clock.isRun; });
    waitFor("the end of his car", [this] { return !race.getRaceCar(minh.id); });
    arrive();
    isIn();
    expectWorldAsBefore();
    // The mark of the lost connection is cleared before he enters anew, because the next meet()
    // needs him.
    minh.lost = false;
    minh.enter(server->gamePort());
  }
}

// Who walks when it starts, or is told to have walked later, still drives.
TEST_F(Race, driversStayInTheirCars) {
  meet();
  minh.park.doMove({300, 0, 300}, 0);
  // The race starts with this walk unfinished, so its end must not pull him out of the car.
  waitFor("his walk", [this] { return Load::gI().getMirel(minh.id)->isWaitMove; });
  start();
  const Ref<RaceCarObj> his = race.getRaceCar(minh.id);
  report(0, his->object().position());
  minh.park.doMove({0, 0, 10}, 0);
  expect("frame 60");
  EXPECT_TRUE(his->OwnerRace->gameObj->isBelow(his->object()));
  EXPECT_FALSE(his->OwnerRace->isWaitMove);
}

// The server tells the others nothing of it.
TEST_F(Race, whoTurnsBackLeavesTheTrack) {
  meet();
  start();
  report(0, race.currentCar->object().position());
  minh.global.DoRaceScr(3, 0);
  others.doLoaded(loadedKinds::Back);
  // No message says that he is gone, so his car has to vanish because his reports have stopped.
  EXPECT_TRUE(runUntil([this] { return !race.getRaceCar(minh.id); }));
  EXPECT_FALSE(Load::gI().getMirel(minh.id)->gameObj->active());
  arrive();
  isIn();
  EXPECT_TRUE(Load::gI().getMirel(minh.id)->gameObj->active());
}

TEST_F(Race, whoWasCalledAwayDrivesOn) {
  meet();
  start();
  const Vec3 place = race.currentCar->object().position();
  const Ref<RaceCarObj> his = race.getRaceCar(minh.id);
  report(0, place);
  // Silent for a while, his car is hidden and leaves the list, 6 becoming 5, but it stays the same
  // object and returns with the next report.
  EXPECT_TRUE(runUntil([&] { return !his->object().active(); }));
  expect("step 5");
  EXPECT_EQ(RaceHud::gI().ListPlayer->children().size(), 5u);

  const Vec3 far = place + race.currentCar->object().forward() * 400.f;
  report(0, far);
  waitFor("his car", [&] { return his->object().active(); });
  // The new place is 400 from the last. A car that slid there would still be further than 60 off
  // when it shows.
  EXPECT_LT(glm::distance(his->object().position(), far), 60) << "it doesn't fly through the town";
  expect("step 5");
  EXPECT_EQ(RaceHud::gI().ListPlayer->children().size(), 6u);
  finish(far);
  waitFor("his finish", [&] { return his->place > 0; });
}

TEST_F(Race, whoLeavesBeforeTheStartIsNotCalledBack) {
  meet();
  start(Loading);
  waitFor("the own car", [this] { return bool(race.currentCar); });
  expect("frame 60");  // it is bright again
  expect("tap /Canvas/PanelGeneral/MainRaceScr/BtnExit");
  expect("tap " + kInfo + "Bot/BtnRight");
  waitFor("the way out", [] { return RaceHud::gI().isShowingRewards(); });
  // Minh loads and the countdown begins after the client has left; 120 frames later the rewards
  // must still be up, so the countdown was ignored.
  others.doLoaded(loadedKinds::Loaded);
  minh.wait(Cmd::LOADED_DANCE);
  minh.global.DoRaceScr(1, 0);
  minh.wait(Cmd::RACE_SCR);
  expect("frame 120");
  EXPECT_TRUE(RaceHud::gI().isShowingRewards());
  isIn();
  expectWorldAsBefore();
}

TEST_F(Race, whoLeavesTheRoomAsItStartsIsInTheLobby) {
  meet();
  getReady();
  delayLine(150);
  minhs.doStartRace();
  minh.wait(Cmd::START_DANCE);
  // Minh has the start already while the client's copy is still on the slow line, so Back is
  // tapped in a room that is about to become a track.
  expect("tap /Canvas/PanelGeneral/RaceWaitRoomScr/Top/BackBtn");
  expect("wait 10 screen=RaceFindRoomScreen");
  expect("frame 120");
  EXPECT_TRUE(RaceFindRoomScreen::gI().IsCurrent());
}

TEST_F(Race, afterALostConnectionTheWorldIsAsBefore) {
  for (const Stage when : {Loading, CountDown, Driving}) {
    meet();
    start(when);
    server->command("drop Lan");
    expect("wait 10 popup=InfoPopup");
    expect("frame 60");  // it is bright again
    beginAgain();
    expectWorldAsBefore();
    minh.join(maps::kSquare);
  }
}

TEST_F(Race, whoIsSentAwayFromATrackIsInTheLobby) {
  meet();
  start();
  // While the race runs the request is refused, and the loop reads past other popups to that
  // answer. After the standings the same request goes through.
  minh.park.requestKickPlayer(own());
  while (minh.wait(Cmd::SERVER_POPUP).r.ReadUTF() != "The others are not back yet.") continue;
  finish(Vec3(0));
  arrive();
  waitFor("the standings", [] { return RaceResultDialog::gI().isShown(); });
  minh.park.requestKickPlayer(own());
  expect("wait 10 screen=RaceFindRoomScreen");
  expect("wait 10 popup=none");
  expectWorldAsBefore();
}

TEST_F(Race, whatCannotBeHadKeepsNobodyWaiting) {
  meet();
  const auto lose = [this](int16_t part) {
    const auto model = Body::modelOf(*GameData::gI().parts->getPart(part));
    waitFor("the model", [&] { return model->GetAsset() != nullptr; });
    model->error = true;
    return model;
  };
  const auto own = lose(3900);
  // He now has 3900, whose model is lost, so the race falls back on car 3898.
  Mirel::own()->clothes.addNewSeriPart(*GameData::gI().parts->getPart(3900));
  start();
  EXPECT_EQ(race.currentCar->ID, 3898);
  const auto isBack = [this] {
    isIn();
    expectWorldAsBefore();
    others.doLoaded(loadedKinds::Back);
  };
  arrive();
  finish({});
  isBack();

  const auto isToldAndBack = [&] {
    expect("wait 10 popup=InfoPopup");
    EXPECT_EQ(expect("text " + kInfo + "Info"), MyTT::CoLoiXayRa);
    expect("frame 60");  // it is bright again
    expect("tap " + kInfo + "Bot/BtnRight");
    isBack();
  };
  // With the fallback lost as well there is no car left for him: he is told of an error and taken
  // back to the room.
  const auto plain = lose(3898);
  start(Loading);
  isToldAndBack();
  // Car 3898 works again here, so the second failure comes from the empty list of routes alone.
  plain->error = false;
  GameData::gI().raceCars->listRacingRouteMap.clear();
  start(Loading);
  isToldAndBack();
}

// Another server does that.
TEST_F(Race, whatIsToldAgainOrTooLateChangesNothing) {
  using server::Reply;
  meet();
  Relay relay;
  Bytes started;
  relay.says[Cmd::START_DANCE] = [&](BytesView data) {
    started.assign(data.begin(), data.end());
    return Relay::Said{{Cmd::START_DANCE, data}, {Cmd::START_DANCE, data}};
  };
  start();
  // Held to compare later: a repeated start that built the race anew would leave another car in
  // its place.
  const Ref<RaceCarObj> car = race.currentCar;
  relay.tell(Cmd::START_DANCE, started);
  relay.tell(Cmd::RACE_SCR, Reply(0).b(raceKinds::CountDown).b(3).payload());
  expect("frame 60");
  ASSERT_TRUE(car && car == race.currentCar);
  EXPECT_FALSE(race.clock.beginCountDown());

  Reply finish(0);
  finish.i(own()).s(0);
  for (int i = 0; i < 10; ++i) finish.i(0);
  finish.b(0).z(true).b(1).b(1).b(RewardItemInfo::Coins).i(600);
  relay.tell(Cmd::STATE_DANCE, finish.payload());
  // Being told twice to leave must not list the 600 coins a second time.
  for (int times = 0; times < 2; ++times) {
    relay.tell(Cmd::RACE_SCR, Reply(0).b(raceKinds::Left).u().payload());
    expect("step 5");
    EXPECT_EQ(RaceHud::gI().RewardContent->children().size(), 1u) << "what he has won";
  }
  expect("tap /Canvas/PanelGeneral/MainRaceScr/RewardPhrase/Body/OKBtn");
  // After OK the same result arrives late and may not bring the rewards back, though the standings
  // that follow still open.
  relay.tell(Cmd::STATE_DANCE, finish.payload());
  EXPECT_FALSE(RaceHud::gI().isShowingRewards());
  relay.tell(Cmd::FINISH_INFO, Reply(0).b(1).i(own()).z(true).l(81'000).i(1).i(2).i(3).payload());
  waitFor("the standings", [] { return RaceResultDialog::gI().isShown(); });
}

TEST_F(Race, whoTurnsBackNeedsNoAnswer) {
  meet();
  start();
  Relay relay;
  // An empty list lets the server's reply vanish, so the client has to act on the tap by itself.
  relay.says[Cmd::RACE_SCR] = [](BytesView) { return Relay::Said{}; };
  expect("tap /Canvas/PanelGeneral/MainRaceScr/BtnExit");
  expect("tap " + kInfo + "Bot/BtnRight");
  EXPECT_TRUE(RaceHud::gI().isShowingRewards());
  isIn();
}

// Some have more places, and nobody on a few of them.
TEST_F(Race, manyMayDrive) {
  constexpr int kNobody = -1, kFillers = 16;  // more than there are names
  meet();
  Relay relay;
  relay.says[Cmd::START_DANCE] = [this](BytesView) {
    server::Reply start(0);
    // 4 + 16 = 20 places, two of them with id -1, leave 18 cars: two players and 16 fillers. The
    // fillers get ids from INT32_MIN upwards, which are far from -1 and from the players' ids.
    start.s(1).b(4 + kFillers).i(own()).i(kNobody).i(kNobody).i(minh.id);
    for (int i = 0; i < kFillers; ++i) start.i(INT32_MIN + i);
    return Relay::Said{{Cmd::START_DANCE, start.b(0).payload()}};
  };
  getReady();
  minhs.doStartRace();
  waitFor("all cars", [this] { return race.raceCars.size() == 2 + kFillers; });
  EXPECT_FALSE(race.getRaceCar(kNobody));
  for (const auto& each : race.raceCars) EXPECT_NE(each->OwnerRace->name, "");
}

TEST_F(Race, whatIsWrongOrLateIsDropped) {
  meet();
  start();
  const auto state = [](int32_t player, const Bytes& end) {
    myWriter out;
    out.writeInt(player);
    out.writeShort(0);
    for (int i = 0; i < 10; ++i) out.writeInt(0);
    out.write(end);
    return out.takeData();
  };
  const auto deliver = [](int8_t command, Bytes bytes) {
    Message message(command, std::move(bytes));
    guarded("a message", [&] { ParkMessageHandler::gI().onMessage(message); });
  };
  const int32_t own = Mirel::own()->ID;
  // After a first byte come finished, place and number of prizes: won has place 1 and no prizes,
  // nowhere has place 0, and cutOff promises 3 prizes but ends after one byte of them.
  const Bytes won{0, 1, 1, 0}, nowhere{0, 1, 0, 0}, cutOff{0, 1, 1, 3, 0};
  for (const auto& [command, bytes] :
       std::vector<std::pair<int8_t, Bytes>>{{Cmd::START_DANCE, {0, 1, 2}},
                                             {Cmd::STATE_DANCE, {0, 0, 1}},
                                             {Cmd::STATE_DANCE, state(7, won)},
                                             {Cmd::STATE_DANCE, state(own, nowhere)},
                                             {Cmd::STATE_DANCE, state(own, cutOff)},
                                             {Cmd::FINISH_INFO, {2, 0, 0}},
                                             {Cmd::LOADED_DANCE, {0}}})
    deliver(command, bytes);
  expect("frame 30");
  EXPECT_TRUE(race.clock.isRun && !race.currentCar->isFinish);
  EXPECT_FALSE(RaceHud::gI().isShowingRewards());

  // The race is left by hand, so the result and the empty standings that follow arrive for a race
  // that is gone.
  race.leave();
  room.comeBack();
  deliver(Cmd::STATE_DANCE, state(own, won));
  deliver(Cmd::FINISH_INFO, {0});
  expect("frame 30");
  expectWorldAsBefore();
  EXPECT_FALSE(RaceHud::gI().isShowingRewards() || RaceResultDialog::gI().isShown());
}

// While it still grows dark for it.
TEST_F(Race, whatIsOverBeforeItShowsIsDrivenByNobody) {
  Relay relay;
  Bytes square;
  relay.says[Cmd::ME_JOIN_PARK] = [&](BytesView data) {
    // The first join is kept to be replayed in the second round, where it calls the player to
    // another map just as the race starts.
    if (square.empty()) square.assign(data.begin(), data.end());
    return Relay::Said{{Cmd::ME_JOIN_PARK, data}};
  };
  meet();
  const Bytes over = server::Reply(0).b(raceKinds::Left).u().payload();
  for (const auto& [next, screen] : {std::pair{Relay::One(Cmd::RACE_SCR, over), "RaceWaitingRoomScr"},
                                     std::pair{Relay::One(Cmd::ME_JOIN_PARK, square), "GameScr"}}) {
    relay.says[Cmd::START_DANCE] = [&](BytesView data) {
      return Relay::Said{{Cmd::START_DANCE, data}, next};
    };
    getReady();
    minhs.doStartRace();
    minh.wait(Cmd::START_DANCE);
    // The end arrives right behind the start; 100 steps give the screen time to settle on
    // whichever came last.
    expect("step 100");
    EXPECT_EQ(driver().state("screen"), screen);
    EXPECT_FALSE(RaceScr::running());
    others.doLoaded(loadedKinds::Back);
    minh.confirm();
  }
}

}  // namespace
