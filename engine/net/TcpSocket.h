#pragma once
#include <atomic>
#include <chrono>
#include <memory>
#include <span>
#include <string>

#include "engine/core/Bytes.h"
#include "engine/net/Waiter.h"

namespace engine {

struct Address;

// One TCP connection. Its calls wait, so they belong on threads of their own: one may read while another
// writes. `shutDown` may come from any thread: it wakes them, and from then on every call throws. All
// failures are std::system_error.
class TcpSocket {
 public:
  TcpSocket() = default;
  ~TcpSocket();

  // Once. Within the limit, the look-up of the name included, or "Connection timed out".
  void connect(const std::string& host, uint16_t port,
               std::chrono::milliseconds limit = std::chrono::seconds(20));
  void setBuffers(int receive, int send);  // bytes, once connected

  // Waits for at least one byte; gives how many came, 0 when the other side has closed. Fails after `until`.
  size_t read(std::span<uint8_t> into, std::optional<Waiter::Time> until = {});
  void readAll(std::span<uint8_t> into);  // fills it; a close before that is a failure
  size_t available() const;               // what can be read without waiting
  void write(BytesView bytes);            // all of them

  void shutDown();

 private:
  friend class TcpListener;
  void use(int file);
  int open(const Address& address, Waiter::Time until);  // the error, 0 for none

  Waiter waiter_;
  std::atomic<int> file_ = -1;  // set once, closed only in the end, so that no thread meets another's file
};

// Takes connections in.
class TcpListener {
 public:
  // Port 0 picks a free one.
  explicit TcpListener(uint16_t port);
  ~TcpListener();

  uint16_t port() const { return port_; }
  std::unique_ptr<TcpSocket> accept();  // waits for the next; throws once shut down
  void shutDown() { waiter_.end(); }

 private:
  Waiter waiter_;
  int file_;
  uint16_t port_ = 0;
};

}  // namespace engine
