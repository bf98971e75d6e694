#pragma once
#include <cstddef>

// How often memory was taken with `new` so far.
size_t allocations();
