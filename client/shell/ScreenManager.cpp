#include "client/shell/ScreenManager.h"

#include "client/shell/Main.h"
#include "client/ui/MyScreen.h"

void ScreenManager::SetCurrent(MyScreen* screen) {
  if (curScreen) {
    curScreen->FadeOut();
    if (curScreen != lastScreen) lastScreen = curScreen;
  }
  curScreen = screen;
  if (screen && !screen->isOver) Borrowed::endAll(&screen->borrowed);
  if (auto& bubbles = Main::gI().chatpopupParent) bubbles->setActive(screen && screen->showsBubbles);
  if (!screen) return;
  screen->FadeIn();
  screen->OnShow();
}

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
