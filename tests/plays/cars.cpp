/*
 * Plays driving on one street through the client's own screens, with two bots as the other
 * drivers, guests and witnesses. A test comes in, puts cars and people at places relative to the
 * middle of the map, boards by a button, a tap or a direct request, and then checks seats, places,
 * the camera and what the others are told. What a bot does reaches the client through the server,
 * so tests wait for its effect before they check it. The yaw measured on arrival tells later
 * whether the view has come back.
 */
#include "client/cars/CarObj.h"
#include "client/data/GameData.h"
#include "client/data/tables/PartTable.h"
#include "client/media/SeftfieScr.h"
#include "client/net/Cmd_Message.h"
#include "client/net/GlobalMessageHandler.h"
#include "client/net/GlobalService.h"
#include "client/pets/Pet.h"
#include "client/pets/PetManager.h"
#include "client/social/ProfileScr.h"
#include "client/ui/display/JoyStick.h"
#include "client/ui/popups/InfoPopup.h"
#include "client/world/CameraPlayer.h"
#include "client/world/Figure.h"
#include "client/world/GameScr.h"
#include "client/world/Load.h"
#include "client/world/MapPath.h"
#include "client/world/Taps.h"
#include "engine/core/log.h"
#include "engine/physics/Collider.h"
#include "engine/physics/Physics.h"
#include "engine/render/MeshRenderer.h"
#include "engine/render/Window.h"
#include "engine/ui/Input.h"
#include "tests/client/bytes.h"
#include "tests/plays/Play.h"
#include "tools/Bot.h"

using namespace engine;

namespace {

constexpr int kStreet = 11;
const Vec3 kMiddle{285, 0, -300};  // of its map

// Both bots are connected from the start but stand in no place until a test lets them join, so
// each test decides who is on the street and whether they are there before the player.
struct OnTheRoad : Play {
  OnTheRoad() {
    create("Lan");
    nam.enter(server->gamePort());
    hoa.enter(server->gamePort());
  }
  // Has to run before waitForUsualView, because the yaw to return to is measured here, while the
  // player is still on foot.
  void comeIn() {
    goTo(kStreet);
    waitFor("the own car", [] { return bool(own().car); });
    usualYaw = yaw();
  }
  static Mirel& own() { return *Canvas::gI().mirel; }
  static Mirel* here(const Bot& bot) { return Load::gI().getMirel(bot.id); }
  // Null both while the bot is not in the client's place and while it has no car there, so callers
  // that dereference it wait for the car first.
  static CarObj* carOf(const Bot& bot) { return here(bot) ? here(bot)->car.get() : nullptr; }

  // Moves the figure locally and reports the new place, so that the server judges the next request
  // from the same spot.
  static void standAt(Vec3 place) {
    own().setPosition(kMiddle + place);
    ParkService::gI().doMove(own().GetPosition(), 0);
  }
  void press(const char* button) {
    expect(std::string("tap /Canvas/PanelGeneral/MainScr/Bot/MenuBotCar/MenuInCar/") + button);
  }
  void takeTheWheel(Vec3 from = {-40, 0, -10}) {  // on the pavement
    standAt(from);
    expect("step 5");
    press("BtnInCar");
    waitFor("the driver's seat", [] { return own().isDriving(); });
  }
  // Seats the bot at the wheel of its own car: the owner is the bot itself and seat 0 is the
  // driver's. It returns when the bot has heard of it, which may be before the client has, so
  // tests still wait for isDriving on their side.
  void drive(Bot& bot, Vec3 place) {
    bot.join(kStreet, kMiddle + Vec3(60, 0, -20));
    bot.global.SetActionInCar(false, bot.id, 0, kMiddle + place, 90);
    waitForSeat(bot);
  }
  // Takes messages off the bot's queue until one tells of this bot's own seat, and drops the rest.
  // Each call uses up one such news, so two calls in a row read two changes, in their order.
  static bool waitForSeat(Bot& bot) {  // whether it is in or out now
    constexpr int8_t kInOrOut = 0;
    for (;;) {
      Message news = bot.wait(Cmd_Message::MIREL_CAR);
      if (news.r.ReadSByte() == kInOrOut && news.r.ReadInt() == bot.id) return news.r.ReadSByte() != 0;
    }
  }
  // Only asks; the answer may be a seat or a refusal, so the caller waits for whichever it
  // expects.
  static void rideAlong(Bot& bot, int32_t driver, int seat) {
    bot.global.SetActionInCar(false, driver, seat, kMiddle, 90);
  }
  // The car must already be there, as its path in the scene is used to aim the tap. The steps
  // before give the camera time to come to rest after standAt.
  void tap(const Bot& driver) {
    expect("step 120");  // the camera follows
    expect("tap3d " + carOf(driver)->object().path() + "/car_" + std::to_string(driver.id));
  }
  // Checks every trace of a ride at once: the flag, the owner's ID, the parent object, the visible
  // model and the height. Somebody left hanging on a car or hidden in it fails one of them.
  static bool isOnFoot(const Mirel& who) {
    return !who.isIncar && who.IDCar == -1 && !who.parentObj && who.isShowModel && who.GetPosition().y < 1;
  }
  static float yaw() { return CameraPlayer::gI()->object().euler().y; }
  // Nobody can turn the view there.
  void waitForUsualView(const char* how) {
    // The remainder takes the shorter way round the circle. With 359.6 now and 0.2 before, the
    // difference of 359.4 becomes -0.6 and counts as the same view; a plain difference would never
    // pass.
    waitFor(how, [this] { return std::abs(std::remainder(yaw() - usualYaw, 360.f)) < 1; });
    EXPECT_FALSE(Main::gI().joyStick->object().active()) << how;
  }
  float usualYaw = 0;
  Bot nam{"Nam"}, hoa{"Hoa"};
};

TEST_F(OnTheRoad, oneDrivesARoundAndGetsOutAtTheKerb) {
  comeIn();
  nam.join(kStreet, kMiddle + Vec3(60, 0, -20));
  takeTheWheel();
  input().keyDown(Key::Up);
  waitFor("a drive by keys", [] { return own().car->isMoving(); });
  input().keyUp(Key::Up);
  waitFor("the end of the road", [] { return !own().car->isMoving(); });
  // Throws away what Nam heard of the drive by keys, so the CAR_MOVE awaited further down comes
  // from the drive by the stick.
  nam.received.clear();

  // Round the strip between the lanes, without any care for the kerbs.
  const CarObj& car = *own().car;
  // The stick is a reference into the joystick, so assigning to it steers the car; rounds is a
  // plain value beside it. Its y stays 0, so x alone adds up the degrees.
  Vec2 &stick = Main::gI().joyStick->delta, rounds{0};
  for (int step = 0; step < 3000 && rounds.x + rounds.y < 720; ++step) {
    // Positions are taken from the centre of the strip, which lies 7 and 78 off the middle of the
    // map. The limits checked below count from there as well.
    const Vec3 at = car.object().position() - kMiddle - Vec3(7, 0, 78);
    // Dividing by the half axes 260 and 50 turns the oval into a circle, so one angle tells the
    // place on it. From (0, 50) the angle is 0, the goal lies at 0.5 and is about (125, 44), so
    // the car is sent along the oval and slightly inwards.
    const float way = std::atan2(at.x / 260, at.z / 50) + 0.5f;  // a little ahead on an oval
    const Vec3 ahead = Vec3(std::sin(way) * 260, 0, std::cos(way) * 50) - at;
    const Vec3 wanted = car.object().directionToLocal(ahead);
    // The sideways part steers and is full from 40 units on, while the forward part is always 1. A
    // goal 20 to the side gives (0.5, 1), which is about (0.45, 0.89) once normalized.
    stick = glm::normalize(Vec2(std::clamp(wanted.x / 40, -1.f, 1.f), 1));
    expect("step 1");
    const Vec3 now = car.object().position() - kMiddle - Vec3(7, 0, 78);
    // Without the remainder, crossing the back of the oval would count as almost a whole round
    // backwards. From 3.1 to -3.1 is -6.2, which becomes 0.08, or about 5 degrees forwards.
    rounds.x += glm::degrees(std::remainder(
        std::atan2(now.x / 260, now.z / 50) - std::atan2(at.x / 260, at.z / 50), 2 * glm::pi<float>()));
    // The oval runs midway between both limits: at its ends 260 lies between 229 and 293, and at
    // its sides 50 lies between 16 and 80. Every step is checked, not just the end.
    EXPECT_FALSE(std::abs(now.x) < 229 && std::abs(now.z) < 16) << "over the strip";
    EXPECT_FALSE(std::abs(now.x) > 293 || std::abs(now.z) > 80) << "over the kerb";
  }
  EXPECT_GE(rounds.x, 720);
  stick = Vec2(0);
  Message told = nam.wait(Cmd_Message::CAR_MOVE);
  EXPECT_EQ(told.r.ReadInt(), own().ID);

  press("BtnInCar");
  waitFor("the way out", [] { return isOnFoot(own()); });
  waitForUsualView("the view of before");
  const Vec3 parked = car.object().position();
  expect("step 100");
  EXPECT_EQ(car.object().position(), parked) << "an empty car stands";
}

TEST_F(OnTheRoad, theViewComesBackHoweverADriveEnds) {
  constexpr int16_t kOther = 3899;
  comeIn();
  const auto open = [this] {
    ParkService::gI().requestProfileMirel(own().ID);
    expect("wait 10 screen=ProfileScr");
  };
  const auto close = [this] {
    expect("key escape");
    expect("wait 5 screen=GameScr");
  };
  const auto getOut = [] {
    GlobalService::gI().SetActionInCar(true, own().ID, 0, own().car->object().position(), 0);
  };
  // Each entry ends a drive in another order. The second gets out while the profile is still open
  // and closes it afterwards; the third closes it and gets out right after. Changing the car comes
  // last, because it replaces the car that the others use.
  const std::pair<const char*, std::function<void()>> ends[]{
      {"out of the car", [&] { press("BtnInCar"); }},
      {"out of it below a window",
       [&] { open(), getOut(), waitFor("the road", [] { return isOnFoot(own()); }), close(); }},
      {"out of it once the window is closed", [&] { open(), expect("step 50"), close(), getOut(); }},
      {"another car", [] { own().clothes.addNewSeriPart(*GameData::gI().parts->getPart(kOther)); }}};
  for (const auto& [how, end] : ends) {
    takeTheWheel();
    input().keyDown(Key::Up);
    // The view has to have turned well away first, or the check for its return would pass without
    // anything having moved.
    waitFor("the view along the road",
            [this] { return std::abs(std::remainder(yaw() - usualYaw, 360.f)) > 45; });
    input().keyUp(Key::Up);
    end();
    waitFor(how, [] { return isOnFoot(own()); });
    waitForUsualView(how);
  }
}

TEST_F(OnTheRoad, aWindowKeepsItsViewWhileOneBoardsBelowIt) {
  comeIn();
  standAt({-40, 0, -10});
  ParkService::gI().requestProfileMirel(own().ID);
  expect("wait 10 screen=ProfileScr");
  // Lets the camera settle before the profile, so that a later difference comes from boarding and
  // not from the way the window opened.
  expect("step 200");
  const Vec3 before = CameraPlayer::gI()->object().position();
  GlobalService::gI().SetActionInCar(false, own().ID, 0, kMiddle + Vec3(-40, 0, 20), 90);
  waitFor("the driver's seat", [] { return own().isDriving(); });
  expect("step 50");
  EXPECT_LT(glm::distance(CameraPlayer::gI()->object().position(), before), 1);
}

TEST_F(OnTheRoad, noShopIsBeforeWhoeverDrivesAwayFromIt) {
  constexpr float kFronts = -122;
  comeIn();
  takeTheWheel();
  expect("step 2");
  input().keyDown(Key::Up);
  for (const int x : {-160, -70, 110}) {
    // The key is held all the time, so the car drives off during the steps and is put back each
    // round, while the camera goes on turning.
    for (int round = 0; round < 8; ++round) {  // until the view has swung behind the car
      own().car->SetPosition(kMiddle + Vec3(x, 0, 14), -20);
      expect("step 100");
    }
    // The ray runs from the eye to a point 10 above the driver. The eye must lie beyond the line
    // of the house fronts, otherwise no house could come between and the checks below would prove
    // nothing.
    const Vec3 eye = CameraPlayer::gI()->object().position(), way = own().GetPosition() + kUp * 10.f - eye;
    ASSERT_LT(eye.z, kMiddle.z + kFronts) << "one looks through a house";
    for (const MeshRenderer* each : Load::gI().mapObject->getBelow<MeshRenderer>(false))
      if (each->enabled()) {
        // A visible mesh may only be met in the last fifth of the way, where the car and its
        // driver are. If the way is 100 long, anything hit within 80 fails.
        EXPECT_GT(distanceTo(*each, {eye, glm::normalize(way)}), 0.8f * glm::length(way))
            << each->object().path() << " at " << x;
      }
    // Probes the window on a grid of 40 pixels: wherever a tap would land on a shop, the player
    // would walk into a house that cannot be seen.
    for (int row = 0; row < window().height(); row += 40)
      for (int column = 0; column < window().width(); column += 40) {
        const auto tapped = Taps::touchedBy({column, row});
        EXPECT_FALSE(tapped && tapped->object.name == "shop") << "a door without its house, from " << x;
      }
  }
}

TEST_F(OnTheRoad, othersHearWhereTheKerbHasStoppedIt) {
  comeIn();
  nam.join(kStreet, kMiddle + Vec3(60, 0, -20));
  takeTheWheel({0, 0, 0});
  expect("step 2");
  input().keyDown(Key::Up);
  expect("step 50");
  input().keyUp(Key::Up);
  waitFor("the kerb", [] { return !own().car->isMoving(); });
  expect("step 10");
  // The message carries whole numbers, so the place is cut to one before it is compared.
  const int there = int(own().car->object().position().z);
  // Reads one move and compares its third short, the z. The places on the way are told too, so the
  // caller goes on until the one where the car stands comes up.
  const auto hearsOfIt = [&] {
    Message told = nam.wait(Cmd_Message::CAR_MOVE);
    told.r.ReadInt(), told.r.ReadShort(), told.r.ReadShort();
    return told.r.ReadShort() == there;
  };
  while (!hearsOfIt()) continue;
}

// Between two places that are told, the straight way may lead over a kerb.
TEST_F(OnTheRoad, othersAreSeenWhereTheyDrive) {
  constexpr Vec3 kStrip{7, 0, 78};
  comeIn();
  drive(nam, kStrip + Vec3(0, 0, 50));
  waitFor("his car", [this] { return here(nam) && here(nam)->isDriving(); });
  // He starts 50 to one side of the strip's centre and ends 50 to the other, with -10 on the strip
  // itself. A car that stopped at the kerb would never come within 1 of the later places.
  for (const float beside : {20.f, -10.f, -50.f}) {
    const Vec3 place = kMiddle + kStrip + Vec3(0, 0, beside);
    nam.park.CarMove(place, 90);
    waitFor("him there", [&] {
      const Vec3 away = carOf(nam)->object().position() - place;
      return glm::length(Vec2(away.x, away.z)) < 1;
    });
  }
  // What a gap of the line has held back comes at once, and would else keep him seconds behind.
  const auto tell = [&](int from, int to) {
    for (int i = from; i < to; ++i) nam.park.CarMove(kMiddle + kStrip + Vec3(4 * i, 0, -50), 90);
  };
  // The distance along x from the i-th told place, so away(0) above 1 means that he has set off
  // and away(19) is what is left to the last one.
  const auto away = [&](int i) {
    return std::abs(carOf(nam)->object().position().x - (kMiddle + kStrip).x - float(4 * i));
  };
  tell(1, 20);
  waitFor("the first of them", [&] { return away(0) > 1; });
  expect("step 60");
  // After 60 more steps he has to be near the last place, which he would not be if each told place
  // were driven to at its own pace.
  EXPECT_LT(away(19), 5);
}

TEST_F(OnTheRoad, oneRidesAlongUntilTheDriverIsGone) {
  comeIn();
  drive(nam, {-80, 0, 30});
  waitFor("his car", [this] { return here(nam) && here(nam)->isDriving(); });
  standAt({-80, 0, -20});
  tap(nam);
  waitFor("a seat", [] { return own().isIncar; });
  EXPECT_EQ(own().IDCar, nam.id);
  for (const char* each : {"key h", "frame 2", "type i", "submit"}) expect(each);
  // What a guest says while aboard still reaches the driver under the guest's own ID.
  EXPECT_EQ(nam.wait(Cmd_Message::CHAT_PARK).r.ReadInt(), own().ID);

  const auto waitForRefusal = [this](const char* text) {  // newcomers are told other things, too
    while (hoa.wait(Cmd_Message::SERVER_POPUP).r.ReadUTF() != text) {
    }
  };
  rideAlong(hoa, nam.id, 1);  // she isn't there
  waitForRefusal("There is no car.");
  hoa.join(kStreet, kMiddle);
  // The driver and one guest already fill this car, so the same request that failed before for
  // want of a car now fails for want of a seat.
  rideAlong(hoa, nam.id, 1);
  waitForRefusal("This car is full.");

  const Vec3 before = own().GetPosition();
  // Leads the car from -80 over -60 and -40 to -20, which is 60 in all. The wait below asks for
  // 55, so the guest must have come along nearly to the end.
  for (int i = 1; i <= 3; ++i) nam.park.CarMove(kMiddle + Vec3(-80 + 20 * i, 0, 30), 90);
  waitFor("the drive", [&] { return own().GetPosition().x > before.x + 55; });
  // A cut connection and not a request to get out: the guest has to be put on the road by the
  // driver's leaving alone.
  nam.session.close();
  waitFor("the road", [] { return isOnFoot(own()); });
  waitFor("his leaving", [this] { return !here(nam); });
  EXPECT_EQ(scene().find("/Cars")->children().size(), 2u) << "his went with him";
  waitForUsualView("the view of before");
  // Walking again shows that the player has control back and is not merely placed on the road.
  own().PrepairMove(own().GetPosition() + Vec3(0, 0, -30));
  waitFor("a walk", [] { return own().isWaitMove; });
}

TEST_F(OnTheRoad, aGuestGetsOutOfTheOwnSeat) {
  constexpr int16_t kWithFourSeats = 3906;
  // The server has to give him the part before he asks to wear it in the next line.
  server->command("to Nam give part " + std::to_string(kWithFourSeats));
  nam.park.requestUpdateCurPartItemMirel(std::array<int16_t, 5>{341, 342, 343, 344, kWithFourSeats});
  comeIn();
  drive(nam, {-80, 0, 30});
  hoa.join(kStreet, kMiddle + Vec3(-80, 0, 20));
  rideAlong(hoa, nam.id, 1);
  waitFor("both", [this] { return here(nam) && here(nam)->isDriving() && here(hoa) && here(hoa)->isIncar; });
  standAt({-80, 0, -20});
  tap(nam);
  // Seat 0 is the driver's and Hoa holds seat 1, so the tap leads to seat 2.
  waitFor("the third seat", [] { return own().isIncar && own().IDSeat == 2; });
  expect("step 5");
  press("BtnInCarOther");
  waitFor("the way out", [] { return isOnFoot(own()); });
  // The request must name the seat the player really sits on. With any other number the log would
  // show another seat's end.
  EXPECT_NE(server->command("log 20").find("in=0 owner=" + std::to_string(nam.id) + " seat=2"),
            std::string::npos);
}

// Nothing that flies ties two together.
TEST_F(OnTheRoad, whoThrowsASnowballAtADriverStaysWhenHeGoes) {
  constexpr int16_t kSnowball = 181;
  comeIn();
  drive(nam, {-80, 0, 30});
  waitFor("his car", [this] { return here(nam) && here(nam)->isDriving(); });
  standAt({-80, 0, -20});
  expect("step 150");
  own().RequestActionWith(*here(nam), kSnowball);
  waitFor("the throw", [] { return own().action == kSnowball; });
  EXPECT_TRUE(isOnFoot(own()));
  // He goes to another place while the throw has just tied the two figures together in an action.
  // The player's object must outlive his and still be able to walk.
  nam.park.doJoin(13, -1, {});
  waitFor("his leaving", [this] { return !here(nam); });
  ASSERT_TRUE(own().gameObj);
  const Vec3 goal = own().GetPosition() + Vec3(20, 0, 0);
  own().PrepairMove(goal);
  waitFor("a walk", [&] { return glm::distance(own().GetPosition(), goal) < 3; });
}

TEST_F(OnTheRoad, theDriverOpensTheMapOfAllPlacesWithSomebodyAboard) {
  comeIn();
  nam.join(kStreet, kMiddle + Vec3(60, 0, -20));
  takeTheWheel();
  rideAlong(nam, own().ID, 1);
  // Takes the news of his getting in off the queue. Without this the same call after the map is
  // opened would read it and report him as still seated.
  EXPECT_TRUE(waitForSeat(nam));
  waitFor("Nam", [this] { return here(nam)->isIncar; });

  GameScr::gI().exit();
  expect("wait 5 screen=MiniMapScr");
  expect("wait 5 popup=none");
  EXPECT_FALSE(waitForSeat(nam)) << "he stands on the road";
  expect("step 5");
  EXPECT_FALSE(own().isIncar);
  // Either is right: the car may be gone or merely hidden, as long as it is not shown.
  EXPECT_FALSE(own().car && own().car->isActive()) << "it stands where it was not driven";
  EXPECT_FALSE(Main::gI().joyStick->object().active());

  ParkService::gI().doJoin(kStreet, -1, Vec3(0));
  expect("wait 10 room=11");
  expect("wait 10 popup=none");
  expect("step 500");  // the bus
  EXPECT_TRUE(isOnFoot(own()));
  waitForUsualView("the view of before");
  EXPECT_TRUE(isOnFoot(*here(nam)));
}

TEST_F(OnTheRoad, otherGraphicsPutNobodyOnTheRoad) {
  comeIn();
  const Vec3 parked = kMiddle + Vec3(40, 0, 30);
  drive(hoa, {40, 0, 30});
  // Getting in and out again leaves her car standing empty, facing 270, which is the second case
  // that the reload has to bring back.
  hoa.global.SetActionInCar(true, hoa.id, 0, parked, 270);
  const auto isParked = [&] {
    return isOnFoot(*here(hoa)) && carOf(hoa) && carOf(hoa)->isActive() &&
           glm::distance(carOf(hoa)->object().position(), parked) < 5;
  };
  drive(nam, {-80, 0, 30});
  waitFor("his car", [this] { return here(nam) && here(nam)->isDriving(); });
  standAt({-80, 0, -20});
  tap(nam);
  const auto areAboard = [this] { return own().isIncar && own().IDCar == nam.id && here(nam)->isDriving(); };
  waitFor("a seat", areAboard);
  waitFor("her parked car", isParked);
  // Rebuilds the models of everybody, so seats and parked cars have to be restored from what is
  // known of them and not from the old objects.
  Load::gI().reLoadAllPartModel();
  waitFor("the same seats", areAboard);
  waitFor("the same place", isParked);
  // The state is checked once more after a while, since a late step of the rebuilding could still
  // put somebody out.
  expect("step 200");
  EXPECT_TRUE(areAboard());
  // The ride has to work and not only look right: the guest is carried from -80 past -50 by the
  // driver's next move.
  nam.park.CarMove(kMiddle + Vec3(-40, 0, 30), 90);
  waitFor("the drive", [] { return own().GetPosition().x > kMiddle.x - 50; });
}

TEST_F(OnTheRoad, whoComesLaterSeesThemSitAndFindsNoSeat) {
  hoa.join(kStreet, kMiddle);
  drive(nam, {-80, 0, 30});
  rideAlong(hoa, nam.id, 1);
  waitForSeat(hoa);
  // Coming in only now means that the client never saw them board and has to seat both from what
  // it is told on entering.
  comeIn();
  waitFor("both", [this] { return here(nam) && here(nam)->isIncar && here(hoa) && here(hoa)->isIncar; });
  EXPECT_LT(glm::distance(here(nam)->GetPosition(), here(hoa)->GetPosition()), 15);
  EXPECT_NEAR(carOf(nam)->object().position().x, kMiddle.x - 80, 1);
  standAt({-80, 0, -20});
  tap(nam);
  // Both seats are taken, so the tap ends in a popup with the reason instead of a seat.
  waitFor("the reason", [] { return InfoPopup::gI().isCurrent(); });
  EXPECT_FALSE(own().isIncar);
  InfoPopup::gI().end();

  // The driver alone gets out, and his guest must be put on the road with him.
  nam.global.SetActionInCar(true, nam.id, 0, kMiddle + Vec3(-80, 0, 30), 90);
  waitFor("both on foot", [this] { return isOnFoot(*here(nam)) && isOnFoot(*here(hoa)); });
}

TEST_F(OnTheRoad, twoWhoTapACarTogetherGetASeatEach) {
  constexpr int16_t kWithFourSeats = 3899;
  comeIn();
  server->command("to Nam give part " + std::to_string(kWithFourSeats));
  std::vector<int16_t> parts = nam.clothes;
  parts.push_back(kWithFourSeats);
  nam.park.requestUpdateCurPartItemMirel(parts);
  drive(nam, {-80, 0, 30});
  waitFor("his car", [this] { return here(nam) && here(nam)->isDriving(); });
  standAt({-80, 0, -20});
  hoa.join(kStreet, kMiddle + Vec3(-60, 0, -20));
  // Both ask for seat 1 at nearly the same time. Whoever is second must get seat 2, so the sum is
  // 3 in either order, while sharing one seat would give 2.
  rideAlong(hoa, nam.id, 1);
  GlobalService::gI().SetActionInCar(false, nam.id, 1, own().GetPosition(), 0);
  waitFor("both", [this] { return own().isIncar && here(hoa) && here(hoa)->isIncar; });
  EXPECT_EQ(own().IDSeat + here(hoa)->IDSeat, 1 + 2);
}

TEST_F(OnTheRoad, carsOfOnePlaceStandBesideEachOther) {
  constexpr float kWide = 28;
  const Vec3 place{-80, 0, 30};
  comeIn();
  // Both ask for exactly the same place, so one of them has to be moved aside by at least the
  // width of a car.
  for (Bot* const each : {&nam, &hoa}) drive(*each, place);
  waitFor("both", [this] { return here(nam) && here(nam)->isIncar && here(hoa) && here(hoa)->isIncar; });
  const auto between = [this] {
    return glm::distance(carOf(nam)->object().position(), carOf(hoa)->object().position());
  };
  EXPECT_GT(between(), kWide);
  // The same once more for a car that is left: she drives onto his place and gets out there, and
  // the empty car must not stand in his.
  hoa.park.CarMove(carOf(nam)->object().position(), 90);
  hoa.global.SetActionInCar(true, hoa.id, 0, carOf(nam)->object().position(), 90);
  waitFor("her way out", [this] { return isOnFoot(*here(hoa)); });
  EXPECT_GT(between(), kWide);
}

TEST_F(OnTheRoad, aGuestWhoGetsOutBesideAThingLeavesTheCarToItsDriver) {
  const Vec3 place{80, 0, 30}, beside{0, 0, 22};
  comeIn();
  const BoxCollider& thing = Object::make("thing").add<BoxCollider>(Vec3(0), Vec3(3));
  MapPath::gI().setItemMap(thing, kMiddle + place + beside);
  drive(nam, place);
  hoa.join(kStreet, kMiddle + place);
  rideAlong(hoa, nam.id, 1);
  waitFor("both", [this] { return here(nam) && here(nam)->isDriving() && here(hoa) && here(hoa)->isIncar; });
  // The car turns from 90 to 270 before she leaves, and the thing lies 22 to one side of it. Her
  // way out must deal with the obstacle without touching the car he still drives.
  nam.park.CarMove(kMiddle + place, 270);
  waitFor("the turn", [this] { return std::abs(carOf(nam)->object().euler().y - 270) < 1; });
  hoa.global.SetActionInCar(true, nam.id, 1, kMiddle + place, 270);
  waitFor("her way out", [this] { return isOnFoot(*here(hoa)); });
  EXPECT_TRUE(carOf(nam)->isActive());
}

TEST_F(OnTheRoad, theDriverChangesToAnotherCar) {
  comeIn();
  drive(nam, {-80, 0, 30});
  drive(hoa, {80, 0, 30});
  // She asks for a seat in his car while she still sits at the wheel of her own, without getting
  // out in between.
  rideAlong(hoa, nam.id, 1);
  waitFor("both", [this] { return here(nam) && here(hoa) && here(hoa)->IDCar == nam.id; });
  EXPECT_TRUE(runUntil([this] { return here(hoa)->isIncar; }));
  takeTheWheel();
  // He now leaves his car for the player's. His own loses its driver by that, so the guest he had
  // must end up on the road.
  rideAlong(nam, own().ID, 1);
  waitFor("the other car", [this] { return here(nam)->isIncar && here(nam)->IDCar == own().ID; });
  waitFor("her way out", [this] { return isOnFoot(*here(hoa)); });
}

TEST_F(OnTheRoad, whoDrivesStaysAtTheWheelWhateverOthersDo) {
  constexpr int16_t kBlowKiss = 129, kSnowball = 181, kShiver = 183;
  comeIn();
  nam.join(kStreet, kMiddle + Vec3(60, 0, -20));
  takeTheWheel();
  expect("step 50");
  // Place and angles relative to the car, so they stay equal on a moving car and differ as soon as
  // an action shifts the figure on its seat.
  const auto pose = [] { return std::pair(own().gameObj->localPosition(), own().gameObj->localEuler()); };
  const auto before = pose();
  const auto act = [this](int16_t action) {
    nam.park.setInteract(1, own().ID, action, own().GetPosition(), 0, 7, 1, kMiddle + Vec3(60, 0, -20), 0);
  };
  act(kSnowball);
  waitFor("the hit", [] { return own().action == kShiver; });
  // The hit may play its action, but afterwards the figure has to return to its resting action and
  // to the very same pose.
  waitFor("her rest", [] { return own().action == own().standAction; });
  EXPECT_EQ(pose(), before);

  Pet& pet = *PetManager::gI().mainPet(own(), PetManager::Kind::Pets);
  pet.typeMove = 0;
  waitFor("its rest", [&] { return pet.gameObj && pet.action == pet.standAction; });
  const Vec3 place = pet.GetPosition();
  GlobalService::gI().useIemPet(1, 1);
  waitFor("its meal", [&] { return pet.isOnAction; });
  EXPECT_EQ(pet.GetPosition(), place) << "it would eat inside the car";
  EXPECT_EQ(pose(), before);
  act(kBlowKiss);
  // An action for two is refused while she drives. The refusal goes to Nam, who asked, and other
  // popups before it are skipped.
  while (nam.wait(Cmd_Message::SERVER_POPUP).r.ReadUTF() != "Lan is in a car.") {
  }
  expect("step 20");
  EXPECT_TRUE(own().isDriving());
}

TEST_F(OnTheRoad, whoTakesASelfieAtTheWheelStaysThere) {
  comeIn();
  takeTheWheel();
  SeftfieScr::startSeftfie();
  expect("wait 10 screen=SeftfieScr");
  expect("step 100");
  expect("key escape");
  expect("wait 5 screen=GameScr");
  expect("step 50");
  EXPECT_TRUE(own().isDriving());
}

TEST_F(OnTheRoad, whoDrivesStandsInTheOwnProfile) {
  comeIn();
  takeTheWheel();
  ParkService::gI().requestProfileMirel(own().ID);
  expect("wait 10 screen=ProfileScr");
  expect("step 30");
  // The figure in the profile has no car around it, so it must not take over the seated resting
  // action of the driver.
  EXPECT_NE(ProfileScr::gI().mirelTarget()->standAction, own().standAction) << "it would sit on air";
}

TEST_F(OnTheRoad, whoDrivesOpensAStallInTheCar) {
  comeIn();
  takeTheWheel();
  const Object& car = own().car->object();
  GlobalService::gI().sendShopTrade();
  expect("wait 10 screen=ShopTradeScr");
  expect("step 20");
  // The stall's screen has to keep the car visible and the player attached to it. When the screen
  // closes, the car must also be back under its usual parent.
  EXPECT_TRUE(car.active() && own().gameObj->isBelow(car)) << "she would sit on air";
  expect("key escape");
  expect("wait 5 screen=GameScr");
  EXPECT_TRUE(car.active() && own().isDriving());
  EXPECT_EQ(car.parent()->name, "Cars");
}

TEST_F(OnTheRoad, aPetRidesWhereThereIsAPlaceForIt) {
  constexpr int16_t kWithCushion = 3899;
  comeIn();
  own().clothes.addNewSeriPart(*GameData::gI().parts->getPart(kWithCushion));
  const auto pet = [] { return PetManager::gI().mainPet(own(), PetManager::Kind::Pets); };
  waitFor("the larger car", [] { return own().car && own().car->IDPart == kWithCushion; });
  waitFor("the pet", [&] { return pet() && pet()->gameObj; });
  standAt({-40, 0, -10});
  expect("step 5");
  press("BtnInCar");
  waitFor("both", [&] { return own().isDriving() && pet()->isIncar; });
  expect("step 100");
  // -1 means that no place for a pet is free; once the pet is out again, the same call gives 0.
  EXPECT_EQ(own().car->GetSeatPetAvailable(), -1);
  EXPECT_LT(glm::distance(pet()->GetPosition(), own().GetPosition()), 45);

  const auto places = [&] {
    return std::pair(own().gameObj->localPosition(), pet()->gameObj->localPosition());
  };
  // Both places are relative to their parent, so they can be compared after the meal even if the
  // car were moved.
  const auto before = places();
  GlobalService::gI().useIemPet(1, 1);
  waitFor("its meal", [&] { return pet()->isOnAction; });
  waitFor("the end of it", [&] { return !pet()->isOnAction; });
  expect("step 20");
  EXPECT_EQ(places(), before) << "both sit where they sat";

  GlobalService::gI().useIemPet(1, 1);
  waitFor("its next meal", [&] { return pet()->isOnAction; });
  // Gets out in the middle of a meal, when the pet is busy with an action, and it must leave the
  // car all the same.
  press("BtnInCar");
  waitFor("the way out", [] { return isOnFoot(own()); });
  EXPECT_FALSE(pet()->isIncar);
  EXPECT_LT(pet()->GetPosition().y, 1);
  EXPECT_EQ(own().car->GetSeatPetAvailable(), 0);

  press("BtnInCar");
  waitFor("both again", [&] { return own().isDriving() && pet()->isIncar; });
  // Taking the part away removes the car while the pet still rides in it. The pet's object has to
  // be detached first, or it would vanish along with the car.
  own().clothes.deletePart(own().clothes.getSeriByID(kWithCushion)->sub_Cmd, kWithCushion);
  expect("step 5");
  ASSERT_TRUE(pet()->gameObj) << "it does not go with the car";
  EXPECT_FALSE(pet()->isIncar);
}

TEST_F(OnTheRoad, aBabyRidesWhereNoPetDoes) {
  constexpr int16_t kWithCushion = 3899;
  comeIn();
  server->command("to Lan baby 22");
  InfoPopup::gI().end();
  own().clothes.addNewSeriPart(*GameData::gI().parts->getPart(kWithCushion));
  const auto pet = [] { return PetManager::gI().mainPet(own(), PetManager::Kind::Pets); };
  const auto baby = [] { return PetManager::gI().mainPet(own(), PetManager::Kind::Babies); };
  waitFor("the larger car", [] { return own().car && own().car->IDPart == kWithCushion; });
  waitFor("both small ones", [&] { return pet() && pet()->gameObj && baby() && baby()->gameObj; });
  standAt({-40, 0, -10});
  expect("step 5");
  press("BtnInCar");
  waitFor("the cushion", [&] { return own().isDriving() && own().car->GetSeatPetAvailable() == -1; });
  expect("step 100");
  // Either of them may take the cushion, but exactly one does.
  EXPECT_NE(pet()->isIncar, baby()->isIncar) << "there is one place";
  press("BtnInCar");
  waitFor("the way out", [] { return isOnFoot(own()); });
  EXPECT_FALSE(pet()->isIncar || baby()->isIncar);
  EXPECT_LT(baby()->GetPosition().y, 1);

  // With the pet sent home the cushion is left to the baby, so the next ride must take the baby
  // along.
  GlobalService::gI().changePet(0);
  waitFor("the pet's way home", [&] { return !pet() || !pet()->gameObj; });
  press("BtnInCar");
  waitFor("the baby", [&] { return own().isDriving() && baby()->isIncar; });
  expect("step 100");
  EXPECT_LT(glm::distance(baby()->GetPosition(), own().GetPosition()), 45);
  press("BtnInCar");
  waitFor("the way out", [&] { return isOnFoot(own()) && !baby()->isIncar; });
}

TEST_F(OnTheRoad, whoRidesInNoCarIsSeenOnFoot) {
  comeIn();
  nam.join(kStreet, kMiddle);
  waitFor("Nam", [this] { return here(nam); });
  // Nobody here goes by 99, and Hoa is connected but has not joined the street, so neither has a
  // car in it. The figure must stay visible and on foot instead of waiting for one.
  for (const int32_t owner : {99, hoa.id}) {
    here(nam)->SetInfoIncar({false, owner, 1, 19, kMiddle, 0}, false);
    expect("step 2");
    EXPECT_TRUE(isOnFoot(*here(nam)));
  }
}

TEST_F(OnTheRoad, whatIsShortOrUnknownChangesNothing) {
  comeIn();
  // Hands raw bytes straight to the handler, past the server, so messages can be broken off at any
  // point.
  const auto receive = [](int8_t command, std::string_view payload) {
    Message message(command, ::bytesOf(payload));
    guarded("a message", [&] { GlobalMessageHandler::gI().onMessage(message); });
  };
  const Vec3 before = own().GetPosition();
  // After the kind and the ID comes the flag for in or out, as waitForSeat reads it; this one says
  // in and ends there. The others break off elsewhere, name an ID that is not here or carry
  // another kind.
  receive(Cmd_Message::MIREL_CAR, "00 000003E9 01");
  receive(Cmd_Message::MIREL_CAR, "00 00000063 01 00000063 01 0013");
  receive(Cmd_Message::MIREL_CAR, "07 000003E9");
  receive(Cmd_Message::MIREL_CAR, "01 000003E9 0F3A 00");
  receive(Cmd_Message::CAR_MOVE, "000003E9 0001");
  receive(Cmd_Message::CAR_MOVE, "00000063 0001 0000 0001 02 0000 00");
  expect("step 10");
  EXPECT_TRUE(isOnFoot(own()));
  EXPECT_EQ(own().GetPosition(), before);
}

}  // namespace
