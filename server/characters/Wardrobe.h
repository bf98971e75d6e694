#pragma once
#include <cstdint>
#include <vector>

#include "client/data/tables/PartTable.h"

namespace content {
class Built;
}

namespace server {

// All that can be worn, and what of it goes together.
class Wardrobe {
 public:
  using Part = PartTable::File::Part;
  using Worn = std::vector<int16_t>;
  explicit Wardrobe(const content::Built& content);

  const std::vector<Part> parts;
  const Part* find(int id) const;  // none if there is none
  bool isEverybodys(int id) const;

  // What doesn't go with it comes off.
  void putOn(Worn& worn, int id) const;
  // Head, hair, body, legs and feet are never bare. The own things are tried before the usual ones.
  void fillIn(Worn& worn, int gender, const std::vector<int>& own) const;
};

}  // namespace server
