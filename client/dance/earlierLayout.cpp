/*
 * Drives two template-built windows: the list of dance rooms and the form for a new one. The two
 * tables tie members and operations to the names that templates use, and created() then fills in
 * texts of the current language. Clicks are handed on to the park and dance services or to
 * CreateRoomPopUp, while both end operations close the current popup.
 */
#include "client/dance/earlierLayout.h"

#include "client/base/maps.h"
#include "client/dance/CreateRoomPopUp.h"
#include "client/dance/DanceService.h"
#include "client/net/ParkService.h"
#include "client/net/TouchCheck.h"
#include "client/shell/Canvas.h"
#include "client/texts/buttons.h"
#include "client/texts/dance.h"
#include "client/texts/login.h"
#include "client/ui/parts/OutsidePanelClick.h"
#include "client/ui/popups/MsgPopup.h"
#include "client/world/CameraPlayer.h"
#include "engine/templates/Reader.h"
#include "engine/text/letters.h"
#include "engine/ui/Button.h"

using namespace engine;

static const Registered<FindRoomCotroller> list(
    "FindRoomCotroller",
    {field("quickPlay", &FindRoomCotroller::quickPlay), field("createRoom", &FindRoomCotroller::createRoom),
     field("acceptSearch", &FindRoomCotroller::acceptSearch),
     field("acceptLogin", &FindRoomCotroller::acceptLogin), field("number", &FindRoomCotroller::number),
     field("password", &FindRoomCotroller::password), operation("back_Click", &FindRoomCotroller::back_Click),
     operation("CREATEROOM", &FindRoomCotroller::CREATEROOM),
     operation("QUICKPLAY", &FindRoomCotroller::QUICKPLAY), operation("end", &FindRoomCotroller::end)});
static const Registered<CreateRoomSrc> window("CreateRoomSrc", {operation("end", &CreateRoomSrc::end)});

// Closes whatever popup the canvas holds at that moment, which need not be the caller's own
// window; with none open it does nothing.
static void closePopup() {
  if (Popup* const popup = Canvas::gI().currentPopup) popup->close();
}

// --- The list

void FindRoomCotroller::created() {
  // The labels are bound from the template and may be unset, so a layout that lacks one simply
  // goes without its text.
  const auto write = [](const Ref<Label>& label, const std::string& text) {
    if (label) label->setText(text);
  };
  write(quickPlay, MyTT::ChoiNhanh);
  write(createRoom, MyTT::Datphong);
  write(acceptSearch, MyTT::chapnhan);
  write(acceptLogin, MyTT::chapnhan);
  if (number) number->setPlaceholder(MyTT::maphong);
  if (password) password->setPlaceholder(MyTT::matkhau);
}

void FindRoomCotroller::frame() {
  // Both indexes wrap to the start when they run past their end: a mode of 3 stays, 4 becomes 0; a
  // type of 2 stays, 3 becomes 0. Negative values are left alone.
  if (indexMode > 3) indexMode = 0;
  if (indexType > 2) indexType = 0;
}

void FindRoomCotroller::back_Click() {
  object().setActive(false);
  const TouchCheck touch;
  ParkService::gI().doJoin(maps::kSquare, -1, Vec3(0));
  MsgPopup::gI().startWaiting();
  // There may be no camera yet, so it is switched to the map type only when one exists.
  if (CameraPlayer* const camera = CameraPlayer::gI()) camera->setCamera(CameraPlayer::Type_Map);
}

void FindRoomCotroller::CREATEROOM() {
  CreateRoomPopUp::gI().start();
  object().setActive(false);
}

void FindRoomCotroller::QUICKPLAY() { DanceService::gI().doQuickPlay(); }

void FindRoomCotroller::end() { closePopup(); }

// --- A new room

void CreateRoomSrc::created() {
  // The path is looked up below this window's own object, and one that is not found is skipped, so
  // these strings must follow the names of the template's tree.
  const auto write = [this](const char* path, const std::string& text) {
    if (Object* const found = object().find(path)) found->need<Label>().setText(text);
  };
  const auto hint = [this](const char* path, const std::string& text) {
    if (Object* const found = object().find(path)) found->need<InputField>().setPlaceholder(text);
  };
  write("Bg/BgBot/AcceptBtn/Text", MyTT::chapnhan);
  write("Bg/ThongtinphongUI", MyTT::Thongtinphong);
  write("Bg/BgBot/SandauUI", toUpper(MyTT::phongcho));
  write("Bg/BgBot/ChedonhayUI", toUpper(MyTT::Chedonhay));
  hint("Bg/ThongtinphongUI/TenphongUI", MyTT::tenphong);
  hint("Bg/ThongtinphongUI/PassUI", MyTT::matkhau);
  // The handler keeps a Ref to the object instead of capturing this, so it does not depend on the
  // script's address.
  if (auto* const around = object().get<Button>())
    around->setOnClick([self = Ref(object())] { OutsidePanelClick(self, Beside::Popup); });
}

void CreateRoomSrc::end() { closePopup(); }
