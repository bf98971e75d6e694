#pragma once
#include <cstdint>
#include <span>
#include <vector>

#include "client/match/Scores.h"
#include "engine/core/math.h"

// Who dances with whom, and where. Pairs stand side by side in the list; the first one dances in front.
class Couples {
 public:
  explicit Couples(std::vector<int32_t> dancers);

  enum State { None, State_Invite, State_Dance };
  State StateModeCouple = None;
  std::vector<int32_t> idCouple;
  int placeOf(int32_t id) const;        // -1: is not among them
  int32_t partnerOf(int32_t id) const;  // 0: has none
  std::vector<engine::Vec3> posChar;    // where each goes

  // --- Boys choose: the invited one gets them beside her. Whoever invites goes there when the time is over,
  // the player at once.
  void open(Scores& scores);
  // False when she has three already, or one of them is unknown.
  bool invite(int32_t from, int32_t to, bool isOwn, Scores& scores);
  std::vector<int32_t> close();  // who now sets out
  float TimeWaitInviteDance = 0;
  float timeupdateEndInvite = 0;  // since it was closed
  bool canInviteDance = false, isEndInvite = false;

  // --- They dance
  void change(std::vector<int32_t> newCouble, std::span<const int32_t> heartScore, Scores& scores);
  void dance(Scores& scores);
  // The best pair comes to the front, one exchange at a time; with `changePos` they also walk there.
  void rank(Scores& scores, bool changePos);
  int count() const { return int(idCouple.size()) / 2; }
  int32_t hearts(int couple) const { return hearts_[size_t(couple)]; }  // both together

 private:
  void exchange(Scores& scores, int a, int b, bool changePos);
  void setTeams(Scores& scores) const;

  const std::vector<int32_t> idCoupleInvite_;  // the order of the start
  std::vector<engine::Vec3> posInviteDance_;
  std::vector<int32_t> points_, hearts_;  // by pair
};
