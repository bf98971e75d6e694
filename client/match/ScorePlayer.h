#pragma once
#include <array>
#include <cstdint>
#include <string>
#include <vector>

// How one dancer or racer stands, and what the end has brought.
struct ScorePlayer {
  int32_t id = 0;
  std::string name;
  int8_t gender = 0;
  bool isFriend = false;
  int team = -1;  // 0 red, 1 blue

  int32_t newScores = 0;   // of the server
  int32_t lastScores = 0;  // as it shows, on its way there

  // --- At the end
  int32_t numPerfect = 0, numGood = 0, numBad = 0, numMiss = 0;
  int32_t numStreak = 0;  // the best run
  int32_t gold = 0, exp = 0, cup = 0;
  int32_t rankReputation = 0;  // 1 SSS, 2 SS, 3 S, 4 A, 5 B, 6 C, 7 D

  // --- Of a pair
  int32_t TeamCouple = 0;       // which; 0 dances in front
  int32_t IDCouple = 0;         // whom it has invited
  int32_t countMissFinish = 0;  // in a row of measures that both have to dance
  int32_t ScoreHeart = 0, lastScoreHeart = 0;
  int32_t ScoreHeartCouple = 0, lastScoreHeartCouple = 0;  // of both together
  int32_t ScoreCouple = 0, lastScoreCouple = 0;
  std::array<int32_t, 3> IDOtherInvite{};  // who has invited it

  // --- Of a race
  int32_t cong = 0, thu = 0;  // for drifting and for boosts
  int64_t timeRace = 0;

  int OtherInvite(int32_t inviter);  // its place among them; -1: there are three already
  void resetCoubleInfo();            // boys choose anew; until they have, the last pairs are shown
  void resetScoreCouple();
  void approach();  // what shows comes nearer to what counts, once a step
};

// What the server tells of one player at the end.
struct DetailDanceInfo {
  int32_t idUser = 0;  // -1: has left
  int32_t price = 0;   // the score
  int32_t exp = 0, xu = 0, tropy = 0;
  int32_t scoreHeart = 0;
  int16_t perfect = 0, good = 0, bad = 0, miss = 0, combo = 0;
  int8_t rankReputation = 0;

  bool hasLeft() const { return idUser == -1; }
};
using FinishDetail = std::vector<DetailDanceInfo>;
