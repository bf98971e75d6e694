#pragma once
#include "client/base/myWriter.h"
#include "client/net/Cmd_Message.h"

namespace server {

// What the server sends, written as the tables of the protocol write it: b byte, z bool, s short, i int, l
// long, u text, s2 and s3 positions in shorts.
//
//   player.send(Reply(Cmd::CHAT_PARK).i(speaker.id).u(text).u(converted));
class Reply {
 public:
  explicit Reply(int8_t command) : command(command) {}
  Reply& b(int value);
  Reply& z(bool value);
  Reply& s(int value);
  Reply& i(int32_t value);
  Reply& l(int64_t value);
  Reply& u(std::string_view text);
  Reply& s2(engine::Vec2 value);
  Reply& s3(engine::Vec3 value);
  Reply& bytes(BytesView value);  // without their length

  const Bytes& payload() const { return out_.getData(); }
  const int8_t command;

 private:
  myWriter out_;
};

using Cmd = Cmd_Message;

}  // namespace server
