// What there is to do in the park.
#include "client/base/maps.h"
#include "content/places/parkThings.h"
#include "content/tables/modelIds.h"
#include "server/Feature.h"
#include "server/Things.h"
#include "server/World.h"
#include "server/characters/actionIds.h"
#include "server/texts/world.h"

namespace server {

using Record = DynamicRecord;

// What is placed here counts up from kFirst: 0 is the sign, 1 and 2 are the rides, 10 to 12 the
// butterflies and 20 the balloon. The trees count from kFirstJob instead. A new thing needs an
// offset that none of these has.
static constexpr int32_t kFirst = 20'000, kFirstJob = 1'000'000'100;

namespace park = content::park;
using park::inWorld;
static engine::Vec3 at(float x, float z) { return inWorld({x, z}); }

// Fills in what both rides share; boarding, ride and seats are left to the caller, who sets them
// before the thing is added.
static Thing ride(int32_t id, int8_t type, int16_t model, engine::Vec3 position) {
  Thing made{{.ID = id, .type = type, .IDmodel = model, .position = position, .actionInteract = kSit}};
  made.asks = words::wouldYouLikeARide;
  made.invites = words::inviteForARide;
  return made;
}

static const Feature thingsOfThePark([](World& world) {
  // Takes the thing by value, so a named one is copied and the caller's own stays whole.
  const auto add = [&](Thing thing) { world.things->add(maps::kPark, std::move(thing)); };
  constexpr int32_t kSignOfCarousel = kFirst;
  add({{.ID = kSignOfCarousel,
        .IDmodel = content::kSignOfRide,
        .position = inWorld(park::kSignOfCarouselAt)}});

  Thing carousel =
      ride(kFirst + 1, Record::Type_ActionInteract, content::kCarousel, inWorld(park::kCarouselAt));
  carousel.boarding = 12;
  carousel.ride = 30;
  carousel.seats = 4;
  // Ties the ride to the sign added above by its ID, 20,000, so the two must go on using the same
  // constant.
  carousel.sign = kSignOfCarousel;
  carousel.notice = words::takeASeat;
  add(carousel);

  Thing swing =
      ride(kFirst + 2, Record::Type_ActionInteractOffline, content::kSwing, inWorld(park::kSwingAt));
  swing.boarding = 4;
  swing.ride = 20;
  swing.seats = 2;
  add(swing);

  // One row for each butterfly; the first point of a row is also where that butterfly starts, so
  // no row may be empty.
  const std::vector<engine::Vec3> ways[]{{at(-120, 30), at(-70, 70), at(-60, 140), at(-95, 40)},
                                         {at(70, 70), at(130, 40), at(150, 95), at(85, 95)},
                                         {at(20, -110), at(-40, -150), at(10, -210), at(60, -160)}};
  for (int i = 0; i < 3; ++i) {
    // The sum with i is an int, which braces refuse to narrow by themselves, hence the cast of the
    // model.
    Thing butterfly{{.ID = kFirst + 10 + i,
                     .type = Record::Type_CatchMove,
                     .IDmodel = int16_t(content::kButterflies + i),
                     .position = ways[i][0],
                     .v = 4,  // tenths of a unit in a step
                     .listMove = ways[i]}};
    // Worth 50, 75 and 100 coins for i = 0, 1 and 2.
    butterfly.worth = {Money::Coins, 50 + 25 * i};
    butterfly.comesBack = 45;
    add(butterfly);
  }

  Thing balloon{{.ID = kFirst + 20,
                 .type = Record::Type_CollectItem,
                 .IDmodel = content::kBalloonToFetch,
                 .position = at(33, -246)}};
  balloon.worth = {Money::Coins, 30};
  balloon.comesBack = 60;
  add(balloon);

  // The count must not exceed the places in kAppleTreesAt, which is read by the same index.
  for (int i = 0; i < 2; ++i) {
    Thing tree{{.ID = kFirstJob + i,
                .type = Record::Type_CollectJob,
                .IDmodel = content::kAppleTree,
                .position = inWorld(park::kAppleTreesAt[i]),
                .actionInteract = kPick,
                .time = 6,
                .angle = -1}};
    tree.asks = words::pickApples;
    tree.worth = {Money::Coins, 40};
    add(tree);
  }
});

}  // namespace server
