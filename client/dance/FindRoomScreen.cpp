#include "client/dance/FindRoomScreen.h"

#include <charconv>

#include "client/base/MyTT.h"
#include "client/base/maps.h"
#include "client/characters/Mirel.h"
#include "client/dance/CreateRoomPopUp.h"
#include "client/dance/DanceService.h"
#include "client/dance/FilterRoomPopup.h"
#include "client/dance/WaitingRoomScr.h"
#include "client/match/ReplayDanceScr.h"
#include "client/net/ParkService.h"
#include "client/net/TouchCheck.h"
#include "client/shell/Canvas.h"
#include "client/shell/Main.h"
#include "client/ui/BackgroundMusic.h"
#include "client/ui/MsgPopup.h"
#include "client/ui/Showcase.h"
#include "client/ui/Window.h"
#include "client/world/Arrival.h"
#include "client/world/GameScr.h"
#include "client/world/Load.h"
#include "client/world/MapLoader.h"
#include "client/world/Portals.h"
#include "client/world/borrow.h"
#include "client/world/loadingView.h"
#include "engine/resources/Pictures.h"
#include "engine/text/letters.h"
#include "engine/ui/InputField.h"
#include "engine/ui/Picture.h"
#include "engine/ui/RecycledList.h"
#include "engine/ui/ScrollView.h"

using namespace engine;

static const Window<FindRoomScreen> window(
    "/Vok/FindRoomScr",
    {part("BackBtn", &FindRoomScreen::btnBack), part("RecordBtn", &FindRoomScreen::btnRecord),
     part("Bg/ScrollView", &FindRoomScreen::Content), part("Bg/Empty", &FindRoomScreen::txtEmpty),
     part("Bg/BGbottom/SearchBtn", &FindRoomScreen::btnSearch),
     part("Bg/BGbottom/SortBtn", &FindRoomScreen::btnFilter),
     part("Bg/BGbottom/QuickPlay", &FindRoomScreen::btnQuickPlay),
     part("Bg/BGbottom/OderRoom", &FindRoomScreen::btnCreateRoom),
     part("SearchRoomScr", &FindRoomScreen::SearchRoomScr),
     part("SearchRoomScr/Bg/Title", &FindRoomScreen::txtSearch),
     part("SearchRoomScr/Bg/MaphongUI", &FindRoomScreen::MaPhongtxt),
     part("SearchRoomScr/Bg/PassUI", &FindRoomScreen::Passtxt),
     part("SearchRoomScr/Bg/BgBot/AcceptBtn", &FindRoomScreen::btnAcceptSearch),
     part("LoginRoomScr", &FindRoomScreen::LoginRoomScr),
     part("LoginRoomScr/Bg/TenphongUI", &FindRoomScreen::txtLogin),
     part("LoginRoomScr/Bg/PassUI", &FindRoomScreen::passRoomLogin),
     part("LoginRoomScr/Bg/BgBot/AcceptLoginRoomBtn", &FindRoomScreen::btnAcceptLogin)});

// --- The ways to it

static void leaveBy(bool isBeach) {
  Load::gI().isBeachMap = isBeach || Load::gI().mapCurrent == maps::kBeach;
  if (Mirel::own()) GameScr::gI().posJoin = Mirel::own()->GetPosition();
}

static const Portals portals{{"dance",
                              [] {
                                leaveBy(false);
                                DanceService::gI().getListRoom();
                                MsgPopup::gI().startLoading();
                              }},
                             {"danceSea",
                              [] {
                                leaveBy(true);
                                DanceService::gI().getListRoom();
                                MsgPopup::gI().startLoading();
                              }},
                             {"arena", [] {
                                leaveBy(false);
                                DanceService::gI().doQuickPlayArena();
                                MsgPopup::gI().startLoading();
                              }}};

// --- The list

FindRoomScreen::FindRoomScreen() { IDscreen = 7; }

void FindRoomScreen::build() {
  objScreen = window.make(*this, Main::gI().panelGeneral.get());
  if (!objScreen) return;
  btnBack.SetActionOnClick([this] { BtnBack_Click(); });
  btnRecord.SetActionOnClick([] { ReplayDanceScr::gI().show(); });
  btnSearch.SetActionOnClick([this] { openSearch(); });
  btnFilter.SetActionOnClick([] { FilterRoomPopup::gI().OpenFilterPopup(); });
  btnQuickPlay.SetActionOnClick([] { DanceService::gI().doQuickPlay(); });
  btnCreateRoom.SetActionOnClick([] { CreateRoomPopUp::gI().start(); });
  btnAcceptSearch.SetActionOnClick([this] { AcceptSearchRoom(); });
  btnAcceptLogin.SetActionOnClick([this] { AcceptLoginRoom(); });
  for (auto& panel : {SearchRoomScr, LoginRoomScr})
    panel->need<Button>().setOnClick([panel = Ref(panel)] { panel->setActive(false); });
}

void FindRoomScreen::onListRoom(std::vector<RoomInfo> rooms) {
  std::erase_if(rooms, [this](const RoomInfo& room) {
    return (danceMode != -1 && room.DanceMode != danceMode) || (typeMode != -1 && room.typeMode != typeMode);
  });
  roomList_ = std::move(rooms);
  if (!IsCurrent()) enterScene();
  MsgPopup::gI().end();
  if (!objScreen) return;
  txtEmpty->object().setActive(roomList_.empty());
  Content->show(int(roomList_.size()), [this](Object& card, int row) { fill(card, roomList_[size_t(row)]); });
  if (!isRefesh_) Content->scrollToRow(0);
}

void FindRoomScreen::enterScene() {
  constexpr int kTowardsCamera = 330;
  MapLoader::gI().clearData();
  MapLoader::gI().loadMap(maps::kDanceLobby);
  show();
  if (Mirel* const own = Mirel::own()) {
    own->resetAction();
    own->tag.destroyCircleDance();
    own->tag.destroyCircleWaitRoom();
    placeOwn(Vec3(0));
    own->setAngle(kTowardsCamera);
  }
  borrowCamera(borrowed, CameraPlayer::Type_FindRom);
  if (CameraPlayer* const camera = CameraPlayer::gI()) camera->lockCamera = true;
}

void FindRoomScreen::show() {
  if (!objScreen) build();
  if (!objScreen) return;
  btnQuickPlay.SetText(MyTT::ChoiNhanh);
  btnCreateRoom.SetText(MyTT::Datphong);
  txtEmpty->setText(MyTT::chuacophong);
  for (auto& panel : {SearchRoomScr, LoginRoomScr}) panel->setActive(false);
  Arrival::gI().nameMap = "dance";
  BackgroundMusic::gI().isEnableMusic = true;
  MyScreen::show();
}

void FindRoomScreen::fill(Object& card, const RoomInfo& room) {
  const std::string pictures = "NewUI/VX2/image/RoomDance/", vip = room.idImgVip != 0 ? "_vip" : "";
  const auto picture = [&](Object& object, const std::string& name) {
    object.need<Picture>().setSprite(loadSprite(pictures + name));
  };
  card.find("IdRoomUI")->need<Label>().setText(std::to_string(room.IDBoard));
  card.find("NameRoomUI")->need<Label>().setText(oneLine(room.name));
  card.find("lock")->setActive(room.isPass);
  card.find("vipIcon")->setActive(room.idImgVip != 0);
  if (room.typeMode == 0 || room.typeMode == 1)
    picture(*card.find("Style"), (room.typeMode == 1 ? "Room_BB" : "Room_4K") + vip);
  Object& places = *card.find("Places");
  for (size_t i = 0; i < places.children().size(); ++i) {
    Object& place = places.child(i);
    place.setActive(i < room.arrPlayer.size());
    if (!place.activeSelf()) continue;
    const int8_t who = room.arrPlayer[i];
    picture(place, who == 0 ? "Room_icx_BG" : who == 1 ? "Room_icx_B" : "Room_icx_G");
  }
  card.need<Button>().setOnClick([this, room] { Click(room); });
}

void FindRoomScreen::Click(const RoomInfo& room) {
  if (!room.isPass) {
    const TouchCheck touch;
    return DanceService::gI().joinByID(room.IDBoard);
  }
  rif_ = room;
  txtLogin->setText("P. " + oneLine(room.name));
  passRoomLogin->setPlaceholder(MyTT::matkhau);
  passRoomLogin->setText("");
  btnAcceptLogin.SetText(MyTT::chapnhan);
  LoginRoomScr->setActive(true);
}

void FindRoomScreen::AcceptLoginRoom() {
  LoginRoomScr->setActive(false);
  WaitingRoomScr::gI().join(rif_, passRoomLogin->text());
}

// --- By number

void FindRoomScreen::openSearch() {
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
  if (text.starts_with('+')) text.remove_prefix(1);
  int32_t number = -1;
  const auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), number);
  return error == std::errc() && end == text.data() + text.size() ? number : -1;
}

void FindRoomScreen::AcceptSearchRoom() {
  SearchRoomScr->setActive(false);
  const int32_t number = numberIn(MaPhongtxt->text());
  if (number < 0) return;
  rememPass = Passtxt->text();
  const TouchCheck touch;
  DanceService::gI().joinByID(number);
}

bool FindRoomScreen::isAsking() const {
  return objScreen && (SearchRoomScr->activeSelf() || LoginRoomScr->activeSelf());
}

// --- While it is current

void FindRoomScreen::update() {
  MyScreen::update();
  pullToReload();
  Mirel* const own = Mirel::own();
  constexpr Vec3 kPlace{0, 1, 0};
  if (own && own->gameObj && !Canvas::gI().currentPopup && own->GetPosition() != kPlace)
    own->setPosition(kPlace);
}

void FindRoomScreen::updateKey() {
  if (Mirel::own()) Mirel::own()->updateRotateMirel();
}

// One pull asks once.
void FindRoomScreen::pullToReload() {
  constexpr float kPulled = -80;
  const float scrolled = Content ? Content->object().need<ScrollView>().scrolled().y : 0;
  if (isRefesh_ && scrolled > -1) isRefesh_ = false;
  if (isRefesh_ || scrolled >= kPulled) return;
  isRefesh_ = true;
  DanceService::gI().getListRoom();
}

void FindRoomScreen::BtnBack_Click() {
  const TouchCheck touch;
  ParkService::gI().doJoin(Load::gI().isBeachMap ? maps::kBeach : maps::kSquare, -1, Vec3(0));
  MsgPopup::gI().startWaiting();
}

bool FindRoomScreen::goBack() {
  if (!isAsking()) {
    BtnBack_Click();
  } else {
    SearchRoomScr->setActive(false);
    LoginRoomScr->setActive(false);
  }
  return true;
}

static const Showcase showcase("FindRoomScreen", [] {
  std::vector<RoomInfo> rooms(20);
  for (size_t i = 0; i < rooms.size(); ++i) {
    RoomInfo& room = rooms[i];
    room.IDBoard = int16_t(i * 7 + 1);
    room.name = i % 3 ? "Dance fever" : "Everybody who likes the rain";
    room.isPass = i % 4 == 1;
    room.typeMode = i % 2;
    room.arrPlayer = {1, 2, int8_t(i % 3), 0, 0, 0};
  }
  FindRoomScreen::gI().onListRoom(std::move(rooms));
});
