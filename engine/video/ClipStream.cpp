/*
 * Decodes one stream, pictures or sound, of a clip that lies in memory. The constructor opens the
 * container over two callbacks that read from the shared bytes, picks the best stream of the
 * wanted kind and prepares its decoder. After that next() asks the decoder for a frame and calls
 * feed() for another packet whenever it has none to give. One packet and one frame are used again
 * and again, so what next() returns holds only until the following call. Times are in seconds from
 * the start of the clip.
 */
#include "engine/video/ClipStream.h"

extern "C" {
#include <libavcodec/avcodec.h>
#include <libavformat/avformat.h>
}

#include <algorithm>
#include <cmath>
#include <cstring>
#include <stdexcept>

namespace engine {

void ClipStream::Free::operator()(AVIOContext* io) const {
  // FFmpeg may have replaced the buffer since the context was made, so the one to free is the one
  // that the context holds now. avio_context_free leaves it alone.
  av_freep(&io->buffer);
  avio_context_free(&io);
}
void ClipStream::Free::operator()(AVFormatContext* format) const { avformat_close_input(&format); }
void ClipStream::Free::operator()(AVCodecContext* decoder) const { avcodec_free_context(&decoder); }
void ClipStream::Free::operator()(AVPacket* packet) const { av_packet_free(&packet); }
void ClipStream::Free::operator()(AVFrame* frame) const { av_frame_free(&frame); }

static void check(bool fine, const char* what) {
  if (!fine) throw std::runtime_error(std::string("a clip: ") + what);
}

// --- The bytes

int ClipStream::read(void* self, uint8_t* into, int size) {
  auto& stream = *static_cast<ClipStream*>(self);
  const int64_t count = std::min<int64_t>(size, int64_t(stream.file_->size()) - stream.place_);
  // FFmpeg wants AVERROR_EOF at the end, not 0. With 100 bytes and place_ at 90, a request for 32
  // gives 10, and the next one ends here.
  if (count <= 0) return AVERROR_EOF;
  std::memcpy(into, stream.file_->data() + stream.place_, size_t(count));
  stream.place_ += count;
  return int(count);
}

int64_t ClipStream::seekTo(void* self, int64_t offset, int from) {
  auto& stream = *static_cast<ClipStream*>(self);
  const auto size = int64_t(stream.file_->size());
  // A question for the length, which must not move place_.
  if (from & AVSEEK_SIZE) return size;
  if (from == SEEK_CUR) offset += stream.place_;
  if (from == SEEK_END) offset += size;
  // place_ stays within 0..size, on which read() relies. Of 100 bytes, -10 from the end gives 90,
  // and 250 from the start gives 100, where reading ends.
  return stream.place_ = std::clamp<int64_t>(offset, 0, size);
}

// --- Opening

ClipStream::ClipStream(std::shared_ptr<const Bytes> file, Kind kind)
    : file_(std::move(file)), packet_(av_packet_alloc()), frame_(av_frame_alloc()) {
  // A limit on the area, not on a side, so that upright and wide clips are treated alike: 1080 x
  // 1920 passes either way round, 3840 x 2160 doesn't.
  constexpr int64_t kMostPixels = 1920 * 1920;
  open();
  const AVCodec* codec = nullptr;
  const AVMediaType type = kind == Kind::Pictures ? AVMEDIA_TYPE_VIDEO : AVMEDIA_TYPE_AUDIO;
  const int index = av_find_best_stream(format_.get(), type, -1, -1, &codec, 0);
  check(index >= 0 && codec, "nothing that can be played");
  stream_ = format_->streams[index];
  for (unsigned i = 0; i < format_->nb_streams; ++i)
    if (int(i) != index) format_->streams[i]->discard = AVDISCARD_ALL;
  decoder_.reset(avcodec_alloc_context3(codec));
  check(decoder_ && avcodec_parameters_to_context(decoder_.get(), stream_->codecpar) >= 0, "no decoder");
  decoder_->max_pixels = kMostPixels;
  decoder_->pkt_timebase = stream_->time_base;
  check(avcodec_open2(decoder_.get(), codec, nullptr) >= 0, "no decoder");
  // Both values are in microseconds: a start_time of 1,500,000 makes begin_ 1.5. What the file
  // doesn't tell stays 0.
  if (format_->start_time != AV_NOPTS_VALUE) begin_ = double(format_->start_time) / AV_TIME_BASE;
  if (format_->duration > 0) length_ = double(format_->duration) / AV_TIME_BASE;
}

ClipStream::~ClipStream() = default;

static int refuse(AVFormatContext*, AVIOContext**, const char*, int, AVDictionary**) {
  return AVERROR(EPERM);
}

void ClipStream::open() {
  constexpr int kBuffer = 32 << 10;
  av_log_set_level(AV_LOG_QUIET);
  // The buffer has to come from av_malloc, as FFmpeg may free it and take another. The context
  // keeps `this` for the callbacks, so the object must stay where it is.
  io_.reset(
      avio_alloc_context(static_cast<uint8_t*>(av_malloc(kBuffer)), kBuffer, 0, this, read, nullptr, seekTo));
  AVFormatContext* format = avformat_alloc_context();
  check(io_ && format, "no memory");
  format->pb = io_.get();
  format->flags |= AVFMT_FLAG_CUSTOM_IO;
  format->io_open = refuse;
  AVDictionary* only = nullptr;
  av_dict_set(&only, "format_whitelist", "mp4,webm", 0);
  av_dict_set(&only, "protocol_whitelist", "none", 0);
  av_dict_set(&only, "codec_whitelist", "h264,mpeg4,vp8,vp9,aac,mp3float,mp3,vorbis,opus", 0);
  const int error = avformat_open_input(&format, nullptr, nullptr, &only);  // frees it where it fails
  av_dict_free(&only);
  check(error >= 0, "neither MP4 nor WebM, or damaged");
  // Owned only from here on: a failed opening has already freed the context, and format_ must not
  // do so again.
  format_.reset(format);
  check(avformat_find_stream_info(format, nullptr) >= 0, "damaged");
}

// --- Decoding

// False at the end of the file.
bool ClipStream::feed() {
  const int error = av_read_frame(format_.get(), packet_.get());
  if (error < 0) {
    // An empty packet starts the draining: the decoder hands out the frames that it has held back,
    // then reports AVERROR_EOF.
    avcodec_send_packet(decoder_.get(), nullptr);  // it gives what it still has
    return false;
  }
  // A damaged piece is left out.
  if (packet_->stream_index == stream_->index) avcodec_send_packet(decoder_.get(), packet_.get());
  av_packet_unref(packet_.get());
  return true;
}

const AVFrame* ClipStream::next() {
  // The decoder is asked before it is fed, since frames may still wait from earlier packets. Other
  // errors than the end just lead to the next packet. Once feed() has returned false, one more
  // failure ends the loop, which would else run forever.
  for (bool hasMore = true;; hasMore = feed()) {
    const int error = avcodec_receive_frame(decoder_.get(), frame_.get());
    if (error >= 0) break;
    if (error == AVERROR_EOF || !hasMore) return nullptr;
  }
  // A frame without a timestamp keeps the time of the one before. With a time base of 1/30000,
  // 90000 means 3 s, and 2.5 s if begin_ is 0.5.
  if (frame_->best_effort_timestamp != AV_NOPTS_VALUE)
    time_ = double(frame_->best_effort_timestamp) * av_q2d(stream_->time_base) - begin_;
  return std::isfinite(time_) ? frame_.get() : nullptr;
}

void ClipStream::seek(double seconds) {
  const auto place = int64_t((seconds + begin_) * AV_TIME_BASE);
  // Stream -1 means that places are in AV_TIME_BASE units. The target is also the upper limit, so
  // that decoding starts at or before it, never after.
  avformat_seek_file(format_.get(), -1, INT64_MIN, place, place, 0);
  // Drops the frames of the old place. It also ends the draining, without which a decoder that had
  // reached the end would take no more packets.
  avcodec_flush_buffers(decoder_.get());
}

}  // namespace engine
