// Packs, templates, models and pictures.
#include "tests/engine/readAnything.h"
#include "tools/fuzz/Seeds.h"

// Gives the fuzzer resources with four endings and a small pack with one XML object as seeds, and
// reads whatever bytes it makes of them with readAnything.
void addSeeds(const Seeds& seeds) {
  for (const char* ending : {".xml", ".glb", ".png", ".jpg"}) seeds.addResources(ending);
  engine::PackWriter pack;
  const std::string thing = "<Object><MeshRenderer/><Object name='child'/></Object>";
  pack.add("thing.xml", {thing.begin(), thing.end()});
  seeds.add(pack.write());
}

extern "C" int LLVMFuzzerTestOneInput(const uint8_t* data, size_t size) {
  readAnything({data, size});
  return 0;
}
