/*
 * Builds the display from its template once and then switches its groups on and off. The
 * constructor makes the objects, SetNewUI binds them to the members and hides most of them, and
 * InitUI shows what a screen enables. Whether a panel is open is kept nowhere but in the active
 * flag of its object, so SetFocusPanel has to follow a change to bring the look of the buttons
 * into line. Closing goes through closeMenu for the foremost panel, or ResetFocusPanel for all of
 * them together with the music.
 */
#include "client/ui/display/Hud.h"

#include "client/base/MyTT.h"
#include "client/shell/Canvas.h"
#include "client/shell/Main.h"
#include "client/shell/Moment.h"
#include "client/texts/menu.h"
#include "client/ui/MenuMain.h"
#include "client/ui/MyScreen.h"
#include "client/ui/display/BackgroundMusic.h"
#include "client/ui/display/MusicPanel.h"
#include "client/ui/parts/OutsidePanelClick.h"
#include "client/ui/templates.h"
#include "engine/ui/Button.h"
#include "engine/ui/Group.h"
#include "engine/ui/Label.h"

using namespace engine;

// Each path leads from the root of the template to the object that fills the member, so a renamed
// or moved object in the template needs the same change here.
static const Binding<Hud> parts({"NewUI/Prefabs/VX2/Scrs/MainScr"},
                                {part("Top", &Hud::ObjTop),
                                 part("Top/MenuHouseScr", &Hud::ObjMenuHouseScr),
                                 part("Top/MenuHouseScr/BtnMess/ImgNoti", &Hud::goMessNotify),
                                 part("Top/MenuHouseScr/BtnMess/ImgNoti/Text", &Hud::txtMessNotify),
                                 part("Top/MenuHouseScr/BtnMess", &Hud::BtnMess),
                                 part("Top/MenuHouseScr/BtnQuest", &Hud::BtnQuest),
                                 part("Top/MenuHouseScr/BtnRank", &Hud::BtnRank),
                                 part("Top/MenuHouseScr/BtnConfig", &Hud::BtnConfig),
                                 part("Top/MenuHouseScr/BtnWareHouse", &Hud::BtnWareHouse),
                                 part("Top/MenuHouseScr/BtnShopTrade", &Hud::BtnShopTrade),
                                 part("Top/MenuHouseScr/BtnJob", &Hud::BtnJob),

                                 part("MenuMusic", &Hud::ObjMenuMusic),

                                 part("MenuRight", &Hud::ObjMenuRight),
                                 part("MenuRight/BtnAction", &Hud::BtnAction),
                                 part("MenuRight/BtnEmoji", &Hud::BtnEmoji),
                                 part("MenuRight/MenuEmoji", &Hud::ObjMenuEmoji),

                                 part("MenuLeft", &Hud::ObjMenuLeft),
                                 part("MenuLeft/BtnLeft", &Hud::BtnLeft),
                                 part("MenuLeft/PanelLeft", &Hud::ObjPanelLeft),
                                 part("MenuLeft/PanelLeft/Bg/BtnFam", &Hud::BtnFam),
                                 part("MenuLeft/PanelLeft/Bg/BtnProfile", &Hud::BtnProfile),
                                 part("MenuLeft/PanelLeft/Bg/BtnDeals", &Hud::BtnDeals),
                                 part("MenuLeft/PanelLeft/Bg/BtnSetting", &Hud::BtnSetting),
                                 part("MenuLeft/PanelLeft/Bg/BtnExit", &Hud::BtnExit),
                                 part("MenuLeft/PanelLeft/Bg/BtnThanhTuu", &Hud::BtnThanhTuu),

                                 part("Bot", &Hud::ObjBot),
                                 part("Bot/BtnChat", &Hud::btnChat),
                                 part("Bot/BtnRecord", &Hud::BtnRecord),
                                 part("Bot/MenuRecord", &Hud::ObjMenuRecord),
                                 part("Bot/MenuBotCar/MenuInCar", &Hud::ObjMenuInCar),
                                 part("Bot/MenuBotCar/MenuInCar/BtnInCar", &Hud::BtnInCar),
                                 part("Bot/MenuBotCar/MenuInCar/BtnInCarOther", &Hud::BtnInCarOther),
                                 part("Bot/MenuBotCar/MenuInCar/BtnModCar", &Hud::BtnModCar),
                                 part("Bot/MenuBotCar/MenuCar", &Hud::ObjMenuCar),
                                 part("Bot/MenuBotCar/MenuCar/BtnCarLeft", &Hud::BtnCarLeft),
                                 part("Bot/MenuBotCar/MenuCar/BtnCarRight", &Hud::BtnCarRight),
                                 part("Bot/MenuBotCar/MenuCar/BtnCarDown", &Hud::BtnCarDown),
                                 part("Bot/MenuBotCar/MenuCar/BtnCarUp", &Hud::BtnCarUp)});

// The first gI() constructs the display, so this call is there for its effect alone.
static const At start(Moment::StartObjects, [] { Hud::gI(); });
static const At restart(Moment::RestartHud, [] { Hud::gI().clearData(); });

// Parts that the template lacks leave an empty Ref, which is passed over here and counts as not
// shown below.
static void show(const Ref<Object>& object, bool shown = true) {
  if (object) object->setActive(shown);
}
static bool shown(const Ref<Object>& object) { return object && object->activeSelf(); }

Hud::Hud() {
  objMainScr = instantiate(newUI("/Scrs/MainScr"), Main::gI().panelGeneral.get());
  // Without the template all members stay empty, and SetNewUI returns early for the same reason.
  if (!objMainScr) return;
  SetNewUI();
  // Comes after SetNewUI, which binds the row that the new buttons are put into. It is not part of
  // SetNewUI, because a second call would add the same buttons again.
  makeBrought();
  // Brings the interface back after it was made invisible.
  if (Object* restore = scene().find("/Canvas/Button"))
    restore->need<Button>().setOnClick([restore = Ref(restore)] {
      restore->parent()->need<GroupOpacity>().setOpacity(1);
      restore->setActive(false);
    });
}

void Hud::SetNewUI() {
  if (!objMainScr) return;
  parts.bind(*this, *objMainScr);
  // Actions are set on the bound buttons, so the binding has to come first.
  bindButtons();
  isSetText_ = false;
  // ObjTop is not among these: its row of buttons is hidden, but the object itself keeps its state
  // until InitUI or SetActiveMainUI sets it.
  for (auto* each : {&ObjMenuEmoji, &ObjPanelLeft, &ObjMenuHouseScr, &ObjMenuMusic, &ObjMenuRight,
                     &ObjMenuLeft, &ObjBot, &ObjMenuInCar, &ObjMenuRecord})
    show(*each, false);
  SetUICar(false);
  MusicPanel::closeAll();
}

void Hud::clearData() {
  ResetFocusPanel();
  // Only the count changes here. The badge follows at the next SetNumMess, which InitUI calls.
  numMess = 0;
  isSetText_ = false;
}

// --- What shows

void Hud::InitUI(const MyScreen& screen) {
  // InitUI only switches groups on. A group that an earlier screen left showing stays, even if
  // this screen does not enable it.
  show(ObjTop);
  show(ObjBot);
  SetFocusPanel();
  if (screen.isEnableMenuLeft) {
    show(ObjMenuLeft);
    show(ObjMenuHouseScr);
  }
  // The music follows the player's setting, not the screen.
  if (BackgroundMusic::gI().isEnableMusic) show(ObjMenuMusic);
  if (screen.isEnableMenuRight) show(ObjMenuRight);
  showButtons();
  SetNumMess();
  SetTextUI();
}

void Hud::SetTextUI() {
  // While the language is not loaded the flag stays false, so a later InitUI tries again. Once the
  // labels are set, only SetNewUI or clearData makes them be set anew.
  if (isSetText_ || !MyTT::gI().isLoadLang) return;
  isSetText_ = true;
  // Paired with MyTT::nameMenuLeft by index, so the order must match that array. It differs from
  // the order of kLeft, which decides the places in the panel.
  MyButton* buttons[] = {&BtnFam, &BtnProfile, &BtnDeals, &BtnSetting, &BtnExit, &BtnThanhTuu};
  for (size_t i = 0; i < std::size(buttons); ++i) buttons[i]->SetText(MyTT::nameMenuLeft[i]);
}

void Hud::SetActiveMainUI(bool on) {
  // Turning them on shows all five, whatever the screen enables and the music setting says.
  for (auto* each : {&ObjTop, &ObjMenuMusic, &ObjMenuRight, &ObjMenuLeft, &ObjBot}) show(*each, on);
}

bool Hud::getActiveMainUI() const {
  return shown(ObjTop) || shown(ObjMenuMusic) || shown(ObjMenuRight) || shown(ObjMenuLeft) || shown(ObjBot);
}

void Hud::SetFocusPanel() {
  BtnLeft.SetFocus(shown(ObjPanelLeft));
  // Both buttons follow the one emoji panel, so they look pressed and released together.
  for (MyButton* each : {&BtnAction, &BtnEmoji}) each->SetFocus(shown(ObjMenuEmoji));
}

void Hud::ResetFocusPanel() {
  MusicPanel::closeAll();
  closePanels();
}

void Hud::closePanels() {
  show(ObjPanelLeft, false);
  show(ObjMenuEmoji, false);
  SetFocusPanel();
}

Ref<Object> Hud::openPanel() const {
  // The order decides which panel closeMenu closes first: that of the current menu, then the left
  // one, then the emojis. Without a current menu an empty Ref takes its place and is skipped.
  const MenuMain* const menu = Canvas::gI().currentMenu;
  for (const Ref<Object>& panel : {menu ? menu->objMenu : Ref<Object>(), ObjPanelLeft, ObjMenuEmoji})
    if (panel && panel->active()) return panel;
  return {};
}

// A current menu counts even when its panel is not in sight, whereas closeMenu goes by visible
// panels and the music. So this can be true when closeMenu returns false.
bool Hud::isMenuOpen() const { return openPanel() || Canvas::gI().currentMenu; }

bool Hud::closeMenu() {
  // One call closes one thing, and the music only when no other panel is open. With the left panel
  // and the music both open, the first call closes the panel and the second the music.
  const bool isMusicOpen = MusicPanel::isAnyOpen();
  if (const Ref<Object> panel = openPanel())
    OutsidePanelClick(panel, Beside::Menu);
  else if (isMusicOpen)
    MusicPanel::closeAll();
  else
    return false;
  return true;
}

void Hud::SetNumMess() {
  show(goMessNotify, numMess > 0);
  // At zero or less the badge is hidden, so its old text may stay.
  if (txtMessNotify && numMess > 0) txtMessNotify->setText(std::to_string(numMess));
}

void Hud::SetUICar(bool on) {
  show(ObjMenuCar, on);
  for (MyButton* each : {&BtnCarLeft, &BtnCarRight, &BtnCarDown, &BtnCarUp}) each->SetActive(on);
}
