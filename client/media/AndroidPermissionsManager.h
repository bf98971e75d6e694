#pragma once
#include <functional>
#include <string>

struct AndroidPermissionCallback {
  using Action = std::function<void(const std::string& permission)>;
  Action OnPermissionGrantedAction, OnPermissionDeniedAction, OnPermissionDeniedAndDontAskAgainAction;
};

// What an Android phone's user has to allow. Other devices allow everything.
namespace AndroidPermissionsManager {

inline constexpr const char* WRITE_STORAGE_PERMISSION = "android.permission.WRITE_EXTERNAL_STORAGE";
inline constexpr const char* LOCATION_PERMISSION = "android.permission.ACCESS_FINE_LOCATION";
inline constexpr const char* CAMERA_PERMISSION = "android.permission.CAMERA";
inline constexpr const char* MICROPHONE_PERMISSION = "android.permission.RECORD_AUDIO";

// Asks the user unless it is held already. On other devices nothing happens.
void CheckAndGrandPermission(const std::string& permission, const AndroidPermissionCallback& callBack);

// Begins once it is allowed, which other devices need not ask for; says what to do when it is refused.
void withPermission(const std::string& permission, std::function<void()> begin);

}  // namespace AndroidPermissionsManager
