#pragma once
#include <vector>

#include "client/ui/parts/MyButton.h"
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
  void destroy();  // also when there is none

 private:
  engine::Ref<engine::Object> objDialog_;

 public:  // bound from the template
  engine::Ref<engine::Object> panel, Content;
  engine::Ref<engine::Label> title, rankTitle, scoreTitle;
  MyButton OKBtn;
};
