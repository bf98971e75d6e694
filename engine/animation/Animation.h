#pragma once
#include <string>

#include "engine/animation/ClipPlayer.h"
#include "engine/core/Component.h"

namespace engine {

struct NamedClip;

// Moves its object and what is below it by clips: characters, props, cameras, UI.
//
//   animation.add(clip, "walk");
//   animation.crossFade("walk");
//   if (!animation.isPlaying()) ...  // a clip that does not loop has ended
//
// Clips go on while the object is hidden, so that whoever waits for an end gets it.
class Animation : public Component, public ClipPlayer {
 public:
  bool autoPlay = true;  // the default clip, each time the object appears and nothing else plays
  std::string defaultName;
  ClipState* defaultClip() const { return clip(defaultName); }

  using ClipPlayer::play;
  bool play() { return play(defaultName); }

  std::vector<NamedClip> clipList() const;  // for templates and copies
  void addClips(const std::vector<NamedClip>& clips);

  void becameEnabled() override;
  void becameDisabled() override;
};

}  // namespace engine
