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
  struct One {
    One(int8_t command, BytesView data) : command(command), data(data.begin(), data.end()) {}
    int8_t command;
    Bytes data;
  };
  using Said = std::vector<One>;

  Relay() { stand(); }
  ~Relay() override { Session::Game().setMessageHandler(&client()); }
  Relay(const Relay&) = delete;
  Relay& operator=(const Relay&) = delete;
  void stand() { Session::Game().setMessageHandler(this); }

  std::map<int8_t, std::function<Said(BytesView data)>> says;  // what goes on in place of a message
  void tell(int8_t command, BytesView data = {}) {
    Message message(command, Bytes(data.begin(), data.end()));
    engine::guarded("relay", [&] { client().onMessage(message); });
  }

  void onMessage(Message& message) override {
    const auto change = says.find(message.command);
    if (change == says.end()) return client().onMessage(message);
    for (const One& each : change->second(message.r.getData())) tell(each.command, each.data);
  }
  void onDisconnected() override { client().onDisconnected(); }
  void onConnectOK() override { client().onConnectOK(); }
  void onDownloadCount(int size) override { client().onDownloadCount(size); }

 private:
  static IMessageHandler& client() { return GlobalMessageHandler::gI(); }
};
