#pragma once
#include <cstdint>
#include <memory>
#include <vector>

struct SuportItem;

// What has been chosen to be bought together. Some of it the server has put in: that can't be taken out, and
// costs nothing.
class Basket {
 public:
  struct Entry {
    std::shared_ptr<const SuportItem> item;
    int32_t count = 1;
    bool isBlocked = false;
  };
  std::vector<Entry> all;

  int32_t count(int16_t id) const;  // 0: it isn't there
  Entry* find(int16_t id);          // none if it isn't there
  void remove(int16_t id);
  bool isChosen() const;  // something besides what the server has put in

  struct Total {
    int64_t coins = 0, gems = 0;
  };
  Total total() const;
};
