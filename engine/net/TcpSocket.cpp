/*
 * Makes, uses and accepts TCP connections on files that do not block, so that a sleep happens in
 * the Waiter, where shutDown can end it from another thread. connect resolves the name and tries
 * the addresses in turn through open, and use takes over the file that succeeds; accept passes its
 * new file through use as well. read and write try the system call first and wait only on EAGAIN.
 * Errors from the system leave as exceptions through throwNetworkError.
 */
#include "engine/net/TcpSocket.h"

#include <netinet/in.h>
#include <netinet/tcp.h>
#include <poll.h>
#include <sys/ioctl.h>
#include <unistd.h>

#include <algorithm>
#include <system_error>

#include "engine/net/addresses.h"

namespace engine {

static constexpr int kKind = SOCK_STREAM | SOCK_NONBLOCK | SOCK_CLOEXEC;

static void setOption(int file, int level, int option, int value) {
  ::setsockopt(file, level, option, &value, sizeof value);
}

TcpSocket::~TcpSocket() {
  if (file_ >= 0) ::close(file_);
}

// The time left is shared anew before each try. With 20 s and four addresses the first gets 5 s;
// if it refuses at once, the second gets a third of the nearly 20 s left. When none answers, the
// error of the last one is thrown.
void TcpSocket::connect(const std::string& host, uint16_t port, std::chrono::milliseconds limit) {
  using std::chrono::steady_clock;
  auto end = steady_clock::now() + limit;
  auto addresses = resolve(host, port, SOCK_STREAM, waiter_, end);
  int error = 0;
  for (size_t i = 0; i < addresses.size(); ++i) {
    // One that never answers leaves time for the others.
    auto share = (end - steady_clock::now()) / int(addresses.size() - i);
    error = open(addresses[i], steady_clock::now() + share);
    if (!error) return;
  }
  throwNetworkError(error);
}

int TcpSocket::open(const Address& address, Waiter::Time until) {
  int file = ::socket(address.family(), kKind, 0);
  if (file < 0) return errno;
  int error = 0;
  if (::connect(file, address.get(), address.length) != 0) error = errno;
  try {
    // A connect that does not block goes on in the background, and its outcome is read from
    // SO_ERROR once the file can be written. That overwrites the ETIMEDOUT set beforehand, with 0
    // on success; when time is up it stays.
    if (error == EINPROGRESS) {
      socklen_t size = sizeof error;
      error = ETIMEDOUT;
      if (waiter_.wait(file, POLLOUT, until)) ::getsockopt(file, SOL_SOCKET, SO_ERROR, &error, &size);
    }
  } catch (...) {
    ::close(file);
    throw;
  }
  if (error)
    ::close(file);
  else
    use(file);
  return error;
}

void TcpSocket::use(int file) {
  // What is written goes out at once: the callers gather by themselves.
  setOption(file, IPPROTO_TCP, TCP_NODELAY, 1);
  file_ = file;
}

void TcpSocket::setBuffers(int receive, int send) {
  setOption(file_, SOL_SOCKET, SO_RCVBUF, receive);
  setOption(file_, SOL_SOCKET, SO_SNDBUF, send);
}

size_t TcpSocket::read(std::span<uint8_t> into, std::optional<Waiter::Time> until) {
  while (true) {
    // Asked before recv, which after a shutdown gives 0, as if the other side had closed.
    waiter_.throwIfEnded();
    ssize_t got = ::recv(file_, into.data(), into.size(), 0);
    if (got >= 0) return size_t(got);
    if (errno == EINTR) continue;
    if (errno != EAGAIN) throwNetworkError(errno);
    // Without `until` the wait has no limit, so false comes only when a given time has passed.
    if (!waiter_.wait(file_, POLLIN, until)) throwNetworkError(ETIMEDOUT);
  }
}

void TcpSocket::readAll(std::span<uint8_t> into) {
  while (!into.empty()) {
    size_t got = read(into);
    // A closed connection gives 0 again and again, which would keep this loop turning for ever.
    if (got == 0) throwNetworkError(ECONNRESET);
    into = into.subspan(got);
  }
}

size_t TcpSocket::available() const {
  int count = 0;
  // A socket without a connection has file -1, on which ioctl fails, so it counts as empty.
  if (waiter_.ended() || ::ioctl(file_, FIONREAD, &count) != 0) return 0;
  return size_t(count);
}

void TcpSocket::write(BytesView bytes) {
  while (!bytes.empty()) {
    waiter_.throwIfEnded();
    // Without the signal that would end the program when the other side has closed.
    ssize_t sent = ::send(file_, bytes.data(), bytes.size(), MSG_NOSIGNAL);
    if (sent >= 0)
      bytes = bytes.subspan(size_t(sent));
    else if (errno == EAGAIN)
      waiter_.wait(file_, POLLOUT);
    else if (errno != EINTR)
      throwNetworkError(errno);
  }
}

void TcpSocket::shutDown() {
  // Ended first, so that a thread woken by the shutdown finds the flag set. Before a connection is
  // made there is no file to shut down, but this still breaks off connect.
  waiter_.end();
  if (file_ >= 0) ::shutdown(file_, SHUT_RDWR);  // the other side hears of it now, not when this object goes
}

// --- Listening

TcpListener::TcpListener(uint16_t port) : file_(::socket(AF_INET6, kKind, 0)) {
  sockaddr_storage address{};
  socklen_t length = sizeof(sockaddr_in6);
  if (file_ >= 0) {
    setOption(file_, IPPROTO_IPV6, IPV6_V6ONLY, 0);  // IPv4 comes in here too
    auto& any = reinterpret_cast<sockaddr_in6&>(address);
    any.sin6_family = AF_INET6;
    any.sin6_port = htons(port);
  } else {  // a machine without IPv6
    file_ = ::socket(AF_INET, kKind, 0);
    auto& any = reinterpret_cast<sockaddr_in&>(address);
    any.sin_family = AF_INET;
    any.sin_port = htons(port);
    length = sizeof(sockaddr_in);
  }
  setOption(file_, SOL_SOCKET, SO_REUSEADDR, 1);  // a restart need not wait for old connections to fade
  auto* raw = reinterpret_cast<sockaddr*>(&address);
  // getsockname puts the port the system picked into the address when 0 was asked for.
  if (::bind(file_, raw, length) != 0 || ::listen(file_, SOMAXCONN) != 0 ||
      ::getsockname(file_, raw, &length) != 0) {
    // Kept before close, which may change errno.
    int error = errno;
    ::close(file_);
    throwNetworkError(error);
  }
  // Both families keep the port at the same place.
  port_ = ntohs(reinterpret_cast<sockaddr_in&>(address).sin_port);
}

TcpListener::~TcpListener() { ::close(file_); }

std::unique_ptr<TcpSocket> TcpListener::accept() {
  while (true) {
    waiter_.wait(file_, POLLIN);
    // On Linux an accepted file does not take these flags over from the listening one, so they are
    // given again.
    int file = ::accept4(file_, nullptr, nullptr, SOCK_NONBLOCK | SOCK_CLOEXEC);
    if (file >= 0) {
      auto socket = std::make_unique<TcpSocket>();
      socket->use(file);
      return socket;
    }
    // Whoever knocked may be gone again.
    if (errno != EAGAIN && errno != EINTR && errno != ECONNABORTED) throwNetworkError(errno);
  }
}

}  // namespace engine
