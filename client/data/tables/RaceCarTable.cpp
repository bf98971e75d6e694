/*
 * Puts the tracks into their maps, installs the result and answers look-ups by linear search.
 * Look-ups return copies, and a miss gives a default record instead of a null pointer.
 */
#include "client/data/tables/RaceCarTable.h"

#include <algorithm>

#include "client/data/GameData.h"
#include "client/data/tables/IconTables.h"

void RaceCarTable::File::publish() {
  // This has to come before maps is moved into the table. Tracks keep the file's order within a
  // map, and one whose map is not listed is dropped.
  for (Track& track : tracks) {
    const auto map = std::ranges::find(maps, track.indexMap, &RacingRoute::indexMap);
    if (map != maps.end()) map->listRoute.push_back(std::move(track.route));
  }
  RaceCarTable& table = *GameData::gI().raceCars;
  table.listRaceCarStat = std::move(cars);
  table.listRacingRouteMap = std::move(maps);
}

RaceCarStat RaceCarTable::getRaceCarStat(int32_t ID) const {
  const auto found = std::ranges::find(listRaceCarStat, ID, &RaceCarStat::ID);
  return found == listRaceCarStat.end() ? RaceCarStat() : *found;
}

RacingRoute RaceCarTable::getRacingMap(int32_t idMap) const {
  const auto found = std::ranges::find(listRacingRouteMap, int8_t(idMap), &RacingRoute::indexMap);
  return found == listRacingRouteMap.end() ? RacingRoute() : *found;
}

RacingRoute::Route RacingRoute::getRoute(int id) const {
  const auto found = std::ranges::find(listRoute, int16_t(id), &Route::indexRoute);
  return found == listRoute.end() ? Route() : *found;
}

static PictureOf pictureOf(int32_t icon) {
  if (icon == 0) return nullptr;  // there is no such map or track
  // The texture is looked up when the function is called, and the number is captured by value, so
  // the record may be gone by then.
  return [icon] { return IconTables::getTexturePar(icon); };
}
PictureOf RacingRoute::getIconMap() const { return pictureOf(icnMap); }
PictureOf RacingRoute::Route::getIconRoute() const { return pictureOf(icnRoute); }
