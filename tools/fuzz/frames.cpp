#include "client/net/frames.h"

#include <algorithm>

#include "tools/fuzz/Seeds.h"

void addSeeds(const Seeds& seeds) {
  Bytes stream{7, 3, 0x0A, 0x0B, 0x0C}, frames;
  for (size_t size : {0, 1, 700}) appendFrame(frames, 55, Bytes(size, 1));
  KeyStream(Bytes{0x0A, 0x0B, 0x0C}).apply(frames);
  stream.insert(stream.end(), frames.begin(), frames.end());
  seeds.add(stream);
}

// A stream of frames in pieces: the first byte is the size of the pieces, the second the length of the key.
extern "C" int LLVMFuzzerTestOneInput(const uint8_t* data, size_t size) {
  if (size < 2) return 0;
  const size_t piece = data[0] + 1u, keyLength = std::min<size_t>(data[1], size - 2);
  BytesView rest(data + 2, size - 2);
  FrameReader reader(1 << 16);
  try {
    reader.useKey(KeyStream(rest.first(keyLength)));
    for (rest = rest.subspan(keyLength); !rest.empty();) {
      const auto wanted = reader.wanted();
      if (wanted.empty()) __builtin_trap();
      const size_t count = std::min({piece, wanted.size(), rest.size()});
      std::copy_n(rest.begin(), count, wanted.begin());
      rest = rest.subspan(count);
      reader.received(count);
    }
  } catch (const BadRecord&) {
  }
  return 0;
}
