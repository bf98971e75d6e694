/*
 * Checks the tables in which the client looks up what to do for a command, tap, button or room.
 * The first tests add rows with and without a condition and switch a flag to see which row
 * answers. The last adds a second row to the client's own tables and compares the error, which
 * must name the row.
 */
#include <gtest/gtest.h>

#include "client/base/RowTable.h"
#include "client/net/Cmd_Message.h"
#include "client/net/GlobalLogicHandler.h"
#include "client/net/GlobalMessageHandler.h"
#include "client/net/ParkMessageHandler.h"
#include "client/ui/MyScreen.h"
#include "client/ui/display/Hud.h"
#include "client/world/GameScr.h"
#include "client/world/Portals.h"
#include "client/world/Taps.h"

namespace {

// The two conditions are opposites of one flag, so exactly one of two rows using them applies at
// any time.
bool isDance = false;
bool inDance() { return isDance; }
bool inRace() { return !isDance; }

TEST(Rows, theOneCountsWhoseConditionHolds) {
  RowTable<int, const char*> rows;
  rows.add(63, "START", "always");
  // The same key may be added twice because this row has a condition. It goes before the
  // unconditional row while the condition holds, and otherwise that one answers.
  rows.add(63, "START", "dance", inDance);
  isDance = true;
  EXPECT_STREQ(*rows.find(63), "dance");
  isDance = false;
  EXPECT_STREQ(*rows.find(63), "always");
  EXPECT_EQ(rows.find(64), nullptr);
}

TEST(Rows, aDanceAndARaceReadTheSameCommand) {
  // It is static so that the handlers below can reach it without capturing anything.
  static std::string read;
  MessageRows rows;
  rows.add({{Cmd_Message::CHANGE_AREA, [](Message&) { read += "dance "; }, inDance}});
  rows.add({{Cmd_Message::CHANGE_AREA, [](Message&) { read += "race "; }, inRace}});
  for (const bool dances : {true, false}) {
    isDance = dances;
    Message message(Cmd_Message::CHANGE_AREA, {});
    rows.read(message);
  }
  EXPECT_EQ(read, "dance race ");
}

void nothing() {}

// Whoever adds a second row for the same thing learns at the start which one it is.
TEST(Rows, aSecondOneNamesWhatItIsFor) {
  // Turns the error into text, so a missing error shows up as "none" in the comparison. Errors
  // other than logic_error pass through and fail the test.
  const auto faultOf = [](auto add) -> std::string {
    try {
      add();
    } catch (const std::logic_error& fault) {
      return fault.what();
    }
    return "none";
  };
  using Tapped = Taps::Tapped;
  // Making the temporary object is what adds the row. The client already has one for this command
  // and kind, so the constructor throws.
  EXPECT_EQ(faultOf([] {
              GlobalMessageHandler::Rows{{Cmd_Message::SUB_FARM, {6, 3}, [](Message&) {}}};
            }),
            "two rows for SUB_FARM 0, kind 6 3");
  EXPECT_EQ(faultOf([] {
              ParkMessageHandler::Rows{{Cmd_Message::CHANGE_AREA, [](Message&) {}}};
            }),
            "two rows for CHANGE_AREA 60");
  EXPECT_EQ(faultOf([] { Portals{{"bus", nothing}}; }), "two rows for the portal bus");
  EXPECT_EQ(faultOf([] {
              Taps::ByTag{{"floor", [](const Tapped&) {}}};
            }),
            "two rows for taps on the tag floor");
  EXPECT_EQ(faultOf([] { Hud::Buttons{{MyScreen::BT_CHAT, nothing}}; }), "two rows for button 2");
  EXPECT_EQ(faultOf([] { GameScr::Rooms{{15, nullptr, nullptr}}; }), "two rows for the room 15");
  EXPECT_EQ(faultOf([] {
              // Here the test brings both rows itself, so the clash does not depend on a row of
              // the client.
              const GlobalLogicHandler::Row row{7, nothing, inDance};
              GlobalLogicHandler::GoesOn{row};
              GlobalLogicHandler::GoesOn{row};
            }),
            "two rows for what goes on with a reader");
}

}  // namespace
