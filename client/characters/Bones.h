#pragma once
#include <string>
#include <unordered_map>
#include <vector>

#include "engine/core/Object.h"

// The bones of somebody's skeleton by their names, and how clothes are bound to them.
class Bones {
 public:
  bool isKnown() const { return !byName_.empty(); }
  void learn(engine::Object& root);
  void forget() { byName_.clear(); }
  engine::Object* find(const std::string& name) const;

  // Its meshes take these bones in place of the copies that came along. What hangs at a copy, such as the
  // bones of a skirt, moves into the skeleton: it is the answer, to be destroyed with the part.
  std::vector<engine::Ref<engine::Object>> wear(engine::Object& part) const;

 private:
  std::unordered_map<std::string, engine::Ref<engine::Object>> byName_;
};
