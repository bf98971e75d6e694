#pragma once
#include <array>
#include <cstdint>
#include <vector>

// What an upgrade needs, and how much of it the player has.
struct MaterialItem {
  int16_t id = -1;  // -1: an empty place
  int number = 0, numberRequest = 0;
  bool isEnough() const { return number >= numberRequest; }
};

struct UpgradeRecipe {
  int32_t price1 = 0, price2 = 0;  // coins and gems; below 1: not for that money
  std::vector<MaterialItem> idMaterial;
};

enum class UpgradeType : int8_t { UPDATE_DA = 0, UPDATE_ITEM = 1, KHAM_DA = 4 };  // a rock, clothes, an inlay

// Of the chosen rock or piece of clothing; of an inlay: of the rock that is set in.
UpgradeRecipe recipeOf(UpgradeType type, int16_t id);

// What makes success likelier, one of each. What an earlier place takes is missing in the later ones.
using ExtraMaterials = std::array<MaterialItem, 3>;
void countExtras(ExtraMaterials& extras);
std::vector<int16_t> extrasFor(UpgradeType type, const ExtraMaterials& chosen);  // that can still be added
