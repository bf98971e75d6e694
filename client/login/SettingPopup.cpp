/*
 * Lets the player change graphics, sound, language, the number of people shown, privacy and the
 * account. The widgets are built at the first show, and InitUI fills them with texts and stored
 * values. Privacy switches and the number of people are saved at each change. The rest is settled
 * in doAccept, which compares the graphics level and the language with those noted at opening, to
 * decide whether models are reloaded and whether a change of language is asked for. The account
 * buttons lead to LoginPopup or to questions in InfoPopup.
 */
#include "client/login/SettingPopup.h"

#include <algorithm>

#include "client/base/MyTT.h"
#include "client/home/HouseScr.h"
#include "client/login/LoginPopup.h"
#include "client/login/SelectLangePopup.h"
#include "client/net/GlobalService.h"
#include "client/shell/Canvas.h"
#include "client/shell/Main.h"
#include "client/shell/Moment.h"
#include "client/shell/StoredSettings.h"
#include "client/texts/answers.h"
#include "client/texts/buttons.h"
#include "client/texts/captions.h"
#include "client/texts/login.h"
#include "client/texts/settings.h"
#include "client/ui/MyScreen.h"
#include "client/ui/Showcase.h"
#include "client/ui/display/Hud.h"
#include "client/ui/parts/MyButton.h"
#include "client/ui/parts/OutsidePanelClick.h"
#include "client/ui/parts/UIEventTriger.h"
#include "client/ui/parts/onSwitch.h"
#include "client/ui/popups/InfoPopup.h"
#include "client/ui/popups/UIQuickMsgPopup.h"
#include "client/world/Load.h"
#include "engine/device/Browser.h"
#include "engine/resources/Pictures.h"
#include "engine/text/letters.h"
#include "engine/ui/Button.h"
#include "engine/ui/Label.h"

using namespace engine;

static StoredSettings& stored() { return StoredSettings::gI(); }

static const Window<SettingPopup> window("/SettingScr 1", {part("Bg/boxThietLap", &SettingPopup::boxThietLap),
                                                           part("Bg/boxRiengTu", &SettingPopup::boxRiengTu),
                                                           part("LoginPopup", &SettingPopup::goLogin),
                                                           part("DelInfo", &SettingPopup::delInfo)});

static const At start(Moment::StartImages, [] { SettingPopup::gI().chooseLinks(); });

// The page is read when the button is pressed, so an address that arrives after the start is used.
static const Hud::Buttons buttons{{MyScreen::BT_SETTING, [] { SettingPopup::gI().show(); }},
                                  {MyScreen::BT_DEALS, [] {
                                     const std::string& page = SettingPopup::gI().homePageUrl;
                                     browser().open(page);
                                     addQuickMsg(MyTT::newsAndDeals + page);  // there may be no browser
                                   }}};

static const std::string kSettings = "Bg/boxThietLap/", kPrivacy = "Bg/boxRiengTu/Viewport/Content/";

// Ties a line of the privacy tab to its switch and its stored value. The caption is a pointer, so
// its text is read when the dialog is filled, in the language of that moment.
struct PrivacyRow {
  const char *name, *button;
  const std::string* text;
  size_t index;  // in indexPriv
};
// The numbers are places in the stored settings, not a running count: 6 has no row here.
static const PrivacyRow kPrivacyRows[] = {
    {"ChanTinNhan", "BtnTinNhan", &MyTT::ChanTNnguoiLa, 1},
    {"ChanTinFarm", "BtnTinFarm", &MyTT::ChanTNfam, 2},
    {"ChanKetBan", "BtnKetBan", &MyTT::ChanKetBan, 3},
    {"ChanVeNha", "BtnVeNha", &MyTT::ChanMoiVeNha, 4},
    {"ChanNhay", "BtnNhay", &MyTT::ChanMoiNhay, 5},
    {"ChanTuongTacPet", "BtnTuongTacPet", &MyTT::ChanTuongTacPet, 7},
    {"ChanTuongTacAll", "BtnTuongTacAll", &MyTT::ChanTuongTacAll, 8},
    {"ChanTuongTacOther", "BtnTuongTacOther", &MyTT::ChanTuongTacOther, 9}};

// --- Building

Object& SettingPopup::at(const std::string& path) const {
  // A path that the template lacks ends in an exception that names it. The dialog must exist
  // already, so the helpers below may only run after build.
  if (Object* found = objDialog->find(path)) return *found;
  throw std::logic_error("the settings lack " + path);
}

void SettingPopup::write(const std::string& path, const std::string& text) {
  at(path).need<Label>().setText(text);
}

void SettingPopup::onClick(const std::string& path, void (SettingPopup::*action)()) {
  at(path).need<Button>().setOnClick([this, action] { (this->*action)(); });
}

void SettingPopup::bindSteps(const std::string& path, void (SettingPopup::*change)(int)) {
  at(path + "/sub").need<Button>().setOnClick([this, change] { (this->*change)(-1); });
  at(path + "/add").need<Button>().setOnClick([this, change] { (this->*change)(1); });
}

// Shares its button with tapPlayers: the trigger changes the number by ten and sets isHeld_, and
// the click that follows finds the flag and adds nothing. With 40 people such a press on the add
// button gives 50, not 51.
void SettingPopup::onHold(const std::string& path, int by) {
  at(path).add<UIEventTriger>().actionDown = [this, by] {
    changePlayers(by);
    isHeld_ = true;
  };
}

void SettingPopup::bindPrivacy() {
  for (auto& row : kPrivacyRows) {
    const std::string path = kPrivacy + row.name + "/" + row.button;
    // Saved at once, so cancelling the dialog does not take a privacy switch back. The path is
    // copied into the handler, because the loop's own string is gone when it runs.
    onSwitch(at(path).need<Button>(), [this, path, index = row.index] {
      stored().indexPriv[index] = !stored().indexPriv[index];
      stored().savechange();
      showSwitch(path, stored().indexPriv[index]);
    });
  }
}

void SettingPopup::SetNewUI() {
  if (!build(window)) return;
  // What is stored is a volume, and the switch shows only whether it differs from 0.
  indexSFX_ = stored().sfx != 0;
  goLogin->need<Button>().setOnClick([this] { goLogin->setActive(false); });
  onClick("Bg/ThietLap", &SettingPopup::showSettings);
  onClick("Bg/RiengTu", &SettingPopup::showPrivacy);
  onClick(kSettings + "BtnLogin", &SettingPopup::Login);
  bindSteps(kSettings + "DoHoaSubAdd", &SettingPopup::changeGraphics);
  onSwitch(at(kSettings + "BtnSFX").need<Button>(), [this] { ChangeSFX(); });
  bindSteps(kSettings + "NgonNguSubAdd", &SettingPopup::changeLanguage);
  bindSteps(kSettings + "NguoiCungManSubAdd", &SettingPopup::tapPlayers);
  onHold(kSettings + "NguoiCungManSubAdd/sub", -10);
  onHold(kSettings + "NguoiCungManSubAdd/add", 10);
  bindPrivacy();
  onClick("Bot/BtnHuy", &SettingPopup::end);
  onClick("Bot/BtnLuu", &SettingPopup::doAccept);
  onClick("LoginPopup/Bg/BgBot/BtnZendri", &SettingPopup::LogInWithAcc_click);
  onClick("LoginPopup/Bg/BgBot/BtnNewPlay", &SettingPopup::doLoginImei);
  onClick(kSettings + "BtnDelZendri", &SettingPopup::showRemoval);
  onClick("DelInfo", &SettingPopup::hideRemoval);
  onClick("DelInfo/Bg/BtnHuy", &SettingPopup::hideRemoval);
  onClick("DelInfo/Bg/BtnXoa", &SettingPopup::askForRemoval);
}

// --- Opening

void SettingPopup::show() {
  // The first call builds the dialog; if that fails there is nothing to show. The graphics level
  // is noted before the player can touch it, since doAccept compares with it.
  if (!objDialog) SetNewUI();
  if (!objDialog) return;
  currentGraSetting_ = stored().indexGraphic;
  Dialog::show();
}

void SettingPopup::InitUI() {
  const std::pair<std::string, const std::string*> captions[] = {
      {kSettings + "BtnLogin/Text", &MyTT::dangnhap},
      {kSettings + "DoHoa", &MyTT::dohoa},
      {kSettings + "AmThanh", &MyTT::hieuungamthanh},
      {kSettings + "NgonNgu", &MyTT::Ngonngu},
      {kSettings + "NguoiCungManHinh", &MyTT::NguoiCungManHinh},
      {kSettings + "DelZendri", &MyTT::DelAcc},
      {kSettings + "BtnDelZendri/Text", &MyTT::del},
      {"Bot/BtnHuy/Text", &MyTT::huybo},
      {"Bot/BtnLuu/Text", &MyTT::chapnhan},
      {"LoginPopup/Bg/Title", &MyTT::DANGNHAP},
      {"LoginPopup/Bg/BgBot/BtnZendri/Text", &MyTT::sudungtaikhoan},
      {"LoginPopup/Bg/BgBot/BtnNewPlay/Text", &MyTT::ChoiMoi},
      {"DelInfo/Bg/Title", &MyTT::DelAcc},
      {"DelInfo/Bg/Warning/Text", &MyTT::WarningAcc},
      {"DelInfo/Bg/Info/Info", &MyTT::removalInfo},
      {"DelInfo/Bg/BtnHuy/Text", &MyTT::cancel},
      {"DelInfo/Bg/BtnXoa/Text", &MyTT::del},
  };
  for (auto& [path, text] : captions) write(path, *text);
  write("Bg/ThietLap/Text", toUpper(MyTT::thietlap));
  write("Bg/RiengTu/Text", toUpper(MyTT::RiengTu));
  for (auto& row : kPrivacyRows) {
    write(kPrivacy + row.name + "/Text", *row.text);
    showSwitch(kPrivacy + row.name + "/" + row.button, stored().indexPriv[row.index]);
  }
  showAccount();
  goLogin->setActive(false);
  delInfo->setActive(false);
  showSettings();

  showGraphics();
  // Both start from the language in force, so doAccept sees a difference only if the player has
  // stepped to another. The calls with 0 keep the choice but run the rest of each method: the
  // labels, the edition flags and the limits for the number of people.
  indexLange_ = lastIndexLang_ = MyTT::gI().curLange;
  changeLanguage(0);
  changePlayers(0);
  objDialog->setActive(true);
}

void SettingPopup::showAccount() {
  const LoginPopup& login = LoginPopup::gI();
  write(kSettings + "ZendriID",
        login.isloginAcc ? MyTT::taikhoan + ": " + login.idUser : MyTT::chuaduocbaomat);
}

void SettingPopup::showTab(bool isPrivate) {
  boxThietLap->setActive(!isPrivate);
  boxRiengTu->setActive(isPrivate);
  at("Bg/ThietLap").need<Picture>().setStyle(isPrivate ? "tab" : "tab.selected");
  at("Bg/RiengTu").need<Picture>().setStyle(isPrivate ? "tab.selected" : "tab");
}

void SettingPopup::showSwitch(const std::string& path, bool isOn) {
  at(path).need<Picture>().setSprite(
      loadSprite(std::string("NewUI/VX2/image/Caidat/mode_") + (isOn ? "ON" : "OFF")));
}

// --- Values. The graphics and the sound wait for "accept".

void SettingPopup::changeGraphics(int by) {
  // The level runs from 0 to 5, and each step also sets the sound switch: off at 1 and 2, on at
  // the others. From 3 a step down gives 2 and turns the sound off, even if the player had just
  // switched it on; another tap on the switch can still overrule this.
  constexpr int kVeryLow = 1, kLow = 2, kHighest = 5;
  stored().indexGraphic = std::clamp(stored().indexGraphic + by, 0, kHighest);
  indexSFX_ = stored().indexGraphic != kVeryLow && stored().indexGraphic != kLow;
  showGraphics();
}

void SettingPopup::showGraphics() {
  // One name for each level from 0 to 5; a higher limit in changeGraphics needs another name here.
  const std::string* const names[] = {&MyTT::tudong,    &MyTT::ratthap, &MyTT::thap,
                                      &MyTT::trungbinh, &MyTT::cao,     &MyTT::ratcao};
  write(kSettings + "DoHoaSubAdd/Text", *names[stored().indexGraphic]);
  showSwitch(kSettings + "BtnSFX", indexSFX_);
}

void SettingPopup::ChangeSFX() {
  indexSFX_ = !indexSFX_;
  showSwitch(kSettings + "BtnSFX", indexSFX_);
}

// The edition changes at once with what is shown.
void SettingPopup::changeLanguage(int by) {
  constexpr int kLanguages = 3;
  constexpr const char* kNames[kLanguages] = {"Tiếng Việt", "EngLish", "Indonesia"};
  // Wraps around both ways. Adding the count first keeps the remainder from going negative: from 0
  // a step of -1 gives (0 - 1 + 3) % 3 = 2, and from 2 a step of 1 gives 0.
  indexLange_ = (indexLange_ + by + kLanguages) % kLanguages;
  write(kSettings + "NgonNguSubAdd/Text", kNames[indexLange_]);
  SelectLangePopup::gI().currentSelect = indexLange_;
  Canvas::gI().isSVWorld = indexLange_ == MyTT::LANGE_ENG;
  Canvas::gI().isSVIndo = indexLange_ == MyTT::LANGE_INDO;
}

void SettingPopup::tapPlayers(int by) {
  // The flag is read and cleared in one step, so only the one click after a hold is swallowed and
  // the next tap counts again.
  if (!std::exchange(isHeld_, false)) changePlayers(by);
}

void SettingPopup::changePlayers(int by) {
  constexpr int kMost = 100;
  // The number stops at the limits: at 95 a step of 10 gives 100. It is saved here, without
  // waiting for doAccept.
  stored().indexPlayer = std::clamp(stored().indexPlayer + by, 0, kMost);
  write(kSettings + "NguoiCungManSubAdd/Text", std::to_string(stored().indexPlayer));
  stored().savechange();
}

// --- Ending

void SettingPopup::doAccept() {
  if (stored().indexGraphic != currentGraSetting_) {  // models depend on it
    Load::gI().reLoadAllPartModel();
    HouseScr::gI().clearAllModelItem();
  }
  // Level 0 is applied at each accept, the others only when the level differs from the one at
  // opening.
  if (stored().indexGraphic == 0 || stored().indexGraphic != currentGraSetting_) stored().applyGraphics();
  constexpr int kEffects = 60;
  // The switch knows only on and off, so on is stored as 60 whatever volume stood there before.
  stored().sfx = indexSFX_ ? kEffects : 0;
  stored().nhacsan = 100;
  stored().nhacnen = 80;
  stored().saveRmsData();
  end();
  // This comes last, after the values are saved and the dialog has ended, since it may lead to a
  // restart. The exchange notes the new language in the same step, so the same choice is not asked
  // about twice.
  if (indexLange_ != std::exchange(lastIndexLang_, indexLange_))
    SelectLangePopup::gI().ChangeLange(indexLange_);
}

void SettingPopup::end() {
  done();
  Main::gI().UnloadUnusedAssets();
}

// --- Account

void SettingPopup::Login() { goLogin->setActive(true); }

void SettingPopup::LogInWithAcc_click() {
  goLogin->setActive(false);
  LoginPopup::gI().show();
}

void SettingPopup::doLoginImei() {
  // The character is given up only after a yes. The question closes before the waiting message
  // starts, because both use InfoPopup and the later end would take the message away.
  auto yes = [this] {
    InfoPopup::gI().end();
    done();
    GlobalService::gI().deleteCurrentCharactor();
    InfoPopup::gI().startWaitingWithTime();
  };
  goLogin->setActive(false);
  InfoPopup::gI().startYesNo(MyTT::BanMuonTaoNhanVatMoi, std::make_shared<Command>(MyTT::yes, yes));
}

void SettingPopup::showRemoval() { delInfo->setActive(true); }
void SettingPopup::hideRemoval() { delInfo->setActive(false); }

void SettingPopup::askForRemoval() {
  InfoPopup::gI().startServerPopupURL(MyTT::infoDelAcc + "\n" + homePageUrl, homePageUrl);
}

void SettingPopup::chooseLinks() {
  const Canvas& canvas = Canvas::gI();
  // The flag for the world is tested first and wins if both are set; with neither, the last
  // address holds. The pages for fans and the forum are built on the same site.
  const std::string site = canvas.isSVWorld  ? "https://world.example.org"
                           : canvas.isSVIndo ? "https://id.example.org"
                                             : "https://example.org";
  homePageUrl = site;
  fanpageUrl = site + "/fans";
  forumUrl = site + "/forum";
}

static const Showcase showcases[]{{"SettingPopup", [] { SettingPopup::gI().show(); }}};
