/*
 * Keeps the weather that server messages start and moves it on each frame. A message ends in
 * onWeather(), which fills either the one main effect or the list; the frame hook then has
 * updateWeather() load, place and end them. The other hooks thin out or empty the same two members
 * when the HUD restarts, the map is left or the board changes.
 */
#include "client/world/Weather.h"

#include <algorithm>

#include "client/base/maps.h"
#include "client/net/Cmd_Message.h"
#include "client/net/GlobalMessageHandler.h"
#include "client/shell/Canvas.h"
#include "client/shell/Moment.h"
#include "client/shell/StoredSettings.h"
#include "client/ui/MyScreen.h"
#include "client/world/Load.h"

using engine::Vec3;

static const At frame(Moment::ScreenFrame, [] { Weather::gI().updateWeather(); });
static const At restart(Moment::RestartHud, [] { Weather::gI().clearWeather(); });
static const At otherMap(Moment::MapLeft, [] { Weather::gI().reloadWeather(); });
static const At otherBoard(Moment::BoardChanges, [] { Weather::gI().clearWeatherTime(); });

bool Weather::isOpenAir(int map, bool isHome) {
  constexpr int kFirstHome = 101;
  // On a home screen 101, 111 and 121 are open without a look at the table; 102 is looked up.
  if (isHome && map >= kFirstHome && map % 10 == 1) return true;  // a yard
  return maps::of(map).isOpenAir;
}

void Weather::onWeather(int8_t type, int16_t ID, int16_t number, int16_t time, Vec3 position) {
  if (type == 0) {
    // This replaces a running main effect, whose destructor takes its object along.
    mainWeather.emplace(ID, number, time, position);
    return;
  }
  // A repeated message restarts the running effect instead of laying a second one over it. The
  // number isn't compared, so the first one stays in force.
  const auto same = std::ranges::find_if(listWeather, [&](const WeatherEffect& each) {
    return each.ID == ID && each.position == position && each.timeLive == time;
  });
  if (same != listWeather.end())
    same->reset();
  else
    listWeather.emplace_back(ID, number, time, position);
}

// Rain and snow stay outside, and off on weak devices.
static bool mayShow() {
  constexpr int kWeakest = 1, kWeak = 2;
  const int level = StoredSettings::gI().realLevelGraphics;
  const MyScreen* const screen = Canvas::gI().currentScreen();
  const bool isHome = screen && screen->kind == MyScreen::Kind::Home;
  return level != kWeakest && level != kWeak && Weather::isOpenAir(Load::gI().mapCurrent, isHome);
}

void Weather::updateWeather() {
  if (mainWeather && !mayShow()) {
    // The entry stays and its clock stands still, so it goes on once it may show again.
    mainWeather->desTroy();
  } else if (mainWeather) {
    mainWeather->update();
    // The entry of an ended effect stays too: isDestroy makes update() return before it could load
    // the object anew.
    if (mainWeather->isDestroy) mainWeather->desTroy();
  }
  for (auto& each : listWeather) each.update();
  std::erase_if(listWeather, [](const WeatherEffect& each) { return each.isDestroy; });
}

void Weather::reloadWeather() {
  if (mainWeather) mainWeather->desTroy();
  // What is still new has made no object yet and is kept whole. Of the others, those with a time
  // go, and endless ones lose just their object, which the next update makes again.
  std::erase_if(listWeather, [](const WeatherEffect& each) { return !each.isNew && each.timeLive > 0; });
  for (auto& each : listWeather)
    if (!each.isNew) each.desTroy();
}

void Weather::clearWeather() {
  mainWeather.reset();
  listWeather.clear();
}

void Weather::clearWeatherTime() {
  std::erase_if(listWeather, [](const WeatherEffect& each) { return each.timeLive > 0; });
}

// --- From the server

namespace {

struct NewWeather {
  // Members are initialised in the order of their declaration, so that must stay the order of the
  // message.
  explicit NewWeather(myReader& in)
      : type(in.ReadSByte()), ID(in.ReadShort()), number(in.ReadShort()), time(in.ReadShort()) {
    if (in.available() > 0) position = in.ReadShort3();
  }
  void apply() const { Weather::gI().onWeather(type, ID, number, time, position); }
  int8_t type;
  int16_t ID, number, time;
  Vec3 position{0};
};

const GlobalMessageHandler::Rows rows{{Cmd_Message::WEATHER_EFFECT_MAP, reads<NewWeather>}};

}  // namespace
