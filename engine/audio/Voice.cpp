/*
 * Streams one sound to an OpenAL source through a handful of buffers that go round. attach() makes
 * the source and starts at passed_; feed(), called over and over by Audio, takes back played
 * buffers and fills them again; detach() writes the place reached into passed_, so that a later
 * attach() goes on from there, after a pause or on another mixer. The methods of the player's side
 * take Audio::lock themselves, while those of the mixer's side rely on the caller holding it.
 */
#include "engine/audio/Voice.h"

#define AL_ALEXT_PROTOTYPES  // the extensions' functions, too
#include <AL/al.h>
#include <AL/alext.h>

#include <algorithm>
#include <chrono>
#include <cmath>
#include <numeric>
#include <utility>

#include "engine/audio/Audio.h"
#include "engine/core/log.h"

namespace engine {

// Six portions of a tenth of a second keep up to 0.6 seconds ahead at pitch 1, but only 0.3 at
// pitch 2.
static constexpr size_t kPortions = 6;
static constexpr int kPortionsASecond = 10;

static ALint state(ALuint source) {
  ALint state = AL_STOPPED;
  alGetSourcei(source, AL_SOURCE_STATE, &state);
  return state;
}

Voice::Voice(SoundPtr sound, int64_t from, bool loop, float volume, float pitch, bool isEffect)
    : sound_(std::move(sound)),
      reader_(*sound_),
      isEffect_(isEffect),
      loop_(loop),
      volume_(volume),
      pitch_(pitch),
      passed_(std::clamp<int64_t>(from, 0, sound_->length())),
      head_(double(passed_)) {
  // This attaches and feeds the voice at once, so it has to come after all members are set.
  audio().begin(*this);
}

Voice::~Voice() {
  // The voice may outlive Audio, whose destructor has then detached it already.
  if (auto* audio = singleIfMade<Audio>()) audio->end(*this);
}

// --- The mixer's side

void Voice::attach() {
  if (paused_) return;
  // Clears an older error, so that the check below sees only that of alGenSources().
  alGetError();
  alGenSources(1, &source_);
  if (alGetError() != AL_NO_ERROR) {
    log("too many sounds at once");
    // Without a source atEnd() is true, so the voice counts as ended instead of hanging.
    source_ = 0;
    return;
  }
  buffers_.resize(kPortions);
  alGenBuffers(kPortions, buffers_.data());
  free_ = buffers_;
  showVolume();
  alSourcef(source_, AL_PITCH, pitch_);
  // passed_ grows over all rounds of a loop: 2300 in a sound of 1000 samples means place 300. An
  // empty sound must not get to the division.
  int64_t length = sound_->length(), place = loop_ && length ? passed_ % length : passed_;
  reader_.seek(place);
  fadesIn_ = place > 0;  // it may be loud there
  feed();
}

void Voice::showVolume() {
  if (source_) alSourcef(source_, AL_GAIN, isEffect_ && !audio().effects_ ? 0 : volume_);
}

void Voice::detach() {
  if (!source_) return;
  // Speakers that are gone count all that they were given as played.
  passed_ = std::min(int64_t(audio().speakers_ ? head_.last() : played()), read());
  audio().letFade(source_, std::move(buffers_));
  source_ = 0;
  queued_.clear();
  readAll_ = false;
  head_.forget();
}

void Voice::feed() {
  if (!source_) return;
  ALint passed = 0;
  alGetSourcei(source_, AL_BUFFERS_PROCESSED, &passed);
  for (; passed > 0; --passed) {
    // Makes the slot into which the next call writes the buffer's name.
    free_.emplace_back();
    alSourceUnqueueBuffers(source_, 1, &free_.back());
    // Buffers come back in the order they were queued, so the front length belongs to this one.
    passed_ += queued_.front();
    queued_.pop_front();
  }
  // Not all at once: decoding takes time, and a sound that starts should be heard at once.
  for (int turn = 0; turn < 2 && !free_.empty() && !readAll_; ++turn)
    if (fill(free_.back())) free_.pop_back();
  // Also when the portions came too late and the mixer had stopped.
  if (!queued_.empty() && state(source_) != AL_PLAYING) alSourcePlay(source_);
}

// The mixer would place a single channel in the room, and make it quieter.
static std::vector<float> onBothSides(const std::vector<float>& samples) {
  std::vector<float> both;
  both.reserve(samples.size() * 2);
  for (float each : samples) both.insert(both.end(), {each, each});
  return both;
}

// Fills one portion, across the seam of a loop if need be: with 4410 wanted and a sound of 3000,
// it reads 3000, gets 0, goes back to the start and reads 1410 more. Returns false when nothing
// came; the buffer then stays free.
bool Voice::fill(unsigned buffer) {
  int channels = sound_->channels();
  int64_t wanted = std::max(1, sound_->rate() / kPortionsASecond), length = 0;
  std::vector<float> portion(size_t(wanted * channels));
  bool rewound = false;
  while (length < wanted) {
    int64_t got = reader_.read(portion.data() + length * channels, wanted - length);
    length += got;
    if (got > 0) {
      rewound = false;
    } else if (loop_ && !rewound) {
      reader_.seek(0);
      rewound = true;  // twice in a row: there is nothing in it
    } else {
      readAll_ = true;
      break;
    }
  }
  if (length == 0) return false;
  portion.resize(size_t(length * channels));
  // Before the doubling below, as fadeIn() counts by the channels of the sound itself.
  if (std::exchange(fadesIn_, false)) fadeIn(portion);
  if (channels == 1) portion = onBothSides(portion);
  alBufferData(buffer, AL_FORMAT_STEREO_FLOAT32, portion.data(), ALsizei(portion.size() * sizeof(float)),
               sound_->rate());
  alSourceQueueBuffers(source_, 1, &buffer);
  queued_.push_back(length);
  return true;
}

void Voice::fadeIn(std::vector<float>& portion) {
  // At 44100 and two channels that is 352 * 2 = 704 values, rising from silence to full.
  const size_t fade = size_t(sound_->rate() / 125 * sound_->channels());  // 8 ms
  for (size_t i = 0; i < std::min(fade, portion.size()); ++i) portion[i] *= float(i) / float(fade);
}

// The place up to which sound has been handed to the mixer.
int64_t Voice::read() const { return std::accumulate(queued_.begin(), queued_.end(), passed_); }

bool Voice::atEnd() const {
  // A source that stopped before all was read has merely run dry, and feed() starts it again.
  return !paused_ && (!source_ || (readAll_ && (queued_.empty() || state(source_) == AL_STOPPED)));
}

// What has been mixed; with speakers, what has been heard.
double Voice::played() const {
  // The offset of a stopped source is 0, which would throw the place back, though its whole queue
  // has been played.
  if (state(source_) == AL_STOPPED) return double(read());
  if (!audio().speakers_) {
    ALint offset = 0;
    alGetSourcei(source_, AL_SAMPLE_OFFSET, &offset);
    return double(passed_ + offset);
  }
  ALdouble offsetAndLatency[2] = {};
  alGetSourcedvSOFT(source_, AL_SEC_OFFSET_LATENCY_SOFT, offsetAndLatency);
  auto [offset, latency] = offsetAndLatency;
  // The latency is in real time, so pitch scales it: with passed_ 44100, offset 0.2, latency 0.05,
  // rate 44100 and pitch 1 this is 44100 + 8820 - 2205 = 50715.
  return double(passed_) + offset * sound_->rate() - latency * sound_->rate() * pitch_;
}

double Voice::place() {
  if (paused_) return double(passed_);
  if (!audio().speakers_) return played();
  ALint begun = 0;
  alGetSourcei(source_, AL_SAMPLE_OFFSET, &begun);
  // The delay counts only once there is sound on its way.
  bool waiting = begun == 0 && double(passed_) <= head_.last();
  if (waiting || state(source_) != AL_PLAYING) return head_.last();
  std::chrono::duration<double> now = std::chrono::steady_clock::now().time_since_epoch();
  return head_.at(now.count(), played(), double(sound_->rate()) * pitch_);
}

// --- The player's side

double Voice::position() {
  std::lock_guard guard(Audio::lock);
  auto length = double(sound_->length());
  if (atEnd()) return length;
  double place = this->place();
  // At the very end fmod() would give 0 instead of the length.
  if (readAll_ && place >= double(read())) return length;
  return length > 0 ? std::fmod(place, length) : 0;
}

bool Voice::ended() {
  std::lock_guard guard(Audio::lock);
  return atEnd();
}

void Voice::setPaused(bool paused) {
  std::lock_guard guard(Audio::lock);
  if (paused == paused_ || atEnd()) return;
  // Must run before paused_ is set, after which place() returns just passed_. It brings head_ up
  // to now, and detach() takes the place from there when speakers play.
  place();  // where it stays meanwhile
  paused_ = paused;
  if (paused)
    detach();
  else
    attach();
}

void Voice::setLoop(bool loop) {
  std::lock_guard guard(Audio::lock);
  loop_ = loop;
}

void Voice::setVolume(float volume) {
  std::lock_guard guard(Audio::lock);
  volume_ = volume;
  showVolume();
}

void Voice::setPitch(float pitch) {
  std::lock_guard guard(Audio::lock);
  pitch_ = pitch;
  // Without a source the value waits in pitch_ until attach() sets it.
  if (source_) alSourcef(source_, AL_PITCH, pitch);
}

}  // namespace engine
