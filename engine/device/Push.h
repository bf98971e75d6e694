#pragma once
#include <functional>
#include <optional>
#include <string>

#include "engine/device/Service.h"

namespace engine {

// Messages that reach the phone while the client may not even run, and notices of its own.
class Push : public Service {
 public:
  struct Notice {
    std::string title, body;
  };

  void checkAvailable(std::function<void(bool)> answered);
  void subscribe(const std::string& topic);
  void askPermission();
  // An arriving message may come without anything to show. Empty functions end it.
  void listen(std::function<void(const std::optional<Notice>&)> message,
              std::function<void(const std::string&)> token);

  void addChannel(const std::string& id, const std::string& name, const std::string& description,
                  int importance);
  void show(const std::string& channel, const Notice& notice);

  // "message TITLE | BODY", "data" (a message with nothing to show) and "token TOKEN" arrive at once;
  // "available" and "unavailable" answer the check.
  void prepare(const std::string& answer) override;

 private:
  std::function<void(const std::optional<Notice>&)> message_;
  std::function<void(const std::string&)> token_;
  bool available_ = true;
};

inline Push& push() { return single<Push>(); }

}  // namespace engine
