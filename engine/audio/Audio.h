#pragma once
#include <condition_variable>
#include <cstdint>
#include <mutex>
#include <thread>
#include <vector>

#include "engine/core/Singles.h"

struct ALCdevice_struct;
struct ALCcontext_struct;

namespace engine {

class Voice;

// Where all sounds come together. Unless the program wants speakers and there are some, nobody hears them,
// but they play and end all the same: each frame then mixes exactly its own length. Speakers that come later,
// or come back, are found.
class Audio {
 public:
  // Songs of this rate keep time exactly, others to a hundredth of a percent.
  static constexpr int kRate = 44'100;

  Audio();
  ~Audio();
  void useSpeakers();  // at the start, since they take a moment to wake
  // Whether one hears the sources that are effects.
  void hearEffects(bool on);
  // What the last frame sounded like, left and right in turn; empty with speakers.
  const std::vector<float>& lastFrame() const { return frame_; }

 private:
  friend class Voice;
  void begin(Voice& voice);
  void end(Voice& voice);
  void letFade(unsigned source, std::vector<unsigned> buffers);  // both end with it
  void endFaded();
  struct Mixer {
    ALCdevice_struct* device = nullptr;
    ALCcontext_struct* context = nullptr;  // none: it did not open
  };
  static Mixer speakers();
  static void end(const Mixer& mixer);
  static Mixer unheard();
  void use(Mixer mixer);  // instead of the one there is, if any
  void close();
  void mixFrame();
  void serve();
  void playOn();
  bool isLost();
  bool runs(const Mixer& found, std::unique_lock<std::mutex>& guard);

  static inline std::mutex lock;  // around the mixer and all voices, which may outlive this
  std::vector<Voice*> voices_;
  struct Fading {
    unsigned source;
    std::vector<unsigned> buffers;
    int turns;
  };
  std::vector<Fading> fading_;
  Mixer mixer_;
  bool speakers_ = false, ending_ = false, effects_ = true;
  int64_t heardUntil_ = 0;  // by the clock of the speakers
  int turnsLeft_ = 0;       // in which that has to go on
  std::vector<float> frame_;
  std::condition_variable wake_;
  std::thread server_;  // looks for speakers, and keeps the voices fed while they play them
};

inline Audio& audio() { return single<Audio>(); }

}  // namespace engine
