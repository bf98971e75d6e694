#pragma once
#include <cstdint>
#include <memory>
#include <optional>
#include <string>

#include "client/home/HouseGrid.h"
#include "engine/core/Object.h"
#include "engine/templates/Template.h"

class MyAsset;

// An object of a home: furniture, something at a wall, a stable, or the preview of a covering. It stands at
// its cell until its owner selects it; then it follows the finger, and goes back when it cannot stay.
class HouseItem : public Footprint, public engine::Tracked {
 public:
  // The catalogue's data of it, as far as there is an entry.
  HouseItem(int16_t ID, int16_t IDInfo, int8_t KindInOut);
  ~HouseItem() override;

  // --- How it is used
  static constexpr int TYPE_GHE1 = 1, TYPE_GHE2 = 2, TYPE_GHE3 = 3, TYPE_GHEBAR = 4, TYPE_GIUONG1 = 5,
                       TYPE_GIUONG2 = 6, TYPE_WC = 7, TYPE_SHOWER1 = 8, TYPE_ACTION = 9, TYPE_WALL = 10,
                       TYPE_INTERTRACT = 11;
  static constexpr int16_t PLOT = -1000;  // in place of the catalogue's id
  bool isPlot() const { return IDInfo == PLOT; }
  static engine::Object& plotHold();  // all plots hang there

  int16_t ID = 0, IDInfo = 0;
  int8_t KindInOut = 0;  // as in HouseItemInfo
  std::string name;
  int16_t IDIcon = -1, IDModel = -1;
  int type = 0, tab = 0;
  int16_t actionInteract = 0;
  int16_t idChair = -1;  // of its seats

  // --- Its model
  engine::Ref<engine::Object> obj;
  bool isLoadBasicModel = false;  // a box stands in for it
  bool error = false;             // for good
  bool isLoading() const { return isLoadBasicModel && !error; }
  virtual void update();  // each physics step
  virtual void destroy();
  void setTag(bool isEditMode);

  // --- Where it is
  void setPosition(Cell cell);
  void setPosition(Cell cell, int dir);
  void rotate(int dir);  // below 0: as it is

  // --- While it is selected
  enum State { NotPlaceable = -1, NotSelected, Placeable };
  State curState() const { return state_; }
  void setState(State state);
  void setTempPosition(Cell cell);                          // follows the finger
  Cell cell() const { return temp_.value_or(Cell{x, y}); }  // where it shows
  void checkStateCurrentPos();                              // whether it can stay there
  int curRoomSelect() const { return curRoomSelect_; }      // the room that shows this covering; -1: none

 protected:
  static void takeLamplight(const engine::Object& model);

 private:
  void readInfo();
  void loadObj();
  void showBox();
  void makeModel(const engine::TemplatePtr& model);
  void addChair();
  void place(Cell anchor);
  void checkTempPosition();  // stays there, or goes back
  void updateSelectShadow();
  void hangUp();
  void letItGiveWay();
  void highlight(bool isOn, bool isWhole);
  void previewCovering(Cell cell);
  bool cover(int room, int covering) const;
  void resetRoom();

  std::shared_ptr<MyAsset> asset_;
  State state_ = NotSelected;
  std::optional<Cell> temp_;  // unset while it has not been dragged
  std::optional<HouseGrid::Spot> save_;
  int curRoomSelect_ = -1;
  int timeChangeShadow_ = -1;
};
