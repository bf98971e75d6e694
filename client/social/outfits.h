#pragma once
#include "client/characters/Base.h"
#include "client/characters/WornPart.h"

// What somebody wears in the showcases of all that shows people.
inline std::vector<WornPart> outfitOf(int8_t gender) {
  if (gender == Base::GIRL) return {{10, {}}, {101, {}}, {213, {}}, {452, {}}, {472, {}}};
  return {{1, {}}, {341, {}}, {422, {}}, {441, {}}, {463, {}}};
}
