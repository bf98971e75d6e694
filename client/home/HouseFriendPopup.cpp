#include "client/home/HouseFriendPopup.h"

#include "client/base/MyTT.h"
#include "client/base/myReader.h"
#include "client/net/GlobalMessageHandler.h"
#include "client/net/GlobalService.h"
#include "client/net/ParkService.h"
#include "client/shell/Canvas.h"
#include "client/shell/Main.h"
#include "client/ui/OutsidePanelClick.h"
#include "client/ui/Showcase.h"
#include "client/ui/templates.h"
#include "engine/text/letters.h"
#include "engine/ui/ScrollView.h"

using namespace engine;

static constexpr int8_t kSamples = 2;

static const Binding<HouseFriendPopup> parts(
    {"NewUI/Prefabs/VX2/Vok/HouseFriend"},
    {part("Bg/TxtTitle", &HouseFriendPopup::TxtTitle),
     part("Bg/ScrollViewListFriend/Content", &HouseFriendPopup::Content),
     part("Bg/back", &HouseFriendPopup::back), part("Bg/next", &HouseFriendPopup::next)});

void HouseFriendPopup::SetNewUI() {
  objPopup = instantiate(newUI("/Vok/HouseFriend"), Main::gI().panelDialog.get());
  if (!objPopup) return;
  parts.bind(*this, *objPopup);
  objPopup->need<Button>().setOnClick([this] { OutsidePanelClick(objPopup, Beside::Popup); });
  for (MyButton* each : {&back, &next}) each->SetActionOnClick([this] { Next_Click(); });
  objPopup->setActive(false);
}

void HouseFriendPopup::start() {
  if (!objPopup) return;
  Canvas::gI().isPointerClick = false;
  if (listAdminHouse.empty()) GlobalService::gI().getInfoAdminHouse(kSamples);
  curTypeList = false;
  show();
  InitUI();
}

void HouseFriendPopup::Next_Click() {
  curTypeList = !curTypeList;
  InitUI();
}

void HouseFriendPopup::InitUI() {
  constexpr float hi = 100;
  const auto& curList = curTypeList ? listAdminHouse : FriendList::gI().friendList;
  TxtTitle->setText(toUpper(curTypeList ? MyTT::nhamau : MyTT::thamnhaban));
  Content->destroyChildren();
  for (size_t i = 0; i < curList.size(); ++i) {
    Object* const row = instantiate(newUI("/ObjFriendName"), Content.get());
    if (!row) return;
    row->name = "Mem: " + std::to_string(i);
    row->rect()->setAnchored({0, -hi * float(i)});
    row->find("FriendName")->need<Label>().setText(oneLine(curList[i].name));
    row->need<Button>().setOnClick([this, owner = curList[i]] { visit(owner); });
  }
  Content->rect()->setHeight(hi * float(curList.size()));
  Content->parent()->need<ScrollView>().scrollTo(Vec2(0));
  objPopup->setActive(true);
}

// The server's answer leads there.
void HouseFriendPopup::visit(const Friend& owner) {
  close();
  ParkService::gI().askToHome(owner.id, 1, 0);
}

namespace {

struct Samples {
  explicit Samples(myReader& in) {
    for (int left = in.ReadSByte(); left > 0; --left) {
      Friend& each = all.emplace_back();
      each.id = in.ReadInt();
      each.name = in.ReadUTF();
    }
  }
  void apply() { HouseFriendPopup::gI().listAdminHouse = std::move(all); }
  std::vector<Friend> all;
};

const GlobalMessageHandler::Rows rows{{Cmd_Message::ADMIN_HOUSE, kSamples, reads<Samples>}};

const Showcase showcase("HouseFriendPopup", [] {
  HouseFriendPopup& popup = HouseFriendPopup::gI();
  FriendList::gI().friendList = {{.id = 1, .name = "Lan"}, {.id = 2, .name = "Minh Anh"}};
  popup.listAdminHouse = {{.id = 3, .name = "Nam"}};
  popup.start();
});

}  // namespace
