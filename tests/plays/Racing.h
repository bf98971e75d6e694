/*
 * Puts the tested client and a bot, Minh, on one server for stories about races. Minh joins the
 * square on construction and opens a room over his own session, while the other helpers lead the
 * client through its screens. Entering taps the first row of the list, so a room must be listed by
 * then, such as one from openRoom.
 */
#pragma once
#include "client/base/maps.h"
#include "client/racing/RaceFindRoomScreen.h"
#include "client/racing/RaceHud.h"
#include "client/racing/RaceScr.h"
#include "client/racing/RaceService.h"
#include "client/racing/RaceWaitingRoomScr.h"
#include "client/ui/popups/FadeScreen.h"
#include "client/world/GameScr.h"
#include "engine/ui/Button.h"
#include "engine/ui/RecycledList.h"
#include "tests/plays/Together.h"

// What the stories of rooms to race in and of races have in common.
struct Racing : Together {
  RaceService minhs{minh.session};
  RaceWaitingRoomScr& room = RaceWaitingRoomScr::gI();
  const std::string kInfo = "/Canvas/PanelPopup/InfoPopup/Bg/";

  Racing() {
    create("Lan");
    minh.clothes = {1, 2, 4, 6, 8};
    minh.enter(server->gamePort());
    minh.join(maps::kSquare);
  }
  int16_t number = 0, board = 0;  // of Minh's room
  // Listing and creating are answered under the same command, so the first answer is passed over
  // and the second is read for number and board, which Minh needs to join.
  void openRoom(int mode, int map = 1) {
    minhs.getListRoomRace();
    minhs.doCreateRoomRace("Sunday drivers", map, "", mode);
    Message opened = minh.wait(Cmd_Message::GET_LIST_ROOM_RACE);
    opened = minh.wait(Cmd_Message::GET_LIST_ROOM_RACE);
    opened.r.ReadSByte();
    number = opened.r.ReadShort();
    board = opened.r.ReadShort();
    minh.park.doJoinRaceRoom(number, board, "", {0, 0, 10});
    minh.wait(Cmd_Message::SELECTED_MUSIC_DANCE);
  }
  void goToLobby() {
    goTo(maps::kSquare);
    GameScr::gI().doJoin("racing");
    expect("wait 10 screen=RaceFindRoomScreen");
    expect("wait 10 popup=none");
  }
  void enter() {
    goToLobby();
    waitFor("the list", [] { return RaceFindRoomScreen::gI().Content->cellOf(0); });
    RaceFindRoomScreen::gI().Content->cellOf(0)->need<engine::Button>().press();
    isIn();
  }
  // Goes on only when no popup or fade is left over the room.
  void isIn() {
    expect("wait 20 screen=RaceWaitingRoomScr");
    expect("wait 10 popup=none");
    waitFor("the light", [] { return FadeScreen::gI().fade == FadeScreen::Idle; });
    expect("step 2");
  }
};
