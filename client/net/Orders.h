#pragma once
#include <cstdint>
#include <deque>

#include "client/net/Message.h"

class Session;

// What costs something, on its way to the server: one at a time, the next one when that is answered. The same
// once more meanwhile is left out, so that whoever taps twice on a slow line pays once. All on the main
// thread.
class Orders {
 public:
  explicit Orders(Session& session) : session_(session) {}
  static bool isOne(const Message& request);
  void add(Message&& order);

  void clear();  // the line is lost

  bool areUnderWay() const { return !all_.empty(); }
  // The player should be told that one is under way: when that takes long, and when he has asked again.
  bool needWords();

 private:
  void sendFirst();
  void answered();

  Session& session_;
  std::deque<Message> all_;  // the first one has been sent
  int64_t tellAt_ = 0;       // ms
};
