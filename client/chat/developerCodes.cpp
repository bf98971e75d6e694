// Codes in a chat line that switch something for a developer. Each is a setting, and off while it is empty.
#include <charconv>

#include "client/base/Out.h"
#include "client/base/RMS.h"
#include "client/chat/ChatScreen.h"
#include "client/chat/PublicChat.h"
#include "client/chat/trace.h"
#include "client/shell/Canvas.h"
#include "client/shell/Main.h"
#include "client/shell/cameraMode.h"
#include "client/sky/GyroCamera.h"
#include "client/sky/VRcam.h"
#include "client/things/DynamicObjects.h"
#include "engine/core/log.h"
#include "engine/files/Preferences.h"
#include "engine/render/Camera.h"
#include "engine/ui/Group.h"

using namespace engine;

namespace {

// The result of checkcommandAdmin hangs on this: Kept makes it true, AlsoSent makes it false, just
// as for a line without a code.
enum Sent : bool { Kept = false, AlsoSent = true };

struct Code {
  // The name under which the preferences hold the code, not the code itself.
  const char* setting;
  void (*act)(const std::string& rest);  // what stands beside the code
  Sent sent = Kept;
};

// The rest of the line is taken as the key just as it stands, so a blank left between code and key
// becomes part of the key.
void clearSettings(const std::string& key) {
  guarded("clearing settings", [&] { key.empty() || key == "all" ? RMS::deleteAll() : RMS::deleteKey(key); });
}

// No number, or one outside 1 to 4, ends in the last branch. std::from_chars skips no blanks and
// leaves 0 where no digit leads: "3" switches the names, while "", " 3" and "7" switch the camera
// mode.
void switchView(const std::string& rest) {
  Main& main = Main::gI();
  int which = 0;
  std::from_chars(rest.data(), rest.data() + rest.size(), which);
  if (which == 1)
    setCameraHideGui(!main.HIDE_GUI);
  else if (which == 2)
    setCameraHideMainChar(!main.HIDE_MAINCHAR);
  else if (which == 3)
    setCameraHideName(!main.HIDE_NAMECHAR);
  else if (which == 4) {
    // The flag has to change before the reload, which goes by it.
    main.HIDE_ITEMMAP = !main.HIDE_ITEMMAP;
    DynamicObjects::gI().reloadDynamicObj();  // hidden ones are not loaded
  } else
    activeCameraMode(!main.CAMERA_MODE);
}

// Without a readable number the offset stays 0, and the mode is still changed with that.
void splitView(const std::string& rest) {
  float offset = 0;
  std::from_chars(rest.data(), rest.data() + rest.size(), offset);
  VRcam::changeVRmode(offset);
}

void turnWithPhone(const std::string&) {
  if (GyroCamera::mode().isEnable)
    GyroCamera::mode().isDestroy = true;
  else
    Main::gI().camera->object().add<GyroCamera>();
}

// A tap into the corner brings it back.
void hideInterface(const std::string&) {
  Object* const canvas = scene().find("/Canvas");
  auto* const group = canvas ? canvas->get<GroupOpacity>() : nullptr;
  if (!group) return;
  group->setOpacity(0);
  if (Object* const restore = canvas->find("Button")) restore->setActive(true);
}

void toggle(bool& what) { what = !what; }

// In the order in which they are looked for.
constexpr Code kCodes[] = {
    {"chatCode.log", [](auto&) { toggle(Out::gI().showPhoneLog), Out::gI().saveAdminCommand(); }},
    {"chatCode.traces", [](auto&) { toggle(Canvas::gI().isAdminBuild); }},
    {"chatCode.testServer",
     [](auto&) {
       toggle(Canvas::gI().isSVTest);
       Out::gI().saveAdminCommand();
       Main::gI().doRestartApp();
     }},
    {"chatCode.clear", clearSettings},
    {"chatCode.clearOld", clearSettings},
    {"chatCode.noTestServer", [](auto&) { toggle(Canvas::gI().isDisSVTest); }},
    {"chatCode.errors", [](auto&) { toggle(Canvas::gI().isShowError); }},
    {"chatCode.split", splitView},
    {"chatCode.gyroscope", turnWithPhone, AlsoSent},
    {"chatCode.view", switchView},
    {"chatCode.clean", hideInterface, AlsoSent},
};

}  // namespace

// The line is dropped, not kept for later, while the flag that "chatCode.traces" toggles is off.
void trace(const std::string& line) {
  if (Canvas::gI().isAdminBuild) ChatScreen::gI().addPlayer(ChatScreen::ID_ADMIN, "admin", line, false, 0);
}

// A code counts wherever it stands in the line, and the first row that matches ends the search.
// Where one code contains another, the earlier row wins. With the code "ab", the line "xab1" hands
// "x1" to the action.
bool PublicChat::checkcommandAdmin(const std::string& text) {
  for (const Code& each : kCodes) {
    const std::string code = preferences().getText(each.setting);
    // An empty text is found at position 0 of any line, so an unset code must be passed over
    // before the search, or it would act on each line.
    const size_t at = code.empty() ? std::string::npos : text.find(code);
    if (at == std::string::npos) continue;
    each.act(std::string(text).erase(at, code.size()));
    return each.sent == Kept;
  }
  return false;
}
