#pragma once
#include <map>
#include <memory>
#include <string>
#include <vector>

#include "content/Row.h"

namespace content {

// A song as songs.xml writes it down: sections with a chord for each bar, what accompanies them in a groove,
// and tunes in eighths.
struct Score {
  static constexpr int kBeats = 4, kEighths = 8, kSteps = 16;  // of a bar

  struct Groove {                              // for one bar, in sixteenths
    std::map<std::string, std::string> drums;  // "x" strikes
    std::map<std::string, std::string>
        voices;  // "x" is the chord, "1", "3", "5", "7", "8" one of its notes; "-" goes on
  };
  struct Tune {
    std::string voice;
    std::vector<std::string> notes;  // "c5", "f#4"; "-" goes on, "." is silent
  };
  struct Section {
    std::vector<std::string> chords;       // one a bar: "C", "F#m", "G7", "Amaj7"
    std::shared_ptr<const Groove> groove;  // none: only the tunes
    std::shared_ptr<const Groove> fill;    // its drums play in the last bar, and lead on to the next section
    std::vector<Tune> tunes;
    std::vector<std::string> words;  // lines, spread evenly
    bool isDanced = true;
  };

  int beatsPerMinute = 0;
  std::vector<const Section*> order;

  float barSeconds() const { return 60.f * kBeats / float(beatsPerMinute); }
  int bars() const;
  float seconds() const;  // until the last note has died away

 private:
  friend struct ScoreReader;
  std::map<std::string, Section> sections_;
};

inline constexpr const char* kSongs = "music/songs.xml";

struct Song {
  Row row;
  std::shared_ptr<const Score> score;
};
std::vector<Song> readSongs(const std::vector<Row>& rows);  // with the grooves among them

float hertzOf(const std::string& note);  // throws when it is none
// Half tones above the chord's lowest note, and that note's place above C.
struct Chord {
  int root = 0;
  std::vector<int> tones;
};
Chord chordOf(const std::string& name);  // the same

}  // namespace content
