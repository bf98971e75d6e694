#pragma once
#include <cstdint>
#include <vector>

#include "engine/core/Singles.h"

struct RecordKeyMain;

// What the player has pressed, until the server has been told.
class RecordKeyCurrent {
 public:
  static RecordKeyCurrent& gI() { return engine::single<RecordKeyCurrent>(); }

  struct RecordKeyInfo {
    int32_t curAnim = 0;  // the measure
    int32_t time = 0;     // samples of the song
    int8_t state = 0;     // the key, or what a finger did
    int8_t pos = 0;
    int8_t result = -1;
    int8_t x = 0, y = 0;  // percent of the screen
    int8_t dir = -1;      // or the key's code
    int8_t fingerID = 0;
  };
  using List = std::vector<RecordKeyInfo>;

  // A place on the screen in pixels becomes one in percent.
  static RecordKeyInfo make(const RecordKeyMain& key);
  void addRecord(const RecordKeyInfo& key) { listRecord.push_back(key); }
  void addCapchaInfo(const RecordKeyInfo& key) { listCapcha.push_back(key); }

  List getListRecord(int32_t anim) const;
  void clearRecord(int32_t anim);  // and of all measures before
  int8_t getCapchaInfoDir(int32_t anim) const;
  void clearAllRecord();

  List listRecord;
  List listCapcha;  // answers to the question whether a person plays
};
