#pragma once
#include <cstdint>
#include <memory>
#include <vector>

#include "client/characters/Bones.h"
#include "client/characters/SeriPart.h"

class Pet;
struct ItemPart;

// What a baby wears: its hair and an outfit. It is hidden until all of it is on.
class BabyClothes {
 public:
  explicit BabyClothes(Pet& who) : who_(who) {}

  std::vector<SeriPartPtr> listPart;
  void setParts(std::vector<SeriPartPtr> parts);
  bool isChangeClothesBaby = false;  // somebody put something on

  void addPart(int16_t id, int32_t idOwner);  // what is worn already comes off
  void deleteAllPart();
  void deleteAllPartModel();  // they are made anew
  void updateLoadClothes();   // each physics step

 private:
  void addDefaults();
  void addDefault(int16_t id);
  std::shared_ptr<ItemPart> defaultFor(int8_t slot) const;
  void addItemPart(const ItemPart& part, int32_t idOwner);
  void deletePart(size_t index);
  bool load(SeriPart& part);  // false: it is still on its way
  void put(SeriPart& part);

  Pet& who_;
  Bones bones_;
};
