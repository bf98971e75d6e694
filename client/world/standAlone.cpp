// Who tap the same spot at the same moment know nothing of each other's way, and a free place that each
// looked for before is the same one.
#include "client/world/standAlone.h"

#include "client/characters/Mirel.h"
#include "client/shell/Moment.h"
#include "client/world/Show.h"
#include "client/world/freePlace.h"
#include "engine/core/Loop.h"
#include "engine/core/Singles.h"

using namespace engine;

namespace {

struct Standing {
  float since = -1;  // seconds; -1: the place is its own
  float shared = 0;  // for so long with somebody else
};

}  // namespace

void standAlone() { single<Standing>() = {.since = kStepSeconds}; }

// Whoever comes second steps aside, and of two who come at once the one with the higher id. The other one
// does so when nobody has. Several may do so at the same moment, each to a place of his own.
static void stepAside() {
  constexpr float kNews = 1, kAtOnce = 0.4f, kAtLast = 3;  // seconds
  auto& [since, shared] = single<Standing>();
  Mirel* const own = Mirel::own();
  if (!own || !own->gameObj || own->toPlayer || own->tellsPlace || Show::isOn()) return void(since = -1);
  if (own->isWaitMove) since = shared = 0;
  const bool isBusy = own->action != own->standAction || own->nextAction != 0 || own->isWaitForAction;
  if (since < 0 || isBusy || own->isWaitMove || own->parentObj) return;

  const Vec3 here = own->GetPosition();
  const Mirel* const other = whoIsIn(here, *own);
  const bool hasJustCome = since == 0;
  since += kStepSeconds;
  if (!other && since > kNews) since = -1;
  if (!other || other->isWaitMove) return void(shared = 0);
  shared += kStepSeconds;
  const bool isFirst = own->ID < other->ID && !other->isNPC();
  if (!hasJustCome && shared < (isFirst ? kAtLast : kAtOnce)) return;
  const Vec3 room = placeAside(*own);
  since = -1;
  if (room != here) own->SetMoveTo(room, own->GetLookAngle(), true);
}
static const At step(Moment::WorldRides, stepAside);
static const At left(Moment::PlaceLeft, [] { single<Standing>() = {}; });
