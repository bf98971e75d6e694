/*
 * Drives the game: runRealTime works out how many frames are due, runFrame splits each into
 * phases, and run calls the work registered for a phase. Four phases pass on to Hooks, which calls
 * the active behaviours turn by turn, after sending started to new ones. Components enter and
 * leave its lists through their refresh, also in the middle of a round.
 */
#include "engine/core/Loop.h"

#include <algorithm>
#include <chrono>
#include <thread>

#include "engine/core/Object.h"
#include "engine/core/log.h"

namespace engine {

// --- Hooks. A list keeps holes where behaviours left, so that it can change while it runs.

void Hooks::add(Behaviour& behaviour) {
  for (size_t hook = 0; hook < lists_.size(); ++hook) {
    // hooks_ has one bit per overridden hook: with frame and late it is 2 + 4 = 6, and the
    // behaviour enters two lists.
    if (!(behaviour.hooks_ & (1 << hook))) continue;
    List& list = lists_[hook][size_t(behaviour.turn_)];
    behaviour.places_[hook] = uint32_t(list.size());
    list.push_back(&behaviour);
  }
  if (!behaviour.started_) starting_.emplace_back(behaviour);
}

void Hooks::remove(Behaviour& behaviour) {
  for (size_t hook = 0; hook < lists_.size(); ++hook) {
    if (!(behaviour.hooks_ & (1 << hook))) continue;
    lists_[hook][size_t(behaviour.turn_)][behaviour.places_[hook]] = nullptr;
    ++holes_;
  }
}

void Hooks::startNew() {
  while (!starting_.empty()) {
    // A started call may make more behaviours; they land in the emptied list and are taken by the
    // next pass of the while.
    auto due = std::exchange(starting_, {});
    for (auto& each : due) {
      Behaviour* behaviour = each.get();
      // One that was disabled before its turn is dropped here. As started_ is still false, add
      // enters it again when it becomes active.
      if (!behaviour || behaviour->started_ || !behaviour->enabled()) continue;
      behaviour->started_ = true;
      guarded("started", [&] { behaviour->started(); });
    }
  }
}

void Hooks::run(Behaviour::Hook hook) {
  for (List& list : lists_[hook]) {
    startNew();  // also what those of the turn before have made
    // Those that join meanwhile have their first turn in the next round.
    for (size_t i = 0, count = list.size(); i < count; ++i) {
      Behaviour* behaviour = list[i];
      if (!behaviour) continue;
      guarded("a behaviour", [&] {
        switch (hook) {
          case Behaviour::Step:
            return behaviour->step();
          case Behaviour::Frame:
            return behaviour->frame();
          case Behaviour::Late:
            return behaviour->late();
          case Behaviour::AfterRender:
            return behaviour->afterRender();
          case Behaviour::TriggerEnter:  // the physics calls it, with the other object
          case Behaviour::HookCount:
            return;
        }
      });
    }
  }
  if (holes_ < 64) return;
  // Packing waits until the round is over, because it shifts the indexes that the loop above
  // counts with. places_ must be written anew, or remove would clear the entry of another
  // behaviour.
  holes_ = 0;
  for (size_t each = 0; each < lists_.size(); ++each) {
    for (List& list : lists_[each]) {
      std::erase(list, nullptr);
      for (size_t i = 0; i < list.size(); ++i) list[i]->places_[each] = uint32_t(i);
    }
  }
}

std::vector<Ref<Behaviour>> Hooks::with(Behaviour::Hook hook) const {
  std::vector<Ref<Behaviour>> found;
  for (const List& list : lists_[hook])
    for (Behaviour* behaviour : list)
      if (behaviour) found.emplace_back(behaviour);
  return found;
}

// --- Loop

Loop::Loop() {
  on(Phase::Step, [this] { hooks.run(Behaviour::Step); });
  on(Phase::Frame, [this] { hooks.run(Behaviour::Frame); });
  on(Phase::Late, [this] { hooks.run(Behaviour::Late); });
  on(Phase::AfterRender, [this] { hooks.run(Behaviour::AfterRender); });
}

void Loop::on(Phase phase, std::function<void()> work) { work_[size_t(phase)].push_back(std::move(work)); }

void Loop::run(Phase phase) {
  auto& list = work_[size_t(phase)];
  for (size_t i = 0; i < list.size(); ++i) {
    auto work = list[i];  // the list may grow meanwhile
    guarded("the loop", work);
  }
}

void Loop::runFrame(bool draw) {
  ++frames_;
  seconds_ += frameSeconds();
  stepTicks_ += kFrameTicks * timeScale;
  // At normal speed the first frame has 5 ticks and no step; the second has 10, takes one step of
  // 6 and keeps 4 for sinceStep.
  stepsDue_ = int(stepTicks_ / kStepTicks);
  stepTicks_ -= stepsDue_ * kStepTicks;

  run(Phase::Input);
  for (int i = 0; i < stepsDue_; ++i) {
    ++steps_;
    for (Phase phase : {Phase::Step, Phase::Physics, Phase::Triggers, Phase::StepTasks}) run(phase);
  }
  for (Phase phase : {Phase::Frame, Phase::FrameTasks, Phase::Animation, Phase::Late}) run(phase);
  if (draw) run(Phase::Draw);
  run(Phase::AfterRender);
  run(Phase::EndOfFrame);
  scene().freeDestroyed();
}

void Loop::runRealTime(bool draw) {
  constexpr int kMostFrames = 6;
  using std::chrono::steady_clock;
  if (nextFrame_ == steady_clock::time_point()) nextFrame_ = steady_clock::now();
  std::this_thread::sleep_until(nextFrame_);
  // Waking 40 ms late gives 2 whole frames plus 1, so 3 are due. At 160 ms it is 10: nextFrame_
  // moves on by all 10 but only 6 run, so game time falls behind instead of the backlog growing.
  int64_t due = (steady_clock::now() - nextFrame_) / kFrameLength + 1;
  nextFrame_ += due * kFrameLength;
  due = std::min<int64_t>(due, kMostFrames);
  for (int64_t i = 1; i <= due && !quitting_; ++i) runFrame(draw && i == due);
}

static void tellAll(const std::function<void(Behaviour&)>& call) {
  auto& top = scene().top();
  for (size_t i = 0; i < top.size(); ++i)
    for (Behaviour* behaviour : top[i]->getBelow<Behaviour>())
      guarded("a behaviour", [&] { call(*behaviour); });
}

void Loop::pause(bool paused) {
  tellAll([&](Behaviour& each) { each.paused(paused); });
}

void Loop::quit() {
  if (quitting_) return;
  quitting_ = true;
  tellAll([](Behaviour& each) { each.quit(); });
}

}  // namespace engine
