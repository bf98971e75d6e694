#pragma once
#include <atomic>
#include <chrono>
#include <functional>
#include <optional>
#include <string>
#include <thread>

#include "client/net/Session.h"
#include "client/net/frames.h"
#include "engine/net/TcpSocket.h"

// One connect of a Session and what comes of it. Its thread connects, agrees on the key and then reads until
// the line is lost, while a second one writes. All that happens goes to the session's list, in order.
class Connection {
 public:
  Connection(Session& session, std::string host, int port, bool tellStatus);
  ~Connection();  // waits for its threads, which end soon after `close`

  // From here on it takes no message from the session and adds nothing to its list.
  void close();
  bool finished() const { return finished_; }
  const int number;  // no two have the same

 private:
  void run();
  void shakeHands();
  void read();
  void write();
  void keepAwake();
  Frame readFrame(std::optional<std::chrono::steady_clock::time_point> until = {});
  void tellPiece(size_t size);
  void pingAnswered();
  void add(Session::Event event);

  Session& session_;
  const std::string host_;
  const int port_;
  const bool tellStatus_;
  engine::TcpSocket socket_;
  FrameReader reader_;
  KeyStream writeKey_;
  // Of the ping that has gone out: what is called once it is answered. Guarded by sendLock_.
  std::optional<std::function<void()>> answered_;
  bool over_ = false;  // guarded by each of the session's locks: set under all, read under one
  std::atomic<bool> finished_ = false;
  std::thread thread_;  // last, since it uses all of the above
};
