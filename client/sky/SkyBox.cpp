/*
 * Moves a map's day along: step() advances a position between 0 and 1 as the seconds change, and
 * show() hands it to the sky's material, the ambient light and the city's lamps. What the server
 * sends is kept in Skies, apart from the SkyBox, so created() can take up a length that came
 * earlier and step() can obey a fixed position. setTimeZone() derives speed and position anew from
 * the minute of the hour.
 */
#include "client/sky/SkyBox.h"

#include <algorithm>
#include <optional>

#include "client/net/Cmd_Message.h"
#include "client/net/GlobalMessageHandler.h"
#include "client/shell/Moment.h"
#include "client/sky/kinds.h"
#include "client/world/CityNight.h"
#include "client/world/Load.h"
#include "engine/core/Clock.h"
#include "engine/render/Renderer.h"
#include "engine/templates/Reader.h"

using namespace engine;

static const Registered<SkyBox> registered(
    "SkyBox",
    {field("sang", &SkyBox::sang), field("vang", &SkyBox::vang), field("lightMap", &SkyBox::lightMap),
     field("colors", &SkyBox::colors), field("tColors", &SkyBox::tColors), field("moon", &SkyBox::moon)});

static constexpr int kFastest = 60;  // a day of 24 minutes

namespace {
// What the server said last also holds in a place that is still loading. Where it stays one time of the day,
// it does so there alone.
struct Skies {
  Ref<SkyBox> current;
  std::optional<int32_t> length, fixed;
};
}  // namespace

static const At elsewhere(Moment::LetIn, [] { single<Skies>().fixed.reset(); });

SkyBox* SkyBox::current() { return single<Skies>().current.get(); }

void SkyBox::created() {
  OwnSky::created();
  single<Skies>().current = this;
  if (const auto length = single<Skies>().length) setTimeZone(*length);
  surroundings().moon = moon;
  if (colors.size() > 1) surroundings().ambientColor = colors[1];
}

// --- The clock

void SkyBox::step() {
  if (const auto fixed = single<Skies>().fixed) return show(float(*fixed));
  const std::tm now = gameClock().utcTime();  // some time zones have half hours
  // Several steps may fall into one second, so only a change of the second counts, and a longer
  // pause still adds just one speed_.
  if (std::exchange(curSec_, now.tm_sec) != now.tm_sec) time_ += speed_;
  if (time_ > 1) time_ = 0;
  show(time_);
  if (now.tm_min == 0) time_ = minutePhase(0);
}

// Needs speed_ and timeServer_ to be set already. With 60, speed_ is 1/1440 and minute 12 gives
// 720 seconds, so 0.5. With 1, whole is 0 and must not become a divisor.
float SkyBox::minutePhase(int minute) const {
  const int64_t whole = (int64_t(timeServer_) - 1) * 86'400;
  int64_t seconds = minute * (kFastest + 1 - int64_t(timeServer_)) * 60;
  if (whole != 0) seconds %= whole;
  return speed_ * float(seconds);
}

void SkyBox::setTimeZone(int32_t value) {
  // A value of 61 would divide by zero and a greater one would run the day backwards; the length
  // so far stays.
  if (value > kFastest) return;
  speed_ = float(1 / ((kFastest + 1 - double(value)) * 1440));
  timeServer_ = value;
  time_ = minutePhase(gameClock().utcTime().tm_min);
}

void SkyBox::allDayNightLong(int32_t value) {
  single<Skies>().fixed = value;
  show(float(value));  // it may come before the first step
}

// --- What goes with it

void SkyBox::show(float position) {
  if (!matSkyBox_) findSky();
  if (matSkyBox_) {
    matSkyBox_->set("_Exposure", vang.at(position));
    matSkyBox_->set("_CExposure", sang.at(position));
  }
  light(position);
  CityNight::gI().updateChangeCityMap(lightMap.at(position));
}

// Prefers the map's own Sky_Box and makes its material the scene's; otherwise it takes the one
// already there. If there is none, the next show() tries again.
void SkyBox::findSky() {
  const auto& map = Load::gI().mapObject;
  Object* const own = map ? map->find("Sky_Box") : nullptr;
  const auto* const renderer = own ? own->get<Renderer>() : nullptr;
  if (renderer && renderer->sharedMaterial()) surroundings().sky = renderer->sharedMaterial();
  matSkyBox_ = surroundings().sky;
}

// Expects tColors to ascend. With 0, 0.5 and 1, a time of 0.6 lies in the second stretch and mixes
// in 20% of its end colour. Past the last one the ambient colour stays.
void SkyBox::light(float time) const {
  for (size_t i = 0; i + 1 < std::min(colors.size(), tColors.size()); ++i) {
    if (time >= tColors[i + 1]) continue;
    const float part = (time - tColors[i]) / (tColors[i + 1] - tColors[i]);
    surroundings().ambientColor = glm::mix(colors[i], colors[i + 1], part);
    return;
  }
}

// --- From the server. A place without a day of its own keeps its light.

namespace {

struct DayLength {
  explicit DayLength(myReader& in) : value(in.ReadInt()) {}
  void apply() const {
    single<Skies>().length = value, single<Skies>().fixed.reset();
    if (SkyBox* const sky = SkyBox::current()) sky->setTimeZone(value);
  }
  int32_t value;
};

struct FixedSky {
  explicit FixedSky(myReader& in) : value(in.ReadInt()) {}
  void apply() const {
    single<Skies>().fixed = value;
    if (SkyBox* const sky = SkyBox::current()) sky->allDayNightLong(value);
  }
  int32_t value;
};

const GlobalMessageHandler::Rows rows{
    {Cmd_Message::CUSTOM_FUNCTION, {functionKinds::Sky, skyKinds::DayLength}, reads<DayLength>},
    {Cmd_Message::CUSTOM_FUNCTION, {functionKinds::Sky, skyKinds::Fixed}, reads<FixedSky>}};

}  // namespace
