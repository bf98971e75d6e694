/*
 * Puts a question from the server on the screen and sends back which answer was tapped. Question
 * reads the message and passes it to startQuestCafe(), which stores everything before it shows the
 * popup, as InitUI() fills the texts and buttons from those fields. answer() returns the id and
 * step just as they came, with the index of the chosen answer.
 */
#include "client/social/PopupQuestSv.h"

#include "client/base/myReader.h"
#include "client/net/Cmd_Message.h"
#include "client/net/GlobalMessageHandler.h"
#include "client/net/GlobalService.h"
#include "client/ui/Showcase.h"
#include "engine/ui/Button.h"
#include "engine/ui/Label.h"
#include "engine/ui/Rect.h"

static const Window<PopupQuestSv> window("/Popups/PopupQuestSv",
                                         {part("Bg/Info", &PopupQuestSv::txtInfo),
                                          part("Bg/Sign/Text", &PopupQuestSv::txtSign),
                                          part("Bg/Bot/BtnLeft", &PopupQuestSv::btnLeft),
                                          part("Bg/Bot/BtnRight", &PopupQuestSv::btnRight)});

void PopupQuestSv::SetNewUI() {
  if (!build(window)) return;
  btnRight.SetActionOnClick([this] { answer(0); });
  btnLeft.SetActionOnClick([this] { answer(1); });
}

void PopupQuestSv::startQuestCafe(int32_t id, int8_t step, const std::string& text,
                                  const std::vector<std::string>& answers) {
  // InitUI() reads the first answer without a check and there are two buttons, so any other number
  // of answers is dropped before the stored question is touched.
  if (answers.empty() || answers.size() > 2) return;
  idQuest_ = id;
  lvlPopup_ = step;
  text_ = text;
  answers_ = answers;
  show();
}

// The first answer is the one at the right.
void PopupQuestSv::InitUI() {
  constexpr float kBeside = 138, kWide = 250, kAlone = 350;
  const bool hasTwo = answers_.size() == 2;
  txtInfo->setText(text_);
  txtSign->setText(hasTwo ? "?" : "\uf004");  // a heart of the icon font
  btnRight.SetText(answers_[0]);
  // With two answers the right button stands at 138 and is 250 wide, beside the left one. A single
  // answer moves it to 0 and widens it to 350.
  btnRight.button->rect().setAnchoredX(hasTwo ? kBeside : 0);
  btnRight.button->rect().setWidth(hasTwo ? kWide : kAlone);
  btnLeft.SetActive(hasTwo);
  if (hasTwo) btnLeft.SetText(answers_[1]);
}

void PopupQuestSv::answer(int choice) {
  close();
  GlobalService::gI().confirmQuest(idQuest_, lvlPopup_, choice);
}

namespace {

struct Question {
  // Members are initialised in the order of their declaration, so id, step and text must stay
  // declared in the order in which the message holds them. A count of zero or less reads no
  // answers, and startQuestCafe() then shows nothing.
  explicit Question(myReader& in) : id(in.ReadInt()), step(in.ReadSByte()), text(in.ReadUTF()) {
    for (int left = in.ReadSByte(); left > 0; --left) answers.push_back(in.ReadUTF());
  }
  void apply() const { PopupQuestSv::gI().startQuestCafe(id, step, text, answers); }
  int32_t id;
  int8_t step;
  std::string text;
  std::vector<std::string> answers;
};

const GlobalMessageHandler::Rows rows{{Cmd_Message::QUEST_CAFE, reads<Question>}};

const Showcase showcases[]{
    {"PopupQuestSv",
     [] {
       PopupQuestSv::gI().startQuestCafe(1, 1, "A strawberry cake has gone.\nWhat have you seen?",
                                         {"A red hat", "Nothing"});
     }},
    {"PopupQuestSv.one", [] { PopupQuestSv::gI().startQuestCafe(1, 2, "Thank you!", {"You're welcome"}); }}};

}  // namespace
