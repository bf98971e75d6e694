#pragma once
#include <cstddef>
#include <functional>
#include <memory>
#include <utility>

namespace server {

// Something that happens later, unless what it belongs to is over by then: this lies there, and ends with it.
// Then nothing of it stays, however often somebody begins it anew. See Network::timer.
class [[nodiscard]] Timer {
 public:
  Timer() = default;  // of nothing
  Timer(Timer&&) noexcept = default;
  Timer& operator=(Timer&&) noexcept = default;  // calls off what it was before

 private:
  friend class Network;
  explicit Timer(std::function<void()> callOff)
      : end_(nullptr, [callOff = std::move(callOff)](std::nullptr_t) { callOff(); }) {}
  std::shared_ptr<void> end_;
};

}  // namespace server
