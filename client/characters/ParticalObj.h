#pragma once
#include <array>
#include <cstdint>

#include "client/data/ParticalInfo.h"
#include "engine/core/Object.h"

// An effect of something that is worn. It hangs on the bone of that part's slot; hands and feet have one
// each.
class ParticalObj {
 public:
  ParticalObj(const ParticalInfo& info, int8_t slot, engine::Object& playerObj)
      : info_(info), slot_(slot), playerObj_(playerObj) {}

  const ParticalInfo& info() const { return info_; }
  void loadParticle();  // again until it is loaded
  bool isLoad() const { return isLoad_; }
  void updatePosition();  // of one that follows its bone without turning along
  void destroyParticle();
  void showParticle(bool isShown);

  // The first one below it of that name; "joint1" may be any part of a name. Itself when there is none.
  static engine::Object& findBone(const std::string& name, engine::Object& parent);

 private:
  struct One {
    engine::Ref<engine::Object> parObj, parentObj;
  };
  void make();
  bool paint();

  ParticalInfo info_;
  int8_t slot_;
  engine::Ref<engine::Object> playerObj_;
  std::array<One, 2> both_;
  bool isLoad_ = false, isFollow_ = false;
};
