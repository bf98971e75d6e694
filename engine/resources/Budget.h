#pragma once
#include <cstddef>

namespace engine {

// How much memory the content of one file may become. A small file can name the same bytes a thousand times,
// or unpack to gigabytes: whoever makes something of it says so before, and the reader is thrown out when it
// is too much.
class Budget {
 public:
  Budget();
  ~Budget();
  Budget(const Budget&) = delete;

  static void spend(size_t count, size_t size);  // from all that are open in this thread
  size_t spent() const { return spent_; }

 private:
  size_t spent_ = 0;
  Budget* outer_;
};

}  // namespace engine
