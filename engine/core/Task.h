#pragma once
#include <coroutine>
#include <exception>
#include <functional>
#include <memory>
#include <optional>
#include <type_traits>
#include <utility>

#include "engine/core/Pool.h"
#include "engine/core/Ref.h"
#include "engine/core/Singles.h"

namespace engine {

class Object;
enum class Phase : int;

// Work that waits, written as a coroutine on the main thread:
//
//   Task blink(Ref<Object> light) {
//     co_await seconds(0.5f);
//     light->setActive(false);
//   }
//   run(light, blink(light));
//
// Pass what it needs as parameters by value: a lambda's captures die before the first wait ends.
// A failure ends this task alone and is logged. One task may co_await another.
class [[nodiscard]] Task {
 public:
  struct promise_type;
  using Handle = std::coroutine_handle<promise_type>;

  explicit Task(Handle handle) : handle_(handle) {}
  Task(Task&& other) noexcept : handle_(std::exchange(other.handle_, {})) {}
  Task& operator=(Task&&) = delete;
  ~Task() {
    if (handle_) handle_.destroy();
  }

  bool await_ready() const { return false; }
  Handle await_suspend(Handle caller);
  void await_resume();

 private:
  friend class Tasks;
  Handle handle_;
};

// Starts at once and runs up to the first wait. It ends with its owner, not while that is inactive.
void run(Ref<Object> owner, Task task);
void run(Task task);  // belongs to nobody

// All that have begun and wait for something.
class Tasks {
 public:
  Tasks();
  ~Tasks();
  struct Run;
  void start(std::optional<Ref<Object>> owner, Task task);
  void wait(Run& run, Task::Handle handle, Phase phase, std::function<bool()> ready);
  size_t count() const;  // those that have not ended

 private:
  void resume(Phase phase);
  struct State;
  std::unique_ptr<State> state_;
};

inline Tasks& tasks() { return single<Tasks>(); }

struct Task::promise_type {
  Tasks::Run* run = nullptr;
  Handle caller;
  std::exception_ptr failure;

  Task get_return_object() { return Task(Handle::from_promise(*this)); }
  std::suspend_always initial_suspend() noexcept { return {}; }
  struct Final {
    bool await_ready() noexcept { return false; }
    std::coroutine_handle<> await_suspend(Handle ended) noexcept {
      if (ended.promise().caller) return ended.promise().caller;
      return std::noop_coroutine();
    }
    void await_resume() noexcept {}
  };
  Final final_suspend() noexcept { return {}; }
  void return_void() {}
  void unhandled_exception() { failure = std::current_exception(); }
};

// What a task can wait for.
struct Wait {
  Phase phase;
  std::function<bool()> ready;  // asked once a frame or step; empty: the next one will do

  bool await_ready() const { return false; }
  void await_suspend(Task::Handle handle) {
    tasks().wait(*handle.promise().run, handle, phase, std::move(ready));
  }
  void await_resume() const {}
};

// GCC 12 copies a lambda byte by byte that is written inside a co_await: captured texts and lists break.
template <class F>
constexpr void checkNamed() {
  static_assert(std::is_lvalue_reference_v<F> || std::is_trivially_destructible_v<F>,
                "give this lambda a name, and pass that");
}

Wait nextFrame();
Wait nextStep();
Wait endOfFrame();
template <class F>
Wait until(F&& ready) {
  checkNamed<F>();
  Wait wait = nextFrame();
  wait.ready = std::forward<F>(ready);
  return wait;
}
Wait seconds(float length);

// A failure of the job is thrown here:
//
//   auto job = [bytes, name] { return decode(bytes, name); };
//   auto picture = co_await inBackground(job);
template <class F>
class InBackground {
  using Result = std::invoke_result_t<F>;
  struct Shared {
    std::optional<std::conditional_t<std::is_void_v<Result>, bool, Result>> result;
    std::exception_ptr failure;
    bool done = false;
  };

 public:
  explicit InBackground(F job) {
    pool().run(
        [shared = shared_, job = std::move(job)]() mutable {
          try {
            if constexpr (std::is_void_v<Result>) {
              job();
              shared->result = true;
            } else {
              shared->result.emplace(job());
            }
          } catch (...) {
            shared->failure = std::current_exception();
          }
        },
        [shared = shared_] { shared->done = true; });
  }
  bool await_ready() const { return false; }
  void await_suspend(Task::Handle handle) {
    const auto isDone = [shared = shared_] { return shared->done; };
    until(isDone).await_suspend(handle);
  }
  Result await_resume() {
    if (shared_->failure) std::rethrow_exception(shared_->failure);
    if constexpr (!std::is_void_v<Result>) return std::move(*shared_->result);
  }

 private:
  std::shared_ptr<Shared> shared_ = std::make_shared<Shared>();
};

template <class F>
InBackground<std::decay_t<F>> inBackground(F&& job) {
  checkNamed<F>();
  return InBackground<std::decay_t<F>>(std::forward<F>(job));
}

}  // namespace engine
