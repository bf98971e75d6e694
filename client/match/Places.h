#pragma once
#include <map>
#include <span>
#include <vector>

#include "client/match/Scores.h"
#include "engine/core/Ref.h"
#include "engine/core/math.h"

class Mirel;

// Where the dancers stand. Whoever leads comes to the front.
class Places {
 public:
  using Dancers = std::vector<engine::Ref<Mirel>>;

  std::vector<engine::Vec3> posChar;   // the table that holds
  engine::Vec3 at(size_t slot) const;  // whoever has no place of his own stands on the last one

  // All at once; `idCouple`: the dancers in the order of the start.
  void setPos(Dancers dancers, int danceMode, std::span<const int32_t> idCouple, bool isInviting);
  static float yawOfPair(size_t slot) { return slot % 2 == 0 && slot != 6 ? 270 : 90; }
  static std::vector<engine::Vec3> forInviting(size_t dancers), forPairs(size_t dancers);
  static void stand(Mirel& dancer, engine::Vec3 at, float yaw);
  static void approach(Mirel& dancer, engine::Vec3 goal);  // a step nearer

  // Each step, in matches without pairs.
  void updatePosition(const Dancers& dancers, int danceMode, const Scores& scores);

 private:
  void followLeader(const Dancers& dancers, const Scores& scores, bool isDue);
  void followLeaders(const Dancers& dancers, const Scores& scores, bool isDue);

  float TimeUpdate_ = 0;
  engine::Ref<Mirel> no1_, lastNo1_;  // who leads, and who did before
  engine::Vec3 poschange_{0};         // where the new one stood
  struct Front {                      // of a team
    engine::Ref<Mirel> leader, before;
    engine::Vec3 change{0};
  };
  std::map<int, Front> fronts_;
};
