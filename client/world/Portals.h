#pragma once
#include <initializer_list>
#include <optional>
#include <string>
#include <utility>

// The ways out of a map, by their names there. Each feature adds those that lead to it in its own source
// file:
//
//   static const Portals portals{{"racing", [] { RaceFindRoomScreen::gI().enter(); }}};
//
// A way is taken when the screen is black.
class Portals {
 public:
  using Way = void (*)();
  Portals(std::initializer_list<std::pair<const char*, Way>> ways);

  static bool take(const std::string& name);                  // false: nothing is known of it
  static std::optional<int> roomOf(const std::string& name);  // "mapsv505": any room of the server
};
