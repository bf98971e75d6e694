// Everybody gets a car, and the computer drives those that are left.
#include "client/racing/RaceScr.h"

#include <algorithm>

#include "client/data/GameData.h"
#include "client/data/MyAsset.h"
#include "client/data/assetIds.h"
#include "client/data/tables/PartTable.h"
#include "client/racing/RaceHud.h"
#include "client/racing/RaceService.h"
#include "client/racing/lanes.h"
#include "client/ui/popups/MsgPopup.h"
#include "client/world/GameScr.h"
#include "client/world/Load.h"
#include "client/world/MapLoader.h"
#include "engine/core/Loop.h"
#include "engine/render/SpriteRenderer.h"

using namespace engine;

static constexpr size_t kRacers = 6;  // with those of the computer

// --- Who drives what

namespace {

struct CarModel {
  int16_t id = 0;
  std::shared_ptr<MyAsset> asset;  // none: it can't be had
};

// The own one, or else the one that everybody can drive.
CarModel carOf(const Mirel& driver) {
  const SeriPartPtr own = driver.clothes.getSeriByZorder(ItemPart::XE_HOI);
  for (const int16_t id : {own ? own->idPart : assetIds::kFirstCar, assetIds::kFirstCar}) {
    const auto part = GameData::gI().parts->getPart(id);
    auto asset = part ? Body::modelOf(*part) : nullptr;
    if (asset && !asset->error) return {id, std::move(asset)};
  }
  return {};
}

}  // namespace

// Each client has its own character first, so the start places go by the server's list. Who is not in it
// stands behind.
void RaceScr::listRacers() {
  constexpr int32_t kNobody = -1;
  std::vector<int32_t>& ids = start_.racers;
  std::erase(ids, kNobody);
  const auto isFiller = [](int32_t id) { return id < 0; };
  drivesFillers_ = std::ranges::none_of(ids, isFiller);
  for (const Mirel* const each : Load::gI().everybody())
    if (std::ranges::count(ids, each->ID) == 0) ids.push_back(each->ID);
  while (drivesFillers_ && ids.size() < kRacers) ids.push_back(RaceFillers::newId(ids));
  std::vector<int32_t> fillers;
  std::ranges::copy_if(ids, std::back_inserter(fillers), isFiller);
  fillers_ = std::make_unique<RaceFillers>(fillers);
  // The standings name them also to whoever has seen nothing of the race.
  for (const auto& each : fillers_->listNPCRace) known_[each->ID] = {each->ID, each->name};
}

std::vector<RaceScr::Racer> RaceScr::findRacers() const {
  std::vector<Racer> racers;
  for (size_t i = 0; i < start_.racers.size(); ++i)
    if (Mirel* const driver = Load::gI().getMirel(start_.racers[i])) racers.push_back({driver, int(i)});
  return racers;
}

// --- Onto the track

void RaceScr::BeginRace() {
  constexpr float kPatience = 50, kForRivals = 30;
  const std::vector<Racer> racers = findRacers();
  const auto isComing = [](int32_t id) { return GameScr::gI().isComing(id); };
  bool isThere = !MapLoader::gI().isWaiting() && track_->isLoaded() &&
                 std::ranges::none_of(start_.racers, isComing),
       isLost = track_->isLost() || (timeLoading_ += kStepSeconds) > kPatience;
  for (const Racer& each : racers) {
    const CarModel car = carOf(*each.driver);
    isLost = isLost || !car.asset;
    isThere = isThere && car.asset && car.asset->GetAsset();
  }
  if (drivesFillers_ && timeLoading_ < kForRivals) isThere = isThere && fillers_->areDressed();
  if (isLost || (isThere && !track_->place())) return giveUp();
  if (!isThere) return;
  MsgPopup::gI().endNoWait();  // the own character stands before it
  for (const Racer& each : racers) CreateNewCar(each, false);
  phase_ = Phase::Placed;
}

void RaceScr::CreateNewCar(const Racer& racer, bool isBot) {
  const auto [id, asset] = carOf(*racer.driver);
  Object& model = instantiate(*asset->GetAsset());
  const Object& start = track_->start(size_t(racer.slot));
  model.setPosition(start.position());
  model.setRotation(start.rotation());

  RaceCarObj& car = RaceCarObj::make(model, id);
  car.IDPlayer = racer.driver->ID;
  car.totalLap = totalLap;
  car.autoDrive = isBot && drivesFillers_;
  car.isBeginRace = clock.isRun;
  car.isMe = racer.driver->isOwn();
  racer.driver->tag.destroyCircleDance();
  racer.driver->tag.destroyCircleWaitRoom();
  car.setPlayer(*racer.driver);
  car.SetLapWP(track_->line(), -lanes::beside(racer.slot));
  car.rank = racer.slot;
  raceCars.emplace_back(car);
  const int32_t team = start_.isTeam ? racer.driver->team : -1;
  known_[car.IDPlayer] = {car.IDPlayer, racer.driver->name, int8_t(racer.slot), car.isMe, team};
  RaceHud::gI().addRacer(known_[car.IDPlayer]);
  if (car.isMe) takeCar(car);
}

void RaceScr::takeCar(RaceCarObj& car) {
  currentCar = car;
  car.canBoost = true;
  car.moved = [&car](Vec3 position, Vec3 angles, Vec3 velocity) {
    RaceService::gI().SendCarData({car.checkPoint, car.lap, car.raceDis}, position, angles, velocity);
  };
  if (!camera_) return;
  camera_->target = car.object();
  car.bumped = [camera = camera_](float change) {
    if (camera) camera->AddForce(change);
  };
}

// --- Those of the computer

// Each has its car when it is dressed.
void RaceScr::loadFillers() {
  if (!fillers_) return;
  for (auto& each : fillers_->listNPCRace) {
    const Racer racer{each.get(), int(std::ranges::find(start_.racers, each->ID) - start_.racers.begin())};
    if (getRaceCar(each->ID) || !each->body.finishLoading()) continue;
    if (const CarModel car = carOf(*each); car.asset && car.asset->GetAsset()) CreateNewCar(racer, true);
  }
}

// --- Finding and losing them

Ref<RaceCarObj> RaceScr::getRaceCar(int32_t id) const {
  const auto found =
      std::ranges::find_if(raceCars, [id](const auto& each) { return each && each->IDPlayer == id; });
  return found == raceCars.end() ? nullptr : *found;
}

void RaceScr::playerGone(int32_t id) {
  const Ref<RaceCarObj> car = heard(id);
  if (!car) return;
  car->DestroyCar(true);
  std::erase_if(raceCars, [](const auto& each) { return !each; });
}

// Of those who turn back the server says nothing. Others were only called away, and drive on.
void RaceScr::hideSilent() {
  for (const auto& car : std::vector(raceCars)) {
    if (!car->isSilent()) continue;
    car->hideCar();
    silent_.push_back(car);
    std::erase(raceCars, car);
  }
}

Ref<RaceCarObj> RaceScr::heard(int32_t id) {
  const auto found =
      std::ranges::find_if(silent_, [id](const auto& each) { return each && each->IDPlayer == id; });
  if (found == silent_.end()) return getRaceCar(id);
  const Ref<RaceCarObj> car = *found;
  silent_.erase(found);
  car->Active();
  RaceHud::gI().addRacer(known_[id]);
  return raceCars.emplace_back(car);
}
