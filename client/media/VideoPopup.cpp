/*
 * Plays one clip at a time in a popup, from bytes or from an address, with the music paused
 * meanwhile. Both ways in go through `begin`, which ends the clip before, and `update` closes the
 * popup once the clip has ended or failed. Each way out leads to `end`, which frees the player,
 * returns the music and tells whoever waits whether the clip was seen whole.
 */
#include "client/media/VideoPopup.h"

#include "client/shell/Moment.h"
#include "client/ui/Showcase.h"
#include "client/world/borrow.h"
#include "engine/resources/Library.h"
#include "engine/resources/Pictures.h"
#include "engine/ui/Button.h"
#include "engine/ui/Label.h"
#include "engine/ui/Picture.h"
#include "engine/ui/Slider.h"
#include "engine/video/VideoPlayer.h"

using namespace engine;

static const Window<VideoPopup> window("/Popups/VideoPopup", {part("Video", &VideoPopup::video),
                                                              part("Bar/Place", &VideoPopup::place),
                                                              part("Bar/Time", &VideoPopup::txtTime),
                                                              part("Bar/BtnPause", &VideoPopup::btnPause),
                                                              part("BtnClose", &VideoPopup::btnClose)});

static const At restart(Moment::RestartVideo, [] {
  // A popup that was never made has nothing to end, and isn't built for it.
  if (auto* const popup = singleIfMade<VideoPopup>()) popup->end();
});

void VideoPopup::SetNewUI() {
  if (!build(window)) return;
  objPopup->need<Button>().clearOnClick();  // nothing lies beside it
  btnClose.SetActionOnClick([this] { close(); });
  btnPause.SetActionOnClick([this] { pause(); });
  // The slider gives a part of the whole: 0.25 of 80 seconds jumps to second 20.
  place->setOnChange([this](float part) { video->setSeconds(double(part) * video->length()); });
}

void VideoPopup::begin(Ended ended) {
  // The clip before is ended while `ended_` is still its own, so its caller hears of it and not
  // the new one.
  end();
  show();
  pauseMusic(borrowed_);
  ended_ = std::move(ended);
  if (!place) return;
  place->setKnob(!ended_);  // whoever is paid for watching sees all of it
  place->setInteractable(!ended_);
}

void VideoPopup::play(std::shared_ptr<const Bytes> file, Ended ended) {
  // This order matters: `begin` empties the player, and may first have to build the window that
  // `video` is bound from.
  begin(std::move(ended));
  if (video) video->setFile(std::move(file));
}

void VideoPopup::play(const std::string& address) {
  begin({});
  if (video) video->setAddress(address);
}

void VideoPopup::pause() { video->playing() ? video->pause() : video->play(); }

static std::string minutes(double seconds) {
  // 125.7 seconds become 125, so 2 minutes and a rest of 5, shown as "2:05".
  const int all = int(seconds), rest = all % 60;
  return std::to_string(all / 60) + (rest < 10 ? ":0" : ":") + std::to_string(rest);
}

void VideoPopup::update() {
  if (video->failed() || video->ended()) return close();
  if (!borrowed_.isAny()) pauseMusic(borrowed_);  // another place has given it back
  const double length = video->length();
  // A length of 0 would make this a division by zero.
  if (length > 0) place->setValue(float(video->seconds() / length));
  txtTime->setText(minutes(video->seconds()) + " / " + minutes(length));
  btnPause.SetSprite(
      loadSprite(video->playing() ? "NewUI/VX2/image/Main/btn_Pause" : "NewUI/VX2/image/Main/btn_Play"));
}

void VideoPopup::close() {
  // While another popup lies over it, closing only brings this one to the front, and the clip goes
  // on.
  const bool isCovered = !isCurrent() && objPopup && objPopup->activeSelf();
  isCovered ? becomeCurrent() : end();
}

void VideoPopup::end() {
  // Read before the file is taken away, as it tells of the clip that is still loaded.
  const bool isWhole = video && video->ended();
  if (video) video->setFile(nullptr);
  Popup::close();
  borrowed_.giveBack();
  // `ended_` is emptied before the call: a callback that starts the next clip comes back here
  // through `begin` and would otherwise be called again.
  if (const Ended ended = std::exchange(ended_, {})) ended(isWhole);
}

static const Showcase showcase("VideoPopup",
                               [] { VideoPopup::gI().play(resources().load<Bytes>("Videos/ad")); });
