#pragma once
#include <cstdint>
#include <string>
#include <vector>

#include "client/people/kinds.h"
#include "client/ui/RingMenu.h"
#include "engine/core/Singles.h"

class HouseItem;
class Mirel;

// The menu of a person of the place, of an object that moves or of a piece of furniture. Whoever is tapped is
// first asked for it: the server tells what can be chosen, and what becomes of a choice.
class MenuNPC : public RingMenu {
 public:
  static MenuNPC& gI() { return engine::single<MenuNPC>(); }
  MenuNPC() : RingMenu("MenuNPC") {}

  void startInteractNPC(Mirel& npc);
  void startInteractObj(int id, engine::Object& obj);
  void startInteractHouseItem(const HouseItem& item);

  struct FanMenu {
    int16_t id = 0;  // also its picture
    std::string caption;
  };
  // The answer; one for somebody who was tapped before is dropped.
  void startAt(int32_t idNPC, const std::vector<FanMenu>& listMenu, int8_t menuID);

 private:
  struct Target {
    int32_t id = 0;
    int8_t kind = menuKinds::Person;
    int16_t item = -1, info = -1;  // of furniture
  };
  void ask(Target target, engine::Ref<engine::Object> around);
  Target target_;
  engine::Ref<engine::Object> around_;
};
