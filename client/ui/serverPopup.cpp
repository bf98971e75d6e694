// The server's own messages.
#include "client/net/GlobalMessageHandler.h"
#include "client/shell/ScreenManager.h"
#include "client/ui/InfoPopup.h"
#include "client/ui/MsgPopup.h"

namespace {

// The text is always read; kind and color are read only while bytes remain, so a shorter message
// leaves them at 0. The reads must keep this order.
struct ServerPopup {
  explicit ServerPopup(myReader& in) : text(in.ReadUTF()) {
    if (in.available() > 0) kind = in.ReadSByte();
    if (in.available() > 0) color = in.ReadInt();
  }
  void apply() const {
    // A current waiting message is ended before the text shows, but only once there is a screen.
    if (MsgPopup::gI().isCurrent() && ScreenManager::gI().GetCurrent()) MsgPopup::gI().endNoWait();
    InfoPopup::gI().startOK(text);
  }
  std::string text;
  int8_t kind = 0;
  int32_t color = 0;
};

const GlobalMessageHandler::Rows rows{{Cmd_Message::SERVER_POPUP, reads<ServerPopup>}};

}  // namespace
