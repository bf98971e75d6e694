// How a song is danced.
#include "client/match/ReadData.h"
#include "content/Built.h"
#include "engine/core/log.h"
#include "tools/fuzz/Seeds.h"

void addSeeds(const Seeds& seeds) {
  const content::Built built;
  // Each built beat map becomes one seed.
  for (auto& [id, about] : built.assets().of(AssetKind::BeatMap))
    seeds.add(*built.file(AssetKind::BeatMap, id));
}

// The whole input is read as one such file, with no header of the fuzzer's own before it.
extern "C" int LLVMFuzzerTestOneInput(const uint8_t* data, size_t size) {
  engine::guarded("a beat map", [&] { ReadData::getListAnimDance({data, size}); });
  return 0;
}
