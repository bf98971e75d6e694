#include "client/app/driving.h"

#include <cxxabi.h>

#include <cmath>
#include <memory>
#include <typeinfo>

#include "client/characters/Mirel.h"
#include "client/data/GameData.h"
#include "client/shell/Canvas.h"
#include "client/shell/Main.h"
#include "client/ui/Dialog.h"
#include "client/ui/MyScreen.h"
#include "client/ui/Popup.h"
#include "client/ui/Showcase.h"
#include "client/world/GameScr.h"
#include "client/world/Load.h"
#include "engine/driver/Driver.h"

template <class T>
static std::string className(const T* object) {
  if (!object) return {};
  int status = 0;
  std::unique_ptr<char, void (*)(void*)> name(
      abi::__cxa_demangle(typeid(*object).name(), nullptr, nullptr, &status), std::free);
  return status == 0 ? name.get() : typeid(*object).name();
}

// Where the own character stands, in whole units.
static std::string whole(float engine::Vec3::*part) {
  auto& own = Canvas::gI().mirel;
  return own && own->gameObj ? std::to_string(std::lround(own->GetPosition().*part)) : "";
}

void addGameStates(engine::Driver& driver) {
  driver.add("open", [](engine::Arguments& in) {
    const std::string name = in.word();
    std::string known;
    for (auto& each : Showcase::all()) {
      if (each.name == name) return each.open(), std::string();
      known += " " + each.name;
    }
    throw std::invalid_argument("no " + name + "; there are" + known);
  });
  driver.add("walk", [](engine::Arguments& in) {
    const auto x = float(in.number()), z = float(in.number());
    Mirel& own = *Canvas::gI().mirel;
    own.SetMoveTo({x, own.GetPosition().y, z}, -1, true);
    return "";
  });
  driver.addState("screen", [] { return className(Canvas::gI().currentScreen()); });
  driver.addState("popup", [] { return className(Canvas::gI().currentPopup); });
  driver.addState("dialog", [] { return className(Canvas::gI().currentDialog); });
  driver.addState("login", [] { return std::to_string(GameData::gI().currentStepLogin); });
  driver.addState("map", [] { return std::to_string(Load::gI().mapCurrent); });
  driver.addState("room", [] { return std::to_string(GameScr::gI().roomID); });
  driver.addState("x", [] { return whole(&engine::Vec3::x); });
  driver.addState("z", [] { return whole(&engine::Vec3::z); });
  driver.addState("players", [] { return std::to_string(Load::gI().everybody().size()); });
  driver.addState("fps", [] { return Main::main() ? Main::gI().fps : ""; });
}
