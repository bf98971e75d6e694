#pragma once
#include <cstdint>
#include <deque>
#include <memory>
#include <mutex>
#include <string>
#include <thread>

#include "client/net/Message.h"
#include "engine/core/Object.h"

namespace engine {
class UdpSocket;
}
class RacingController;

// Datagrams to and from a server of races. Each is a command with its payload.
class UdpSession : public engine::Behaviour {
 public:
  UdpSession();
  ~UdpSession() override;

  bool isOpen();
  void Send(const Message& message);  // it gets lost before that

  void started() override;
  void step() override;  // hands over what has come in
  void destroyed() override;
  void quit() override { destroyed(); }

  // --- Set by the scene
  std::string host;
  uint16_t port = 19151;
  engine::Ref<RacingController> racingController;

 private:
  void receive(const std::stop_token& ended);

  std::mutex lock_;
  std::shared_ptr<engine::UdpSocket> udp_;
  std::deque<Message> receiveMsg_;
  std::jthread reader_;  // last, since it uses all of the above
};
