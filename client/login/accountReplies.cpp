// What the server says about accounts: registered, linked, changed or given up.
#include "client/login/LoginPopup.h"
#include "client/login/MyFaceBook.h"
#include "client/login/kinds.h"
#include "client/net/Cmd_Message.h"
#include "client/net/GlobalMessageHandler.h"
#include "client/net/GlobalService.h"
#include "client/shell/Canvas.h"
#include "client/shell/Main.h"
#include "client/shell/sendSMS.h"
#include "client/texts/login.h"
#include "client/ui/popups/InfoPopup.h"

namespace {

// Acts only while the login dialog is the current one, so an answer that comes later does not end
// it a second time.
void closeLogin() {
  if (LoginPopup::gI().isCurrent()) LoginPopup::gI().done();
}

// --- Registration

struct RegisterBySms {
  explicit RegisterBySms(myReader& in) : text(in.ReadUTF()), number(in.ReadUTF()) {}
  void apply() const {
    closeLogin();
    InfoPopup::gI().end();
    sendSMS(text, number);
  }
  // The constructor reads in the order of this declaration, whatever the order in its list, so
  // text must stay before number, as in the message.
  std::string text, number;
};

struct Registered {
  explicit Registered(myReader& in) : result(in.ReadSByte()), text(in.ReadUTF()) {}
  void apply() const {
    // Only result 1 closes the form; after any other the player can correct what was typed, once
    // the text is read.
    if (result == 1) closeLogin();
    InfoPopup::gI().startOK(text);
  }
  int8_t result;
  std::string text;
};

// --- The link to an account. The question stands for the name and password that were typed.

struct LinkQuestion {
  explicit LinkQuestion(myReader& in) : text(in.ReadUTF()) {}
  void apply() const {
    InfoPopup::gI().end();
    // The name and password are read when the player agrees, not when the question arrives. The
    // mark isChangeAcc set here stays until Linked clears it.
    InfoPopup::gI().ask(text, [] {
      LoginPopup& login = LoginPopup::gI();
      GlobalService::gI().linkAccount(login.name, login.pass, linkKinds::Confirm);
      login.saveLogin(LoginPopup::ZENDRI_ACCOUNT);  // before the answer, which may be lost
      Main::gI().isChangeAcc = true;
    });
  }
  std::string text;
};

// Expects name and pass to be those of the account already. The type is set first, because
// saveLogin without arguments reads it to choose what is saved.
void saveAccount() {
  LoginPopup& login = LoginPopup::gI();
  login.currentTypeLogin = LoginPopup::ZENDRI_ACCOUNT;
  login.saveLogin();
  login.idUser = login.name;
}

struct Linked {
  explicit Linked(myReader&) {}
  void apply() const {
    InfoPopup::gI().end();
    saveAccount();
    LoginPopup::gI().isloginAcc = true;
    // The link is settled, which takes back the mark that LinkQuestion set.
    Main::gI().isChangeAcc = false;
    InfoPopup::gI().startOK(MyTT::lienketzendri);
  }
};

struct OtherCharacter {
  explicit OtherCharacter(myReader&) {}
  void apply() const {
    InfoPopup::gI().end();
    // Saved before the restart, so that the new run can log in with this account.
    saveAccount();
    Main::gI().isChangeAcc = true;
    Main::gI().restartGame();
  }
};

struct OtherAccount {
  explicit OtherAccount(myReader& in) : name(in.ReadUTF()), pass(in.ReadUTF()) {}
  void apply() const {
    InfoPopup::gI().end();
    // The server's name and password replace the typed ones before saveAccount, which saves the
    // login and copies the name to idUser.
    LoginPopup::gI().name = name;
    LoginPopup::gI().pass = pass;
    saveAccount();
    Main::gI().isChangeAcc = true;
    InfoPopup::gI().startOK(MyTT::hinhthucdangnhapzendri);
  }
  std::string name, pass;
};

struct NoCharacter {
  explicit NoCharacter(myReader&) {}
  void apply() const {
    InfoPopup::gI().end();
    // The saved login has to go before the restart, or the next start would find it again.
    LoginPopup::gI().deleteLogin();
    LoginPopup::gI().isloginAcc = false;
    Main::gI().doRestartApp();
  }
};

// --- The same for a social account

void saveSocialAccount(bool isChange) {
  // The name is set first, so that idUser already names this account when the login is saved. A
  // confirmed link passes false for isChange; the question and the two answers about another
  // character or account pass true.
  LoginPopup::gI().idUser = MyFaceBook::gI().nameUserFB;
  LoginPopup::gI().saveLogin(LoginPopup::FACEBOOK);
  Main::gI().isChangeAcc = isChange;
}

struct SocialQuestion {
  explicit SocialQuestion(myReader& in) : text(in.ReadUTF()) {}
  void apply() const {
    InfoPopup::gI().end();
    InfoPopup::gI().ask(text, [] {
      const MyFaceBook& account = MyFaceBook::gI();
      GlobalService::gI().linkAccountFaceBook(account.currentIDFaceBook, account.currentToken,
                                              account.nameUserFB, linkKinds::Confirm);
      saveSocialAccount(true);
    });
  }
  std::string text;
};

struct SocialLinked {
  explicit SocialLinked(myReader&) {}
  void apply() const {
    InfoPopup::gI().end();
    LoginPopup::gI().isloginAcc = true;
    saveSocialAccount(false);
    InfoPopup::gI().startOK(MyTT::lienketfacebook);
  }
};

struct OtherSocialCharacter {
  explicit OtherSocialCharacter(myReader&) {}
  void apply() const {
    InfoPopup::gI().end();
    saveSocialAccount(true);
  }
};

struct OtherSocialAccount {
  explicit OtherSocialAccount(myReader& in) : id(in.ReadUTF()), token(in.ReadUTF()) {}
  void apply() const {
    InfoPopup::gI().end();
    // Only the id and the token are replaced; idUser then gets the name that MyFaceBook held
    // before.
    MyFaceBook::gI().currentIDFaceBook = id;
    MyFaceBook::gI().currentToken = token;
    saveSocialAccount(true);
    InfoPopup::gI().startOK(MyTT::hinhthucdangnhapfacebook);
  }
  std::string id, token;
};

// Each row ties a command, and where it has kinds also the first byte, to the struct that reads
// the rest. A new kind needs its number in linkKinds, a struct and a row here.
const GlobalMessageHandler::Rows rows{
    {Cmd_Message::REQUEST_REGISTER, reads<RegisterBySms>},
    {Cmd_Message::NEW_REGISTER, reads<Registered>},
    {Cmd_Message::LINK_ACCOUNT, linkKinds::Check, reads<LinkQuestion>},
    {Cmd_Message::LINK_ACCOUNT, linkKinds::Confirm, reads<Linked>},
    {Cmd_Message::LINK_ACCOUNT, linkKinds::OtherCharacter, reads<OtherCharacter>},
    {Cmd_Message::LINK_ACCOUNT, linkKinds::OtherAccount, reads<OtherAccount>},
    {Cmd_Message::LINK_ACCOUNT, linkKinds::Forget, reads<NoCharacter>},
    {Cmd_Message::LINK_ACCOUNT_FACEBOOK, linkKinds::Check, reads<SocialQuestion>},
    {Cmd_Message::LINK_ACCOUNT_FACEBOOK, linkKinds::Confirm, reads<SocialLinked>},
    {Cmd_Message::LINK_ACCOUNT_FACEBOOK, linkKinds::OtherCharacter, reads<OtherSocialCharacter>},
    {Cmd_Message::LINK_ACCOUNT_FACEBOOK, linkKinds::OtherAccount, reads<OtherSocialAccount>},
};

}  // namespace
