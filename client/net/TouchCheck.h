#pragma once

// Requests that are written while one of these exists carry the server's touch value, as those of a player's
// own tap do. All others carry 0.
class TouchCheck {
 public:
  TouchCheck();
  ~TouchCheck();
  TouchCheck(const TouchCheck&) = delete;
};
