#include "client/dance/ReadData.h"

#include <algorithm>

#include "client/base/myReader.h"

namespace {

// Beat maps have their numbers' lowest byte first.
class LittleReader {
 public:
  explicit LittleReader(BytesView data) : rest_(data) {}

  template <class Number>
  Number next() {
    const BytesView bytes = take(sizeof(Number));
    uint32_t value = 0;
    for (size_t i = 0; i < bytes.size(); ++i) value |= uint32_t(bytes[i]) << (8 * i);
    return Number(value);
  }
  void skipText() {  // behind its length, in groups of seven bits
    size_t length = 0;
    for (int shift = 0; shift < 35; shift += 7) {
      const auto group = next<uint8_t>();
      length |= size_t(group & 127) << shift;
      if (group < 128) break;
    }
    take(length);
  }
  BytesView take(size_t count) {
    if (count > rest_.size()) throw BadRecord("the beat map is cut short");
    const BytesView taken = rest_.first(count);
    rest_ = rest_.subspan(count);
    return taken;
  }

 private:
  BytesView rest_;
};

}  // namespace

std::vector<int16_t> ReadData::getListAnimDance(BytesView beatMap) {
  LittleReader in(beatMap);
  const auto measures = in.next<int32_t>();
  in.skipText();   // the song's name
  in.take(3 * 4);  // tempo, offset, where the count-in begins
  const auto marked = in.next<int32_t>();
  in.take(size_t(std::max(marked, 0)) * 2);
  in.take(1);  // how it is played
  std::vector<int16_t> dances;
  for (int32_t i = 0; i < measures; ++i) {
    const auto dance = in.next<int16_t>();
    in.take(2);  // keys and beats
    if (std::ranges::find(dances, dance) == dances.end()) dances.push_back(dance);
  }
  return dances;
}
