#pragma once
#include <array>

#include "client/social/Clan.h"
#include "client/ui/MyScreen.h"
#include "client/ui/parts/MyButton.h"

namespace engine {
class InputField;
class RecycledList;
}  // namespace engine
class LatePicture;

// The player's own clan, and all others by rank.
class ClanScr : public MyScreen {
 public:
  static ClanScr& gI() { return engine::single<ClanScr>(); }
  ClanScr();

  void openScreen();
  enum View {
    DEFAULT_VIEW,
    INFO_CLAN,
    MY_CLANVIEW
  } type = MY_CLANVIEW;  // ranking, another clan, the own one
  ClanRanking ranking;
  Clan clanFocus;  // whose details came last

  // --- What the server tells
  void updateClanDetailInfo(Clan clan);
  void updateSetInfoClan(std::vector<Clan> page, bool isFirst);
  void setOwnClan(int16_t id, int16_t badge, int16_t rank);
  void onGiven(int32_t coins, int32_t gems);
  void clearData() { ranking = {}; }

  int32_t idOf(const std::string& member) const;  // 0: not known

  void sortKeyWord(const std::string& keyword);
  void showSample(std::vector<Clan> clans, bool hasDetails);  // for the showcases
  void OnShow() override;
  void BtnBack_Click() override;
  bool goBack() override;

 private:
  void markTab(int index);
  void SetTab(int index);
  void showRanking();
  void sortListClan(int filter);
  void showDetails();
  void showButtons();
  void askForDetails(int16_t id);
  void fillRank(engine::Object& row, const Clan& clan, int index) const;

  int indexTabFocus_ = 0, indexFilter_ = 0;
  int16_t asked_ = -1;     // whose details are to show; -1: none
  bool asksAnew_ = false;  // for the ranking

 public:  // bound from the template
  MyButton btnBack, btnMyClan, btnRank, btnSearch, btnCreate, btnFind, btnManage, btnDonate, btnDelete,
      btnTask, btnLeave, btnJoin;
  std::array<MyButton, 4> btnSorts;
  std::array<engine::Ref<LatePicture>, 3> emblems;
  engine::Ref<engine::Rect> boxMessage;
  engine::Ref<engine::Object> objSearch, objMyClan, objRank, objInfo;
  engine::Ref<engine::InputField> inputSearch;
  engine::Ref<engine::RecycledList> listRank, listMember;
  engine::Ref<engine::Label> txtNotice, txtName, txtOwner, txtMembers, txtLevel, txtCoin, txtGem, txtCup,
      txtMessage, capChuFam, capThanhVien, capDongGop, capName, capOwner, capMembers, capNotice, capGiven,
      capLevels;
  engine::Ref<LatePicture> iconClan;
};
