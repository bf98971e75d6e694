#pragma once
#include <string>

#include "client/ui/Dialog.h"

// The dialog for what the player can set. What is stored holds from the start on; its widgets are built when
// it first shows.
class SettingPopup : public Dialog {
 public:
  static SettingPopup& gI() { return engine::single<SettingPopup>(); }

  // Web pages: the server's, until it tells them those of the edition.
  std::string homePageUrl, fanpageUrl, forumUrl;
  void chooseLinks();

  void show() override;
  void SetNewUI() override;
  void InitUI() override;

 private:
  engine::Object& at(const std::string& path) const;
  void write(const std::string& path, const std::string& text);
  void onClick(const std::string& path, void (SettingPopup::*action)());
  void bindSteps(const std::string& path, void (SettingPopup::*change)(int));
  void onHold(const std::string& path, int by);
  void bindPrivacy();
  void showSwitch(const std::string& path, bool isOn);

  void showSettings() { showTab(false); }
  void showPrivacy() { showTab(true); }
  void showTab(bool isPrivate);
  void showAccount();
  void changeGraphics(int by);
  void showGraphics();
  void ChangeSFX();
  void changeLanguage(int by);
  void changePlayers(int by);
  void tapPlayers(int by);

  void doAccept();
  void end();
  void Login();
  void LogInWithAcc_click();
  void doLoginImei();
  void showRemoval();
  void hideRemoval();
  void askForRemoval();

  int currentGraSetting_ = 0;  // the level when it opened
  bool indexSFX_ = true;       // as the switch stands
  int indexLange_ = 0, lastIndexLang_ = -1;
  bool isHeld_ = false;  // the button has changed the number of people already

 public:  // bound from the template
  engine::Ref<engine::Object> boxThietLap, boxRiengTu, goLogin, delInfo;
};
