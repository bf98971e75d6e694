// What the buttons of the head-up display do.
#include "client/ui/Hud.h"

#include "client/characters/Mirel.h"
#include "client/chat/ChatScreen.h"
#include "client/chat/ChatTextField.h"
#include "client/login/SettingPopup.h"
#include "client/net/GlobalService.h"
#include "client/net/ParkService.h"
#include "client/shell/Canvas.h"
#include "client/ui/MsgPopup.h"
#include "client/ui/MyScreen.h"
#include "client/ui/OutsidePanelClick.h"
#include "client/world/Bus.h"
#include "client/world/GameScr.h"
#include "client/world/Load.h"
#include "client/world/Taps.h"
#include "engine/device/Browser.h"

// The screen is looked up at the tap, not at the binding, so one binding serves whichever screen
// is current then. Its doPerformButton() leads by default to Hud::doPerformButton() below.
static auto performs(int type) {
  return [type] {
    if (MyScreen* screen = Canvas::gI().currentScreen()) screen->doPerformButton(type);
  };
}

void Hud::bindButtons() {
  const std::pair<MyButton*, int> functions[] = {{&BtnMess, MyScreen::BT_MSG},
                                                 {&BtnQuest, MyScreen::BT_QUEST},
                                                 {&BtnRank, MyScreen::BT_TOPSV},
                                                 {&BtnConfig, MyScreen::BT_EDIT_HOUSE},
                                                 {&BtnWareHouse, MyScreen::BT_FARM},
                                                 {&BtnShopTrade, MyScreen::BT_SHOPTRADE},
                                                 {&BtnJob, MyScreen::BT_JOB},
                                                 {&btnChat, MyScreen::BT_CHAT},
                                                 {&BtnRecord, MyScreen::BT_RECORD},
                                                 {&BtnInCar, MyScreen::BT_Incar},
                                                 {&BtnInCarOther, MyScreen::BT_Incar_Other}};
  for (auto& [button, type] : functions) button->SetActionOnClick(performs(type));

  // A tap beside a window closes it.
  for (auto& panel : {ObjPanelLeft, ObjMenuEmoji})
    MyButton(panel.get()).SetActionOnClick([this, panel] {
      // `panel` is captured as a copy, since the list that the loop runs over is gone when the tap
      // comes.
      OutsidePanelClick(panel, Beside::Menu);
      SetFocusPanel();
    });

  // All three switch the same panel, and its state is kept in the focus of BtnLeft alone.
  for (MyButton* each : {&BtnLeft, &BtnFam, &BtnProfile}) each->SetActionOnClick([this] { toggleLeft(); });
  BtnDeals.SetActionOnClick([this] {
    toggleLeft();
    engine::browser().open(SettingPopup::gI().homePageUrl);
  });
  // The panel is switched before the popup shows, as with the other entries that call toggleLeft()
  // here.
  BtnSetting.SetActionOnClick([this] {
    toggleLeft();
    SettingPopup::gI().show();
  });
  BtnExit.SetActionOnClick([this] { leavePlace(); });
  BtnThanhTuu.SetActionOnClick([this] {
    toggleLeft();
    ParkService::gI().openThanhTuu(0);
  });
}

void Hud::toggleLeft() {
  // The focus is changed first, because the panel then follows it: focus on shows the panel, focus
  // off hides it. Whoever shows or hides the panel by another way must keep the two in step.
  BtnLeft.SetUndoFocus();
  if (ObjPanelLeft) ObjPanelLeft->setActive(BtnLeft.isFocus);
}

// To the map of all places.
void Hud::leavePlace() {
  constexpr int kOverview = 15;
  const auto& own = Canvas::gI().mirel;
  // Who sits on a thing is asked about getting up first, and this tap does nothing more: the
  // panel, the bus and the place stay as they are.
  if (own && own->isOnDynamicObj) return Taps::askStopInteract();
  toggleLeft();
  Bus::gI().end();
  // The wait shows only when the current map is another one than kOverview; the exit below is
  // called in both cases.
  if (Load::gI().mapCurrent != kOverview) MsgPopup::gI().startWaiting();
  GameScr::gI().exit();
}

// The common end of the buttons that go through a screen. Only four types do something here; for
// the others, such as BT_RANK's neighbour BT_FARM, nothing happens unless the screen handles them
// itself.
void Hud::doPerformButton(int type) {
  if (type == MyScreen::BT_CHAT) ChatTextField::gI().showTF();
  if (type == MyScreen::BT_MSG) ChatScreen::gI().start();
  if (type == MyScreen::BT_QUEST) GlobalService::gI().getQuest(0, 0, 0);
  if (type == MyScreen::BT_JOB) GlobalService::gI().sendJob(0, 0);
}
