#pragma once

// The server tells players from programs by a value that it has given to the client: only requests that a
// finger has caused carry it. So what handles a tap holds one of these, and as long as it exists,
// Request::writeTouch writes that value. Otherwise it writes 0.
class TouchCheck {
 public:
  TouchCheck();
  ~TouchCheck();
  TouchCheck(const TouchCheck&) = delete;
};
