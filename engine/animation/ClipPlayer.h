#pragma once
#include <memory>
#include <string_view>
#include <vector>

#include "engine/animation/ClipState.h"

namespace engine {

class Object;

// Plays clips by name on an object and those below it.
class ClipPlayer {
 public:
  // Under the clip's own name if none is given, in the place of a clip that has that name.
  ClipState& add(ClipPtr clip, std::string_view name = {});
  void removeClip(std::string_view name);
  const std::vector<std::unique_ptr<ClipState>>& clips() const { return clips_; }  // in the order they came
  ClipState* clip(std::string_view name) const;                                    // none if there is none

  // The others stop. A clip that plays goes on, one that has ended begins anew. False without such a clip.
  bool play(std::string_view name);
  // The same, but what the others did to the pose fades out.
  bool crossFade(std::string_view name, float seconds = 0.3f);
  void stop();  // the pose stays; what plays next begins at its start
  void rewind();
  void rewind(std::string_view name);
  void setWrap(Wrap wrap);  // of all its clips

  bool isPlaying() const { return current_ && current_->running(); }
  bool isPlaying(std::string_view name) const { return isPlaying() && current_->name == name; }

  // Brings the object to where the clips are now.
  void pose(Object& object);

 private:
  struct Fading {
    ClipState* state;
    float weight;  // when the fade began
  };
  void forget(ClipState& state);
  float faded() const;  // 0..1
  void dropFaded();

  std::vector<std::unique_ptr<ClipState>> clips_;
  ClipState* current_ = nullptr;  // the last one that was started
  float currentWeight_ = 1;       // when the fade began
  std::vector<Fading> fading_;
  double fadeSince_ = 0;
  float fadeSeconds_ = 0;
  bool settled_ = false;  // the end of a clip is shown: from now on others may move the object
};

}  // namespace engine
