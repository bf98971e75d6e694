#pragma once
#include <functional>
#include <stdexcept>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

#include "engine/core/Singles.h"

namespace engine {

// Something that a phone offers and a desktop does not. The client sees a small interface; behind it, the one
// of this machine notes what it was asked, and answers as a script tells it to:
//
//   prepare("permissions", "denied");
//   ...
//   calls("permissions");  // "ask android.permission.CAMERA"
//
// What was prepared holds until something else is. Answers come on the main thread, in a later frame.
class Service {
 public:
  Service() = default;
  virtual ~Service() = default;
  Service(const Service&) = delete;
  Service& operator=(const Service&) = delete;

  virtual void prepare(
      const std::string& answer) = 0;  // throws std::invalid_argument when it knows no such answer
  const std::vector<std::string>& calls() const { return calls_; }

 protected:
  void note(std::string call);
  static void later(std::function<void()> answer);

 private:
  std::vector<std::string> calls_;
};

// By their names: ads, browser, camera, device, gallery, gyroscope, location, microphone, permissions, push,
// sms, store, tracking.
Service* findService(std::string_view name);
bool prepare(std::string_view service, const std::string& answer);  // false when there is no such service
std::vector<std::string> calls(std::string_view service);

// For reading answers.
std::pair<std::string, std::string> splitWord(const std::string& text);  // the first word, and the rest
template <class T>
T choose(const std::string& word, std::initializer_list<std::pair<const char*, T>> choices) {
  std::string known;
  for (auto& [name, value] : choices) {
    if (word == name) return value;
    known += std::string(known.empty() ? "" : ", ") + name;
  }
  throw std::invalid_argument("'" + word + "' is none of " + known);
}

}  // namespace engine
