// What a race shows, and what the player presses.
#include <cmath>

#include "client/match/ScorePlayer.h"
#include "client/racing/CustomButton.h"
#include "client/racing/RaceFindRoomScreen.h"
#include "client/racing/RaceHud.h"
#include "client/racing/RaceResultDialog.h"
#include "client/racing/RaceScr.h"
#include "client/racing/UIBucNhanGiai.h"
#include "client/ui/popups/MsgPopup.h"
#include "client/world/CameraPlayer.h"
#include "engine/files/Preferences.h"
#include "engine/render/Camera.h"
#include "engine/ui/Button.h"
#include "engine/ui/Picture.h"
#include "tests/plays/Play.h"
#include "tools/RaceDriver.h"

using namespace engine;

namespace {

// A test starts in one of two ways. open() shows a prepared scene by name, and the test then
// supplies the car itself. practise() walks through the lobby into a race that runs, where RaceScr
// already has a current car.
struct RaceDisplay : Play {
  // The slash at the end matters, because control names and button paths are appended directly.
  const std::string race = "/Canvas/PanelGeneral/MainRaceScr/ActionPhrase/";

  // Ends any waiting popup before the scene is shown, and lets two frames pass, so callers can
  // look up its controls straight after.
  void open(const std::string& showcase) {
    MsgPopup::gI().endNoWait();
    expect("open " + showcase);
    expect("frame 2");
  }
  // The tap has to come last. The screen must be there, no popup may cover it and the fade must be
  // over before the Practice button is pressed.
  void practise() {
    create("Lan");
    RaceFindRoomScreen::gI().enter();
    expect("wait 20 screen=RaceFindRoomScreen");
    expect("wait 20 popup=none");
    expect("step 15");  // it is bright again
    expect("tap /Canvas/PanelGeneral/RaceFindRoomScr/Bg/BGbottom/Practice");
  }
  // Takes a path relative to the race screen, such as "ActionControl/DriftBtn". The object is
  // dereferenced at once, so the screen must have been opened before.
  CustomButton& control(const std::string& name) { return scene().find(race + name)->need<CustomButton>(); }
  // Positions in the scene count y from the bottom, but the command wants it from the top. In a
  // window 1080 high, a pixel at y 200 is sent as 880. Because of this, tests can add offsets to
  // object positions, with plus meaning up.
  void finger(const char* what, int id, Vec2 pixel) {
    expect(std::string(what) + " " + std::to_string(id) + " " + std::to_string(pixel.x) + " " +
           std::to_string(float(window().height()) - pixel.y));
  }
};

// --- The controls

RaceCarObj& ownCar() {
  // Showcases have no race of their own to name the player's car, so this makes one. Each call
  // puts a new car in place of the former current one, and winnersStandOnTheirSteps calls it once
  // for each place.
  RaceCarObj& car = RaceCarObj::make(Object::make("car"), 0);
  car.isMe = car.isBeginRace = car.canBoost = true;
  RaceScr::gI().currentCar = car;
  return car;
}

// The tank fills while one drifts and turns.
TEST_F(RaceDisplay, eachFingerHoldsItsControlAndSoDoKeys) {
  open("RaceHud");
  RaceCarObj& car = ownCar();
  // Compares the tank before and after 20 frames. Only a real gain counts, so a tank that stands
  // still gives false, just like one that empties.
  const auto fills = [&] {
    const float before = car.nitroFill();
    expect("frame 20");
    return car.nitroFill() > before;
  };
  const Vec2 right(control("ControlButton/Right_Button").object().position()),
      drift(control("ActionControl/DriftBtn").object().position());
  // Turning alone must not fill the tank. Only when the second finger adds the drift does it begin
  // to.
  finger("press", 1, right);
  EXPECT_FALSE(fills());
  finger("press", 2, drift);
  EXPECT_TRUE(fills());
  // Finger 3 lands 20 pixels beside finger 1 on the same control. When finger 1 lifts, the control
  // must stay held, so it has to keep track of its fingers one by one and not just of the last
  // press or release.
  finger("press", 3, right + Vec2(20, 0));
  finger("release", 1, right);
  EXPECT_TRUE(fills()) << "another finger still holds it";
  finger("release", 3, right);
  EXPECT_FALSE(fills());

  // Finger 2 still holds the drift here, so the key has to supply only the turn.
  input().keyDown(Key::A);
  EXPECT_TRUE(fills()) << "a key and a finger";
  finger("release", 2, drift);
  EXPECT_FALSE(fills());
  // A is still down, so with Space the keys now do both parts without any finger.
  input().keyDown(Key::Space);
  EXPECT_TRUE(fills());
  // Two frames pass before the next measure begins, so that it starts after the key's release has
  // been handled.
  input().keyUp(Key::A);
  expect("frame 2");
  EXPECT_FALSE(fills());
}

TEST_F(RaceDisplay, keysAloneAreEnoughForARace) {
  practise();
  const RaceScr& race = RaceScr::gI();
  // The boost counts as perfect only at a certain time of the countdown, so the key waits for the
  // clock. That canBoost turns false afterwards shows that the chance was used.
  waitFor("the right moment", [&] { return race.clock.perfectBoost(); });
  input().key(Key::Up);
  waitFor("the perfect start", [&] { return !race.currentCar->canBoost; });

  input().keyDown(Key::Space);
  bool isLeft = false;
  // This condition also steers. Every 30 frames it lets go of one arrow and presses the other,
  // because the tank needs a turn as well as the drift on Space. The first pass releases Right,
  // which isn't down yet, and presses Left; the next one swaps them.
  waitFor("a full tank", [&] {
    if (loop().frames() % 30 == 0) {
      input().keyUp(isLeft ? Key::Left : Key::Right);
      isLeft = !isLeft;
      input().keyDown(isLeft ? Key::Left : Key::Right);
    }
    return race.currentCar->isFullNitro();
  });
  // The same key that gave the perfect start now spends the tank. It was full a moment ago, so a
  // fill below 0.9 shows that nitro is burning.
  input().key(Key::Up);
  waitFor("nitro", [&] { return race.currentCar->nitroFill() < 0.9f; });
  // The program may end in a race.
}

// From behind, in every window, and beside the buttons.
TEST_F(RaceDisplay, theOwnCarStaysInTheMiddleWhileItDrifts) {
  practise();
  waitFor("the start", [] { return RaceScr::gI().clock.isRun; });
  RaceCarObj& car = *RaceScr::gI().currentCar;
  // The driver steers along the first group of way points and drifts on purpose. It is made once
  // and goes on with the same car through all four window sizes.
  RaceDriver driver(car, scene().findByName("RaceMapCollider")->find("Waypoints")->child(0).need<WayPoint>(),
                    {.drifts = true});
  const Camera& camera = CameraPlayer::gI()->object().need<Camera>();
  // Projects corners of a box around the car, 34 wide, 56 long and 20 high: the low ones at the
  // tail, the high ones at the nose. Each must lie in the middle third of the window, between 640
  // and 1280 when it is 1920 wide, and under none of the buttons.
  const auto expectFree = [&] {
    const float third = float(window().width()) / 3;
    for (const Vec3 corner : {Vec3(-17, 0, -28), {17, 0, -28}, {-17, 20, 28}, {17, 20, 28}}) {
      const Vec2 at(camera.toScreen(car.object().toWorld(corner)));
      // A failed ASSERT leaves only this lambda, not the test. The wait below therefore asks for
      // HasFatalFailure itself.
      ASSERT_GT(at.x, third);
      ASSERT_LT(at.x, 2 * third);
      for (const char* group : {"ControlButton", "ActionControl"})
        for (const auto& button : scene().find(race + group)->children())
          ASSERT_FALSE(button->rect()->contains(at)) << button->name;
    }
  };
  for (const auto& [width, height] : {std::pair(1920, 1080), {1280, 720}, {1024, 768}, {2340, 1080}}) {
    SCOPED_TRACE(width);
    window().resize(width, height);
    expect("frame 2");
    constexpr int kLong = 90;  // frames
    int drifted = 0;
    // Drives and checks frame by frame until the drift has lasted long enough. After a fatal
    // failure the condition is true at once, so the remaining sizes don't wait in vain.
    waitFor("a long drift", [&] {
      driver.frame();
      expectFree();
      // In the car's own axes x is the sideways speed. A frame with 3 or less sets the count back
      // to 0, so it takes 91 sliding frames in a row to pass.
      const float slides = std::abs(car.object().directionToLocal(car.velocity).x);
      drifted = slides > 3 ? drifted + 1 : 0;
      return HasFatalFailure() || drifted > kLong;
    });
  }
}

TEST_F(RaceDisplay, theOwnCarIsSeenWhileItBacks) {
  practise();
  waitFor("the start", [] { return RaceScr::gI().clock.isRun; });
  const RaceCarObj& car = *RaceScr::gI().currentCar;
  const Camera& camera = CameraPlayer::gI()->object().need<Camera>();
  input().keyDown(Key::Down);
  int backs = 0;
  waitFor("a long way back", [&] {
    // Forward is positive z in the car's own axes, so less than -5 means truly rolling back and
    // not just braking. The comparison adds 1 or 0, and the frames need not follow one another,
    // unlike in the drift above.
    backs += car.object().directionToLocal(car.velocity).z < -5;
    for (const Vec3 corner : {Vec3(-17, 0, -28), {17, 0, -28}, {-17, 20, 28}, {17, 20, 28}}) {
      const Vec3 at = camera.toScreen(car.object().toWorld(corner));
      // A point behind the camera could still get a plausible y, so z must be positive too. EXPECT
      // is used because an ASSERT can't return from a lambda that gives a bool.
      EXPECT_TRUE(at.z > 0 && at.y > 0 && at.y < float(window().height())) << at.y;
    }
    return HasFailure() || backs > 120;
  });
}

TEST_F(RaceDisplay, aPerfectStartHasOneChance) {
  // The first round taps too early and the second one in time. Both times the button disappears,
  // but only the tap in time uses up canBoost.
  for (const bool isInTime : {false, true}) {
    open("RaceHud.start");
    const RaceCarObj& car = ownCar();
    // Set after the showcase has opened, so that the remaining wait is 0.3 when the button is
    // tapped.
    if (isInTime) RaceScr::gI().clock.timeWait = 0.3f;
    const std::string button = race + "ActionControl/BoostBtn/StartRaceBoostBtn";
    expect("tap " + button);
    expect("frame 2");
    EXPECT_EQ(car.canBoost, !isInTime);
    EXPECT_FALSE(scene().find(button)->active()) << isInTime;
  }
}

// --- The layout

struct Placed {
  // Equality is exact for every component, so values read from the scene are rounded in placeOf
  // first.
  Vec3 at{0}, scale{0};
  bool operator==(const Placed&) const = default;
};
std::ostream& operator<<(std::ostream& out, const Placed& it) {
  return out << it.at.x << ' ' << it.at.y << " x" << it.scale.x;
}
Placed placeOf(const CustomButton& button) {
  // Rounds to hundredths, so 12.3456 becomes 12.35, and sets z to 0. Small errors from dragging or
  // from saving and loading then don't matter.
  const auto rounded = [](Vec3 value) { return Vec3(glm::round(Vec2(value) * 100.f) / 100.f, 0); };
  return {rounded(button.object().localPosition()), rounded(button.object().localScale())};
}

TEST_F(RaceDisplay, controlsStandWhereThePlayerHasPutThem) {
  const std::string left = "ControlButton/Left_Button", drift = "ActionControl/DriftBtn",
                    brake = "ActionControl/BrakeBtn";
  open("RaceHud");
  // Read before anything is moved: every later expectation is derived from these places.
  const Placed built = placeOf(control(left)), builtDrift = placeOf(control(drift)),
               builtBrake = placeOf(control(brake));
  // This button switches the arranging on, and a second tap switches it off. Only in between do
  // fingers move the controls.
  expect("tap " + race + "ConfigButton");

  Vec2 at(control(left).object().position());
  finger("press", 1, at);
  finger("move", 1, at + Vec2(60, 200));
  finger("release", 1, at + Vec2(60, 200));
  const Placed moved{built.at + Vec3(60, 200, 0), built.scale};
  EXPECT_EQ(placeOf(control(left)), moved);

  // Two fingers 80 apart spread to 120 while the first stays where it is. 120 / 80 gives the scale
  // 1.5, and the control itself must not move.
  at = Vec2(control(drift).object().position());
  finger("press", 1, at - Vec2(40, 0));
  finger("press", 2, at + Vec2(40, 0));
  finger("move", 2, at + Vec2(80, 0));
  finger("release", 1, at - Vec2(40, 0));
  finger("release", 2, at + Vec2(80, 0));
  const Placed larger{builtDrift.at, builtDrift.scale * 1.5f};
  EXPECT_EQ(placeOf(control(drift)), larger);

  // Both fingers start on one point, so their first distance is 0 and dividing by it would give no
  // usable scale. Only the scale is compared, as the place isn't what this step is about.
  at = Vec2(control(brake).object().position());
  for (const int id : {1, 2}) finger("press", id, at);
  finger("move", 2, at + Vec2(80, 0));
  for (const int id : {1, 2}) finger("release", id, at);
  EXPECT_EQ(placeOf(control(brake)).scale, builtBrake.scale) << "from one point there is no measure";

  expect("tap " + race + "ConfigButton");
  // A saved number that is no number must not reach the layout. After the restart the brake stands
  // where it was built, while the other two keep what the player gave them.
  preferences().setFloat("Pos_ButtonBrake_X", NAN);
  nextRun();
  begin();
  open("RaceHud");
  EXPECT_EQ(placeOf(control(left)), moved);
  EXPECT_EQ(placeOf(control(drift)), larger);
  EXPECT_EQ(placeOf(control(brake)), builtBrake);
  // The same for an endless scale, this time by loading the one control again instead of
  // restarting.
  preferences().setFloat("Scale_ButtonBrake_X", INFINITY);
  control(brake).LoadButtonData();
  EXPECT_EQ(placeOf(control(brake)), builtBrake);

  expect("tap " + race + "ConfigButton");
  expect("tap " + race + "ResetButton");
  EXPECT_EQ(placeOf(control(left)), built);
  // The HUD is hidden while the arranging is still on. Loading again must give the built place, so
  // the reset must also have replaced what was saved.
  RaceHud::gI().hide();
  control(left).LoadButtonData();
  EXPECT_EQ(placeOf(control(left)), built) << "the race ended meanwhile";
}

// --- The places

TEST_F(RaceDisplay, racersGlideToTheirPlaces) {
  open("RaceHud");
  // Joins the first letters of the entries in the order of the list. Their names begin with the
  // number of the car, so "012345" is the order at the start.
  const auto order = [this] {
    std::string names;
    for (auto& each : scene().find(race + "Rank/Content/ListPlayer")->children()) names += each->name[0];
    return names;
  };
  const auto& cars = scene().find("/Paddock")->children();
  EXPECT_EQ(order(), "012345");
  int32_t rank = 0;
  // The list names the cars from first to last, and rank counts up from 0: car 3 gets 0, car 2
  // gets 1, car 0 gets 2. The entries must then read "320154".
  for (const size_t i : {3, 2, 0, 1, 5, 4}) cars[i]->need<RaceCarObj>().rank = rank++;
  expect("frame 4");
  EXPECT_EQ(order(), "320154");
  EXPECT_EQ(expect("text " + race + "Rank/Txt_Rank"), "<size=80>2<size=60>/6");

  const auto height = [this](size_t place) {
    return scene().find(race + "Rank/Content/ListPlayer")->child(place).position().y;
  };
  // After four frames the entries are already sorted, but they still move. Car 3 began fourth and
  // is now first in the list, yet it stands lower than car 0, which began at the top.
  EXPECT_LT(height(0), height(2)) << "the new first one is still on its way";
  cars[0]->destroy();
  expect("frame 60");
  EXPECT_EQ(order(), "32154") << "who has left";
  // Entries stand 62 apart, each below the one before. The tolerance of 4 allows for a glide that
  // hasn't quite ended.
  for (size_t place = 1; place < 5; ++place) EXPECT_NEAR(height(place - 1) - height(place), 62, 4) << place;
}

// --- The end

TEST_F(RaceDisplay, winnersStandOnTheirSteps) {
  create("Lan");
  Object& podium = Object::make("buc_item");
  Object &steps = Object::make("PosTop", &podium), &plinth = Object::make("PosCar", &podium);
  // Only three steps exist. For place 4 the player must be hidden and must not be put on any of
  // them.
  for (const char* name : {"Top_1", "Top_2", "Top_3"}) Object::make(name, &steps);
  auto& winners = podium.add<UIBucNhanGiai>();
  Mirel& own = *Mirel::own();
  for (const int place : {1, 2, 3, 4}) {
    RaceCarObj& car = ownCar();
    car.OwnerRace = own;
    winners.setTop(car, place);
    expect("frame 3");
    const bool isShown = place <= 3;
    EXPECT_EQ(own.isShowModel, isShown) << place;
    EXPECT_EQ(own.gameObj->parent() == steps.find("Top_" + std::to_string(place)), isShown) << place;
    // Only the winner's car is on show, though every one of the four is handed over.
    EXPECT_EQ(car.object().active(), place == 1);
  }
  EXPECT_EQ(plinth.children().size(), 1u);
}

TEST_F(RaceDisplay, standingsNameEverybody) {
  create("Lan");
  constexpr int kRacers = 8;
  std::vector<ScorePlayer> racers(kRacers);
  for (int i = 0; i < kRacers; ++i) racers[size_t(i)].id = i + 1;
  // 83,400 milliseconds are 83.4 seconds, shown as 00:01:23 with the rest cut off.
  racers[0].timeRace = 83'400;
  // Row 6 has a negative time and row 5 keeps the default one. Both must show a dash instead of a
  // time.
  racers[6].timeRace = -1;
  // The third racer gets the player's own ID, so row 2 is the only one that may be highlighted
  // below.
  racers[2].id = Mirel::own()->ID;
  RaceResultDialog& dialog = RaceResultDialog::gI();
  // Filling the dialog doesn't open it. It stays hidden until show() is called.
  dialog.fill(racers);
  EXPECT_FALSE(dialog.isShown());
  dialog.show();
  expect("frame 2");

  const std::string rows = "/Canvas/PanelGeneral/ResultDialog/Bg/ScrollViewRecord/Content/Race_";
  EXPECT_EQ(expect("text " + rows + "0/Time"), "00:01:23");
  EXPECT_EQ(expect("text " + rows + "5/Time"), "—");
  EXPECT_EQ(expect("text " + rows + "6/Time"), "—");
  const auto badge = [&](int i) {
    return scene().find(rows + std::to_string(i) + "/Rank")->need<Picture>().texture();
  };
  // The fifth place still has a badge that differs from the sixth, while the sixth and the eighth
  // share one.
  EXPECT_NE(badge(4), badge(5));
  EXPECT_EQ(badge(5), badge(7));
  for (int i = 0; i < kRacers; ++i)
    EXPECT_EQ(scene().find(rows + std::to_string(i))->need<Picture>().style() == "cell.selected", i == 2)
        << i;

  // With the two frames above, the dialog is still open after 562 frames and closed after 622, so
  // it closes somewhere between.
  expect("frame 560");
  EXPECT_TRUE(dialog.isShown());
  expect("frame 60");
  EXPECT_FALSE(dialog.isShown()) << "it closes by itself";
}

}  // namespace
