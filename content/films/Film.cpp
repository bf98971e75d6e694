/*
 * Turns a Film into the bytes of an MP4 or WebM file with FFmpeg, wholly in memory. encode adds a
 * stream for pictures and one for sound to a Writer, begins the file, feeds both in step with
 * time, empties the encoders and takes the bytes. That order is needed: the header describes the
 * streams, so they must exist before begin, and end comes after the last packet. A failed check
 * throws, which ends the whole film.
 */
#include "content/films/Film.h"

extern "C" {
#include <libavcodec/avcodec.h>
#include <libavformat/avformat.h>
#include <libavutil/opt.h>
#include <libswscale/swscale.h>
}

#include <memory>
#include <stdexcept>

using engine::Bytes;
using engine::Image;

namespace content {
namespace {

// Both also serve as time bases, so a frame's time is simply its picture number or the number of
// its first sample.
constexpr int kPictures = 25, kRate = 48'000;  // a second

void check(bool fine, const char* what) {
  if (!fine) throw std::runtime_error(std::string("a film: ") + what);
}

struct Free {
  void operator()(AVCodecContext* encoder) const { avcodec_free_context(&encoder); }
  void operator()(AVFrame* frame) const { av_frame_free(&frame); }
  void operator()(AVPacket* packet) const { av_packet_free(&packet); }
  void operator()(SwsContext* scaler) const { sws_freeContext(scaler); }
};
using Frame = std::unique_ptr<AVFrame, Free>;

// The file while it is written.
class Writer {
 public:
  explicit Writer(const char* format) {
    check(avformat_alloc_output_context2(&file_, nullptr, format, nullptr) >= 0, "no such format");
    // Writes go to a buffer that grows, which end takes over.
    check(avio_open_dyn_buf(&file_->pb) >= 0, "no memory");
    file_->flags |= AVFMT_FLAG_BITEXACT;
  }
  ~Writer() { avformat_free_context(file_); }

  // The file owns the stream, while the encoder belongs to whoever holds this.
  struct Stream {
    AVStream* stream;
    std::unique_ptr<AVCodecContext, Free> encoder;
  };
  Stream add(const char* codec, const std::function<void(AVCodecContext&)>& set) {
    const AVCodec* const kind = avcodec_find_encoder_by_name(codec);
    check(kind, codec);
    Stream added{avformat_new_stream(file_, nullptr), {}};
    added.encoder.reset(avcodec_alloc_context3(kind));
    set(*added.encoder);
    // This and the flags have to be set before the encoder is opened.
    added.encoder->thread_count = 1;  // the same file each time
    added.encoder->flags |= AV_CODEC_FLAG_BITEXACT;
    // Such formats keep the codec's header once at the file's start, not within the pictures.
    if (file_->oformat->flags & AVFMT_GLOBALHEADER) added.encoder->flags |= AV_CODEC_FLAG_GLOBAL_HEADER;
    check(avcodec_open2(added.encoder.get(), kind, nullptr) >= 0, codec);
    // Only after opening does the encoder know all its parameters, such as that header.
    check(avcodec_parameters_from_context(added.stream->codecpar, added.encoder.get()) >= 0, codec);
    added.stream->time_base = added.encoder->time_base;
    return added;
  }
  void begin() { check(avformat_write_header(file_, nullptr) >= 0, "it cannot begin"); }
  // None: there are no more.
  void write(const Stream& to, const AVFrame* frame) {
    check(avcodec_send_frame(to.encoder.get(), frame) >= 0, "a frame was refused");
    // One frame may give no packet or several, as encoders hold frames back. The loop ends when
    // the encoder wants more or has nothing left.
    while (avcodec_receive_packet(to.encoder.get(), packet_.get()) >= 0) {
      packet_->stream_index = to.stream->index;
      // begin may have given the stream another time base. With one of 1/1000, picture 1 goes from
      // 1 to 40.
      av_packet_rescale_ts(packet_.get(), to.encoder->time_base, to.stream->time_base);
      check(av_interleaved_write_frame(file_, packet_.get()) >= 0, "a piece was not written");
    }
  }
  Bytes end() {
    check(av_write_trailer(file_) >= 0, "it has no end");
    uint8_t* bytes = nullptr;
    const int size = avio_close_dyn_buf(file_->pb, &bytes);
    // The buffer is closed by now, so the file must not keep pointing to it. The bytes are copied
    // before they are freed.
    file_->pb = nullptr;
    Bytes all(bytes, bytes + size);
    av_free(bytes);
    return all;
  }

 private:
  AVFormatContext* file_ = nullptr;
  std::unique_ptr<AVPacket, Free> packet_{av_packet_alloc()};
};

Frame pictureAt(const Film& film, int64_t number, SwsContext& scaler) {
  // The image must have the film's size, for which the scaler was made.
  const Image image = film.picture(double(number) / kPictures);
  Frame frame(av_frame_alloc());
  frame->format = AV_PIX_FMT_YUV420P;
  frame->width = film.width;
  frame->height = film.height;
  frame->pts = number;
  check(av_frame_get_buffer(frame.get(), 0) >= 0, "no memory");
  // RGBA lies in one plane, so the other three stay empty.
  const uint8_t* const rows[4] = {image.rgba.data()};
  const int strides[4] = {image.width * 4};
  sws_scale(&scaler, rows, strides, 0, image.height, frame->data, frame->linesize);
  return frame;
}

Frame soundFrom(const Film& film, int64_t first, int count) {
  Frame frame(av_frame_alloc());
  frame->format = AV_SAMPLE_FMT_FLTP;
  frame->sample_rate = kRate;
  frame->nb_samples = count;
  frame->pts = first;
  av_channel_layout_default(&frame->ch_layout, 1);
  check(av_frame_get_buffer(frame.get(), 0) >= 0, "no memory");
  auto* const samples = reinterpret_cast<float*>(frame->data[0]);
  for (int i = 0; i < count; ++i) samples[i] = film.sound(double(first + i) / kRate);
  return frame;
}

Bytes encode(const Film& film, const char* format, const char* pictureCodec, const char* soundCodec) {
  av_log_set_level(AV_LOG_ERROR);
  Writer file(format);
  const auto pictures = file.add(pictureCodec, [&](AVCodecContext& encoder) {
    encoder.width = film.width;
    encoder.height = film.height;
    encoder.pix_fmt = AV_PIX_FMT_YUV420P;
    encoder.time_base = {1, kPictures};
    encoder.framerate = {kPictures, 1};
    encoder.gop_size = kPictures;
    // Two bits a second for each pixel: 1,843,200 at 1280 by 720.
    encoder.bit_rate = int64_t(film.width) * film.height * 2;
  });
  const auto sound = file.add(soundCodec, [&](AVCodecContext& encoder) {
    encoder.sample_fmt = AV_SAMPLE_FMT_FLTP;
    encoder.sample_rate = kRate;
    encoder.time_base = {1, kRate};
    encoder.bit_rate = 64'000;
    av_channel_layout_default(&encoder.ch_layout, 1);
  });
  file.begin();
  const std::unique_ptr<SwsContext, Free> scaler(sws_getContext(film.width, film.height, AV_PIX_FMT_RGBA,
                                                                film.width, film.height, AV_PIX_FMT_YUV420P,
                                                                SWS_BILINEAR, nullptr, nullptr, nullptr));
  // Known once the encoder is open. An encoder that takes any length says 0.
  const int atOnce = sound.encoder->frame_size > 0 ? sound.encoder->frame_size : 1024;
  int64_t heard = 0;
  for (int64_t number = 0; number < int64_t(film.seconds * kPictures); ++number) {
    file.write(pictures, pictureAt(film, number, *scaler).get());
    // Compares the times heard / 48000 and number / 25 without fractions. With 1024 samples at
    // once, picture 1 lets the block at 1024 through, as 25600 <= 48000, and stops at 2048, as
    // 51200 is more. So the sound keeps up with the pictures.
    for (; heard * kPictures <= number * kRate; heard += atOnce)
      file.write(sound, soundFrom(film, heard, atOnce).get());
  }
  // Without this the frames that the encoders still hold would be missing at the end.
  file.write(pictures, nullptr);
  file.write(sound, nullptr);
  return file.end();
}

}  // namespace

Bytes encodeMp4(const Film& film) { return encode(film, "mp4", "libx264", "aac"); }
Bytes encodeWebm(const Film& film) { return encode(film, "webm", "libvpx", "libvorbis"); }

}  // namespace content
