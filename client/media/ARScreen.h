#pragma once
#include "client/ui/MyScreen.h"
#include "client/ui/parts/MyButton.h"

// The own character stands on a printed picture that the phone's camera sees. Only developers get there.
class ARScreen : public MyScreen {
 public:
  static ARScreen& gI() { return engine::single<ARScreen>(); }
  ARScreen();

  void loadAR();
  void loadARDance();   // the dancers of a match instead; once more ends it
  void reTrackingAR();  // another picture is in sight
  bool goBack() override;
  void InitUI() override {}
  void updateKey() override {}

  Borrowed stage;    // of the match
  MyButton btnBack;  // bound from the template
};
