/*
 * Shows a list of homes to visit and switches it between the player's friends and the server's
 * samples. start asks for the samples if none are held and opens with the friends. InitUI fills
 * the list from the source that curTypeList names, and a click on a row goes through visit. The
 * samples come back as a Samples record, which replaces listAdminHouse and fills the popup again
 * if it is current.
 */
#include "client/home/HouseFriendPopup.h"

#include "client/base/myReader.h"
#include "client/home/kinds.h"
#include "client/net/Cmd_Message.h"
#include "client/net/GlobalMessageHandler.h"
#include "client/net/GlobalService.h"
#include "client/shell/Main.h"
#include "client/social/FriendList.h"
#include "client/social/MirelPicture.h"
#include "client/social/questions.h"
#include "client/texts/home.h"
#include "client/ui/Showcase.h"
#include "client/ui/longest.h"
#include "client/ui/parts/showList.h"
#include "engine/text/letters.h"
#include "engine/ui/Button.h"
#include "engine/ui/Label.h"
#include "engine/ui/RecycledList.h"

using namespace engine;

static const Window<HouseFriendPopup> window("/Vok/HouseFriend",
                                             {part("Bg/TxtTitle", &HouseFriendPopup::TxtTitle),
                                              part("Bg/ScrollViewListFriend", &HouseFriendPopup::Content),
                                              part("Bg/back", &HouseFriendPopup::back),
                                              part("Bg/next", &HouseFriendPopup::next)});

void HouseFriendPopup::SetNewUI() {
  if (!build(window, Main::gI().panelDialog.get())) return;
  // There are two lists, so forward and back lead to the same one.
  for (MyButton* each : {&back, &next}) each->SetActionOnClick([this] { Next_Click(); });
}

void HouseFriendPopup::start() {
  // An answer without homes leaves the list empty, so the next start asks again.
  if (listAdminHouse.empty()) GlobalService::gI().getInfoAdminHouse(sampleKinds::Homes);
  curTypeList = false;
  show();
}

void HouseFriendPopup::Next_Click() {
  curTypeList = !curTypeList;
  InitUI();
}

void HouseFriendPopup::InitUI() {
  // A copy, as showList takes its rows by move and listAdminHouse is needed for the next switch.
  std::vector<Owner> curList = listAdminHouse;
  if (!curTypeList) {
    curList.clear();
    for (const Friend& each : FriendList::gI().friendList) curList.push_back({each.id, each.name});
  }
  TxtTitle->setText(toUpper(curTypeList ? MyTT::nhamau : MyTT::thamnhaban));
  const auto fill = [this](Object& cell, const Owner& owner) {
    cell.find("Picture")->need<MirelPicture>().SetMirel(owner.id);
    cell.find("FriendName")->need<Label>().setText(oneLine(owner.name));
    // The click comes after fill has returned, so it keeps its own copy of the owner.
    cell.need<Button>().setOnClick([this, owner] { visit(owner); });
  };
  showList(*Content, std::move(curList), &Owner::id, fill, MyTT::emptyHomes);
  Content->scrollToRow(0);
}

// The server's answer leads there.
void HouseFriendPopup::visit(const Owner& owner) {
  close();
  askToVisit(owner.id);
}

namespace {

struct Samples {
  explicit Samples(myReader& in) {
    // A count of zero or less leaves the list empty.
    for (int left = in.ReadSByte(); left > 0; --left) {
      auto& each = all.emplace_back();
      each.id = in.ReadInt();
      each.name = in.ReadUTF();
    }
  }
  void apply() {
    HouseFriendPopup& popup = HouseFriendPopup::gI();
    popup.listAdminHouse = std::move(all);
    if (popup.isCurrent()) popup.InitUI();
  }
  std::vector<HouseFriendPopup::Owner> all;
};

const GlobalMessageHandler::Rows rows{{Cmd_Message::ADMIN_HOUSE, sampleKinds::Homes, reads<Samples>}};

// One sample is set before start, so that it sends no request.
const Showcase showcase("HouseFriendPopup", [] {
  HouseFriendPopup& popup = HouseFriendPopup::gI();
  FriendList::gI().friendList = {{.id = 1, .name = "Lan"}, {.id = 2, .name = longestName()}};
  popup.listAdminHouse = {{.id = 3, .name = "Nam"}};
  popup.start();
});

}  // namespace
