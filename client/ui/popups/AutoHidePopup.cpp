/*
 * Shows a banner for a limited time and sends the player's answer to the server. start fills it
 * and runs closeAfter, which looks for a free spot on each frame and closes it at the end. The
 * button and the X go through answer, which remembers the question so that start can ignore it
 * when it comes again. Running out of time sends no answer.
 */
#include "client/ui/popups/AutoHidePopup.h"

#include <algorithm>

#include "client/net/GlobalService.h"
#include "client/net/Session.h"
#include "client/shell/Moment.h"
#include "client/texts/answers.h"
#include "client/texts/missions.h"
#include "client/ui/Showcase.h"
#include "engine/core/Loop.h"
#include "engine/core/Task.h"
#include "engine/ui/Input.h"
#include "engine/ui/Label.h"
#include "engine/ui/Rect.h"

using namespace engine;

static const Window<AutoHidePopup> window("/Popups/AutoHidePopup",
                                          {part("Text", &AutoHidePopup::text),
                                           part("BtnAction", &AutoHidePopup::btnAction),
                                           part("BtnClose", &AutoHidePopup::btnClose)});

// Leaving a place only hides the banner; a restart also forgets what was answered.
static const At left(Moment::PlaceLeft, [] { AutoHidePopup::gI().close(); });
static const At restart(Moment::RestartInfo, [] { AutoHidePopup::gI().clearData(); });

void AutoHidePopup::SetNewUI() {
  build(window);
  btnAction.SetActionOnClick([this] { answer(true); });
  btnClose.SetActionOnClick([this] { goBack(); });
}

void AutoHidePopup::start(int32_t ID, int step, const std::string& info, const std::string& cmdText,
                          float timeShow) {
  const bool acts = ID != -1;
  Question question{ID, step, info};
  if (!objPopup || (acts && question == answered_)) return;
  isAccepted_ = false;
  const bool isSame = isShown() && acts && question == question_;
  // The same question while it still shows only gets a new time; its text, button and place stay.
  if (isSame) return run(objPopup, closeAfter(timeShow));
  question_ = std::move(question);
  btnAction.SetActive(acts);
  btnAction.SetText(cmdText);

  constexpr float kBesideClose = 112, kBesideAction = 366, kAround = 40, kLeast = 120, kMost = 900;
  Rect& place = text->rect();
  Vec4 margins = place.offsets();
  margins.z = acts ? kBesideAction : kBesideClose;
  // The margin is set before the height is measured, as the width left for the text decides how
  // many lines it takes.
  place.setOffsets(margins);
  text->setText(info);
  // A text 50 high would give 90 and is raised to 120; one of 200 gives 240.
  objPopup->rect()->setHeight(std::clamp(text->preferredHeight() + kAround, kLeast, kMost));
  show();
  // A new banner looks for its spot afresh instead of starting from that of the last one.
  spot_ = {};
  run(objPopup, closeAfter(timeShow));
}

void AutoHidePopup::show() {
  objPopup->setLast();
  objPopup->setActive(true);
  input().moved(*objPopup);  // whoever tapped twice has not answered it yet
}

void AutoHidePopup::close() {
  if (objPopup) objPopup->setActive(false);
}

void AutoHidePopup::clearData() {
  close();
  answered_ = {};
}

void AutoHidePopup::goBack() {
  // A banner that asks nothing has no answer to send. After a yes, answer itself drops this no.
  if (question_.ID != -1) answer(false);
  close();
}

// Once: the banner stays after a yes. What is asked again on the way here is answered already.
void AutoHidePopup::answer(bool isAccept) {
  if (isAccepted_) return;
  GlobalService::gI().sendSVPopup(question_.ID, question_.step, isAccept);
  answered_ = question_;
  isAccepted_ = isAccept;
  // Until the session runs this, the same question is ignored; afterwards the server may ask it
  // again.
  Session::Game().mark([this] { answered_ = {}; });
}

void AutoHidePopup::findSpot() {
  constexpr float kBelow = 40;
  spot_.keep(*objPopup->rect(), kBelow);
}

Task AutoHidePopup::closeAfter(float time) {
  // Each start takes a new number. If a second banner makes it 2, the task that holds 1 ends at
  // its next frame and does not close the newer banner.
  const int own = ++showing_;
  const double end = loop().seconds() + time;
  while (own == showing_ && isShown() && loop().seconds() < end) {
    findSpot();
    co_await nextFrame();
  }
  if (own == showing_) close();
}

static const Showcase showcase("AutoHidePopup",
                               [] { AutoHidePopup::gI().start(1, 1, MyTT::bancomuonhuynv, MyTT::yes, 5); });
