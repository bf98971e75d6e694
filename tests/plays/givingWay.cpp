// What stands before somebody lets him shine through, or is gone.
#include <cmath>
#include <cstring>
#include <set>

#include "client/base/mSystem.h"
#include "client/base/maps.h"
#include "client/dance/DanceService.h"
#include "client/home/FarmService.h"
#include "client/home/HouseScr.h"
#include "client/media/WebcamScr.h"
#include "client/racing/RaceService.h"
#include "client/shell/Main.h"
#include "client/world/CameraPlayer.h"
#include "client/world/Taps.h"
#include "engine/core/Clock.h"
#include "engine/physics/Physics.h"
#include "engine/render/Camera.h"
#include "engine/render/Glance.h"
#include "engine/render/MeshRenderer.h"
#include "engine/render/Window.h"
#include "engine/render/WorldText.h"
#include "engine/templates/Template.h"
#include "engine/ui/Input.h"
#include "tests/plays/HomePlay.h"
#include "tests/plays/InTheWorld.h"

using namespace engine;

namespace {

// The view, by so many degrees to the side, and down to the ground.
void turnView(int aside, int down = 0) {
  // The camera makes half a turn for a drag as long as the window is high, so at 1080 a degree
  // takes 6 pixels and at 360 it takes 2. The height is read on each call, as some tests resize
  // the window. The division is a whole one: a height that is no multiple of 180 turns the view by
  // less than asked.
  const int pixels = window().height() / 180;  // for each
  const std::string button = std::to_string(Input::kRightButton), from = " 420 300";
  const std::string to =
      " " + std::to_string(420 + pixels * aside) + " " + std::to_string(300 - pixels * down);
  // Press, move and release have to come in this order. The steps after them give the view time to
  // come round before a test measures.
  for (const std::string& line : {"press " + button + from, "move " + button + to, "release " + button + to})
    EXPECT_TRUE(driver().answer(line).starts_with("ok")) << line;
  driver().answer("step 60");
}

struct GivingWay : InTheWorld {};

// How much one sees of a thing that gives way.
float opacityOf(const Object& thing) {
  // A renderer that is switched off counts as 0, whatever its material says. Otherwise _Faded runs
  // from 0 for whole to 1 for gone, so 0.7 there is 0.3 here. Tests that walk over a whole map ask
  // for a MeshRenderer first, as this needs one.
  const auto& look = thing.need<MeshRenderer>();
  return look.enabled() ? 1 - look.sharedMaterial()->number("_Faded") : 0;
}

TEST_F(GivingWay, whatHidesSomebodyIsFainterTheMoreThereIs) {
  standAt("zone");
  const Object* const lamp = load.mapObject->find("cay/lamp");
  ASSERT_TRUE(lamp);
  // Copies stand from the player towards the camera, 6 apart: a count of 3 puts them at 24, 30 and
  // 36, and the one at 24 is measured. All are destroyed afterwards, since a lamp left standing
  // would add to the next measurement.
  const auto opacityOfFirst = [&](int count, int nearest = 24, float aside = 0) {
    std::vector<Ref<Object>> lamps;
    for (int i = 0; i < count; ++i) {
      lamps.push_back(copy(*lamp));
      lamps.back()->setPosition(own().GetPosition() + Vec3(aside, 0, nearest + 6 * i));
    }
    expect("frame 3");
    const float opacity = opacityOf(*lamps.front());
    for (const auto& each : lamps) each->destroy();
    return opacity;
  };
  const float one = opacityOfFirst(1);
  EXPECT_GT(one, 0.15f) << "it still stands there";
  EXPECT_LT(one, 0.35f) << "a crown is several balls, one behind the other";
  // Halves are exact in binary, so the 17 places include both ends. The comparison is exact, too:
  // within that width the opacity mustn't depend on how far aside the lamp is.
  for (float aside = -4; aside <= 4; aside += 0.5f)
    EXPECT_EQ(opacityOfFirst(1, 24, aside), one) << aside << ": a thin post hides half a face, too";
  EXPECT_LT(opacityOfFirst(3), 0.5f * one);
  EXPECT_EQ(opacityOfFirst(1, 60), 0) << "nearer to the camera it would be a broad bar";
}

TEST_F(GivingWay, noParasolNoLanternAndNoTrunkHidesSomebody) {
  struct Place {
    int map;
    Vec3 at;
    const char* before;
  };
  for (const auto& [map, at, before] : {Place{maps::kStreet, {841, 0, -527}, "redParasol"},
                                        {maps::kSquare, {376, 0, -112}, "red"},
                                        {maps::kSquare, {411, 0, -74}, "winners"},
                                        {maps::kStreet, {160, 0, -410}, "newCar"},
                                        {maps::kCafe, {-120, 0, -55}, "leftBulbs"},
                                        {maps::kTownHouses, {-364, 0, -155}, "tree"}}) {
    goTo(map);
    own().setPosition(at);
    expect("step 150");
    int count = 0;
    load.mapObject->visit([&, name = std::string(before)](const Object& each) {
      // What is partly seen counts, neither whole nor gone. Several things of a map may bear the
      // name, and exactly one of them has to have faded.
      if (each.name == name && each.get<MeshRenderer>()) count += opacityOf(each) > 0 && opacityOf(each) < 1;
    });
    EXPECT_EQ(count, 1) << before;
  }
}

TEST_F(GivingWay, noHedgeAndNoCastleIsBeforeWhoeverIsSeenFromTheGround) {
  struct Place {
    int map;
    Vec3 at;
    int turned, down;
  };
  for (const auto& [map, at, turned, down] : {Place{maps::kWeddingGarden, {-150, 0, 0}, -90, 16},
                                              {maps::kWeddingGarden, {150, 0, 100}, 90, 16},
                                              {maps::kBeach, {-20, 0, -240}, 0, 14}}) {
    goTo(map);
    own().setPosition(at);
    expect("step 150");
    turnView(turned, down);
    const Vec3 eye = Main::gI().camera->object().position(), way = own().GetPosition() + kUp * 10.f - eye;
    load.mapObject->visit([&, map = map, turned = turned](const Object& each) {
      const auto* const look = each.get<MeshRenderer>();
      if (!look || !each.active() || opacityOf(each) < 1) return;
      // A whole thing may meet the line of sight in its last quarter at the earliest: with 40
      // units to the player, nothing whole within the first 30. What has faded even a little was
      // passed over above.
      EXPECT_GT(distanceTo(*look, {eye, glm::normalize(way)}), 0.75f * glm::length(way))
          << each.name << " on map " << map << ", turned by " << turned;
    });
  }
}

TEST_F(GivingWay, whatOneWalksPastDoesNotFlicker) {
  standAt("zone");
  const Ref<Object> lamp = copy(*load.mapObject->find("cay/lamp"));
  const Vec3 before = own().GetPosition() + Vec3(0, 0, 24), beside = before + Vec3(40, 0, 0);
  lamp->setPosition(beside);
  expect("frame 3");
  EXPECT_EQ(opacityOf(*lamp), 1);
  lamp->setPosition(before);
  expect("frame 1");
  const float hiding = opacityOf(*lamp);
  EXPECT_LT(hiding, 0.5f) << "at once";
  // Out of the way again, the lamp keeps exactly the opacity it had for at least 20 frames and is
  // whole by the 50th, while going took a single frame.
  lamp->setPosition(beside);
  expect("frame 20");
  EXPECT_EQ(opacityOf(*lamp), hiding);
  expect("frame 30");
  EXPECT_EQ(opacityOf(*lamp), 1);
}

TEST_F(GivingWay, whatIsNearTheCameraIsGoneOrWhole) {
  standAt("zone");
  const Ref<Object> lamp = copy(*load.mapObject->find("cay/lamp"));
  // Shifts the lamp so that the left side of its box, the one nearest to the camera, is that far
  // to the right of it. If the side is at 90 and 70 is asked for, the lamp moves 20 to the left.
  // Measured from its middle, the distance would depend on its width.
  const auto place = [&](float away) {  // beside the camera, at its height
    const Bounds box = lamp->need<MeshRenderer>().bounds();
    const Vec3 nearest{box.min.x, box.center().y, box.center().z};
    lamp->setPosition(lamp->position() + Main::gI().camera->object().position() + kRight * away - nearest);
  };
  place(70);
  expect("frame 2");
  EXPECT_EQ(opacityOf(*lamp), 0) << "no new place begins with things that fade";
  // Between the two limits the past decides: at 80 the lamp stays gone when it comes from 70, but
  // stays whole when it comes from 90. With a single limit, a small movement there could make it
  // come and go.
  for (const auto& [away, opacity] : {std::pair(80, 0), {90, 1}, {80, 1}, {70, 0}}) {
    const float before = opacityOf(*lamp);
    place(float(away));
    expect("frame 4");
    // After 4 frames a change must have begun, and where none is due the opacity must be as
    // before. On the way from 80 to 90 it has to differ from 0; back at 80 it has to be 1 still.
    EXPECT_EQ(opacityOf(*lamp) == before, before == float(opacity)) << away;
    expect("frame 12");
    EXPECT_EQ(opacityOf(*lamp), opacity) << away;
  }
}

// Gates lead away, and one wants to go to what one sees.
TEST_F(GivingWay, whatHasGivenWayIsNeitherTappedNorRead) {
  for (const char* name : {"zone", "bus"}) {
    const Object& sign = *load.mapObject->find(name);
    // Lets the view settle beside the sign and taps the middle of its picture. Addresses are
    // compared, so another thing of the same name doesn't count.
    const auto isTapped = [&](Vec3 beside) {
      own().setPosition(sign.position() + beside);
      expect("step 150");
      const Vec3 middle = sign.getFirstBelow<MeshRenderer>()->bounds().center();
      const auto tapped = Taps::touchedBy(Main::gI().camera->toScreen(middle));
      return tapped && &tapped->object == &sign;
    };
    EXPECT_TRUE(isTapped({25, 0, 30})) << name;  // he doesn't cover it
    // Here he is behind the sign, as seen from the camera, so it gives way. The texts are looked
    // at after this call because he has to be still there.
    EXPECT_FALSE(isTapped({0, 0, -60})) << name;
    for (const WorldText* each : sign.getBelow<WorldText>()) EXPECT_FALSE(each->enabled());
  }
}

// Its door, its lamps, what is written on it, and awnings that come later.
TEST_F(GivingWay, aHouseBeforeSomebodyGoesAndComesAsAWhole) {
  const auto check = [&](Object& house, const char* door) {
    const Object& way = *house.findDeep(door);
    own().setPosition(way.find("posJoin")->position());
    expect("step 150");
    const auto countSeen = [&] {
      return std::ranges::count_if(house.getBelow<Renderer>(), &Renderer::enabled);
    };
    const auto isTapped = [&] {
      const Vec3 middle = way.position() + Vec3(8, 20, 0);  // beside who stands before it
      const auto tapped = Taps::touchedBy(Main::gI().camera->toScreen(middle));
      return tapped && tapped->object.isBelow(house);
    };
    // With nothing seen or tapped at first, the zero and the missed tap after the turn would prove
    // nothing.
    const auto all = countSeen();
    EXPECT_GT(all, 1) << door;
    EXPECT_TRUE(isTapped()) << door;
    turnView(220);  // a corner of it, close before him, is no less in the way
    Object& awning = copy(house.getFirstBelow<MeshRenderer>()->object(), &house);
    awning.need<MeshRenderer>().setEnabled(true);  // as whatever comes new
    expect("frame 2");
    EXPECT_EQ(countSeen(), 0) << door;
    EXPECT_FALSE(isTapped()) << door;
    // 220 and 140 make a full circle, so this is the first view again. The awning still hangs
    // there, hence one more than at first.
    turnView(140);
    EXPECT_EQ(countSeen(), all + 1) << door;
    EXPECT_TRUE(isTapped()) << door;
    awning.destroy();
  };
  goTo(maps::kTownHouses);
  const char* const town = "vitrinha/3/Model 15003";
  waitFor("a house", [&] { return load.mapObject->find(town) != nullptr; });
  check(*load.mapObject->find(town), "Model 15003");
  GlobalService::gI().doGetHandler(Canvas::HOUSE_TYPE);
  FarmService::gI().getInfoHouse(0, -1);
  waitFor("the yard", [this] { return load.mapObject && load.mapObject->find("MapHouse1/house"); });
  expect("wait 10 popup=none");
  check(*load.mapObject->find("MapHouse1"), "MapHouse1");
}

// The upper and the lower part of a picture, as far as a thing is seen there.
std::pair<float, float> partsOf(Object& thing) {
  // A pixel belongs to the thing if it differs between a shot with it and one without. No step is
  // run between the two, as any other movement would count as well.
  const Image with = window().shot();
  thing.setActive(false);
  const Image without = window().shot();
  thing.setActive(true);
  // At 640 by 360 a row has 2560 bytes. The upper part is rows 0 to 119, the lower one rows 216 to
  // 359, and the band between them belongs to neither. Each share is of its own part: 30720
  // changed pixels in the upper one, of 76800, are 0.4.
  const size_t row = size_t(with.width) * 4, upper = row * size_t(with.height / 3),
               lower = row * size_t(with.height * 3 / 5);
  const auto part = [&](size_t from, size_t to) {
    size_t count = 0;
    for (size_t i = from; i < to; i += 4) count += std::memcmp(&with.rgba[i], &without.rgba[i], 4) != 0;
    return float(count) * 4 / float(to - from);
  };
  return {part(0, upper), part(lower, with.rgba.size())};
}

TEST_F(GivingWay, aWallAroundPeopleIsBehindThemFromAllSides) {
  const auto check = [&](const char* place) {
    Object& wall = *load.mapObject->findDeep("shadowless");
    for (int turn = 0; turn < 360; turn += 45) {
      const auto [above, below] = partsOf(wall);
      EXPECT_GT(above, 0.4f) << place << ", " << turn;
      EXPECT_EQ(below, 0) << place << ", " << turn;
      // The drags are checked as well: this goes from -1 at the start through 0 at 90 to 1 at 180.
      // If the view stayed where it was, the wall would pass eight times from one side.
      const float ahead = Main::gI().camera->object().forward().z;
      EXPECT_NEAR(ahead, -std::cos(glm::radians(float(turn))), 0.1f) << place;
      turnView(45);
    }
  };
  window().resize(640, 360);
  goTo(maps::kHall);
  expect("step 60");
  check("hall");
  goTo(maps::kSquare);
  DanceService::gI().doCreateRoom("Dance fever", 1, "", 0);
  expect("wait 20 screen=WaitingRoomScr");
  expect("step 60");
  check("waiting room");
}

TEST_F(GivingWay, woodsBehindTheRacersGaragesStayWhenThoseGo) {
  goTo(maps::kSquare);
  take("racing");
  expect("wait 20 screen=RaceFindRoomScreen");
  RaceService::gI().doCreateRoomRace("Sunday drivers", 1, "", 0);
  expect("wait 20 screen=RaceWaitingRoomScr");
  expect("step 60");
  window().resize(640, 360);
  turnView(180, 15);
  EXPECT_FALSE(load.mapObject->findDeep("garages")->getFirstBelow<MeshRenderer>()->enabled());
  EXPECT_GT(partsOf(*load.mapObject->findDeep("woods")).first, 0.1f);
}

struct GivingWayAtHome : HomePlay {
  static HouseScr& home() { return HouseScr::gI(); }
  // Returns when the area can be measured. The answer to the request comes later, and the models
  // after it. The area is awaited first, since the condition for models is true of empty lists,
  // too.
  void enter(int area) {
    FarmService::gI().getInfoHouse(area, -1);
    waitFor("that part of the home", [area] { return home().Area == area; });
    expect("wait 10 popup=none");
    waitForModels();
  }
  void waitForModels() {
    const auto stands = [](auto& each) { return each->obj && !each->isLoading(); };
    waitFor("the models", [&] {
      return std::ranges::all_of(home().listItem, stands) && std::ranges::all_of(home().listTree, stands);
    });
    expect("step 60");
  }
};

TEST_F(GivingWayAtHome, nothingHangsInTheAirWhereItsWallHasGone) {
  struct Wall {
    Vec3 at, front;
    Bounds box;
    bool isSeen;
  };
  const auto walls = [] {
    std::vector<Wall> found;
    for (const auto* each : Load::gI().mapObject->find("tuongObj")->getBelow<MeshRenderer>())
      found.push_back({each->object().position(), each->object().forward(), each->bounds(), each->enabled()});
    return found;
  };
  // The one at whose front it is.
  const auto wallOf = [](const std::vector<Wall>& all, const Object& thing) {
    // A wall belongs to the thing if the thing, moved straight back onto the wall's plane, lies
    // within its box; height doesn't count. With a wall at z 0 that faces +z from x -10 to 10, a
    // picture at (5, 20, 2) falls on (5, 20, 0), 2 away. It must also be less than a cell away and
    // face the same way, within about 25 degrees, which tells the two sides of a partition apart.
    return std::ranges::find_if(all, [&](const Wall& wall) {
      const Vec3 at = thing.position() - wall.front * glm::dot(thing.position() - wall.at, wall.front);
      const Vec3 beside = at - glm::clamp(at, wall.box.min, wall.box.max);
      return glm::dot(wall.front, thing.forward()) > 0.9f && glm::length(Vec2(beside.x, beside.z)) < 0.1f &&
             std::abs(glm::dot(thing.position() - wall.at, wall.front)) < HouseGrid::wCell;
    });
  };
  for (const int area : {1, 2, 3}) {
    enter(area);
    int gone = 0, seen = 0;
    const auto check = [&](const Object& thing) {
      // Read anew for each thing, because what is seen changes with the turns.
      const auto all = walls();
      const auto wall = wallOf(all, thing);
      ASSERT_NE(wall, all.end()) << thing.path();
      for (const Renderer* each : thing.getBelow<Renderer>())
        EXPECT_EQ(each->enabled(), wall->isSeen) << thing.path();
      ++(wall->isSeen ? seen : gone);
    };
    std::vector<HouseItem*> hung;
    for (const auto& each : home().listItem)
      if (each->kind == Footprint::Hangs) hung.push_back(each.get());
    if (!hung.empty()) hung.front()->setState(HouseItem::Placeable);  // somebody is about to move it
    for (int turn = 0; turn < 8; ++turn) {
      for (const auto& each : Load::gI().mapObject->find("trim")->children())
        if (each->name.starts_with("MapHouse") || each->name.starts_with("builtIn")) check(*each);
      for (const HouseItem* each : hung) check(*each->obj);
      turnView(45);
    }
    // Unless things hang both on walls that have gone and on walls that stand, the comparisons
    // would have shown only half of the rule for this area.
    EXPECT_GT(gone, 0) << area;
    EXPECT_GT(seen, 0) << area;
  }
}

// Those of other maps aren't all turned to the room.
TEST_F(GivingWayAtHome, aWallGoesByItsLongSide) {
  enter(1);
  Object& wall = copy(Load::gI().mapObject->find("tuongObj")->getFirstBelow<MeshRenderer>()->object());
  MeshRenderer& look = wall.need<MeshRenderer>();
  look.setMesh(boxMesh());
  // The last of these is the eye mirrored at the head: with the eye at 100 and the head at 0 on an
  // axis, they are 50 and -100. Each case is between on one axis and behind on the other, so what
  // decides is the axis across the wall's long side.
  const Vec3 eye = Main::gI().camera->object().position(), head = CameraPlayer::gI()->target->position(),
             between = (eye + head) / 2.f, behind = 2.f * head - eye;
  for (const auto& [size, at, isSeen] : {std::tuple(Vec3(200, 60, 1), Vec3(behind.x, 0, between.z), false),
                                         {Vec3(200, 60, 1), Vec3(between.x, 0, behind.z), true},
                                         {Vec3(1, 60, 200), Vec3(between.x, 0, behind.z), false},
                                         {Vec3(1, 60, 200), Vec3(behind.x, 0, between.z), true}}) {
    // The copy brings its own rotation. Without it the sizes lie along the axes of the world.
    wall.setEuler(Vec3(0));
    wall.setLocalScale(size);
    wall.setPosition(at);
    expect("frame 2");
    EXPECT_EQ(look.enabled(), isSeen) << size.x << " wide, at " << at.x << ' ' << at.z;
  }
}

TEST_F(GivingWayAtHome, whoeverLooksBackFromAWallStandsInNoHouseOfTheNeighbours) {
  window().resize(640, 360);
  enter(1);
  turnView(135, 24);
  Mirel& own = *Mirel::own();
  own.setPosition({76, own.GetPosition().y, -368});
  expect("step 150");
  // The sum is no share itself, as the parts differ in size; what matters is that it isn't 0.
  EXPECT_GT(partsOf(*own.gameObj).first + partsOf(*own.gameObj).second, 0) << "one sees oneself";
}

// Whether he is the first that one sees at most points of his body.
bool isSeen(const Mirel& him) {
  // At five heights above his position, the first thing at that pixel is taken, with every
  // renderer let through. Three hits are enough, so something thin before one or two points does
  // no harm. A pixel with nothing there counts against him.
  const Camera& camera = *Main::gI().camera;
  int count = 0;
  for (const float up : {5.f, 9.f, 13.f, 17.f, 21.f}) {
    const Vec2 pixel = camera.toScreen(him.GetPosition() + kUp * up);
    const auto seen = Glance(camera, pixel, 1, [](const Renderer&) { return true; }).at(pixel);
    count += !seen.empty() && seen.front().object->isBelow(*him.gameObj);
  }
  return count >= 3;
}

TEST_F(GivingWayAtHome, noHedgeNoFenceAndNoBushHidesSomebodyFromTheGround) {
  enter(0);
  for (int i = 0; i < 12; ++i) turnView(0, 3);  // as far as it goes
  Mirel& own = *Mirel::own();
  for (const Vec2 at : {Vec2(-278, -200), {-218, -170}, {-128, -200}, {-68, -290}, {-308, -320}}) {
    own.setPosition({at.x, own.GetPosition().y, at.y});
    expect("step 150");
    for (int turn = 0; turn < 360; turn += 45) {
      EXPECT_TRUE(isSeen(own)) << at.x << ' ' << at.y << ", turned by " << turn;
      turnView(45);
    }
  }
}

TEST_F(GivingWayAtHome, aHouseThatFillsThePictureIsGoneAlsoWhileTheYardIsArranged) {
  enter(0);
  const Renderer& house = *Load::gI().mapObject->find("MapHouse1/house")->getFirstBelow<Renderer>();
  const auto check = [&](const std::vector<bool>& isSeen) {  // all the way round
    // The list's length sets the step: eight entries are looked at every 45 degrees, two every
    // 180. A length that divides 360 brings the view back to where it began, which the second
    // check relies on.
    const int turn = 360 / int(isSeen.size());
    for (size_t i = 0; i < isSeen.size(); ++i) {
      EXPECT_EQ(house.enabled(), isSeen[i]) << "turned by " << turn * int(i);
      turnView(turn);
    }
  };
  check({true, true, false, false, false, false, true, true});  // also beside somebody at its door
  choose("BtnEditHouse");
  const Object& plot = *home().getTree(0)->obj;
  const auto touch = [&](const char* what, Vec3 at) {
    // The height on the screen counts from below, that in the driver's commands from above: in a
    // window of 1080, a point at 300 is touched at 780. It is worked out for each touch, as the
    // view may have moved.
    const Vec3 pixel = Main::gI().camera->toScreen(at);
    expect(std::string(what) + " 0 " + std::to_string(pixel.x) + " " +
           std::to_string(float(window().height()) - pixel.y));
  };
  const Vec3 from = plot.position(), to = from + Vec3(0, 0, HouseGrid::hCell);
  for (const auto& [what, at] : {std::pair("press", from), {"move", to}, {"release", to}}) touch(what, at);
  expect("step 100");
  ASSERT_NE(CameraPlayer::gI()->target, CameraPlayer::gI()->whatToFollow()) << "it looks at the plot";
  check({true, false});
}

TEST_F(GivingWayAtHome, anArmchairHidesNobodyFromAboveAndGivesWayToWhoeverLooksFromItsHeight) {
  const auto chair = std::ranges::find(home().listItem, HouseItem::TYPE_GHE1, &HouseItem::type);
  ASSERT_NE(chair, home().listItem.end());
  const Vec3 eye = Main::gI().camera->object().position(), place = Canvas::gI().mirel->GetPosition();
  // Level and of length 1, from the player towards the camera, so the chair stands 25 before him
  // however high the camera is.
  const Vec3 way = normalized(Vec3(eye.x - place.x, 0, eye.z - place.z));
  (*chair)->obj->setPosition(place + way * 25.f);
  expect("frame 30");
  const MeshRenderer& look = *(*chair)->obj->getFirstBelow<MeshRenderer>();
  EXPECT_EQ(opacityOf(look.object()), 1);
  turnView(0, 28);
  EXPECT_LT(opacityOf(look.object()), 0.5f);
}

// Furniture takes the light of the lamps from what stands there, while some of that isn't seen.
TEST_F(GivingWayAtHome, aYardByNightIsWholeBehindThePhonesCamera) {
  constexpr int kNine = 21, kHours = 24, kHour = 3600;
  // Goes forward to the next 21 o'clock: from 20 that is 1 hour, from 22 it is (21 + 24 - 22) % 24
  // = 23, and from 21 none. The added day keeps the sum from getting negative.
  gameClock().forward((kNine + kHours - mSystem::currentHour()) % kHours * kHour);
  enter(0);
  turnView(180);
  const Renderer& house = *Load::gI().mapObject->find("MapHouse1/house")->getFirstBelow<Renderer>();
  // The house has to be away before the webcam opens, or coming back would not show that it stays
  // so.
  ASSERT_FALSE(house.enabled());
  WebcamScr::gI().loadWebcam();
  expect("wait 5 screen=WebcamScr");
  expect("step 10");
  expect("tap /Canvas/PanelGeneral/WebcamScr/BtnBack");
  expect("wait 5 screen=HouseScr");
  waitForModels();
  EXPECT_FALSE(house.enabled());
  turnView(180);
  EXPECT_TRUE(house.enabled());
  const auto check = [](const auto& things) {
    EXPECT_FALSE(things.empty());
    for (const auto& thing : things)
      for (const Renderer* each : thing->obj->template getBelow<MeshRenderer>(false))
        EXPECT_TRUE(each->enabled() && each->sharedMaterial()->number("_Faded") == 0) << thing->name;
  };
  check(home().listItem);
  check(home().listTree);
}

// --- A tap means what one sees there

std::vector<std::pair<Vec2, Taps::Tapped>> tapsAllOver(bool hasSky) {
  // At 1080 in height these are 17 rows, from 60 to 1020. A result refers to the object that was
  // hit, so it is to be used before the place is left.
  constexpr int kStep = 60;
  std::vector<std::pair<Vec2, Taps::Tapped>> all;
  for (int y = kStep; y < window().height(); y += kStep)
    for (int x = kStep; x < window().width(); x += kStep)
      if (const auto tapped = Taps::touchedBy({x, y}))
        all.push_back({{x, y}, *tapped});
      else  // one goes at least there
        EXPECT_TRUE(hasSky) << Load::gI().mapCurrent << ", at " << x << ' ' << y;
  return all;
}

TEST_F(GivingWayAtHome, nothingThatHasGoneIsTapped) {
  for (const int area : {0, 1, 2, 3}) {
    enter(area);
    const Object* const trim = Load::gI().mapObject->find("trim");
    std::set<std::string> used;
    // The turn belongs to the loop's step, so each grid is read from the view in which it was
    // tapped.
    for (int turn = 0; turn < 8; ++turn, turnView(45))
      for (const auto& [pixel, tapped] : tapsAllOver(area == 0)) {
        const Object* look = &tapped.object;
        if (look->tag == "floor") continue;
        used.insert(look->name);
        // The place on a window's seat has no look of its own.
        const auto away = [&](const auto& each) { return glm::distance(each->position(), look->position()); };
        if (look->tag == "chairForward") look = std::ranges::min_element(trim->children(), {}, away)->get();
        const auto parts = look->getBelow<Renderer>();
        EXPECT_TRUE(std::ranges::any_of(parts, &Renderer::enabled))
            << look->path() << " in area " << area << ", turned by " << 45 * turn << ", at " << pixel.x << ' '
            << pixel.y;
      }
    // Different names are counted, the floor left out: at least four have to be tapped in each
    // area, or the test has looked at too little.
    EXPECT_GT(used.size(), 3) << area;
  }
}

// The house has given way there, and lies between the eye and all plots.
TEST_F(GivingWayAtHome, aYardIsSownAndArrangedAlsoFromBehindTheHouse) {
  enter(0);
  for (const auto& each : home().listItem) each->obj->setActive(false);  // some of it stands before the plots
  turnView(180);
  const auto pixelOf = [](const CellFarm& plot) {
    const Vec3 pixel = Main::gI().camera->toScreen(plot.obj->position());
    return std::to_string(pixel.x) + " " + std::to_string(float(window().height()) - pixel.y);
  };
  const auto free = std::ranges::find(home().listTree, -1, [](auto& each) { return each->idTree; });
  ASSERT_NE(free, home().listTree.end());
  expect("tap " + pixelOf(**free));
  expect("wait 5 screen=FarmShopScr");
  expect("tap " + kStore + "BtnBack");
  expect("wait 5 screen=HouseScr");
  choose("BtnEditHouse");
  expect("press 0 " + pixelOf(**free));
  // The address tells that the press took hold of this very plot, through the house in between.
  EXPECT_EQ(home().currentHouseItem, free->get());
  expect("release 0 " + pixelOf(**free));
}

}  // namespace
