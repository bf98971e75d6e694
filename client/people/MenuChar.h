#pragma once
#include <cstdint>
#include <initializer_list>
#include <map>

#include "client/base/MyVector.h"
#include "client/base/RowTable.h"
#include "client/characters/MyActionInfo.h"
#include "client/ui/RingMenu.h"
#include "engine/core/Singles.h"

class Mirel;

// The ring around a person who was tapped: Load::gI().focusPlayer. Features add its buttons in their own
// source files:
//
//   static const MenuChar::Entries profile{{4, "hd/menuIcon/ic_40", [](Mirel& who) { ... }}};
class MenuChar : public RingMenu {
 public:
  static MenuChar& gI() { return engine::single<MenuChar>(); }
  MenuChar() : RingMenu("MenuChar") {}

  struct Row {
    int type;             // 0 to 5: its place, anticlockwise from the top. One without a row takes none
    const char* picture;  // a built-in one
    void (*act)(Mirel& who);
    When when = nullptr;  // whether it counts for the person and the player, as they are now
    bool stays = false;   // the ring stays open, unless `act` closes it
  };
  struct Entries {
    Entries(std::initializer_list<Row> rows);
  };

  void startAt(Mirel& who);
  // What the player can do with that person, as a grid of pictures; presents for idols are a list of their
  // own.
  void setInfoListAction(bool isGiftAction = false);

  // What the server adds to it: for the person of the open grid, and for somebody from now on.
  void addActionDynamic(int32_t playerId, const MyVector<MyActionInfo>& list);
  void addListActionChar(int32_t playerId, const MyVector<MyActionInfo>& list);
  void forget(int32_t playerId) { more_.erase(playerId); }

 private:
  void SetListAction();
  MyVector<MyActionInfo> listAction_;
  bool isAction_ = false;                           // the grid shows it
  std::map<int32_t, MyVector<MyActionInfo>> more_;  // what single people offer
};
