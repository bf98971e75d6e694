#include "client/social/onSite.h"

#include <cmath>

#include "client/base/maps.h"
#include "client/cars/CarObj.h"
#include "client/characters/Mirel.h"
#include "client/characters/PetOnShow.h"
#include "client/characters/WornPart.h"
#include "client/pets/PetManager.h"
#include "client/shell/Main.h"
#include "client/ui/Borrowed.h"
#include "client/world/Figure.h"
#include "client/world/Load.h"
#include "client/world/MapPath.h"
#include "client/world/Weather.h"
#include "client/world/borrow.h"
#include "engine/physics/Collider.h"
#include "engine/render/Light.h"

std::unique_ptr<Mirel> makePerson(int32_t id, const std::string& name, int8_t gender,
                                  const std::vector<WornPart>& parts) {
  auto who = std::make_unique<Mirel>(id, name);
  who->gender = gender;
  for (const WornPart& each : parts)
    if (auto part = each.make()) who->clothes.addSeri(std::move(part));
  return who;
}

static constexpr int kSunAside = 35;  // of the viewer, behind whom it stands

void borrowSite(Borrowed& by) {
  by.onReturn([] {
    if (auto* const pets = engine::singleIfMade<PetManager>()) pets->clearPetShowInfo();
  });
  hidePeople(by);
  hideThings(by);  // a balloon would stand right before the camera
  turnSun(by, float(towardsCamera() + 180 + kSunAside));
  borrowCamera(by, CameraPlayer::Type_None);  // until it knows whom to look at
  CameraPlayer* const camera = CameraPlayer::gI();
  if (!camera) return;
  camera->lockCamera = true;
  camera->canRotateCamera = false;
}

int towardsCamera() {
  CameraPlayer* const camera = CameraPlayer::gI();
  return int(camera ? camera->object().euler().y : 0) + 180;
}

void showPetBeside(engine::Vec3 place, const std::optional<PetOnShow>& pet) {
  constexpr engine::Vec3 kBeside{-16, 0, -8}, kBefore{-9, 0, 2};  // a narrow window has less room
  if (!pet) return PetManager::gI().clearPetShowInfo();
  const int angle = towardsCamera();
  const engine::Vec3 away = Main::isShortScreen() ? kBefore : kBeside;
  PetManager::gI().loadPetShowInfo(*pet, place + engine::fromEuler({0, angle, 0}) * away, angle);
}

static bool isOutdoors() {
  const int map = Load::gI().mapCurrent;
  return Weather::isOpenAir(map, maps::isHome(map));
}

// --- A place where nothing hides whom one looks at

static bool hasRoom(engine::Vec3 place, float around) {
  constexpr int kTurn = 45;
  for (int way = 0; way < 360; way += kTurn)
    if (!MapPath::gI().CheckClear(place, place + engine::fromEuler({0, way, 0}) * engine::Vec3(0, 0, around)))
      return false;
  return true;
}

static engine::Vec3 placeOfCar(engine::Vec3 who, float angle) {
  constexpr engine::Vec3 kBehind{8, 0, -35};
  return who + engine::fromEuler({0, angle, 0}) * kBehind;
}

static bool hasRoomForCar(engine::Vec3 place) {
  constexpr float kAround = 28;
  return hasRoom(place, kAround);
}

// Where a wall or a thing stands, there is none.
void showCarBeside(const Mirel& who) {
  constexpr int kTurned = 50;
  if (!who.car || !who.isShowModel || who.car->isActive() || !isOutdoors()) return;
  const engine::Vec3 place = placeOfCar(who.GetPosition(), who.gameObj->euler().y);
  if (MapPath::gI().ready && !hasRoomForCar(place)) return;
  who.car->isMe = false;  // it only stands there
  who.car->object().setParent(nullptr);
  who.car->SetPosition(place, who.GetAngle() + kTurned);
  who.car->Active();
}

constexpr engine::Vec3 kCamera{21, 0, -CameraPlayer::kFromFigure};  // from whom it shows

struct Site {
  engine::Vec3 place;
  float yaw;                       // of the camera
  float away = 1;                  // so many times as far as usual it stands at most
  uint8_t most = MapPath::DO_BOI;  // what may lie between, see MapPath
};

// Things are somewhat wider than what they take of the floor.
static bool isSeen(const Site& site, float around) {
  const engine::Quat turn = engine::fromEuler({0, site.yaw, 0});
  for (float side = -around; side <= around; side += around / 2) {
    const engine::Vec3 from = kCamera * site.away + engine::Vec3(side / 3, 0, 0);
    if (!MapPath::gI().CheckClear(site.place + turn * engine::Vec3(side, 0, 0), site.place + turn * from,
                                  site.most))
      return false;
  }
  return true;
}

static bool fits(const Site& site, float around, bool hasCar) {
  return isSeen(site, around) && (!hasCar || hasRoomForCar(placeOfCar(site.place, site.yaw + 180)));
}

// The nearest one on this side of the walls, with as little turning as can be.
static std::optional<Site> findSite(const Site& from, float around, bool hasCar) {
  constexpr float kStep = 16, kFarthest = 160, kTurn = 45, kLevel = 8;
  const auto& [place, yaw, cameraAway, most] = from;
  const float ground = Load::RayCastToY(place).y;  // who sits is above it
  for (float away = 0; away <= kFarthest; away += kStep)
    for (float way = 0; way < (away > 0 ? 360 : kTurn); way += kTurn) {
      const engine::Vec3 there = place + engine::fromEuler({0, yaw + way, 0}) * engine::Vec3(0, 0, away);
      const bool isNear = MapPath::gI().CheckClear(place, there, MapPath::DO_VAT) &&
                          std::abs(Load::RayCastToY(there).y - ground) <= kLevel;
      if (!isNear || !hasRoom(there, around)) continue;
      for (const float turned : {0.f, kTurn, -kTurn, 2 * kTurn, -2 * kTurn, 3 * kTurn, -3 * kTurn, 4 * kTurn})
        if (const Site site{there, yaw + turned, cameraAway, most}; fits(site, around, hasCar)) return site;
    }
  return {};
}

static Site findSite(const Site& from, bool hasCar) {
  constexpr float kWide = 24, kNarrow = 12;  // some homes are full
  if (!MapPath::gI().ready) return from;
  if (hasCar)
    if (const auto site = findSite(from, kWide, true)) return *site;
  // Furniture gives way. Outside the room, plants and a fence would stand before them.
  const bool isRoom = maps::isHome(Load::gI().mapCurrent) && !isOutdoors();
  for (const float away : {from.away, 1.f}) {  // some are small
    for (const float around : {kWide, kNarrow})
      if (const auto site = findSite({from.place, from.yaw, away}, around, false)) return *site;
    if (isRoom)
      if (const auto site = findSite({from.place, from.yaw, away, MapPath::DO_VAT}, kNarrow, false))
        return *site;
  }
  return from;
}

// --- A picture in which no lamp and no gate grows out of the head

struct Tall {
  engine::Vec3 place;
  float half, high;
};

static std::vector<Tall> tallThings() {
  std::vector<Tall> all;
  engine::Object* const map = Load::gI().mapObject.get();
  if (!map) return all;
  map->visit([&](engine::Object& each) {
    if (each.name == "lamp") all.push_back({each.position(), 5, 57});
    const auto* const gate = each.tag == "shop" ? each.get<engine::BoxCollider>() : nullptr;
    if (gate) all.push_back({each.position(), gate->size().x / 2, gate->size().y});
  });
  return all;
}

// How many of them are neither clear of the head nor wholly behind it.
static int countAtHead(const std::vector<Tall>& things, const Site& site) {
  constexpr float kHead = 7.2f, kGap = 1.8f, kEyes = 25, kHair = 5;  // the last: above the camera's height
  const engine::Quat back = glm::inverse(engine::fromEuler({0, site.yaw, 0}));
  int count = 0;
  for (const Tall& each : things) {
    const engine::Vec3 there = back * (each.place - site.place) - kCamera;  // as the camera sees it
    const float size = -kCamera.z / there.z;                                // beside the head
    if (size <= 0 || size >= 1) continue;
    const float aside = std::abs(there.x * size + kCamera.x), half = each.half * size,
                high = (there.y + each.high - kEyes) * size;
    const bool isBehind = aside + half < kHead && high < kHair;
    const bool isClear = aside - half > kHead + kGap;
    if (!isBehind && !isClear) ++count;
  }
  return count;
}

static Site turnFromTallThings(const Site& site, bool hasCar) {
  constexpr float kStep = 2, kMost = 20, kAround = 12;
  const std::vector<Tall> things = tallThings();
  Site best = site;
  int fewest = countAtHead(things, site);
  for (float turned = kStep; turned <= kMost; turned += kStep)
    for (const float yaw : {site.yaw + turned, site.yaw - turned}) {
      Site other = site;
      other.yaw = yaw;
      const int count = countAtHead(things, other);
      if (count < fewest && fits(other, kAround, hasCar)) best = other, fewest = count;
    }
  return best;
}

std::unique_ptr<Figure> standBeforeCamera(std::unique_ptr<Mirel> who, engine::Vec3 place,
                                          const std::optional<PetOnShow>& pet, bool hasCar, float farthest) {
  CameraPlayer* const camera = CameraPlayer::gI();
  if (camera) {
    const bool isWithCar = hasCar && isOutdoors();
    const Site here{place, camera->object().euler().y, farthest / CameraPlayer::kFromFigure};
    const Site site = turnFromTallThings(findSite(here, isWithCar), isWithCar);
    place = site.place;
    camera->object().setEuler({camera->object().euler().x, site.yaw, 0});
    if (engine::Light* const sun = engine::Surroundings::light())
      sun->object().setEuler({sun->object().euler().x, site.yaw + kSunAside, 0});
  }
  auto figure = std::make_unique<Figure>(std::move(who), Load::RayCastToY(place), towardsCamera());
  showPetBeside(place, pet);
  if (!camera) return figure;
  camera->SetTarget(&figure->mirel().body.GetCameraTarget());
  if (camera->currentType != CameraPlayer::Type_Profile) camera->setCamera(CameraPlayer::Type_Profile);
  return figure;
}
