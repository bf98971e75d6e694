#pragma once
#include <cstdint>
#include <map>
#include <memory>
#include <nlohmann/json_fwd.hpp>
#include <set>
#include <string>
#include <string_view>
#include <variant>

#include "engine/core/Singles.h"

namespace engine {

// Small values that outlive a run: whole numbers, floats and texts (UTF-8) under text keys. They are saved
// soon after a change and at the end.
class Preferences {
 public:
  Preferences();
  ~Preferences();

  // A missing value, or one of another kind, gives the fallback.
  int32_t getInt(std::string_view key, int32_t fallback = 0) const;
  float getFloat(std::string_view key, float fallback = 0) const;
  std::string getText(std::string_view key, std::string_view fallback = {}) const;

  void setInt(std::string_view key, int32_t value);
  void setFloat(std::string_view key, float value);
  void setText(std::string_view key, std::string_view value);

  void remove(std::string_view key);
  void removeAll();

  // From here on the value under this key is encrypted on the disk, whoever sets it.
  void keepSecret(std::string_view key);

  void save();  // now, if anything changed; throws when it cannot

 private:
  using Value = std::variant<int32_t, float, std::string>;
  struct File;

  template <class T>
  T get(std::string_view key, T fallback) const;
  void set(std::string_view key, Value value);
  void load();
  void read(const std::string& key, const nlohmann::json& value);
  void changed();
  void saveWhenDue();
  std::string asText() const;

  std::map<std::string, Value, std::less<>> values_;
  std::set<std::string, std::less<>> secrets_;
  std::shared_ptr<File> file_;
  int64_t changes_ = 0, handedOver_ = 0;  // how many there were, and when the last save began
  int64_t dueMilliseconds_ = 0;
};

inline Preferences& preferences() { return single<Preferences>(); }

}  // namespace engine
