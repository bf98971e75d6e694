#pragma once
#include <string>
#include <vector>

#include "engine/audio/Sound.h"
#include "engine/device/Service.h"

namespace engine {

// Here it hears a sound file over and over, or a few notes.
class Microphone : public Service {
 public:
  std::vector<std::string> devices() const;
  void start(int seconds, int rate);  // it ends by itself after so many
  void end();
  bool recording() const;
  // One channel, as long as was asked for, silent where nothing has been recorded. None before the first
  // time.
  SoundPtr recorded() const;

  void prepare(const std::string& answer) override;  // a sound file, or "none" for no microphone

 private:
  SoundPtr heard_;
  bool present_ = true, ended_ = true;
  int seconds_ = 0, rate_ = 0;
  double begun_ = 0, length_ = 0;  // game time; how much of it was recorded
};

inline Microphone& microphone() { return single<Microphone>(); }

}  // namespace engine
