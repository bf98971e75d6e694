#pragma once
#include <deque>
#include <string>

#include "client/luck/Prize.h"
#include "client/luck/Turn.h"
#include "client/ui/MyScreen.h"
#include "client/ui/parts/MyButton.h"

namespace engine {
class ScrollView;
}
class UIRotateRoulet;

// A wheel of twelve prizes, with the news of who has won what. The server opens it, and says where the wheel
// stops.
class RouletScr : public MyScreen {
 public:
  static RouletScr& gI() { return engine::single<RouletScr>(); }
  RouletScr();

  void show() override;
  void update() override;
  void updateKey() override;
  bool goBack() override;
  void clearData();

  void setRouletTitle(const std::string& title);
  void setItemRoulet(Prizes list);
  void setHistRoulet(const std::string& notice);
  void setButtonTitle(const std::string& title, int num);
  void checkRouletItem(const std::string& info, int index);

  int numButtRoulet = 5;  // spins that are left
  bool isAuto = false, isSendAuto = false;
  bool isAutoX2 = false, isAutoX3 = false;

 private:
  void spin();
  void ask();
  void stop();
  bool hasTurns() const;  // who has none is told so
  void BtnAuto_Click();
  void BtnAutoX_Click(int times);
  void showAuto();
  void tellNews();
  void showHist(const std::string& notice);

  Turn turn_;
  int turnsBefore_ = 0;                 // when the last one was asked for
  std::deque<std::string> noticeHist_;  // still to be shown
  std::string noticeMain_;              // the own win, until the wheel stands
  int countHistRoulet_ = 0;             // lines since the panel was full

 public:  // bound from the template
  engine::Ref<UIRotateRoulet> wheel;
  engine::Ref<engine::Object> objTitle;
  engine::Ref<engine::Label> txtTitle, txtHistory, txtButton, txtNum;
  engine::Ref<engine::ScrollView> history;
  MyButton btnSpin, btnBack, btnAuto, btnX2, btnX3;
};
