#pragma once
#include <memory>
#include <string>

#include "engine/core/Ref.h"
#include "engine/resources/Clip.h"

namespace engine {

class ClipPlayer;

// A clip as one player has it: the same clip may stand elsewhere at another time and speed. Its time follows
// the game's clock, not the frames that were drawn, so that an answer is right whenever it is asked for.
class ClipState : public Tracked {
 public:
  ClipState(std::string name, ClipPtr clip);
  ~ClipState() override;

  const std::string name;
  const ClipPtr clip;
  float length() const { return clip->length; }

  // It grows on in a loop and stays at the end otherwise.
  float time() const;
  void setTime(float seconds);
  float normalizedTime() const { return length() > 0 ? time() / length() : 0; }
  void setNormalizedTime(float part) { setTime(part * length()); }
  float speed() const { return speed_; }
  void setSpeed(float speed);
  Wrap wrap() const { return wrap_; }
  void setWrap(Wrap wrap);

 private:
  friend class ClipPlayer;
  bool running() const;  // false from the end of a once-clip on
  void start();
  void stop();
  void stopIn(float seconds);  // when it has faded out
  void rebase();               // counts from now on
  float elapsed() const;
  float place() const;  // in the clip, where its poses are read

  Wrap wrap_;
  float speed_ = 1, time_ = 0;  // the time at `since_`
  double since_ = 0, until_ = 0;
  bool running_ = false;
  std::unique_ptr<struct ClipBinding> binding_;
};

}  // namespace engine
