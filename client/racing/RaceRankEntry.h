#pragma once
#include "client/racing/RacePlayer.h"
#include "engine/core/Object.h"

// A racer in the list of places. It glides to its slot, which stands where its place is.
class RaceRankEntry : public engine::Behaviour {
 public:
  void SetInfo(const RacePlayer& player, engine::Object& slot);

  void frame() override;

  RacePlayer playerInfo;
  engine::Ref<engine::Object> posRank;

  engine::Ref<engine::Object> Other, Me;  // its two looks, bound from the template
  engine::Ref<engine::Object> Team;
};
