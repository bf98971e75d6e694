/*
 * Asks for a language with a row of flags and puts the choice into effect. At the first start
 * keepAsking brings the flags up whenever no popup is current or the current one stays open, until
 * doSelectLange sets isStartGame. Once the game has started, a different language leads to a
 * question about a restart instead, and ChangeLange brings the choice from the settings to that
 * same question.
 */
#include "client/login/SelectLangePopup.h"

#include "client/base/MyTT.h"
#include "client/login/SettingPopup.h"
#include "client/net/GlobalMessageHandler.h"
#include "client/net/Session.h"
#include "client/shell/Canvas.h"
#include "client/shell/Main.h"
#include "client/shell/Moment.h"
#include "client/texts/settings.h"
#include "client/ui/Showcase.h"
#include "client/ui/popups/InfoPopup.h"
#include "client/ui/popups/MsgPopup.h"
#include "engine/core/Task.h"

using namespace engine;

static const Window<SelectLangePopup> window("/SelectlangePopup",
                                             {part("Flags/Flag{}", &SelectLangePopup::btnFlags)});

static const At noLanguage(Moment::NoLanguage,
                           [] { run(Main::gI().object(), SelectLangePopup::gI().keepAsking()); });

void SelectLangePopup::SetNewUI() {
  if (!build(window, Main::gI().panelGeneral.get())) return;
  // The place of a flag is the number of its language, so the template must keep the order of
  // MyTT::curLange.
  for (size_t i = 0; i < btnFlags.size(); ++i)
    btnFlags[i].SetActionOnClick([this, lange = int32_t(i)] {
      Canvas::gI().isSVIndo = lange == MyTT::LANGE_INDO;
      currentSelect = lange;
      doSelectLange();
    });
}

Task SelectLangePopup::keepAsking() {
  while (!MyTT::gI().isStartGame) {
    const Popup* popup = Canvas::gI().currentPopup;
    if (!popup || popup->staysOpen()) show();
    co_await nextFrame();
  }
}

void SelectLangePopup::show() {
  MsgPopup::gI().closeLoading();
  Popup::show();
  if (objPopup) objPopup->setActive(true);
}

void SelectLangePopup::doSelectLange() {
  close();
  MyTT::Language& texts = MyTT::gI();
  const bool isOther = texts.changeLange(currentSelect);
  texts.saveLange(currentSelect);
  if (texts.isStartGame) {
    if (isOther) askForRestart(currentSelect);
    return;
  }
  MsgPopup::gI().openLoading();
  // This ends the loop in keepAsking, so the flags do not come back in the next frame.
  texts.isStartGame = true;
  if (!Session::Data().isConnected()) GlobalMessageHandler::gI().onDisconnected();
}

void SelectLangePopup::ChangeLange(int lange) {
  // The open popup goes first, so that the question does not compete with it.
  if (Popup* popup = Canvas::gI().currentPopup) popup->close();
  if (MyTT::gI().changeLange(lange)) askForRestart(lange);
}

// In the language that is asked for.
void SelectLangePopup::askForRestart(int lange) {
  auto yes = [lange] {
    // The choice is kept before the restart, so that the next start finds it.
    MyTT::gI().curLange = lange;
    MyTT::gI().saveLange(lange);
    InfoPopup::gI().end();
    Main::gI().doRestartApp();
  };
  auto no = [] {
    InfoPopup::gI().end();
    SettingPopup::gI().show();
  };
  InfoPopup::gI().start(MyTT::KhoiDongLaiDeDoiNgonNgu, std::make_shared<Command>("Yes", yes),
                        std::make_shared<Command>("No", no));
}

static const Showcase showcase("SelectLangePopup", [] { SelectLangePopup::gI().show(); });
