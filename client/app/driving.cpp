/*
 * Teaches the engine's driver the commands and states of this game, so that lines of text can play
 * it. Commands go a player's ways: a point of the world becomes a pixel and then the driver's own
 * tap, and a journey is asked of the server. What takes time runs frames through waitUntilThere
 * and looks afterwards whether it worked; a failure is thrown with a text that says what stood in
 * the way. States are read from the client when asked for, and create and go rely on them too. All
 * is registered by addGameStates.
 */
#include "client/app/driving.h"

#include <cxxabi.h>

#include <charconv>
#include <cmath>
#include <memory>
#include <stdexcept>
#include <string>
#include <typeinfo>

#include "client/app/inStep.h"
#include "client/app/seenPeople.h"
#include "client/base/layers.h"
#include "client/base/maps.h"
#include "client/characters/Mirel.h"
#include "client/data/GameData.h"
#include "client/net/Answer.h"
#include "client/net/GlobalService.h"
#include "client/net/ParkService.h"
#include "client/net/Session.h"
#include "client/shell/Canvas.h"
#include "client/shell/Main.h"
#include "client/shell/TouchPad.h"
#include "client/ui/Dialog.h"
#include "client/ui/MyScreen.h"
#include "client/ui/Popup.h"
#include "client/ui/Showcase.h"
#include "client/ui/popups/AutoHidePopup.h"
#include "client/ui/popups/FadeScreen.h"
#include "client/ui/popups/InfoPopup.h"
#include "client/ui/popups/MsgPopup.h"
#include "client/world/Bus.h"
#include "client/world/GameScr.h"
#include "client/world/Load.h"
#include "client/world/Taps.h"
#include "engine/driver/Driver.h"
#include "engine/physics/Collider.h"
#include "engine/render/Camera.h"
#include "engine/render/MeshRenderer.h"
#include "engine/ui/Input.h"
#include "engine/ui/Label.h"
#include "engine/ui/spaces.h"

// Names the class that the object really has, not the T of the pointer, as long as T has virtual
// functions. Null gives an empty text.
template <class T>
static std::string className(const T* object) {
  if (!object) return {};
  int status = 0;
  // The readable name comes from malloc, so free has to release it. If it can't be made, the raw
  // name is returned.
  std::unique_ptr<char, void (*)(void*)> name(
      abi::__cxa_demangle(typeid(*object).name(), nullptr, nullptr, &status), std::free);
  return status == 0 ? name.get() : typeid(*object).name();
}

// Where the own character stands, in whole units.
static std::string whole(float engine::Vec3::*part) {
  // The caller picks x or z by a pointer to the member. Halves are rounded away from zero, so 12.5
  // becomes 13; before the character has an object, the text is empty.
  auto& own = Canvas::gI().mirel;
  return own && own->gameObj ? std::to_string(std::lround(own->GetPosition().*part)) : "";
}

// The camera whose picture shows: that of the world, or of a screen with one of its own.
static const engine::Camera& eye() {
  // The world's camera has to exist. Another one wins if it is enabled, shows perspective, draws
  // to the screen itself and lies strictly higher; at equal depth the world's stays.
  const engine::Camera* top = Main::gI().camera.get();
  for (const engine::Camera* each : engine::allCameras())
    if (each->enabled() && !each->orthographic && !each->target && each->depth > top->depth) top = each;
  return *top;
}

// A tap of a finger on a point of the world, where one sees it.
static std::string tapAt(engine::Driver& driver, engine::Vec3 point) {
  const engine::Vec3 seen = eye().toScreen(point);
  const engine::Vec2 pixel(seen);
  const engine::Vec2 size = engine::screenSize();
  // A z of 0 or less is not in front of the camera, though x and y may look usable. At a width of
  // 1920, the last x that counts is just below 1920.
  if (seen.z <= 0 || pixel.x < 0 || pixel.y < 0 || pixel.x >= size.x || pixel.y >= size.y)
    throw std::invalid_argument("it is out of sight");
  // The interface takes a tap before the world does. A TouchPad is the one thing that may lie
  // there.
  const engine::Object* const touched = engine::topmostAt(pixel);
  if (touched && !touched->get<TouchPad>())
    throw std::invalid_argument("it is covered by " + touched->path());
  // The tap command counts in the pointer's space, not in that of the camera's pixels.
  const engine::Vec2 place = engine::pointerFromScreen(pixel);
  // Cuts off the ok with which the inner answer begins.
  return driver.answer("tap " + std::to_string(place.x) + " " + std::to_string(place.y)).substr(2);
}

static bool isTapped(const engine::Object& object, engine::Vec3 point) {
  const auto tapped = Taps::touchedBy(engine::Vec2(eye().toScreen(point)));
  // The tap may hit a part of the object, or something above it that has the collider for both.
  return tapped && (tapped->object.isBelow(object) || object.isBelow(tapped->object));
}

// Its middle, or beside that what one sees of it.
static engine::Vec3 placeToTap(engine::Object& object) {
  const auto* const collider = object.get<engine::BoxCollider>();
  const engine::Vec3 middle = collider ? object.toWorld(collider->center()) : object.position();
  // With a screen's own camera in front, the test by isTapped is left out and the middle is taken
  // as it is.
  if (&eye() != Main::gI().camera.get() || isTapped(object, middle)) return middle;
  const engine::Object* seen = &object;  // or that at which it is the place to tap, as at a car
  while (seen->parent() && !seen->getFirstBelow<engine::MeshRenderer>()) seen = seen->parent();
  // Tries five points of each mesh's box and takes the first that a tap reaches. For a box 10 wide
  // around x = 50 these are its centre, then x = 54 and 46, then one higher up and one further
  // along z. They stay inside the edges, at 0.4 of the size from the centre.
  for (const auto* each : seen->getBelow<engine::MeshRenderer>(false)) {
    const engine::Bounds box = each->bounds();
    for (const engine::Vec3 part : {engine::Vec3(0), {0.4f, 0, 0}, {-0.4f, 0, 0}, {0, 0.4f, 0}, {0, 0, 0.4f}})
      if (const engine::Vec3 point = box.center() + part * box.size(); isTapped(object, point)) return point;
  }
  // Nothing was reached. Whether the middle can be tapped is left to tapAt, which throws if it is
  // out of sight or covered.
  return middle;
}

// Whoever taps a person or a thing on the way hasn't said where to go.
static std::string walkTo(engine::Driver& driver, engine::Vec3 place) {
  const Mirel& own = *Mirel::own();
  const auto tapped = Taps::touchedBy(engine::Vec2(eye().toScreen(place)));
  // Where the tap meets nothing, it counts as ground and isn't refused below.
  const bool isGround = !tapped || tapped->object.layer == layers::Ground;
  const std::string path = tapped ? tapped->object.path() : "";  // the tap may lead away from it
  // Has to be read before the tap, which may change it.
  const engine::Vec3 goal = own.GetGoal();
  const std::string answer = tapAt(driver, place);
  // A tap on a thing or a person is still fine if it made the character set out or gave a new
  // goal. The complaint comes when neither happened.
  if (!isGround && !own.isSettingOut() && own.GetGoal() == goal)
    throw std::invalid_argument("nobody walks: the tap is on " + path);
  return answer;
}

// Nothing that was asked for is still to come, and nothing covers the place.
static bool isThere() {
  const Orders& orders = Session::Game().orders;
  const bool isAsked = orders.areUnderWay(Orders::Kind::Question) || orders.areUnderWay(Orders::Kind::Opens);
  // Four things have to hold together: no question or opening under way, a known place, a screen
  // that isn't fading, and no ride on the bus being joined.
  return !isAsked && Answer::place() && FadeScreen::gI().fade == FadeScreen::Idle && !Bus::gI().isJoinBus;
}

// Ends sooner when there is something to read on the way, as for whoever is refused or loses the line.
static void waitUntilThere(engine::Driver& driver) {
  constexpr double kLongest = 60;  // seconds
  driver.runUntil(kLongest, [] {
    // The end of the wait doesn't mean arrival, so the callers ask again and throw notThere if
    // need be.
    const bool isStopped = MsgPopup::gI().isOpen && InfoPopup::gI().isCurrent();
    return isThere() || isStopped || !Session::Game().isConnected();
  });
}

// Made for the caller to throw. If a message is in front, its text is added, as that is mostly why
// the journey failed.
static std::runtime_error notThere() {
  const InfoPopup& message = InfoPopup::gI();
  return std::runtime_error("one isn't there" +
                            (message.isCurrent() ? ", and reads: " + message.txtInfo->text() : ""));
}

// Three cases: the player of this name is at home already and nothing is to do, another one is and
// that is refused, or the creation screen is open and gets filled in.
static void create(engine::Driver& driver, const std::string& name) {
  const std::string creation = "/Canvas/PanelGeneral/CreateCharScr/Bg";
  const auto isAtHome = [&driver] { return Answer::place() && driver.state("screen") == "HouseScr"; };
  // Runs one line as if it had been typed, and stops the whole creation at the first that doesn't
  // answer ok.
  const auto need = [&driver](const std::string& line) {
    if (const std::string answer = driver.answer(line); !answer.starts_with("ok"))
      throw std::runtime_error(line + ": " + answer);
  };
  // Either screen may come first, depending on whether this device has a player.
  driver.runUntil(60, [&] { return isAtHome() || driver.state("screen") == "CreateCharScr"; });
  if (isAtHome() && Mirel::own()->name == name) return;  // since an earlier run
  if (isAtHome()) throw std::invalid_argument("this is " + Mirel::own()->name + "'s device");
  // The order matters: the popup has to be gone and the field active before it is tapped, and the
  // tap has to come before the typing, which goes to the field.
  for (const std::string& line :
       {std::string("wait 60 popup=none"), "wait 60 active " + creation + "/Name",
        "tap " + creation + "/Name", "type " + name, "tap " + creation + "/BgBot/CreatePlayerBtn"})
    need(line);
  waitUntilThere(driver);
  if (!isAtHome()) throw notThere();
  need("wait 60 popup=none");
}

static void setOut(const std::string& where) {
  int room = 0;
  const char* const end = where.data() + where.size();
  // A room is a word that is a number to its last sign. 12 is one, while 12a and mapsv12 are
  // passed on as gates.
  if (std::from_chars(where.data(), end, room) != std::from_chars_result{end, std::errc()})
    return GameScr::gI().doJoin(where);
  const Mirel* const own = Mirel::own();
  // In the same place the character keeps its position; coming from elsewhere, zero is sent, since
  // the old position belongs to another map.
  const bool isHere = own && own->gameObj && Load::gI().mapCurrent == room;
  GlobalService::gI().doGetHandler(Canvas::PARK_TYPE);
  ParkService::gI().doJoin(room, -1, isHere ? own->GetPosition() : engine::Vec3(0));
  MsgPopup::gI().startWaiting();  // as by any way: the camera finds the player when it ends
}

static void go(engine::Driver& driver, const std::string& where) {
  // Screen, map and room together, so that a change in one of them shows that the journey led
  // somewhere.
  const auto place = [&driver] {
    return driver.state("screen") + " " + driver.state("map") + " " + driver.state("room");
  };
  const std::string before = place();
  // Without a connection nothing is sent, and the condition of the wait below holds at once.
  if (Session::Game().isConnected()) setOut(where);
  waitUntilThere(driver);
  const std::string room = driver.state("room");
  // To be in the wanted room is enough, even if one was there before: go 7 and go mapsv7 both
  // succeed in room 7. For other gates the room isn't known beforehand, so a changed place has to
  // do.
  if (!isThere() || (where != room && where != "mapsv" + room && place() == before)) throw notThere();
}

// Handlers return what is to be told besides the ok, or an empty text. They keep a reference to
// the driver, which therefore has to outlive them.
static void addCommands(engine::Driver& driver) {
  driver.add("create NAME  (a new player, or the one that is here already, who comes home)",
             [&driver](engine::Arguments& in) {
               create(driver, in.rest());
               return std::string();
             });
  driver.add("open WINDOW  (its pictures come soon afterwards)", [](engine::Arguments& in) {
    const std::string name = in.word();
    std::string known;
    for (auto& each : Showcase::all()) {
      if (each.name == name) return each.open(), std::string();
      known += " " + each.name;
    }
    // The loop has gathered the names on its way, so the message lists the windows there are.
    throw std::invalid_argument("no " + name + "; there are" + known);
  });
  driver.add("walk X Z  (taps the ground there, and one sets out)", [&driver](engine::Arguments& in) {
    const auto x = float(in.number()), z = float(in.number());
    // The command gives no height, so that of the own character is taken for the ground. Where the
    // ground lies higher or lower, the tap lands beside the point.
    return walkTo(driver, {x, Mirel::own()->GetPosition().y, z});
  });
  driver.add("tap3d PATH", [&driver](engine::Arguments& in) {
    const std::string path = in.rest();
    engine::Object* const object = engine::scene().find(path);
    if (!object) throw std::invalid_argument("no " + path);
    return tapAt(driver, placeToTap(*object));
  });
  driver.add("go ROOM | GATE  (as by a gate that leads there, or by one of this place; until one is there)",
             [&driver](engine::Arguments& in) { return go(driver, in.word()), std::string(); });
  driver.add("people  (what the client shows of everybody)", [](engine::Arguments&) { return seenPeople(); });
  // Without waiting for real time, but for what the server answers.
  driver.add("far MILLISECONDS  (the server is so far away, each way)", [](engine::Arguments& in) {
    // Given for one way and kept for both: 40 becomes 80.
    Session::Game().roundTrip = 2 * int(in.number());
    keepInStep();
    return engine::driver().answer("pace fast").substr(2);
  });
}

void addGameStates(engine::Driver& driver) {
  addCommands(driver);
  // Before the first frame there is nothing to tell, and asking would make screens that have no place yet.
  const auto add = [&driver](const char* key, std::string (*value)()) {
    // The getter is a plain function and can't capture anything, so it reads the client anew at
    // each question.
    driver.addState(key, [value] { return Main::main() && Main::gI().panelGeneral ? value() : ""; });
  };
  // Where one is shows as soon as one sees it.
  const auto addPlace = [&driver](const char* key, std::string (*value)()) {
    // Stricter than add: on the way between two places these are empty instead of telling the old
    // one, whenever Answer::place() says there is none.
    driver.addState(key, [value] { return Main::main() && Answer::place() ? value() : ""; });
  };
  add("screen", [] { return className(Canvas::gI().currentScreen()); });
  add("popup", [] {
    Popup* const banner = AutoHidePopup::gI().isShown() ? &AutoHidePopup::gI() : nullptr;
    // A real popup goes before the banner, which is told when no other is open.
    return className(Canvas::gI().currentPopup ? Canvas::gI().currentPopup : banner);
  });
  add("dialog", [] { return className(Canvas::gI().currentDialog); });
  add("login", [] { return std::to_string(GameData::gI().currentStepLogin); });
  addPlace("map", [] { return std::to_string(Load::gI().mapCurrent); });
  addPlace("room", [] {  // on the map of all places, the client may still keep the one that it came from
    const int map = Load::gI().mapCurrent;
    return std::to_string(map == maps::kOverview ? map : GameScr::gI().roomID);
  });
  addPlace("x", [] { return whole(&engine::Vec3::x); });
  addPlace("z", [] { return whole(&engine::Vec3::z); });
  add("players", [] { return std::to_string(Load::gI().everybody().size()); });
  add("fps", [] { return Main::gI().fps; });
}
