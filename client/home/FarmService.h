#pragma once
#include <span>

#include "client/net/MessageControler.h"
#include "engine/core/Singles.h"

// The requests of homes. Places are columns, rows and quarter turns of the grid; KindInOut is the side of the
// home, as in HouseItemInfo. What is bought, sold and stored changes with the server's answer.
class FarmService : public MessageControler {
 public:
  static FarmService& gI() { return engine::single<FarmService>(); }
  FarmService();  // on the game connection
  explicit FarmService(Session& session) : MessageControler(session) {}

  // Asks to join it; -1: the own one. False: not before the player has left what moves.
  bool getInfoHouse(int area, int32_t IDUser);

  // --- Things
  void buyItem(int ID, int X, int Y, int Dir, int KindInOut);
  void giftItem(int ID, int X, int Y, int Dir, int KindInOut);  // for the owner
  void moveItem(int ID, int X, int Y, int Dir, int KindInOut);
  void SellItem(int ID, int KindInOut, bool InventOrOut);  // from storage
  void buyWallFloor(int ID, int roomID);

  // --- Plots and plants. Step 0 asks for the terms, 1 agrees to them
  void plantTree(int IDCell, int idTree);
  void clearTree(int IDCell);
  void harvestTree(int IDCell);
  void moveTree(int ID, int X, int Y, int Dir);
  void buyCellFarm(int X, int Y, int Dir);
  void plusTree(int step, int IDCell);

  // --- Storage, and the warehouse for what was harvested
  enum Stored { PLOT = 1, ITEM };
  void getStoreItemInSide();
  void getStoreItemOutSide();
  void putItemToStoreInSide(int ID);
  void putItemToStoreOutSide(Stored type, int ID);
  void getItemInStoreInSide(int ID, int x, int y, int dir);
  void getItemInStoreOutSide(Stored type, int ID, int x, int y, int dir);
  void requestStoreInfoSpaceInSide();
  void requestStoreInfoSpaceOutSide();
  void getStoreProduct();
  struct Product {
    int16_t ID = 0;
    int32_t count = 0;
  };
  void sellProduct(std::span<const Product> listProductSell);
  void requestPriceFarmCapacity(int step);

  // --- Animals; pet -1 means all of the stable
  void Stable_BuyStablePet(int IDparent);
  void Stable_Addfood(int IDparent, int IDpet);
  void Stable_Harvest(int IDparent, int IDpet);
  void Stable_Heal(int step, int IDparent, int IDpet);
  void Stable_BuyFood(int IDfood, int count);

 private:
  Request init(int kind, int action);
  Request initItem(int action, int KindInOut);
};
