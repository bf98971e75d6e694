#pragma once
#include <vector>

namespace server {

class World;

// What the server can do. Each feature adds its requests, places, console lines and the rest from its own
// file:
//
//   static const Feature pets([](World& world) {
//     world.on(Cmd::PET, {petKinds::TakenOut}, change);
//   });
class Feature {
 public:
  using Add = void (*)(World&);
  explicit Feature(Add add) { all().push_back(add); }
  static std::vector<Add>& all();  // in no order
};

}  // namespace server
