/*
 * Runs the device's location service and passes its readings to the server. Two loops share it:
 * update runs each frame from an object made at the start and sends a single place or status,
 * while updateCurrentLocation is called by an open compass and takes the readings. isStart_ keeps
 * the service from being started twice, and isQuest keeps update from stopping it under a compass.
 */
#include "client/compass/LocationSV.h"

#include <array>
#include <charconv>
#include <cmath>

#include "client/compass/kinds.h"
#include "client/home/HouseScr.h"
#include "client/net/Cmd_Message.h"
#include "client/net/GlobalMessageHandler.h"
#include "client/net/GlobalService.h"
#include "client/shell/Moment.h"
#include "client/shell/ScreenManager.h"
#include "client/world/GameScr.h"
#include "engine/core/Loop.h"
#include "engine/device/Location.h"

using namespace engine;

using Status = Location::Status;

static constexpr float kEvery = 3;  // seconds

// An object of its own carries the behaviour, so update runs whichever screen shows.
static const At start(Moment::StartObjects, [] {
  struct Steps : Behaviour {
    void frame() override { LocationSV::gI().update(); }
  };
  Object::make("LocationSV").add<Steps>();
});

// Zeros at the end are dropped: 150.0 gives "150". The array has room for the longest such number,
// so the error code needn't be looked at.
std::string decimalText(float number) {
  constexpr int kDigits = 7;
  std::array<char, 32> text;
  const auto end =
      std::to_chars(text.data(), text.data() + text.size(), number, std::chars_format::general, kDigits).ptr;
  return {text.data(), end};
}

// --- The service

void LocationSV::startLocation() {
  // The mark is set even if the device doesn't allow the service, so a later call does nothing
  // until the mark is cleared.
  if (std::exchange(isStart_, true)) return;
  timeUpdateLocation_ = kEvery;  // the first reading counts at once
  if (location().allowed()) location().start(1, 1);
}

void LocationSV::stopLocation() {
  location().stop();
  isStart_ = false;
}

// One that was stopped is started again now and then; one that has failed stays so.
void LocationSV::updateCurrentLocation() {
  constexpr int kCount = 30, kTicks = 5;
  if (!location().allowed()) return;
  if (location().status() == Status::Stopped) {
    // Counts frames while stopped: tickLocation_ moves on every 30 frames and is 0 for 30 out of
    // 150. Only in those is a start tried, until the status changes.
    countUpdateLocation_ = (countUpdateLocation_ + 1) % kCount;
    if (countUpdateLocation_ == 0) tickLocation_ = (tickLocation_ + 1) % kTicks;
    if (tickLocation_ != 0) return;
    // Without this startLocation would take the service for started and return.
    isStart_ = false;
    startLocation();
  } else if (location().status() == Status::Running) {
    timeUpdateLocation_ += loop().frameSeconds();
    if (timeUpdateLocation_ < kEvery) return;
    timeUpdateLocation_ = 0;
    currentLocation = {location().latitude(), location().longitude()};
  }
}

// The haversine formula, with x as latitude, in doubles because the squares of such small angles
// are tiny. The result is cut, not rounded: 111.19 m gives 111.1.
double LocationSV::checkDistance2Location(Vec2 from, Vec2 to) {
  constexpr double kEarth = 6'371'000, kTenths = 10;
  const glm::dvec2 a = glm::radians(glm::dvec2(from)), b = glm::radians(glm::dvec2(to));
  const glm::dvec2 half = glm::sin((b - a) / 2.);
  const double part = half.x * half.x + std::cos(a.x) * std::cos(b.x) * half.y * half.y;
  const double way = 2 * std::atan2(std::sqrt(part), std::sqrt(1 - part)) * kEarth;
  return std::trunc(way * kTenths) / kTenths;
}

// --- What the server is told

void LocationSV::sendStatus() const {
  GlobalService::gI().sendLocationStatus(location().allowed(), int(location().status()), mockLocation_);
}

// Sends the last stored reading, which may be some seconds old; `type` becomes the kind of the
// request.
void LocationSV::sendQuest(int type, int quest, int step) const {
  GlobalService::gI().sendLocationQuest(decimalText(currentLocation.x), decimalText(currentLocation.y),
                                        address_, type, quest, step, mockLocation_);
}

// Once a run it tells where the player is, or that it can't.
void LocationSV::update() {
  if (isSendLocation_) {
    // Once the message is out, a service that no quest needs is stopped.
    if (!isQuest && isStart_) stopLocation();
  } else if (!location().allowed()) {
    // Marked as sent here too, so a refusal is told once, and a permission given later in the run
    // brings no place from here.
    isSendLocation_ = true;
    sendStatus();
  } else if (ScreenManager::gI().IsCurrent({singleIfMade<GameScr>(), singleIfMade<HouseScr>()})) {
    // The place waits until one of these two screens shows; one that was never made is not created
    // for the question.
    isSendLocation_ = true;
    GlobalService::gI().sendLocation(decimalText(currentLocation.x), decimalText(currentLocation.y), address_,
                                     mockLocation_);
  }
}

// Of the other kinds, 1 to 3 ask for nothing that this client does.
static const GlobalMessageHandler::Rows rows{
    {Cmd_Message::LOCATION, locationKinds::Status, [](Message&) { LocationSV::gI().sendStatus(); }},
    {Cmd_Message::LOCATION, locationKinds::Place, [](Message&) {}},
    {Cmd_Message::LOCATION, locationKinds::CheckMock, [](Message&) {}},
    {Cmd_Message::LOCATION, locationKinds::RemoveMock, [](Message&) {}}};
