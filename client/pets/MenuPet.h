#pragma once
#include <memory>
#include <vector>

#include "client/ui/RingMenu.h"
#include "engine/core/Singles.h"

class Pet;
struct ActionInfo;

// The ring around a pet or a baby: how it is, what it can do alone, with the player and with his own pet, and
// a call.
class MenuPet : public RingMenu {
 public:
  static MenuPet& gI() { return engine::single<MenuPet>(); }
  MenuPet() : RingMenu("MenuPet") { IDmenu = 6; }
  void startAt(Pet& pet);
  bool isAbout(const Pet& pet) const { return isCurrent() && focusPet_.get() == &pet; }

 private:
  using Actions = std::vector<std::shared_ptr<ActionInfo>>;
  void addGroup(std::vector<Entry>& entries, int group);
  Actions listOf(int group) const;
  void choose(const Actions& actions);
  void openInventory(bool& purpose);  // a flag of the profile, which comes first
  void feed();
  void request(const ActionInfo& action);
  void call();

  engine::Ref<Pet> focusPet_;
};
