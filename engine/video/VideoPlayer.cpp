/*
 * Plays a clip in step with the game loop. Each frame() first moves the preparation on, from
 * request to opened file, then sets place_, the time that the pictures follow, and at last shows
 * the picture due at it. Opening and decoding run as Later jobs, and frame() collects their
 * results. Only one decoding job is held at a time, and a seek is left in seek_ for the next one
 * to carry out.
 */
#include "engine/video/VideoPlayer.h"

#include <algorithm>

#include "engine/audio/SoundSource.h"
#include "engine/core/Loop.h"
#include "engine/net/HttpRequest.h"
#include "engine/render/Renderer.h"
#include "engine/templates/Reader.h"
#include "engine/ui/Picture.h"

namespace engine {

static const Registered<VideoPlayer> registered(
    "VideoPlayer", {field("volume", &VideoPlayer::volume, &VideoPlayer::setVolume),
                    field("loop", &VideoPlayer::loop), field("playAtStart", &VideoPlayer::playAtStart)});

VideoPlayer::VideoPlayer() = default;
VideoPlayer::~VideoPlayer() = default;

void VideoPlayer::created() {
  sound_ = object().add<SoundSource>();
  sound_->isEffect = false;
  // A volume set before this had no sound_ to go to and was only remembered.
  sound_->setVolume(volume_);
}

void VideoPlayer::setVolume(float volume) {
  volume_ = volume;
  if (sound_) sound_->setVolume(volume);
}

// --- Preparing

void VideoPlayer::clear() {
  request_.reset();
  opening_.reset();
  decoding_.reset();
  file_.reset();
  pictures_.clear();
  seek_.reset();
  hasMore_ = true;
  place_ = 0;
  playing_ = failed_ = ended_ = false;
  if (sound_) sound_->setSound(nullptr);
  // The texture is blanked, not dropped, because the Picture or material beside it goes on using
  // it for the next clip.
  if (texture_) texture_->setImage(Image(1, 1));
}

void VideoPlayer::open(std::function<std::shared_ptr<const Bytes>()> bytes) {
  // bytes() is called inside the job too, so that copying a download happens there, as does
  // decoding the whole sound.
  opening_.emplace([bytes = std::move(bytes)] { return std::make_shared<VideoFile>(bytes()); });
}

void VideoPlayer::setFile(std::shared_ptr<const Bytes> file) {
  clear();
  if (file) open([file = std::move(file)] { return file; });
}

void VideoPlayer::setAddress(const std::string& url) {
  clear();
  request_ = std::make_shared<HttpRequest>(url);
}

void VideoPlayer::prepare() {
  if (request_ && request_->finished()) {
    // Moved out, so that the answer is handled once. The job below holds the request until its
    // bytes are copied.
    const auto request = std::move(request_);
    if (!request->error().empty()) {
      failed_ = true;
      return;
    }
    open([request] { return std::make_shared<const Bytes>(request->bytes()); });
  }
  if (!opening_ || !opening_->done()) return;
  if (const auto* const file = opening_->result()) file_ = *file;
  opening_.reset();
  failed_ = !file_;
  if (failed_) return;
  sound_->setSound(file_->sound());
  // Added to playing_, not assigned: a play() from before the clip was ready still counts.
  playing_ |= playAtStart;
}

// --- Playing

void VideoPlayer::play() {
  if (std::exchange(ended_, false)) setSeconds(0);
  playing_ = true;
}

void VideoPlayer::pause() {
  playing_ = false;
  if (sound_) sound_->pause();
}

void VideoPlayer::setSeconds(double place) {
  place_ = std::clamp(place, 0., length());
  // Only noted here, as a job may be using the file right now. Before the clip is prepared
  // length() is 0, and so is the place.
  seek_ = place_;
  hasMore_ = true;
  ended_ = false;
  pictures_.clear();
  sound_->stop();
}

void VideoPlayer::frame() {
  prepare();
  if (!file_) return;
  if (playing_) keepTime();
  takePictures();
  const bool isOver = !hasMore_ && !decoding_ && pictures_.empty() && !sound_->playing();
  if (playing_ && isOver) end();
}

// The sound's place counts while there is any; it also returns after its object was hidden.
void VideoPlayer::keepTime() {
  if (sound_->playing()) {
    place_ = sound_->seconds();
    return;
  }
  // The sound isn't running. If it is over or there is none, the frame time carries on: with 8 s
  // of sound and 10 s of pictures, it counts from 8 to 10. Otherwise the sound is started again at
  // place_, as after a pause or a seek.
  place_ = std::max(place_, sound_->seconds());
  if (!sound_->sound() || place_ >= sound_->sound()->seconds()) {
    place_ += double(engine::loop().frameSeconds());
    return;
  }
  sound_->setSeconds(place_);
  sound_->play();
}

void VideoPlayer::takePictures() {
  constexpr size_t kAtOnce = 4;
  if (decoding_ && decoding_->done()) {
    Pictures* const more = decoding_->result();
    // With a seek waiting, these pictures belong to the old place and are dropped. Fewer than 4
    // mean the end; if the clip ends on a full batch, the next one comes back empty and tells it.
    if (!seek_) {
      hasMore_ = more && more->size() == kAtOnce;
      if (more) std::ranges::move(*more, std::back_inserter(pictures_));
    }
    decoding_.reset();
  }
  if (!decoding_ && hasMore_ && pictures_.size() < kAtOnce)
    decoding_.emplace([file = file_, seek = std::exchange(seek_, {}), from = place_] {
      if (seek) file->seek(*seek);
      return file->next(kAtOnce, from);
    });
  std::optional<Image> due;
  // Only the latest picture due is shown: at place 1.0, of 0.90, 0.95 and 1.05 the second appears
  // and the third waits.
  for (; !pictures_.empty() && pictures_.front().time <= place_; pictures_.pop_front())
    due = std::move(pictures_.front().image);
  if (due) show(std::move(*due));
}

void VideoPlayer::show(Image image) {
  // Later pictures go into the same texture, so it needs to be attached only once.
  if (texture_) return texture_->setImage(std::move(image));
  texture_ = std::make_shared<Texture>(std::move(image), "video");
  if (auto* const picture = object().get<Picture>()) picture->setTexture(texture_);
  if (auto* const renderer = object().get<Renderer>()) renderer->material()->set("_MainTex", texture_);
}

void VideoPlayer::end() {
  // Without any picture shown so far, a loop would only start over and over, so it ends instead.
  if (loop && texture_) return setSeconds(0);
  playing_ = false;
  ended_ = true;
}

}  // namespace engine
