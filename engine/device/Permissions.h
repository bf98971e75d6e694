#pragma once
#include <functional>
#include <map>
#include <set>
#include <string>

#include "engine/device/Service.h"

namespace engine {

// What the user allows the application to use.
class Permissions : public Service {
 public:
  enum class Answer { Granted, Denied, DeniedForEver };

  bool held(const std::string& permission) const { return held_.contains(permission); }
  void ask(const std::string& permission, std::function<void(Answer)> answered);

  // "granted" (without a script, too), "denied" or "never"; with a permission after it, for that one alone.
  void prepare(const std::string& answer) override;

 private:
  std::set<std::string> held_;
  std::map<std::string, Answer> prepared_;
};

inline Permissions& permissions() { return single<Permissions>(); }

}  // namespace engine
