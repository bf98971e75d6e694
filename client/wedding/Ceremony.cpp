/*
 * Leads a ceremony from step to step and returns what happened as News, which the caller has to
 * carry out. startCutscene() begins a cut; update() then either advances that cut, starting the
 * next step around its darkest moment, or runs the current step and checks whether it may end. The
 * pointers in News lead into steps_, so they last only as long as the Ceremony does.
 */
#include "client/wedding/Ceremony.h"

#include <algorithm>

Ceremony::News Ceremony::startCutscene() {
  News news;
  news.isCutBegun = true;
  isWaitCutScene_ = true;
  isSetupNextStep_ = false;
  timeBlackScreen_ = 0;
  // A step without a cut begins in this same News: isCutBegun and begins come together, and no
  // isCutOver follows.
  if (const WeddingInfo* const next = nextStepInfo(); next && next->typeCutScene == WeddingInfo::kNoCut) {
    isWaitCutScene_ = false;
    startNextStep(news);
  }
  return news;
}

void Ceremony::startNextStep(News& news) {
  const WeddingInfo* const step = nextStepInfo();
  isOver_ = news.isOver = !step;
  if (!step) {
    isWaitCutScene_ = false;
    return;
  }
  ++next_;
  news.begins = step;
  timeCurrentStep_ = timeCameraCurrent_ = 0;
  timeWaitEndStep_ = step->timeEndStep;
  // The first change of camera goes to index 1, as index 0 counts as the one the step began with.
  currentCameraStep_ = 1;
  shown_.assign(step->listChatInfo.size(), false);
}

float Ceremony::darkness() const {
  if (!isWaitCutScene_) return 0;
  // Rises and falls evenly: 0 at the start, 0.5 after 0.25 s, 1 at 0.5 s and 0 again at 1 s.
  const float fromMiddle = std::abs(timeBlackScreen_ - TimeMiddleDark);
  return std::clamp(1 - fromMiddle / (TimeEndDark - TimeMiddleDark), 0.f, 1.f);
}

Ceremony::News Ceremony::update(float seconds, const Couple& couple) {
  News news;
  if (isOver_) return news;
  if (isWaitCutScene_) {
    timeBlackScreen_ += seconds;
    // The exchange lets only the first call past the middle start a step; the later ones of the
    // same cut find it already true.
    if (timeBlackScreen_ > TimeMiddleDark && !std::exchange(isSetupNextStep_, true)) startNextStep(news);
    if (timeBlackScreen_ >= TimeEndDark) {
      isWaitCutScene_ = false;
      news.isCutOver = true;
    }
    return news;
  }
  if (!currentStepInfo()) return news;
  news.step = currentStepInfo();
  // Taken before this call says any lines, so a step can't end in the call that says its last one.
  // A step without lines counts as all said.
  const bool wasAllSaid = std::ranges::find(shown_, false) == shown_.end();
  updateCurrentStep(seconds, news);
  updateCamera(seconds, news);
  if (!wasAllSaid || timeWaitEndStep_ > 0 || !isStepOver(couple)) return news;
  News next = startCutscene();
  // The items are indices into the step that has just played, so its pointer must travel with them
  // into the new News.
  next.step = news.step;
  next.items = std::move(news.items);
  return next;
}

void Ceremony::updateCurrentStep(float seconds, News& news) {
  constexpr float kToRead = 4;
  const WeddingInfo& step = *currentStepInfo();
  const float before = std::exchange(timeCurrentStep_, timeCurrentStep_ + seconds);
  if (timeWaitEndStep_ > 0) timeWaitEndStep_ -= seconds;
  for (size_t i = 0; i < step.listWeddingItemMap.size(); ++i) {
    const float time = step.listWeddingItemMap[i].timePlay;
    // The span includes its start but not its end, so a time falls into just one call. Items at
    // time 0 aren't reported here.
    if (time > 0 && time >= before && time < timeCurrentStep_) news.items.push_back(i);
  }
  for (size_t i = 0; i < shown_.size(); ++i) {
    if (shown_[i] || step.listChatInfo[i].timeChat >= timeCurrentStep_) continue;
    shown_[i] = true;
    news.lines.push_back(i);
    // Comes after the wait was shortened above, so a new line gets its full 4 seconds; a longer
    // wait stays as it is.
    timeWaitEndStep_ = std::max(timeWaitEndStep_, kToRead);
  }
}

// From one to the next, a little before the rig's clip ends.
void Ceremony::updateCamera(float seconds, News& news) {
  constexpr float kEarlier = 0.2f;
  const auto& cameras = currentStepInfo()->listCameraID;
  if (timeCameraEnd <= 0) return;
  timeCameraCurrent_ += seconds;
  if (timeCameraCurrent_ <= timeCameraEnd - kEarlier || cameras.size() < 2) return;
  timeCameraCurrent_ = 0;
  // Wraps around before use: with three cameras the indices run 1, 2, 0, 1.
  currentCameraStep_ %= cameras.size();
  news.camera = cameras[currentCameraStep_++];
}

bool Ceremony::isStepOver(const Couple& couple) const {
  constexpr float kLongest = 60;
  const WeddingInfo& step = *currentStepInfo();
  // A step with a walk isn't done by time: it ends when the two are together, or after kLongest.
  // update() asks only once the wait has run out, so a timeEndStep of 90 still holds the step
  // beyond 60.
  const bool isDone = timeCurrentStep_ > step.timeEndStep && !step.isWalked() && couple.isLooping;
  return couple.isTogether || isDone || timeCurrentStep_ > kLongest;
}
