#pragma once
#include <cstdint>
#include <string>
#include <vector>

#include "client/match/Dance.h"
#include "engine/core/math.h"

// A circle to touch, to hold or to slide on, in the bubble style.
struct BubbleInfo {
  enum Kind : int8_t { Type_Touch, Type_Hold, Type_Slide, Type_SlideBack };  // a partner's are 10 higher
  static constexpr int NOT_TOUCH_BUBBLE = -99;
  static constexpr int16_t kAnyDirection = 999;  // above it

  int8_t ID = 0;  // within its measure
  int8_t type = 0;
  float timeStart = 0;   // seconds after the measure's start
  float timeEnd = 0;     // how long a hold lasts
  int16_t dir = 0;       // of a slide: 0 up, then in eighths to the left
  int16_t x = 0, y = 0;  // pixels of BeatMap::screen, y up

  Kind kind() const { return Kind(type % 10); }
  bool isSlide() const { return kind() == Type_Slide || kind() == Type_SlideBack; }
  bool isHold() const { return kind() == Type_Hold; }
};

// One measure: a move of the dancers, and what the players have to press in it.
struct AnimateClip {
  int16_t id = Dance::kIdle;  // the move
  int8_t beat = 0;            // its length
  int8_t numberOfKey = 0;
  std::vector<int16_t> keyboard;          // key codes
  std::vector<BubbleInfo> listBubble;     // in place of them in the bubble style
  float timebegin = 0, resultLength = 0;  // seconds of the song
  bool isKeyFn = false;                   // its end brings the show time
  bool isKeyChangeCouble = false, isKeyEndChangeCouble = false;
  int16_t IDmodel = 0;  // shown beside the dancers
  int8_t encryKey = 0;  // what the server wants added to the result
  // By which the server checks that a person plays: the picture, its face, where it stands, how it is turned.
  int8_t cap_ID = -1, cap_ID_Pass = -1, cap_Pos = -1, cap_Dir = -1;

  float timeEnd() const { return timebegin + resultLength; }
  bool hasCheckKey() const { return cap_ID >= 0; }
  int checkPosition() const { return cap_Pos == -1 ? numberOfKey - 1 : cap_Pos; }
  bool isCheck(int position) const { return hasCheckKey() && position == checkPosition(); }
};

struct CameraInfo {
  int16_t cameraID;  // a mount, from 1 on
  float timeStart;   // seconds of the song
};

// What is danced to a song, measure by measure.
struct BeatMap {
  std::string nameMusic;
  std::vector<AnimateClip> listAni;
  float tempo = 0;       // seconds a beat
  float playKey123 = 0;  // when the count-in begins; 0: there is none
  std::vector<CameraInfo> cameraList;
  engine::Vec2 screen{0};  // on which its bubbles were placed: a kept dance is seen on others, too

  bool isCouple = false;
  bool canChangeCouple1 = true,
       canChangeCouple2 = true;  // partners are chosen before the song, and during it
  int countAnimHaveKey = 1;

  bool has(int measure) const { return measure >= 0 && size_t(measure) < listAni.size(); }
  const AnimateClip* find(int measure) const { return has(measure) ? &listAni[size_t(measure)] : nullptr; }
  int count() const { return int(listAni.size()); }
};
