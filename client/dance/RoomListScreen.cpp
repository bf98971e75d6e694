/*
 * Runs what the room lists share: the template and its buttons, the search and password panels,
 * invitations and asking for the list again. A derived list calls enterScene to come in and passes
 * the server's rooms to showRooms, which ends in roomsShown. The parts are bound when the screen
 * is first shown, and nearly everything else relies on them. From then on update drives the
 * reloads, either by a pull or by a countdown while the list is empty.
 */
#include "client/dance/RoomListScreen.h"

#include <charconv>

#include "client/characters/Mirel.h"
#include "client/dance/FilterRoomPopup.h"
#include "client/net/Session.h"
#include "client/net/TouchCheck.h"
#include "client/pets/PetManager.h"
#include "client/shell/Canvas.h"
#include "client/shell/StoredSettings.h"
#include "client/texts/answers.h"
#include "client/texts/buttons.h"
#include "client/texts/dance.h"
#include "client/texts/login.h"
#include "client/ui/display/BackgroundMusic.h"
#include "client/ui/popups/InfoPopup.h"
#include "client/ui/popups/MsgPopup.h"
#include "client/ui/popups/whenFree.h"
#include "client/ui/templates.h"
#include "client/world/Arrival.h"
#include "client/world/MapLoader.h"
#include "client/world/borrow.h"
#include "client/world/loadingView.h"
#include "engine/core/Loop.h"
#include "engine/resources/Pictures.h"
#include "engine/text/letters.h"
#include "engine/ui/Button.h"
#include "engine/ui/InputField.h"
#include "engine/ui/Picture.h"
#include "engine/ui/ScrollView.h"

using namespace engine;

static const Binding<RoomListScreen> parts(
    {newUI("/Vok/FindRoomScr"), newUI("/Vok/RaceFindRoomScr")},
    {part("BackBtn", &RoomListScreen::btnBack), part("BtnMess", &RoomListScreen::btnMess),
     part("BtnQuest", &RoomListScreen::btnQuest), part("Bg/ScrollView", &RoomListScreen::Content),
     part("Bg/Empty", &RoomListScreen::txtEmpty), part("Bg/BGbottom/SearchBtn", &RoomListScreen::btnSearch),
     part("Bg/BGbottom/SortBtn", &RoomListScreen::btnFilter),
     part("Bg/BGbottom/QuickPlay", &RoomListScreen::btnQuickPlay),
     part("Bg/BGbottom/OderRoom", &RoomListScreen::btnCreateRoom),
     part("SearchRoomScr", &RoomListScreen::SearchRoomScr),
     part("SearchRoomScr/Bg/Title", &RoomListScreen::txtSearch),
     part("SearchRoomScr/Bg/MaphongUI", &RoomListScreen::MaPhongtxt),
     part("SearchRoomScr/Bg/PassUI", &RoomListScreen::Passtxt),
     part("SearchRoomScr/Bg/BgBot/AcceptBtn", &RoomListScreen::btnAcceptSearch),
     part("LoginRoomScr", &RoomListScreen::LoginRoomScr),
     part("LoginRoomScr/Bg/TenphongUI", &RoomListScreen::txtLogin),
     part("LoginRoomScr/Bg/PassUI", &RoomListScreen::passRoomLogin),
     part("LoginRoomScr/Bg/BgBot/AcceptLoginRoomBtn", &RoomListScreen::btnAcceptLogin)});

RoomListScreen::RoomListScreen(int map, CameraPlayer::Type view) : map_(map), view_(view) {
  IDscreen = 7;
  coveredBelow = 140;
  isOnOwnMap = givesUpRooms = true;
}

void RoomListScreen::build() {
  objScreen = make();
  // Without an object nothing is bound. show then gives up too, and tries to build again the next
  // time.
  if (!objScreen) return;
  parts.bind(*this, *objScreen);
  btnBack.SetActionOnClick([this] { BtnBack_Click(); });
  btnMess.SetActionOnClick([this] { doPerformButton(BT_MSG); });
  btnQuest.SetActionOnClick([this] { doPerformButton(BT_QUEST); });
  btnSearch.SetActionOnClick([this] { openSearch(); });
  btnFilter.SetActionOnClick([this] { FilterRoomPopup::gI().OpenFilterPopup(*this); });
  btnQuickPlay.SetActionOnClick([this] { quickPlay(); });
  btnCreateRoom.SetActionOnClick([this] { openRoom(); });
  btnAcceptSearch.SetActionOnClick([this] { AcceptSearchRoom(); });
  btnAcceptLogin.SetActionOnClick([this] {
    // Closed before joining, so that a panel which join_ may open isn't shut again. askPassword
    // has set join_, as nothing else opens this panel.
    closePanels();
    join_(passRoomLogin->text());
  });
  for (auto& panel : {SearchRoomScr, LoginRoomScr})
    panel->need<Button>().setOnClick([this] { closePanels(); });
}

// --- Coming in

// Whoever reads his messages there or looks at a kept dance isn't called back by a list that comes late.
static bool isThere(const RoomListScreen& list) {
  const MyScreen* each = Canvas::gI().currentScreen();
  while (each && each != &list) each = each->lastScr;
  return each;
}

void RoomListScreen::enterScene() {
  if (isThere(*this)) return;
  MapLoader::gI().loadMap(map_);
  show();
  if (Mirel* const own = Mirel::own()) {
    own->resetAction();
    own->tag.destroyCircleDance();
    own->tag.destroyCircleWaitRoom();
    placeOwn(Vec3(0));
    own->setAngle(kTowardsCamera);
  }
}

void RoomListScreen::show() {
  if (!objScreen) build();
  if (!objScreen) return;
  btnQuickPlay.SetText(MyTT::ChoiNhanh);
  btnCreateRoom.SetText(MyTT::Datphong);
  btnFilter.SetActive(!modes().empty());
  // The password and search panels don't stay open from an earlier visit.
  closePanels();
  Arrival::gI().nameMap = "dance";
  BackgroundMusic::gI().isEnableMusic = true;
  BackgroundMusic::gI().randomMusic();
  MyScreen::show();
}

// Also after another screen, which has put the camera back.
void RoomListScreen::OnShow() {
  // Something still borrowed means that the view is already set up. Going on would register the
  // same returns a second time.
  if (borrowed.isAny()) return;
  borrowCamera(borrowed, view_);
  hideNames(borrowed);
  PetManager::gI().showHideAllModelPet(false);  // it would look out from behind its owner
  // Undoes the line above when the borrowed things are given back, so whoever hides something more
  // here has to register its return as well.
  borrowed.onReturn([] { PetManager::gI().showHideAllModelPet(true); });
  if (CameraPlayer* const camera = CameraPlayer::gI()) camera->lockCamera = true;
}

void RoomListScreen::roomsShown(bool isHidden) {
  // Comes before the check of the screen, so the message ends even if the template could not be
  // made.
  MsgPopup::gI().end();
  if (!objScreen) return;
  // More than a text: lookAgain takes its being active as the sign that there are no rooms.
  txtEmpty->object().setActive(Content->count() == 0);
  txtEmpty->setText(isHidden ? MyTT::PhongBiLoc : MyTT::chuacophong);
  // Both choices use -1 for all, so either of them alone is enough to mark the button.
  const bool isFiltering = mode() != -1 || typeMode != -1;
  Object& filter = btnFilter.button->object();
  filter.need<Picture>().setStyle(isFiltering ? "button.primary" : "button.secondary");
  const std::string icon = isFiltering ? "icn_Filters" : "icn_Filter";
  filter.find("Icon")->need<Picture>().setSprite(loadSprite("NewUI/VX2/image/RoomDance/" + icon));
  // After a pull the list is left where the finger has it; other answers start at the top.
  if (!isRefesh_) Content->scrollToRow(0);
}

// --- A locked room

void RoomListScreen::askPassword(const std::string& room, std::function<void(const std::string&)> join) {
  // Kept until the accept button calls it with the typed text. Asking for another room replaces
  // it, and closing the panel calls nothing.
  join_ = std::move(join);
  txtLogin->setText("P. " + oneLine(room));
  passRoomLogin->setPlaceholder(MyTT::matkhau);
  passRoomLogin->setText("");
  btnAcceptLogin.SetText(MyTT::chapnhan);
  LoginRoomScr->setActive(true);
}

// --- By number

void RoomListScreen::openSearch() {
  txtSearch->setText(toUpper(MyTT::maphong));
  MaPhongtxt->setPlaceholder(MyTT::maphong);
  Passtxt->setPlaceholder(MyTT::matkhau);
  btnAcceptSearch.SetText(MyTT::chapnhan);
  MaPhongtxt->setText("");
  Passtxt->setText("");
  SearchRoomScr->setActive(true);
}

// -1 for what is no number.
static int32_t numberIn(std::string_view text) {
  const size_t first = text.find_first_not_of(" \t"), last = text.find_last_not_of(" \t");
  if (first == text.npos) return -1;
  text = text.substr(first, last - first + 1);
  // from_chars takes neither a plus sign nor leading blanks, so both go first: " +42 " gives 42.
  if (text.starts_with('+')) text.remove_prefix(1);
  int32_t number = -1;
  const auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), number);
  // The whole text has to be used up, so "12a" gives -1, and so does a number too large for 32
  // bits.
  return error == std::errc() && end == text.data() + text.size() ? number : -1;
}

void RoomListScreen::AcceptSearchRoom() {
  closePanels();
  const int32_t number = numberIn(MaPhongtxt->text());
  if (number < 0) return;
  // joinByID gets only the number, so the password has to be in place before the call.
  rememPass = Passtxt->text();
  // Has a name so that it lives until joinByID has returned; a temporary would end with its own
  // statement.
  const TouchCheck touch;
  joinByID(number);
}

void RoomListScreen::closePanels() {
  SearchRoomScr->setActive(false);
  LoginRoomScr->setActive(false);
}

bool RoomListScreen::isAsking() const {
  // Can be asked before the template is built, hence the check of objScreen.
  return objScreen && (SearchRoomScr->activeSelf() || LoginRoomScr->activeSelf());
}

// --- Invitations. They don't interrupt anything, and a second one waits until the first is answered.

void RoomListScreen::onInvited(const std::string& question, std::function<void()> join) {
  constexpr size_t kNoInvitations = 5;
  constexpr float kPatience = 50;
  // An open InfoPopup doesn't count as busy, since askForOther lets the new question wait behind
  // it. With another popup the invitation is dropped.
  const bool isBusy = Canvas::gI().currentPopup && !InfoPopup::gI().isCurrent();
  if (!IsCurrent() || isAsking() || isBusy || StoredSettings::gI().indexPriv[kNoInvitations]) return;
  const auto answer = [join = std::move(join)](bool agrees) {
    if (agrees) join();
  };
  // Leaving the list or running out of time withdraws the question.
  const auto isOver = [this, isLate = overIn(kPatience)] { return !IsCurrent() || isLate(); };
  InfoPopup::gI().askForOther(question, answer, isOver, InfoPopup::Answers::YesOrNo);
}

// --- While it is current

void RoomListScreen::update() {
  MyScreen::update();
  if (Session::Game().orders.areUnderWay(Orders::Kind::Opens)) {
    untilNext_ = kLookAgain;  // who asks for the list gives up the room that he is about to get
  } else {
    pullToReload();
    lookAgain();
  }
  Mirel* const own = Mirel::own();
  constexpr Vec3 kPlace{0, 1, 0};
  // Puts the own character back when something has moved it. While a popup is open it is left
  // alone.
  if (own && own->gameObj && !Canvas::gI().currentPopup && own->GetPosition() != kPlace)
    own->setPosition(kPlace);
}

void RoomListScreen::updateKey() {
  if (Mirel::own()) Mirel::own()->updateRotateMirel();
}

// One pull asks once.
void RoomListScreen::pullToReload() {
  constexpr float kPulled = -80;
  const float scrolled = Content ? Content->object().need<ScrollView>().scrolled().y : 0;
  // One pull stays marked until the list is nearly back: -85 asks, -60 does nothing, and -0.5
  // allows the next pull. Without this each step beyond -80 would ask again.
  if (isRefesh_ && scrolled > -1) isRefesh_ = false;
  if (isRefesh_ || scrolled >= kPulled) return;
  isRefesh_ = true;
  reload();
}

// Somebody may open the first room at any time.
void RoomListScreen::lookAgain() {
  const bool isEmpty = txtEmpty && txtEmpty->object().activeSelf();
  // Starts the countdown anew instead of pausing it, so a reload follows only after five
  // undisturbed seconds without rooms.
  if (!isEmpty || isAsking() || Canvas::gI().currentPopup)
    untilNext_ = kLookAgain;
  else if ((untilNext_ -= kStepSeconds) < 0)
    untilNext_ = kLookAgain, reload();
}

bool RoomListScreen::goBack() {
  isAsking() ? closePanels() : BtnBack_Click();
  return true;
}
