/*
 * Replaces the program's new and delete with ones that count, so that a test can compare the
 * number before and after some work. Freeing memory doesn't lower it.
 */
#include "tests/engine/allocations.h"

#include <atomic>
#include <cstdlib>
#include <new>

static std::atomic<size_t> count = 0;
size_t allocations() { return count; }

#ifndef __SANITIZE_ADDRESS__  // that has its own
void* operator new(size_t size) {
  ++count;
  // malloc may answer null for a size of 0, which would look like a failure, so at least one byte
  // is asked for.
  if (void* memory = std::malloc(size ? size : 1)) return memory;
  throw std::bad_alloc();
}
void operator delete(void* memory) noexcept { std::free(memory); }
void operator delete(void* memory, size_t) noexcept { std::free(memory); }
#endif
