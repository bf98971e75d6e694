/*
 * Runs a two-page dialog that gathers a map, a room name, a password and a race mode, and hands
 * them to RaceService. SetNewUI binds the template and its buttons once the view is built; InitUI
 * fills in the texts and brings the map page to the front. Accepting there leads to acceptMap,
 * which swaps the pages, and accepting on the second page leads to create, which sends the wish
 * and closes. IdRoomSelect ties the steps together: a tapped card writes it, and acceptMap and
 * create read it.
 */
#include "client/racing/RaceCreateRoomPopUp.h"

#include "client/data/GameData.h"
#include "client/data/LatePicture.h"
#include "client/data/tables/RaceCarTable.h"
#include "client/racing/RaceService.h"
#include "client/texts/buttons.h"
#include "client/texts/dance.h"
#include "client/texts/login.h"
#include "client/texts/racing.h"
#include "client/ui/Showcase.h"
#include "client/ui/popups/InfoPopup.h"
#include "engine/text/letters.h"
#include "engine/ui/Button.h"
#include "engine/ui/InputField.h"
#include "engine/ui/RecycledList.h"

using namespace engine;

static const Window<RaceCreateRoomPopUp> window(
    "/Vok/Popups/RaceCreateRoomScr",
    {part("PickMap", &RaceCreateRoomPopUp::mapSelectPU),
     part("SetRoomInfo", &RaceCreateRoomPopUp::roomInfoPU),
     part("PickMap/Title", &RaceCreateRoomPopUp::txtMap),
     part("PickMap/BgTop/Scroll View", &RaceCreateRoomPopUp::contentSelectPU),
     part("PickMap/BgBot/AcceptBtn", &RaceCreateRoomPopUp::btnConfirmMap),
     part("SetRoomInfo/ThongtinphongUI", &RaceCreateRoomPopUp::txtInfo),
     part("SetRoomInfo/ThongtinphongUI/TenphongUI", &RaceCreateRoomPopUp::ipNameRoom),
     part("SetRoomInfo/ThongtinphongUI/PassUI", &RaceCreateRoomPopUp::ipPass),
     part("SetRoomInfo/BgBot/Chedo", &RaceCreateRoomPopUp::txtMode),
     part("SetRoomInfo/BgBot/Chedo/BtnMode", &RaceCreateRoomPopUp::btnMode),
     part("SetRoomInfo/BgBot/AcceptBtn", &RaceCreateRoomPopUp::btnAccept)});

void RaceCreateRoomPopUp::SetNewUI() {
  if (!build(window)) return;
  btnConfirmMap.SetActionOnClick([this] { acceptMap(); });
  btnAccept.SetActionOnClick([this] { create(); });
  btnMode.SetActionOnClick([this] { changeMode(); });
}

void RaceCreateRoomPopUp::InitUI() {
  txtMap->setText(MyTT::chonmapdua);
  txtInfo->setText(MyTT::Thongtinphong);
  txtMode->setText(toUpper(MyTT::chedodua));
  btnConfirmMap.SetText(MyTT::chapnhan);
  btnAccept.SetText(MyTT::chapnhan);
  ipNameRoom->setPlaceholder(MyTT::tenphong);
  ipPass->setPlaceholder(MyTT::matkhau);
  ipNameRoom->setText("");
  ipPass->setText("");
  // Whichever page was open last, one begins at the maps again. Name and password start empty,
  // while map and mode stay as they were chosen.
  mapSelectPU->setActive(true);
  roomInfoPU->setActive(false);
  showMode();
  const auto maps = GameData::gI().raceCars->listRacingRouteMap;
  // -1 means that no map is chosen. With an empty table it stays -1, and acceptMap then answers
  // with a message instead of the second page.
  if (IdRoomSelect == -1 && !maps.empty()) IdRoomSelect = maps.front().indexMap;
  contentSelectPU->show(maps, &RacingRoute::indexMap,
                        [this](Object& card, const RacingRoute& map) { fill(card, map); });
}

// --- The map

void RaceCreateRoomPopUp::fill(Object& card, const RacingRoute& map) {
  card.find("Background")->need<LatePicture>().SetImage(map.getIconMap());
  card.find("Background/MapInfo/MapName")->need<Label>().setText(oneLine(map.nameMap));
  const bool isChosen = map.indexMap == IdRoomSelect;
  card.need<Picture>().setStyle(isChosen ? "cell.selected" : "cell");
  card.find("Focus")->setActive(isChosen);
  // The id is copied into the handler, because the tap comes after the reference to the map has
  // gone.
  card.need<Button>().setOnClick([this, id = map.indexMap] {
    IdRoomSelect = id;
    // Has the cards filled again, so that the mark leaves the former card and appears on the
    // tapped one.
    contentSelectPU->refresh();
  });
}

void RaceCreateRoomPopUp::acceptMap() {
  if (IdRoomSelect == -1) {
    close();
    return InfoPopup::gI().startOK(MyTT::notChooseRaceRoom);
  }
  mapSelectPU->setActive(false);
  roomInfoPU->setActive(true);
}

// --- The room

void RaceCreateRoomPopUp::changeMode() {
  indexMode = indexMode == RaceRoomInfo::SOLO_RACE ? RaceRoomInfo::TEAM_RACE : RaceRoomInfo::SOLO_RACE;
  showMode();
}

void RaceCreateRoomPopUp::showMode() {
  btnMode.SetSprite(RaceRoomInfo::iconOf(indexMode));
  btnMode.SetText(indexMode == RaceRoomInfo::SOLO_RACE ? MyTT::duadon : MyTT::duadoi);
}

void RaceCreateRoomPopUp::create() {
  std::string name = ipNameRoom->text();
  // An empty name and one of blanks or tabs both give npos here, so "  " counts as no name and the
  // room is called after its map.
  if (name.find_first_not_of(" \t") == name.npos)
    name = GameData::gI().raceCars->getRacingMap(IdRoomSelect).nameMap;
  rememPass = ipPass->text();
  RaceService::gI().doCreateRoomRace(name, IdRoomSelect, rememPass, indexMode);
  close();
}

static const Showcase showcase("RaceCreateRoomPopUp", [] { RaceCreateRoomPopUp::gI().show(); });
