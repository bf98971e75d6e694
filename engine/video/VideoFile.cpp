/*
 * Makes a clip playable: its sound becomes one WAV file in memory, decoded as a whole on opening,
 * and its pictures become RGBA images, a few for each call of next(). Each has a ClipStream of its
 * own over the same bytes, so reading the sound doesn't move the place of the pictures. A clip
 * without usable pictures throws, while one without usable sound is merely silent.
 */
#include "engine/video/VideoFile.h"

extern "C" {
#include <libavcodec/avcodec.h>
#include <libswresample/swresample.h>
#include <libswscale/swscale.h>
}

#include <algorithm>
#include <cstring>

#include "engine/audio/Audio.h"
#include "engine/core/log.h"

namespace engine {

// --- The sound: a WAV file, which a SoundSource can play from anywhere

static constexpr int kChannels = 2;
static constexpr size_t kSampleBytes = 2 * kChannels;

static Bytes wavHeader(size_t size) {
  Bytes header;
  const auto text = [&](const char* mark) { header.insert(header.end(), mark, mark + 4); };
  const auto number = [&](uint32_t value, int bytes) {
    // Lowest byte first, whatever the machine does: 300 in two bytes becomes 44, 1.
    for (int i = 0; i < bytes; ++i) header.push_back(uint8_t(value >> 8 * i));
  };
  // The header has 44 bytes, and this size leaves out the first 8 of them: for 4,000 bytes of
  // samples it is 4,036.
  text("RIFF"), number(uint32_t(size + 36), 4), text("WAVE"), text("fmt "), number(16, 4);
  number(1, 2), number(kChannels, 2), number(Audio::kRate, 4), number(Audio::kRate * kSampleBytes, 4);
  number(kSampleBytes, 2), number(16, 2), text("data"), number(uint32_t(size), 4);
  return header;
}

static std::unique_ptr<AVFrame, void (*)(AVFrame*)> makeFrame() {
  return {av_frame_alloc(), [](AVFrame* frame) { av_frame_free(&frame); }};
}

// It begins where the clip does.
static void align(Bytes& samples, double begin) {
  constexpr double kMost = 10;
  // Sound that starts later than the clip gets room in front, 10 s at the most. The cut to whole
  // samples comes before the multiplication, otherwise left and right could change places.
  if (begin > 0) samples.resize(size_t(std::min(begin, kMost) * Audio::kRate) * kSampleBytes);
}

static Bytes readSound(const std::shared_ptr<const Bytes>& file) {
  constexpr size_t kLongest = 20 * 60;  // seconds; what comes later is silent
  ClipStream stream(file, ClipStream::Kind::Sound);
  // Left without settings: swr_convert_frame takes them from the first pair of frames.
  const std::unique_ptr<SwrContext, void (*)(SwrContext*)> converter(
      swr_alloc(), [](SwrContext* each) { swr_free(&each); });
  Bytes samples;
  while (const AVFrame* const frame = stream.next()) {
    if (samples.empty()) align(samples, stream.time());
    const auto out = makeFrame();
    // These three tell the converter what to make. The space for the samples is allocated by the
    // conversion itself.
    av_channel_layout_default(&out->ch_layout, kChannels);
    out->sample_rate = Audio::kRate;
    out->format = AV_SAMPLE_FMT_S16;
    // It fails where the sound changes its form in the middle.
    if (swr_convert_frame(converter.get(), out.get(), frame) < 0) break;
    // Tested before the frame is added, so the result can be longer than the limit by up to one
    // frame.
    if (samples.size() > kLongest * Audio::kRate * kSampleBytes) break;
    if (out->nb_samples > 0)
      samples.insert(samples.end(), out->data[0], out->data[0] + size_t(out->nb_samples) * kSampleBytes);
  }
  return samples;
}

static SoundPtr soundOf(const std::shared_ptr<const Bytes>& file) {
  try {
    const Bytes samples = readSound(file);
    if (samples.empty()) return nullptr;
    Bytes wav = wavHeader(samples.size());
    wav.insert(wav.end(), samples.begin(), samples.end());
    return std::make_shared<Sound>(std::move(wav));
  } catch (const std::exception&) {
    return nullptr;  // it shows all the same
  }
}

// --- The pictures

VideoFile::VideoFile(std::shared_ptr<const Bytes> file)
    : pictures_(file, ClipStream::Kind::Pictures), sound_(soundOf(file)) {
  constexpr double kLongest = 24 * 3600;
  // The longer of the two, but a day at most: pictures of 10 s with sound of 12 s give 12. If the
  // file tells no length, that of the sound is left.
  length_ = std::clamp(pictures_.seconds(), sound_ ? sound_->seconds() : 0, kLongest);
}

VideoFile::~VideoFile() { sws_freeContext(scaler_); }

static void narrow(Image& image, int width) {
  const size_t before = size_t(image.width) * 4, row = size_t(width) * 4;
  if (row == before) return;
  // Closes the gaps between the rows; the first is in place already. Going downwards matters, as
  // each row lands only on bytes that have been moved before. For 100 pixels in rows of 128, row 1
  // goes from byte 512 to 400, row 2 from 1,024 to 800.
  for (size_t y = 1; y < size_t(image.height); ++y)
    std::copy_n(&image.rgba[y * before], row, &image.rgba[y * row]);
  image.width = width;
  image.rgba.resize(row * size_t(image.height));
}

Image VideoFile::draw(const AVFrame& frame) {
  constexpr int kAtOnce = 32;  // pixels that the scaler may write together, also beyond the end of a row
  // Rounded up to a multiple of 32: a width of 100 gives 131 / 32 * 32 = 128. narrow() takes the
  // surplus away again.
  Image image((frame.width + kAtOnce - 1) / kAtOnce * kAtOnce, frame.height);
  // Gives back the same scaler while size and format stay, and replaces it when the clip changes
  // them midway. The size is kept; only the pixel format is converted.
  scaler_ = sws_getCachedContext(scaler_, frame.width, frame.height, AVPixelFormat(frame.format), frame.width,
                                 frame.height, AV_PIX_FMT_RGBA, SWS_BILINEAR, nullptr, nullptr, nullptr);
  if (!scaler_) return {};
  uint8_t* const rows[4] = {image.rgba.data()};
  const int strides[4] = {image.width * 4};
  sws_scale(scaler_, frame.data, frame.linesize, 0, frame.height, rows, strides);
  narrow(image, frame.width);
  return image;
}

std::vector<VideoFile::Picture> VideoFile::next(size_t count, double from) {
  constexpr int kMostLeftOut = 60;  // who is too slow for a clip still sees some of it
  constexpr double kShown = 1. / 30;
  std::vector<Picture> pictures;
  int leftOut = 0;
  while (pictures.size() < count) {
    const AVFrame* const frame = pictures_.next();
    if (!frame) break;
    // Late frames must be decoded, since others build on them, but are spared the conversion. For
    // `from` = 5, a frame at 4.9 is left out, and one at 4.98 is kept as it lasts beyond 5. After
    // 60 in one call even late ones are drawn.
    if (pictures_.time() + kShown < from && leftOut++ < kMostLeftOut) continue;
    Image image = draw(*frame);
    if (image.empty()) break;
    pictures.push_back({pictures_.time(), std::move(image)});
  }
  return pictures;
}

}  // namespace engine
