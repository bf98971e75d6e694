/*
 * Runs the screen where a new player picks gender, hair and clothes, agrees to the terms and names
 * the character. show only marks the character as still to be built; update then looks at the
 * parts table through waitForParts until it has entries, and changeGender makes the figure and
 * lets setList fill the four choices. The buttons step through these, and createChar sends what
 * the figure wears. isBegin_ says that the figure is still outstanding, and code that uses
 * player() depends on it.
 */
#include "client/login/CreateCharScr.h"

#include "client/characters/ActionManager.h"
#include "client/characters/Mirel.h"
#include "client/data/DataDownloader.h"
#include "client/data/GameData.h"
#include "client/data/MyAsset.h"
#include "client/data/TableStore.h"
#include "client/data/tables/PartTable.h"
#include "client/login/LoginPopup.h"
#include "client/login/OpenHyperlink.h"
#include "client/media/GGAnalyticsManager.h"
#include "client/net/GlobalService.h"
#include "client/shell/Canvas.h"
#include "client/shell/Main.h"
#include "client/shell/Moment.h"
#include "client/texts/captions.h"
#include "client/texts/login.h"
#include "client/texts/times.h"
#include "client/texts/typing.h"
#include "client/texts/waiting.h"
#include "client/ui/parts/onSwitch.h"
#include "client/ui/popups/InfoPopup.h"
#include "client/ui/popups/MsgPopup.h"
#include "client/ui/templates.h"
#include "client/world/Figure.h"
#include "engine/core/Loop.h"
#include "engine/core/Task.h"
#include "engine/resources/Pictures.h"
#include "engine/text/letters.h"
#include "engine/ui/InputField.h"
#include "engine/ui/Picture.h"

using namespace engine;

// The boy and girl paths stand twice because one object serves both as the button and as the
// picture whose sprite showChoice swaps.
static const Binding<CreateCharScr> parts(
    {"NewUI/Prefabs/VX2/Vok/CreateCharScr"},
    {part("Bg/ButtonBoy", &CreateCharScr::btnBoy), part("Bg/ButtonBoy", &CreateCharScr::imgBoy),
     part("Bg/ButtonGirl", &CreateCharScr::btnGirl), part("Bg/ButtonGirl", &CreateCharScr::imgGirl),
     part("Bg/ButtonToc", &CreateCharScr::btnHair), part("Bg/ButtonAo", &CreateCharScr::btnShirt),
     part("Bg/ButtonQuan", &CreateCharScr::btnTrousers), part("Bg/ButtonGiay", &CreateCharScr::btnShoes),
     part("Bg/ButtonDK", &CreateCharScr::btnTerms), part("Bg/ButtonDK/Box", &CreateCharScr::imgTerms),
     part("Bg/BgBot/CreatePlayerBtn", &CreateCharScr::btnCreate),
     part("LogInwithAccBtn", &CreateCharScr::btnLogin), part("Bg/Name", &CreateCharScr::tfName),
     part("Bg/Day", &CreateCharScr::tfDay), part("Bg/Month", &CreateCharScr::tfMonth),
     part("Bg/Year", &CreateCharScr::tfYear), part("Bg/TaonhanvatUI", &CreateCharScr::txtTitle)});

static const At restart(Moment::RestartPlayers, [] { CreateCharScr::gI().removePlayer(); });
CreateCharScr::CreateCharScr() = default;
CreateCharScr::~CreateCharScr() = default;

void CreateCharScr::build() {
  objScreen = instantiate(newUI("/Vok/CreateCharScr"), Main::gI().panelGeneral.get());
  // Without the template nothing gets bound. objScreen stays empty, so the next show tries to
  // build again.
  if (!objScreen) return;
  parts.bind(*this, *objScreen);
  btnBoy.SetActionOnClick([this] { changeGender(Base::BOY); });
  btnGirl.SetActionOnClick([this] { changeGender(Base::GIRL); });
  btnHair.SetActionOnClick([this] { next(hair_); });
  btnShirt.SetActionOnClick([this] { next(shirt_); });
  btnTrousers.SetActionOnClick([this] { next(trousers_); });
  btnShoes.SetActionOnClick([this] { next(shoes_); });
  onSwitch(btnTerms, [this] { BtnDieuKhoan_Click(); });
  btnCreate.SetActionOnClick([this] { CreatePlayer_Click(); });
  btnLogin.SetActionOnClick([] { LoginPopup::gI().show(); });
}

// --- Coming and going

Mirel* CreateCharScr::player() const { return figure_ ? &figure_->mirel() : nullptr; }

void CreateCharScr::show() {
  GGAnalyticsManager::LogScreen("CREATECHAR SCREEN");
  if (!objScreen) build();
  // Has to come before the next line, because it also clears isBegin_, and then update would never
  // build a character.
  removePlayer();
  isBegin_ = true;
  // Counts as a request already made, so waitForParts sends its own after five seconds at the
  // earliest.
  askedForParts_ = loop().seconds();
  IDscreen = 15;
  IDmap = 0;
  MyScreen::show();
  borrowStage(borrowed);
  shownSince_ = loop().seconds();
  isBehindView_ = true;
  writeTexts();
  if (objScreen) tfName->setText("");  // that of the character before
}

void CreateCharScr::removePlayer() {
  figure_.reset();
  isBegin_ = false;
}

void CreateCharScr::writeTexts() {
  if (!objScreen) return;
  txtTitle->setText(toUpper(MyTT::taonhanvat));
  tfName->setPlaceholder(MyTT::tennhanvat);
  tfDay->setPlaceholder(MyTT::Ngay);
  tfMonth->setPlaceholder(MyTT::Thang);
  tfYear->setPlaceholder(MyTT::Nam);
  btnTerms.SetText(OpenHyperlink::hyperlink());
  btnCreate.SetText(MyTT::tao);
  btnLogin.SetText(MyTT::dangnhap);
}

void CreateCharScr::onAccountWithoutCharacter() {
  // If the screen is already in use, only the waiting ends. Calling show again would throw away
  // the figure and the typed name.
  if (!isOpen()) return show();
  MsgPopup::gI().endNoWait();
}

void CreateCharScr::onWrongPass() {
  MsgPopup::gI().endNoWait();
  LoginPopup::gI().show();
  InfoPopup::gI().startOK(MyTT::SaiMatKhauVuiLongDangNhapLai);
}

// --- Each step and frame

void CreateCharScr::update() {
  MyScreen::update();
  // Runs before the figure's update, so a figure made here gets its first update in the same
  // frame.
  if (isBegin_) waitForParts();
  for (auto& each : models_) each->GetAsset();
  if (figure_) figure_->update();
  if (isBehindView_) leaveView();
}

// The loading view waits for the character's clothes, but not long.
void CreateCharScr::leaveView() {
  constexpr double kLongest = 2;
  // No figure at all counts as not shown, so a late table can't hold the view either. A figure
  // that shows after 0.8 seconds ends the wait at once; without one it ends at 2 seconds.
  if (!(figure_ && figure_->isShown()) && loop().seconds() - shownSince_ < kLongest) return;
  isBehindView_ = false;
  if (MsgPopup::gI().isOpen) MsgPopup::gI().endNoWait();
}

// The table may come later than this screen, and it may have come damaged.
void CreateCharScr::waitForParts() {
  constexpr double kPause = 5;
  const GameData& data = GameData::gI();
  // changeGender clears isBegin_ when the table has entries, which ends these calls from update.
  if (!data.parts->listPart.empty()) return changeGender(Base::BOY);
  // One request per pause: after one at second 10, the next goes out at second 15 or later, and
  // only if the table is still empty.
  if (loop().seconds() - askedForParts_ < kPause) return;
  askedForParts_ = loop().seconds();
  data.tables->request(TableId::Parts);
}

void CreateCharScr::updateKey() {
  MyScreen::updateKey();
  if (figure_) figure_->updateKey();
}

// --- What it looks like

static void showChoice(Picture& picture, const char* name, bool isChosen) {
  // The last character of the sprite's name tells the state: "Bt_Sx_B_1" is the chosen boy,
  // "Bt_Sx_B_0" the other state.
  picture.setSprite(
      loadSprite("NewUI/VX2/image/Popup - Store/" + std::string(name) + (isChosen ? "1" : "0")));
}

void CreateCharScr::changeGender(int8_t gender) {
  // A gender button can be tapped before the table is there. isBegin_ then stays set, and
  // waitForParts calls this method again once there are parts.
  isBegin_ = GameData::gI().parts->listPart.empty();
  showChoice(*imgBoy, "Bt_Sx_B_", gender == Base::BOY);
  showChoice(*imgGirl, "Bt_Sx_G_", gender == Base::GIRL);
  constexpr int kTowardsCamera = 330;
  auto one = std::make_unique<Mirel>();
  one->gender = gender;
  // Destroys the old figure before the new one is constructed; the assignment alone would have
  // both alive for a moment.
  figure_.reset();
  figure_ = std::make_unique<Figure>(std::move(one), Vec3(0, 1, 0), kTowardsCamera);
  setList();
}

void CreateCharScr::setList() {
  constexpr int8_t kOffered = 99;
  const PartTable& table = *GameData::gI().parts;
  // Also sets each index back to 0, since an index from the other gender's list could lie beyond
  // the end of the new one.
  for (Choice* each : {&hair_, &shirt_, &trousers_, &shoes_}) *each = {};
  models_.clear();
  for (const auto& part : table.listPart) {
    // Stands before the check of the gender, so the models of both genders are held and a change
    // of gender finds them here too.
    if (part->shop == kOffered || part->zOrder == ItemPart::DAU) models_.push_back(Body::modelOf(*part));
    if (part->gender != player()->gender) continue;
    // A DAU part goes on directly, whatever its shop value, as no button offers a choice of it.
    // That is why it comes before the check of the shop.
    if (part->zOrder == ItemPart::DAU) player()->clothes.addNewSeriPart(*part);
    if (part->shop != kOffered) continue;
    if (part->zOrder == ItemPart::TOC) hair_.parts.push_back(part);
    if (part->zOrder == ItemPart::AO) shirt_.parts.push_back(part);
    if (part->zOrder == ItemPart::QUAN) trousers_.parts.push_back(part);
    if (part->zOrder == ItemPart::GIAY) shoes_.parts.push_back(part);
  }
  for (Choice* each : {&hair_, &shirt_, &trousers_, &shoes_}) wear(*each);
}

void CreateCharScr::next(Choice& choice) {
  // Starts over after the last part: with three parts, index 2 goes to 0. With no parts the index
  // also ends at 0, and wear then does nothing.
  if (++choice.index >= choice.parts.size()) choice.index = 0;
  wear(choice);
}

void CreateCharScr::wear(const Choice& choice) {
  if (!choice.parts.empty()) figure_->tryOn(*choice.parts[choice.index]);
}

// --- Buttons

void CreateCharScr::BtnDieuKhoan_Click() {
  isCheckDieuKhoan = !isCheckDieuKhoan;
  showChoice(*imgTerms, "Item_Check_", isCheckDieuKhoan);
}

void CreateCharScr::CreatePlayer_Click() {
  constexpr int kActions = 1;
  createChar();
  // Reached whatever createChar did, even if it only showed a message.
  if (ActionManager::gI().listActionDefault.empty()) DataDownloader::music().getMusicData(kActions, 0);
}

// Whoever is still here when all has been told needs another name.
static Task selectName() {
  co_await until([] { return !Canvas::gI().currentPopup; });
  // Does not create the screen if it no longer exists, and the next line leaves the name field
  // alone when another screen has taken over.
  auto* const screen = singleIfMade<CreateCharScr>();
  if (screen && screen->IsCurrent()) screen->tfName->select();
}

void CreateCharScr::createChar() {
  // Also protects the code below, which uses player() without a check and needs the figure that
  // changeGender makes.
  if (isBegin_) return InfoPopup::gI().startOK(MyTT::pleaseWait);  // there is nothing to wear yet
  const std::string name = tfName->text();
  // An empty name and one of spaces alone both end here. Any other name is sent as typed, with its
  // outer spaces.
  if (name.find_first_not_of(' ') == name.npos)
    return InfoPopup::gI().startOK(MyTT::chuaNhapDuThongTin, [this] {
      InfoPopup::gI().close();
      tfName->select();  // that is what was missing
    });
  if (!isCheckDieuKhoan) return InfoPopup::gI().startOK(MyTT::dieuKhoan);
  LoginPopup& login = LoginPopup::gI();
  // Comes before the two clears, which empty the name and password held by the popup.
  if (login.isloginAcc) login.saveLogin();
  login.name.clear();
  login.pass.clear();

  std::vector<int16_t> worn;
  for (const auto& part : player()->clothes.listPart) worn.push_back(part->idPart);
  // Whom the server wants to know more about, although nobody is asked.
  const std::string city = showDefaultInfo ? "Ha Noi" : "", phone = showDefaultInfo ? "0123456789" : "",
                    card = showDefaultInfo ? "123456789" : "";
  GlobalService::gI().createChar(name, player()->gender, 1, 1, 1990, "", name, city, phone, card, 0, 0, 0,
                                 city, worn);
  MsgPopup::gI().startWaiting();
  // Started after the waiting popup, because selectName goes on as soon as no popup is current.
  run(selectName());
}
