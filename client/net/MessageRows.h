#pragma once
#include <initializer_list>
#include <optional>
#include <unordered_map>
#include <unordered_set>

#include "client/net/Cmd_Message.h"
#include "client/net/Message.h"

// Who reads which command. Features add rows to the tables of GlobalMessageHandler and ParkMessageHandler
// from their own source files, for a whole command or for one kind of it, where the payload begins with a
// kind byte:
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
//   };
class MessageRows {
 public:
  using Read = void (*)(Message&);
  struct Row {
    Row(int8_t command, Read read) : command(command), kind(kWhole), read(read) {}
    Row(int8_t command, int8_t kind, Read read) : command(command), kind(kind), read(read) {}
    int command, kind;
    Read read;
  };

  // Of one reader: throws for a command that another one gets.
  void add(std::initializer_list<Row> rows, std::optional<Cmd_Message::Reader> reader = {});
  // The row of its kind, else the one of the whole command. Without either it is dropped, and said so once.
  void read(Message& message) const;

 private:
  static constexpr int kWhole = 1000;  // no kind: the row reads the payload from its start
  const Read* find(int command, int kind) const;
  void tellOnce(const Message& message) const;
  std::unordered_map<int, Read> rows_;
  mutable std::unordered_set<int> told_;
};

// A payload is read whole before anything of it is applied, so that a short one changes nothing.
template <class Reply>
void reads(Message& message) {
  Reply reply(message.r);
  reply.apply();
}
