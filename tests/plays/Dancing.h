#pragma once
#include "client/base/maps.h"
#include "client/dance/DanceService.h"
#include "client/dance/FindRoomScreen.h"
#include "client/match/DanceScr.h"
#include "client/world/GameScr.h"
#include "engine/ui/Button.h"
#include "engine/ui/RecycledList.h"
#include "tests/plays/Together.h"

// What the stories of rooms to dance in and of matches have in common.
struct Dancing : Together {
  DanceService minhs{minh.session};

  // Minh opens a room and chooses what is danced there.
  int16_t number = 0, board = 0;  // of it
  struct Choice {
    int song, style, level, mode, stage = 0;
  };
  void open(const Choice& choice, const char* password = "") {
    minhs.getListRoom();
    minhs.doCreateRoom("Lights", 1, password, choice.mode);
    Message opened = minh.wait(Cmd_Message::CREATE_ROOM);
    number = opened.r.ReadShort();
    board = opened.r.ReadShort();
    minh.park.doJoindDanceRoom(number, board, password, {});
    minhs.doSelectedMusic(choice.song, choice.stage, choice.style, choice.level, choice.mode);
    minh.wait(Cmd_Message::SELECTED_MUSIC_DANCE);
  }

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
  void tapRoom(int row) {
    const auto cell = [row] { return FindRoomScreen::gI().Content->cellOf(row); };
    waitFor("the room", cell);
    cell()->need<engine::Button>().press();
  }
  void isInRoom() {
    expect("wait 10 screen=WaitingRoomScr");
    expect("wait 10 popup=none");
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
