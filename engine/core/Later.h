#pragma once
#include <functional>
#include <memory>
#include <optional>

#include "engine/core/Pool.h"

namespace engine {

// What a worker makes, for those who ask once a frame whether it is there:
//
//   Later<PackPtr> car([bytes] { return openPack(bytes); });
//   ...
//   if (car.done()) ...
template <class T>
class Later {
 public:
  explicit Later(std::function<T()> make) {
    // The worker's result is handed over with `done`: until then, nobody here looks at it.
    const auto made = std::make_shared<std::optional<T>>();
    pool().run([made, make = std::move(make)] { *made = make(); },
               [made, state = state_] {
                 state->result = std::move(*made);
                 state->done = true;
               });
  }
  bool done() const { return state_->done; }
  T* result() const { return state_->result ? &*state_->result : nullptr; }  // none when it failed

 private:
  struct State {
    std::optional<T> result;
    bool done = false;
  };
  std::shared_ptr<State> state_ = std::make_shared<State>();
};

}  // namespace engine
