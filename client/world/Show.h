#pragma once
#include <cstdint>
#include <functional>
#include <map>
#include <vector>

#include "engine/core/math.h"

class Mirel;

// Whoever directs the people of a map holds a Show as long as he does: a ceremony, a match, a game. The world
// asks the newest one, and knows none by name:
//
//   Show show{{.keeps = [](int32_t) { return true; }, .taps = Show::Taps::None}};
//
// However it ends, there everybody is let go, and who has left meanwhile is gone. A component makes its own
// in `created`, since a template keeps a prototype of it.
class Show {
 public:
  enum class Taps { All, Portals, None };  // Portals: without walking there
  struct Rules {
    // People stand and go only where it puts them. At its end each is where the server has him.
    bool placesPeople = false;
    // Whoever leaves stays to be seen until the end.
    std::function<bool(int32_t id)> keeps = {};
    // It plays what people do. None: they do it as always.
    std::function<void(int32_t id, int16_t action)> onAction = {};
    // Back leaves it for whoever has nothing more to do there. False: he has.
    std::function<bool()> goBack = {};
    Taps taps = Taps::All;    // which the world takes
    int32_t speaker = 0;      // what he says stands in its script
    bool isFilmed = false;    // the camera is elsewhere than the own character
    bool isShowTime = false;  // lights and speakers of the stage play along
    bool hasEffects = true;   // the same ones move at all
  };
  explicit Show(Rules rules);
  ~Show();
  Show(const Show&) = delete;

  Rules rules;

  // --- What the world asks and tells. Where nobody directs, all is as usual.
  static const Rules& now();
  static bool isOn();
  static void onJoin(int32_t id, engine::Vec3 at);             // also who has been kept
  static bool onLeave(int32_t id);                             // true: he is kept
  static bool onMove(int32_t id, engine::Vec3 to, int angle);  // true: he goes there at the end
  static bool hasMoved(int32_t id);                            // while the last one was on, or is

 private:
  static Show* newest();
  struct Spot {
    engine::Vec3 at{0};
    int angle = -1;  // as it is
  };
  std::map<int32_t, Spot> spots_;  // where the server has them
  std::vector<int32_t> left_;
};
