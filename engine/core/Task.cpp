/*
 * Keeps the running coroutines and resumes them in the loop's phases. start() stores a Run and
 * resumes its task up to the first wait; wait() files the suspended handle under a phase, and
 * resume() goes through that phase's list when it comes. A Run stays until its outermost task
 * ends, its owner is gone or its condition throws.
 */
#include "engine/core/Task.h"

#include <algorithm>
#include <array>
#include <list>

#include "engine/core/Loop.h"
#include "engine/core/Object.h"
#include "engine/core/log.h"

namespace engine {

struct Tasks::Run {
  std::optional<Ref<Object>> owner;
  Task task;

  bool orphaned() const { return owner && !*owner; }
};

struct Tasks::State {
  struct Waiting {
    Run* run;
    Task::Handle handle;
    std::function<bool()> ready;
  };
  // A list, since waits and promises point at a Run while others come and go.
  std::list<Run> runs;
  std::array<std::vector<Waiting>, size_t(Phase::Count)> waiting;

  void resume(Run& run, Task::Handle handle) {
    handle.resume();
    finishIfEnded(run);
  }

  void finishIfEnded(Run& run) {
    auto& root = run.task.handle_;
    // The handle just resumed may be an inner task's; only the end of the root ends the run.
    if (!root.done()) return;
    if (root.promise().failure) guarded("task", [&] { std::rethrow_exception(root.promise().failure); });
    drop(run);
  }

  void drop(Run& run) {
    runs.remove_if([&](Run& each) { return &each == &run; });
  }
};

// The pool is made before this constructor ends and so enters the list of singles first:
// endSingles() ends the tasks before it.
Tasks::Tasks() : state_(std::make_unique<State>()) {
  pool();  // hands its results over before the tasks that wait for them look
  for (Phase phase : {Phase::StepTasks, Phase::FrameTasks, Phase::EndOfFrame})
    loop().on(phase, [this, phase] { resume(phase); });
}

Tasks::~Tasks() = default;

size_t Tasks::count() const { return state_->runs.size(); }

void Tasks::start(std::optional<Ref<Object>> owner, Task task) {
  state_->runs.push_back({std::move(owner), std::move(task)});
  Run& run = state_->runs.back();
  run.task.handle_.promise().run = &run;
  state_->resume(run, run.task.handle_);
}

void Tasks::wait(Run& run, Task::Handle handle, Phase phase, std::function<bool()> ready) {
  state_->waiting[size_t(phase)].push_back({&run, handle, std::move(ready)});
}

void Tasks::resume(Phase phase) {
  auto& list = state_->waiting[size_t(phase)];
  // Taken out first: a task that waits for the same phase again goes into the emptied list and has
  // its turn next time, not in this pass.
  auto due = std::exchange(list, {});
  for (auto& waiting : due) {
    if (waiting.run->orphaned()) {
      state_->drop(*waiting.run);
      continue;
    }
    bool ready = true;
    if (waiting.ready && !guarded("a task's condition", [&] { ready = waiting.ready(); })) {
      state_->drop(*waiting.run);
      continue;
    }
    if (ready)
      state_->resume(*waiting.run, waiting.handle);
    else
      list.push_back(std::move(waiting));
  }
}

Task::Handle Task::await_suspend(Handle caller) {
  handle_.promise().caller = caller;
  // The inner task's waits count for the same run; returning its handle starts it at once, and its
  // end resumes the caller.
  handle_.promise().run = caller.promise().run;
  return handle_;
}

void Task::await_resume() {
  if (handle_.promise().failure) std::rethrow_exception(handle_.promise().failure);
}

void run(Ref<Object> owner, Task task) { tasks().start(owner, std::move(task)); }
void run(Task task) { tasks().start(std::nullopt, std::move(task)); }

Wait nextFrame() { return {Phase::FrameTasks, {}}; }
Wait nextStep() { return {Phase::StepTasks, {}}; }
Wait endOfFrame() { return {Phase::EndOfFrame, {}}; }

Wait seconds(float length) {
  // A hair less, so that rounding never adds a frame.
  return until([end = loop().seconds() + length - 1e-6] { return loop().seconds() >= end; });
}

}  // namespace engine
