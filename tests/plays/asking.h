#pragma once
#include "client/shell/Canvas.h"
#include "client/ui/MyScreen.h"

// Buttons of the display whose screens open with an answer of the server.
constexpr int kAsking[] = {MyScreen::BT_QUEST, MyScreen::BT_SHOPTRADE, MyScreen::BT_PROFILE,
                           MyScreen::BT_THANHTUU, MyScreen::BT_JOB};
inline void ask(int button) { Canvas::gI().currentScreen()->doPerformButton(button); }
