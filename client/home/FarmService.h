#pragma once
#include "client/net/MessageControler.h"
#include "engine/core/Singles.h"

// The requests of homes.
class FarmService : public MessageControler {
 public:
  static FarmService& gI() { return engine::single<FarmService>(); }
  FarmService();  // on the game connection
  explicit FarmService(Session& session) : MessageControler(session) {}

  void getInfoHouse(int area, int32_t IDUser);  // asks to join it

  // --- Things of the home; the side is HouseItemInfo's. Cells and quarter turns are those of HouseGrid
  void moveItem(int ID, int X, int Y, int Dir, int KindInOut);

  // --- Storage, of the rooms and of the yard
  void getStoreItemInSide();
  void getStoreItemOutSide();
  void getStoreProduct();

  // Step 0 asks for the price or the terms, 1 agrees to them.
  void plusTree(int step, int IDCell);
  void requestPriceFarmCapacity(int step);
  void Stable_Heal(int step, int IDparent, int IDpet);
  void Stable_BuyFood(int IDfood, int count);
};
