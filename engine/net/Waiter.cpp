/*
 * Puts a thread to sleep in poll on two files at once, the caller's and an event, so that end can
 * wake it from another thread. The event stays signalled and the flag set, so later waits throw as
 * well.
 */
#include "engine/net/Waiter.h"

#include <poll.h>
#include <sys/eventfd.h>
#include <unistd.h>

#include <algorithm>
#include <cerrno>

#include "engine/net/addresses.h"

namespace engine {

void throwNetworkError(int number) { throw std::system_error(number, std::generic_category()); }

Waiter::Waiter() : event_(eventfd(0, EFD_CLOEXEC | EFD_NONBLOCK)) {
  if (event_ < 0) throwNetworkError(errno);
}

Waiter::~Waiter() { ::close(event_); }

void Waiter::end() {
  // Set before the event, so that a woken wait finds it.
  ended_ = true;
  eventfd_write(event_, 1);  // never read again, so that every wait ends at once from here on
}

void Waiter::throwIfEnded() const {
  if (ended_) throwNetworkError(ECANCELED);
}

bool Waiter::wait(int file, short events, std::optional<Time> until) const {
  using namespace std::chrono;
  while (true) {
    int left = -1;
    // Rounded up: 0.4 ms left become 1, not 0, which would give up early.
    if (until) left = int(std::max<int64_t>(0, ceil<milliseconds>(*until - steady_clock::now()).count()));
    pollfd files[] = {{event_, POLLIN, 0}, {file, events, 0}};
    int ready = ::poll(files, 2, left);
    throwIfEnded();
    if (ready > 0) return true;
    if (ready == 0) return false;
    if (errno != EINTR) throwNetworkError(errno);
  }
}

}  // namespace engine
