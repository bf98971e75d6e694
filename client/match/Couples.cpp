/*
 * Holds the pairs as a flat list in which places 2i and 2i+1 are pair i; posChar, points_ and
 * hearts_ follow that order. A round runs from open() through invite() and close() to change() or
 * dance(), and rank() then reorders the pairs while they dance. TeamCouple in the scores points
 * back to the pair and is written anew from the list by setTeams().
 */
#include "client/match/Couples.h"

#include <algorithm>

#include "client/base/amounts.h"
#include "client/match/Places.h"

using namespace engine;

static constexpr int kRanked = 3;  // a fourth pair stays last

Couples::Couples(std::vector<int32_t> dancers)
    : idCouple(dancers), posChar(Places::forPairs(dancers.size())), idCoupleInvite_(std::move(dancers)) {
  // One slot more than there are pairs, for whoever is in none.
  points_.resize(idCouple.size() / 2 + 1);
  hearts_ = points_;
}

int Couples::placeOf(int32_t id) const {
  const auto found = std::ranges::find(idCouple, id);
  return found == idCouple.end() ? -1 : int(found - idCouple.begin());
}

int32_t Couples::partnerOf(int32_t id) const {
  // Flips the last bit, so 4 and 5 find each other. The last of an odd list has no partner.
  const int place = placeOf(id), other = place ^ 1;
  return place == -1 || size_t(other) >= idCouple.size() ? 0 : idCouple[size_t(other)];
}

// --- Boys choose

void Couples::open(Scores& scores) {
  StateModeCouple = State_Invite;
  idCouple = idCoupleInvite_;
  // Both lists start equal; close() takes a difference between them as a sign that somebody has
  // invited.
  posChar = posInviteDance_ = Places::forInviting(idCouple.size());
  TimeWaitInviteDance = timeupdateEndInvite = 0;
  canInviteDance = true;
  isEndInvite = false;
  for (ScorePlayer& each : scores.scoreList) each.resetCoubleInfo();
}

bool Couples::invite(int32_t from, int32_t to, bool isOwn, Scores& scores) {
  constexpr Vec3 kBeside[] = {{15, 0, 0}, {15, 0, 15}, {15, 0, -15}};
  ScorePlayer *const boy = scores.find(from), *const girl = scores.find(to);
  const int place = placeOf(from), goal = placeOf(to);
  const auto hasPlace = [this](int at) { return at != -1 && size_t(at) < posChar.size(); };
  if (StateModeCouple != State_Invite || !boy || !girl || !hasPlace(place) || !hasPlace(goal)) return false;
  boy->IDCouple = to;
  const int turn = girl->OtherInvite(from);
  if (turn == -1) return false;
  // `turn` picks the spot beside her, so it must stay below three.
  posInviteDance_[size_t(place)] = posChar[size_t(goal)] + kBeside[turn];
  // The player's target changes now, so close() finds no difference and does not name him again.
  if (isOwn) posChar[size_t(place)] = posInviteDance_[size_t(place)];
  return true;
}

std::vector<int32_t> Couples::close() {
  canInviteDance = false;
  isEndInvite = true;
  std::vector<int32_t> going;
  for (size_t i = 0; i < idCouple.size() && i < posChar.size(); ++i) {
    if (posChar[i] == posInviteDance_[i]) continue;
    posChar[i] = posInviteDance_[i];
    going.push_back(idCouple[i]);
  }
  return going;
}

// --- They dance

void Couples::setTeams(Scores& scores) const {
  for (ScorePlayer& each : scores.scoreList) each.TeamCouple = count();  // in no pair
  for (size_t i = 0; i < idCouple.size(); ++i)
    if (ScorePlayer* const score = scores.find(idCouple[i])) score->TeamCouple = int32_t(i / 2);
}

// heartScore needs an entry for each of newCouble; that is not checked here. points_ and hearts_
// fit the new list only after the next rank().
void Couples::change(std::vector<int32_t> newCouble, std::span<const int32_t> heartScore, Scores& scores) {
  idCouple = std::move(newCouble);
  for (size_t i = 0; i < idCouple.size(); ++i) {
    ScorePlayer* const score = scores.find(idCouple[i]);
    if (!score) continue;
    score->resetScoreCouple();
    score->ScoreHeart = heartScore[i];
  }
  dance(scores);
}

void Couples::dance(Scores& scores) {
  StateModeCouple = State_Dance;
  canInviteDance = false;
  posChar = Places::forPairs(idCouple.size());
  setTeams(scores);
}

void Couples::exchange(Scores& scores, int a, int b, bool changePos) {
  // One pass with else, so that a dancer moved from a to b is not moved back.
  for (ScorePlayer& each : scores.scoreList) {
    if (each.TeamCouple == a)
      each.TeamCouple = b;
    else if (each.TeamCouple == b)
      each.TeamCouple = a;
  }
  if (!changePos) return;
  // For a = 0 and b = 2 the places 0 and 1 change with 4 and 5.
  std::swap_ranges(idCouple.begin() + 2 * a, idCouple.begin() + 2 * a + 2, idCouple.begin() + 2 * b);
  std::swap(points_[size_t(a)], points_[size_t(b)]);
  std::swap(hearts_[size_t(a)], hearts_[size_t(b)]);
}

void Couples::rank(Scores& scores, bool changePos) {
  if (StateModeCouple != State_Dance) return;
  // Must come before the sums: it keeps every TeamCouple within the count() + 1 slots.
  setTeams(scores);
  points_.assign(size_t(count()) + 1, 0);
  hearts_ = points_;
  for (const ScorePlayer& each : scores.scoreList) {
    addWithin(points_[size_t(each.TeamCouple)], each.newScores);
    addWithin(hearts_[size_t(each.TeamCouple)], each.ScoreHeart);
  }
  for (ScorePlayer& each : scores.scoreList) {
    each.ScoreCouple = points_[size_t(each.TeamCouple)];
    each.ScoreHeartCouple = hearts_[size_t(each.TeamCouple)];
  }
  const int ranked = std::min(count(), kRanked);
  if (ranked < 2) return;
  // The slot of those without a pair is left out, and a tie keeps its order. Points of 10, 30, 20
  // become 30, 10, 20 in this call and, if nothing else changes, 30, 20, 10 in the next.
  const auto best = int(std::max_element(points_.begin(), points_.begin() + ranked) - points_.begin());
  if (best != 0)
    exchange(scores, 0, best, changePos);
  else if (ranked == kRanked && points_[1] < points_[2])
    exchange(scores, 1, 2, changePos);
}
