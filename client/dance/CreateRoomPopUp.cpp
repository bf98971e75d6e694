/*
 * Lets the player set up a new room and asks the server to open it. The arrow and mode buttons
 * only move two indices; showChoices then redraws the room picture, the mode's icon and its name
 * from them, so what is seen and what is sent come from the same state. Accepting reads the two
 * text fields, passes everything to DanceService and closes the popup without waiting for an
 * answer.
 */
#include "client/dance/CreateRoomPopUp.h"

#include "client/dance/DanceService.h"
#include "client/dance/danceNames.h"
#include "client/dance/stages.h"
#include "client/texts/buttons.h"
#include "client/texts/dance.h"
#include "client/texts/login.h"
#include "client/ui/Showcase.h"
#include "engine/core/Clock.h"
#include "engine/resources/Pictures.h"
#include "engine/text/letters.h"
#include "engine/ui/InputField.h"
#include "engine/ui/Picture.h"

using namespace engine;

static const Window<CreateRoomPopUp> window(
    "/Vok/Popups/CreateRoomScr",
    {part("Bg/ThongtinphongUI", &CreateRoomPopUp::txtInfo),
     part("Bg/ThongtinphongUI/TenphongUI", &CreateRoomPopUp::ipNameRoom),
     part("Bg/ThongtinphongUI/PassUI", &CreateRoomPopUp::ipPass),
     part("Bg/BgBot/SandauUI", &CreateRoomPopUp::txtRoom),
     part("Bg/BgBot/SandauUI/PhongCho", &CreateRoomPopUp::rimgPhongCho),
     part("Bg/BgBot/SandauUI/PhongCho/BtnLeft", &CreateRoomPopUp::btnLeft),
     part("Bg/BgBot/SandauUI/PhongCho/BtnRight", &CreateRoomPopUp::btnRight),
     part("Bg/BgBot/ChedonhayUI", &CreateRoomPopUp::txtMode),
     part("Bg/BgBot/ChedonhayUI/BtnMode", &CreateRoomPopUp::btnMode),
     part("Bg/BgBot/ChedonhayUI/BtnMode/Before", &CreateRoomPopUp::btnModeBefore),
     part("Bg/BgBot/AcceptBtn", &CreateRoomPopUp::btnAccept)});

void CreateRoomPopUp::SetNewUI() {
  if (!build(window)) return;
  btnAccept.SetActionOnClick([this] { create(); });
  btnLeft.SetActionOnClick([this] { step(-1); });
  btnRight.SetActionOnClick([this] { step(1); });
  btnMode.SetActionOnClick([this] { stepMode(1); });
  btnModeBefore.SetActionOnClick([this] { stepMode(-1); });
}

void CreateRoomPopUp::InitUI() {
  txtInfo->setText(MyTT::Thongtinphong);
  txtRoom->setText(toUpper(MyTT::phongcho));
  txtMode->setText(toUpper(MyTT::Chedonhay));
  btnAccept.SetText(MyTT::chapnhan);
  ipNameRoom->setPlaceholder(MyTT::tenphong);
  ipPass->setPlaceholder(MyTT::matkhau);
  ipNameRoom->setText("");
  ipPass->setText("");
  // The waiting room is drawn anew on each fill, while indexMode is left alone, so the mode chosen
  // last time is offered again.
  indexWaitRoom = gameClock().random(0, countOfWaitingRooms());
  showChoices();
}

void CreateRoomPopUp::step(int by) {
  // Adding the count keeps the left side of % from going negative: with 5 rooms, index 0 and by -1
  // give (0 - 1 + 5) % 5 = 4, the last one.
  indexWaitRoom = (indexWaitRoom + by + countOfWaitingRooms()) % countOfWaitingRooms();
  showChoices();
}

void CreateRoomPopUp::stepMode(int by) {
  const int count = int(danceModes().size());
  // Wraps as step does; the list of modes must not be empty, or this divides by zero.
  indexMode = (indexMode + by + count) % count;
  showChoices();
}

void CreateRoomPopUp::showChoices() {
  showWaitingRoom(*rimgPhongCho, indexWaitRoom);
  // The picture's name ends in the index itself, so index 2 loads Bt_Team_2, and each mode needs a
  // picture of its number.
  btnMode.SetSprite(loadSprite("NewUI/VX2/image/RoomDance/Bt_Team_" + std::to_string(indexMode)));
  btnMode.SetText(danceModes()[size_t(indexMode)]);
}

void CreateRoomPopUp::create() {
  std::string name = ipNameRoom->text();
  // npos comes back for an empty name as well as for one of spaces only, and both get the default
  // name. Other names are sent as typed, with their outer spaces.
  if (name.find_first_not_of(' ') == name.npos) name = MyTT::vudieusoidong;
  // Kept in a member because InitUI empties the field the next time.
  rememPass = ipPass->text();
  DanceService::gI().doCreateRoom(name, indexWaitRoom, rememPass, indexMode);
  close();
}

static const Showcase showcase("CreateRoomPopUp", [] { CreateRoomPopUp::gI().start(); });
