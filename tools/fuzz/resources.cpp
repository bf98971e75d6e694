#include "tests/engine/readAnything.h"

// Start it with a folder of good files to change: packs, templates, .glb models, pictures.
extern "C" int LLVMFuzzerTestOneInput(const uint8_t* data, size_t size) {
  readAnything({data, size});
  return 0;
}
