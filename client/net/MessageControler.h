#pragma once
#include <span>
#include <string_view>

#include "client/net/Message.h"
#include "client/net/Orders.h"

class Cmd_Message;
class Session;

// One request being written: its fields in order, then `send()`. Each is a message of its own, so that any
// thread may write one.
class Request {
 public:
  Request(Session& session, int8_t command) : session_(session), message_(command) {}

  Request& writeByte(int value);
  Request& writeByte(BytesView bytes);  // without their length
  Request& writeShort(int value);
  Request& writeInt(int32_t value);
  Request& writeBoolean(bool value);
  Request& writeUTF(std::string_view text);
  Request& writeShort2(engine::Vec2 position);
  Request& writeShort3(engine::Vec3 position);
  Request& writeInt3(engine::Vec3 position);
  Request& writeShorts(std::span<const int16_t> values);  // behind their number, a byte
  // The touch check and the milliseconds since the login, which most of what a player does carries.
  Request& writeTouch();

  // Without one of these, a second tap doesn't ask the same again until the first is answered.
  Request& costs(bool does = true);  // goes out behind the last one that did, and never twice
  // The server may answer it by nothing but what is left in the purse: calls once that is less.
  Request& whenPaid(std::function<void()> paid);
  Request& opens(bool does = true);  // what it answers shows something: Back right after it calls that back
  Request& eachCounts();             // a line of chat, a move, a gesture, a key of a dance
  void send();

 private:
  Session& session_;
  Message message_;
  Orders::Kind kind_ = Orders::Kind::Question;
  size_t check_ = 0;  // bytes of the touch check, which are others each time
  std::function<void()> paid_;
};

// What every request writer derives from: it starts requests on its connection.
class MessageControler {
 public:
  explicit MessageControler(Session& session) : session(session) {}
  Session& session;

  // Which reader comes next: Canvas::GLOBAL_TYPE, PARK_TYPE or HOUSE_TYPE.
  void doGetHandler(int8_t handler);
  void setDiviceType(int8_t type, std::string_view version);

 protected:
  using Cmd = Cmd_Message;
  Request init(int8_t command) { return {session, command}; }
  Request init(int8_t command, int room, int board);
  Request initSub(int8_t command, int subCommand);
};
