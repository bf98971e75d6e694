// Where people stand who come into a place: near the entrance, and not in each other.
#include "client/world/Arrival.h"

#include <algorithm>

#include "client/base/maps.h"
#include "client/characters/Mirel.h"
#include "client/net/ParkService.h"
#include "client/shell/Moment.h"
#include "client/world/Bus.h"
#include "client/world/GameScr.h"
#include "client/world/MapLoader.h"
#include "client/world/freePlace.h"
#include "client/world/loadingView.h"
#include "client/world/nearestPlace.h"
#include "client/world/standAlone.h"

using namespace engine;

static const At step(Moment::WorldThings, [] { Arrival::gI().settle(); });

void Arrival::begin(const std::vector<PlayerJoin>& others, Vec3 at) {
  reach(Moment::LetIn);
  isComing_ = true;
  marks_.clear();
  before_.clear();
  // Whoever has said where he comes is seen there at once, and nobody else takes that place.
  const bool isSeen = at != Vec3(0) && GameScr::gI().roomID < maps::kFirstOfServer;
  if (!isSeen)
    for (const PlayerJoin& each : others) before_.insert(each.ID);
  JOIN_POS_CUR = at == Vec3(0) ? placeOfOwn() : at;
}

void Arrival::standOn(std::vector<Vec3> marks) {
  stand(marks.front());
  marks_ = std::move(marks);
}

void Arrival::settle() {
  Mirel* const own = Mirel::own();
  if (!isComing_ || !own || !own->gameObj || MapLoader::gI().isWaiting() || Bus::gI().isAboard()) return;
  const Vec3 place = takePlace(JOIN_POS_CUR);
  placeOwn(place);
  own->setAngle(kToViewer);  // also where no loading view has turned him round
  ParkService::gI().doMove(place, kToViewer);
  standAlone();
}

// The view is mostly along z: who stands right behind somebody is hidden, and his name on the other's face.
static bool isInView(const Taken& taken, Vec3 place) {
  constexpr float kBehind = 46, kBeside = 9;
  return std::ranges::none_of(taken.people, [place](Vec3 other) {
    return std::abs(other.x - place.x) < kBeside && std::abs(other.z - place.z) < kBehind;
  });
}

// Several who come in at the same moment don't see each other yet. Those whom the server has let in before
// take their places first, here as on their own clients.
Vec3 Arrival::takePlace(Vec3 at) {
  constexpr float kFar = 200;
  isComing_ = false;
  Taken taken;
  int ahead = 0;
  for (const auto& [id, place] : GameScr::gI().others())
    if (place)
      taken.people.push_back(*place);
    else if (before_.contains(id))
      ++ahead;
  const auto isFree = [&](Vec3 place) { return taken.isFree(place) && isInView(taken, place); };
  const auto next = [&] {
    if (const auto mark = std::ranges::find_if(marks_, isFree); mark != marks_.end()) return *mark;
    return nearestPlace(at, kFar, [&](Vec3 place) { return isFree(place) && isOpen(place, at); })
        .value_or(at);
  };
  for (; ahead > 0; --ahead) taken.people.push_back(next());
  return next();
}
