#pragma once
#include <functional>
#include <memory>
#include <string>

#include "client/base/Bytes.h"
#include "client/ui/Borrowed.h"
#include "client/ui/Popup.h"
#include "client/ui/parts/MyButton.h"

namespace engine {
class Slider;
class VideoPlayer;
}  // namespace engine

// A clip on the whole screen, with its place in it, a pause and a way out.
class VideoPopup : public Popup {
 public:
  static VideoPopup& gI() { return engine::single<VideoPopup>(); }

  // `ended` hears once whether it was seen to its end. What cannot be played closes at once.
  using Ended = std::function<void(bool isWhole)>;
  void play(std::shared_ptr<const Bytes> file, Ended ended = {});
  void play(const std::string& address);

  void update() override;
  void close() override;  // or it goes on, once what has covered it is read
  void SetNewUI() override;

  void end();

 private:
  void begin(Ended ended);
  void pause();

  Ended ended_;
  Borrowed borrowed_;  // the music, since clips have sound

 public:  // bound from the template
  engine::Ref<engine::VideoPlayer> video;
  engine::Ref<engine::Slider> place;
  engine::Ref<engine::Label> txtTime;
  MyButton btnPause, btnClose;
};
