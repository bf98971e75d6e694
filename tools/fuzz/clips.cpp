// Clips, of which any part may be damaged, played from the beginning and from the middle.
#include "content/films/Film.h"
#include "engine/core/log.h"
#include "engine/video/VideoFile.h"
#include "tools/fuzz/Seeds.h"

using namespace engine;

void addSeeds(const Seeds& seeds) {
  constexpr int kWide = 122, kHigh = 90;
  const auto picture = [](double time) {
    Image image(kWide, kHigh);
    // Each picture is of one even grey that grows with time. At 0.6 it reaches 180, so it stays
    // within a byte.
    std::ranges::fill(image.rgba, uint8_t(time * 300));
    return image;
  };
  const content::Film film{kWide, kHigh, 0.6, picture, [](double time) { return float(time) / 3; }};
  // The same film in both containers, so that the fuzzer has a good example of each.
  seeds.add(content::encodeMp4(film));
  seeds.add(content::encodeWebm(film));
}

extern "C" int LLVMFuzzerTestOneInput(const uint8_t* data, size_t size) {
  guarded("a clip", [&] {
    constexpr size_t kAtOnce = 4;
    // The clip shares ownership of a copy of the input.
    VideoFile clip(std::make_shared<Bytes>(data, data + size));
    clip.next(kAtOnce, 0);
    clip.seek(clip.seconds() / 2);
    clip.next(kAtOnce, clip.seconds() / 2);
  });
  return 0;
}
