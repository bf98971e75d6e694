/*
 * Keeps the state of a search for an advertisement and of its showing. `catchIntertitialAds`
 * starts the search, `frame` repeats it after each pause until one is cached or the tries run out,
 * and `on` takes in the events and passes them to the server. Showing and closing both end the
 * search, and between them the music is held in `music_`.
 */
#include "client/media/VServManager.h"

#include "client/home/HouseScr.h"
#include "client/net/GlobalService.h"
#include "client/shell/Canvas.h"
#include "client/social/QuestSrc.h"
#include "client/texts/money.h"
#include "client/ui/popups/InfoPopup.h"
#include "client/world/GameScr.h"
#include "client/world/borrow.h"
#include "engine/core/Loop.h"
#include "engine/device/Device.h"

using namespace engine;

static constexpr int8_t kInterstitial = 13, kQuestion = 15;

static bool isAndroid() { return device().platform == "Android"; }

static Ref<VServManager>& registered() {
  struct Registered {
    Ref<VServManager> manager;
  };
  return single<Registered>().manager;
}

VServManager& VServManager::gI() {
  // `add` has to run `created` at once, as that fills the reference which the next line follows.
  if (!registered()) Object::make("VServManager").add<VServManager>();
  return *registered();
}

void VServManager::created() { registered() = this; }

// --- Looking for one

void VServManager::drop() {
  isCacheAds = false;
  if (isAndroid()) timeCatchAds = 0;  // so that it never gives up there
}

void VServManager::tryToCache() {
  if (!isAndroid() && device().platform != "iOS") return;
  drop();
  ++timeCatchAds;
}

void VServManager::catchIntertitialAds() {
  curTypeAds = kInterstitial;
  // A search that is under way keeps its count and its pause.
  if (isCacheAds || retryCacheAds) return;
  retryCacheAds = true;
  tryToCache();
}

void VServManager::resetRetryCachaAds() {
  retryCacheAds = false;
  timeCatchAds = 0;
  timeRetryCacheAds = 0;
}

static bool isFree() {
  const Canvas& canvas = Canvas::gI();
  if (QuestSrc::gI().IsCurrent()) return true;
  return (HouseScr::gI().IsCurrent() || GameScr::gI().IsCurrent()) && !canvas.currentPopup &&
         !canvas.currentDialog;
}

void VServManager::frame() {
  constexpr float kPause = 30;
  constexpr int kMost = 5;
  if (isCacheAds) {
    if (onQuest && isFree()) showIntitialAds();
    resetRetryCachaAds();
  }
  // The time grows only while a search runs. On a platform other than Android and iOS `tryToCache`
  // does nothing, so the count rises by one every 30 seconds, and the sixth pause ends the search.
  if (!retryCacheAds || (timeRetryCacheAds += loop().frameSeconds()) <= kPause) return;
  timeRetryCacheAds = 0;
  if (++timeCatchAds <= kMost) return tryToCache();
  isFailCatchAds = true;
  closeIntitialAds();
  InfoPopup::gI().startOK(MyTT::HienTaiKoCoQC);
}

// --- Showing it

void VServManager::showIntitialAds() {
  // What an earlier showing still holds goes back first, so there is one pause of the music to
  // undo.
  music_.giveBack();
  pauseMusic(music_);
  isFailCatchAds = false;
  ++numberAdsShow;
  curTypeAds = kInterstitial;
  // The cached one is used up by this; without one, a new try is made.
  isCacheAds ? drop() : tryToCache();
  onQuest = false;
  resetRetryCachaAds();
}

void VServManager::closeIntitialAds() {
  curTypeAds = kInterstitial;
  drop();
  onQuest = false;
  resetRetryCachaAds();
  music_.giveBack();
}

void VServManager::on(Event event) {
  if (event == Cached) isCacheAds = true;
  if (event == CacheFailed) isCacheAds = false;
  // Reported before the closing below, which sets the type anew.
  GlobalService::gI().sendAdmodInfo(curTypeAds, event);
  if (event != VideoCompleted) return;
  closeIntitialAds();
  if (QuestSrc::gI().IsCurrent()) QuestSrc::gI().requestInfoDetailQuest();
}

void VServManager::accept() {
  InfoPopup::gI().end();
  showIntitialAds();
}

void VServManager::cancel() {
  InfoPopup::gI().end();
  // The 0 stands apart from the events, which begin at 1.
  GlobalService::gI().sendAdmodInfo(kQuestion, 0);
}
