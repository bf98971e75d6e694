#pragma once
#include <cstdint>
#include <deque>
#include <vector>

#include "engine/audio/Playhead.h"
#include "engine/audio/Sound.h"

namespace engine {

// One sound while it plays: it goes to the mixer in short portions, some ahead of what is heard.
class Voice {
 public:
  Voice(SoundPtr sound, int64_t from, bool loop, float volume, float pitch, bool isEffect);
  ~Voice();

  void setLoop(bool loop);
  void setVolume(float volume);
  void setPitch(float pitch);
  void setPaused(bool paused);
  bool paused() const { return paused_; }
  bool ended();       // all of it has been played
  double position();  // in samples; at the end the sound's length

 private:
  friend class Audio;  // it holds the lock when it calls these
  void attach();       // to the mixer that there is now
  void detach();       // what it plays fades away
  void feed();
  void showVolume();
  bool fill(unsigned buffer);
  void fadeIn(std::vector<float>& portion);
  bool atEnd() const;
  double place();
  double played() const;
  int64_t read() const;

  SoundPtr sound_;
  SoundReader reader_;
  bool isEffect_, loop_, paused_ = false, readAll_ = false, fadesIn_ = false;
  float volume_, pitch_;
  unsigned source_ = 0;  // 0 without a mixer
  std::vector<unsigned> buffers_, free_;
  // Places are counted on over every round of a loop.
  int64_t passed_;              // how far the portions went that the mixer gave back
  std::deque<int64_t> queued_;  // the lengths of those that it has
  Playhead head_;
};

}  // namespace engine
