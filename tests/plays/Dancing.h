#pragma once
#include "client/base/maps.h"
#include "client/dance/DanceService.h"
#include "client/match/DanceScr.h"
#include "client/world/GameScr.h"
#include "tests/plays/Together.h"

// What the stories of rooms to dance in and of matches have in common.
struct Dancing : Together {
  DanceService minhs{minh.session};

  void goToRooms() {
    goTo(maps::kSquare);
    GameScr::gI().doJoin("dance");
    seeRooms();
  }
  void seeRooms() {
    expect("wait 10 screen=FindRoomScreen");
    expect("wait 10 popup=none");
    expect("step 5");
  }

  // Also what only the server understands: its pictures, and the hand that is turned.
  static int wanted(const DanceMatch& match) {
    constexpr int kTurned[] = {Dance::UP, Dance::RIGHT, Dance::DOWN, Dance::LEFT}, kPictures = 1000;
    const int position = match.keys.curPosKey, code = match.keys.keyDance[size_t(position)];
    if (match.keys.isCheck(position)) return kTurned[match.schedule.current()->cap_Dir];
    return code >= kPictures ? code % kPictures : KeyRow::keyOf(code);
  }
  // Presses what the row shows, and the finish key on the beat.
  static void press() {
    DanceScr& screen = DanceScr::gI();
    if (!screen.match || screen.match->phase != DanceMatch::Phase::Playing || screen.match->isREPLAY ||
        !screen.match->schedule.isKeyTime())
      return;
    const KeyRow& keys = screen.match->keys;
    if (keys.curPosKey < int(keys.keyDance.size()))
      screen.CommandAction(wanted(*screen.match), 0, 0, 99);
    else if (keys.isEntered() && screen.match->songTime() >= screen.match->schedule.current()->timeEnd())
      screen.CommandAction(Dance::ENTER, 0, 0, 99);
  }
};
