/*
 * Shows a waiting text with a button to cancel, and tells the server how an advertisement fares.
 * cancelViewAd() reports Cancelled and then closes, while on() closes for Closing and Closed and
 * then reports. close() itself reports nothing, so the two cannot call each other in a circle.
 */
#include "client/media/AdModScreen.h"

#include "client/base/HDFont.h"
#include "client/media/GGAnalyticsManager.h"
#include "client/net/GlobalService.h"
#include "client/shell/Main.h"
#include "client/texts/buttons.h"
#include "client/texts/waiting.h"
#include "client/ui/Showcase.h"
#include "client/ui/Window.h"
#include "engine/ui/Label.h"

static const Window<AdModScreen> window("/Scrs/AdModScr", {part("BtnCancel", &AdModScreen::btnCancel),
                                                           part("Bg/Text", &AdModScreen::txtWait)});
static const Showcase showcase("AdModScreen", [] { AdModScreen::gI().show(); });

AdModScreen::AdModScreen() {
  isOver = true;
  objScreen = window.make(*this, Main::gI().panelGeneral.get());
  btnCancel.SetActionOnClick([this] { cancelViewAd(); });
}

void AdModScreen::show() {
  GGAnalyticsManager::LogScreen("ADMOD SCREEN");
  // close() relies on what is remembered here for its way back, so when this declines, nothing is
  // shown.
  if (!rememberLast()) return;
  btnCancel.SetText(MyTT::cancel);
  txtWait->setText(MyTT::pleaseWait);
  showNoResetMirel();
}

bool AdModScreen::goBack() {
  cancelViewAd();
  return true;
}

void AdModScreen::cancelViewAd() {
  AdmodManager::gI().on(AdmodManager::Cancelled);
  close();
}

void AdModScreen::close() {
  // Closing and Closed both lead here; once the first has gone back, the second finds another
  // screen current and does nothing.
  if (IsCurrent()) backToLast();
}

// --- The network

void AdmodManager::on(Step step) const {
  if (step == Closing || step == Closed) AdModScreen::gI().close();
  GlobalService::gI().sendAdmodInfo(curTypeAds, step);
}

void AdmodManager::onFailedToLoad() const {
  AdModScreen::gI().cancelViewAd();
  on(Cancelled);
}

void AdmodManager::setUnitID(const std::string& IdBanner, const std::string& IdInterstital,
                             const std::string& infoAds1) {
  constexpr int kWidth = 600;
  adUnitIdBanner = IdBanner;
  adUnitIdInterstital = IdInterstital;
  // An empty text leaves the earlier lines in place, though both ids have been taken over by then.
  if (infoAds1.empty()) return;
  infoAds = HDFont().splitFontBStrInLine(infoAds1, kWidth);
}
