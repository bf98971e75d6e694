#pragma once
#include <string>

#include "client/ui/MyButton.h"
#include "client/ui/Popup.h"

namespace engine {
class Label;
class ScrollView;
}  // namespace engine

// The one window for short messages, questions, questions with a quantity, a wait, and the terms of use.
// A new message takes the place of the one that shows.
class InfoPopup : public Popup {
 public:
  static InfoPopup& gI() { return engine::single<InfoPopup>(); }
  InfoPopup();

  void startOK(const std::string& info);
  void startOK(const std::string& info, Command::Action then);  // which closes it, if it shall close
  void startYesNo(const std::string& info, CommandPtr yes);
  void start(const std::string& info, CommandPtr cent, CommandPtr lef);
  void start(const std::string& info, CommandPtr cent, bool canClickOutSide);
  void startWaiting();
  void startWaitingWithTime();  // says so when no answer comes within 5 s
  void endWaitTime();           // the answer is there
  void startEULA(const std::string& info);
  // Nothing else closes it or takes its place until `ok` is chosen: there is no way on without.
  void startMustAnswer(const std::string& info, Command::Action ok);
  void end();

  // The cancel side of every question.
  struct IActionEnd : IAction {
    void perform() override { InfoPopup::gI().end(); }
  };

  // --- How many? The accept side reads the answer.
  static constexpr int32_t kMostItems = 32767;  // requests count in 16 bits
  void startQuantity(const std::string& info, CommandPtr cent, CommandPtr lef, int32_t most = kMostItems);
  int32_t quantity() const;  // at least 1
  void BtnSub_Click(int32_t step);
  void BtnAdd_Click(int32_t step);

  void update() override;
  void close() override;
  void SetNewUI() override;

  bool canClickOutSide = false;
  bool isLoadingFB = false;

 private:
  enum class Look { Message, Quantity, Terms };
  bool mayShow() const;
  void open(const std::string& info, const CommandPtr& cent, const CommandPtr& lef,
            Look look = Look::Message);
  void arrange(const std::string& info, Look look);
  void hold(bool& button);
  void release(bool& button, void (InfoPopup::*change)(int32_t));
  int32_t stepOfHold();

  bool isWaitTime_ = false, mustAnswer_ = false;
  float timeWait_ = 5;
  bool isSub_ = false, isAdd_ = false, isFirstValue_ = true;
  int32_t maxCountItem_ = kMostItems;
  int32_t held_ = -1;  // steps that a quantity button has been held; -1: none is

 public:  // bound from the template
  engine::Ref<engine::Object> rtBg, objSoluong;
  engine::Ref<engine::Label> txtInfo, txtSoluong, txtTerms;
  engine::Ref<engine::ScrollView> scroll;
  MyButton btnLeft, btnRight, buttonSub, buttonAdd;
};
