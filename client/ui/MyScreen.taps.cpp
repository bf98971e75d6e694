// Places at the edges that keep taps from the world. They are older than the buttons and count in GUI units.
#include "client/ui/MyScreen.h"

#include "client/base/maps.h"
#include "client/media/VoiceRecordManager.h"
#include "client/shell/Canvas.h"
#include "client/shell/endTap.h"
#include "client/ui/display/BackgroundMusic.h"
#include "client/ui/display/Hud.h"
#include "client/ui/display/MusicPanel.h"
#include "client/world/Load.h"

namespace {

struct Place {
  int x, y, width, height;
};

struct Press {
  bool isKept = false;  // it began in one of the places
};

// All places share one Press. The first place that is hit clears isPointerDown, so later calls in
// the same step skip this branch and can't set isKept back to false. The release is then taken by
// whichever call comes next, wherever the finger is by then.
void keepTaps(const Place& place) {
  Canvas& canvas = Canvas::gI();
  bool& isKept = engine::single<Press>().isKept;
  if (canvas.isPointerDown && !canvas.isDrag) {
    isKept = canvas.isPointGui(place.x, place.y, place.width, place.height);
    if (isKept) canvas.isPointerDown = false;
  }
  if (!isKept || !canvas.isPointerRelease) return;
  isKept = false;
  endTap();
}

constexpr int kBox = 70;

}  // namespace

void MyScreen::updateKey() {
  if (isEnableMenuLeft) keepTaps({0, 0, 115, 70});
  // Begins 50 units inside the right edge and reaches 30 beyond it.
  if (isEnableMenuRight) keepTaps({Canvas::gI().w - 50, 100, 80, 90});
  if (!BackgroundMusic::gI().isEnableMusic) return;
  keepTaps({0, 100, 49, 84});
  if (MusicPanel::isAnyOpen()) keepTaps({57, 107, 280, 64});
}

void MyScreen::setTopButton() { Hud::gI().listTopButton = {BT_MSG, BT_QUEST, BT_TOPSV}; }

void MyScreen::updateKeyListButton() {
  const int count = int(Hud::gI().listTopButton.size());
  // With three buttons the places begin at 126, 206 and 286. The 10 units between them stay free.
  for (int i = 0; i < count; ++i) keepTaps({126 + 80 * i, 0, kBox, kBox});
  if (Load::gI().mapCurrent == maps::kHall) keepTaps({126 + 80 * count, 0, 80, 80});  // the idols' presents
}

void MyScreen::updateKeyChatButton() {
  const int right = Canvas::gI().w, bottom = Canvas::gI().h;
  // A step of 80 and a box of 70 make one place, from 300 to 150 units above the lower edge.
  if (kind == Kind::Dance) return keepTaps({right - 80, bottom - 300, kBox, 80 + kBox});
  keepTaps({right - 80, bottom - 80, kBox, kBox});
  if (!VoiceRecordManager::gI().serverChatVoice) return;
  keepTaps({right - 160, bottom - 80, kBox, kBox});
  if (Load::gI().mapCurrent == maps::kHall) keepTaps({right - 240, bottom - 80, kBox, kBox});
}
