#pragma once
#include "client/ui/Popup.h"
#include "engine/core/log.h"
#include "tests/plays/Play.h"
#include "tools/Bot.h"
#include "tools/fuzz/Seeds.h"

// The surroundings of a test, without one.
template <class Test>
struct Outside : Test {
  void TestBody() override {}
};

// A player with a real server in the same program, as the stories of the tests have one. What a fuzzer adds
// comes between that server's own messages. After some thousand there may be little left of the game: then
// another player begins, and `begin` leads him where he is to be.
class Playing {
 public:
  explicit Playing(void (*begin)(size_t turn, Play& player)) : begin_(begin) {}

  // A message: its command, then its payload.
  void hear(IMessageHandler& (*reader)(), engine::BytesView bytes) {
    constexpr size_t kTurn = 3000, kPatience = 50;
    if (heard_ % kTurn == 0) {
      player_.reset();
      player_ = std::make_unique<Outside<Play>>();
      player_->create("Lan");
      begin_(heard_ / kTurn, *player_);
      Play::runUntil([] { return false; }, 300);
    }
    if (++heard_ % kPatience == 0 && Canvas::gI().currentPopup) Canvas::gI().currentPopup->close();
    if (bytes.empty()) return;
    Message message(int8_t(bytes[0]), Bytes(bytes.begin() + 1, bytes.end()));
    engine::guarded("a message", [&] { reader().onMessage(message); });
    engine::loop().runFrame(false);
  }

 private:
  void (*const begin_)(size_t turn, Play& player);
  std::unique_ptr<Outside<Play>> player_;
  size_t heard_ = 0;
};

// Whoever plays it notes what the server says.
struct Listener : IMessageHandler {
  explicit Listener(const Seeds& seeds) : seeds(seeds) {}
  void onMessage(Message& message) override {
    const BytesView payload = message.r.getData();
    Bytes bytes{uint8_t(message.command)};
    bytes.insert(bytes.end(), payload.begin(), payload.end());
    if (bytes.size() <= kLongest) seeds.add(bytes);
  }
  void onConnectOK() override {}
  void onDisconnected() override {}

  static constexpr size_t kLongest = 100'000;  // what is longer takes too long to change
  const Seeds& seeds;
};

// Hands over all that the server has answered to what was asked so far.
inline void listen(Session& session) {
  GlobalService(session).sendPing();
  while (session.pingTime && session.isConnected()) {
    session.deliver(1000);
    std::this_thread::yield();
  }
  session.deliver(1000);
}
