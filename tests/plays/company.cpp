// What one does looks alike for all, also for who comes later, next door and 150 ms away. It ends with the
// place.
#include "tests/plays/Company.h"

#include "client/base/maps.h"
#include "client/things/DynamicObject.h"
#include "client/things/DynamicObjects.h"
#include "client/world/ChairObj.h"
#include "client/world/Taps.h"

using namespace engine;

namespace {

constexpr int16_t kDance = 111, kHug = 121, kDanceTogether = 123, kCarry = 126, kSnowball = 181;
constexpr int32_t kCarousel = 20'001;
constexpr int kElsewhere = maps::kSquare;
const Vec3 kStart{285, 0, -30}, kShore{0, 0, -600}, kAtSea{8, 0, -608}, kPavement{245, 0, -310};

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
  void standAt(Vec3 place) {
    own().setPosition(place);
    ParkService::gI().doMove(place, 0);
  }
  void sit() { own().SetActionItem(*Load::gI().getChairObj(0), false, -1, -1, 0, "sofa"); }
  void ride() {
    const DynamicObject* const carousel = DynamicObjects::gI().getDynamicObj(kCarousel);
    Taps::setActionItem(*carousel->chair(), kCarousel, 1, "");
  }
  void doWithNam(int16_t action) { own().RequestActionWith(*here(*nam), action); }

  Companion *nam = nullptr, *hoa = nullptr;
};

struct Deed {
  const char* name;
  void (*begin)(InCompany&);
  bool (*isOn)(const Mirel& lan);
  int room = maps::kPark;
  Vec3 start = kStart;
};

bool stands(const Mirel& who) {
  return who.action == who.standAction && !who.isWaitMove && !who.isSwimming() && who.IDChair == -1 &&
         who.IDCar == -1 && !who.parentObj && !who.toPlayer && !who.food.isFoodSer;
}

const Deed kDeeds[]{
    {"she dances", [](InCompany& it) { it.own().doFeelingAction(kDance); },
     [](const Mirel& lan) { return lan.action == kDance; }},
    {"she sits", [](InCompany& it) { it.sit(); }, [](const Mirel& lan) { return lan.action == Base::SIT; }},
    {"she sits on the carousel", [](InCompany& it) { it.ride(); },
     [](const Mirel& lan) { return lan.isOnDynamicObj; }},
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
    {"she sits in her car",
     [](InCompany& it) { it.own().SetActionCar(false, it.own().ID, 0, it.own().GetPosition(), 0); },
     [](const Mirel& lan) { return lan.isIncar; }, maps::kStreet, kPavement}};

TEST_P(InCompany, whatOneDoesLooksAlikeForAllAndEndsWithThePlace) {
  int room = maps::kPark;
  for (const Deed& deed : kDeeds) {
    SCOPED_TRACE(deed.name);
    if (deed.room != std::exchange(room, deed.room)) {
      goTo(room);
      nam->goTo(room);
    }
    standAt(deed.start);
    expectAllSeeTheSame("before");
    deed.begin(*this);
    waitFor(deed.name, [&] { return deed.isOn(own()); });
    expectAllSeeTheSame("while it lasts");
    hoa->goTo(room);
    expectAllSeeTheSame("for who comes later");
    goTo(kElsewhere);
    EXPECT_TRUE(stands(own()));
    goTo(room);
    expectAllSeeTheSame("afterwards");
    hoa->goTo(kElsewhere);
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
    own().PrepairMove(kStart + Vec3(20, 0, 30));
    expectAllSeeTheSame("soon afterwards");
  }
}

INSTANTIATE_TEST_SUITE_P(Away, InCompany, testing::Values(0, 150));

}  // namespace
