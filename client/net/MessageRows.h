#pragma once
#include <initializer_list>
#include <optional>
#include <string>
#include <unordered_set>

#include "client/base/RowTable.h"
#include "client/net/Message.h"

// Which reader of the game connection gets a command from the server.
enum class MessageReader : uint8_t { Place, Game };

// Who reads which command. Features add rows to the tables of GlobalMessageHandler and ParkMessageHandler
// from their own source files, for a whole command, or for one kind of it where the payload begins with a
// kind byte, or with two:
//
//   struct PublicChat {
//     explicit PublicChat(myReader& in) : player(in.ReadInt()), text(in.ReadUTF()) {}
//     void apply() const { ... }
//     int32_t player;
//     std::string text;
//   };
//   static const GlobalMessageHandler::Rows rows{
//       {Cmd_Message::CHAT_PARK, reads<PublicChat>},
//       {Cmd_Message::LIMIT_TIME, 10, reads<HomePages>},  // the kind byte has been read
//       {Cmd_Message::SUB_FARM, {6, 3}, reads<Moved>},    // both have been read
//   };
//
// Some commands mean different things in a dance and in a race. Then each row says when it counts:
//
//   {Cmd_Message::READY, reads<RaceReady>, isInRaceRoom}
class MessageRows {
 public:
  using Read = void (*)(Message&);
  struct Row {
    using Kinds = std::initializer_list<int8_t>;
    Row(int8_t command, Read read, When when = nullptr) : Row(command, Kinds(), read, when) {}
    Row(int8_t command, int8_t kind, Read read, When when = nullptr)
        : Row(command, Kinds{kind}, read, when) {}
    Row(int8_t command, Kinds kinds, Read read, When when = nullptr)
        : command(command), kinds(kinds.begin(), kinds.end()), read(read), when(when) {}
    int8_t command;
    std::string kinds;  // the payload's first bytes
    Read read;
    When when;
  };

  // Of one reader: throws for a command that another one gets.
  void add(std::initializer_list<Row> rows, std::optional<MessageReader> reader = {});
  // The row of its kinds, else the one of the whole command. Without either it is dropped, and said so once.
  void read(Message& message) const;

 private:
  static constexpr size_t kMostKinds = 2;
  void tellOnce(const Message& message) const;
  RowTable<std::string, Read> rows_;  // by the command and the kinds
  mutable std::unordered_set<std::string> told_;
};

// A payload is read whole before anything of it is applied, so that a short one changes nothing.
template <class Reply>
void reads(Message& message) {
  Reply reply(message.r);
  reply.apply();
}
