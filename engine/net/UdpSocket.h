#pragma once
#include <optional>
#include <string>

#include "engine/core/Bytes.h"
#include "engine/net/Waiter.h"

namespace engine {

// Datagrams to and from one other place. Making it may wait for the look-up of the name.
class UdpSocket {
 public:
  // `ownPort` 0 picks a free one.
  UdpSocket(const std::string& host, uint16_t port, uint16_t ownPort = 0);
  ~UdpSocket();

  uint16_t ownPort() const;
  void send(BytesView datagram);   // it may get lost, and nobody is told
  std::optional<Bytes> receive();  // waits for the next; none once shut down
  void shutDown() { waiter_.end(); }

 private:
  Waiter waiter_;
  int file_;
};

}  // namespace engine
