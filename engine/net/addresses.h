#pragma once
#include <netdb.h>
#include <sys/socket.h>

#include <chrono>
#include <cstdint>
#include <string>
#include <vector>

#include "engine/net/Waiter.h"

namespace engine {

struct Address {
  sockaddr_storage bytes{};
  socklen_t length = 0;
  const sockaddr* get() const { return reinterpret_cast<const sockaddr*>(&bytes); }
  int family() const { return bytes.ss_family; }
};

// Where a host can be reached, the best first; at least one. The look-up itself cannot be broken off, so it
// goes on in a thread of its own when the waiter ends or time is up.
std::vector<Address> resolve(const std::string& host, uint16_t port, int kind, const Waiter& waiter,
                             Waiter::Time until);

[[noreturn]] void throwNetworkError(int number);

}  // namespace engine
