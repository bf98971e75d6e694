/*
 * Moves between screens and keeps the way back. Each screen points with lastScr to the one below
 * it; rememberLast() and interruptLast() build this chain, and backToLast() goes down it and lets
 * a Coverable take again what it had borrowed. Showing and stepping a screen is mostly passed on
 * through reach(), where other code hooks into the moments, and to the Hud.
 */
#include "client/ui/MyScreen.h"

#include "client/chat/ChatTextField.h"
#include "client/chat/PublicChat.h"
#include "client/data/ResGame.h"
#include "client/net/Answer.h"
#include "client/net/GlobalService.h"
#include "client/shell/Canvas.h"
#include "client/shell/Main.h"
#include "client/shell/Moment.h"
#include "client/shell/ScreenManager.h"
#include "client/ui/Coverable.h"
#include "client/ui/MenuMain.h"
#include "client/ui/Popup.h"
#include "client/ui/display/Hud.h"
#include "client/ui/kinds.h"
#include "client/ui/popups/MsgPopup.h"
#include "client/world/Show.h"

void MyScreen::SetCurrent() {
  Popup* popup = Canvas::gI().currentPopup;
  if (popup && !popup->staysOpen()) {
    // The popup hears that it was interrupted before it is closed; one that stays open is left
    // alone.
    popup->interrupted();
    popup->close();
  }
  ScreenManager::gI().SetCurrent(this);
}

void MyScreen::SetLastScreen() { ScreenManager::gI().SetLastScreen(); }

// What comes there wasn't asked for there, and the dance, race or wedding would end unseen behind it.
static bool comesOnStage() { return Answer::isRead() && Show::now().placesPeople; }

// False means that the screen should not come now, and the chain is unchanged. A screen that is
// current already is never refused.
bool MyScreen::rememberLast() {
  if (!IsCurrent() && (comesOnStage() || !Answer::mayOpen())) return false;
  interruptLast();
  return true;
}

// One that lies below already comes up from there: a way back in a circle would lead nowhere.
void MyScreen::interruptLast() {
  if (IsCurrent()) return;
  MyScreen* const below = Canvas::gI().currentScreen();
  // Takes this screen out of the chain before it goes on top. With C over B over A, showing B
  // makes C point to A and B to C, so the way back is B, C, A and ends.
  for (MyScreen* each = below; each; each = each->lastScr)
    if (each->lastScr == this) each->lastScr = lastScr;
  lastScr = below;
}

// Gives the screen only if it can take things again and holds nothing now; one that still has its
// borrowed things must not take them twice.
static Coverable* bare(MyScreen& screen) {
  return screen.borrowed.isAny() ? nullptr : dynamic_cast<Coverable*>(&screen);
}

// Looks down through screens that only lie over others, and stops at the first that does not.
static bool isBareBelow(const MyScreen& screen) {
  return screen.isOver && screen.lastScr && (bare(*screen.lastScr) || isBareBelow(*screen.lastScr));
}

// What lies below it comes first: it stays under it.
static void comeBackTo(MyScreen& screen) {
  if (isBareBelow(screen)) comeBackTo(*screen.lastScr);
  screen.SetCurrent();
  // Asked after SetCurrent(), since showing a screen may end what others hold, and taken again
  // only then.
  if (Coverable* const covered = bare(screen)) covered->takeAgain();
}

void MyScreen::backToLast() {
  // The link is cleared before going back, so a later showing starts with a new one.
  if (MyScreen* const last = std::exchange(lastScr, nullptr)) comeBackTo(*last);
}

bool MyScreen::IsCurrent() const { return ScreenManager::gI().GetCurrent() == this; }

void MyScreen::show() {
  SetCurrent();
  InitUI();
  reach(Moment::ScreenJoystick);
  Canvas::gI().isPointerClick = false;
  reach(Moment::ScreenCharacter);
  Main::gI().UnloadUnusedAssets();
}

// Unlike show(), this leaves out InitUI() and the joystick, and reaches the moment in which the
// character is kept.
void MyScreen::showNoResetMirel() {
  SetCurrent();
  Canvas::gI().isPointerClick = false;
  reach(Moment::ScreenCharacterKept);
  Main::gI().UnloadUnusedAssets();
}

void MyScreen::FadeIn() {
  // Set before the check, so a showing that must wait for the object or the loading is not lost.
  fading = true;
  if (!objScreen || MsgPopup::gI().typeLoading) return;  // `update` tries again
  MenuMain::end();
  objScreen->setActive(true);
  fading = false;
  if (isPaintMoney)
    ResGame::gI().ShowResMoney();
  else if (isPaintMoneyExtend)
    ResGame::gI().ShowResMoneyExt();
}

void MyScreen::FadeOut() {
  if (objScreen) objScreen->setActive(false);
  ResGame::gI().HideResMoney();
}

void MyScreen::update() {
  reach(Moment::ScreenStep);
  // A current screen whose object was hidden is brought back here, but not while a dialog is open.
  bool hidden = IsCurrent() && objScreen && !objScreen->activeSelf() && !Canvas::gI().currentDialog;
  if (fading || hidden) FadeIn();
}

void MyScreen::updateFunction() { reach(Moment::ScreenFrame); }

// True says that the back key was used up by closing the chat line, so the caller can tell whether
// to go further back.
bool MyScreen::goBack() {
  ChatTextField& line = ChatTextField::gI();
  const bool isOpen = line.isShow();
  if (isOpen) line.close();
  return isOpen;
}

void MyScreen::InitUI() { Hud::gI().InitUI(*this); }

void MyScreen::doPerformButton(int type) { Hud::gI().doPerformButton(type); }

void MyScreen::onChatFromMe(const std::string& text) { PublicChat::onChatFromMe(text); }

void MyScreen::sendChangeScreen() { GlobalService::gI().noteShop(noteKinds::Screen, IDscreen, IDmap); }
