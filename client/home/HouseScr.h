#pragma once
#include <cstdint>
#include <memory>
#include <string>
#include <vector>

#include "client/home/HouseGrid.h"
#include "client/home/HouseItem.h"
#include "client/ui/MyButton.h"
#include "client/ui/MyScreen.h"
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
  struct Plot {  // of the yard, with what grows there
    Cell cell;
    int16_t direction = 0;
    int8_t idTree = -1;
    int32_t time = 0;  // seconds that it has grown
  };
  struct Join {
    int8_t area = 0;
    int32_t owner = 0;
    std::string name;
    int8_t houseType = 0;
    std::vector<PlayerJoin> players;
    std::vector<std::unique_ptr<HouseItem>> items;
    std::vector<engine::Vec2> rooms;  // x: the covering of the walls, y: that of the floor
    std::vector<Plot> plots;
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
  std::vector<Plot> listTree;
  HouseGrid grid;
  HouseItem* getHouseItem(int ID) const;
  engine::Vec2 getInfoWallRoom(int room) const;
  void itemsMoved() { isScanned_ = false; }  // the ways lead around them from the next step on

  // --- Storage, as the server told last
  struct Stored {
    int16_t ID = 0, IDInfo = 0;
  };
  std::vector<Stored> listStoreItem;

  // --- The owner arranges
  bool isEditMode = false;
  HouseItem* currentHouseItem = nullptr;  // selected
  void BtnBack_Click() override;          // leaves that
  bool goBack() override;
  void rotate();
  void onMoveItem(int16_t ID, Cell cell, int dir);  // the server's answer, for all who are there

  void update() override;
  void updateKey() override;

 private:
  void startEdit();
  void openStorage();
  void getDataStore();
  void initMap(const AreaInfo& area);
  void addPlayers(const std::vector<PlayerJoin>& players);
  bool updateItem();
  void scanItems();

  // --- While it is arranged
  void updateKeyEditMode();
  void press();
  void drag();
  void release();
  void select(HouseItem* item);
  void putDown();
  void showPlane(bool isShown);
  void resetSitChangeItem(int chair);

  bool isCovered_ = true, isScanned_ = true;
  bool isclickItem_ = false;  // the press began on something
  engine::Vec2 lastMousePos_{0};
  engine::Ref<engine::Object> mousePlaneWall_;

 public:  // bound from the templates
  MyButton btnBack, BtnEditHouse, BtnFarmShop;
  engine::Ref<engine::Object> ObjEditHousePopup;
};
