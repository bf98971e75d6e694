#include "client/racing/RaceCreateRoomPopUp.h"

#include <algorithm>

#include "client/base/MyTT.h"
#include "client/data/GameData.h"
#include "client/data/LatePicture.h"
#include "client/data/RaceCarTable.h"
#include "client/racing/RaceService.h"
#include "client/ui/InfoPopup.h"
#include "client/ui/Showcase.h"
#include "engine/text/letters.h"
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

void RaceCreateRoomPopUp::start() {
  listCreateRoomRace_.clear();
  for (const RacingRoute& map : GameData::gI().raceCars->listRacingRouteMap) {
    RaceRoomInfo& choice = listCreateRoomRace_.emplace_back();
    choice.IDmap = map.indexMap;
    choice.name = map.nameMap;
  }
  marked_ = -1;
  show();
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
  mapSelectPU->setActive(true);
  roomInfoPU->setActive(false);
  showMode();
  contentSelectPU->show(int(listCreateRoomRace_.size()), [this](Object& card, int row) { fill(card, row); });
}

// --- The map

void RaceCreateRoomPopUp::fill(Object& card, int row) {
  const RaceRoomInfo& choice = listCreateRoomRace_[size_t(row)];
  card.find("Background")->need<LatePicture>().SetImage(choice.map());
  card.find("Background/MapInfo/MapName")->need<Label>().setText(oneLine(choice.name));
  card.find("Focus")->setActive(row == marked_);
  card.need<Button>().setOnClick([this, row] {
    marked_ = row;
    IdRoomSelect = listCreateRoomRace_[size_t(row)].IDmap;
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

RaceRoomInfo RaceCreateRoomPopUp::GetRaceRoom(int32_t id) const {
  const auto found = std::ranges::find(listCreateRoomRace_, id, &RaceRoomInfo::IDmap);
  return found == listCreateRoomRace_.end() ? RaceRoomInfo() : *found;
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
  if (name.find_first_not_of(" \t") == name.npos) name = GetRaceRoom(IdRoomSelect).name;
  rememPass = ipPass->text();
  RaceService::gI().doCreateRoomRace(name, IdRoomSelect, rememPass, indexMode);
  close();
}

static const Showcase showcase("RaceCreateRoomPopUp", [] { RaceCreateRoomPopUp::gI().start(); });
