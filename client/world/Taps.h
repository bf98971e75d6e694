#pragma once
#include <initializer_list>
#include <optional>
#include <string>
#include <vector>

#include "engine/core/math.h"

namespace engine {
class Object;
}  // namespace engine
class ChairObj;

// What a tap on the world means: walk there, go through a portal, sit down, choose another board. What is
// tapped says so by its name or that of what it belongs to ("mirel_12"), else by its tag. Features add what
// is theirs in their own source files:
//
//   static const Taps::ByName people{{"mirel", [](const Taps::Tapped& tapped) { ... }}};
//   static const Taps::ByTag machines{{"ATM", [](const Taps::Tapped&) { ... }}};
class Taps {
 public:
  static void updateKey();  // each frame, while a screen of the world is current

  struct Tapped {
    Tapped(const engine::Object& what, engine::Vec3 where);
    const engine::Object& object;
    engine::Vec3 point;              // of what one sees of it; in an opening, where one's look enters that
    std::vector<std::string> parts;  // of the name: "mirel", "12"
    int number(size_t index) const;  // one of them; -1: there is no such number
  };
  static std::optional<Tapped> touchedBy(engine::Vec2 pixel);  // from the lower left; none: the sky

  struct Row {
    const char* key;
    void (*act)(const Tapped& tapped);
  };
  struct ByName {
    ByName(std::initializer_list<Row> rows);
  };
  struct ByTag {
    ByTag(std::initializer_list<Row> rows);
  };

  // Walks to a portal; the end of the way leads through it.
  static void doJoin(const engine::Object& portal, engine::Vec3 point);
  // Asks the server for a place on something that one can use.
  static void setActionItem(ChairObj& chair, int IDinteract, int seat, const std::string& tag);
  static void askStopInteract();  // the own character leaves the moving thing that it is on
};
