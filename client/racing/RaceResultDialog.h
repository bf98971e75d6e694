#pragma once
#include <vector>

#include "engine/core/Singles.h"

struct ScorePlayer;

// The standings of a race. Once shown, they close by their button or after ten seconds, and then tell
// RaceScr.
class RaceResultDialog {
 public:
  static RaceResultDialog& gI() { return engine::single<RaceResultDialog>(); }

  void fill(const std::vector<ScorePlayer>& standings);  // the first one first; still hidden
  void show();
  bool isShown() const;
  void update();   // each physics step
  void destroy();  // also when there is none
};
