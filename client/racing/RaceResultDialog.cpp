/*
 * Builds the window with the standings of a race and gives it one row for each player. The order
 * is fill, which makes or reuses the window and leaves it hidden, then show, which only switches
 * it on. The OK button hides it and reports to RaceScr. The window is held in objDialog_, and the
 * methods check that first, so they can be called when there is none.
 */
#include "client/racing/RaceResultDialog.h"

#include <algorithm>

#include "client/match/ScorePlayer.h"
#include "client/racing/RaceRecordTeam.h"
#include "client/racing/RaceScr.h"
#include "client/racing/teams.h"
#include "client/shell/Main.h"
#include "client/texts/answers.h"
#include "client/texts/match.h"
#include "client/texts/racing.h"
#include "client/ui/Window.h"
#include "engine/text/letters.h"
#include "engine/ui/Label.h"
#include "engine/ui/Rect.h"

using namespace engine;

static const Window<RaceResultDialog> window(
    "/Vok/RaceResultDialog",
    {part("Bg", &RaceResultDialog::panel), part("Bg/ScrollViewRecord/Content", &RaceResultDialog::Content),
     part("Bg/KetquaUI", &RaceResultDialog::title), part("Bg/Titles/HangUI", &RaceResultDialog::rankTitle),
     part("Bg/Titles/DiemUI", &RaceResultDialog::scoreTitle), part("Bg/OKBtn", &RaceResultDialog::OKBtn)});

void RaceResultDialog::fill(const std::vector<ScorePlayer>& standings) {
  if (!objDialog_) objDialog_ = window.make(*this, Main::gI().panelGeneral.get());
  if (!objDialog_) return;
  objDialog_->setActive(false);
  // 0 is a win for red, -1 leaves the neutral title, and anything else is shown as a win for blue.
  const int winners = bestTeam(standings);
  title->setText(toUpper(winners == -1 ? MyTT::KetQua : winners == 0 ? MyTT::redWins : MyTT::blueWins));
  rankTitle->setText(toUpper(MyTT::hang));
  scoreTitle->setText(toUpper(MyTT::diem));
  OKBtn.SetText(MyTT::OK);
  OKBtn.SetActionOnClick([this] {
    // Hide before reporting: standingsClosed can end the race, whose cleanup destroys this window.
    objDialog_->setActive(false);
    RaceScr::gI().standingsClosed();
  });
  constexpr float kRow = 115, kAround = 300;
  constexpr size_t kSeen = 6;  // the others by scrolling
  // The panel grows up to six rows: three give 300 + 3 * 115 = 645, six or more give 990.
  panel->rect()->setHeight(kAround + kRow * float(std::min(standings.size(), kSeen)));
  // A reused window still has the rows of the last fill.
  Content->destroyChildren();
  for (size_t i = 0; i < standings.size(); ++i) {
    Object* const row = instantiate("NewUI/Prefabs/RaceRecordTeam", Content.get());
    if (!row) return;
    row->name = "Race_" + std::to_string(i);
    row->need<RaceRecordTeam>().SetInfo(standings[i], int(i));
  }
}

void RaceResultDialog::show() {
  if (objDialog_) objDialog_->setActive(true);
}

bool RaceResultDialog::isShown() const { return objDialog_ && objDialog_->active(); }

void RaceResultDialog::destroy() {
  if (objDialog_) objDialog_->destroy();
}
