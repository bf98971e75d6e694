#pragma once
#include <deque>
#include <functional>
#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "engine/core/Component.h"
#include "engine/core/Later.h"
#include "engine/video/VideoFile.h"

namespace engine {

class HttpRequest;
class SoundSource;

// Plays a clip on the Picture or Renderer beside it. The sound leads, and the pictures follow it; workers
// decode both. What cannot be played shows nothing.
class VideoPlayer : public Behaviour {
 public:
  VideoPlayer();
  ~VideoPlayer() override;

  // The bytes of an MP4 or WebM file, or the address of one. Another clip, or none, ends what plays.
  void setFile(std::shared_ptr<const Bytes> file);
  void setAddress(const std::string& url);
  bool prepared() const { return file_ != nullptr; }
  bool failed() const { return failed_; }

  void play();  // as soon as it is prepared
  void pause();
  bool playing() const { return playing_ && file_; }
  bool ended() const { return ended_; }

  double seconds() const { return place_; }
  double length() const { return file_ ? file_->seconds() : 0; }
  void setSeconds(double place);

  const TexturePtr& texture() const { return texture_; }  // none before the first picture
  float volume() const { return volume_; }                // 0..1
  void setVolume(float volume);
  bool loop = false, playAtStart = true;

  void frame() override;
  void created() override;

 private:
  void clear();
  void open(std::function<std::shared_ptr<const Bytes>()> bytes);
  void prepare();
  void keepTime();
  void takePictures();
  void show(Image image);
  void end();

  std::shared_ptr<HttpRequest> request_;
  std::optional<Later<std::shared_ptr<VideoFile>>> opening_;
  std::shared_ptr<VideoFile> file_;
  using Pictures = std::vector<VideoFile::Picture>;
  std::optional<Later<Pictures>> decoding_;
  std::deque<VideoFile::Picture> pictures_;  // that are still to be shown
  std::optional<double> seek_;               // before anything else is decoded
  bool hasMore_ = true;                      // pictures to decode

  Ref<SoundSource> sound_;
  TexturePtr texture_;
  double place_ = 0;
  float volume_ = 1;
  bool playing_ = false, failed_ = false, ended_ = false;
};

}  // namespace engine
