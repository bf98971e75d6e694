#pragma once
#include <cstdint>
#include <memory>

#include "engine/audio/Sound.h"
#include "engine/core/Component.h"

namespace engine {

class Voice;

// Plays one sound at a time. It is silent while its object is inactive. Positions count the samples of one
// channel.
class SoundSource : public Component {
 public:
  SoundSource();
  ~SoundSource() override;

  const SoundPtr& sound() const { return sound_; }
  void setSound(SoundPtr sound);  // another one ends what plays

  void play();  // goes on after a pause, else begins anew or where it was put
  void pause();
  void stop();  // back to the beginning
  bool playing() const;

  // Of the song itself, evenly and never back, as it is heard. It stays at the length once the sound has
  // ended.
  int64_t samples() const;
  double seconds() const;
  void setSamples(int64_t place);
  void setSeconds(double place);

  bool loop() const { return loop_; }
  float volume() const { return volume_; }  // 0..1
  float pitch() const { return pitch_; }    // 1: as recorded
  void setLoop(bool loop);
  void setVolume(float volume);
  void setNearness(float part);  // so much of its volume reaches the ear, 0..1
  void setPitch(float pitch);

  bool playAtStart = false;  // each time it becomes active
  bool isEffect = true;      // false for music and speech, which one hears also without effects

  void becameEnabled() override;
  void becameDisabled() override { stop(); }

 private:
  SoundPtr sound_;
  std::unique_ptr<Voice> voice_;  // while it plays or pauses
  int64_t from_ = 0;              // where it will begin
  bool loop_ = false;
  float volume_ = 1, nearness_ = 1, pitch_ = 1;
};

}  // namespace engine
