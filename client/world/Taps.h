#pragma once
#include <string>

#include "engine/core/math.h"

namespace engine {
class Object;
}
class ChairObj;

// What a tap on the world means: walk there, go through a portal, sit down, choose another board. What is
// tapped says so by its name, its tag and its layer.
class Taps {
 public:
  static void updateKey();  // each frame, while a screen of the world is current

  // Walks to a portal; the end of the way leads through it.
  static void doJoin(const engine::Object& portal, engine::Vec3 point);
  static void askStopInteract();  // the own character leaves the moving thing that it is on

 private:
  static void onGround(engine::Vec3 point);
  static void setSofa(const engine::Object& seat);
  static void setItemHouse(const engine::Object& furniture);
  static void sit(ChairObj& chair, int seat, const std::string& tag);
  static void useActionItem(const engine::Object& thing);
  static void useThing(const engine::Object& thing);
  static void setActionItem(ChairObj& chair, int IDinteract, int seat, const std::string& tag);
};
