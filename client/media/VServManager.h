#pragma once
#include <cstdint>

#include "client/ui/Borrowed.h"
#include "engine/core/Object.h"

// Looks for an advertisement, again and again, and shows it when the player has nothing else open. That is
// what an edition with advertisements would need: this one has no network that sends any, and never starts
// it.
class VServManager : public engine::Behaviour {
 public:
  static VServManager& gI();  // the one of the scene, or a new one

  void created() override;
  void frame() override;

  void catchIntertitialAds();
  void showIntitialAds();
  void closeIntitialAds();
  bool checkIsCatchAds() const { return isCacheAds; }
  void resetRetryCachaAds();

  // What such a network would tell.
  enum Event {
    Cached = 1,
    VideoCompleted,
    OverlayPresents,
    OverlayDismisses,
    AdLoaded,
    CacheFailed,
    LoadFailed,
    VideoInterrupted,
    VideoFailed
  };
  void on(Event event);
  // A question whether to see one.
  void accept();
  void cancel();

  int8_t curTypeAds = 13;
  int numberAdsShow = 0;
  bool isFailCatchAds = false, isCacheAds = false, retryCacheAds = false;
  bool onQuest = false;         // one shows as soon as the player is free
  float timeRetryCacheAds = 0;  // seconds since the last try
  int timeCatchAds = 0;         // tries

 private:
  void tryToCache();
  void drop();
  Borrowed music_;
};
