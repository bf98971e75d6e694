// What there is to do in the park.
#include "client/base/maps.h"
#include "server/Feature.h"
#include "server/Things.h"
#include "server/World.h"
#include "server/texts/world.h"

namespace server {

using Record = DynamicRecord;

static constexpr int kCarousel = 15101, kSwing = 15102, kButterfly = 15103, kAppleTree = 15106,
                     kBalloon = 15107, kSign = 15108;  // their models
static constexpr int16_t kSitting = 9, kPicking = 52;  // actions
static constexpr int32_t kFirst = 20'000, kFirstJob = 1'000'000'100;

// From the fountain, which stands in the middle.
static engine::Vec3 at(float x, float z) {
  const engine::Vec2 middle = maps::of(maps::kPark).at;
  return {middle.x + x, 0, middle.y + z};
}

static Record record(int32_t id, int8_t type, int model, engine::Vec3 position) {
  Record made;
  made.ID = id;
  made.type = type;
  made.IDmodel = int16_t(model);
  made.sizeModel = 10;  // as it was made
  made.position = position;
  return made;
}

static Thing ride(int32_t id, int8_t type, int model, engine::Vec3 position) {
  Thing made{record(id, type, model, position)};
  made.record.actionInteract = kSitting;
  made.asks = words::wouldYouLikeARide;
  made.invites = words::inviteForARide;
  return made;
}

static const Feature park([](World& world) {
  const auto add = [&](Thing thing) { world.things->add(maps::kPark, std::move(thing)); };
  constexpr int32_t kSignOfCarousel = kFirst;
  add({record(kSignOfCarousel, Record::Type_MapItem, kSign, at(50, 224))});

  Thing carousel = ride(kFirst + 1, Record::Type_ActionInteract, kCarousel, at(98, 190));
  carousel.boarding = 12;
  carousel.ride = 30;
  carousel.seats = 4;
  carousel.sign = kSignOfCarousel;
  carousel.notice = words::takeASeat;
  add(carousel);

  Thing swing = ride(kFirst + 2, Record::Type_ActionInteractOffline, kSwing, at(255, -80));
  swing.boarding = 4;
  swing.ride = 20;
  swing.seats = 2;
  add(swing);

  const std::vector<engine::Vec3> ways[]{{at(-120, 30), at(-70, 70), at(-60, 140), at(-95, 40)},
                                         {at(70, 70), at(130, 40), at(150, 95), at(85, 95)},
                                         {at(20, -110), at(-40, -150), at(10, -210), at(60, -160)}};
  for (int i = 0; i < 3; ++i) {
    Thing butterfly{record(kFirst + 10 + i, Record::Type_CatchMove, kButterfly + i, ways[i][0])};
    butterfly.record.v = 4;  // tenths of a unit in a step
    butterfly.record.listMove = ways[i];
    butterfly.worth = {Money::Coins, 50 + 25 * i};
    butterfly.comesBack = 45;
    add(butterfly);
  }

  Thing balloon{record(kFirst + 20, Record::Type_CollectItem, kBalloon, at(58, -210))};
  balloon.worth = {Money::Coins, 30};
  balloon.comesBack = 60;
  add(balloon);

  for (int i = 0; i < 2; ++i) {
    Thing tree{record(kFirstJob + i, Record::Type_CollectJob, kAppleTree, at(i ? -200.f : -108.f, 244))};
    tree.record.time = 6;
    tree.record.actionInteract = kPicking;
    tree.record.angle = -1;
    tree.asks = words::pickApples;
    tree.worth = {Money::Coins, 40};
    add(tree);
  }
});

}  // namespace server
