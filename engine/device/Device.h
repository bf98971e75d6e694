#pragma once
#include <string>

#include "engine/device/Service.h"

namespace engine {

// What the client can learn about the phone, and small things that it can do.
class Device : public Service {
 public:
  Device();

  // Memory and processor are this machine's. A script changes a single one: "memory 600", "platform Android"
  // (the client then asks for permissions and sends SMS by itself).
  std::string id;  // stays the same, also when all settings are deleted
  std::string model = "Desktop", platform = "Linux", system, processorType;
  std::string version = "3.0.0";   // of the application
  int processors = 1, memory = 0;  // megabytes
  bool vibration = false, accelerometer = false;
  bool fromStore = false, genuine = true;  // how the application was installed

  void vibrate();
  void keepAwake(bool on);

  void prepare(const std::string& answer) override;
};

inline Device& device() { return single<Device>(); }

}  // namespace engine
