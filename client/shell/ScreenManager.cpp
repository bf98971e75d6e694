/*
 * Switches between screens and passes the calls for the current one on to it. A switch fades the
 * old screen out, settles which borrowed things go back, and only then fades the new one in and
 * shows it. The screen left becomes lastScreen, so going back twice swaps the same two: from A to
 * B, back to A, then to B again.
 */
#include "client/shell/ScreenManager.h"

#include "client/shell/Main.h"
#include "client/ui/MyScreen.h"

// Under it, and under nothing that ends what lies below.
static bool goesOnUnder(const MyScreen& screen, const MyScreen* below) {
  // Follows lastScr only while the screens are overlays. The first one that isn't an overlay ends
  // the search, even if it has a lastScr itself.
  for (const MyScreen* each = &screen; each->isOver && each->lastScr; each = each->lastScr)
    if (each->lastScr == below) return true;
  return false;
}

void ScreenManager::SetCurrent(MyScreen* screen) {
  MyScreen* const left = curScreen;
  if (curScreen) {
    curScreen->FadeOut();
    if (curScreen != lastScreen) lastScreen = curScreen;
  }
  curScreen = screen;
  // A full screen that follows an overlay and still has things borrowed is being returned to. Only
  // the overlays in the chain give theirs back then; ending everything else is for a full screen
  // that is entered afresh.
  const bool hasGoneOn = screen && !screen->isOver && left && left->isOver && screen->borrowed.isAny();
  if (hasGoneOn)  // with all that its parts have borrowed
    for (MyScreen* each = left; each && each->isOver; each = each->lastScr) each->borrowed.giveBack();
  else if (screen && !screen->isOver)
    Borrowed::endAll(&screen->borrowed);
  else if (screen && left && left != screen && !goesOnUnder(*screen, left))
    left->borrowed.giveBack();
  // Comes before the return for null, so that having no screen hides the bubbles too.
  if (auto& bubbles = Main::gI().chatpopupParent) bubbles->setActive(screen && screen->showsBubbles);
  if (!screen) return;
  screen->FadeIn();
  screen->OnShow();
}

// Null entries are passed over, so without a current screen the answer is false even for a list
// that holds null.
bool ScreenManager::IsCurrent(std::initializer_list<const MyScreen*> screens) const {
  for (auto* each : screens)
    if (each && each == curScreen) return true;
  return false;
}

void ScreenManager::step() {
  if (curScreen) curScreen->update();
}

void ScreenManager::SetActiveCurScreen(bool active) {
  if (curScreen) active ? curScreen->FadeIn() : curScreen->FadeOut();
}

void ScreenManager::FadeOut() { SetActiveCurScreen(false); }
