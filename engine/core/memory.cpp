#include "engine/core/memory.h"

#include <malloc.h>

namespace engine {

// The kernel would have to clear what it gets back each time. The largest buffers, for photos, go back all
// the same: they would tear holes into the heap.
void keepMemory() {
  constexpr int kLarge = 8 << 20, kKept = 256 << 20;  // bytes
  mallopt(M_MMAP_THRESHOLD, kLarge);
  mallopt(M_TRIM_THRESHOLD, kKept);
}

void returnMemory() { malloc_trim(0); }

}  // namespace engine
