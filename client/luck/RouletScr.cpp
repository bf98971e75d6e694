/*
 * Runs the roulette screen: it spends turns, starts the wheel on the server's result and lists
 * what players have won. A spin goes out through ask, comes back to checkRouletItem and is then
 * turned by wheel, whose isRotate holds back further spins, leaving and the player's own news.
 * update runs every frame and drives the rest, telling one queued notice and, in auto mode, asking
 * for the next spin. The count of turns changes both by a result and by a message of its own, so
 * turnsBefore_ keeps one spin from being counted twice.
 */
#include "client/luck/RouletScr.h"

#include <algorithm>

#include "client/characters/Mirel.h"
#include "client/luck/UIRotateRoulet.h"
#include "client/luck/kinds.h"
#include "client/net/Cmd_Message.h"
#include "client/net/GlobalMessageHandler.h"
#include "client/net/GlobalService.h"
#include "client/net/Session.h"
#include "client/shell/Canvas.h"
#include "client/shell/Main.h"
#include "client/shell/Moment.h"
#include "client/shell/endTap.h"
#include "client/texts/gifts.h"
#include "client/ui/Showcase.h"
#include "client/ui/parts/onSwitch.h"
#include "client/ui/popups/InfoPopup.h"
#include "client/ui/popups/MsgPopup.h"
#include "engine/resources/Pictures.h"
#include "engine/templates/Template.h"
#include "engine/text/letters.h"
#include "engine/ui/Label.h"
#include "engine/ui/Rect.h"
#include "engine/ui/ScrollView.h"

using namespace engine;

static constexpr const char* kScreen = "NewUI/Prefabs/RouletScr";
static const Binding<RouletScr> parts(
    {kScreen},
    {part("Circle/Bg", &RouletScr::wheel), part("Circle/Title", &RouletScr::objTitle),
     part("Circle/Title/Text", &RouletScr::txtTitle), part("Circle/Button", &RouletScr::btnSpin),
     part("Circle/Button/Title", &RouletScr::txtButton), part("Circle/Button/Num", &RouletScr::txtNum),
     part("History/Bg/Title", &RouletScr::txtHistory), part("History/Bg/Notification", &RouletScr::history),
     part("Back", &RouletScr::btnBack), part("Auto", &RouletScr::btnAuto), part("AutoX2", &RouletScr::btnX2),
     part("AutoX3", &RouletScr::btnX3)});

static const At restart(Moment::RestartScreens, [] {
  if (auto* const screen = singleIfMade<RouletScr>()) screen->clearData();
});

RouletScr::RouletScr() : turn_(*this, [this] { stop(); }) {
  isOver = true;
  objScreen = instantiate(kScreen, Main::gI().panelGeneral.get());
  // Without its template the screen stays unbound, which is why show, stop and update test
  // objScreen before they touch the wheel.
  if (!objScreen) return;
  objScreen->setActive(false);
  // Must come before the handlers, which are set on the buttons that it binds.
  parts.bind(*this, *objScreen);
  btnSpin.SetActionOnClick([this] { spin(); });
  btnBack.SetActionOnClick([this] { goBack(); });
  onSwitch(btnAuto, [this] { BtnAuto_Click(); });
  onSwitch(btnX2, [this] { BtnAutoX_Click(2); });
  onSwitch(btnX3, [this] { BtnAutoX_Click(3); });
}

// --- Coming and going

void RouletScr::show() {
  // Does nothing if the screen is already current, so a repeated opening keeps the history and a
  // running spin.
  if (!objScreen || IsCurrent() || !rememberLast()) return;
  turn_.end();
  // Goes together with emptying the list: the count tells how many lines were added after the
  // panel was full.
  countHistRoulet_ = 0;
  history->content().object().destroyChildren();
  showNoResetMirel();
  MsgPopup::gI().end();
  txtHistory->setText(toUpper(MyTT::TitleRoulet));
  txtNum->setText(std::to_string(numButtRoulet));
}

// Drops the notices that have not been told yet; lines already on the panel stay until show
// removes them.
void RouletScr::clearData() {
  noticeHist_.clear();
  noticeMain_.clear();
}

bool RouletScr::goBack() {
  // A turning wheel keeps the player here, yet the result is true either way.
  if (!wheel->isRotate) backToLast();
  return true;
}

void RouletScr::updateKey() { endTap(); }

// --- Spinning

bool RouletScr::hasTurns() const {
  if (numButtRoulet <= 0) InfoPopup::gI().startOK(MyTT::noTurnsLeft);
  return numButtRoulet > 0;
}

void RouletScr::spin() {
  if (!wheel->isRotate && hasTurns()) ask();
}

void RouletScr::ask() {
  // Remembers the count at the moment of asking, for checkRouletItem to compare with.
  turnsBefore_ = numButtRoulet;
  GlobalService::gI().sendRoulet();
}

void RouletScr::stop() {
  isAuto = isSendAuto = isAutoX2 = isAutoX3 = false;
  if (!objScreen) return;
  wheel->stop();
  showAuto();
}

// The number of turns that are left may have come before.
void RouletScr::checkRouletItem(const std::string& info, int index) {
  // Asked with 5 turns: if the count is still 5, this result takes one off. If the server's 4 came
  // first, the two differ and it stays 4.
  if (numButtRoulet == turnsBefore_) --numButtRoulet;
  // The request is answered, so auto mode may ask again once the wheel stands.
  isSendAuto = false;
  if (turn_.begin(info)) wheel->setDisRoulet(info, index);
}

void RouletScr::setButtonTitle(const std::string& title, int num) {
  // In auto mode a count that has not fallen while a request is open means that it was refused:
  // asked with 5, a 5 ends auto mode and a 4 does not. It has to compare before the new count is
  // stored.
  if (isSendAuto && num >= numButtRoulet) BtnAuto_Click();  // refused
  numButtRoulet = num;
  txtButton->setText(title);
  txtNum->setText(std::to_string(num));
}

void RouletScr::BtnAuto_Click() {
  // Turns are needed only to switch it on; switching off works with none left.
  if (!isAuto && !hasTurns()) return;
  isAuto = !isAuto;
  isSendAuto = isAutoX2 = isAutoX3 = false;
  showAuto();
}

void RouletScr::BtnAutoX_Click(int times) {
  if (!isAuto) return;
  // A second press on the same button takes its multiplier off, and a press on one clears the
  // other.
  isAutoX2 = times == 2 && !isAutoX2;
  isAutoX3 = times == 3 && !isAutoX3;
  showAuto();
}

void RouletScr::showAuto() {
  const auto look = [](MyButton& button, bool isOn, const char* off, const char* on) {
    button.SetSprite(loadSprite("NewUI/VX2/image/Main/" + std::string(isOn ? on : off)));
  };
  look(btnAuto, isAuto, "Bt_Automatic_0", "Bt_Automatic_1");
  look(btnX2, isAutoX2, "Bt_x2", "Bt_x2a");
  look(btnX3, isAutoX3, "Bt_x3", "Bt_x3a");
  // The wheel gets 1, 2 or 4; the X3 button stands for 4 here.
  wheel->timeLapRotate = isAutoX2 ? 2 : isAutoX3 ? 4 : 1;
}

void RouletScr::update() {
  MyScreen::update();
  if (!objScreen) return;
  if (!wheel->isRotate) turn_.take();
  tellNews();
  btnBack.SetActive(!wheel->isRotate);
  // One request at a time: isSendAuto blocks until an answer clears it, and after that the turning
  // wheel does.
  if (!isAuto || isSendAuto || wheel->isRotate) return;
  // Switches auto mode off without a popup, since hasTurns is asked only when switching on.
  if (numButtRoulet <= 0) return BtnAuto_Click();
  ask();
  isSendAuto = true;
}

// --- What it shows

void RouletScr::setRouletTitle(const std::string& title) {
  constexpr float kBeside = 70;
  txtTitle->setText(toUpper(title));
  Rect& frame = *objTitle->rect();
  // The frame grows but does not shrink: at 300 wide, a title of 260 makes it 330, and a shorter
  // one later leaves it there.
  frame.setWidth(std::max(frame.width(), txtTitle->preferredWidth() + kBeside));
}

void RouletScr::setItemRoulet(Prizes list) { wheel->setItemRoulet(std::move(list)); }

// Also before it opens.
void RouletScr::setHistRoulet(const std::string& notice) {
  constexpr size_t kMost = 20;
  noticeHist_.push_back(notice);
  // Keeps the newest 20; the 21st pushes out the oldest one that has not been told.
  if (noticeHist_.size() > kMost) noticeHist_.pop_front();
}

static bool isOwn(const std::string& notice) {
  const Mirel* const own = Mirel::own();
  // The name may open the notice or sit inside its first word, as in "[Name] has won". Without a
  // space the whole notice counts as that word.
  return own &&
         (notice.starts_with(own->name) || notice.substr(0, notice.find(' ')).find(own->name) != notice.npos);
}

// The own win waits for the wheel: it would tell too early.
void RouletScr::tellNews() {
  // Takes one notice per call, so a full queue is spread over 20 frames. Those of others go on
  // appearing while the own one waits in noticeMain_.
  if (!noticeHist_.empty()) {
    const std::string notice = std::move(noticeHist_.front());
    noticeHist_.pop_front();
    if (isOwn(notice)) {
      noticeMain_ = notice;
      return;
    }
    showHist(notice);
  }
  if (!noticeMain_.empty() && !wheel->isRotate && !Session::Game().orders.areUnderWay())
    showHist(std::exchange(noticeMain_, {}));
}

// Once the panel is full, the oldest line takes the new text.
void RouletScr::showHist(const std::string& notice) {
  constexpr int kMore = 2;
  Object& lines = history->content().object();
  // Measured before the new line is added. Two more lines are made once the content is taller than
  // the window, and from then on lines are only moved.
  const bool isFull = history->content().height() > history->window().height();
  Object* line = nullptr;
  if (isFull && countHistRoulet_ == kMore) {
    line = &lines.child(0);
    // Moves the oldest line to the end, where its text is then replaced.
    line->setLast();
  } else {
    // Adds 1 when the panel is full and 0 otherwise.
    countHistRoulet_ += isFull;
    line = instantiate("NewUI/Prefabs/ObjHistRoulet", &lines);
  }
  if (line) line->find("Notices")->need<Label>().setText(notice);
  history->scrollToEnd();
}

// --- What the server sends

namespace {

struct Opening {
  // The count makes that many default prizes, which the loop then fills. More than 12 throws
  // before a single one is read, and fewer are accepted.
  explicit Opening(myReader& in) : title(in.ReadUTF()), prizes(in.ReadByte()) {
    if (prizes.size() > kSlots) throw BadRecord("more prizes than the wheel has slots");
    for (Prize& each : prizes) {
      each.kind = in.ReadSByte();
      each.id = in.ReadShort();
      each.amount = in.ReadInt();
    }
  }
  void apply() const {
    RouletScr& screen = RouletScr::gI();
    // Comes first, because it may put the screen up. If it is already up, just the title and
    // prizes below change.
    screen.show();
    screen.setRouletTitle(title);
    screen.setItemRoulet(prizes);
  }
  std::string title;
  Prizes prizes;
};

struct Result {
  // A slot outside 0 to 11 throws while reading, so it does not reach the wheel.
  explicit Result(myReader& in) : slot(readSlot(in.ReadByte())), info(in.ReadUTF()) {}
  void apply() const { RouletScr::gI().checkRouletItem(info, slot); }
  int slot;
  std::string info;
};

struct Notice {
  explicit Notice(myReader& in) : text(in.ReadUTF()) {}
  void apply() const { RouletScr::gI().setHistRoulet(text); }
  std::string text;
};

struct SpinsLeft {
  explicit SpinsLeft(myReader& in) : spins(in.ReadShort()) {}
  void apply() const { RouletScr::gI().setButtonTitle(toUpper(MyTT::spin), spins); }
  int spins;
};

// The first byte says nothing.
void readRoulet(Message& message) {
  message.r.ReadSByte();
  // The second byte picks the reader. A kind not listed here is passed over without an error.
  switch (message.r.ReadSByte()) {
    case rouletteKinds::Prizes:
      return reads<Opening>(message);
    case rouletteKinds::Won:
      return reads<Result>(message);
    case rouletteKinds::Notice:
      return reads<Notice>(message);
    case rouletteKinds::SpinsLeft:
      return reads<SpinsLeft>(message);
  }
}

const GlobalMessageHandler::Rows rows{{Cmd_Message::ROULET, readRoulet}};

const Showcase showcase("RouletScr", [] {
  RouletScr& screen = RouletScr::gI();
  // Empties the queue first, so that the samples are not mixed with waiting notices.
  screen.clearData();
  screen.show();
  screen.setRouletTitle("Try your luck");
  screen.setItemRoulet(samplePrizes());
  screen.setButtonTitle(toUpper(MyTT::spin), 5);
  for (const char* each :
       {"Minh has won the Little Crown", "Hoa has won 2.000 coins", "Tuấn has won 10 gems",
        "Mai has won the Campus Jacket", "Quang has won 200 coins", "Ngọc has won a Lucky Clover",
        "Thảo has won the Angel Wings", "An has won 500 coins"}) {
    screen.setHistRoulet(each);
    screen.update();  // one is told at a time
  }
});

}  // namespace
