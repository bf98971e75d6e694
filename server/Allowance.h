#pragma once
#include <cstdint>
#include <map>

namespace server {

// So much from each address in a time, after which some more is allowed again bit by bit. A school or a
// mobile network is one address too.
template <class Key = uint32_t>
class Allowance {
 public:
  Allowance(double most, int64_t milliseconds) : most_(most), aMillisecond_(most / double(milliseconds)) {}

  bool isLeft(const Key& from, int64_t now) { return used(from, now) + 1 <= most_; }
  void use(const Key& from, int64_t now) {
    const double amount = used(from, now) + 1;
    all_[from] = {amount, now};
  }

 private:
  struct Used {
    double amount = 0;
    int64_t at = 0;  // milliseconds
  };
  double leftOf(const Used& each, int64_t now) const {
    return each.amount - double(now - each.at) * aMillisecond_;
  }
  double used(const Key& from, int64_t now) {
    std::erase_if(all_, [&](const auto& each) { return leftOf(each.second, now) <= 0; });
    const auto found = all_.find(from);
    return found == all_.end() ? 0 : leftOf(found->second, now);
  }

  const double most_, aMillisecond_;
  std::map<Key, Used> all_;
};

}  // namespace server
