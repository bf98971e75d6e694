#pragma once
#include <functional>
#include <string>

#include "client/ui/Popup.h"
#include "client/ui/parts/HeldButtons.h"
#include "client/ui/parts/MyButton.h"

namespace engine {
class Label;
class ScrollView;
}  // namespace engine

struct Price;

// The one window for short messages, questions, questions with a quantity, a wait, and the terms of use.
// A new message takes the place of the one that shows.
class InfoPopup : public Popup {
 public:
  static InfoPopup& gI() { return engine::single<InfoPopup>(); }
  InfoPopup();

  void startOK(const std::string& info);
  void startOK(const std::string& info, Command::Action then);  // which closes it, if it shall close
  // What others tell and ask comes when the player is free, and stays until he has answered or it is over,
  // see whenFree. Back is a no.
  void tellOfOther(
      const std::string& info, std::function<void()> read = [] {});
  enum class Answers { AcceptOrCancel, YesOrNo };
  void askForOther(
      const std::string& question, std::function<void(bool agrees)> answer,
      std::function<bool()> isOver = [] { return false; }, Answers answers = Answers::AcceptOrCancel,
      std::function<bool()> mayCome = [] { return true; });
  void startYesNo(const std::string& info, CommandPtr yes);
  void start(const std::string& info, CommandPtr cent, CommandPtr lef);
  void start(const std::string& info, CommandPtr cent, bool canClickOutSide);
  void startWaiting();
  void startWaitingWithTime();  // says so when no answer comes within 5 s
  void endWaitTime();           // the answer is there
  void startEULA(const std::string& info);
  // Nothing else closes it or takes its place until `ok` is chosen: there is no way on without.
  void startMustAnswer(const std::string& info, Command::Action ok);
  void takeBack(const std::string& info);  // what it tells of is over
  void startOver();                        // with the client: nothing has to be answered any more
  void end();
  void confirm();  // with Enter, where there is only one answer

  // The cancel side of every question.
  struct IActionEnd : IAction {
    void perform() override { InfoPopup::gI().end(); }
  };

  // --- Questions with "accept" and "cancel". `accepted` runs when the window has closed.
  void ask(const std::string& question, Command::Action accepted);
  static constexpr int32_t kMostItems = 32767;  // requests count in 16 bits
  void askHowMany(const std::string& question, int32_t most, std::function<void(int32_t)> accepted);

  void startServerPopupURL(const std::string& msg, const std::string& url);  // without a text it asks nothing
  // For what is bought with an answer: who has too little money is told so.
  bool canPay(const Price& price, int64_t times = 1, bool withLocked = true);

  // --- Quantity, as decimal text in `txtSoluong`
  int32_t quantity() const;  // at least 1
  void BtnSub_Click(int32_t step);
  void BtnAdd_Click(int32_t step);

  void update() override;
  void close() override;
  void goBack() override;
  void interrupted() override;
  void SetNewUI() override;
  bool comesLate() const override { return true; }

  bool canClickOutSide = false;

 private:
  enum class Look { Message, Quantity, Terms };
  bool mayShow() const;
  void open(const std::string& info, const CommandPtr& cent, const CommandPtr& lef,
            Look look = Look::Message);
  void arrange();

  Look look_ = Look::Message;
  bool isWaitTime_ = false;
  std::string mustAnswer_;        // the text of what shows until it is answered; else empty
  std::function<void()> again_;   // what nobody has read yet comes again in the next place
  CommandPtr back_;               // what Back answers; none: it only closes
  std::function<bool()> isOver_;  // what somebody else has asked
  float timeWait_ = 5;
  int32_t maxCountItem_ = kMostItems;
  HeldButtons held_;

 public:  // bound from the template
  engine::Ref<engine::Object> rtBg, objSoluong, dots;
  engine::Ref<engine::Label> txtInfo, txtSoluong, txtTerms, txtSign, txtTitle;
  engine::Ref<engine::ScrollView> scroll;
  MyButton btnLeft, btnRight, buttonSub, buttonAdd;
};
