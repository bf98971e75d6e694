#pragma once
#include <initializer_list>
#include <memory>
#include <string>
#include <vector>

#include "client/base/RowTable.h"
#include "client/characters/Profile.h"
#include "client/ui/Coverable.h"
#include "client/ui/MyScreen.h"
#include "client/ui/parts/EditedText.h"
#include "client/ui/parts/TabRow.h"

namespace engine {
class InputField;
}

class Figure;
class LatePicture;
class Mirel;
class MirelPicture;
class ObjTitleCs;
struct EmotionInfo;

// Who somebody is: the character stands in the world, with a panel beside it. Its tabs show more, and for
// somebody else there are buttons for what one can do together.
class ProfileScr : public MyScreen, public Coverable {
 public:
  static ProfileScr& gI() { return engine::single<ProfileScr>(); }
  ProfileScr();
  ~ProfileScr() override;

  // --- Opening. The server's answer to ParkService::requestProfileMirel shows it.
  void GetProfileMirel(Profile profile);
  engine::Vec3 posMirel{0};  // where somebody stands who is not on the map; zero: where the player does
  bool isFoodPet = false, isChangeClothesBaby = false;  // it opens on the inventory, for the pet, the baby

  // --- The tabs, and the buttons at the bottom. Features add rows in their own source files, and what is
  // there depends on `profile`:
  //
  //   static const ProfileScr::Actions inventory{{ProfileScr::INVENTORY, openInventory, ProfileScr::isOwn}};
  enum Action { ADD_FRIEND, CHAT, HEALTH, MARRIAGE, INVENTORY, FRIENDS, VISIT, INVITE, GIFT, INFO = 100 };
  struct Row {
    Action type;
    void (*act)();
    When when = nullptr;
  };
  struct Actions {
    Actions(std::initializer_list<Row> rows);
  };
  void doActionButton(int type);
  void markTab(int type);  // as open, if it is one
  bool ShowInventory();    // false while there is none to open
  static bool isOwn();     // it is the player's own profile
  static bool isOther() { return !isOwn(); }

  // --- The character. It stays until the profile closes, also while a screen over this one is current (one
  // with `isOver`), which then calls its `update` and `updateKey`.
  std::unique_ptr<Figure> figure;
  Mirel* mirelTarget() const;
  void playActionMirel(int16_t action);

  // --- What it shows
  Profile profile;
  enum View { DEFAULT_VIEW = 0, FRIENDLIST = 1, HEALTH_VIEW = 3, MARRIED_VIEW = 4 } typeView = DEFAULT_VIEW;
  void setView(View shown);
  Borrowed ofView;  // what the open tab has put into the world
  void setHealth(Profile::Health health);
  void SetEmotion(int16_t idStatus);
  void SetAppellation(int8_t title);
  void sendIntro() const;  // with title and mood

  void show() override;
  void takeAgain() override;
  void InitUI() override;
  void update() override;
  void updateKey() override;
  void BtnBack_Click() override;
  bool goBack() override;
  void close();  // to where it was opened

 private:
  void SetNewUI();
  void makeFigure(std::unique_ptr<Mirel> who);
  std::unique_ptr<Mirel> makeWho() const;
  void standLikePlayer();
  void addTabs();
  void addButtons();
  void SetCurrentTabSelected(size_t index);
  void showPerson();
  void showWealth();
  void showGains();
  void closeGaps();
  void showIntro();
  void showHealth();
  void openPicture();

  std::vector<int> tabs_;
  TabRow tabRow_;
  EditedText intro_;
  std::shared_ptr<EmotionInfo> mood_;
  float raised_ = 0;  // name and mood, above a clan

 public:  // bound from the template
  MyButton btnBack, btnMirel, btnChangeEmotion, btnChangeDanhHieu, btnChangeInfo;
  engine::Ref<engine::Object> listBtnTab, objView, objDefault, objHealth, listHealth, objBot, listBtnBot,
      objFriendList, objMarried, objIntro;
  engine::Ref<engine::Label> txtName, txtClan, txtEmotion, txtCoin, txtGem, txtGemKhoa, txtDance, txtFarm,
      txtTrophy, txtAddress, txtIntro, txtHealth, txtNoTitle;
  engine::Ref<engine::Picture> imgZodiac, imgEmotion;
  engine::Ref<LatePicture> imgVip;
  engine::Ref<ObjTitleCs> danhHieu;
  engine::Ref<engine::InputField> inputIntro;
  engine::Ref<MirelPicture> rimgMirel;
};
