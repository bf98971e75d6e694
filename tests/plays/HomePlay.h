/*
 * Plays a new player at home by tapping the real buttons of the house and its shop, so each helper
 * needs the screen it taps on to be open already. The steps after a tap give the screen time to
 * change before the story goes on.
 */
#pragma once
#include "tests/plays/Play.h"

// Who has a home can change it, and buys for it.
struct HomePlay : LastingPlay {
  inline static const std::string kInfo = "/Canvas/PanelPopup/InfoPopup/Bg";
  inline static const std::string kStore = "/Canvas/PanelDialog/StoreScr/";
  inline static const std::string kGoods = kStore + "MenuChucNang/BgStore/ScrollViewTab/Content/";
  inline static const std::string kPreview = "/Canvas/PanelWorld/EditModeHouseItem/";

  HomePlay() { create("Lan"); }
  // Read from the client's purse, without asking the server.
  static int32_t coins() { return Canvas::gI().purse.money1; }
  // What is chosen behind the gear.
  void choose(const std::string& button) {
    expect("tap /Canvas/PanelGeneral/MainScr/Top/MenuHouseScr/BtnConfig");
    expect("tap /Canvas/PanelPopup/EditHousePopup/Bg/" + button);
    expect("step 30");
  }
  void openTab(int tab) {
    expect("tap " + kStore + "MenuChucNang/BgListBtnTab/ListBtnTab/Content/BtnTab_" + std::to_string(tab));
    expect("step 30");
  }
  void leaveShop() {
    expect("tap " + kStore + "BtnBack");
    expect("wait 5 screen=HouseScr");
    expect("step 5");
  }
  // Reads the message and closes it with its right button. It fails if a popup is still open after
  // that.
  void expectTold(const std::string& text) {
    expect("wait 10 text " + kInfo + "/Info " + text);
    expect("tap " + kInfo + "/Bot/BtnRight");
    expect("wait 5 popup=none");
  }
};
