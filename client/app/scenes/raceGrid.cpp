/*
 * Builds a track and puts a computer-driven car on each start position that the list of kinds
 * calls for; the destructor takes down the cars and then the track.
 */
#include "client/app/scenes/raceGrid.h"

#include "client/app/scenes/builtAssets.h"

using namespace engine;

RaceGrid::RaceGrid(int id, const std::vector<int>& kinds) {
  constexpr int kScene = 3, kPart = 1;
  RaceCarObj::setGravity();
  track = BuiltAsset{kScene, std::to_string(id)}.make();
  WayPoint& line = WayPoint::open(*track->find("Waypoints"));
  for (size_t i = 0; i < kinds.size(); ++i) {
    // The track needs a Pos_ object for each kind, counted from 0.
    const Object& place = *track->find("StartPostions/Pos_" + std::to_string(i));
    Object& model = BuiltAsset{kPart, std::to_string(kinds[i])}.make();
    model.setPosition(place.position());
    model.setRotation(place.rotation());
    RaceCarObj& car = RaceCarObj::make(model, kinds[i]);
    // Spaces the cars by 50: car 0 gets -150, car 3 gets 0 and car 5 gets 100.
    car.SetLapWP(line, float(i) * 50 - 150);
    car.autoDrive = car.isBeginRace = true;
    car.totalLap = 3;
    cars.emplace_back(car);
  }
}

RaceGrid::~RaceGrid() {
  // A car may be gone before the grid is, so each reference is tested.
  for (const auto& car : cars)
    if (car) car->DestroyCar(true);
  if (track) track->destroy();
}
