#pragma once
#include <string>

#include "engine/core/Singles.h"
#include "engine/device/Ads.h"

// Videos that pay with a reward. The server says when one may be watched, hears each step of it, and gives
// the reward.
class RewardedAds {
 public:
  static RewardedAds& gI() { return engine::single<RewardedAds>(); }

  void init(const std::string& gameID, const std::string& videoPlacementId,
            const std::string& bannerPlacementId);
  static void playClip(std::function<void(bool isWhole)> ended);  // in a window, where no network shows one
  void showRewardVideo();
  void showBanner();
  void closeAds(const std::string& info);
  void update();  // each physics step

  int curTypeAds = 0;        // it goes with each step
  bool isShowVideo = false;  // one was asked for before the network was there

 private:
  enum Step { Loaded, Started, Watched, Skipped, Failed };
  void report(Step step) const;
  void load();
  void onLoaded(const std::string& placement) const;
  void onNotLoaded(engine::Ads::Trouble trouble) const;
  void onEnded(engine::Ads::End end) const;

  std::string gameID_ = "1234567", videoPlacementId_ = "video", bannerPlacementId_ = "bannerPlacement";
};
