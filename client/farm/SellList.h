#pragma once
#include <cstdint>
#include <vector>

// What of the harvest is to be sold, in the order in which it was chosen.
class SellList {
 public:
  struct Entry {
    int16_t ID = 0;
    int32_t count = 0;
    int32_t price = 0;  // coins for one
  };
  void set(int16_t ID, int32_t count, int32_t price);  // 0: not any more
  int32_t countOf(int16_t ID) const;
  int64_t count() const;
  int64_t value() const;
  const std::vector<Entry>& all() const { return all_; }
  void clear() { all_.clear(); }

 private:
  std::vector<Entry> all_;
};
