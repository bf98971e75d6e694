/*
 * Turns driver commands into pointer and key events and reads answers back from the scene. Widgets
 * are looked up by path anew for each command. The commands that press, scroll or type hand over
 * their events and then let `settle` run frames until no input is pending, so that the next
 * command can read the result. `keyDown`, `keyUp` and the reading commands run no frame; `wait`
 * runs them until its condition holds.
 */
#include "engine/driver/widgetCommands.h"

#include <cmath>
#include <filesystem>
#include <stdexcept>
#include <string_view>

#include "engine/core/Loop.h"
#include "engine/core/Object.h"
#include "engine/core/utf8.h"
#include "engine/driver/Driver.h"
#include "engine/files/files.h"
#include "engine/render/Window.h"
#include "engine/resources/images.h"
#include "engine/ui/Input.h"
#include "engine/ui/InputField.h"
#include "engine/ui/Label.h"
#include "engine/ui/spaces.h"

namespace engine {

static std::string namesOf(const std::vector<std::unique_ptr<Object>>& children) {
  std::string all;
  for (auto& each : children) all += (all.empty() ? "" : ", ") + each->name;
  return all.empty() ? "nothing" : all;
}

// An unknown path answers with how far it goes.
static Object& need(std::string_view path) {
  if (Object* found = scene().find(path)) return *found;
  const std::string missing = "no " + std::string(path) + "; ";
  std::string known(path);
  // For "/A/B/C" where only "/A" exists, "/A/B" is tried and then "/A", whose children are listed.
  // If that fails too, `known` becomes empty and the top of the scene is listed.
  while (!known.empty()) {
    known.resize(known.rfind('/') == known.npos ? 0 : known.rfind('/'));
    if (Object* parent = known.empty() ? nullptr : scene().find(known))
      throw std::invalid_argument(missing + known + " has " + namesOf(parent->children()));
  }
  throw std::invalid_argument(missing + "at the top there are " + namesOf(scene().top()));
}

// --- Fingers

static void settle(Driver& driver) {
  // One frame runs in any case, even with nothing pending; a loop that is quitting ends the wait
  // with input left.
  do driver.runFrames(1);
  while (input().pending() && !loop().quitting());
}

// It trembles, as a finger does.
static void press(Driver& driver, Vec2 pointer, double seconds) {
  input().pointerDown(0, pointer.x, pointer.y);
  input().pointerMove(0, pointer.x + 2, pointer.y - 3);
  // Seconds become frames at 60 a second: 0.5 gives 30, and the 0 of a tap still gives one frame
  // between down and up.
  driver.runFrames(std::max(1, int(std::lround(seconds * 60))));
  input().pointerMove(0, pointer.x, pointer.y);
  input().pointerUp(0, pointer.x, pointer.y);
  settle(driver);
}

// "X Y", as in a picture, or the path of a widget, whose place is then found. Whoever names it has seen it:
// only taps on places are double taps.
static Vec2 readPlace(Arguments& in) {
  std::string first = in.word();
  if (!first.starts_with('/')) return {float(Arguments(first).number()), float(in.number())};
  // In "/Shop/Buy now 2" words are joined until something is found, here "/Shop/Buy now", and "2"
  // is left for the caller. The shortest match wins; without one the line is used up and `need`
  // throws.
  std::string path = first;
  while (!in.empty() && !scene().find(path)) path += " " + in.word();  // names may have spaces
  Vec2 pixel = placeToTouch(need(path));
  input().forgetTap();
  // The height is turned round, since pointers count it from the top: on a screen 720 high, 700
  // becomes 20.
  return {pixel.x, screenSize().y - pixel.y};
}

static void addFingers(Driver& driver) {
  driver.add("tap PATH | X Y", [&driver](Arguments& in) {
    press(driver, readPlace(in), 0);
    return std::string();
  });
  driver.add("hold PATH SECONDS", [&driver](Arguments& in) {
    // Read in a statement of its own: as arguments of one call, the seconds might be read before
    // the place.
    Vec2 place = readPlace(in);
    press(driver, place, in.number());
    return std::string();
  });
  using Call = void (Input::*)(int, float, float);
  // The three differ only in the method called. Each command copies its method pointer, as the
  // loop variable is gone by the time it runs.
  for (auto [usage, call] : {std::pair<const char*, Call>{"press FINGER X Y ...", &Input::pointerDown},
                             {"move FINGER X Y ...", &Input::pointerMove},
                             {"release FINGER X Y ...", &Input::pointerUp}})
    driver.add(usage, [&driver, call = call](Arguments& in) {
      do {  // all in the same frame
        int finger = int(in.number());
        float x = float(in.number()), y = float(in.number());
        (input().*call)(finger, x, y);
      } while (!in.empty());
      settle(driver);
      return std::string();
    });
  driver.add("wheel N [X Y]", [&driver](Arguments& in) {
    float notches = float(in.number());
    Vec2 place = in.empty() ? screenSize() * 0.5f : readPlace(in);
    input().wheel(notches, place.x, place.y);
    settle(driver);
    return std::string();
  });
}

// --- Keys

static void addKeys(Driver& driver) {
  driver.add("key NAME", [&driver](Arguments& in) {
    input().key(keyNamed(in.word()));
    settle(driver);
    return std::string();
  });
  driver.add("keyDown NAME", [](Arguments& in) { return input().keyDown(keyNamed(in.word())), ""; });
  driver.add("keyUp NAME", [](Arguments& in) { return input().keyUp(keyNamed(in.word())), ""; });
  driver.add("type TEXT", [&driver](Arguments& in) {
    if (!input().typing.editor()) throw std::invalid_argument("nothing is being typed into");
    input().type(in.rest());
    settle(driver);
    return std::string();
  });
  driver.add("submit", [&driver](Arguments&) {
    if (!input().typing.editor()) throw std::invalid_argument("nothing is being typed into");
    input().key(Key::Enter);
    settle(driver);
    return std::string();
  });
}

// --- What the widgets show

static const Label* labelOf(const Object& object) {
  // A field is settled before anything else is tried: its label is the one on "Text", and without
  // that the result is null, not some other label.
  if (auto* field = object.get<InputField>()) {
    const Object* text = field->object().find("Text");
    return text ? text->get<Label>() : nullptr;
  }
  if (auto* label = object.get<Label>()) return label;
  for (const char* name : {"Text", "RichText"})
    if (const Object* child = object.find(name))
      if (auto* label = child->get<Label>()) return label;
  return nullptr;
}

// A password gives one star for each character, "****" for four, before any label is read.
// Elsewhere a missing label throws, while an empty text is a valid answer.
static std::string textOf(const Object& object) {
  if (auto* field = object.get<InputField>(); field && field->kind() == InputField::Kind::Password)
    return std::string(countCharacters(field->text()), '*');
  const Label* label = labelOf(object);
  if (!label) throw std::invalid_argument(object.path() + " has no text");
  return label->text();
}

// Lists the paths of active objects whose own label contains `wanted`, with upper and lower case
// told apart. No match throws, so the answer is an error and not an empty value.
static std::string findText(const std::string& wanted) {
  std::string all;
  for (auto& top : scene().top())
    top->visit([&](Object& each) {
      auto* label = each.active() ? each.get<Label>() : nullptr;
      if (label && label->text().find(wanted) != std::string::npos)
        all += (all.empty() ? "" : "\n") + each.path();
    });
  if (all.empty()) throw std::invalid_argument("nothing shows " + wanted);
  return all;
}

static void addReading(Driver& driver) {
  driver.add("text PATH", [](Arguments& in) { return textOf(need(in.rest())); });
  // Asks the scene directly, since `need` would turn a missing widget into an error instead of
  // "false".
  driver.add("exists PATH",
             [](Arguments& in) { return std::string(scene().find(in.rest()) ? "true" : "false"); });
  driver.add("active PATH",
             [](Arguments& in) { return std::string(need(in.rest()).active() ? "true" : "false"); });
  driver.add("children PATH", [](Arguments& in) {
    std::string all;
    for (auto& each : need(in.rest()).children())
      all += (all.empty() ? "" : "\n") + each->name + (each->activeSelf() ? "" : " (inactive)");
    return all;
  });
  driver.add("rect PATH  (left, top, width, height: pixels, as in a picture)", [](Arguments& in) {
    Object& object = need(in.rest());
    if (!object.rect()) throw std::invalid_argument(object.path() + " is not part of the UI");
    Area area = object.rect()->onScreen();
    // Screen heights grow upwards, so the top left corner has the greatest y. The corner loses its
    // fraction while the sizes are rounded: 10.7 gives 10, a width of 99.6 gives 100.
    Vec2 corner = pointerFromScreen({area.min.x, area.max.y});
    return std::to_string(int(corner.x)) + " " + std::to_string(int(corner.y)) + " " +
           std::to_string(int(std::lround(area.width()))) + " " +
           std::to_string(int(std::lround(area.height())));
  });
  driver.add("find TEXT", [](Arguments& in) { return findText(in.rest()); });
}

// --- Waiting

// "PATH TEXT", where names and texts may have spaces: the first words that name a widget are the path.
static std::string textThere(const std::string& words, bool& holds) {
  // Each space is tried as the end of the path: "/Shop/Title Big sale" is read as "/Shop/Title"
  // with "Big sale", then as "/Shop/Title Big" with "sale". One match is enough, and a later split
  // can't undo it. `last` keeps the latest text seen for the error message.
  std::string last = "nothing";
  for (size_t end = words.find(' '); end != words.npos; end = words.find(' ', end + 1)) {
    const Object* object = scene().find(words.substr(0, end));
    const Label* label = object && object->active() ? labelOf(*object) : nullptr;
    if (!label) continue;
    last = label->text();
    holds = holds || last == words.substr(end + 1);
  }
  return last;
}

// The returned reason only matters while `holds` is false; `waitFor` shows it when the time is up.
static std::string activityThere(const std::string& path, bool& holds) {
  const Object* object = scene().find(path);
  holds = object && object->active();
  return object ? "it is not active" : "it does not exist";
}

static std::string waitFor(Driver& driver, Arguments& in) {
  const double seconds = in.number();
  // Only looked at, not taken: in "wait 5 KEY=VALUE" this word already belongs to the condition.
  const std::string kind = in.peek();
  if (kind == "active" || kind == "text") in.word();
  const std::string what = in.rest();
  // The first "=" divides, so a value may contain more of them: "a=b=c" waits until the state `a`
  // is "b=c".
  const size_t equals = what.find('=');
  if (kind != "active" && kind != "text" && equals == what.npos)
    throw std::invalid_argument("KEY=VALUE, active PATH or text PATH TEXT");
  std::string last;
  auto holds = [&] {
    // Starts anew at each check, as `textThere` only ever turns it to true.
    bool holds = false;
    if (kind == "active") {
      last = activityThere(what, holds);
    } else if (kind == "text") {
      last = textThere(what, holds);
    } else {
      last = driver.state(what.substr(0, equals));
      holds = last == what.substr(equals + 1);
    }
    return holds;
  };
  if (!driver.runUntil(seconds, holds)) throw std::runtime_error("last there was: " + last);
  return {};
}

static std::string shot(Arguments& in) {
  replaceFile(in.rest(), encodePng(window().shot()));
  return {};
}

void addWidgetCommands(Driver& driver) {
  driver.add("shot FILE.png", shot);
  driver.add("wait SECONDS KEY=VALUE | active PATH | text PATH TEXT",
             [&driver](Arguments& in) { return waitFor(driver, in); });
  addFingers(driver);
  addKeys(driver);
  addReading(driver);
}

}  // namespace engine
