#pragma once
#include "client/dance/DanceService.h"
#include "client/world/Load.h"
#include "tests/plays/Play.h"
#include "tools/Bot.h"

// A story of two who play together: Minh waits for the player in a room.
struct Together : Play {
  Bot minh{"Minh"};

  static int32_t own() { return Mirel::own()->ID; }
  static bool has(int32_t player, engine::Ref<engine::Object> Tag::*mark) {
    const Mirel* const mirel = Load::gI().getMirel(player);
    return mirel && mirel->tag.*mark && (mirel->tag.*mark)->activeSelf();
  }
  // Until the server has told of it.
  void hearReady() {
    const auto isReady = [this] {
      Message told = minh.wait(Cmd_Message::READY_DANCE);
      return told.r.ReadInt() == own() && told.r.ReadBool();
    };
    while (!isReady()) continue;  // while a song came, he was not
  }
  // Whoever was sent away goes back by an invitation, and home when the connection is lost.
  void goBackAndHome(const std::string& screen) {
    DanceService asks(minh.session);
    EXPECT_FALSE(Mirel::own()->tag.circleWaitRoom);
    asks.addPlayerToBoard();
    Message free = minh.wait(Cmd_Message::ADD_PLAYER_TO_BOARD);
    ASSERT_EQ(free.r.ReadSByte(), 1);
    asks.requestPlayerToBoard(std::vector<int32_t>{free.r.ReadInt()});
    tapOk();
    expect("wait 10 screen=" + screen);
    expect("wait 10 popup=none");

    dropConnection();
    EXPECT_FALSE(Mirel::own()->tag.circleWaitRoom);
  }
};
