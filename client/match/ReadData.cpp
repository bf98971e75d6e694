/*
 * Builds a BeatMap from the file of a song and the message that starts a match, and reads lyrics
 * as well. readSong makes the measures, readStart fills in their keys and whatever else the
 * message and the rest of the file hold, and finish works out the times from tempo and beats. That
 * order is fixed, because each part needs what the one before has set. Both sources are read only
 * forwards, so a field left out or read twice would shift all behind it.
 */
#include "client/match/ReadData.h"

#include <algorithm>
#include <bit>

#include "client/base/myReader.h"

namespace {

// Files of songs have their numbers' lowest byte first.
class LittleReader {
 public:
  explicit LittleReader(BytesView data) : rest_(data) {}

  template <class Number>
  Number next() {
    const BytesView bytes = take(sizeof(Number));
    uint32_t value = 0;
    // The bytes 16 and 39 give 16 + 39 * 256 = 10000. A float is made from the same bits, not from
    // the number they spell. There is room for four bytes at most.
    for (size_t i = 0; i < bytes.size(); ++i) value |= uint32_t(bytes[i]) << (8 * i);
    if constexpr (std::is_same_v<Number, float>)
      return std::bit_cast<float>(value);
    else
      return Number(value);
  }
  std::string text() {  // behind its length, in groups of seven bits
    size_t length = 0;
    for (int shift = 0; shift < 35; shift += 7) {
      const auto group = next<uint8_t>();
      // The top bit says that another group follows: the bytes 200 and 1 give 72 + 128 = 200. Five
      // groups are the most that is read.
      length |= size_t(group & 127) << shift;
      if (group < 128) break;
    }
    const BytesView bytes = take(length);
    return {bytes.begin(), bytes.end()};
  }
  // So many things that take at least `each` bytes.
  size_t count(int32_t value, size_t each) {
    // Checked before anybody makes room for so many, so a wrong count can't ask for huge memory.
    // Dividing avoids a product that might overflow: with 10 bytes left and 4 for each, 2 is the
    // most.
    if (value < 0 || size_t(value) > rest_.size() / each) throw BadRecord("the beat map is cut short");
    return size_t(value);
  }
  std::vector<int16_t> list() {
    std::vector<int16_t> all(count(next<int32_t>(), 2));
    for (int16_t& each : all) each = next<int16_t>();
    return all;
  }
  // All reading of the file goes through here, so this is where a short one is noticed. The result
  // looks into the file's own bytes and is no copy.
  BytesView take(size_t count) {
    if (count > rest_.size()) throw BadRecord("the beat map is cut short");
    const BytesView taken = rest_.first(count);
    rest_ = rest_.subspan(count);
    return taken;
  }
  bool atEnd() const { return rest_.empty(); }

 private:
  BytesView rest_;
};

class Reading {
 public:
  explicit Reading(BytesView file) : in_(file) {}

  // What the file of the song says of its measures.
  void readSong() {
    const auto count = in_.next<int32_t>();
    map_.nameMusic = in_.text();
    const auto bpm = in_.next<float>();
    offset_ = in_.next<float>();
    countIn_ = in_.next<int32_t>();
    const auto marked = in_.list();
    in_.take(1);  // how it is played: the room decides that
    // The count stands at the very front but can be checked only here, where the measures begin.
    // Each takes 4 bytes: two for the id, one for the keys, one for the beats.
    map_.listAni.resize(in_.count(count, 4));
    map_.tempo = 60 / bpm;
    // Written as "not above 0" so that a bpm that is no number fails too. At 120 bpm the tempo is
    // 0.5 seconds for a beat.
    if (map_.listAni.empty() || !(bpm > 0)) throw BadRecord("nobody can dance to this beat map");
    for (AnimateClip& each : map_.listAni) {
      each.id = in_.next<int16_t>();
      each.numberOfKey = in_.next<int8_t>();
      each.beat = in_.next<int8_t>();
    }
    // The list stood before the measures in the file, and has to wait until they exist.
    mark(marked, &AnimateClip::isKeyFn);
  }

  void readStart(myReader& rest, int style, engine::Vec2 screen) {
    // This and the screen must be set before the keys are read: the one decides their form, the
    // other their places.
    isBubbles_ = style == Dance::STYLE_BUBBLE;
    map_.screen = screen;
    rest.ReadShort();
    for (AnimateClip& each : map_.listAni) readKeys(rest, each);
    if (rest.available() > 0) readCouples(rest);
    readMore(rest);
  }

  BeatMap finish() {
    setTimes();
    // Gives the map away, so a Reading can be finished only once.
    return std::move(map_);
  }

 private:
  void readKeys(myReader& rest, AnimateClip& measure) {
    measure.numberOfKey = rest.ReadSByte();
    // As a size, a negative number would become a huge one. The count replaces the one from the
    // file.
    if (measure.numberOfKey < 0) throw BadRecord("a measure with less than no keys");
    measure.keyboard.resize(size_t(measure.numberOfKey));
    if (isBubbles_) {
      for (int8_t i = 0; i < measure.numberOfKey; ++i) measure.listBubble.push_back(readBubble(rest, i));
    } else {
      for (int16_t& key : measure.keyboard) key = rest.ReadShort();
    }
  }

  BubbleInfo readBubble(myReader& rest, int8_t number) {
    BubbleInfo bubble;
    bubble.ID = number;
    bubble.type = rest.ReadSByte();
    bubble.timeStart = float(rest.ReadShort()) / 100;
    const auto place = [&rest](float of) {  // on the screen or near it, whatever the file says
      // The file gives percent: 50 on a width of 1280 is 640. The limits keep the place, even with
      // what apart() adds, within 16 bits.
      return std::clamp(int(of * float(rest.ReadShort()) / 100), -10'000, 10'000);
    };
    bubble.x = apart(place(map_.screen.x));
    bubble.y = int16_t(place(map_.screen.y));
    // Only these kinds carry the extra number, so asking for it at the others would eat into the
    // next bubble.
    if (bubble.isSlide()) bubble.dir = rest.ReadShort();
    if (bubble.isHold()) bubble.timeEnd = float(rest.ReadShort()) / 100;
    return bubble;
  }
  // A little away from the middle.
  static int16_t apart(int x) {
    if (x < 25) return int16_t(x - 6);
    if (x < 50) return int16_t(x - 3);
    if (x > 75) return int16_t(x + 6);
    return int16_t(x > 50 ? x + 3 : x);
  }

  void mark(const std::vector<int16_t>& measures, bool AnimateClip::*as) {
    // Numbers of measures that the map doesn't have are passed over, not treated as errors.
    for (const int16_t each : measures)
      if (map_.has(each)) map_.listAni[size_t(each)].*as = true;
  }

  void readCouples(myReader& rest) {
    map_.isCouple = rest.ReadSByte() == 1;
    if (map_.isCouple) {
      map_.canChangeCouple1 = rest.ReadBool();
      map_.canChangeCouple2 = rest.ReadBool();
      const auto hasKeys = [](const AnimateClip& each) { return each.numberOfKey > 0; };
      map_.countAnimHaveKey = int(std::ranges::count_if(map_.listAni, hasKeys));
    }
    if (in_.atEnd()) return;
    // Read even when nobody dances in pairs, because the cameras stand behind these lists.
    const auto begins = in_.list(), ends = in_.list();
    if (map_.isCouple) mark(begins, &AnimateClip::isKeyChangeCouble);
    if (map_.isCouple) mark(ends, &AnimateClip::isKeyEndChangeCouble);
    if (!in_.atEnd()) readCameras();
  }
  void readCameras() {
    for (int left = in_.next<int16_t>(); left > 0; --left) {
      const auto mount = in_.next<int16_t>(), tenths = in_.next<int16_t>();
      // An entry that is not wanted has been read all the same, so the next one begins at the
      // right byte.
      if (mount > 0 && tenths >= 0) map_.cameraList.push_back({mount, float(tenths) / 10});
    }
  }

  // Lists for single measures. The first measure has none of that.
  template <class Read>
  void readList(myReader& rest, Read read) {
    // The message may end before any of these lists; then the measures keep their defaults.
    if (rest.available() < 2) return;
    for (int left = rest.ReadShort(); left > 0; --left) {
      const int measure = rest.ReadShort();
      AnimateClip ignored;
      // For a measure that doesn't count, the values still have to be read, so they go into one
      // that is thrown away.
      read(measure > 0 && map_.has(measure) ? map_.listAni[size_t(measure)] : ignored);
    }
  }
  void readMore(myReader& rest) {
    readList(rest,
             [&rest](AnimateClip& measure) { measure.IDmodel = std::max<int16_t>(rest.ReadShort(), 0); });
    readList(rest, [&rest](AnimateClip& measure) { measure.encryKey = rest.ReadSByte(); });
    readList(rest, [&rest](AnimateClip& measure) {
      for (int8_t AnimateClip::*part :
           {&AnimateClip::cap_ID, &AnimateClip::cap_ID_Pass, &AnimateClip::cap_Pos, &AnimateClip::cap_Dir})
        measure.*part = rest.ReadSByte();
    });
  }

  void setTimes() {
    constexpr float kLead = 0.2f;
    // With offset 1, a tempo of 0.5 and four beats to a measure, the first begins at 1.2 and the
    // second at 3.2.
    float time = offset_ + kLead;
    for (int i = 0; i < map_.count(); ++i) {
      AnimateClip& measure = map_.listAni[size_t(i)];
      measure.timebegin = time;
      measure.resultLength = map_.tempo * float(measure.beat);
      // For bubbles it is the first measure with keys; 0 means that none has been found yet.
      if (isBubbles_ && map_.playKey123 == 0 && measure.numberOfKey > 0) map_.playKey123 = time;
      // Four beats before the end of that measure: with eight beats at 0.5 seconds, 2 seconds
      // after it begins.
      if (!isBubbles_ && i == countIn_) map_.playKey123 = time + map_.tempo * float(measure.beat - 4);
      time += measure.resultLength;
    }
  }

  LittleReader in_;
  bool isBubbles_ = false;
  float offset_ = 0;
  int32_t countIn_ = 0;
  BeatMap map_;
};

}  // namespace

BeatMap ReadData::Loading(BytesView file, myReader& rest, int danceStyle, engine::Vec2 screen) {
  Reading reading(file);
  reading.readSong();
  reading.readStart(rest, danceStyle, screen);
  return reading.finish();
}

BeatMap ReadData::ofSong(BytesView file) {
  Reading reading(file);
  reading.readSong();
  return reading.finish();
}

std::vector<int16_t> ReadData::getListAnimDance(BytesView file) {
  std::vector<int16_t> dances;
  // The dances keep the order in which they first appear.
  for (const AnimateClip& each : ofSong(file).listAni)
    if (std::ranges::find(dances, each.id) == dances.end()) dances.push_back(each.id);
  return dances;
}

lyricItem ReadData::GetLyric(BytesView file) {
  // Two bytes for each time and one for the length of the text.
  constexpr size_t kShortest = 5;  // two times and an empty text
  const auto seconds = [](int16_t tenths) { return float(tenths) / 10; };
  LittleReader in(file);
  lyricItem words;
  words.lyricList.resize(in.count(in.next<int32_t>(), kShortest));
  for (lyricItem::Line& each : words.lyricList) {
    each.timeStart = seconds(in.next<int16_t>());
    each.timeEnd = seconds(in.next<int16_t>());
    each.text = in.text();
  }
  return words;
}
