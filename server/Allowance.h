#pragma once
#include <algorithm>
#include <cstdint>
#include <map>

namespace server {

// So much from each address in a time, after which some more is allowed again bit by bit. A school or a
// mobile network is one address too.
template <class Key = uint32_t>
class Allowance {
 public:
  Allowance(double most, int64_t milliseconds) : most_(most), aMillisecond_(most / double(milliseconds)) {}

  bool isLeft(const Key& from, int64_t now) const { return used(from, now) + 1 <= most_; }
  double used(const Key& from, int64_t now) const {
    const auto found = all_.find(from);
    return found == all_.end() ? 0 : leftOf(found->second, now);
  }
  void use(const Key& from, int64_t now, double amount = 1) {
    if (all_.size() >= kept_) forget(now);
    all_[from] = {used(from, now) + amount, now};
  }

 private:
  struct Used {
    double amount = 0;
    int64_t at = 0;  // milliseconds
  };
  double leftOf(const Used& each, int64_t now) const {
    return std::max(each.amount - double(now - each.at) * aMillisecond_, 0.);
  }
  // Who has all again. Seldom, so that a crowd of addresses costs nobody time.
  void forget(int64_t now) {
    constexpr size_t kFew = 100;
    std::erase_if(all_, [&](const auto& each) { return leftOf(each.second, now) <= 0; });
    kept_ = std::max(2 * all_.size(), kFew);
  }

  const double most_, aMillisecond_;
  std::map<Key, Used> all_;
  size_t kept_ = 0;  // until they are looked through
};

}  // namespace server
