#include "client/ui/popups/AutoHidePopup.h"

#include <algorithm>

#include "client/net/GlobalService.h"
#include "client/shell/Main.h"
#include "client/texts/answers.h"
#include "client/texts/missions.h"
#include "client/ui/Showcase.h"
#include "engine/core/Task.h"
#include "engine/ui/Label.h"
#include "engine/ui/Rect.h"

using namespace engine;

static const Window<AutoHidePopup> window("/Popups/AutoHidePopup",
                                          {part("Text", &AutoHidePopup::text),
                                           part("BtnAction", &AutoHidePopup::btnAction),
                                           part("BtnClose", &AutoHidePopup::btnClose)});

void AutoHidePopup::SetNewUI() { build(window); }

void AutoHidePopup::start(int32_t ID, int step, const std::string& info, const std::string& cmdText,
                          float timeShow) {
  if (!objPopup) return;
  const bool acts = ID != -1;
  btnAction.SetActive(acts);
  btnAction.SetText(cmdText);
  btnAction.SetActionOnClick([=] { GlobalService::gI().sendSVPopup(ID, step, true); });
  btnClose.SetActionOnClick([=, this] {
    if (acts) GlobalService::gI().sendSVPopup(ID, step, false);
    close();
  });

  constexpr float kBesideClose = 112, kBesideAction = 366, kAround = 40, kLeastHeight = 120;
  Rect& place = text->rect();
  Vec4 margins = place.offsets();
  margins.z = acts ? kBesideAction : kBesideClose;
  place.setOffsets(margins);
  text->setText(info);
  objPopup->rect()->setHeight(std::max(kLeastHeight, text->preferredHeight() + kAround));
  show();
  spot_ = {};
  findSpot();
  run(objPopup, closeAfter(timeShow));
}

void AutoHidePopup::findSpot() {
  constexpr float kBelow = 40;
  spot_.keep(*objPopup->rect(), kBelow);
}

// Also when a message has covered it meanwhile.
Task AutoHidePopup::closeAfter(float time) {
  const int own = ++showing_;
  co_await seconds(time);
  if (own == showing_) close();
}

static const Showcase showcase("AutoHidePopup",
                               [] { AutoHidePopup::gI().start(1, 1, MyTT::bancomuonhuynv, MyTT::yes, 5); });
