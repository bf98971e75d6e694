/*
 * Sets the mode and style by which a list of rooms is filtered. The popup works on the list handed
 * to OpenFilterPopup, which must come before anything that uses list_. The list marks "all" with
 * -1 and the popup with 0, so one is added on opening and taken off on accepting: mode 1 becomes 2
 * and goes back as 1. Until then the list is untouched, and cancelling only has to close.
 */
#include "client/dance/FilterRoomPopup.h"

#include <algorithm>
#include <array>

#include "client/dance/FindRoomScreen.h"
#include "client/texts/buttons.h"
#include "client/texts/captions.h"
#include "client/texts/dance.h"
#include "client/ui/Showcase.h"
#include "engine/ui/Label.h"

using namespace engine;

static const Window<FilterRoomPopup> window(
    "/Vok/Popups/FilterRoomPopup",
    {part("Bg", &FilterRoomPopup::objBg), part("Bg/ChedoBtn", &FilterRoomPopup::btnCheDo),
     part("Bg/KieuBtn", &FilterRoomPopup::btnKieu), part("Bg/BgBot/AcceptBtn", &FilterRoomPopup::btnAccept),
     part("Bg/BgBot/HuyBtn", &FilterRoomPopup::btnHuy), part("Bg/ChedoUI", &FilterRoomPopup::txtCheDo),
     part("Bg/KieuUI", &FilterRoomPopup::txtKieu)});

// Holds addresses, so each text is read when the button is drawn. The order matters: position 1
// stands for style 0, position 2 for style 1.
static constexpr std::array kStyles{&MyTT::tatca, &MyTT::k4, &MyTT::bongbong};

void FilterRoomPopup::SetNewUI() {
  if (!build(window)) return;
  btnHuy.SetActionOnClick([this] { close(); });
  btnAccept.SetActionOnClick([this] { accept(); });
  btnCheDo.SetActionOnClick([this] {
    indexchedo = (indexchedo + 1) % modeChoices();
    InitUI();
  });
  btnKieu.SetActionOnClick([this] {
    indexkieunhay = (indexkieunhay + 1) % int(kStyles.size());
    InitUI();
  });
}

int FilterRoomPopup::modeChoices() const {
  constexpr size_t kMost = 3;  // groups cannot be chosen
  // A list with four modes gives min(5, 3) = 3 choices: all and the first two modes.
  return int(std::min(1 + list_->modes().size(), kMost));
}

void FilterRoomPopup::OpenFilterPopup(RoomListScreen& list) {
  list_ = &list;
  indexchedo = list.mode() + 1;
  indexkieunhay = list.typeMode + 1;
  show();
}

void FilterRoomPopup::InitUI() {
  std::vector<std::string> modes = list_->modes();
  // Put in front so that positions agree with indexchedo.
  modes.insert(modes.begin(), MyTT::tatca);
  setTitle(MyTT::filterRooms);
  txtCheDo->setText(MyTT::chedo);
  txtKieu->setText(MyTT::kieu);
  showStyles(list_->hasStyles());
  btnCheDo.SetText(modes[size_t(indexchedo)]);
  btnKieu.SetText(*kStyles[size_t(indexkieunhay)]);
  btnAccept.SetText(MyTT::chapnhan);
  btnHuy.SetText(MyTT::huybo);
}

void FilterRoomPopup::showStyles(bool isShown) {
  constexpr float kHeight = 560, kLine = 118;
  txtKieu->object().setActive(isShown);
  btnKieu.SetActive(isShown);
  // Without the style line the background shrinks from 560 to 442.
  objBg->rect()->setHeight(isShown ? kHeight : kHeight - kLine);
}

void FilterRoomPopup::accept() {
  // mode() returns a reference, so this writes into the list itself. Both values are set before
  // reload, so that the new rooms are filtered by them.
  list_->mode() = indexchedo - 1;
  list_->typeMode = indexkieunhay - 1;
  list_->reload();
  close();
}

static const Showcase showcase("FilterRoomPopup",
                               [] { FilterRoomPopup::gI().OpenFilterPopup(FindRoomScreen::gI()); });
