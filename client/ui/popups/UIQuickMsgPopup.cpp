/*
 * Shows short messages one at a time, each for 2.5 seconds, and keeps the others in a queue. The
 * object is made from its template at StartObjects, and created() makes it known through toast().
 * The free functions go through that reference and do nothing while it is empty. frame() counts
 * the time, and clearAllQuickMsg() then brings the next message or hides the toast.
 */
#include "client/ui/popups/UIQuickMsgPopup.h"

#include <algorithm>

#include "client/chat/ChatTextField.h"
#include "client/chat/TabChat.h"
#include "client/net/Session.h"
#include "client/shell/Canvas.h"
#include "client/shell/Main.h"
#include "client/shell/Moment.h"
#include "client/texts/buying.h"
#include "client/ui/MyScreen.h"
#include "client/ui/templates.h"
#include "engine/core/Loop.h"
#include "engine/templates/Binding.h"
#include "engine/templates/Reader.h"
#include "engine/ui/Label.h"

using namespace engine;

static const Registered<UIQuickMsgPopup> registered("UIQuickMsgPopup", {}, {"Rect"});
static const Binding<UIQuickMsgPopup> parts({part("Bg", &UIQuickMsgPopup::Bg),
                                             part("Bg/Content", &UIQuickMsgPopup::content)});
static const At start(Moment::StartObjects,
                      [] { instantiate(newUI("/Popups/QuickMsgPopup"), Main::gI().panelPopup.get()); });

static const At orders(Moment::StepMoney, [] {
  if (Session::Game().orders.needWords()) addQuickMsgNow(MyTT::orderUnderWay);
});

namespace {
struct Only {
  Ref<UIQuickMsgPopup> toast;
};
}  // namespace

Ref<UIQuickMsgPopup>& UIQuickMsgPopup::toast() { return single<Only>().toast; }

void UIQuickMsgPopup::created() {
  toast() = this;
  parts.bind(*this, object());
}

// Nobody reads the same twice, as when he taps too fast.
void UIQuickMsgPopup::addQuickMsg(const std::string& text) {
  // A hidden toast has nothing waiting either, since it is hidden only when the list is empty. So
  // the text can show at once.
  if (!object().activeSelf()) return addQuickMsgNow(text);
  if (text != content->text() && !std::ranges::count(list_, text)) list_.push_back(text);
}

void UIQuickMsgPopup::addQuickMsgNow(const std::string& text) {
  constexpr float kAround = 50, kBeside = 100, kHighest = 440;
  constexpr float kNarrowest = 420, kWidest = 740, kStep = 20;
  // The time starts anew for the new text. The message that it replaces does not come back, and
  // the queue stays as it was.
  time_ = 0;
  object().setActive(true);
  object().setLast();  // in front of what has opened since
  content->setText(text);
  // As narrow as it can be without another line.
  const auto highAt = [this](float width) { return content->preferredSize(width - kBeside).y; };
  // The widest box needs the fewest lines. From 740 the width goes down by 20 as long as the text
  // gets no higher, at the narrowest to 420 after 16 steps.
  const float high = highAt(kWidest);
  float width = kWidest;
  while (width > kNarrowest && highAt(width - kStep) <= high) width -= kStep;
  // A text 60 high gives a box of 110; from 390 on the box stays at 440.
  Bg->rect()->setSize({width, std::min(high + kAround, kHighest)});
  spot_ = {};
  place();
}

// Above what people say there, where one types, and what is written while something loads.
void UIQuickMsgPopup::place() {
  constexpr float kBelow = 100, kBetween = 12, kFaces = 320;  // below them
  const MyScreen* const screen = Canvas::gI().currentScreen();
  // What people say counts for 320 at most. With nothing below, the toast stands at 100; with 200
  // covered at 212; with a chat of 500 and nothing else at 332.
  const float covered = std::max({std::min(TabChat::coveredBelow(), kFaces),
                                  ChatTextField::gI().coveredBelow(), screen ? screen->coveredBelow : 0});
  spot_.keep(*Bg->rect(), std::max(kBelow, covered + kBetween));
}

void UIQuickMsgPopup::frame() {
  constexpr float kShown = 2.5f;
  // In each frame, because what covers the lower part may change while the toast shows.
  place();
  time_ += loop().frameSeconds();
  if (time_ >= kShown) clearAllQuickMsg();
}

void UIQuickMsgPopup::clearAllQuickMsg() {
  if (list_.empty()) return object().setActive(false);
  // Moved out before the entry is removed, as a reference to the front would end with pop_front().
  const std::string next = std::move(list_.front());
  list_.pop_front();
  addQuickMsgNow(next);
}

void addQuickMsg(const std::string& text) {
  if (auto& toast = UIQuickMsgPopup::toast()) toast->addQuickMsg(text);
}
void addQuickMsgNow(const std::string& text) {
  if (auto& toast = UIQuickMsgPopup::toast()) toast->addQuickMsgNow(text);
}
