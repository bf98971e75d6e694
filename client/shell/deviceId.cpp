#include "client/shell/deviceId.h"

#include "client/base/RMS.h"
#include "engine/core/Clock.h"
#include "engine/core/log.h"

static std::string madeUp() {
  std::string id;
  for (int i = 0; i < 32; ++i) id += "0123456789abcdef"[engine::gameClock().random(0, 16)];
  return id;
}

std::string deviceId() {
  static constexpr const char* kKey = "deviceID";
  std::string id;
  const bool fine = engine::guarded("the device's id", [&] {
    id = RMS::loadRMSString(kKey);
    if (id.empty()) RMS::saveRMSString(kKey, id = madeUp());
  });
  return fine ? id : "null";
}
