#pragma once
#include <functional>
#include <string>
#include <vector>

#include "client/inventory/InventoryTabs.h"
#include "client/shop/CastStore.h"
#include "client/ui/Coverable.h"
#include "client/ui/MyScreen.h"
#include "engine/core/Task.h"

struct PetItem;
struct PetItemInfo;

// All that the player owns, beside the character of the profile, which puts clothes on and takes them off.
// The way back leads to the profile, and what has changed is told to the server.
class InventoryScr : public MyScreen, public Coverable, private CastStore {
 public:
  static InventoryScr& gI() { return engine::single<InventoryScr>(); }
  InventoryScr();

  void openInventory();  // from the profile; the server's answer shows it
  void onNewList(const std::vector<Inventory::Piece>& before);  // the Inventory has another one
  void show() override;                                         // what is known, over the profile
  void takeAgain() override { show(); }

  void update() override;
  void updateKey() override;
  bool goBack() override;

 private:
  void showInventory(int typeTab, bool withPets = true);
  void refesh();  // the list stays where it is
  void showTabs(InventoryTabs tabs, int typeTab, bool withPets);

  // --- What is done with it
  bool tryOn(const CastType& entry) override;
  void confirm(const CastType&) override {}
  void changeClothes(const CastType& entry);
  void takeOffWhatIsGone(const std::vector<Inventory::Piece>& before);
  static void useThing(const CastType& entry);

  // --- Pets
  static void addPets(Lists& lists);
  void showMainPet() const;
  void doSelectPet(int16_t idPet);
  void tellMainPet() const;
  static void doSelectPetItem(const CastType& entry);
  static void startRequestUseItemPet(const PetItem& item, const PetItemInfo& info);
  static int countForPets();  // things that they eat, wear or play with
  bool isWorn(int16_t part) const;
  bool hasBabyChanged();

  // --- Search. After it the tab of pets is empty until the next list.
  void openSearch();
  void searchItem(const std::string& name);
  void filterItem(int16_t idItem);
  void resetSearchItem() { showInventory(typeTab(), false); }
  engine::Task showFound(std::function<std::vector<Inventory::Piece>()> find);

  int openTab(size_t tab) override;
  const std::string& title() const override;
  const char* cell() const override { return "/OwnedItem"; }
  void adjust(const CastType& entry, StoreLook& look) const override;
  void showDetails(int row) override;
  void closeStore() override;
  void end();

  bool isOpen_ = false;  // the next list is to be shown
  bool isChangeClothes_ = false;
  int16_t IDmainPet_ = 0;  // as chosen here; 0: none
  int countForPets_ = 0;
  std::vector<int16_t> wornByBaby_;
  bool isSearch_ = false;  // only what was found shows
  int search_ = 0;         // the newest one
};
