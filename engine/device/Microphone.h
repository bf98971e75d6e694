#pragma once
#include <memory>
#include <string>
#include <vector>

#include "engine/audio/Sound.h"
#include "engine/device/Service.h"

namespace engine {

class Capture;
class Task;

// It hears a sound file over and over, or a few notes; on a desktop that is used by somebody, its microphone.
class Microphone : public Service {
 public:
  bool really = false;  // hears the desktop's own, where there is one
  std::vector<std::string> devices() const;
  void start(int seconds, int rate);  // it ends by itself after so many, or when it is pulled out
  void end();
  bool recording() const;
  // One channel, as long as was asked for, silent where nothing has been recorded. None before the first
  // time.
  SoundPtr recorded();

  void prepare(const std::string& answer) override;  // "notes", a sound file, or "none" for no microphone

 private:
  void fillPrepared(std::vector<float>& samples) const;
  static Task listen(std::shared_ptr<Capture> capture, int length);
  std::shared_ptr<Capture> capture_;  // of the last recording; none when it heard what was prepared
  SoundPtr heard_;
  bool present_ = true, ended_ = true;
  int seconds_ = 0, rate_ = 0;
  double begun_ = 0, length_ = 0;  // game time; how much of it was recorded
};

inline Microphone& microphone() { return single<Microphone>(); }

}  // namespace engine
