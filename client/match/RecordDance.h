#pragma once
#include <cstdint>
#include <string>
#include <utility>
#include <vector>

#include "client/base/Bytes.h"
#include "client/match/ScorePlayer.h"
#include "engine/core/math.h"

// The word of the server on one measure of a dancer.
struct RecordKey {
  int32_t IDuser = 0;
  int8_t State = 0;
  int16_t Key = 0;  // the measure
  int32_t score = 0;
  int16_t numPerfect = 0;  // in a row
  int32_t scoreHeart = 0;
  int16_t idBonusImg = 0, numberBonus = 0;
  int8_t typeBonus = 0;
};

// Something that the player has pressed or touched.
struct RecordKeyMain {
  int32_t timeKey = 0;  // samples of the song
  int8_t keyState = 0;  // the pad's key, or 11 a finger came, 12 it left, 13 to 15 a bubble was judged
  int8_t posKey = 0;
  int16_t x = 0, y = 0;  // pixels of RecordDance::screen
  int16_t fingerId = 0, result = -1, curAnim = 0;
  int8_t dir = -1;
};

// A face that somebody made, or that he left.
struct RecordAction {
  static constexpr int16_t kLeft = -99;
  int32_t IDUser = 0, timeKey = 0;
  int16_t action = 0;
};

struct RecordCouple {
  std::vector<std::pair<int32_t, int32_t>> idInviteDance;  // who asked whom
  std::vector<int32_t> idCoupleChange;                     // the new pairs; where teams dance, the red one
  std::vector<int32_t> heartScore;
};

// All that is needed to see a match once more.
struct RecordDance {
  std::string name, musicName;
  int DanceMode = 0, DanceStyle = 0, level = 0;
  int16_t idM = 0;
  int danceMapIndex = 0, waitMapIndex = 0;
  bool isBeachMap = false;
  engine::Vec2 screen{0};  // on which it was danced, in pixels; 0: not known
  struct Dancer {
    int32_t idUser = 0;
    int8_t genderUser = 1;
    std::string nameUser;
    std::vector<int16_t> listPart;
    std::vector<RecordKey> listResut;
  };
  std::vector<Dancer> dancers;  // in the order of the start
  Bytes arr;                    // the song's beat map
  int8_t command = 0;           // the message that started the match
  Bytes msg;

  std::vector<RecordKeyMain> listKeyMainChar;
  std::vector<RecordAction> listRecordAction;
  std::vector<RecordCouple> listCoupleInfo;
  FinishDetail finishDetail;
  std::string infoFinish;

  void addResut(const RecordKey& result);
  // Also keeps it for the reports to the server.
  void addResutMainCharBubble(const RecordKeyMain& key);
  static void addCapchaInfo(const RecordKeyMain& key);
};
