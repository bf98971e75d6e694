/*
 * Plays a Score into a Mix and writes the two tables that go with the recording. Performance walks
 * the sections in order with a running time and sends drums, chords and tunes through strike and
 * play, which render a sound once, keep it, and add it at its Chair's place. lyricsOf and
 * beatMapOf walk the same order by the same bar length, so a change in how time advances has to be
 * made in all three.
 */
#include "content/music/perform.h"

#include <cmath>
#include <tuple>

#include "content/music/Mix.h"

namespace content {
namespace {

struct Chair {  // where an instrument sits
  // Only accompany reads it: the notes of a tune name their own octave, and drums have none.
  int octave;   // of its chords
  Mix::Place place;
};
// Whatever a groove or tune may name needs an entry here, or the lookup throws in the middle of a
// performance.
const std::map<std::string, Chair> kOrchestra{
    {"bass", {2, {0.25f, 0, 0.02f}}},      {"keys", {4, {0.13f, -0.3f, 0.3f}}},
    {"pluck", {4, {0.2f, 0.4f, 0.25f}}},   {"pad", {4, {0.1f, 0, 0.5f}}},
    {"bell", {5, {0.1f, 0.35f, 0.6f}}},    {"lead", {5, {0.2f, 0.05f, 0.35f}}},
    {"choir", {4, {0.36f, -0.05f, 0.4f}}}, {"kick", {0, {0.55f, 0, 0.02f}}},
    {"snare", {0, {0.7f, 0.05f, 0.25f}}},  {"clap", {0, {0.7f, -0.05f, 0.3f}}},
    {"hat", {0, {0.4f, 0.3f, 0.05f}}},     {"openHat", {0, {0.2f, 0.3f, 0.1f}}},
    {"shaker", {0, {0.3f, -0.4f, 0.1f}}},  {"tom", {0, {0.4f, -0.2f, 0.2f}}},
    {"crash", {0, {0.2f, -0.1f, 0.4f}}}};

constexpr float kSongLoudness = -12;  // leaves the drums room above the rest

class Performance {
 public:
  // Keeps a reference, so the score must outlive the performance. At 120 beats a minute a bar
  // takes 2 s and a step 0.125 s.
  explicit Performance(const Score& score)
      : score_(score), mix_(score.seconds()), step_(score.barSeconds() / Score::kSteps) {}

  engine::Bytes play() {
    float time = 0;
    for (const Score::Section* section : score_.order) {
      const size_t bars = section->chords.size();
      // Without a groove no bar is accompanied, but the tunes below still play and the time still
      // advances.
      for (size_t bar = 0; bar < bars && section->groove; ++bar) {
        const float from = time + float(bar) * score_.barSeconds();
        // The fill replaces the drums of the last bar only; the voices keep to the groove.
        drum(bar + 1 == bars && section->fill ? *section->fill : *section->groove, from);
        accompany(*section->groove, chordOf(section->chords[bar]), from);
      }
      // Falls on the first beat after the section. After the last section it sounds in the 2.5
      // seconds that Score::seconds adds.
      if (section->fill) strike("crash", time + float(bars) * score_.barSeconds(), 0);
      for (const Score::Tune& tune : section->tunes) sing(tune, time);
      time += float(section->chords.size()) * score_.barSeconds();
    }
    return mix_.encode(kSongLoudness);
  }

 private:
  void drum(const Score::Groove& groove, float time) {
    for (auto& [drum, steps] : groove.drums)
      for (size_t i = 0; i < steps.size(); ++i)
        if (steps[i] == 'x') strike(drum, time + float(i) * step_, i);
  }

  void accompany(const Score::Groove& groove, const Chord& chord, float time) {
    for (auto& [voice, steps] : groove.voices)
      for (size_t i = 0; i < steps.size(); ++i) {
        // A "-" at the start of a bar is silent, as no note reaches over from the bar before.
        if (steps[i] == '.' || steps[i] == '-') continue;
        // When the note is held to the end of the bar the search finds nothing, and min turns that
        // into 16. In "x---1" the first note ends at 4 and lasts four steps.
        const size_t end = std::min(steps.find_first_not_of('-', i + 1), steps.size());
        for (int tone : tonesOf(chord, steps[i])) {
          const int octave = kOrchestra.at(voice).octave;
          // The same reckoning as in hertzOf: for an A chord, root 9, the bass in octave 2 gets 9
          // + 0 - 9 - 24 = -24 half tones, which is 110 Hz.
          play(voice, 440 * std::exp2(float(chord.root + tone - 9 + 12 * (octave - 4)) / 12),
               time + float(i) * step_, float(end - i) * step_, weight(i));
        }
      }
  }

  static std::vector<int> tonesOf(const Chord& chord, char step) {
    switch (step) {
      case '1':
        return {0};
      case '3':
        return {chord.tones[1]};
      case '5':
        return {chord.tones[2]};
      case '7':
        // The last tone, which is the fifth where a chord has only three.
        return {chord.tones.back()};
      case '8':
        return {12};
      default: {  // close together, so that one chord flows into the next
        std::vector<int> tones;
        // Folds each note into the octave from C up, then takes the root away because accompany
        // adds it again. For G, root 7, the tones 0, 4, 7 become 0, 4, -5: the D sounds below the
        // G.
        for (int tone : chord.tones) tones.push_back((chord.root + tone) % 12 - chord.root);
        return tones;
      }
    }
  }

  void sing(const Score::Tune& tune, float time) {
    for (size_t i = 0; i < tune.notes.size(); ++i) {
      if (tune.notes[i] == "-" || tune.notes[i] == ".") continue;
      size_t end = i + 1;
      while (end < tune.notes.size() && tune.notes[end] == "-") ++end;
      // An eighth is two steps. The twentieth left out parts a note from the next: two eighths at
      // 120 beats a minute last 0.475 s instead of 0.5.
      play(tune.voice, hertzOf(tune.notes[i]), time + float(i) * 2 * step_,
           float(end - i) * 2 * step_ * 0.95f);
    }
  }

  static float weight(size_t step) { return step % 4 ? 0.7f : 1; }  // the beat stands out

  void play(const std::string& voice, float hertz, float time, float length, float loud = 1) {
    // The lookup leaves an empty entry for a new note, and emptiness means that it is still to be
    // rendered. Loudness is not part of the key, as it is applied when the sound is placed. Floats
    // serve as keys because equal steps yield equal numbers.
    Samples& sound = notes_[{voice, hertz, length}];
    if (sound.empty()) sound = playNote(voice, hertz, length);
    Mix::Place place = kOrchestra.at(voice).place;
    place.loud *= loud;
    mix_.add(time, sound, place);
  }

  void strike(const std::string& drum, float time, size_t step) {
    Samples& sound = drums_[drum];
    if (sound.empty()) sound = playDrum(drum);
    Mix::Place place = kOrchestra.at(drum).place;
    place.loud *= weight(step);
    mix_.add(time, sound, place);
    if (drum == "kick") mix_.duck(time + 0.03f, 0.25f);
  }

  const Score& score_;
  Mix mix_;
  const float step_;
  std::map<std::string, Samples> drums_;
  std::map<std::tuple<std::string, float, float>, Samples> notes_;  // most come again
};

// The lowest byte first, and texts behind their length in groups of seven bits.
class LittleWriter {
 public:
  template <class T>
  LittleWriter& operator()(T value) {
    // Copies the value as it lies in memory, so the order holds on a little-endian machine. The
    // type decides how many bytes are written, hence the casts at the calls.
    const auto* bytes = reinterpret_cast<const uint8_t*>(&value);
    all_.insert(all_.end(), bytes, bytes + sizeof value);
    return *this;
  }
  LittleWriter& text(const std::string& text) {
    size_t length = text.size();
    // The high bit says that more follows: a length of 300 becomes the bytes 172 and 2.
    for (; length >= 128; length >>= 7) all_.push_back(uint8_t(length | 128));
    all_.push_back(uint8_t(length));
    all_.insert(all_.end(), text.begin(), text.end());
    return *this;
  }
  // Moves the bytes out, so it has to be the last call.
  engine::Bytes bytes() { return std::move(all_); }

 private:
  engine::Bytes all_;
};

}  // namespace

engine::Bytes perform(const Score& score) { return Performance(score).play(); }

engine::Bytes lyricsOf(const Score& score) {
  struct Line {
    float from, to;
    std::string text;
  };
  std::vector<Line> lines;
  float time = 0;
  for (const Score::Section* section : score.order) {
    const float length = float(section->chords.size()) * score.barSeconds();
    // The 1 keeps a section without words from dividing by zero. Four lines in 8 s get 2 s each,
    // and the second shows from 2.0 to 3.9.
    const float each = length / std::max(float(section->words.size()), 1.f);
    for (size_t i = 0; i < section->words.size(); ++i)
      lines.push_back({time + float(i) * each, time + float(i + 1) * each - 0.1f, section->words[i]});
    time += length;
  }
  LittleWriter file;
  file(int32_t(lines.size()));
  // Times are in tenths of a second, so 3.9 is written as 39.
  for (auto& line : lines)
    file(int16_t(std::lround(line.from * 10)))(int16_t(std::lround(line.to * 10))).text(line.text);
  return file.bytes();
}

engine::Bytes beatMapOf(const Score& score, const std::string& name, const std::vector<int16_t>& dances) {
  static constexpr int16_t kIdle = 1000;
  static constexpr float kLead = 0.2f;  // the client adds it
  struct Measure {
    int16_t clip;
    int8_t keys, beats;
  };
  std::vector<Measure> measures;
  std::vector<int16_t> last;  // measures that end a section: the client makes more of them
  for (const Score::Section* section : score.order) {
    for (size_t bar = 0; bar < section->chords.size(); ++bar) {
      const size_t turn = measures.size();
      // Three keys for the first eight measures and one more after every eight, up to eight from
      // measure 40 on. Measures that are not danced advance the count too.
      const auto keys = int8_t(std::min<size_t>(3 + turn / 8, 8));
      // The list of dances must not be empty when a section is danced, as its size divides here.
      const int16_t clip = section->isDanced ? dances[turn % dances.size()] : kIdle;
      measures.push_back({clip, section->isDanced ? keys : int8_t(0), int8_t(Score::kBeats)});
    }
    if (section->isDanced && section->groove) last.push_back(int16_t(measures.size() - 1));
  }
  size_t first = 0;
  while (first < measures.size() && measures[first].keys == 0) ++first;

  LittleWriter file;
  file(int32_t(measures.size())).text(name)(float(score.beatsPerMinute))(-kLead);
  // The measure before the first danced one, but never below zero: 4 gives 3, and 0 stays 0.
  file(int32_t(std::max<size_t>(first, 1) - 1))(int32_t(last.size()));
  for (int16_t each : last) file(each);
  file(int8_t(0));
  for (auto& measure : measures) file(measure.clip)(measure.keys)(measure.beats);
  return file.bytes();
}

}  // namespace content
