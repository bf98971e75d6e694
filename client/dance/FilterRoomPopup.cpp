#include "client/dance/FilterRoomPopup.h"

#include <array>

#include "client/base/MyTT.h"
#include "client/dance/DanceService.h"
#include "client/dance/FindRoomScreen.h"
#include "client/ui/Showcase.h"

using namespace engine;

static const Window<FilterRoomPopup> window("/Vok/Popups/FilterRoomPopup",
                                            {part("Bg/ChedoBtn", &FilterRoomPopup::btnCheDo),
                                             part("Bg/KieuBtn", &FilterRoomPopup::btnKieu),
                                             part("Bg/BgBot/AcceptBtn", &FilterRoomPopup::btnAccept),
                                             part("Bg/BgBot/HuyBtn", &FilterRoomPopup::btnHuy),
                                             part("Bg/ChedoUI", &FilterRoomPopup::txtCheDo),
                                             part("Bg/KieuUI", &FilterRoomPopup::txtKieu)});

void FilterRoomPopup::SetNewUI() {
  constexpr int kChoices = 3;  // groups cannot be chosen
  if (!build(window)) return;
  btnHuy.SetActionOnClick([this] { close(); });
  btnAccept.SetActionOnClick([this] { accept(); });
  btnCheDo.SetActionOnClick([this] {
    indexchedo = (indexchedo + 1) % kChoices;
    InitUI();
  });
  btnKieu.SetActionOnClick([this] {
    indexkieunhay = (indexkieunhay + 1) % kChoices;
    InitUI();
  });
}

void FilterRoomPopup::OpenFilterPopup() {
  indexchedo = FindRoomScreen::gI().danceMode + 1;
  indexkieunhay = FindRoomScreen::gI().typeMode + 1;
  show();
}

void FilterRoomPopup::InitUI() {
  const std::array modes{&MyTT::tatca, &MyTT::nhaydon, &MyTT::nhaycapdoi, &MyTT::nhaynhom};
  const std::array styles{&MyTT::tatca, &MyTT::k4, &MyTT::bongbong};
  txtCheDo->setText(MyTT::chedo);
  txtKieu->setText(MyTT::kieu);
  btnCheDo.SetText(*modes[size_t(indexchedo)]);
  btnKieu.SetText(*styles[size_t(indexkieunhay)]);
  btnAccept.SetText(MyTT::chapnhan);
  btnHuy.SetText(MyTT::huybo);
}

void FilterRoomPopup::accept() {
  FindRoomScreen::gI().danceMode = indexchedo - 1;
  FindRoomScreen::gI().typeMode = indexkieunhay - 1;
  DanceService::gI().getListRoom();
  close();
}

static const Showcase showcase("FilterRoomPopup", [] { FilterRoomPopup::gI().OpenFilterPopup(); });
