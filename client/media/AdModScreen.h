#pragma once
#include <cstdint>
#include <string>
#include <vector>

#include "client/ui/MyScreen.h"
#include "client/ui/parts/MyButton.h"

// What an advertisement lies on, with a button to leave it. Nothing in the game opens it.
class AdModScreen : public MyScreen {
 public:
  static AdModScreen& gI() { return engine::single<AdModScreen>(); }
  AdModScreen();
  void show() override;
  void updateKey() override {}
  bool goBack() override;
  void cancelViewAd();
  void close();

  MyButton btnCancel;
  engine::Ref<engine::Label> txtWait;
};

// What an ad network would tell it, and the server then hears.
class AdmodManager {
 public:
  static AdmodManager& gI() { return engine::single<AdmodManager>(); }

  enum Step { Cancelled, Loaded, Opened, LeftApplication, Closing, Closed };
  void on(Step step) const;
  void onFailedToLoad() const;

  void setUnitID(const std::string& IdBanner, const std::string& IdInterstital, const std::string& infoAds1);

  std::string adUnitIdBanner, adUnitIdInterstital;
  std::vector<std::string> infoAds;  // lines of at most 600 pixels
  int8_t curTypeAds = 0;
};
