#pragma once
#include <cstdint>
#include <initializer_list>
#include <string>
#include <utility>
#include <vector>

#include "client/base/RowTable.h"
#include "client/ui/parts/MyButton.h"
#include "engine/core/Singles.h"

class MyScreen;

// The head-up display: menus, music, chat and the server's own buttons, along the edges of the world. There
// is one, and each screen shows the parts of it that it enables. A screen of the world has it as its object:
//
//   objScreen = Hud::gI().objMainScr;
class Hud {
 public:
  static Hud& gI() { return engine::single<Hud>(); }
  Hud();

  void SetNewUI();  // everything is hidden again and gets its first actions back
  void InitUI(const MyScreen& screen);
  void clearData();  // the client starts over, perhaps in another language

  // --- The groups
  void SetActiveMainUI(bool shown);
  bool getActiveMainUI() const;  // any of them
  void SetFocusPanel();          // the buttons of open panels look pressed
  void ResetFocusPanel();        // closes them all
  void closePanels();            // but those of the music
  bool isMenuOpen() const;       // the panel of the music is none: it may stay open for long
  bool closeMenu();              // the one that is open; false: there is none
  void SetUICar(bool shown);     // the driving buttons

  int32_t numMess = 0;  // unread messages
  void SetNumMess();

  // Features add buttons in their own source files. A row with a picture brings one, in the top row and
  // behind those that are always there:
  //
  //   static const Hud::Buttons button{{.picture = "hd/ice", .act = openStand, .when = isAtTheBeach}};
  //
  // The others have a place of their own, by the kinds of MyScreen: {{MyScreen::BT_JOB, askForJobs}}. A
  // button shows as long as a row for it counts.
  struct Row {
    int type;
    void (*act)();
    When when = nullptr;
  };
  struct Brought {
    const char* picture;  // a built-in one; the button's object is named after its file
    void (*act)();
    When when = nullptr;
  };
  struct Buttons {
    Buttons(std::initializer_list<Row> rows);
    Buttons(std::initializer_list<Brought> rows);
  };
  void doPerformButton(int type);
  engine::Button& addToTopRow(const std::string& name);  // the last one; those that show close up
  void showButtons();                                    // each physics step
  std::vector<int> listTopButton;                        // what the current screen has in the top row

 private:
  engine::Ref<engine::Object> openPanel() const;
  void makeBrought();
  void bindButtons();
  void SetTextUI();
  void toggleLeft();
  bool isSetText_ = false;
  std::vector<std::pair<int, MyButton>> brought_;  // with their types

 public:  // bound from the template
  engine::Ref<engine::Object> objMainScr, ObjTop, ObjMenuHouseScr, ObjMenuMusic, ObjMenuLeft, ObjMenuRight,
      ObjBot, ObjMenuInCar, ObjMenuCar, ObjMenuEmoji, ObjPanelLeft, ObjMenuRecord, goMessNotify;
  engine::Ref<engine::Label> txtMessNotify;
  MyButton BtnMess, BtnQuest, BtnRank, BtnConfig, BtnWareHouse, BtnShopTrade, BtnJob;
  MyButton BtnAction, BtnEmoji, BtnLeft, BtnFam, BtnProfile, BtnDeals, BtnSetting, BtnExit, BtnThanhTuu;
  MyButton BtnInCar, BtnInCarOther, BtnModCar, BtnCarLeft, BtnCarRight, BtnCarDown, BtnCarUp, btnChat,
      BtnRecord;
};
