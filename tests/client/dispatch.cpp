/*
 * Checks how a message finds its reader: first by command and kind, then by command alone, and in
 * the global handler on to the handler of the current place if there is one. The small readers
 * here write what they see into one shared string, which each check compares and empties. The last
 * test sends pictures of arrows through the global handler and looks them up where they are
 * stored.
 */
#include "client/base/myWriter.h"
#include "client/match/KeyDanceImages.h"
#include "client/net/Cmd_Message.h"
#include "client/net/GlobalMessageHandler.h"
#include "client/net/ParkMessageHandler.h"
#include "engine/resources/images.h"
#include "tests/client/Device.h"

using Cmd = Cmd_Message;

namespace {

std::string events;

struct Pair {
  // Members are set in the order of their declaration, so first has to stand before second for the
  // bytes to be read in their order.
  explicit Pair(myReader& in) : first(in.ReadSByte()), second(in.ReadSByte()) {}
  void apply() const { events += " pair " + std::to_string(first) + ',' + std::to_string(second); }
  int first, second;
};

void readRest(Message& message) { events += " rest " + std::to_string(message.r.available()); }

struct Place : IMiniGameMsgHandler {
  void onMessage(Message& message) override {
    events += " place " + std::to_string(message.command) + ':' + std::to_string(message.r.available());
  }
};

struct Dispatch : Device {
  Dispatch() { events.clear(); }
  static std::string read(IMessageHandler& handler, int8_t command, Bytes payload) {
    Message message(command, std::move(payload));
    handler.onMessage(message);
    return std::exchange(events, {});
  }
};

TEST_F(Dispatch, findsTheRowOfAKindBeforeThatOfTheWholeCommand) {
  MessageRows rows;
  // A row with a kind has its reader begin after the kind byte: 10, 1, 2, 3 gives the pair 1,2 and
  // leaves the 3. A row for the whole command sees that byte too, so 2, 3, 4 leaves three bytes to
  // read.
  rows.add({{Cmd::LIMIT_TIME, 10, reads<Pair>},
            {Cmd::GET_MUSIC_DATA, 1, reads<Pair>},
            {Cmd::GET_MUSIC_DATA, readRest}});
  const std::tuple<int8_t, Bytes, const char*> cases[] = {
      {Cmd::LIMIT_TIME, {10, 1, 2, 3}, " pair 1,2"},
      {Cmd::LIMIT_TIME, {9, 1, 2}, ""},
      {Cmd::LIMIT_TIME, {}, ""},
      {Cmd::GET_MUSIC_DATA, {1, 3, 4}, " pair 3,4"},
      {Cmd::GET_MUSIC_DATA, {2, 3, 4}, " rest 3"},
      {Cmd::GET_MUSIC_DATA, {}, " rest 0"},
  };
  for (auto& [command, payload, seen] : cases) {
    Message message(command, Bytes(payload));
    rows.read(message);
    EXPECT_EQ(std::exchange(events, {}), seen);
  }
  Message tooShort(Cmd::LIMIT_TIME, Bytes{10, 1});
  // Pair reads all its bytes in the constructor, so the second read throws before apply() can run.
  EXPECT_THROW(rows.read(tooShort), BadRecord);
  EXPECT_EQ(events, "") << "nothing of it is applied";
  // The same command and kind can't be given a second row.
  EXPECT_THROW(rows.add({{Cmd::LIMIT_TIME, 10, readRest}}), std::logic_error);
}

TEST_F(Dispatch, leavesThePlacesCommandsToItsReader) {
  auto& handler = GlobalMessageHandler::gI();
  EXPECT_EQ(read(handler, Cmd::CHANGE_AREA, {1}), "") << "without a place they are dropped";
  Place place;
  handler.miniGameMessageHandler = &place;
  EXPECT_EQ(read(handler, Cmd::CHANGE_AREA, {1, 2}), " place 60:2");
  EXPECT_EQ(read(handler, 127, {}), " place 127:0");
  // These two don't reach the place even though one is set.
  for (int8_t dropped : {Cmd::ACTION_INTERACT, Cmd::UPDATE_PLAYER_PARK})
    EXPECT_EQ(read(handler, dropped, {1}), "");
}

// Each of them counts the bytes of a picture in its own way.
TEST_F(Dispatch, picturesOfArrowsComeByTwoCommands) {
  const Bytes picture = engine::encodePng(engine::Image(8, 8));
  GlobalMessageHandler::gI().miniGameMessageHandler = &ParkMessageHandler::gI();
  for (const auto& [command, kind, isShort] :
       {std::tuple(Cmd::KEY_DANCE, 1, true), {Cmd::DOWNLOAD_OBJ_DYNAMIC, 3, false}}) {
    myWriter out;
    out.writeByte(kind);
    out.writeShort(2);
    for (const int id : {11, 12}) {
      out.writeShort(id);
      // One command gives the picture's size as a short, the other as an int. With the wrong
      // width, all that follows would be read from the wrong byte.
      isShort ? out.writeShort(int(picture.size())) : out.writeInt(int(picture.size()));
      out.write(picture);
    }
    // Emptied for each command, or the second would pass with the pictures of the first.
    KeyDanceImages::gI().listKeyDanceImage.clear();
    read(GlobalMessageHandler::gI(), command, out.getData());
    for (const int id : {11, 12}) EXPECT_TRUE(KeyDanceImages::gI().getKeyDanceImage(id)) << int(command);
  }
}

}  // namespace
