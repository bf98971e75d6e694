// Which servers the client talks to, and when it connects.
#include "client/shell/Canvas.h"

#include "client/base/Out.h"
#include "client/data/DataDownloader.h"
#include "client/data/GameData.h"
#include "client/data/LoginDownloads.h"
#include "client/data/SongDownloads.h"
#include "client/net/GlobalService.h"

void Canvas::updateIP() {
  Out::gI().loadAdminCommnad();
  SetIPSV(IP[0], std::to_string(PORT[0]));
}

void Canvas::SetIPSV(const std::string& IP1, const std::string& port) {
  // IP1 may be IP[0] itself, as it is from updateIP(); a string can be assigned to itself.
  IP[0] = IP1;
  // The text must begin with a number that fits an int, or std::stoi throws before anything is
  // connected.
  PORT[0] = std::stoi(port);
  // Canvas::update() hides the dialog's object on its next step.
  currentDialog = nullptr;
  connectGetData();
}

void Canvas::connectGetData() {
  DataDownloader::music().Connect();
  DataDownloader::data().Connect();
  GameData::gI().loginDownloads->startOver();
  GameData::gI().songDownloads->clear();
}

void Canvas::connect() {
  GlobalService::gI().Connect();
  // Puts the login at this step directly, where doRestartApp() begins with STEP_GETIP.
  GameData::gI().currentStepLogin = GameData::STEP_LOGIN;
}
