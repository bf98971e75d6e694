// What the server limits, clears and links to.
#include "client/base/MyTT.h"
#include "client/base/RMS.h"
#include "client/data/tables/columns.h"
#include "client/login/SettingPopup.h"
#include "client/login/kinds.h"
#include "client/net/Cmd_Message.h"
#include "client/net/GlobalMessageHandler.h"
#include "client/net/Session.h"
#include "client/shell/Main.h"
#include "client/ui/popups/InfoPopup.h"

namespace {

struct PlayTime {
  explicit PlayTime(myReader& in) {
    // Read only to get past it: the limit is the short that follows.
    in.ReadBool();
    most = in.ReadShort();
  }
  void apply() const { MyTT::gI().timePlayMax = most; }
  int16_t most;
};

// Somebody plays this character on another device, for example.
struct Goodbye {
  // Members are initialised in the order of their declaration, so closes must stay declared before
  // text to match the message.
  explicit Goodbye(myReader& in) : closes(in.ReadBool()), text(in.ReadUTF()) {}
  // Without a text, closing is handled like a lost connection, and not closing does nothing. A
  // text alone is a plain notice. A text with closing must be answered, and the answer restarts
  // the client.
  void apply() const {
    if (closes) Session::Game().close();
    if (text.empty()) return closes ? GlobalMessageHandler::gI().onDisconnected() : void();
    if (!closes) return InfoPopup::gI().startOK(text);
    InfoPopup::gI().startMustAnswer(text, [] { Main::gI().doRestartApp(); });
  }
  bool closes;
  std::string text;
};

// Drops every key, so the message is not read; clearSetting drops just the one that its message
// names.
void clearSettings(Message&) { RMS::deleteAll(); }
void clearSetting(Message& message) { RMS::deleteKey(message.r.ReadUTF()); }

struct Links {
  explicit Links(myReader& in) {
    // The order of this list is the order in the message. Blanks around an address are cut off
    // before it is kept.
    for (std::string* each : {&home, &fans, &forum}) *each = trim(in.ReadUTF());
  }
  void apply() const {
    SettingPopup& settings = SettingPopup::gI();
    settings.homePageUrl = home;
    settings.fanpageUrl = fans;
    settings.forumUrl = forum;
  }
  std::string home, fans, forum;
};

const GlobalMessageHandler::Rows rows{{Cmd_Message::LIMIT_TIME, limitKinds::PlayTime, reads<PlayTime>},
                                      {Cmd_Message::LIMIT_TIME, limitKinds::Goodbye, reads<Goodbye>},
                                      {Cmd_Message::LIMIT_TIME, limitKinds::ForgetAll, clearSettings},
                                      {Cmd_Message::LIMIT_TIME, limitKinds::ForgetOne, clearSetting},
                                      {Cmd_Message::LIMIT_TIME, limitKinds::Links, reads<Links>}};

}  // namespace
