#pragma once
#include <cstdint>
#include <memory>
#include <unordered_map>
#include <vector>

// The records of a table in the order in which they came, found by one of their fields at the cost of one
// hash look-up. Of several with one key, the first is found.
//
//   Records<&ProductInfo::IDProduct> products;
//   if (const auto product = products.find(7)) ...
//
// Whoever holds a record keeps it, also when a newer table takes the place of this one.
template <auto key>
class Records;

template <class T, class Key, Key T::*key>
class Records<key> {
 public:
  using Ptr = std::shared_ptr<T>;

  Records() = default;
  explicit Records(std::vector<T>&& records) {
    for (T& record : records) add(std::move(record));
  }

  const Ptr& add(T record) { return add(std::make_shared<T>(std::move(record))); }
  const Ptr& add(Ptr record) {
    first_.try_emplace((*record).*key, list_.size());
    return list_.emplace_back(std::move(record));
  }
  Ptr find(const Key& wanted) const {
    const auto found = first_.find(wanted);
    return found == first_.end() ? nullptr : list_[found->second];
  }

  const Ptr& operator[](size_t index) const { return list_[index]; }
  size_t size() const { return list_.size(); }
  bool empty() const { return list_.empty(); }
  auto begin() const { return list_.begin(); }
  auto end() const { return list_.end(); }

 private:
  std::vector<Ptr> list_;
  std::unordered_map<Key, size_t> first_;
};
