/*
 * Keeps the invitations of a pair and lets the shown scores run after the counted ones.
 */
#include "client/match/ScorePlayer.h"

#include <algorithm>

int ScorePlayer::OtherInvite(int32_t inviter) {
  // 0 marks a free place, so no inviter may have the id 0.
  const auto free = std::ranges::find(IDOtherInvite, 0);
  if (free == IDOtherInvite.end()) return -1;
  *free = inviter;
  return int(free - IDOtherInvite.begin());
}

void ScorePlayer::resetScoreCouple() {
  countMissFinish = lastScoreHeart = ScoreHeart = lastScoreHeartCouple = ScoreHeartCouple = 0;
  lastScoreCouple = ScoreCouple = 0;
}

void ScorePlayer::resetCoubleInfo() {
  resetScoreCouple();
  IDCouple = 0;
  IDOtherInvite = {};
}

static void ease(int32_t& shown, int32_t goal) {
  constexpr float kShare = 0.1f;
  constexpr int32_t kNear = 100;
  if (shown == goal) return;
  // From 0 towards 1000 it shows 100, then 190; once it reaches 900, or when the goal is lower, it
  // jumps to the goal.
  shown = int32_t(float(shown) + float(goal - shown) * kShare);
  if (shown >= goal - kNear) shown = goal;
}

void ScorePlayer::approach() {
  ease(lastScores, newScores);
  ease(lastScoreCouple, ScoreCouple);
  ease(lastScoreHeart, ScoreHeart);
  ease(lastScoreHeartCouple, ScoreHeartCouple);
}
