/*
 * Decodes sound files through libsndfile and hands out their samples, from memory or straight from
 * the packed bytes. A Sound opens its file once to learn rate, channels and length; a short one is
 * then decoded whole and its packed bytes are dropped. Whether packed_ is empty tells samples()
 * and SoundReader which of the two forms they have. Each reader of a packed sound has a decoder of
 * its own, so several can be at different places in it.
 */
#include "engine/audio/Sound.h"

#include <sndfile.h>

#include <algorithm>
#include <cstring>
#include <stdexcept>

namespace engine {

static constexpr int64_t kLongestDecoded = 10;  // seconds
static constexpr int kHighestRate = 192'000;

static void check(int rate, int channels) {
  if (channels < 1 || channels > 2) throw std::runtime_error("a sound has one or two channels");
  if (rate < 1 || rate > kHighestRate) throw std::runtime_error("a sound of an impossible rate");
}

// Only these: the library knows many old formats, and the bytes may come from anybody.
static bool isSoundFile(BytesView bytes) {
  // An MP3 without an ID3 tag starts with eleven set bits: FF FB passes, since FB & E0 is E0.
  std::string_view text = textOf(bytes.first(std::min<size_t>(bytes.size(), 4)));
  bool mp3 = text.starts_with("ID3") || (text.size() > 1 && text[0] == '\xFF' && (text[1] & 0xE0) == 0xE0);
  return mp3 || text == "OggS" || text == "RIFF" || text == "fLaC";
}

// Packed bytes, opened for decoding.
struct SoundFile {
  BytesView bytes;
  int64_t place = 0;
  SF_INFO info{};
  SNDFILE* file = nullptr;

  explicit SoundFile(BytesView packed) : bytes(packed) {
    // One table serves all files, because the state comes in through `self`. There is no function
    // for writing, as files are opened only to be read. The library keeps `this`, so the object
    // must stay where it is while open.
    static SF_VIRTUAL_IO memory{length, seek, read, nullptr, tell};
    if (isSoundFile(bytes)) file = sf_open_virtual(&memory, SFM_READ, &info, this);
    // The destructor does not run after this throw, so sf_close() never gets a null file.
    if (!file) throw std::runtime_error("not a sound file, or a damaged one");
  }
  ~SoundFile() { sf_close(file); }

  static SoundFile& of(void* self) { return *static_cast<SoundFile*>(self); }
  static sf_count_t length(void* self) { return sf_count_t(of(self).bytes.size()); }
  static sf_count_t tell(void* self) { return of(self).place; }
  static sf_count_t seek(sf_count_t to, int from, void* self) {
    if (from == SEEK_CUR) to += tell(self);
    if (from == SEEK_END) to += length(self);
    // A place outside the bytes is moved to the nearest end, which keeps the count in read() from
    // going below zero.
    return of(self).place = std::clamp<sf_count_t>(to, 0, length(self));
  }
  static sf_count_t read(void* into, sf_count_t count, void* self) {
    count = std::clamp<sf_count_t>(count, 0, length(self) - tell(self));
    std::memcpy(into, of(self).bytes.data() + tell(self), size_t(count));
    of(self).place += count;
    return count;
  }
};

Sound::Sound(Bytes file, std::string name) : name(std::move(name)), packed_(std::move(file)) {
  {
    // This block closes the decoder before packed_ can be emptied below, since it only views those
    // bytes.
    SoundFile opened(packed_);
    rate_ = opened.info.samplerate;
    channels_ = opened.info.channels;
    length_ = std::max<int64_t>(0, opened.info.frames);
    check(rate_, channels_);
  }
  // At 44100 samples a second, up to 441000 are decoded now; a longer sound stays packed.
  if (length_ > kLongestDecoded * rate_) return;
  // packed_ must still be full here, or samples() would return the empty samples_. The length is
  // then counted anew from what really came, which may be less than the file promised.
  samples_ = samples();
  samples_.shrink_to_fit();
  length_ = int64_t(samples_.size()) / channels_;
  packed_ = {};
}

Sound::Sound(std::vector<float> samples, int rate, int channels, std::string name)
    : name(std::move(name)), samples_(std::move(samples)), rate_(rate), channels_(channels) {
  check(rate, channels);
  length_ = int64_t(samples_.size()) / channels;
}

std::vector<float> Sound::samples() const {
  if (packed_.empty()) return samples_;
  SoundReader reader(*this);
  std::vector<float> all;
  // Not at once: a damaged file may promise more than there is.
  constexpr int64_t kTurn = 1 << 16;
  // A turn that brings less than was asked for is the last: 150000 samples come as 65536, 65536
  // and 18928. Resizing after each read cuts off what was not filled.
  for (int64_t got = kTurn; got == kTurn;) {
    size_t before = all.size();
    all.resize(before + size_t(kTurn * channels_));
    got = reader.read(all.data() + before, kTurn);
    all.resize(before + size_t(got * channels_));
  }
  return all;
}

// --- Reading

SoundReader::SoundReader(const Sound& sound) : sound_(sound) {
  if (!sound.packed_.empty()) file_ = std::make_unique<SoundFile>(sound.packed_);
}

SoundReader::~SoundReader() = default;

void SoundReader::seek(int64_t place) {
  place_ = std::clamp<int64_t>(place, 0, sound_.length());
  if (file_) sf_seek(file_->file, place_, SEEK_SET);
}

int64_t SoundReader::read(float* into, int64_t count) {
  // The decoder keeps its own place, so place_ does not move here. An error reported as a negative
  // count becomes 0, which callers take for the end.
  if (file_) return std::max<int64_t>(0, sf_readf_float(file_->file, into, count));
  count = std::min(count, sound_.length() - place_);
  std::copy_n(sound_.samples_.data() + place_ * sound_.channels(), count * sound_.channels(), into);
  place_ += count;
  return count;
}

std::shared_ptr<Sound> Loader<Sound>::load(Library& library, const std::string& path) {
  auto bytes = library.file(path, {".ogg", ".wav", ".mp3", ".flac"});
  return bytes ? std::make_shared<Sound>(std::move(*bytes), path) : nullptr;
}

}  // namespace engine
