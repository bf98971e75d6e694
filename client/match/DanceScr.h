#pragma once
#include <memory>
#include <optional>

#include "client/match/BubbleView.h"
#include "client/match/CouplesView.h"
#include "client/match/DanceMatch.h"
#include "client/match/PadView.h"
#include "client/match/Replay.h"
#include "client/match/ScoreRows.h"
#include "client/match/UIArrowBarDance.h"
#include "client/match/UIEffectDance.h"
#include "client/ui/MyScreen.h"
#include "client/ui/parts/MyButton.h"

// The screen of a match. It leads through it: loading, intro, dance, results, and back to where the players
// came from. What belongs to one match is DanceMatch.
class DanceScr : public MyScreen {
 public:
  static DanceScr& gI() { return engine::single<DanceScr>(); }
  DanceScr();

  std::unique_ptr<DanceMatch> match;  // none: nobody dances

  // It is seen, or goes on behind the chat that covers it.
  bool isCurrentMatch() const;
  static DanceMatch* running();  // that match, if there is one
  static bool isStartDance();    // or one is about to begin
  static void downloadMusicComplete(int16_t IDmusic);

  // --- In and out
  void LoadDataDance(DanceStart start, std::unique_ptr<Replay> replay = nullptr);  // and shows itself
  void startReplay(const RecordDance& record);
  void saveRecord();  // to be danced again
  void show() override;
  void clearAllData();  // all that a match has brought, also the screen itself; it may be none
  void backToRoom(bool isAlone = false);  // with everybody who is left
  void beKickByHost();                    // to the list of rooms, or from the arena to the town
  void BtnBack_Click() override;
  bool goBack() override;

  // --- Each step and each frame, also behind the chat
  void update() override;
  void updateFunction() override;
  void updateKey() override;
  void stepMatch();
  void frameMatch();

  // --- What the server tells
  void onLoaded(int32_t idPlayer);  // -1: everybody is
  void onState(const RecordKey& result);
  void OnCheckKeyPress(int measure, int position, int verdict);
  CouplesView* couples() const { return couplesView_.get(); }  // none: nobody dances in pairs
  void onFinishInfo(FinishDetail detail, const std::string& infoFinish);

  void onAction(int32_t IDuser, int16_t action);  // a face that somebody makes
  void onPlayerLeave(int32_t IDuser);             // a dancer, who stays to be seen

  // --- What the player does. Gives whether it was of use.
  bool CommandAction(int index, int x, int y, int fingerID);
  void VRaction(int action);  // from what controls the split view

 private:
  void build();
  void bindButtons();
  void loadStep();
  void skipDance();
  void beginIntro();
  void endIntro();
  void play();
  void countIn();
  void moveDancers();
  int GetNextAnimAndKeyDance(int result);
  void report(int result);
  void tellOfFinish();
  void finish();
  void playSongOn() const;
  void showResults();
  void stepReplay();
  void pressAgain(const RecordKeyMain& key);
  void doBackReplay();  // to the list of rooms
  void cheer();
  bool wins(const Mirel& dancer) const;
  engine::TexturePtr watchWinner() const;
  void showPanels();
  void fitToWidth();
  void showSong();

  bool pressArrow(int index);
  int pressFinish();
  void showMiss(Mirel& dancer, int measure);
  void joinSong(int measure);
  void showRun(const Mirel& dancer, int numPerfect) const;
  bool isHeard(const Mirel& dancer) const;
  void showResult(Mirel& dancer, const RecordKey& result);

  void bindBubbles();
  void GetMultiInputBubble();
  void onJudged(const Bubbles::Judged& how);
  void record(RecordKeyMain key, bool isCheck = false);
  void record(int32_t IDuser, int16_t action);

  static constexpr int kPadFinger = 99;
  std::unique_ptr<UIArrowBarDance> arrowBar_;
  std::unique_ptr<Replay> replay_;  // none: it is danced now
  std::unique_ptr<ScoreRows> rows_;
  std::unique_ptr<UIEffectDance> effDance_;
  std::unique_ptr<BubbleView> bubbleView_;
  std::unique_ptr<PadView> pad_;
  std::unique_ptr<CouplesView> couplesView_;
  int shownSecond_ = -1;

 public:  // bound from the templates
  engine::Ref<engine::Object> goInvite, goBubble, goTopBtn, go321, goEff, goScoreTeam, Content;
  engine::Ref<engine::Picture> slider, count;
  engine::Ref<engine::Label> txtTime, txtBpm, redScore, blueScore;
  MyButton btnBack, btnChat, btnMsg, btnEmotion, btnScreenshot, btnCamera;
  engine::Ref<engine::Object> BoxmusicIntro;
  engine::Ref<engine::Label> txtIntroSongName, txtIntroBpm, txtIntroKhode, txtIntroCasi, txtIntroHint;
};
