/*
 * Budgets form a stack in each thread, so they must end in reverse order.
 */
#include "engine/resources/Budget.h"

#include <stdexcept>

namespace engine {

static constexpr size_t kMostBytes = size_t(256) << 20;
static thread_local Budget* innermost = nullptr;

Budget::Budget() : outer_(innermost) { innermost = this; }
Budget::~Budget() { innermost = outer_; }

void Budget::spend(size_t count, size_t size) {
  for (Budget* each = innermost; each; each = each->outer_) {
    // Dividing avoids an overflow of count * size; size must not be 0.
    if (count > (kMostBytes - each->spent_) / size) throw std::runtime_error("it would become too large");
    each->spent_ += count * size;
  }
}

}  // namespace engine
