#pragma once
#include <cstdint>
#include <string>

#include "client/ui/BaseScr.h"
#include "client/ui/Borrowed.h"
#include "engine/core/Object.h"

// The base of every full screen: world, home, shops, rooms, profile. One is current; the ScreenManager
// remembers the one before it. Screens are made on first use, build their own object and are never destroyed.
//
// What all of them share in the world, the head-up display, is Hud.
class MyScreen : public BaseScr {
 public:
  // --- The change to this screen
  virtual void show();      // with everything that a change resets
  void showNoResetMirel();  // keeps the display, and a character that isn't walking
  void SetCurrent();        // closes a popup, but never the loading view
  static void SetLastScreen();
  bool IsCurrent() const;
  // Screens that return to the one on which they were opened remember it before they show. False: this is a
  // late answer, which must not open them any more, or comes in the middle of a dance, a race or a wedding.
  [[nodiscard]] bool rememberLast();
  void interruptLast();  // the same for what the server begins by itself
  void backToLast();
  void sendChangeScreen();  // the usage note for the server

  virtual void InitUI();  // shows what this screen enables of the display
  virtual void FadeIn();
  virtual void FadeOut();
  virtual void OnShow() {}  // after FadeIn
  virtual void BtnBack_Click() {}
  virtual bool goBack();            // the phone's key; false: there is nothing to go back from
  virtual void onRecalled() {}      // it has called back what the player had asked for here
  virtual void init(int /*iH*/) {}  // the on-screen keyboard's height changed

  // --- While it is current
  virtual void update();          // each physics step
  virtual void updateFunction();  // each frame without a popup
  void updateKey() override;
  virtual void onChatFromMe(const std::string& text);  // typed on this screen: says it to all around

  // --- The buttons of the display, by what they do: features add rows to Hud
  enum {
    BT_MSG,
    BT_TOPSV,
    BT_CHAT,
    BT_QUEST,
    BT_GIFT,
    BT_EDIT_HOUSE,
    BT_FARM,
    BT_PROFILE,
    BT_RECORD,
    BT_PETARENA,
    BT_Incar,
    BT_Incar_Other,
    BT_Shop_Mod_Car,
    BT_SHOPTRADE,
    BT_JOB,
    // Without a number of their own on the wire or in stored files
    BT_FAM,
    BT_DEALS,
    BT_SETTING,
    BT_EXIT,
    BT_THANHTUU,
    BT_ACTION,
    BT_EMOJI
  };
  virtual void doPerformButton(int type);
  virtual void setTopButton();

  // Taps just beside the display's buttons are not for the world behind. `updateKey` keeps those at the menus
  // and the music; screens add the others.
  void updateKeyListButton();
  void updateKeyChatButton();

  engine::Ref<engine::Object> objScreen;
  MyScreen* lastScr = nullptr;  // where it returns to
  Borrowed borrowed;            // of the world, until another screen shows
  bool fading = false;          // wants to be shown and is tried again each step
  int8_t IDscreen = 0;
  int16_t IDmap = 0;
  bool isEnableMenuLeft = false, isEnableMenuRight = false, isPaintMoney = false, isPaintMoneyExtend = false,
       isEnableMenuCar = false, isEnableChatTab = false;
  enum class Kind { World, Home, Dance } kind = Kind::World;  // which of the server's buttons it shows
  float coveredBelow = 0;                                     // so high is its box at the lower edge
  bool showsBubbles = false;                                  // speech bubbles stand over its people
  bool isOver = false;                // the screen below goes on, and keeps what it has borrowed
  bool hasLinesAbove = false;         // a line of the system shows in its upper half
  bool loadsWithoutMessages = false;  // none shows above the loading view before it
  bool isOnOwnMap = false;            // which nobody is to see turn into that of a place
  bool givesUpRooms = false;          // who is back here no longer wants the room that he was let into
  bool isMeeting = false;             // people meet here, and look at each other's profiles
};
