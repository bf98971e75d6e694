// The login of the last time, and how the client uses it.
#include "client/base/RMS.h"
#include "client/base/myReader.h"
#include "client/base/myWriter.h"
#include "client/login/CreateCharScr.h"
#include "client/login/LoginPopup.h"
#include "client/login/MyFaceBook.h"
#include "client/net/GlobalService.h"
#include "client/net/Session.h"
#include "client/shell/Main.h"
#include "client/shell/Moment.h"
#include "client/ui/popups/MsgPopup.h"
#include "engine/core/Loop.h"
#include "engine/core/Task.h"
#include "engine/core/log.h"
#include "engine/files/Preferences.h"

using namespace engine;

static constexpr const char* kSavedLogin = "mirellogin";

static const At logIn(Moment::LogIn, [] { LoginPopup::gI().loadLogin(); });
static const At restart(Moment::RestartInfo, [] { LoginPopup::gI().answered(); });
static const At told(Moment::ViewEndsNow, [] { LoginPopup::gI().answered(); });  // in words alone

LoginPopup::LoginPopup() { preferences().keepSecret(kSavedLogin); }

// --- The record

// Throws when it is damaged.
bool LoginPopup::readLogin(bool isOld) {
  const auto record = isOld ? RMS::loadRMSOld(kSavedLogin) : RMS::loadRMS(kSavedLogin);
  if (!record) return false;
  myReader in(*record);
  const std::string savedName = in.ReadUTF(), savedPass = in.ReadUTF();
  currentTypeLogin = in.available() > 0 ? in.ReadSByte() : ZENDRI_ACCOUNT;
  name = savedName;
  pass = savedPass;
  return true;
}

void LoginPopup::saveLogin(int8_t type) { saveLogin(type, true, MyFaceBook::gI().nameUserFB); }

void LoginPopup::saveLogin(int8_t type, bool withSocial, const std::string& socialName) {
  if (type != FACEBOOK && (name.empty() || pass.empty())) return;
  myWriter record;
  record.writeUTF(name);
  record.writeUTF(pass);
  record.writeByte(type);
  if (withSocial) {
    record.writeUTF(MyFaceBook::gI().currentIDFaceBook);
    record.writeUTF(MyFaceBook::gI().currentToken);
    record.writeUTF(socialName);
  }
  RMS::saveRMS(kSavedLogin, record.getData());
}

void LoginPopup::deleteLogin() { RMS::deleteKey(kSavedLogin); }

// --- Logging in

void LoginPopup::loadLogin() {
  bool isSaved = false;
  const bool isWhole = guarded("the saved login", [&] { isSaved = readLogin(false); });
  if (!isWhole) {
    // It may be one of an earlier version. The server's answer saves it anew.
    guarded("the saved login of an earlier version", [&] { isSaved = readLogin(true); });
    deleteLogin();
  }
  if (!isSaved || currentTypeLogin == FACEBOOK || name.empty() || pass.empty()) return loginWithEmei();
  idUser = name;
  loginWithAccZendri(name, pass);
}

void LoginPopup::loginWithAccZendri(const std::string& nameX, const std::string& passX) {
  if (nameX.empty() || passX.empty()) return;
  name = nameX;
  pass = passX;
  MsgPopup::gI().startWaiting();
  GlobalService::gI().doLogin(name, pass);
  expectAnswer(false);
}

void LoginPopup::loginWithEmei() {
  isloginAcc = false;
  GlobalService::gI().loginWithEmei();
  expectAnswer(true);
}

void LoginPopup::useAccount() {
  idUser = name;
  isloginAcc = true;
}

void LoginPopup::useSocialAccount() {
  if (!MyFaceBook::gI().nameUserFB.empty()) idUser = MyFaceBook::gI().nameUserFB;
  isloginAcc = true;
}

// --- No login

void LoginPopup::refused() {
  if (isloginAcc && CreateCharScr::gI().isOpen()) {  // with the one before, which gets the character
    guarded("the saved login", [&] { readLogin(false); });
    return CreateCharScr::gI().onWrongPass();
  }
  deleteLogin();
  name.clear();  // else the next login would save it again
  pass.clear();
  isloginAcc = false;
  if (isWithDevice_) return MsgPopup::offerRestart();
  // Where the player has just typed it, the device is logged in already.
  if (CreateCharScr::gI().isOpen()) return CreateCharScr::gI().onWrongPass();
  isFailLogin = true;
  loginWithEmei();
}

void LoginPopup::expectAnswer(bool isDevice) {
  isWithDevice_ = isDevice;
  run(Main::gI().object(), waitForAnswer(++logins_));
}

void LoginPopup::answered() { ++logins_; }

// A line that is down tells it by itself.
Task LoginPopup::waitForAnswer(int login) {
  constexpr float kLongest = 20;
  const auto isOver = [this, login, end = loop().seconds() + kLongest] {
    return login != logins_ || loop().seconds() >= end;
  };
  co_await until(isOver);
  if (login == logins_ && Session::Game().connected == 2) MsgPopup::offerRestart();
}
