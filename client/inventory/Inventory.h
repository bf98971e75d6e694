#pragma once
#include <cstdint>
#include <map>
#include <optional>
#include <string>
#include <vector>

#include "client/base/CastType.h"
#include "client/base/MyVector.h"
#include "client/data/tables/ItemTable.h"
#include "engine/core/Singles.h"

struct WornPart;

// What the player owns, as the server has told it last. Screens look things up in it; only InventoryScr shows
// all of it.
class Inventory {
 public:
  static Inventory& gI() { return engine::single<Inventory>(); }

  void ask();       // for the newest list
  int changes = 0;  // so often it has been another one
  struct Piece {
    static std::optional<Piece> of(const WornPart& part);  // none for one that the catalogue lacks, or a head
    int16_t id = 0;
    int8_t zOrder = 0;  // its slot
    std::string name, leftTime;
    CastType::Effects particleUpgrade;
    MyVector<int16_t> listRock;
  };
  void openContain(std::vector<Piece> clothes, MyVector<ItemInventory> things);

  // --- Clothes, those that are worn first
  std::vector<Piece> listAllItem;
  const Piece* getPiece(int16_t id) const;

  // --- Items, rocks and gift boxes. A kind is one of ItemInventory's; the ID is among what the player owns,
  // the IDInfo in the catalogue.
  MyVector<ItemInventory> listItemInventory;
  ItemInventory* getItemInventoryByIDINfo(int IDInfo, int8_t typeItem);
  ItemInventory* getItemInventoryFix(int ID, int8_t typeItem);
  int numItemInventoryByIdInfo(int IDInfo, int8_t typeItem) const;
  bool addRocks(int IDInfo, int count);  // or fewer; false: there were none

  // --- Things that are being used: once the last answer has come, the list is asked for again.
  void numRefesh(int16_t ID, int32_t count);
  void checkRefesh(int16_t ID);

 private:
  std::map<int16_t, int32_t> listRefesh_;  // answers still to come
};
