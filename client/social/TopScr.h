#pragma once
#include <cstdint>
#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "client/characters/PetOnShow.h"
#include "client/characters/WornPart.h"
#include "client/ui/Coverable.h"
#include "client/ui/MyScreen.h"
#include "client/ui/parts/MyButton.h"
#include "client/ui/parts/TabRow.h"

namespace engine {
class RecycledList;
}
class Figure;

struct TopPlayerDetail {
  int32_t idPlayer = 0;
  std::string name;
  int8_t gender = 0;
  std::string info;  // what counts in this list
  std::vector<WornPart> parts;
  int16_t imgVip = 0;
  std::optional<PetOnShow> pet;
};

struct ListTopPlayerInfo {
  int8_t ID = 0;
  std::string name;
  int16_t picture = -1, chosen = -1;  // of its tab; -1: a built-in one
  std::vector<TopPlayerDetail> listPlayerTop;
};

// The lists of the best. Whoever is chosen stands where the player was.
class TopScr : public MyScreen, public Coverable {
 public:
  static TopScr& gI() { return engine::single<TopScr>(); }
  TopScr();
  ~TopScr() override;

  std::vector<ListTopPlayerInfo> listTopPlayer;
  void onListTop(std::vector<ListTopPlayerInfo> lists);  // asks for the players of each
  void onPlayers(int8_t ranking, std::vector<TopPlayerDetail> players);

  void show() override;
  void takeAgain() override;
  void SetTabSelect(size_t index);
  void SetIndexMirel(int index);
  std::unique_ptr<Figure> mirelTarget;

  void update() override;
  void updateKey() override;
  void BtnBack_Click() override;
  bool goBack() override;

 private:
  void takePlace();
  void addTabs();
  const ListTopPlayerInfo* chosen() const;  // none is: there are no lists
  void showPlayers();
  void fill(engine::Object& row, const TopPlayerDetail& player, int index);
  TabRow tabs_;
  int indexMirel_ = -1;
  engine::Vec3 posMirelOpenScr_{0};

 public:  // bound from the template
  MyButton btnBack;
  engine::Ref<engine::Label> title, capRank, capName, capUnit;
  engine::Ref<engine::RecycledList> list;
  engine::Ref<engine::Object> listBtnTab;
};
