#pragma once
#include <cstdint>
#include <memory>
#include <string>
#include <vector>

#include "engine/core/Bytes.h"
#include "engine/resources/Library.h"

namespace engine {

struct SoundFile;

// What a SoundSource plays: a song, a voice, a click. It has one or two channels; all places and lengths
// count the samples of one. Short ones lie decoded in memory, long ones stay packed and are decoded while
// they play.
class Sound {
 public:
  // The bytes of an Ogg, WAV, FLAC or MP3 file. Throws when they are none.
  explicit Sound(Bytes file, std::string name = {});
  // Samples in -1..1; those of two channels take turns.
  Sound(std::vector<float> samples, int rate, int channels = 1, std::string name = {});

  std::string name;
  int rate() const { return rate_; }
  int channels() const { return channels_; }
  int64_t length() const { return length_; }
  double seconds() const { return double(length_) / rate_; }
  std::vector<float> samples() const;  // all of them

 private:
  friend class SoundReader;
  Bytes packed_;
  std::vector<float> samples_;
  int rate_ = 0, channels_ = 0;
  int64_t length_ = 0;
};

using SoundPtr = std::shared_ptr<Sound>;

// A place in a sound from which it is read on. Any one thread may use it.
class SoundReader {
 public:
  explicit SoundReader(const Sound& sound);  // which outlives it
  SoundReader(const SoundReader&) = delete;
  SoundReader& operator=(const SoundReader&) = delete;
  ~SoundReader();

  void seek(int64_t place);
  int64_t read(float* into, int64_t count);  // how many came: fewer only at the end, or where it is damaged

 private:
  const Sound& sound_;
  int64_t place_ = 0;                // in what is decoded
  std::unique_ptr<SoundFile> file_;  // in what is packed
};

template <>
struct Loader<Sound> {  // "name.ogg", or one of the others
  static std::shared_ptr<Sound> load(Library& library, const std::string& path);
};

}  // namespace engine
