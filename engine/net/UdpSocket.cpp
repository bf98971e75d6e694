/*
 * Exchanges datagrams with one place. The constructor resolves it, binds a port of its own and
 * connects, after which the kernel delivers only what comes from there and send needs no address.
 * receive sleeps in the Waiter until a datagram comes or shutDown ends it.
 */
#include "engine/net/UdpSocket.h"

#include <netinet/in.h>
#include <poll.h>
#include <unistd.h>

#include <chrono>
#include <system_error>

#include "engine/net/addresses.h"

namespace engine {

static constexpr auto kLookUpLimit = std::chrono::seconds(20);
// What fits into an IPv4 datagram: 65535 bytes less 20 for the IP header and 8 for that of UDP.
static constexpr size_t kLargest = 65'507;

UdpSocket::UdpSocket(const std::string& host, uint16_t port, uint16_t ownPort) {
  Address other =
      resolve(host, port, SOCK_DGRAM, waiter_, std::chrono::steady_clock::now() + kLookUpLimit).front();
  file_ = ::socket(other.family(), SOCK_DGRAM | SOCK_NONBLOCK | SOCK_CLOEXEC, 0);
  Address own;
  own.bytes.ss_family = sa_family_t(other.family());
  reinterpret_cast<sockaddr_in&>(own.bytes).sin_port = htons(ownPort);  // at the same place in both families
  // Both addresses are of one family, so the length of the other serves for the own one too.
  if (file_ >= 0 && ::bind(file_, own.get(), other.length) == 0 &&
      ::connect(file_, other.get(), other.length) == 0)
    return;
  int error = errno;
  ::close(file_);
  throwNetworkError(error);
}

UdpSocket::~UdpSocket() { ::close(file_); }

uint16_t UdpSocket::ownPort() const {
  Address own;
  own.length = sizeof own.bytes;
  ::getsockname(file_, reinterpret_cast<sockaddr*>(&own.bytes), &own.length);
  return ntohs(reinterpret_cast<sockaddr_in&>(own.bytes).sin_port);
}

void UdpSocket::send(BytesView datagram) {
  auto once = [&] { return ::send(file_, datagram.data(), datagram.size(), MSG_NOSIGNAL); };
  // That nobody got the one before is reported in place of sending this one.
  if (once() < 0 && errno == ECONNREFUSED) once();
}

std::optional<Bytes> UdpSocket::receive() {
  Bytes datagram(kLargest);
  try {
    while (true) {
      waiter_.wait(file_, POLLIN);
      ssize_t got = ::recv(file_, datagram.data(), datagram.size(), 0);
      if (got < 0) continue;  // nobody listened there when we last sent; someone may later
      // An empty datagram gives empty Bytes, which differs from the nothing given once shut down.
      datagram.resize(size_t(got));
      return datagram;
    }
  } catch (const std::system_error&) {
    return {};
  }
}

}  // namespace engine
