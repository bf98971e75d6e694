#pragma once
#include <cstdint>
#include <functional>
#include <span>
#include <vector>

#include "client/base/CastType.h"
#include "client/characters/SeriPart.h"

class Mirel;

// What a character wears. Each operation changes the list, and takes away the models of what is taken off;
// the Body then makes those of the new parts.
class Clothes {
 public:
  explicit Clothes(Mirel& who) : who_(who) {}

  MyVector<SeriPartPtr> listPart;  // in the order in which they were put on

  // A part that is worn already comes off; then it answers true.
  bool AddPart(SeriPartPtr part);
  void addSeri(SeriPartPtr part);
  void addNewSeriPart(const ItemPart& part);
  void addSeriPartFromSv(int16_t idPart, CastType::Effects listParticalUpgrade);
  void addSeriPartFromSv(SeriPartPtr part) { addSeri(std::move(part)); }
  void addNewSeriPartInventory(const CastType& cast);
  void addParticalUpgrade(const ItemPart& part, CastType::Effects listParticalUpgrade);
  void addSeriPlus(SeriPartPtr part);

  void deletePart(int8_t sub_Cmd, int16_t idPart);
  void deletePart(int8_t sub_Cmd, int16_t idPart, int8_t zOrder);
  void removePartAll(bool saveCar);

  SeriPartPtr getSeriByID(int16_t ID) const;
  SeriPartPtr getSeriByZorder(int8_t zOrder) const;
  void hidePart(int8_t zOrder) { show(zOrder, false); }
  void showPart(int8_t zOrder) { show(zOrder, true); }

  void DeleteOthers(const SeriPart& part);  // what cannot be worn together with it
  static bool isSameSlot(int8_t a, int8_t b);
  void addDefaultPart(int8_t zOther, int16_t but = -1);  // `but` has just been taken off

  void SetListPart(std::span<const int16_t> newListparts);  // the whole outfit
  void RemovePart_Temp();                                   // back to what was kept
  MyVector<SeriPartPtr> listPartBackUp;

 private:
  void takeOff(const std::function<bool(const SeriPart&)>& fits);
  void show(int8_t zOrder, bool isShown);
  Mirel& who_;
};
