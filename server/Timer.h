#pragma once
#include <functional>
#include <memory>
#include <utility>

namespace server {

// Something that happens later, unless what it belongs to is over by then: this lies there, and ends with it.
// See Network::timer.
class [[nodiscard]] Timer {
 public:
  Timer() = default;  // of nothing
  Timer(Timer&&) noexcept = default;
  Timer& operator=(Timer&&) noexcept = default;  // calls off what it was before

 private:
  friend class Network;
  explicit Timer(std::function<void()> work)
      : work_(std::make_shared<const std::function<void()>>(std::move(work))) {}
  std::shared_ptr<const std::function<void()>> work_;
};

}  // namespace server
