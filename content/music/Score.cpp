/*
 * Turns rows of songs into scores, and the names of notes and chords into numbers. readSongs goes
 * through the rows in order with one ScoreReader, which remembers the grooves and makes a Score of
 * each other row, so a groove has to stand before the song that uses it. Notes, chords and step
 * counts are checked here, and the performance later parses the same texts again. A bad note or
 * chord throws invalid_argument, which readSongs passes on to the row it came from.
 */
#include "content/music/Score.h"

#include <algorithm>
#include <cmath>
#include <sstream>

#include "content/music/voices.h"

namespace content {

// The index is the half tone above C: "e" is at 4, "f" at 5, "a" at 9. A blank is a half tone
// without a letter of its own.
static constexpr std::string_view kNotes = "c d ef g a b";  // one place a half tone

// A "|" standing alone is dropped, so bars can be set apart in the text; one that touches a note
// stays part of that word.
static std::vector<std::string> words(const std::string& text) {
  std::istringstream rest(text);
  std::vector<std::string> all;
  for (std::string each; rest >> each;)
    if (each != "|") all.push_back(each);
  return all;
}

// The half tones of a name's beginning, which is taken away: "f#4" leaves "4".
static int takeNote(std::string& name) {
  // A blank has to be refused first, as find would meet it at place 1 and take it for a note.
  const size_t place = name.empty() || name[0] == ' ' ? kNotes.npos : kNotes.find(name[0]);
  if (place == kNotes.npos) throw std::invalid_argument("no note: " + name);
  int half = int(place);
  name.erase(0, 1);
  if (name.starts_with('#')) ++half, name.erase(0, 1);
  return half;
}

float hertzOf(const std::string& note) {
  std::string rest = note;
  const int half = takeNote(rest);
  if (rest.size() != 1 || rest[0] < '1' || rest[0] > '7') throw std::invalid_argument("no note: " + note);
  // The place 9 of octave 4 is 440 Hz: "c5" gives 0 - 9 + 12 = 3 half tones above it, about 523
  // Hz.
  return 440 * std::exp2(float(half - 9 + 12 * (rest[0] - '4')) / 12);
}

Chord chordOf(const std::string& name) {
  static const std::map<std::string, std::vector<int>> kKinds{
      {"", {0, 4, 7}},         {"m", {0, 3, 7}},    {"7", {0, 4, 7, 10}}, {"m7", {0, 3, 7, 10}},
      {"maj7", {0, 4, 7, 11}}, {"sus4", {0, 5, 7}}, {"6", {0, 4, 7, 9}}};
  std::string rest = name;
  // Only the first letter changes, as takeNote knows small ones: "F#m" becomes "f#m", which gives
  // root 6 and leaves "m".
  if (!rest.empty()) rest[0] = char(std::tolower(rest[0]));
  Chord chord;
  chord.root = takeNote(rest);
  const auto kind = kKinds.find(rest);
  if (kind == kKinds.end()) throw std::invalid_argument("no chord: " + name);
  chord.tones = kind->second;
  return chord;
}

int Score::bars() const {
  size_t count = 0;
  // A section counts again each time the order names it.
  for (const Section* section : order) count += section->chords.size();
  return int(count);
}

float Score::seconds() const { return float(bars()) * barSeconds() + 2.5f; }

// --- Reading

struct ScoreReader {
  // Sections share ownership of their groove, so it outlives this reader. A later groove of the
  // same name serves only the songs after it.
  std::map<std::string, std::shared_ptr<const Score::Groove>> grooves = {};

  void addGroove(const Row& row);
  std::shared_ptr<const Score::Groove> groove(const Row& row, const char* name) const;
  Score::Tune tune(const Row& row, size_t bars) const;
  Score::Section section(const Row& row) const;
  Score score(const Row& song) const;
};

void ScoreReader::addGroove(const Row& row) {
  static constexpr const char* kDrums[] = {"kick", "snare", "clap", "hat", "openHat", "shaker", "tom"};
  static constexpr const char* kVoices[] = {"bass", "keys", "pluck", "pad", "bell"};
  Score::Groove groove;
  const auto take = [&](const char* name, auto& into) {
    if (!row.has(name)) return;
    into[name] = row.get<std::string>(name);
    if (into[name].size() != Score::kSteps) row.fail(std::string(name) + " has not 16 steps");
  };
  for (const char* drum : kDrums) take(drum, groove.drums);
  for (const char* voice : kVoices) take(voice, groove.voices);
  grooves[row.get<std::string>("name")] = std::make_shared<const Score::Groove>(std::move(groove));
}

std::shared_ptr<const Score::Groove> ScoreReader::groove(const Row& row, const char* name) const {
  if (!row.has(name)) return {};
  const auto found = grooves.find(row.get<std::string>(name));
  if (found == grooves.end()) row.fail("there is no such groove before it");
  return found->second;
}

Score::Tune ScoreReader::tune(const Row& row, size_t bars) const {
  Score::Tune tune{row.get<std::string>("voice"), words(row.content())};
  if (!isInstrument(tune.voice)) row.fail("there is no instrument " + tune.voice);
  // Held and silent eighths count too: four bars need 32 words.
  if (tune.notes.size() != bars * Score::kEighths)
    row.fail("the tune has " + std::to_string(tune.notes.size()) + " eighths, and its section " +
             std::to_string(bars * Score::kEighths));
  // Called only because it throws; the number is dropped.
  for (auto& note : tune.notes)
    if (note != "-" && note != ".") hertzOf(note);
  return tune;
}

Score::Section ScoreReader::section(const Row& row) const {
  Score::Section section;
  section.chords = words(row.get<std::string>("chords"));
  for (auto& chord : section.chords) chordOf(chord);
  section.groove = groove(row, "groove");
  section.fill = groove(row, "fill");
  section.isDanced = row.get<int>("danced", 1);
  for (const Row& each : row.rows("tune")) section.tunes.push_back(tune(each, section.chords.size()));
  for (const Row& line : row.rows("words")) section.words.push_back(line.content());
  return section;
}

Score ScoreReader::score(const Row& song) const {
  Score score;
  score.beatsPerMinute = song.get<int>("tempo");
  for (const Row& row : song.rows("section"))
    score.sections_.emplace(row.get<std::string>("name"), section(row));
  for (const std::string& name : words(song.get<std::string>("order"))) {
    const auto section = score.sections_.find(name);
    if (section == score.sections_.end()) song.fail("there is no section " + name);
    // The pointer leads into the map's own node, which stays where it is when the score is moved.
    // In a copied Score it would still point into the first one.
    score.order.push_back(&section->second);
  }
  return score;
}

std::vector<Song> readSongs(const std::vector<Row>& rows) {
  ScoreReader reader;
  std::vector<Song> songs;
  for (const Row& row : rows) try {
      if (row.kind() == "groove")
        reader.addGroove(row);
      else
        songs.push_back({row, std::make_shared<const Score>(reader.score(row))});
    } catch (const std::invalid_argument& e) {
      row.fail(e.what());
    }
  return songs;
}

}  // namespace content
