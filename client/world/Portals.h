#pragma once
#include <initializer_list>
#include <optional>
#include <string>

// The ways out of a map, by their names there. Each feature adds those that lead to it in its own source
// file:
//
//   static const Portals portals{{"racing", [] { RaceFindRoomScreen::gI().enter(); }}};
//
// A way is taken when the screen is black.
class Portals {
 public:
  struct Row {
    const char* name;
    void (*way)();
    bool (*tapped)() = nullptr;  // what a tap on it does in place of walking there; false: one walks
  };
  Portals(std::initializer_list<Row> rows);

  static void take(const std::string& name);
  static bool tap(const std::string& name);                   // true: there is nowhere to walk
  static std::optional<int> roomOf(const std::string& name);  // "mapsv505": any room of the server
};
