/*
 * Asks an Android user for a permission and turns the answer into one of three actions.
 * withPermission() is built on CheckAndGrandPermission() but deals with other devices first, since
 * there the latter returns without calling an action.
 */
#include "client/media/AndroidPermissionsManager.h"

#include "client/texts/device.h"
#include "client/ui/popups/InfoPopup.h"
#include "engine/device/Device.h"
#include "engine/device/Permissions.h"

using engine::Permissions;

static bool isAndroid() { return engine::device().platform == "Android"; }

void AndroidPermissionsManager::CheckAndGrandPermission(const std::string& permission,
                                                        const AndroidPermissionCallback& callBack) {
  // The permission and the actions are copied in, because the user's answer may come when the
  // caller's own are gone.
  const auto answer = [permission, callBack](Permissions::Answer given) {
    const auto& action = given == Permissions::Answer::Granted ? callBack.OnPermissionGrantedAction
                         : given == Permissions::Answer::Denied
                             ? callBack.OnPermissionDeniedAction
                             : callBack.OnPermissionDeniedAndDontAskAgainAction;
    // An action may be left empty; calling an empty std::function would throw.
    if (action) action(permission);
  };
  if (!isAndroid()) return;
  try {
    // When it is held already the action runs at once and inside this try, so an exception from it
    // ends in the popup too.
    if (engine::permissions().held(permission)) return answer(Permissions::Answer::Granted);
    engine::permissions().ask(permission, answer);
  } catch (const std::exception& e) {
    InfoPopup::gI().startOK(std::string("ERROR: ") + e.what());
  }
}

void AndroidPermissionsManager::withPermission(const std::string& permission, std::function<void()> begin) {
  if (!isAndroid()) return begin();
  CheckAndGrandPermission(
      permission,
      {[begin = std::move(begin)](const std::string&) { begin(); },
       [](const std::string&) { InfoPopup::gI().startOK(MyTT::BanCanCapQuyenDeSudungTinhNang); },
       [](const std::string&) { InfoPopup::gI().startOK(MyTT::BanCanCapQuyenDeSudungTinhNang2); }});
}
