/*
 * Looks a name up in one table after another, so the first that has it wins.
 */
#include "content/goods/goods.h"

namespace content {

const Good* findGood(const std::string& name) {
  for (auto* all : {materials, dishes, drinks, things, harvest, parties, pets, deeds, money})
    if (const auto found = all().find(name); found != all().end()) return &found->second;
  return nullptr;
}

}  // namespace content
