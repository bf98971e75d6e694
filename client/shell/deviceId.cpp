/*
 * Prefers the id that was stored before, so that it stays the same from one start to the next.
 */
#include "client/shell/deviceId.h"

#include "client/base/RMS.h"
#include "engine/core/log.h"
#include "engine/device/Device.h"

std::string deviceId() {
  constexpr const char* kKey = "deviceID";
  constexpr const char* kSameOnManyDevices = "cd9e459ea708a948d5c2f5a6ca8838cf";
  std::string id;
  const bool fine = engine::guarded("the device's id", [&] {
    id = RMS::loadRMSString(kKey);
    // The device's own id replaces a missing one and the one value that can't tell devices apart.
    // It is also stored, and if that fails the caller gets "null", not an id that the next start
    // might not find.
    if (id.empty() || id == kSameOnManyDevices) RMS::saveRMSString(kKey, id = engine::device().id);
  });
  return fine ? id : "null";
}
