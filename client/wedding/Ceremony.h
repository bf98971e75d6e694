#pragma once
#include <optional>
#include <vector>

#include "client/wedding/WeddingInfo.h"

// The order of a ceremony's steps, and when each ends. Between two steps the picture turns dark for a moment.
// It knows neither people nor models: it says what is to happen.
class Ceremony {
 public:
  static constexpr float TimeMiddleDark = 0.5f, TimeEndDark = 1;  // seconds

  explicit Ceremony(std::vector<WeddingInfo> steps) : steps_(std::move(steps)) {}

  struct News {
    const WeddingInfo* step = nullptr;    // that has been playing
    std::vector<size_t> items, lines;     // of it, whose time has come
    std::optional<int16_t> camera;        // the rig's next one
    bool isCutBegun = false;              // the step is over
    const WeddingInfo* begins = nullptr;  // the next one
    bool isOver = false;                  // there is none
    bool isCutOver = false;
  };
  News startCutscene();  // to the next step

  // What the couple does just now, on which the end of a step depends.
  struct Couple {
    bool isTogether = false;  // both do the step's action for two
    bool isLooping = false;   // what both do has no end
  };
  News update(float seconds, const Couple& couple);

  size_t currentStepWedding() const { return next_; }  // that comes next
  const WeddingInfo* currentStepInfo() const { return next_ > 0 ? &steps_[next_ - 1] : nullptr; }
  const WeddingInfo* nextStepInfo() const { return next_ < steps_.size() ? &steps_[next_] : nullptr; }
  bool isWaitCutScene() const { return isWaitCutScene_; }
  float darkness() const;   // 0 to 1
  float timeCameraEnd = 0;  // seconds of the rig's clip; 0: there is no rig

 private:
  void startNextStep(News& news);
  void updateCurrentStep(float seconds, News& news);
  void updateCamera(float seconds, News& news);
  bool isStepOver(const Couple& couple) const;

  std::vector<WeddingInfo> steps_;
  size_t next_ = 0;
  bool isOver_ = false;

  bool isWaitCutScene_ = false, isSetupNextStep_ = false;
  float timeBlackScreen_ = 0;

  float timeCurrentStep_ = 0, timeWaitEndStep_ = 0, timeCameraCurrent_ = 0;
  size_t currentCameraStep_ = 0;
  std::vector<bool> shown_;  // which of the lines
};
