#pragma once
#include <memory>
#include <vector>

#include "engine/audio/Sound.h"
#include "engine/resources/Texture.h"
#include "engine/video/ClipStream.h"

struct SwsContext;

namespace engine {

// A clip, opened for playing. Any one thread may use it.
class VideoFile {
 public:
  explicit VideoFile(std::shared_ptr<const Bytes> file);  // throws when it shows nothing
  ~VideoFile();

  struct Picture {
    double time;  // seconds
    Image image;
  };
  // The next few, without those that are over before `from`. Fewer only at the end.
  std::vector<Picture> next(size_t count, double from);
  void seek(double seconds) { pictures_.seek(seconds); }

  double seconds() const { return length_; }
  const SoundPtr& sound() const { return sound_; }  // all of it; none when it is silent

 private:
  Image draw(const AVFrame& frame);

  ClipStream pictures_;
  SoundPtr sound_;
  double length_ = 0;
  SwsContext* scaler_ = nullptr;
};

}  // namespace engine
