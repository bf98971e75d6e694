#include "client/app/scenes/raceGrid.h"

#include <stdexcept>

#include "client/app/scenes/builtAssets.h"
#include "engine/resources/Pack.h"
#include "engine/templates/Template.h"

using namespace engine;

static Object& make(int kind, int id) {
  const std::string name = std::to_string(id);
  const PackPtr pack = openPack(BuiltAsset{kind, name}.bytes());
  const TemplatePtr made = pack ? pack->load<Template>(name) : nullptr;
  if (!made) throw std::invalid_argument("there is no model " + name);
  return instantiate(*made);
}

RaceGrid::RaceGrid(int id, int firstCar) {
  constexpr int kScene = 3, kPart = 1, kCars = 6;
  RaceCarObj::setGravity();
  track = make(kScene, id);
  WayPoint& line = WayPoint::open(*track->find("Waypoints"));
  for (int i = 0; i < kCars; ++i) {
    const Object& place = *track->find("StartPostions/Pos_" + std::to_string(i));
    Object& model = make(kPart, firstCar + i);
    model.setPosition(place.position());
    model.setRotation(place.rotation());
    RaceCarObj& car = RaceCarObj::make(model, firstCar + i);
    car.SetLapWP(line, float(i) * 50 - 150);
    car.autoDrive = car.isBeginRace = true;
    car.totalLap = 3;
    cars.emplace_back(car);
  }
}

RaceGrid::~RaceGrid() {
  for (const auto& car : cars)
    if (car) car->DestroyCar(true);
  if (track) track->destroy();
}
