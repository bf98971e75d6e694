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
const Vec3 kStart{285, 0, -30};

struct InCompany : Company, testing::WithParamInterface<int> {
  InCompany() {
    lineDelay = GetParam();
    delayLine(lineDelay);
    create("Lan");
    goTo(maps::kPark);
    nam = &invite("Nam", maps::kPark);
    hoa = &invite("Hoa", maps::kStreet);
    waitFor("Nam", [this] { return here(*nam) && here(*nam)->isLoadAllPart; });
    walk(kStart);
  }
  void walk(Vec3 to) {
    own().PrepairMove(to);
    waitFor("the walk", [=] { return !own().isWaitMove && glm::distance(own().GetPosition(), to) < 3; });
  }
  void sit() { own().SetActionItem(*Load::gI().getChairObj(0), false, -1, -1, 0, "sofa"); }
  void doWithNam(int16_t action) { own().RequestActionWith(*here(*nam), action); }

  Companion *nam = nullptr, *hoa = nullptr;
};

struct Deed {
  const char* name;
  void (*begin)(InCompany&);
  bool (*isOn)(const Mirel& lan);
};

bool stands(const Mirel& who) { return who.action == who.standAction && !who.isWaitMove; }

const Deed kDeeds[]{
    {"she dances", [](InCompany& it) { it.own().doFeelingAction(kDance); },
     [](const Mirel& lan) { return lan.action == kDance; }},
    {"she sits", [](InCompany& it) { it.sit(); }, [](const Mirel& lan) { return lan.action == Base::SIT; }},
    {"she sits on the carousel",
     [](InCompany&) {
       const DynamicObject* const carousel = DynamicObjects::gI().getDynamicObj(kCarousel);
       Taps::setActionItem(*carousel->chair(), kCarousel, 1, "");
     },
     [](const Mirel& lan) { return lan.isOnDynamicObj; }},
    {"they hug", [](InCompany& it) { it.doWithNam(kHug); },
     [](const Mirel& lan) { return lan.action == kHug; }},
    {"they dance", [](InCompany& it) { it.doWithNam(kDanceTogether); },
     [](const Mirel& lan) { return lan.action == kDanceTogether; }},
    {"one carries the other", [](InCompany& it) { it.doWithNam(kCarry); },
     [](const Mirel& lan) { return lan.parent || lan.child; }},
    {"she throws a snowball", [](InCompany& it) { it.doWithNam(kSnowball); },
     [](const Mirel& lan) { return lan.action == kSnowball; }}};

TEST_P(InCompany, whatOneDoesLooksAlikeForAllAndEndsWithThePlace) {
  expectAllSeeTheSame("at first");
  for (const Deed& deed : kDeeds) {
    SCOPED_TRACE(deed.name);
    deed.begin(*this);
    waitFor(deed.name, [&] { return deed.isOn(own()); });
    expectAllSeeTheSame("while it lasts");
    hoa->goTo(maps::kPark);
    expectAllSeeTheSame("for who comes later");
    goTo(maps::kBeach);
    EXPECT_TRUE(stands(own()) && own().IDChair == -1 && !own().parentObj && !own().toPlayer);
    goTo(maps::kPark);
    expectAllSeeTheSame("afterwards");
    walk(kStart);
    hoa->goTo(maps::kStreet);
  }
}

INSTANTIATE_TEST_SUITE_P(Away, InCompany, testing::Values(0, 150));

}  // namespace
