/*
 * Runs the popup that tells, asks, counts, waits and shows the terms. The start and ask methods
 * wrap their callbacks in Commands and lead to open(), which resets what the last message left
 * behind and fills the template; arrange() then fits the card. back_, isOver_ and again_ belong to
 * the message on show, so a caller sets them after open(). While mustAnswer_ holds a text, other
 * messages are refused, and neither close() nor end() takes the popup away.
 */
#include "client/ui/popups/InfoPopup.h"

#include <algorithm>
#include <sstream>
#include <utility>

#include "client/base/Price.h"
#include "client/net/Answer.h"
#include "client/shell/Canvas.h"
#include "client/shell/Main.h"
#include "client/shell/Moment.h"
#include "client/texts/answers.h"
#include "client/texts/buttons.h"
#include "client/texts/buying.h"
#include "client/texts/connection.h"
#include "client/texts/inventory.h"
#include "client/texts/login.h"
#include "client/texts/menu.h"
#include "client/texts/missions.h"
#include "client/texts/money.h"
#include "client/texts/social.h"
#include "client/texts/waiting.h"
#include "client/ui/MyScreen.h"
#include "client/ui/Showcase.h"
#include "client/ui/parts/OutsidePanelClick.h"
#include "client/ui/parts/whenResized.h"
#include "client/ui/popups/MsgPopup.h"
#include "client/ui/popups/UIQuickMsgPopup.h"
#include "client/ui/popups/whenFree.h"
#include "engine/core/Loop.h"
#include "engine/device/Browser.h"
#include "engine/text/letters.h"
#include "engine/text/richText.h"
#include "engine/ui/Button.h"
#include "engine/ui/Label.h"
#include "engine/ui/ScrollView.h"
#include "engine/ui/spaces.h"

using namespace engine;

static const Window<InfoPopup> window(
    "/Popups/InfoPopup",
    {part("Bg", &InfoPopup::rtBg), part("Bg/Info", &InfoPopup::txtInfo),
     part("Bg/Sign/Text", &InfoPopup::txtSign), part("Bg/Sign/Dots", &InfoPopup::dots),
     part("Bg/Title", &InfoPopup::txtTitle), part("Bg/ScrollView", &InfoPopup::scroll),
     part("Bg/ScrollView/Content", &InfoPopup::txtTerms), part("Bg/Bot/BtnLeft", &InfoPopup::btnLeft),
     part("Bg/Bot/BtnRight", &InfoPopup::btnRight), part("Bg/Soluong", &InfoPopup::objSoluong),
     part("Bg/Soluong/TextSoluong", &InfoPopup::txtSoluong), part("Bg/Soluong/BtnSub", &InfoPopup::buttonSub),
     part("Bg/Soluong/BtnAdd", &InfoPopup::buttonAdd)});

static const At restart(Moment::RestartInfo, [] { InfoPopup::gI().startOver(); });

static CommandPtr closing(const std::string& caption) {
  return std::make_shared<Command>(caption, std::make_shared<InfoPopup::IActionEnd>());
}

// --- Showing

InfoPopup::InfoPopup() { SetNewUI(); }

void InfoPopup::SetNewUI() {
  if (!build(window)) return;
  whenResized(*objPopup, [this] { arrange(); });
  // A held button gives a signed amount. BtnSub_Click() takes a positive step, so the sign is
  // turned: -10 becomes a step of 10 down.
  held_.bind(buttonSub, buttonAdd, [this](int32_t by) { by < 0 ? BtnSub_Click(-by) : BtnAdd_Click(by); });
}

// What answers something that Back has called back is told, but covers nothing. Without a text it only ends
// a wait.
void InfoPopup::startOK(const std::string& info) {
  // The dots show only on a popup without buttons, so this ends a wait and leaves a real message
  // alone.
  if (info.empty()) return isCurrent() && dots->activeSelf() ? end() : void();
  if (Answer::isRecalled()) return addQuickMsg(info);
  if (!mayShow()) return;
  start(info, closing(MyTT::OK), true);
  // Set after start(), because open() clears it. If something interrupts the message, it comes
  // again through tellOfOther() once the way is free.
  again_ = [this, info] { tellOfOther(info); };
}

void InfoPopup::startOK(const std::string& info, Command::Action then) {
  // No end() is added here, unlike in ask(), so an action that should close the popup has to do
  // that itself.
  start(info, std::make_shared<Command>(MyTT::OK, std::move(then)), true);
}

void InfoPopup::startYesNo(const std::string& info, CommandPtr yes) {
  start(info, std::move(yes), closing(MyTT::no));
}

void InfoPopup::start(const std::string& info, CommandPtr cent, CommandPtr lef) {
  // Leaves canClickOutSide as it is; askForOther() counts on that when it clears it first.
  if (mayShow()) open(info, cent, lef);
}

void InfoPopup::start(const std::string& info, CommandPtr cent, bool outside) {
  if (!mayShow()) return;
  // open() reads this to decide whether the backdrop can be tapped, so it has to be set first.
  canClickOutSide = outside;
  open(info, cent, nullptr);
}

// A message is read anywhere, but nobody agrees to what he has turned away from.
void InfoPopup::ask(const std::string& question, Command::Action accepted) {
  if (Answer::isLate()) return;
  // The popup ends before the action runs. The other way round, end() would close whatever popup
  // the action had just opened.
  auto accept = [this, accepted = std::move(accepted)] {
    end();
    accepted();
  };
  start(question, std::make_shared<Command>(MyTT::chapnhan, accept), closing(MyTT::huybo));
}

void InfoPopup::tellOfOther(const std::string& info, std::function<void()> read) {
  // Without a text there is nothing to wait for, and what should follow the reading runs at once.
  if (info.empty()) return read();
  const auto close = std::make_shared<Command>(MyTT::OK, [this, info, read = std::move(read)] {
    isAnswered(info);
    end();
    read();
  });
  whenFree(info, [=, this] {
    start(info, close, true);
    // open() has set back_ to nothing, as there is no left button. With this, Back counts as
    // having read the message and runs the same steps as OK.
    back_ = close;
  });
}

void InfoPopup::askForOther(const std::string& question, std::function<void(bool)> answer,
                            std::function<bool()> isOver, Answers answers, std::function<bool()> mayCome) {
  const auto button = [&](const std::string& caption, bool agrees) {
    return std::make_shared<Command>(caption, [=, this] {
      isAnswered(question);
      end();
      answer(agrees);
    });
  };
  const bool isYesNo = answers == Answers::YesOrNo;
  const CommandPtr yes = button(isYesNo ? MyTT::yes : MyTT::chapnhan, true),
                   no = button(isYesNo ? MyTT::no : MyTT::huybo, false);
  // Everything is captured by value, since whenFree() may call this after askForOther() has
  // returned. Back refuses, because the left button's command becomes back_.
  const auto show = [=, this] {
    canClickOutSide = false;  // a stray tap is no answer
    start(question, yes, no);
    // open() has just cleared isOver_, so it can be set only now. From here on update() takes the
    // question away once it is over, without calling answer.
    isOver_ = isOver;
  };
  whenFree(question, show, isOver, std::move(mayCome));
}

void InfoPopup::askHowMany(const std::string& question, int32_t most, std::function<void(int32_t)> accepted) {
  // Checked here and not only on the way to open(), so that a refused question doesn't change the
  // upper limit of one that is on show.
  if (!mayShow() || Answer::isLate()) return;
  auto accept = [this, accepted = std::move(accepted)] {
    // The number is read before the popup ends, because a message opened by accepted() sets it
    // back to 1.
    const int32_t count = quantity();
    end();
    accepted(count);
  };
  // A limit of zero or less becomes 1, the lowest number the buttons can reach.
  maxCountItem_ = std::clamp(most, 1, kMostItems);
  open(question, std::make_shared<Command>(MyTT::chapnhan, accept), closing(MyTT::huybo), Look::Quantity);
}

void InfoPopup::startServerPopupURL(const std::string& msg, const std::string& url) {
  const auto open = [url] { browser().open(url); };
  if (msg.empty()) return open();
  // ask() checks the same, but returns without a word. Without this line again_ would be set for a
  // question that was never shown.
  if (Answer::isLate() || !mayShow()) return;
  ask(msg, open);
  again_ = [=, this] {
    askForOther(msg, [open](bool agrees) {
      if (agrees) open();
    });
  };
}

bool InfoPopup::canPay(const Price& price, int64_t times, bool withLocked) {
  // The player is told here when the purse isn't enough, so a caller only has to stop on false.
  const bool can = price.canPay(Canvas::gI().purse, times, withLocked);
  if (!can) startOK(MyTT::bankodutien);
  return can;
}

void InfoPopup::startEULA(const std::string& info) {
  if (mayShow()) open(info, closing(MyTT::OK), nullptr, Look::Terms);
}

void InfoPopup::startMustAnswer(const std::string& info, Command::Action ok) {
  // A second one is dropped while the first stands. mayShow() isn't asked, so this message also
  // comes up where others are held back during loading.
  if (!mustAnswer_.empty()) return;
  auto answer = [this, ok = std::move(ok)] {
    // Cleared before ok() runs, as end() and close() do nothing while it is set.
    mustAnswer_.clear();
    ok();
  };
  canClickOutSide = false;
  open(info, std::make_shared<Command>(MyTT::OK, answer), nullptr);
  mustAnswer_ = info;
}

void InfoPopup::takeBack(const std::string& info) {
  // Compares the text, so that only the very message that was meant goes away. It is cleared
  // before close(), which would refuse otherwise.
  if (mustAnswer_ != info) return;
  mustAnswer_.clear();
  close();
}

void InfoPopup::startOver() {
  // A restart gives up even a message that must be answered.
  mustAnswer_.clear();
  end();
}

// A message that may not show takes no slot, so that the loading view goes on.
bool InfoPopup::mayShow() const {
  const MyScreen* screen = Canvas::gI().currentScreen();
  const bool loadingDance = MsgPopup::gI().typeLoading && screen && screen->loadsWithoutMessages;
  return mustAnswer_.empty() && !loadingDance;
}

void InfoPopup::open(const std::string& info, const CommandPtr& cent, const CommandPtr& lef, Look look) {
  show();
  if (!objPopup) return;
  auto& backdrop = objPopup->need<Button>();
  // The handler of an earlier message that could be tapped away would otherwise still be there on
  // one that can't.
  backdrop.clearOnClick();
  if (canClickOutSide) backdrop.setOnClick([this] { OutsidePanelClick(objPopup, Beside::Popup); });

  constexpr float kBeside = 138;
  const auto set = [](MyButton& button, const CommandPtr& command, float x) {
    button.SetActive(command != nullptr);
    if (!command) return;
    button.SetText(command->caption);
    // The lambda holds its own share of the command, which keeps it alive as long as the button
    // may be clicked.
    button.SetActionOnClick([command] { command->perform(); });
    button.button->rect().setAnchoredX(x);
  };
  set(btnRight, cent, lef ? kBeside : 0);
  set(btnLeft, lef, -kBeside);

  // Two buttons make a question, one a message, and none a wait with its dots.
  txtSign->setText(lef ? "?" : cent ? "!" : "");
  dots->setActive(!lef && !cent);

  isWaitTime_ = false;  // this is the answer
  // Back does what the left button does, unless the caller sets another command once open() has
  // returned.
  back_ = lef;
  isOver_ = nullptr;
  again_ = nullptr;
  held_.letGo();
  txtSoluong->setText("1");
  // The text and the look have to be in place before arrange(), which measures the one and chooses
  // the sizes by the other.
  txtInfo->setText(info);
  look_ = look;
  arrange();
  scroll->scrollTo(Vec2(0));
  objPopup->setActive(true);
}

// The number of each paragraph stands out.
static std::string withNumbers(const std::string& text) {
  std::string shown;
  std::istringstream lines(text);
  for (std::string line; std::getline(lines, line); shown += harmless(line) + '\n') {
    const size_t end = line.find_first_not_of("0123456789");
    // A line counts as numbered only when digits at its start are followed by a dot. In "12. Text"
    // end is 2, so "12." gets the colour and " Text" is left. On continue the loop's step still
    // adds the line whole.
    if (end == 0 || end == line.npos || line[end] != '.') continue;
    shown += "<color=#6d4df2>" + line.substr(0, end + 1) + "</color>";
    line.erase(0, end + 1);
  }
  return shown;
}

// The card is as high as its text and what stands below that.
void InfoPopup::arrange() {
  constexpr float kEnd = 20, kBelowSign = 80, kAround = 44, kButtons = 160, kStepper = 132, kEdge = 48,
                  kWidest = 1350;
  Rect& text = txtInfo->rect();
  Rect& background = *rtBg->rect();
  // In the units of the template, so that it can be compared with the card's height.
  const Vec2 screen = screenSize() / pixelsPerUnit();

  const bool counts = look_ == Look::Quantity;
  objSoluong->setActive(counts);
  const bool hasButtons = btnRight.activeSelf() || btnLeft.activeSelf();
  const float below = (hasButtons ? kButtons : kEnd) + (counts ? kStepper : 0);
  const float least = counts ? 580 : hasButtons ? 500 : 300;
  // The width, the margins and the text size come before the height, because they decide how the
  // text wraps.
  background.setWidth(counts ? 760 : 700);
  text.setOffsets({text.offsets().x, below, text.offsets().z, kBelowSign});
  txtInfo->setTextSize(counts ? 44 : 38);
  // A question with two buttons has 160 below its text. Text 200 high makes 80 + 200 + 88 + 160 =
  // 528; text 100 high makes 428 and is raised to the least, 500.
  background.setHeight(std::max(kBelowSign + txtInfo->preferredHeight() + 2 * kAround + below, least));
  // What is higher than the screen scrolls, so that the buttons can be reached.
  const bool scrolls = look_ == Look::Terms || (background.height() > screen.y && !counts);
  // The label and the scroll view stand in for each other, and the sign goes with the label.
  txtInfo->object().setActive(!scrolls);
  txtSign->object().parent()->setActive(!scrolls);
  scroll->object().setActive(scrolls);
  txtTitle->object().setActive(scrolls);
  if (!scrolls) return;
  // Leaves 48 free at each edge but gets no wider than 1350: a screen 1200 wide gives 1104, one of
  // 1600 gives 1350.
  background.setSize({std::min(screen.x - 2 * kEdge, kWidest), screen.y - 2 * kEdge});
  txtTitle->setText(look_ == Look::Terms ? toUpper(MyTT::termsOfUse) : "");
  // The hidden label keeps the plain text, so a later resize can build this from it again.
  txtTerms->setText(withNumbers(txtInfo->text()));
}

// --- Ending

void InfoPopup::close() {
  if (mustAnswer_.empty()) Popup::close();
}

void InfoPopup::goBack() {
  // A copy, because the command may open another message, which replaces back_ while the command
  // is still running.
  const CommandPtr answer = back_;
  mustAnswer_.empty() && answer ? answer->perform() : close();
}

void InfoPopup::interrupted() {
  if (!again_) return;
  // Emptied before the call, so that an interrupted message is handed on only once.
  std::exchange(again_, nullptr)();
  objPopup->setActive(false);
}

void InfoPopup::end() {
  if (!mustAnswer_.empty()) return;
  Canvas& canvas = Canvas::gI();
  // The loading view has steps of its own to end with.
  if (canvas.currentPopup && !canvas.currentPopup->staysOpen()) canvas.currentPopup->close();
  if (objPopup) objPopup->setActive(false);
}

void InfoPopup::confirm() {
  // Works only with a single button; a choice between two is never made for the player.
  if (isCurrent() && btnRight.activeSelf() && !btnLeft.activeSelf()) btnRight.button->click({});
}

// --- Waiting for an answer of the server

void InfoPopup::startWaiting() { start(MyTT::pleaseWait, nullptr, true); }

void InfoPopup::startWaitingWithTime() {
  startWaiting();
  // The time runs only if the wait really came up, as start() may have been refused. open() resets
  // the flag, so it is set after that.
  isWaitTime_ = isCurrent();
  timeWait_ = 5;
}

void InfoPopup::endWaitTime() {
  isWaitTime_ = false;
  end();
}

void InfoPopup::update() {
  if (isOver_ && isOver_()) return end();
  if (isWaitTime_ && (timeWait_ -= kStepSeconds) <= 0) {
    // The wait ends and its flag is cleared before the failure is told, so that the time can't run
    // out twice.
    endWaitTime();
    startOK(MyTT::yeucauthatbai);
  }
  held_.update();
}

// --- Quantity

int32_t InfoPopup::quantity() const { return txtSoluong ? std::stoi(txtSoluong->text()) : 1; }

void InfoPopup::BtnSub_Click(int32_t step) {
  txtSoluong->setText(std::to_string(std::max(quantity() - step, 1)));
}

void InfoPopup::BtnAdd_Click(int32_t step) {
  // A step too far stops at the limit: 8 and 5 more with a limit of 10 give 10. Going down stops
  // at 1 in the same way.
  txtSoluong->setText(std::to_string(std::min(quantity() + step, maxCountItem_)));
}

static const Showcase showcases[]{
    {"InfoPopup", [] { InfoPopup::gI().startOK(MyTT::bankodutien); }},
    {"InfoPopup.question", [] { InfoPopup::gI().ask(MyTT::BanMuonThoatGame, [] {}); }},
    {"InfoPopup.quantity",
     [] { InfoPopup::gI().askHowMany(MyTT::BanMuonSuDung + "Firecracker?", 10, [](int32_t) {}); }},
    {"InfoPopup.waiting", [] { InfoPopup::gI().startWaiting(); }},
    {"InfoPopup.terms", [] {
       // Twelve numbered paragraphs, so that withNumbers() and the scrolling have something to
       // show.
       std::string terms;
       for (int i = 1; i <= 12; ++i)
         terms += std::to_string(i) + ". " + MyTT::removalInfo + " " + MyTT::TaiKhoanSeKoDcBaoMat + "\n\n";
       InfoPopup::gI().startEULA(terms);
     }}};
