#pragma once
#include <array>
#include <functional>
#include <string>
#include <vector>

#include "client/match/ScorePlayer.h"
#include "client/ui/Dialog.h"
#include "client/ui/parts/MyButton.h"

// How a match has ended: places, scores and what was won, on pages. The order is the server's. It closes by
// itself after a while.
class ScoreScreenPopUp : public Dialog {
 public:
  static ScoreScreenPopUp& gI() { return engine::single<ScoreScreenPopUp>(); }
  enum Mode { NORMAL, COUPLE, GROUP };

  void setUpPaint(int mode, std::vector<ScorePlayer> list, std::string infoFinish);
  std::function<void()> whenClosed;  // by the player or by itself, once
  std::function<void()> saveRecord;  // none: a dance that is saved already is shown again

  engine::TexturePtr winner;  // dancing on; none: nobody is shown

  void show() override;
  void done() override;  // also when the match ends otherwise; then nobody is told
  void goBack() override { accept(); }
  void update() override;
  void SetNewUI() override;
  void InitUI() override;

 private:
  enum Page { PAIRS, REWARDS, JUDGEMENTS, PAGES };
  void accept();
  void nextPage();
  void MakeResult();
  void showTeamSums();
  void SetupUI();
  engine::Object* addRow(int place, bool isOwn);
  void addPairs();
  void addPair(int place, const ScorePlayer& first, const ScorePlayer& second);
  void addPlayer(int place, const ScorePlayer& player);

  int typeMode_ = NORMAL;
  std::vector<ScorePlayer> scorePlayer_;
  std::string infoFinish_;
  int indexScreen_ = REWARDS;
  float timeToQuit_ = 0;  // seconds until it closes

 public:  // bound from the template
  std::array<engine::Ref<engine::Object>, PAGES> ResultScr, tab;
  engine::Ref<engine::Object> panel, Content;
  engine::Ref<engine::Picture> Winner;
  engine::Ref<engine::Label> title, countdownText;
  std::array<engine::Ref<engine::Object>, 2> teamSums;
  MyButton SaveScoreBtn, OKBtn, NextBtn;
};
