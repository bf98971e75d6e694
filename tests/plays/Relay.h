#pragma once
#include <functional>
#include <map>
#include <utility>
#include <vector>

#include "client/net/GlobalMessageHandler.h"
#include "client/net/Message.h"
#include "client/net/Session.h"
#include "engine/core/log.h"

// A server with other habits: it stands behind the game's line, changes what ours says, and says more.
//
//   Relay relay;
//   relay.says[Cmd::JOIN] = [](BytesView data) {
//     return Relay::Said{{Cmd::JOIN, data}, {Cmd::SERVER_POPUP, bytes(...)}};  // right behind each other
//   };
//   relay.says[Cmd::KEY_DANCE] = [](BytesView) { return Relay::Said{}; };      // never said
//   relay.tell(Cmd::TOP, bytes(...));                                          // unasked
//
// Each start of the client takes the line back: `stand` again behind it.
class Relay : public IMessageHandler {
 public:
  using Line = Session& (*)();
  using Reader = IMessageHandler& (*)();
  struct One {
    One(int8_t command, BytesView data) : command(command), data(data.begin(), data.end()) {}
    int8_t command;
    Bytes data;
  };
  using Said = std::vector<One>;

  explicit Relay(
      Line line = Session::Game,
      Reader client = []() -> IMessageHandler& { return GlobalMessageHandler::gI(); })
      : line_(line), client_(client) {
    client_();  // takes the line itself when it is made
    stand();
  }
  ~Relay() override { line_().setMessageHandler(&client_()); }
  Relay(const Relay&) = delete;
  Relay& operator=(const Relay&) = delete;
  void stand() { line_().setMessageHandler(this); }

  std::map<int8_t, std::function<Said(BytesView data)>> says;  // what goes on in place of a message
  void tell(int8_t command, BytesView data = {}) {
    Message message(command, Bytes(data.begin(), data.end()));
    engine::guarded("relay", [&] { client_().onMessage(message); });
  }

  void onMessage(Message& message) override {
    const auto change = says.find(message.command);
    if (change == says.end()) return client_().onMessage(message);
    for (const One& each : change->second(message.r.getData())) tell(each.command, each.data);
  }
  void onDisconnected() override { client_().onDisconnected(); }
  void onConnectOK() override { client_().onConnectOK(); }
  void onDownloadCount(int size) override { client_().onDownloadCount(size); }

 private:
  const Line line_;
  const Reader client_;
};
