#pragma once
#include "client/base/myWriter.h"
#include "server/Text.h"

class Cmd_Message;

namespace server {

// One message to a client, field by field, in the order in which its reader there reads them: b byte, z bool,
// s short, i int, l long, u text, s2 and s3 positions in shorts. A text is what a player has written, or a
// row of server/texts/, which everybody gets in the own language:
//
//   player.send(Reply(Cmd::CHAT_PARK).i(speaker.id).u(text).u(converted));
//   player.send(Reply(Cmd::SERVER_POPUP).t(words::roomIsFull));
class Reply {
 public:
  explicit Reply(int8_t command) : command(command) {}
  Reply& b(int value);
  Reply& z(bool value);
  Reply& s(int value);
  Reply& i(int32_t value);
  Reply& l(int64_t value);
  Reply& u(std::string_view text = {});
  Reply& u(std::convertible_to<const char*> auto literal) { return t(Text(literal)); }  // not allowed
  Reply& t(const Text& text);
  Reply& s2(engine::Vec2 value);
  Reply& s3(engine::Vec3 value);
  Reply& bytes(BytesView value);  // without their length

  Bytes payload(Language language = Language::English) const;
  const int8_t command;

 private:
  myWriter out_;
  std::vector<std::pair<size_t, Text>> texts_;  // and where they go
};

using Cmd = Cmd_Message;
using namespace std::string_view_literals;

}  // namespace server
