/*
 * Shows one quiz question at a time and sends back the marked answer. A server message is read
 * into a Question, whose apply() hands it to setInfo(); that fills the panel and starts the
 * countdown. Taps on the answers only move the mark, while submit() closes the panel and sends
 * both ids with the marked index. It is called by a tap on the panel's own button or by the
 * countdown when the time has run out.
 */
#include "client/ui/popups/QuestionPopup.h"

#include "client/base/mSystem.h"
#include "client/net/Cmd_Message.h"
#include "client/net/GlobalMessageHandler.h"
#include "client/net/GlobalService.h"
#include "client/shell/Main.h"
#include "client/texts/answers.h"
#include "client/texts/buttons.h"
#include "client/texts/missions.h"
#include "client/ui/Showcase.h"
#include "client/ui/kinds.h"
#include "engine/core/Task.h"
#include "engine/ui/Button.h"
#include "engine/ui/Label.h"

using namespace engine;

static constexpr const char* kTemplate = "NewUI/Prefabs/QuestionPopup";

static const Binding<QuestionPopup> parts({kTemplate},
                                          {part("Bg/BackQuest/Question", &QuestionPopup::txtQuestion),
                                           part("Bg/BackQuest/Answer/Answer{}", &QuestionPopup::buttonAnswer),
                                           part("Bg/Time/Text", &QuestionPopup::txtTime),
                                           part("Bg/Point/Text", &QuestionPopup::txtPoint)});

void QuestionPopup::SetNewUI() {
  objPopup = instantiate(kTemplate, Main::gI().panelPopup.get());
  if (!objPopup) return;
  parts.bind(*this, *objPopup);
  objPopup->need<Button>().setOnClick([this] { submit(); });
  for (size_t i = 0; i < buttonAnswer.size(); ++i)
    buttonAnswer[i].SetActionOnClick([this, i] { click(int(i)); });
}

void QuestionPopup::setInfo(int32_t idQuestion, const std::string& question, int idAnswer,
                            const std::vector<std::string>& answer, int32_t time, int32_t point) {
  if (!objPopup) return;
  idQuestion_ = idQuestion;
  idAnswer_ = idAnswer;
  // Takes away the mark of the question before. If nobody taps an answer, -1 is sent and not an
  // old choice.
  click(-1);
  txtQuestion->setText(question);
  txtPoint->setText(std::to_string(point));
  for (size_t i = 0; i < buttonAnswer.size(); ++i) {
    buttonAnswer[i].SetActive(i < answer.size());
    // Index 0 becomes "A. ", index 3 "D. ". Buttons without an answer are hidden, and answers
    // beyond the four buttons are not shown.
    if (i < answer.size()) buttonAnswer[i].SetText(std::string(1, char('A' + i)) + ". " + answer[i]);
  }
  constexpr Vec2 kLeft{0, 0}, kMiddle{0.5f, 0};
  // The third button is centred when it is the last of three. The other case must be set too,
  // because the same button serves the next question.
  Rect& third = buttonAnswer[2].button->rect();
  third.setAnchor(answer.size() == 3 ? kMiddle : kLeft);
  third.setPivot(answer.size() == 3 ? kMiddle : kLeft);
  third.setAnchored(Vec2(0));
  show();
  run(objPopup, countDown(mSystem::currentTimeSecond() + time));
}

void QuestionPopup::click(int index) {
  indexButSelect_ = index;
  for (size_t i = 0; i < buttonAnswer.size(); ++i) buttonAnswer[i].setCheck(int(i) == index);
}

// Also while a message covers it.
Task QuestionPopup::countDown(int64_t end) {
  // Each countdown takes a number of its own. An older one sees in its next frame that asked_ has
  // moved on, and ends without sending anything.
  const int own = ++asked_;
  while (own == asked_ && objPopup->activeSelf()) {
    const int64_t left = end - mSystem::currentTimeSecond();
    // Zero is still shown: with 15 seconds the text runs from 15 down to 0, and the answer leaves
    // once the clock reads 16 more than at the start.
    if (left < 0) co_return submit();
    txtTime->setText(std::to_string(left));
    co_await nextFrame();
  }
}

void QuestionPopup::submit() {
  close();
  GlobalService::gI().sendAnswer(idQuestion_, idAnswer_, indexButSelect_);
}

// --- From the server

namespace {

struct Question {
  explicit Question(myReader& in)
      : id(in.ReadInt()), text(in.ReadUTF()), time(in.ReadByte()), points(in.ReadInt()) {
    idAnswer = in.ReadByte();
    for (int left = in.ReadByte(); left > 0; --left) answers.push_back(in.ReadUTF());
  }
  void apply() const { QuestionPopup::gI().setInfo(id, text, idAnswer, answers, time, points); }
  // The members are initialised in the order in which they stand here, so this is also the order
  // of reading. Moving id, text, time or points would misread the message.
  int32_t id;
  std::string text;
  int32_t time, points;
  int idAnswer = 0;
  std::vector<std::string> answers;
};

const GlobalMessageHandler::Rows rows{{Cmd_Message::QUESTION, questionKinds::Question, reads<Question>}};

}  // namespace

static const Showcase showcase("QuestionPopup", [] {
  QuestionPopup::gI().setInfo(1, "Which of these animals sleeps in the park?", 1,
                              {"The squirrel", "The duck", "The fox"}, 15, 10);
});
