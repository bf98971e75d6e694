#pragma once
#include <algorithm>
#include <map>
#include <stdexcept>
#include <string>
#include <vector>

using When = bool (*)();

// A table to which features add rows from their own source files, while the program starts. A row may say
// when it counts, so that several features can have one for the same key; it goes before the row that always
// counts. Two rows for the same key and condition are an error, which names the key.
template <class Key, class Value>
class RowTable {
 public:
  void add(const Key& key, const std::string& name, Value value, When when = nullptr) {
    auto& rows = rows_[key];
    if (std::ranges::count(rows, when, &Row::when) > 0) throw std::logic_error("two rows for " + name);
    rows.insert(when ? rows.begin() : rows.end(), Row{value, when});
  }
  // None if there is no row, or none that counts now.
  const Value* find(const Key& key) const {
    const auto rows = rows_.find(key);
    if (rows == rows_.end()) return nullptr;
    for (const Row& row : rows->second)
      if (!row.when || row.when()) return &row.value;
    return nullptr;
  }

 private:
  struct Row {
    Value value;
    When when;
  };
  std::map<Key, std::vector<Row>, std::less<>> rows_;
};
