/*
 * Fades one picture over the screen to black, runs an action there and fades out again.
 * startFadeIn() or FadeTo() sets the state, step() moves the alpha by a tenth each time until it
 * is Idle, and paint() shows it.
 */
#include "client/ui/popups/FadeScreen.h"

#include <utility>

#include "client/shell/Moment.h"
#include "engine/core/clipTargets.h"

void FadeScreen::startFadeIn(Command::Action whenBlack) {
  fadeAction_ = std::move(whenBlack);
  color = {0, 0, 0, 0};
  fade = In;
  paint();
}

// The action is dropped without being run, and the fade turns round at the darkness it has
// reached.
bool FadeScreen::giveUp() {
  if (fade != In) return false;
  fadeAction_ = {};
  fade = Out;
  return true;
}

static const At restart(Moment::RestartScreens, [] { FadeScreen::gI().giveUp(); });

void FadeScreen::FadeTo(engine::Color to) {
  color = to;
  fade = Out;
  paint();
}

void FadeScreen::step() {
  if (fade == Idle) return;
  if (fade == In && color.a < 1) {
    color.a += 0.1f;
  } else if (fade == In) {
    color.a = 1;
    fade = Out;  // before the action, which may start the next fade
    // Emptied before the call, so that an action stored by a new startFadeIn() survives.
    if (auto action = std::exchange(fadeAction_, {})) action();
  } else if (color.a > 0.1f) {
    color.a -= 0.1f;
  } else {
    color.a = 0;
    fade = Idle;
  }
  paint();
}

void FadeScreen::paint() {
  if (!fadeBg_) fadeBg_ = engine::scene().find("/Canvas/FadeBg");
  if (!fadeBg_) return;
  if (auto* picture = fadeBg_->get<engine::ColorTarget>()) picture->setColor(color);
}
