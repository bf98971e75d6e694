// Starting over: after a lost connection, for another account or language, and once the downloads are done.
#include "client/shell/Main.h"

#include "client/base/MyTT.h"
#include "client/data/GameData.h"
#include "client/net/GlobalMessageHandler.h"
#include "client/net/GlobalService.h"
#include "client/net/Session.h"
#include "client/shell/Canvas.h"
#include "client/shell/Moment.h"
#include "client/ui/Dialog.h"
#include "client/ui/MenuMain.h"
#include "client/ui/Popup.h"
#include "client/ui/popups/MsgPopup.h"

using enum Moment;

static void reachAll(std::initializer_list<Moment> moments) {
  for (Moment each : moments) reach(each);
}

static void closeWindows() {
  Canvas& canvas = Canvas::gI();
  // Only the slots are emptied; Canvas::update() deactivates the objects on its next step.
  canvas.currentDialog = nullptr;
  canvas.currentMenu = nullptr;
}

static void closePopup() {
  // Unlike the other windows, a popup is closed through its own close().
  if (Popup* popup = Canvas::gI().currentPopup) popup->close();
}

void Main::doRestartApp() {
  Canvas& canvas = Canvas::gI();
  if (Dialog::preObjDialog()) Dialog::preObjDialog()->setActive(false);
  MenuMain::end();
  canvas.timeLogin = 0;
  canvas.valueTouchScr = 0;
  reachAll({RestartWedding, RestartCompass});
  closeWindows();
  reach(RestartWorldScreen);
  closePopup();
  reachAll({RestartHud, RestartPetRace});
  canvas.valueTouchSV = 0;
  GameData::gI().currentStepLogin = 0;
  MyTT::gI().reloadLange();
  reachAll({RestartCamera, RestartPlayers, RestartPets, RestartVideo, RestartMap, RestartHouse, RestartShop,
            RestartScreens, RestartPictures, RestartClan, RestartInfo, RestartExit});
  // Closed only after the features have cleared their state, and before updateIP() and Connect()
  // open the connections again.
  for (Session* each : {&Session::Game(), &Session::Data(), &Session::Music()}) each->close();
  reach(RestartAnnouncements);
  GameData::gI().currentStepLogin = GameData::STEP_GETIP;
  // Set before connecting, so that the first message already finds its handler.
  Session::Game().setMessageHandler(&GlobalMessageHandler::gI());
  canvas.updateIP();
  GlobalService::gI().Connect();
  // Has to follow closePopup(), which would otherwise be able to close the loading view again.
  MsgPopup::gI().startLoading();
  reach(RestartMiniGames);
  if (!MyTT::gI().isStartGame) reach(NoLanguage);
}

void Main::restartGame() {
  doRestartApp();
  // Cleared only now, so the features that run during the restart can still see that it is for a
  // change of account.
  isChangeAcc = false;
  reach(AccountChanged);
}

// Closes no session and reloads no texts. Of the features, only those that hold something of the
// old login are reset.
void Main::doLogIn() {
  Canvas& canvas = Canvas::gI();
  canvas.timeLogin = 0;
  canvas.valueTouchScr = 0;
  reachAll({RestartWedding, RestartCompass});
  closeWindows();
  closePopup();
  canvas.valueTouchSV = 0;
  reachAll({RestartPlayers, RestartPetRace, RestartStables, RestartPets, RestartVideo, RestartMap,
            RestartHouse, RestartShop, RestartInfo});
  // Moves the login on to STEP_LOGIN, so it comes after the resets. LogIn is reached last, when
  // the connection has been asked for and the waiting view is up.
  canvas.connect();
  MsgPopup::gI().startWaiting();
  reach(LogIn);
}
