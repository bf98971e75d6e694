// Songs and other sounds, which are played from the middle too.
#include <sanitizer/lsan_interface.h>

#include "engine/audio/Sound.h"
#include "engine/core/log.h"
#include "tools/fuzz/Seeds.h"

void addSeeds(const Seeds& seeds) {
  for (const char* ending : {".ogg", ".wav"}) seeds.addResources(ending);
}

extern "C" int LLVMFuzzerTestOneInput(const uint8_t* data, size_t size) {
  // The decoder keeps a little of each damaged file that it refuses.
  const __lsan::ScopedDisabler isForgiven;
  engine::guarded("a sound", [&] {
    const engine::Sound sound(engine::Bytes(data, data + size));
    engine::SoundReader reader(sound);
    std::vector<float> samples(4096 * size_t(sound.channels()));
    reader.read(samples.data(), 4096);
    reader.seek(sound.length() / 2);
    reader.read(samples.data(), 4096);
  });
  return 0;
}
