/*
 * Adds results and the player's keys to the record of a match, and hands the keys on to
 * RecordKeyCurrent.
 */
#include "client/match/RecordDance.h"

#include <algorithm>

#include "client/match/RecordKeyCurrent.h"

void RecordDance::addResut(const RecordKey& result) {
  const auto of = std::ranges::find(dancers, result.IDuser, &Dancer::idUser);
  // A result for somebody who is not in the record is dropped.
  if (of != dancers.end()) of->listResut.push_back(result);
}

void RecordDance::addResutMainCharBubble(const RecordKeyMain& key) {
  constexpr int8_t kFingerCame = 11, kFingerLeft = 12;
  listKeyMainChar.push_back(key);
  // Fingers that come or leave stay in the record only.
  if (key.keyState != kFingerCame && key.keyState != kFingerLeft)
    RecordKeyCurrent::gI().addRecord(RecordKeyCurrent::make(key));
}

void RecordDance::addCapchaInfo(const RecordKeyMain& key) {
  RecordKeyCurrent::gI().addCapchaInfo(RecordKeyCurrent::make(key));
}
