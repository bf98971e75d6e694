#pragma once
#include "client/base/MyVector.h"
#include "client/characters/MyActionInfo.h"
#include "engine/core/Singles.h"

class myReader;

// What the player can do: actions that were bought or given, and those that cost nothing.
class OwnActions {
 public:
  static OwnActions& gI() { return engine::single<OwnActions>(); }

  void setMyAction(MyVector<MyActionInfo> list);
  void onListMyAction(MyVector<MyActionInfo> list);  // an empty one changes nothing
  MyVector<MyActionInfo>& getListMyAction();         // as one moves now: others are free in water
  const MyActionInfo* getMyAction(int16_t ID) const;

  void addListMyAction(const MyVector<MyActionInfo>& list);
  void removeListMyAction(const MyVector<MyActionInfo>& list);  // they were used
  static MyVector<MyActionInfo> readList(myReader& in);         // of a message; without unknown ones

 private:
  MyVector<MyActionInfo> listMyAction_;
  int16_t way_ = 0;  // to move, for which it was made
};
