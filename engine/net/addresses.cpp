/*
 * Turns a host name into addresses. resolve first reads the host as a numeric address on the
 * calling thread; failing that, it asks the resolver on a detached thread and waits for its event,
 * so that the caller can leave early.
 */
#include "engine/net/addresses.h"

#include <poll.h>
#include <sys/eventfd.h>
#include <unistd.h>

#include <atomic>
#include <cstring>
#include <memory>
#include <system_error>
#include <thread>

namespace engine {

// getaddrinfo has error numbers of its own, which would read wrongly as errno values.
struct ResolverErrors : std::error_category {
  const char* name() const noexcept override { return "resolver"; }
  std::string message(int number) const override { return gai_strerror(number); }
};

struct LookUp {
  int done = eventfd(0, EFD_CLOEXEC | EFD_NONBLOCK);
  std::vector<Address> found;
  std::atomic<int> error = 0;  // set last
  ~LookUp() { ::close(done); }

  void run(const std::string& host, uint16_t port, int kind, int flags) {
    addrinfo hints{}, *list = nullptr;
    hints.ai_socktype = kind;
    hints.ai_flags = flags | AI_NUMERICSERV;
    int result = getaddrinfo(host.c_str(), std::to_string(port).c_str(), &hints, &list);
    for (auto* each = result ? nullptr : list; each; each = each->ai_next) {
      Address& address = found.emplace_back();
      std::memcpy(&address.bytes, each->ai_addr, each->ai_addrlen);
      address.length = each->ai_addrlen;
    }
    if (!result) freeaddrinfo(list);
    error = result;
  }
};

std::vector<Address> resolve(const std::string& host, uint16_t port, int kind, const Waiter& waiter,
                             Waiter::Time until) {
  auto lookUp = std::make_shared<LookUp>();
  lookUp->run(host, port, kind, AI_NUMERICHOST);  // needs no asking around
  if (lookUp->error == EAI_NONAME) {
    lookUp->error = 0;
    // The thread holds its own copies of the pointer, host and port. LookUp thus lives until both
    // sides are done with it, even when the caller has left by an exception.
    std::thread([=] {
      lookUp->run(host, port, kind, 0);
      eventfd_write(lookUp->done, 1);
    }).detach();
    if (!waiter.wait(lookUp->done, POLLIN, until)) throwNetworkError(ETIMEDOUT);
  }
  // Static, because an error code keeps a pointer to its category, which must outlive the
  // exception.
  static const ResolverErrors category;
  if (lookUp->error) throw std::system_error(lookUp->error, category, host);
  return lookUp->found;
}

}  // namespace engine
