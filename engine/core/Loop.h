#pragma once
#include <array>
#include <atomic>
#include <chrono>
#include <cstdint>
#include <functional>
#include <vector>

#include "engine/core/Component.h"
#include "engine/core/Singles.h"

namespace engine {

// Time is counted in ticks of 1/300 s: a frame is 5 ticks, a physics step 6. Both lengths are constants, so
// that speeds per frame and per step hold on any machine.
inline constexpr float kFrameSeconds = 1.f / 60, kStepSeconds = 0.02f;
inline constexpr std::chrono::nanoseconds kFrameLength{1'000'000'000 / 60};

// What happens in a frame, in this order. The parts of the engine add their work to a phase.
enum class Phase : int {
  Input,
  Step,     // from here to Triggers only when a step is due: behaviours' step
  Physics,  // simulation
  Triggers,
  StepTasks,
  Frame,  // behaviours' frame
  FrameTasks,
  Animation,  // clips, particles, trails
  Late,       // behaviours' late
  Draw,       // only when the frame is to be seen
  AfterRender,
  EndOfFrame,  // tasks that wait for it
  Count
};

// The active behaviours that want a hook, in the order in which they became active.
class Hooks {
 public:
  void add(Behaviour& behaviour);
  void remove(Behaviour& behaviour);
  void run(Behaviour::Hook hook);
  std::vector<Ref<Behaviour>> with(Behaviour::Hook hook) const;
  void startNew();

 private:
  using List = std::vector<Behaviour*>;
  std::array<std::array<List, 3>, Behaviour::HookCount> lists_;
  std::vector<Ref<Behaviour>> starting_;
  size_t holes_ = 0;
};

class Loop {
 public:
  Loop();
  void on(Phase phase, std::function<void()> work);

  void runFrame(bool draw);
  // Runs the frames that real time asks for, at most 6 (the last one drawn), then sleeps until the next is
  // due.
  void runRealTime(bool draw);

  bool stepDue() const { return stepsDue_ > 0; }                      // in this frame
  float sinceStep() const { return float(stepTicks_) / kStepTicks; }  // the part of the next one, 0 to 1
  int64_t frames() const { return frames_; }
  int64_t steps() const { return steps_; }
  double seconds() const { return seconds_; }  // game time since the start

  float timeScale = 1;
  float frameSeconds() const { return kFrameSeconds * timeScale; }

  void pause(bool paused);  // tells every behaviour
  void quit();              // tells every behaviour; the program then ends
  bool quitting() const { return quitting_; }

  Hooks hooks;

 private:
  static constexpr float kFrameTicks = 5, kStepTicks = 6;
  void run(Phase phase);

  std::array<std::vector<std::function<void()>>, size_t(Phase::Count)> work_;
  std::atomic<int64_t> frames_ = 0;  // the clock of other threads too, in virtual time
  int64_t steps_ = 0;
  int stepsDue_ = 0;
  double seconds_ = 0, stepTicks_ = 0;
  std::chrono::steady_clock::time_point nextFrame_;
  bool quitting_ = false;
};

inline Loop& loop() { return single<Loop>(); }

}  // namespace engine
