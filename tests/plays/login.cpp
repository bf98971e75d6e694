/*
 * Plays the ways into the game, from the first start of a device to logins that are refused, lost
 * or never answered. The Login fixture types into the screens, reads and closes what InfoPopup
 * says, and counts requests in the server's log. nextStart() runs the client again with the files
 * it has kept, while otherDevice() deletes them first and leaves the server as it is, so an
 * account can be met from a second device. The saved login is the record "mirellogin", which some
 * tests read or write directly. Where a test needs a particular reply, it hands it to
 * GlobalMessageHandler or lets a Relay give it.
 */
#include "client/texts/login.h"

#include <sstream>

#include "client/base/RMS.h"
#include "client/characters/whenBack.h"
#include "client/login/LoginPopup.h"
#include "client/login/SettingPopup.h"
#include "client/net/Cmd_Message.h"
#include "client/net/GlobalMessageHandler.h"
#include "client/net/GlobalService.h"
#include "client/net/Session.h"
#include "client/texts/connection.h"
#include "client/texts/typing.h"
#include "client/ui/popups/InfoPopup.h"
#include "engine/device/Device.h"
#include "engine/files/Preferences.h"
#include "engine/ui/InputField.h"
#include "engine/ui/Label.h"
#include "tests/client/bytes.h"
#include "tests/client/looks.h"
#include "tests/plays/Play.h"
#include "tests/plays/Relay.h"

using namespace engine;

namespace {

// kLink is only the beginning of the question, so it is compared with starts_with.
const std::string kCreation = "/Canvas/PanelGeneral/CreateCharScr", kInfo = "/Canvas/PanelPopup/InfoPopup",
                  kOk = kInfo + "/Bg/Bot/BtnRight", kLogin = "/Canvas/PanelDialog/LoginPopup/Bg",
                  kRegister = "/Canvas/PanelDialog/RegisterPopup/Bg", kLink = "Link Lan to the account lan?";

struct Login : Play {
  void nextStart() {
    nextRun();
    startClient("en");
  }
  // The singles are ended before the folder is deleted, so the next start creates them anew and
  // finds no files. Characters and accounts on the server stay.
  void otherDevice() {
    endSingles();
    std::filesystem::remove_all(folder);
    nextStart();
  }
  // What the player is told, and goes on from.
  std::string told() {
    // Returns the text of the popup and confirms it with the right button. For a question this
    // means yes. As the popup is closed, a second call reads the next one.
    expect("wait 10 active " + kOk);  // not while it only asks to wait
    const std::string text = expect("text " + kInfo + "/Bg/Info");
    expect("tap " + kOk);
    expect("frame 3");
    return text;
  }
  void write(const std::string& field, const std::string& text) {
    // Emptied first, so that a second try doesn't add to the first: "wrong" and then "s3cret" must
    // not become "wrongs3cret".
    scene().find(field)->need<InputField>().setText("");
    expect("tap " + field);
    expect("type " + text);
  }
  // Hides create() of Play. This one only fills in the name and taps, without waiting for a
  // character, so a test can go on with told() when it expects a refusal and with waitForPlayer()
  // otherwise.
  void create(const std::string& name) {
    expect("wait 10 active " + kCreation);
    write(kCreation + "/Bg/Name", name);
    expect("tap " + kCreation + "/Bg/BgBot/CreatePlayerBtn");
  }
  void logIn(const std::string& name, const std::string& password) {
    write(kLogin + "/NameUI", name);
    write(kLogin + "/PassUI", password);
    expect("tap " + kLogin + "/BgBot/LogInBtn");
  }
  void waitForPlayer(const std::string& name) {
    waitFor(name.c_str(), [&] { return Canvas::gI().mirel && Canvas::gI().mirel->name == name; });
  }
  // Counts the lines of the server's log that name this command. The colon before it and the space
  // after it keep LOGIN from also counting LOGIN_WITH_EMEI. The log goes on over restarts, so the
  // numbers add up within a test.
  int requests(const std::string& command) {
    std::istringstream log(server->command("log 500"));
    int count = 0;
    for (std::string line; std::getline(log, line);) count += line.find(": " + command + " ") != line.npos;
    return count;
  }
  // Joins the contents of all files of the device, to search them for a password. The preferences
  // are saved first, since what is still in memory would be missed. The bytes are taken as they
  // are, so a search finds only what is written in plain text.
  std::string files() {
    std::string all;
    preferences().save();
    for (auto& entry : std::filesystem::recursive_directory_iterator(folder))
      if (entry.is_regular_file())
        if (const auto bytes = readFile(entry.path())) all += std::string(bytes->begin(), bytes->end());
    return all;
  }
};

// --- The first start

TEST_F(Login, aNewDeviceAsksForALanguageOnce) {
  endSingles();
  std::filesystem::remove_all(folder);
  nextRun();
  // An empty language leaves the choice to the client. With no files it has to ask; at the second
  // start below it must use the stored answer.
  startClient("");
  expect("step 50");
  for (const char* step : {"key escape", "step 2"}) expect(step);
  EXPECT_EQ(driver().state("popup"), "SelectLangePopup") << "there is no way round it";
  server->command("drop data");
  expect("step 50");
  EXPECT_EQ(driver().state("popup"), "SelectLangePopup") << "it comes first, without a network too";
  expect("tap /Canvas/PanelGeneral/SelectlangePopup/Flags/Flag2");
  fetchAll();
  EXPECT_EQ(expect("text " + kCreation + "/Bg/TaonhanvatUI"), "BUAT KARAKTER");

  nextRun();
  startClient("");
  fetchAll();
  EXPECT_EQ(expect("text " + kCreation + "/Bg/TaonhanvatUI"), "BUAT KARAKTER");
}

TEST_F(Login, aNewPlayerCreatesACharacter) {
  // The order matters at its end: 1920 by 1080 comes last, and the rest of the test is played at
  // that size.
  for (Vec2 size : {Vec2(1440, 1080), Vec2(2400, 1080), Vec2(1280, 576), Vec2(1920, 1080)}) {
    window().resize(int(size.x), int(size.y));
    expect("frame 3");
    expectTextsToFit("creation at " + std::to_string(int(size.x)) + ": ");
  }
  // A name of blanks counts as none.
  create("  ");
  EXPECT_EQ(told(), MyTT::chuaNhapDuThongTin);
  EXPECT_TRUE(scene().find(kCreation + "/Bg/Name")->need<InputField>().selected()) << "that is missing";
  expect("tap " + kCreation + "/Bg/ButtonDK/Text");
  EXPECT_NE(InfoPopup::gI().txtTerms->text().find("Be kind"), std::string::npos);
  expect("tap /Canvas/PanelPopup/InfoPopup/Bg/Bot/BtnRight");
  // This tap takes the consent to the terms away, so creating is refused. The same tap further
  // down gives it back.
  expect("tap " + kCreation + "/Bg/ButtonDK/Box");
  create("Lan");
  EXPECT_EQ(told(), MyTT::dieuKhoan);
  expect("tap " + kCreation + "/Bg/ButtonDK/Box");
  // Both refusals came from the client itself; nothing was sent for them.
  EXPECT_EQ(requests("CREATE_CHAR"), 0);

  expect("tap " + kCreation + "/Bg/ButtonGirl");
  expect("tap " + kCreation + "/Bg/ButtonAo");
  // The blanks around the name are cut off, as the player is then called "Lan".
  create(" Lan ");
  waitForPlayer("Lan");
  EXPECT_EQ(Canvas::gI().mirel->gender, Base::GIRL);
  EXPECT_EQ(Canvas::gI().purse.money1, 50'000);

  nextStart();
  expect("create Lan");  // the driver finds her
  EXPECT_EQ(driver().answer("create Nam"), "error this is Lan's device");
  otherDevice();
  fetchAll();
  // The name is taken on the server, although this device knows nothing of it.
  EXPECT_EQ(driver().answer("create  Lan "), "error one isn't there, and reads: This name is taken.");
  EXPECT_EQ(told(), "This name is taken.");
  EXPECT_TRUE(scene().find(kCreation + "/Bg/Name")->need<InputField>().selected());
  create("Minh");
  waitForPlayer("Minh");
}

// With a full disk, for example.
TEST_F(Login, aDeviceThatCannotStoreAnythingPlays) {
  nextRun();
  // /dev/null is no directory, so nothing can be created below it and every attempt to store
  // fails. This has to be set before the client starts, or it would begin with the usual folder.
  keepAllIn("/dev/null/a");
  startClient("en");
  fetchAll();
  waitForClothes();
  create("Lan");
  waitForPlayer("Lan");
  EXPECT_TRUE(runUntil([] { return Canvas::gI().mirel->body.finishLoading(); }));
}

// --- Accounts

TEST_F(Login, anAccountLinkedOnOneDeviceLogsInOnAnother) {
  create("Lan");
  waitForPlayer("Lan");
  expect("wait 20 screen=HouseScr");
  expect("wait 20 popup=none");
  LoginPopup::gI().show();
  write(kLogin + "/NameUI", "lan");
  expect("tap " + kLogin + "/RegisterBtn");
  EXPECT_EQ(told(), "Still missing: Password");
  EXPECT_TRUE(LoginPopup::gI().tfPass->selected());
  write(kLogin + "/PassUI", "s3cret");
  expect("tap " + kLogin + "/RegisterBtn");
  // Leaving the registration must keep the name and the password, as the next tap on RegisterBtn
  // goes on without typing them again.
  for (const char* step : {"key escape", "frame 3"}) expect(step);  // back to what was typed
  expect("tap " + kLogin + "/RegisterBtn");
  expect("tap " + kRegister + "/BgBot/RegisterBtn");
  waitFor("the question", [&] { return InfoPopup::gI().txtInfo->text().starts_with(kLink); });
  // The left button says no. The account exists from now on, but Lan isn't linked to it, so the
  // login below brings the same question again.
  expect("tap " + kInfo + "/Bg/Bot/BtnLeft");  // not yet
  EXPECT_EQ(driver().state("dialog"), "none");

  LoginPopup::gI().show();
  logIn("lan", "wrong");
  EXPECT_EQ(told(), "The name or the password is wrong.");
  LoginPopup::gI().show();
  logIn("lan", "s3cret");
  // told() taps the right button, which is the yes to the link. The next call reads the
  // confirmation.
  EXPECT_TRUE(told().starts_with(kLink));
  EXPECT_EQ(told(), MyTT::lienketzendri);
  EXPECT_EQ(files().find("s3cret"), std::string::npos);

  otherDevice();
  fetchAll();
  expect("wait 10 active " + kCreation);
  expect("tap " + kCreation + "/LogInwithAccBtn");
  logIn("lan", "wrong");
  EXPECT_EQ(told(), MyTT::SaiMatKhauVuiLongDangNhapLai);
  logIn("lan", "s3cret");
  waitForPlayer("Lan");

  nextStart();
  waitForPlayer("Lan");
  // The three are the wrong and the right password on this device, and the one that nextStart()
  // sends by itself.
  EXPECT_EQ(requests("LOGIN"), 3) << "the second time it needs no tap";
  EXPECT_EQ(files().find("s3cret"), std::string::npos);
  EXPECT_EQ(server->command("log 500").find("s3cret"), std::string::npos);
}

TEST_F(Login, aYesToTheLinkCountsAlsoWhenItIsLost) {
  create("Lan");
  waitForPlayer("Lan");
  const auto beginRegistration = [&] {
    LoginPopup::gI().show();
    write(kLogin + "/NameUI", "lan");
    write(kLogin + "/PassUI", "s3cret");
    expect("tap " + kLogin + "/RegisterBtn");
  };
  beginRegistration();
  // The connection is lost while the registration is open. It has to close, and the second try has
  // to work from the beginning.
  dropConnection();
  EXPECT_FALSE(LoginPopup::gI().RegisterScr->active()) << "it lies over the home";
  beginRegistration();
  expect("tap " + kRegister + "/BgBot/RegisterBtn");
  waitFor("the question", [&] { return InfoPopup::gI().txtInfo->text().starts_with(kLink); });
  // From here on the server ignores the yes, though its log still shows it. The client has to
  // bring the link about at its next start without asking the player again.
  server->command("ignore -39");
  told();
  waitFor("the yes", [&] { return requests("LINK_ACCOUNT") == 1; });
  // Ended before the next start, or the server would go on ignoring the link.
  server->command("ignore 0");
  nextStart();
  waitForPlayer("Lan");
  EXPECT_EQ(LoginPopup::gI().idUser, "lan");
  otherDevice();
  fetchAll();
  expect("wait 10 active " + kCreation);
  expect("tap " + kCreation + "/LogInwithAccBtn");
  // Logging in from an empty device shows that the link has reached the server, and isn't just
  // remembered by the first device.
  logIn("lan", "s3cret");
  waitForPlayer("Lan");
}

TEST_F(Login, anotherAccountThatIsRefusedLeavesTheFirstOne) {
  // Registers without the screens, since only the logins that follow matter here.
  GlobalService::gI().doRegister("lan", "s3cret", "");
  told();
  const auto logInWith = [&](const std::string& password) {
    expect("tap " + kCreation + "/LogInwithAccBtn");
    logIn("lan", password);
    return told();
  };
  EXPECT_EQ(logInWith("s3cret"), MyTT::dangnhaptaikhoanthanhcong);
  // The good login is already accepted when this one fails. The failure must not replace it, and
  // the start at the end still has to lead to Lan.
  EXPECT_EQ(logInWith("wrong"), MyTT::SaiMatKhauVuiLongDangNhapLai);
  for (const char* step : {"key escape", "frame 3"}) expect(step);
  create("Lan");
  waitForPlayer("Lan");
  nextStart();
  waitForPlayer("Lan");
}

// Through the settings, where the character that plays would be lost or left.
TEST_F(Login, anotherCharacterComesWithARestart) {
  const std::string settings = "/Canvas/PanelDialog/SettingScr/";
  // Goes through the settings to one of the buttons for logging in. The frames between the taps
  // give each panel time to open.
  const auto chooseLogin = [&](const std::string& button) {
    SettingPopup::gI().show();
    expect("frame 30");
    expect("tap " + settings + "Bg/boxThietLap/BtnLogin");
    expect("frame 30");
    expect("tap " + settings + "LoginPopup/Bg/BgBot/" + button);
    expect("frame 30");
  };
  create("Lan");
  waitForPlayer("Lan");
  chooseLogin("BtnZendri");
  write(kLogin + "/NameUI", "lan");
  write(kLogin + "/PassUI", "s3cret");
  expect("tap " + kLogin + "/RegisterBtn");
  expect("tap " + kRegister + "/BgBot/RegisterBtn");
  waitFor("the question", [&] { return InfoPopup::gI().txtInfo->text().starts_with(kLink); });
  told();
  EXPECT_EQ(told(), MyTT::lienketzendri);

  bool isLansLeftToMinh = false;
  // Something that Lan still waits for. It must be dropped with her, and not run once Minh plays;
  // this is checked after Minh has arrived.
  whenBack([&] { isLansLeftToMinh = true; });
  chooseLogin("BtnNewPlay");
  // This is a question, and told() answers it with yes.
  EXPECT_EQ(told(), MyTT::BanMuonTaoNhanVatMoi);
  ASSERT_TRUE(runUntil([] { return CreateCharScr::gI().isOpen(); }));
  // With the record still there, the next start would lead back to Lan.
  EXPECT_EQ(RMS::loadRMSString("mirellogin"), "");
  EXPECT_EQ(CreateCharScr::gI().tfName->text(), "");
  create("Minh");
  waitForPlayer("Minh");
  EXPECT_FALSE(isLansLeftToMinh);

  chooseLogin("BtnZendri");
  logIn("lan", "s3cret");
  EXPECT_EQ(told(), "Log in as lan, and play with Lan?");
  waitForPlayer("Lan");
  EXPECT_EQ(LoginPopup::gI().idUser, "lan");
}

TEST_F(Login, aSocialAccountIsLinkedWhenTheServerAsks) {
  create("Lan");
  waitForPlayer("Lan");
  expect("wait 20 screen=HouseScr");
  expect("wait 20 popup=none");
  server->command("social");
  EXPECT_EQ(told(), "Play with Lan through your social account too?");
  EXPECT_EQ(told(), MyTT::lienketfacebook);
  // The next start has to find the same character after the link.
  nextStart();
  waitForPlayer("Lan");
}

TEST_F(Login, theServerMayChangeWhatIsSaved) {
  LoginPopup& login = LoginPopup::gI();
  const auto receive = [](int8_t command, const char* payload) {
    Message message(command, ::bytesOf(payload));
    GlobalMessageHandler::gI().onMessage(message);
  };
  const auto saved = [] {
    const auto record = RMS::loadRMS("mirellogin");
    return record ? *record : Bytes();
  };
  // Known values to begin with, so that each message below shows what it replaces.
  login.name = "lan", login.pass = "old";
  receive(Cmd_Message::LINK_ACCOUNT, "03 'minh' 'new'");
  EXPECT_EQ(told(), MyTT::hinhthucdangnhapzendri);
  EXPECT_EQ(saved(), ::bytesOf("'minh' 'new' 01"));
  EXPECT_EQ(login.idUser, "minh");

  receive(Cmd_Message::LINK_ACCOUNT_FACEBOOK, "03 '5' 'token'");
  EXPECT_EQ(told(), MyTT::hinhthucdangnhapfacebook);
  // The name and password stay in front, the kind behind them changes from 01 to 02, and the
  // fields of the social account follow.
  EXPECT_EQ(saved(), ::bytesOf("'minh' 'new' 02 '5' 'token' ''"));
  // The second text is missing after its first byte. The name is still "minh" afterwards, so
  // nothing may be taken over before the whole message has been read.
  EXPECT_THROW(receive(Cmd_Message::LINK_ACCOUNT, "03 'lan'00"), BadRecord);
  EXPECT_EQ(login.name, "minh") << "a message that is cut short changes nothing";

  login.show();
  receive(Cmd_Message::NEW_REGISTER, "00 'taken'");
  EXPECT_EQ(told(), "taken");
  // A refused registration leaves the login open for another try, while the request for a text
  // message below closes it.
  EXPECT_EQ(driver().state("dialog"), "LoginPopup");
  receive(Cmd_Message::REQUEST_REGISTER, "'REG 1' 'sms://8000'");
  EXPECT_NE(told().find("8000"), std::string::npos);
  EXPECT_EQ(driver().state("dialog"), "none");

  // The blanks around the address are cut off.
  receive(Cmd_Message::LIMIT_TIME, "0A ' https://a.example ' 'b' 'c'");
  EXPECT_EQ(SettingPopup::gI().homePageUrl, "https://a.example");
  receive(Cmd_Message::LIMIT_TIME, "01 01 'Your character plays elsewhere.'");
  EXPECT_FALSE(Session::Game().isConnected());
  EXPECT_EQ(told(), "Your character plays elsewhere.");
  ASSERT_TRUE(runUntil([] { return Session::Game().connected == 2; })) << "the way on is a new login";
}

// He makes a character instead, and hears no more of it.
TEST_F(Login, aLoginThatIsRefusedInWordsIsOver) {
  Relay relay;
  // The relay answers LOGIN with a popup and never with a LOGIN message. The client has to take
  // the popup as the end of its login, or it would go on waiting for the answer.
  relay.says[Cmd_Message::LOGIN] = [](BytesView) {
    return Relay::Said{{Cmd_Message::SERVER_POPUP, ::bytesOf("'Locked for five minutes.'")}};
  };
  expect("tap " + kCreation + "/LogInwithAccBtn");
  logIn("lan", "s3cret");
  EXPECT_EQ(told(), "Locked for five minutes.");
  expect("create Lan");
  // 25 rounds of 50 steps are 1250 steps, counted here as 25 seconds. A login that still waited
  // would report its failure within them, and the popup would show up.
  for (int second = 0; second < 25; ++second) {
    expect("step 50");
    ASSERT_EQ(driver().state("popup"), "none") << "after " << second << " s";
  }
}

TEST_F(Login, aRegistrationByTextMessageWaitsForNothing) {
  // Set before the registration, because the platform decides how the text message is handled.
  // Here no popup with the number is expected, only that the dialog closes and nothing is left
  // waiting.
  device().platform = "Android";
  expect("tap " + kCreation + "/LogInwithAccBtn");
  write(kLogin + "/NameUI", "lan");
  write(kLogin + "/PassUI", "s3cret");
  expect("tap " + kLogin + "/RegisterBtn");
  Relay relay;
  relay.says[Cmd_Message::NEW_REGISTER] = [](BytesView) {
    return Relay::Said{{Cmd_Message::REQUEST_REGISTER, ::bytesOf("'REG 1' 'sms://8000'")}};
  };
  expect("tap " + kRegister + "/BgBot/RegisterBtn");
  waitFor("the text message", [] { return driver().state("dialog") == "none"; });
  EXPECT_EQ(driver().state("popup"), "none");
}

TEST_F(Login, everySavedLoginLeadsSomewhere) {
  GlobalService::gI().doRegister("lan", "s3cret", "");
  EXPECT_TRUE(told().starts_with("Your account is ready. Log in with it before"));
  const Bytes account = ::bytesOf("'lan' 's3cret' 01");
  // isAccount tells whether the next start sends LOGIN instead of LOGIN_WITH_EMEI, and isKept
  // whether the record is still there afterwards. A login without a password, for example, goes by
  // the device, but its record stays.
  struct Case {
    const char* what;
    std::string stored;
    bool isAccount;
    bool isKept;
  };
  const Case cases[] = {
      {"none", "", false, false},
      {"an account", RMS::BytesToString(account), true, true},
      {"one without its kind", RMS::BytesToString(::bytesOf("'lan' 's3cret'")), true, true},
      {"one of an earlier version", "00036c616e000673336372657401", true, true},
      {"without a password", RMS::BytesToString(::bytesOf("'lan' '' 01")), false, true},
      {"a social one", RMS::BytesToString(::bytesOf("'' '' 02 '5' 'token' 'Lan'")), false, true},
      {"a damaged one", "\u0001\u0081", false, false},
  };
  for (auto& each : cases) {
    RMS::saveRMSString("mirellogin", each.stored);
    // The log keeps the requests of the earlier cases, so only the difference counts. It is 1 for
    // one of the two commands and 0 for the other, which is why it can be compared with a bool.
    const int accounts = requests("LOGIN"), devices = requests("LOGIN_WITH_EMEI");
    nextStart();
    fetchAll();
    EXPECT_EQ(requests("LOGIN") - accounts, each.isAccount) << each.what;
    EXPECT_EQ(requests("LOGIN_WITH_EMEI") - devices, !each.isAccount) << each.what;
    EXPECT_EQ(RMS::loadRMSString("mirellogin") != "", each.isKept) << each.what;
    EXPECT_TRUE(RMS::loadRMS("W3Dlanguage")) << "other settings stay, with " << each.what;
  }
}

TEST_F(Login, aRefusalIsToldAndNotRepeated) {
  // Hands the client a refused login. The first byte is the kind, 00 for zero and 01 for anything
  // else.
  const auto refuse = [](int8_t kind) {
    Message reply(Cmd_Message::LOGIN, ::bytesOf((kind ? "01" : "00") + std::string(" FFFFFFFF ''")));
    GlobalMessageHandler::gI().onMessage(reply);
  };
  // An account that is no more: the device's own character is next.
  create("Lan");
  waitForPlayer("Lan");
  // An account the server doesn't know. The next start tries it once, reports the refusal, deletes
  // the record and goes on with the device.
  RMS::saveRMS("mirellogin", ::bytesOf("'gone' 'secret' 01"));
  nextStart();
  waitForPlayer("Lan");
  EXPECT_EQ(told(), MyTT::SaiMatKhauVuiLongDangNhapLai);
  EXPECT_EQ(requests("LOGIN"), 1);
  // One from the first start, and one after the account was refused.
  EXPECT_EQ(requests("LOGIN_WITH_EMEI"), 2);
  EXPECT_EQ(RMS::loadRMSString("mirellogin"), "");
  nextStart();
  waitForPlayer("Lan");
  EXPECT_EQ(requests("LOGIN"), 1) << "it has been forgotten";
  expect("wait 20 screen=HouseScr");
  expect("wait 20 popup=none");

  // The device itself: only the player tries again.
  refuse(LoginPopup::IMEI);
  expect("frame 60");
  // The third came with the last start. The refusal must not cause a fourth by itself; only the OK
  // in told() does.
  EXPECT_EQ(requests("LOGIN_WITH_EMEI"), 3);
  EXPECT_EQ(told(), MyTT::yeucauthatbai);
  waitFor("another try", [&] { return requests("LOGIN_WITH_EMEI") == 4; });

  // No answer at all.
  server->command("ignore -36");
  nextStart();
  waitFor("the request", [&] { return requests("LOGIN_WITH_EMEI") == 5; });
  // Long enough for the client to give up waiting for the answer.
  expect("frame 1300");
  // Has to come before told(), whose tap sends the next request; otherwise that one would be
  // ignored as well.
  server->command("ignore 0");
  EXPECT_EQ(told(), MyTT::yeucauthatbai);
  waitForPlayer("Lan");
}

}  // namespace
