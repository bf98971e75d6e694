#pragma once
#include <cstdint>
#include <memory>

#include "engine/core/Bytes.h"

struct AVCodecContext;
struct AVFormatContext;
struct AVFrame;
struct AVIOContext;
struct AVPacket;
struct AVStream;

namespace engine {

// The pictures or the sound of an MP4 or WebM file, one after the other. Its bytes may come from anybody: the
// decoder sees these bytes alone, and opens neither files nor addresses that they name. Any one thread may
// use it.
class ClipStream {
 public:
  enum class Kind { Pictures, Sound };
  // Throws when there is no such stream, or none that can be played.
  ClipStream(std::shared_ptr<const Bytes> file, Kind kind);
  ~ClipStream();
  ClipStream(const ClipStream&) = delete;
  ClipStream& operator=(const ClipStream&) = delete;

  // The next one, until the one after it; none at the end, or where the file is too damaged to go on.
  const AVFrame* next();
  double time() const { return time_; }       // seconds, of that one
  double seconds() const { return length_; }  // as the file says
  void seek(double seconds);                  // to a place at or before it, from which one can decode
  const AVCodecContext& decoder() const { return *decoder_; }

 private:
  struct Free {
    void operator()(AVIOContext* io) const;
    void operator()(AVFormatContext* format) const;
    void operator()(AVCodecContext* decoder) const;
    void operator()(AVPacket* packet) const;
    void operator()(AVFrame* frame) const;
  };
  static int read(void* self, uint8_t* into, int size);
  static int64_t seekTo(void* self, int64_t offset, int from);
  void open();
  bool feed();

  std::shared_ptr<const Bytes> file_;
  int64_t place_ = 0;
  std::unique_ptr<AVIOContext, Free> io_;
  std::unique_ptr<AVFormatContext, Free> format_;
  std::unique_ptr<AVCodecContext, Free> decoder_;
  std::unique_ptr<AVPacket, Free> packet_;
  std::unique_ptr<AVFrame, Free> frame_;
  AVStream* stream_ = nullptr;
  double time_ = 0, begin_ = 0, length_ = 0;
};

}  // namespace engine
