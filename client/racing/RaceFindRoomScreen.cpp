/*
 * Shows the lobby of race rooms, from which one joins a room, opens one or practises alone. Coming
 * in shows an empty list at once and then asks RaceService for the rooms; sortFilterListRoom takes
 * a list, filters it, enters the scene and passes the rooms on with fill as the painter of the
 * cards. A tap on a card goes to Click, which either asks for the password or sends the join
 * directly, and RaceWaitingRoomScr is told about the room in both cases. haveOwnRooms_ is kept
 * between lists and decides which number a card bears.
 */
#include "client/racing/RaceFindRoomScreen.h"

#include <algorithm>
#include <array>

#include "client/base/maps.h"
#include "client/cars/CarObj.h"
#include "client/characters/Mirel.h"
#include "client/data/LatePicture.h"
#include "client/data/MyImage.h"
#include "client/net/GlobalService.h"
#include "client/net/ParkService.h"
#include "client/net/Session.h"
#include "client/net/TouchCheck.h"
#include "client/racing/RaceCreateRoomPopUp.h"
#include "client/racing/RaceScr.h"
#include "client/racing/RaceService.h"
#include "client/racing/RaceWaitingRoomScr.h"
#include "client/shell/Canvas.h"
#include "client/shell/Main.h"
#include "client/shop/ShopScr.h"
#include "client/texts/racing.h"
#include "client/ui/Showcase.h"
#include "client/ui/Window.h"
#include "client/ui/popups/MsgPopup.h"
#include "client/world/GameScr.h"
#include "client/world/Load.h"
#include "client/world/Portals.h"
#include "engine/core/Loop.h"
#include "engine/resources/Pictures.h"
#include "engine/text/letters.h"
#include "engine/ui/Button.h"
#include "engine/ui/Label.h"
#include "engine/ui/Picture.h"

using namespace engine;

static const Window<RaceFindRoomScreen> window("/Vok/RaceFindRoomScr",
                                               {part("Bg/BGbottom/Practice",
                                                     &RaceFindRoomScreen::btnPractice)});

static const Portals portals{{"racing", [] { RaceFindRoomScreen::gI().enter(); }}};

RaceFindRoomScreen::RaceFindRoomScreen() : RoomListScreen(maps::kShops, CameraPlayer::Type_Shop) {}

Object* RaceFindRoomScreen::make() {
  Object* const made = window.make(*this, Main::gI().panelGeneral.get());
  btnPractice.SetActionOnClick([this] {
    // Comes before the practice run starts, so that a pending order to open a room is dealt with
    // first.
    if (Session::Game().orders.recall(Orders::Kind::Opens)) onRecalled();  // a room, tapped just before
    RaceScr::gI().OnClickPractice();
  });
  return made;
}

// --- Coming in

void RaceFindRoomScreen::enter() {
  // The door is noted when one comes from another map. Within the shops the one noted earlier is
  // left alone.
  if (Load::gI().mapCurrent != maps::kShops) GameScr::gI().rememberDoor();
  // The empty list opens the scene without waiting for the answer to reload.
  sortFilterListRoom({});
  reload();
}

void RaceFindRoomScreen::show() {
  RoomListScreen::show();
  // Who comes from the store would else tell nobody where he stands, and nobody would see him.
  if (Canvas::gI().CLIENT_TYPE != Canvas::PARK_TYPE) GlobalService::gI().doGetHandler(Canvas::PARK_TYPE);
  btnPractice.SetText(MyTT::pratice);
  ShopScr::gI().isNewCarShop = false;  // from which one may have come
}

void RaceFindRoomScreen::ExitRaceFindRoomScreen() {
  if (objScreen) objScreen->setActive(false);
}

// --- The list

std::vector<std::string> RaceFindRoomScreen::modes() const { return {MyTT::duadon, MyTT::duadoi}; }

void RaceFindRoomScreen::reload() { RaceService::gI().getListRoomRace(); }

void RaceFindRoomScreen::sortFilterListRoom(std::vector<RaceRoomInfo> rooms) {
  // Without this return a late list would go on to enterScene and bring up the lobby in the middle
  // of a race.
  if (RaceScr::running()) return;  // asked for just before
  // These go first, so that they count neither for haveOwnRooms_ nor among the hidden rooms.
  std::erase_if(rooms, [](const RaceRoomInfo& room) { return room.Type == 0; });
  // With an empty list any_of does not call this, so front() is read only where there is a room.
  const auto isElsewhere = [&](const RaceRoomInfo& room) { return room.IDRoom != rooms.front().IDRoom; };
  // Once true it stays true: a list with rooms 120 and 121 sets it, and a later one with 120 alone
  // does not take it back. It is worked out before the mode filter, which could otherwise hide the
  // difference.
  haveOwnRooms_ = haveOwnRooms_ || std::ranges::any_of(rooms, isElsewhere);
  // With the filter at -1 both modes pass. At 1, rooms of mode 0 are erased and counted, and the
  // count tells showRooms that the filter has held something back.
  const size_t hidden = std::erase_if(
      rooms, [this](const RaceRoomInfo& room) { return RaceMode != -1 && room.RaceMode != RaceMode; });
  enterScene();
  showRooms(std::move(rooms), hidden > 0,
            [this](Object& card, const RaceRoomInfo& room) { fill(card, room); });
}

void RaceFindRoomScreen::fill(Object& card, const RaceRoomInfo& room) {
  card.need<Picture>().setSprite(loadSprite("NewUI/VX2/image/RaceScr/RoomRC_" + std::to_string(room.isVip)));
  // Copies of one room share their IDRoom, so the IDBoard tells them apart.
  card.find("IdRoomUI")->need<Label>().setText(std::to_string(haveOwnRooms_ ? room.IDRoom : room.IDBoard));
  card.find("Image/Name")->need<Label>().setText(oneLine(room.name));
  card.find("lock")->setActive(room.isPass);
  card.find("VipIcon")->setActive(room.isVip);
  card.find("Racing")->setActive(room.isPlay);
  card.find("Racing/Text")->need<Label>().setText(MyTT::racing);
  card.find("MapIcon")->need<LatePicture>().SetImage(room.map().getIconMap());
  card.find("ModeIcon")->need<Picture>().setSprite(RaceRoomInfo::iconOf(room.RaceMode));
  // The room is copied into the handler, since the tap comes later than this call and must not
  // rely on the reference.
  card.need<Button>().setOnClick([this, room] { Click(room); });
}

// --- Joining

void RaceFindRoomScreen::Click(const RaceRoomInfo& room) {
  if (room.isPass)
    return askPassword(room.name,
                       [room](const std::string& pass) { RaceWaitingRoomScr::gI().join(room, pass); });
  // Set before the join is sent, so that it is in place when the answer comes.
  RaceWaitingRoomScr::gI().expected = room;
  // Lives until the end of the function, and so spans the sending of the join.
  const TouchCheck touch;
  ParkService::gI().doJoinRaceRoom(room.IDRoom, room.IDBoard, "", Vec3(0));
}

void RaceFindRoomScreen::joinByID(int number) { RaceService::gI().joinByIDRace(number, rememPass); }
void RaceFindRoomScreen::quickPlay() { RaceService::gI().doQuickPlayRace(); }
void RaceFindRoomScreen::openRoom() { RaceCreateRoomPopUp::gI().show(); }

// --- While it is current

// The own car stands behind its owner, who may still wait in front of the loading view.
void RaceFindRoomScreen::showCar() {
  constexpr Vec3 kBehind{20, 0, -30};
  constexpr int kAngle = 20;
  const Mirel* const own = Mirel::own();
  // Runs with each update, but places the car only while it is inactive. Until the owner and the
  // car exist there is nothing to do, and a later update tries again.
  if (!own || !own->car || own->car->isActive()) return;
  // The offset is 20 to the side and 30 back, turned about the upright axis by kTowardsCamera
  // before it is used as the place.
  own->car->SetPosition(fromEuler({0, kTowardsCamera, 0}) * kBehind, kAngle);
  own->car->Active();
}

void RaceFindRoomScreen::update() {
  RoomListScreen::update();
  showCar();
}

// --- Leaving

// To the map of all places.
void RaceFindRoomScreen::BtnBack_Click() {
  const TouchCheck touch;
  GlobalService::gI().doGetHandler(Canvas::GLOBAL_TYPE);
  Load::gI().isChangeZone = false;
  ParkService::gI().doJoin(maps::kOverview, -1, Vec3(0));
  MsgPopup::gI().startWaiting();
}

// The remainders spread the marks over the twenty cards: room 1 is locked, room 2 is a VIP one of
// mode 1, room 3 is being raced in. Type alternates between 1 and 2, so none is dropped. With
// IDRoom 120 throughout, this list alone leaves haveOwnRooms_ false, and the cards then show the
// boards 1, 8, 15 and so on.
static const Showcase showcase("RaceFindRoomScreen", [] {
  constexpr std::array kNames{"The fastest snails of the whole town", "Sunday drivers", "Full tank",
                              "Family trip", "No brakes tonight"};
  std::vector<RaceRoomInfo> rooms(20);
  for (size_t i = 0; i < rooms.size(); ++i) {
    RaceRoomInfo& room = rooms[i];
    room.IDRoom = 120;
    room.IDBoard = int32_t(i * 7 + 1);
    room.name = kNames[i % kNames.size()];
    room.isPass = i % 4 == 1;
    room.isVip = i % 5 == 2;
    room.isPlay = i % 6 == 3;
    room.Type = int32_t(i % 2 + 1);
    room.RaceMode = i % 3 == 2;
  }
  RaceFindRoomScreen::gI().sortFilterListRoom(std::move(rooms));
});
