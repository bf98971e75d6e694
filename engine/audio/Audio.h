#pragma once
#include <condition_variable>
#include <mutex>
#include <thread>
#include <vector>

#include "engine/core/Singles.h"

struct ALCdevice_struct;
struct ALCcontext_struct;

namespace engine {

class Voice;

// Where all sounds come together. Unless the program wants speakers and there are some, nobody hears them,
// but they play and end all the same: each frame then mixes exactly its own length.
class Audio {
 public:
  // Songs of this rate keep time exactly, others to a hundredth of a percent.
  static constexpr int kRate = 44'100;

  Audio();
  ~Audio();
  void useSpeakers();  // at the start, since they take a moment to wake
  // What the last frame sounded like, left and right in turn; empty with speakers.
  const std::vector<float>& lastFrame() const { return frame_; }

 private:
  friend class Voice;
  void begin(Voice& voice);
  void end(Voice& voice);
  void letFade(unsigned source, std::vector<unsigned> buffers);  // both end with it
  void endFaded();
  void open();
  bool openSpeakers();
  void openUnheard();
  void close();
  void mixFrame();
  void serve();
  void reopenIfLost();

  static inline std::mutex lock;  // around the mixer and all voices, which may outlive this
  std::vector<Voice*> voices_;
  struct Fading {
    unsigned source;
    std::vector<unsigned> buffers;
    int turns;
  };
  std::vector<Fading> fading_;
  ALCdevice_struct* device_ = nullptr;
  ALCcontext_struct* context_ = nullptr;
  bool wantsSpeakers_ = false, speakers_ = false, ending_ = false;
  std::vector<float> frame_;
  std::condition_variable wake_;
  std::thread server_;  // keeps the voices fed while speakers play them
};

inline Audio& audio() { return single<Audio>(); }

}  // namespace engine
