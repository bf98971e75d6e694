#include "client/home/visits.h"

#include "client/base/maps.h"
#include "client/base/myReader.h"
#include "client/characters/Mirel.h"
#include "client/home/FarmService.h"
#include "client/home/HouseScr.h"
#include "client/home/kinds.h"
#include "client/net/Cmd_Message.h"
#include "client/net/GlobalService.h"
#include "client/net/ParkMessageHandler.h"
#include "client/net/ParkService.h"
#include "client/net/TouchCheck.h"
#include "client/people/SubMenuChar.h"
#include "client/shell/Canvas.h"
#include "client/shell/StoredSettings.h"
#include "client/texts/answers.h"
#include "client/texts/social.h"
#include "client/ui/popups/InfoPopup.h"
#include "client/ui/popups/MsgPopup.h"
#include "client/ui/popups/whenFree.h"
#include "client/world/Load.h"
#include "client/world/MiniMapScr.h"

static constexpr int kYard = 0, kLivingRoom = 1;

static void go(int32_t owner, int area) {
  if (auto& own = Canvas::gI().mirel) {
    own->clearAllAction();
    own->resetAction();
  }
  Load::gI().isChangeZone = false;
  if (!HouseScr::gI().IsCurrent()) GlobalService::gI().doGetHandler(Canvas::HOUSE_TYPE);
  FarmService::gI().getInfoHouse(area, owner);
  Canvas::gI().currentDialog = nullptr;
  InfoPopup::gI().end();
  MsgPopup::gI().startWaiting();
}

void doGoHome(int32_t IDUser) {
  MiniMapScr::gI().isJoin = false;
  go(IDUser, kLivingRoom);
}

void doGoHomeGuest(int32_t IDUser) {
  MiniMapScr::gI().isJoin = MiniMapScr::gI().isFromMiniMap = true;
  go(IDUser, kYard);
}

// He sees who comes.
static bool isWhereGuestsArrive() {
  const HouseScr& home = HouseScr::gI();
  return maps::isHome(Load::gI().mapCurrent) && home.isOwner() && home.Area == kLivingRoom;
}

// Over the head of somebody who is here, else as a question.
static void showInvitation(int32_t host, const std::string& name, bool takesNo) {
  if (const Mirel* const here = SubMenuChar::whoIsSeen(host))
    SubMenuChar::of(*here).addElementMenu(
        {.type = SubMenuChar::TYPE_INVITE_HOME, .idPlayerAction = host, .takesNo = takesNo});
  else
    askWhetherToVisit(host, name, takesNo);
}

void askWhetherToVisit(int32_t host, const std::string& name, bool takesNo) {
  constexpr size_t kNoInvitations = 4;
  constexpr float kPatience = 50;  // with the time of a bubble as long as the server takes an answer
  if (StoredSettings::gI().indexPriv[kNoInvitations]) return;
  const auto answer = [host, takesNo](bool agrees) {
    if (agrees || takesNo)
      ParkService::gI().askToHome(host, visitKinds::Invite, agrees ? visitKinds::Comes : visitKinds::Refuses);
    if (agrees) doGoHome(host);
  };
  InfoPopup::gI().askForOther(name + MyTT::MuonMoiBanVeNha, answer, overIn(kPatience));
}

static void tellOfVisitor(const std::string& name) {
  const auto answer = [](bool agrees) {
    if (agrees) doGoHome(Canvas::gI().mirel->ID);
  };
  InfoPopup::gI().askForOther(name + MyTT::DaVeNhaBan, answer, isWhereGuestsArrive,
                              InfoPopup::Answers::YesOrNo);
}

void InviteToHome(int8_t Type, int8_t step, int32_t idUser, const std::string& name, bool takesNo) {
  const auto& own = Canvas::gI().mirel;
  if (!own || own->ID == idUser) return;
  if (Type == visitKinds::Invite && step == visitKinds::Asks) showInvitation(idUser, name, takesNo);
  if (Type == visitKinds::Invite && step == visitKinds::Comes) tellOfVisitor(name);
  if (Type != visitKinds::Visit || step != visitKinds::Asks) return;
  const TouchCheck touch;
  doGoHomeGuest(idUser);
}

namespace {

struct Invitation {
  explicit Invitation(myReader& in)
      : type(in.ReadSByte()),
        step(in.ReadSByte()),
        id(in.ReadInt()),
        name(in.ReadUTF()),
        takesNo(in.available() > 0 && in.ReadBool()) {}
  void apply() const { InviteToHome(type, step, id, name, takesNo); }
  int8_t type, step;
  int32_t id;
  std::string name;
  bool takesNo;
};

const ParkMessageHandler::Rows rows{{Cmd_Message::INVITE_TO_HOME, reads<Invitation>}};

}  // namespace
