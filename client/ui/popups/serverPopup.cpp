// The server's own messages.
#include <deque>
#include <utility>

#include "client/net/Cmd_Message.h"
#include "client/net/GlobalMessageHandler.h"
#include "client/shell/Canvas.h"
#include "client/shell/Moment.h"
#include "client/shell/ScreenManager.h"
#include "client/ui/MyScreen.h"
#include "client/ui/kinds.h"
#include "client/ui/popups/AutoHidePopup.h"
#include "client/ui/popups/InfoPopup.h"
#include "client/ui/popups/MsgPopup.h"
#include "client/ui/popups/UIQuickMsgPopup.h"

namespace {

// What is good to know waits until nothing covers what it is about.
struct Asides {
  std::deque<std::string> texts;
};

void showAsides() {
  const Canvas& canvas = Canvas::gI();
  const MyScreen* const screen = canvas.currentScreen();
  if (canvas.currentPopup || canvas.currentDialog || (screen && screen->lastScr)) return;
  for (const std::string& each : std::exchange(engine::single<Asides>().texts, {})) addQuickMsg(each);
}

void addAside(const std::string& text) {
  engine::single<Asides>().texts.push_back(text);
  showAsides();
}

const At step(Moment::ScreenStep, showAsides);
const At restart(Moment::RestartInfo, [] { engine::single<Asides>() = {}; });

struct ServerPopup {
  explicit ServerPopup(myReader& in) : text(in.ReadUTF()) {
    if (in.available() > 0) kind = in.ReadSByte();
    if (in.available() > 0) in.ReadInt();  // a colour; toasts are always white
    if (kind == popupKinds::Banner && in.available() > 0) {
      id = in.ReadInt();
      step = in.ReadSByte();
      caption = in.ReadUTF();
    }
  }
  void apply() const {
    if (kind == popupKinds::Toast) return addAside(text);
    if (kind == popupKinds::ToastNow) return addQuickMsgNow(text);
    if (kind == popupKinds::Banner) return AutoHidePopup::gI().start(id, step, text, caption, kBannerTime);
    if (MsgPopup::gI().isOpen && ScreenManager::gI().GetCurrent()) MsgPopup::gI().endNoWait();
    InfoPopup::gI().startOK(text);
  }
  std::string text;
  int8_t kind = popupKinds::Box;

  static constexpr float kBannerTime = 5;
  int32_t id = -1;
  int8_t step = -1;
  std::string caption = "OK";
};

struct Link {
  explicit Link(myReader& in) : text(in.ReadUTF()), address(in.ReadUTF()) {}
  void apply() const {
    if (MsgPopup::gI().isOpen) MsgPopup::gI().endNoWait();
    InfoPopup::gI().startServerPopupURL(text, address);
  }
  std::string text, address;
};

const GlobalMessageHandler::Rows rows{{Cmd_Message::SERVER_POPUP, reads<ServerPopup>},
                                      {Cmd_Message::SERVER_POPUP_URL, reads<Link>}};

}  // namespace
