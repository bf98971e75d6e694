#pragma once
#include <cstdint>
#include <memory>
#include <string>
#include <vector>

#include "client/home/CellFarm.h"
#include "client/home/HouseGrid.h"
#include "client/home/ItemDrag.h"
#include "client/ui/MyScreen.h"
#include "client/ui/parts/MyButton.h"
#include "client/world/PlayerJoin.h"

// The screen of a home, which belongs to a player: a yard and rooms, one map at a time. The owner arranges
// the furniture there; visitors see it.
class HouseScr : public MyScreen {
 public:
  static HouseScr& gI() { return engine::single<HouseScr>(); }
  HouseScr();

  int32_t HouseOnwer = -1;
  std::string nameOwer;
  int8_t Area = 0;  // 0 the yard, 1 to 3 rooms
  bool isOwner() const;
  bool isInside() const { return Area != 0; }

  // --- Coming in
  struct Join {
    int8_t area = 0;
    int32_t owner = 0;
    std::string name;
    int8_t houseType = 0;
    std::vector<PlayerJoin> players;
    std::vector<std::unique_ptr<HouseItem>> items;
    std::vector<engine::Vec2> rooms;  // x: the covering of the walls, y: that of the floor
    std::vector<std::unique_ptr<CellFarm>> plots;
  };
  bool isJoinChangeHouse = false;         // from somebody else's yard to the own one
  static bool isKnown(const Join& join);  // there is such a house, with such an area
  void onJoin(Join join);
  void show() override;
  void InitUI() override;
  void leave();
  void clearAllData();
  void clearAllModelItem();  // they are made again, with the same seats

  // --- What stands there
  std::vector<std::unique_ptr<HouseItem>> listItem;
  std::vector<engine::Vec2> listRoom;
  HouseGrid grid;
  HouseItem* getHouseItem(int ID) const;
  bool isSeatComing(int chair) const;  // with the model of its furniture
  engine::Vec2 getInfoWallRoom(int room) const;
  std::optional<engine::Vec3> besideThings(engine::Vec3 at) const;
  void itemsMoved() { isScanned_ = false; }  // the ways lead around them from the next step on

  std::vector<std::unique_ptr<CellFarm>> listTree;
  CellFarm* getTree(int ID) const;
  engine::Ref<CellFarm> currentTreeSelect;  // the time that it needs stands over it
  void selectTree(CellFarm* tree);          // none: that ends
  void updateHome();                        // each physics step, also behind its shops
  std::optional<HouseGrid::Spot> getPosPutItem(const HouseItem& item) const;  // that one sees

  // --- It comes and goes, for all who are there
  void addItem(std::unique_ptr<HouseItem> item, Cell cell, int dir);
  void addTree(std::unique_ptr<CellFarm> tree, Cell cell, int dir);
  void removeItem(int ID);
  void removeTree(int ID);
  void onCover(int room, bool isFloor, int covering);

  // --- The owner arranges
  void openChoice();  // what can be done here
  bool isEditMode = false;
  HouseItem* currentHouseItem = nullptr;  // selected
  void BtnBack_Click() override;          // leaves that
  bool goBack() override;
  void rotate();
  // The server's answers, for all who are there.
  void onMoveItem(int16_t ID, Cell cell, int dir);
  void onMoveTree(int ID, Cell cell, int dir);

  void update() override;
  void updateKey() override;

 private:
  void startEdit();
  void stopEdit();
  void openStorage();
  void getDataStore();
  void initMap(const AreaInfo& area);
  void addPlayers(const std::vector<PlayerJoin>& players);
  bool updateItem();
  void scanItems();
  void stepAside() const;

  // --- While it is arranged
  void updateKeyEditMode();
  void openMenu(HouseItem& item);
  void select(HouseItem* item);
  void putDown();
  void moveTo(HouseItem* item, Cell cell, int dir);
  void take(HouseItem& item);  // off the floor, before it goes
  void putToStore(const HouseItem& item);
  void resetSitChangeItem(int chair);

  bool isCovered_ = true, isScanned_ = true;
  ItemDrag drag_;
  Borrowed arranging_;  // ends with the line and the program, too

 public:  // bound from the templates
  MyButton btnBack, BtnHouseShop, BtnEditHouse, BtnFarmShop;
  engine::Ref<engine::Object> ObjEditHousePopup;
};
