/*
 * Moves two tester switches between the stored preferences and memory: the log flag kept here and
 * the test-server flag kept in Canvas.
 */
#include "client/base/Out.h"

#include <string>

#include "client/shell/Canvas.h"
#include "engine/core/log.h"
#include "engine/files/Preferences.h"

using namespace engine;

namespace {

constexpr const char* kLog = "Debugmode";
constexpr const char* kTestServer = "isSVTest";

std::string word(bool value) { return value ? "True" : "False"; }

}  // namespace

void Out::loadAdminCommnad() {
  if (isLoadAdnimCommand) return;
  // Only a stored 1 turns it on; saving writes a bool, so 1 or 0.
  showPhoneLog = preferences().getInt(kLog) == 1;
  const int stored = preferences().getInt(kTestServer);
  Canvas::gI().isSVTest = stored == 1;
  log("loadSVTes: " + std::to_string(stored) + " " + word(Canvas::gI().isSVTest));
  isLoadAdnimCommand = true;
}

void Out::saveAdminCommand() {
  preferences().setInt(kLog, showPhoneLog);
  preferences().setInt(kTestServer, Canvas::gI().isSVTest);
  log("saveSVTest: " + word(Canvas::gI().isSVTest));
}
