// What one does looks alike for all, also for who comes later, next door and 150 ms away. It ends with the
// place.
#include "tests/plays/Company.h"

#include "client/base/maps.h"
#include "client/cars/CarObj.h"
#include "client/dance/DanceService.h"
#include "client/dance/WaitingRoomScr.h"
#include "client/match/Dance.h"
#include "client/pets/Pet.h"
#include "client/pets/PetManager.h"
#include "client/things/DynamicObject.h"
#include "client/things/DynamicObjects.h"
#include "client/world/ChairObj.h"
#include "client/world/Taps.h"
#include "tools/Bot.h"

using namespace engine;

namespace {

// The same numbers serve as the action asked for and as what Mirel::action holds once it has
// begun. Two are used one way: kPick is just compared, and kCarry is just requested, since a
// carried pair is recognised by parent or child.
constexpr int16_t kDance = 111, kHug = 121, kDanceTogether = 123, kCarry = 126, kSnowball = 181, kPick = 52;
constexpr int32_t kCarousel = 20'001, kSwing = 20'002, kAppleTree = 1'000'000'100;
// Hoa waits in this room until she is to come later, so it must differ from the rooms in which the
// deeds take place.
constexpr int kElsewhere = maps::kSquare;
// kAtSea lies about 11 from kShore (8 in x and 8 in z), so a short walk leads into the water.
// kRoad and kPavement share x and lie 35 apart in z.
const Vec3 kStart{285, 0, -30}, kShore{0, 0, -600}, kAtSea{8, 0, -608}, kPavement{245, 0, -310},
    kRoad{245, 0, -275};

// The test parameter is the delay of the line. It is set before create, so that even the player's
// own entry runs over the slow line. Nam is in the park from the start and Hoa elsewhere. The last
// wait matters because here(*nam) is null until his figure exists in this client, and the tests
// dereference it without asking.
struct InCompany : Company, testing::WithParamInterface<int> {
  InCompany() {
    lineDelay = GetParam();
    delayLine(lineDelay);
    create("Lan");
    goTo(maps::kPark);
    nam = &invite("Nam", maps::kPark);
    hoa = &invite("Hoa", kElsewhere);
    waitFor("Nam", [this] { return here(*nam) && here(*nam)->isLoadAllPart; });
  }
  // Sets the place in this client and also passes it on through ParkService. With the first call
  // alone the others would still have her where she was.
  void standAt(Vec3 place) {
    own().setPosition(place);
    ParkService::gI().doMove(place, 0);
  }
  void sit() { own().SetActionItem(*Load::gI().getChairObj(0), 0, "sofa"); }
  static DynamicObject& thing(int32_t id) { return *DynamicObjects::gI().getDynamicObj(id); }
  static void ride(int32_t id) { Taps::setActionItem(*thing(id).chair(), id, 1, ""); }
  // The tap is aimed at the tree's object in the 3D world, so she first stands about 47 from it
  // (36 in x, 30 in z) and the camera gets time to catch up.
  void pick() {
    standAt(thing(kAppleTree).position + Vec3(36, 0, 30));
    letPass(150);  // the camera follows
    expect("tap3d " + thing(kAppleTree).gameObj->path());
  }
  void takeCar() { own().SetActionCar(false, own().ID, 0, own().GetPosition(), 0); }
  // She stops 30 beside Nam and must be seated before the car's path is read. The tap then happens
  // in Nam's client, with a path built from her car here, so the car's objects need the same names
  // in both clients. The last part of the name carries the owner's ID.
  void takeNamAlong() {
    standAt(here(*nam)->GetPosition() + Vec3(-30, 0, 0));
    takeCar();
    waitFor("her car", [] { return own().isIncar; });
    letPass(150);
    nam->expect("tap3d " + own().car->object().path() + "/car_" + std::to_string(own().ID));
  }
  static constexpr float kBody = 19;
  // Compares all ordered pairs in this client's world, so two who stand too close are reported
  // twice, once from either side. A distance of exactly kBody counts as too close.
  static void expectAllApart() {
    for (const Mirel* const one : Load::gI().everybody())
      for (const Mirel* const other : Load::gI().everybody())
        EXPECT_TRUE(one == other || glm::distance(one->GetPosition(), other->GetPosition()) > kBody)
            << one->name << " and " << other->name;
  }
  static const Pet& pet() { return *PetManager::gI().mainPet(own(), PetManager::Kind::Pets); }
  // Dereferences Nam's figure, so he has to be in the player's room and visible there.
  void doWithNam(int16_t action) { own().RequestActionWith(*here(*nam), action); }

  // These point at what invite returned; the fixture doesn't own them through these pointers.
  Companion *nam = nullptr, *hoa = nullptr;
};

// One row of the table below. The functions are plain pointers, so their lambdas capture nothing
// and get the fixture or the figure handed in. begin merely starts the deed; isOn tells from the
// player's own figure that it has taken hold. Rows outside the park give a room and a start of
// their own.
struct Deed {
  const char* name;
  void (*begin)(InCompany&);
  bool (*isOn)(const Mirel& lan);
  int room = maps::kPark;
  Vec3 start = kStart;
};

// True when nothing of a deed is left on the figure: no walk, water, chair, car, carrier, partner
// or ice cream stand. For chairs and cars -1 means none. A deed that leaves a new kind of trace
// needs its condition here, or leaving the room is no longer tested for it.
bool stands(const Mirel& who) {
  return who.action == who.standAction && !who.isWaitMove && !who.isSwimming() && who.IDChair == -1 &&
         who.IDCar == -1 && !who.parentObj && !who.toPlayer && !who.food.isFoodSer;
}

// Rows of the same room stand next to each other, so a run through the table changes rooms just
// twice, from park to beach and from beach to street.
const Deed kDeeds[]{
    {"she dances", [](InCompany& it) { it.own().doFeelingAction(kDance); },
     [](const Mirel& lan) { return lan.action == kDance; }},
    {"she sits", [](InCompany& it) { it.sit(); }, [](const Mirel& lan) { return lan.action == Base::SIT; }},
    {"she sits on the carousel", [](InCompany& it) { it.ride(kCarousel); },
     [](const Mirel& lan) { return lan.isOnDynamicObj; }},
    {"she sits on a swing", [](InCompany& it) { it.ride(kSwing); },
     [](const Mirel& lan) { return lan.isOnDynamicObj; }},
    {"she picks apples", [](InCompany& it) { it.pick(); },
     [](const Mirel& lan) { return lan.action == kPick; }},
    {"they hug", [](InCompany& it) { it.doWithNam(kHug); },
     [](const Mirel& lan) { return lan.action == kHug; }},
    {"they dance", [](InCompany& it) { it.doWithNam(kDanceTogether); },
     [](const Mirel& lan) { return lan.action == kDanceTogether; }},
    {"one carries the other", [](InCompany& it) { it.doWithNam(kCarry); },
     [](const Mirel& lan) { return lan.parent || lan.child; }},
    {"she throws a snowball", [](InCompany& it) { it.doWithNam(kSnowball); },
     [](const Mirel& lan) { return lan.action == kSnowball; }},
    {"she helps the ice cream seller", [](InCompany& it) { it.own().food.isFoodSer = true; },
     [](const Mirel& lan) { return lan.food.isFoodSer; }},
    {"she swims", [](InCompany& it) { it.own().PrepairMove(kAtSea); },
     [](const Mirel& lan) { return lan.isSwimming() && !lan.isWaitMove; }, maps::kBeach, kShore},
    {"she sits in her car", [](InCompany& it) { it.takeCar(); }, [](const Mirel& lan) { return lan.isIncar; },
     maps::kStreet, kPavement},
    {"he rides along with her", [](InCompany& it) { it.takeNamAlong(); },
     [](const Mirel& lan) {
       // The passenger's IDCar is the ID of the car's owner, so a seated figure with Lan's ID
       // there rides with her. She is left out herself, because she sits in that car before he
       // does.
       return std::ranges::any_of(Load::gI().everybody(), [&](const Mirel* each) {
         return each != &lan && each->isIncar && each->IDCar == lan.ID;
       });
     },
     maps::kStreet, kPavement}};

TEST_P(InCompany, whatOneDoesLooksAlikeForAllAndEndsWithThePlace) {
  int room = maps::kPark;
  for (const Deed& deed : kDeeds) {
    SCOPED_TRACE(deed.name);
    // std::exchange returns the old room while storing the new one, so inside the block room is
    // already the new value. At "she swims" it returns the park and stores the beach, and both
    // move; at "he rides along with her" old and new are the street, and nobody does.
    if (deed.room != std::exchange(room, deed.room)) {
      goTo(room);
      nam->goTo(room);
    }
    standAt(deed.start);
    expectAllSeeTheSame("before");
    deed.begin(*this);
    // Without this wait the comparison could run before the deed has begun and pass with everybody
    // just standing there.
    waitFor(deed.name, [&] { return deed.isOn(own()); });
    expectAllSeeTheSame("while it lasts");
    // Hoa has seen nothing of the beginning, so what she shows must come from what she is told on
    // entering.
    hoa->goTo(room);
    expectAllSeeTheSame("for who comes later");
    // The deed isn't ended first: leaving the room has to do that by itself, which stands()
    // checks.
    goTo(kElsewhere);
    EXPECT_TRUE(stands(own()));
    waitFor("the pet, which comes along",
            [] { return glm::distance(pet().GetPosition(), own().GetPosition()) < 80; });
    goTo(room);
    expectAllSeeTheSame("afterwards");
    // Back to where she started, so that for the next deed she is again the one who comes later.
    hoa->goTo(kElsewhere);
  }
}

TEST_P(InCompany, aCarStandsWhereItsOwnerHasLeftIt) {
  goTo(maps::kStreet);
  nam->goTo(maps::kStreet);
  standAt(kRoad);
  takeCar();
  waitFor("her seat", [] { return own().isIncar; });
  // She is still in the car when she sets out, so the walk itself has to get her out of it.
  own().PrepairMove(kPavement);
  expectAllSeeTheSame("she walks away from it");
  // Read after all agree on the place, so the exact comparison below holds unless something moves
  // the car.
  const Vec3 parked = own().car->object().position();
  hoa->goTo(maps::kStreet);
  expectAllSeeTheSame("for who comes later");
  EXPECT_TRUE(own().car->isActive() && own().car->object().position() == parked);

  // This time nobody waits for her seat: she sets out on foot soon after asking for the car,
  // seated or not.
  takeCar();
  letPass(10);
  own().PrepairMove(kPavement);
  expectAllSeeTheSame("she has changed her mind");
  goTo(kElsewhere);
  goTo(maps::kStreet);
  // After the change of rooms car may still be null, and the last line dereferences it.
  waitFor("the car's model", [] { return bool(own().car); });
  expectAllSeeTheSame("it went with her");
  EXPECT_FALSE(own().car->isActive());
}

// That ends the other one's walk, too.
TEST_P(InCompany, whoIsCarriedGetsDownOnTheWay) {
  // With 0 the second order follows the first at once; with 25 the pair is already on its way when
  // the one who is carried sets out.
  for (const int steps : {0, 25}) {
    SCOPED_TRACE(steps);
    doWithNam(kCarry);
    waitFor("the ride", [] { return own().parent || own().child; });
    letPass(150);  // the camera follows
    // Which of the two carries isn't fixed here. If own().child is set, Lan carries Nam; otherwise
    // he carries her. The first walk goes to the carrier and the second to the one carried.
    const bool leads = bool(own().child);
    // The goals lie on opposite sides, 40 to one and 50 to the other, so the two end 90 apart in x
    // and neither goal is in the other's way.
    const Vec3 from = own().GetPosition(), there = from + Vec3(40, 0, 15), back = from + Vec3(-50, 0, 5);
    const auto walk = [](Vec3 to) { return "walk " + std::to_string(to.x) + " " + std::to_string(to.z); };
    leads ? expect(walk(there)) : nam->expect(walk(there));
    if (steps > 0) letPass(steps);
    leads ? nam->expect(walk(back)) : expect(walk(back));
    expectAllSeeTheSame("both stand alone");
    hoa->goTo(maps::kPark);
    expectAllSeeTheSame("for who comes later");
    hoa->goTo(kElsewhere);
  }
}

// Nobody sees the others yet when he looks for a place.
TEST_P(InCompany, whoComeInTogetherStandApart) {
  for (const int room : {kElsewhere, maps::kBeach}) {
    SCOPED_TRACE(room);
    // All are sent off before anybody is waited for, so they enter at about the same time. Waiting
    // for one after the other would let the later ones see who is already there.
    for (const auto& each : companions) each->expect("go " + std::to_string(room));
    goTo(room);
    for (const auto& each : companions) {
      each->expect("wait 20 room=" + std::to_string(room));
      each->expect("wait 20 popup=none");
    }
    expectAllSeeTheSame();
    expectAllApart();
  }
}

// Hoa looks at Nam from a step away: before her face he already stands.
TEST_P(InCompany, whoComesToOneOfSeveralStandsInNobody) {
  hoa->goTo(maps::kPark);
  const Vec3 place = here(*nam)->GetPosition();
  const auto walk = [](Companion& who, Vec3 to) {
    who.expect("walk " + std::to_string(to.x) + " " + std::to_string(to.z));
    who.expect("step 250");
  };
  // The first walk brings her near; the second aims about 8.6 from Nam (7 in x, 5 in z), well
  // within kBody. She must therefore stop short of it: farther than 19 from him, yet closer than
  // 1.6 * 19 = 30.4.
  walk(*hoa, place + Vec3(60, 0, 0));
  walk(*hoa, place + Vec3(7, 0, 5));
  expectAllSeeTheSame("before");
  expectAllApart();
  EXPECT_LT(glm::distance(here(*hoa)->GetPosition(), place), 1.6f * kBody) << "she goes where he stands";
  for (Companion* const other : {nam, hoa}) {
    own().RequestActionWith(*here(*other), kHug);
    waitFor("the hug", [] { return own().action == kHug; });
    // Measures the distance to the one who isn't hugged. The partner is left out, since two who
    // hug may stand closer than kBody.
    EXPECT_GT(glm::distance(own().GetPosition(), here(other == nam ? *hoa : *nam)->GetPosition()), kBody);
    // The action alone isn't enough: while tellsPlace is set her place isn't settled, and the
    // comparison would come too early.
    waitFor("its end", [] { return own().action == own().standAction && !own().tellsPlace; });
    expectAllSeeTheSame("afterwards");
    expectAllApart();
  }
}

// A second tap goes to the ground before the server has answered the first.
TEST_P(InCompany, whoWalksOnAtOnceWalksForAll) {
  for (const Deed& deed : kDeeds) {
    if (deed.room != maps::kPark) continue;
    SCOPED_TRACE(deed.name);
    standAt(kStart);
    expectAllSeeTheSame("before");
    deed.begin(*this);
    expect("step 6");
    // The goal is about 36 from kStart. Whether the deed or the walk wins is left open; what
    // counts is that all clients show the same.
    own().PrepairMove(kStart + Vec3(20, 0, 30));
    expectAllSeeTheSame("soon afterwards");
  }
}

// The server ends it for all riders at once; on a slow line one has tapped the ground by then.
TEST_P(InCompany, whoeverRodeStandsBesideTheThingForAll) {
  // Minh speaks to the server directly and has no client here to compare. He is there as a second
  // rider, whose ride ends together with hers.
  Bot minh("Minh");
  minh.enter(server->gamePort());
  minh.join(maps::kPark);
  for (const int32_t thing : {kCarousel, kSwing})
    for (const bool walks : {false, true}) {
      SCOPED_TRACE(std::to_string(thing) + (walks ? ", walks" : ""));
      const std::string command = "thing 13 " + std::to_string(thing) + " ";
      standAt(kStart);
      expectAllSeeTheSame("before");
      // The loop variable hides the fixture's function of the same name, hence the qualified call.
      // Minh takes his seat first, so she boards a thing that is already in use.
      minh.park.setActionInteract(InCompany::thing(thing).chair()->ID, 0, 0, {}, thing, -1);
      ride(thing);
      waitFor("her seat", [] { return own().isOnDynamicObj; });
      server->command(command + "begins");
      letPass(100);
      hoa->goTo(maps::kPark);
      expectAllSeeTheSame("on the way");
      server->command(command + "ends");
      if (walks) own().PrepairMove(own().GetPosition() + Vec3(30, 0, 0));
      letPass(30);
      // Both conditions are needed before comparing: she has let go of the seat, and her new place
      // has been passed on.
      waitFor("a place of her own", [] { return stands(own()) && !own().tellsPlace; });
      expectAllSeeTheSame("afterwards");
      // Distances are checked just where she was set down. In the other case she has picked the
      // spot herself.
      if (!walks) expectAllApart();
      hoa->goTo(kElsewhere);
    }
}

// The ceremony directs everybody, and each client plays it by itself.
TEST_P(InCompany, aWeddingLeavesAllInTheSamePlaces) {
  server->command("to Lan marry Nam");
  tapOk();
  // Generic, because the fixture and a Companion share no type here but both offer goTo and
  // expect.
  const auto enter = [](auto& who) {
    who.goTo(maps::kWeddingGarden);
    who.expect("go wedding2");
    who.expect("wait 20 room=" + std::to_string(maps::kFirstWedding));
    who.expect("wait 20 popup=none");
  };
  enter(*nam);
  enter(*this);
  expectAllSeeTheSame("in the hall");
  server->command("wedding Nam");
  expect("wait 5 screen=WeddingScr");
  letPass(300);
  enter(*hoa);
  letPass(100);
  server->command("wedding Nam");  // she sees the rest now, and not after some real seconds
  // Gives the ceremony up to 40 times 150 to end. The loop itself reports nothing; the expect
  // after it fails if the party wasn't reached.
  for (int i = 0; i < 40 && !WaitingRoomScr::gI().IsCurrent(); ++i) letPass(150);
  expect("wait 5 screen=WaitingRoomScr");
  expectAllSeeTheSame("at the party");
}

// One has opened it, the others find it, and all three dance there.
TEST_P(InCompany, aRoomToDanceInLooksAlikeForAll) {
  const std::string tapRoom = "tap /Canvas/PanelGeneral/FindRoomScr/Bg/ScrollView/Content/Row 0",
                    kReady = "/Canvas/PanelGeneral/WaitRoomScr/Bottom/BGMusicBox/BtnPlay";
  const auto findRooms = [](auto& who) {
    who.goTo(maps::kSquare);
    who.expect("go dance");
    who.expect("wait 10 screen=FindRoomScreen");
    who.expect("wait 10 popup=none");
    who.expect("step 10");
  };
  findRooms(*this);
  DanceService::gI().doCreateRoom("Lights", 1, "", Dance::MODE_NORMAL);
  expect("wait 10 screen=WaitingRoomScr");
  findRooms(*nam);
  nam->expect(tapRoom);
  nam->expect("wait 10 screen=WaitingRoomScr");
  expectAllSeeTheSame("Nam has found the room");
  // Hoa's waiting place is the square itself, so the detour through the park makes her come in
  // anew.
  hoa->goTo(maps::kPark);
  findRooms(*hoa);
  hoa->expect(tapRoom);
  hoa->expect("wait 10 screen=WaitingRoomScr");
  expectAllSeeTheSame("Hoa has come, too");
  for (Companion* each : {nam, hoa}) {
    each->expect("step 20");
    // The two taps follow without a step between them, and the match must still start for all
    // three.
    for (int quickly = 0; quickly < 2; ++quickly) each->expect("tap " + kReady);
  }
  letPass(50);
  // The guests tap first, because the host's tap on the same button starts the match.
  expect("tap " + kReady);
  expect("wait 20 screen=DanceScr");
  for (Companion* each : {nam, hoa}) each->expect("wait 20 screen=DanceScr");
  for (int i = 0; i < 200 && !WaitingRoomScr::gI().IsCurrent(); ++i) letPass(50);
  expect("wait 5 screen=WaitingRoomScr");
  for (Companion* each : {nam, hoa}) each->expect("wait 5 screen=WaitingRoomScr");
  expectAllSeeTheSame("they have danced");
}

// Runs all tests above twice. In their names the suffix /0 stands for no delay and /1 for 150, as
// it is the index of the value and not the value.
INSTANTIATE_TEST_SUITE_P(Away, InCompany, testing::Values(0, 150));

}  // namespace
