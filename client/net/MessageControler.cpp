/*
 * Turns calls into messages for the server. `init` or `initSub` starts a Request that owns its
 * message, the writers append to the payload in the order they are called, and `costs`, `opens` or
 * `eachCounts` choose its kind. `send` comes last, as it moves the message away: it hands it
 * either straight to the session or to the session's Orders, which hold back repeats and queue
 * orders.
 */
#include "client/net/MessageControler.h"

#include "client/data/GameData.h"
#include "client/net/Cmd_Message.h"
#include "client/net/Session.h"
#include "client/shell/Canvas.h"
#include "client/shell/deviceId.h"

// Not in the header: a hundred writers would each have a copy.
Request& Request::writeByte(int value) { return message_.w.writeByte(value), *this; }
Request& Request::writeByte(BytesView bytes) { return message_.w.write(bytes), *this; }
Request& Request::writeShort(int value) { return message_.w.writeShort(value), *this; }
Request& Request::writeInt(int32_t value) { return message_.w.writeInt(value), *this; }
Request& Request::writeBoolean(bool value) { return message_.w.writeBoolean(value), *this; }
Request& Request::writeUTF(std::string_view text) { return message_.w.writeUTF(text), *this; }
Request& Request::writeShort2(engine::Vec2 position) { return message_.w.writeShort2(position), *this; }
Request& Request::writeShort3(engine::Vec3 position) { return message_.w.writeShort3(position), *this; }
Request& Request::writeInt3(engine::Vec3 position) { return message_.w.writeInt3(position), *this; }

// The number of values goes first, as a byte, so a list has to be short enough for that: {5, 9}
// becomes the byte 2 and the shorts 5 and 9.
Request& Request::writeShorts(std::span<const int16_t> values) {
  writeByte(int(values.size()));
  for (int16_t value : values) writeShort(value);
  return *this;
}

Request& Request::writeTouch() {
  const Canvas& canvas = Canvas::gI();
  // Measured rather than assumed, so that Orders can cut just these bytes off before it compares.
  // It cuts from the end, so this has to be the last field written.
  const size_t before = message_.getData().size();
  writeByte(canvas.valueTouchScr).writeInt(int32_t(canvas.timeLogin));
  check_ = message_.getData().size() - before;
  return *this;
}

Request& Request::costs(bool does) {
  // False leaves the kind as it is instead of resetting it. That lets callers chain
  // opens(a).costs(b); where both are true, the later call wins.
  if (does) kind_ = Orders::Kind::Costs;
  return *this;
}

// Reaches only Orders: a request of which each counts is sent without it.
Request& Request::whenPaid(std::function<void()> paid) { return paid_ = std::move(paid), *this; }

Request& Request::opens(bool does) {
  if (does) kind_ = Orders::Kind::Opens;
  return *this;
}

Request& Request::eachCounts() { return kind_ = Orders::Kind::EachCounts, *this; }

void Request::send() {
  const bool isPlayers = &session_ == &Session::Game();  // and not a download's
  // Questions on another connection skip Orders, but orders and those that open something go
  // through the Orders of whichever session they belong to.
  if (kind_ == Orders::Kind::EachCounts || (kind_ == Orders::Kind::Question && !isPlayers))
    session_.sendMessage(std::move(message_));
  else
    session_.orders.add(std::move(message_), kind_, check_, std::move(paid_));
}

Request MessageControler::init(int8_t command, int room, int board) {
  Request request(session, command);
  request.writeByte(room).writeByte(board);
  return request;
}

Request MessageControler::initSub(int8_t command, int subCommand) {
  Request request(session, command);
  // As the first byte of the payload it is also what Orders::begin compares with the first byte of
  // an answer.
  request.writeByte(subCommand);
  return request;
}

void MessageControler::doGetHandler(int8_t handler) {
  // The handler takes the place of the sub command, so requests for two different readers are
  // never the same to Orders.
  initSub(Cmd::GET_HANDLER, handler)
      .writeUTF(deviceId())
      .writeUTF(Canvas::gI().getSubIMEI())
      .writeUTF(GameData::SK)
      .writeTouch()
      .send();
}

void MessageControler::setDiviceType(int8_t type, std::string_view version) {
  const Canvas& canvas = Canvas::gI();
  initSub(Cmd::GET_DIVICE_TYPE, type)
      .writeUTF(version)
      .writeUTF(canvas.deviceModel)
      .writeUTF(canvas.Provider)
      .writeUTF(canvas.Agent)
      .send();
}
