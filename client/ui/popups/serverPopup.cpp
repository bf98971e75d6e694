// The server's own messages.
#include "client/characters/Mirel.h"
#include "client/net/Cmd_Message.h"
#include "client/net/GlobalMessageHandler.h"
#include "client/shell/Canvas.h"
#include "client/shell/ScreenManager.h"
#include "client/ui/MyScreen.h"
#include "client/ui/display/Hud.h"
#include "client/ui/kinds.h"
#include "client/ui/popups/AutoHidePopup.h"
#include "client/ui/popups/InfoPopup.h"
#include "client/ui/popups/MsgPopup.h"
#include "client/ui/popups/UIQuickMsgPopup.h"
#include "client/ui/popups/whenFree.h"
#include "engine/core/Task.h"
#include "engine/ui/Button.h"

namespace {

// It tells of the button of the quests, and waits until one sees that.
engine::Task hint(std::string text, engine::Ref<Mirel> reader) {
  // After this many seconds the hint is given up.
  constexpr float kPatience = 30;
  const auto isOver = overIn(kPatience);
  const auto isFree = [] {
    // Free means that the main screen is in front with its quest button visible, and no dialog,
    // popup or menu is open.
    const Canvas& canvas = Canvas::gI();
    const auto& button = Hud::gI().BtnQuest.button;
    return canvas.currentScreen() && canvas.currentScreen()->objScreen == Hud::gI().objMainScr && button &&
           button->object().active() && !canvas.currentDialog && !canvas.currentPopup && !canvas.currentMenu;
  };
  while (reader && !isFree() && !isOver()) co_await engine::nextFrame();
  // Asked once more, since the loop also ends when the time is over or the reader is gone. Then
  // the hint is dropped.
  if (reader && isFree()) addQuickMsg(text);
}

struct ServerPopup {
  // What follows the text is optional, and each part is read only if bytes are left. A message
  // with nothing but a text keeps the defaults and becomes a box.
  explicit ServerPopup(myReader& in) : text(in.ReadUTF()) {
    if (in.available() > 0) kind = in.ReadSByte();
    // Read all the same, as the fields behind it would otherwise begin four bytes too early.
    if (in.available() > 0) in.ReadInt();  // a colour; toasts are always white
    // Servers that write the fields of a banner behind every kind tell no hints.
    if (kind == popupKinds::Toast && in.available() == 1) isHint = in.ReadBool();
    // The three fields come together or not at all: one byte left is taken as a sign of all of
    // them.
    if (kind == popupKinds::Banner && in.available() > 0) {
      id = in.ReadInt();
      step = in.ReadSByte();
      caption = in.ReadUTF();
    }
  }
  void apply() const {
    // Must come before the check for Toast, because a hint has that kind too and would show at
    // once.
    if (isHint) return run(hint(text, Canvas::gI().mirel));
    if (kind == popupKinds::Toast) return addQuickMsg(text);
    if (kind == popupKinds::ToastNow) return addQuickMsgNow(text);
    if (kind == popupKinds::Banner) return AutoHidePopup::gI().start(id, step, text, caption, kBannerTime);
    // Reached by Box and by kinds that are not handled above, so an unknown kind still shows its
    // text. An open MsgPopup is ended first if there is a current screen.
    if (MsgPopup::gI().isOpen && ScreenManager::gI().GetCurrent()) MsgPopup::gI().endNoWait();
    InfoPopup::gI().startOK(text);
  }
  std::string text;
  int8_t kind = popupKinds::Box;
  bool isHint = false;

  static constexpr float kBannerTime = 5;
  // These stay as they are when a banner comes without its own fields.
  int32_t id = -1;
  int8_t step = -1;
  std::string caption = "OK";
};

struct Link {
  // The text is read first because it is declared first; the order of the two members below is the
  // order in the message.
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
