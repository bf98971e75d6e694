#pragma once
#include "client/base/maps.h"
#include "client/dance/DanceService.h"
#include "client/match/DanceScr.h"
#include "client/world/GameScr.h"
#include "client/world/Load.h"
#include "tests/plays/Play.h"
#include "tools/Bot.h"

// What the stories of rooms to dance or to race in and of matches have in common.
struct Dancing : Play {
  Bot minh{"Minh"};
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

  static int32_t own() { return Mirel::own()->ID; }
  static bool has(int32_t player, engine::Ref<engine::Object> Tag::*mark) {
    const Mirel* const mirel = Load::gI().getMirel(player);
    return mirel && mirel->tag.*mark && (mirel->tag.*mark)->activeSelf();
  }
  // Whoever was sent away goes back by an invitation, and home when the connection is lost.
  void goBackAndHome(const std::string& screen) {
    const std::string answer = "/Canvas/PanelPopup/InfoPopup/Bg/Bot/BtnRight";
    EXPECT_FALSE(Mirel::own()->tag.circleWaitRoom);
    minhs.addPlayerToBoard();
    Message free = minh.wait(Cmd_Message::ADD_PLAYER_TO_BOARD);
    ASSERT_EQ(free.r.ReadSByte(), 1);
    minhs.requestPlayerToBoard(std::vector<int32_t>{free.r.ReadInt()});
    expect("wait 5 popup=InfoPopup");
    expect("tap " + answer);
    expect("wait 10 screen=" + screen);
    expect("wait 10 popup=none");

    server->command("drop");
    expect("wait 10 popup=InfoPopup");
    expect("tap " + answer);
    expect("wait 20 screen=HouseScr");
    expect("wait 10 popup=none");
    EXPECT_FALSE(Mirel::own()->tag.circleWaitRoom);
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
