#pragma once
#include <chrono>
#include <deque>
#include <optional>
#include <stdexcept>
#include <thread>
#include <utility>
#include <vector>

#include "client/base/RMS.h"
#include "client/net/Cmd_Message.h"
#include "client/net/GlobalService.h"
#include "client/net/IMessageHandler.h"
#include "client/net/ParkService.h"
#include "client/net/Session.h"

// A player without a client around it: a game connection, the requests, and what came in.
class Bot {
  struct Inbox : IMessageHandler {
    void onMessage(Message& message) override { received.push_back(std::move(message)); }
    void onConnectOK() override {}
    void onDisconnected() override { lost = true; }
    std::deque<Message> received;
    bool lost = false;
  };
  Inbox inbox_;  // outlives the connection, whose thread tells it of each piece
  static bool isGreeting(const Message& message) {
    constexpr int kBehindText = 6;  // bytes, and of nothing else that is told so
    if (message.command != Cmd_Message::SERVER_POPUP) return false;
    myReader in(message.r.getData());
    in.ReadUTF();
    return in.available() == kBehindText;
  }

 public:
  explicit Bot(std::string name) : session(name), global(session), park(session), name(std::move(name)) {
    session.setMessageHandler(&inbox_);
    session.pingsAfter = 3'000;
  }

  void connect(int port) { session.connect("127.0.0.1", port); }
  // With a device of its own, so that it finds the character of before. Gives the player's id.
  int32_t enter(int port) {
    connect(port);
    const std::string own = RMS::loadRMSString("deviceID");
    RMS::saveRMSString("deviceID", "device of " + name);
    global.loginWithEmei();
    RMS::saveRMSString("deviceID", own);
    Message login = wait(Cmd_Message::LOGIN);
    login.r.ReadSByte();
    id = login.r.ReadInt();
    if (login.r.ReadUTF().empty()) {
      global.createChar(name, gender, 1, 1, 1990, "", "", "", "", "", 0, 0, 0, "", clothes);
      wait(Cmd_Message::CREATE_CHAR);
    }
    return id;
  }
  void join(int room, engine::Vec3 position = {10, 0, 10}, int board = -1) {
    park.doJoin(room, board, position);
    wait(Cmd_Message::ME_JOIN_PARK);
  }

  // The next message with this command; those before it are dropped, as are greetings, which come when they
  // like. By then what was ordered has been answered, and can be ordered again.
  Message wait(int8_t command) {
    const auto end = std::chrono::steady_clock::now() + std::chrono::seconds(10);
    std::optional<Message> found;
    while (std::chrono::steady_clock::now() < end) {
      for (; !found && !received.empty(); received.pop_front())
        if (received.front().command == command && !isGreeting(received.front()))
          found = std::move(received.front());
      if (found && !session.orders.areUnderWay()) return std::move(*found);
      if (lost) throw std::runtime_error(name + " lost the connection");
      if (session.deliver(1000) == 0) std::this_thread::sleep_for(std::chrono::microseconds(200));
    }
    throw std::runtime_error(name + " never got " + Cmd_Message::describe(command));
  }

  // What was ordered has been answered, and can be ordered again. What came is kept.
  void letAnswer() {
    while (!lost && session.orders.areUnderWay()) session.deliver(1000);
  }

  // All that the server has said until now.
  std::deque<Message> heard() {
    bool isAll = false;
    session.mark([&] { isAll = true; });
    while (!isAll && !lost) session.deliver(1000);
    return std::exchange(received, {});
  }
  // The server knows then that all it has said has come.
  void confirm() { heard(), heard(); }
  // Until the server has done all that was asked of it, also what had to wait for something else.
  void finish() {
    do heard();
    while (!lost && session.orders.areUnderWay());
  }

  Session session;
  GlobalService global;
  ParkService park;
  const std::string name;
  std::vector<int16_t> clothes;  // of a new character
  int gender = 1;                // 2: a girl
  int32_t id = 0;
  std::deque<Message>& received = inbox_.received;
  bool& lost = inbox_.lost;
};
