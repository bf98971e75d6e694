#pragma once
#include <cstdint>
#include <optional>
#include <string>
#include <vector>

#include "client/data/AssetKind.h"
#include "client/ui/MyScreen.h"
#include "client/ui/parts/MyButton.h"
#include "client/ui/parts/TabRow.h"

namespace engine {
class RecycledList;
class ScrollView;
}  // namespace engine

// One thing to do.
struct DetailQuest {
  enum State : int8_t { Open, Accepted, Done, Rewarded };  // any other: it shows no state

  int16_t id = 0;
  int8_t process = Open;
  std::string name, detailDuty, content, reward;
  struct Icon {
    AssetKind kind = AssetKind::HouseIcon;
    int16_t id = -1;  // none: an empty cell
    std::string caption;
  };
  std::optional<std::vector<Icon>> icons;  // what it earns; none until the details have come
};

// A group of them, which is a tab.
struct MainQuest {
  int8_t idMainQuest = 0;
  int8_t typeQ = 0;  // 1: all of it can be begun again
  std::string name;
  std::vector<DetailQuest> listQuestDetail;
};

// What there is to do, in groups, and what it earns. The server decides what becomes of each quest.
class QuestSrc : public MyScreen {
 public:
  static QuestSrc& gI() { return engine::single<QuestSrc>(); }
  QuestSrc();

  std::vector<MainQuest> listQuest;
  void OpenQuestScr(std::vector<MainQuest> all);
  void onDetail(int8_t group, DetailQuest quest);
  void onResult(int8_t group, int16_t quest, int8_t result);

  void SetTabSelect(size_t index);
  void SetCurTabQuest(size_t index);
  void HandleBtnInQuest();
  void HandleBtnReset();
  void requestInfoDetailQuest();

  void update() override;
  bool goBack() override;
  void BtnBack_Click() override;

 private:
  void InitUI() override;
  MainQuest* group() { return curTabQuest_ < listQuest.size() ? &listQuest[curTabQuest_] : nullptr; }
  DetailQuest* quest();
  DetailQuest* find(int8_t group, int16_t quest);
  void changed(const DetailQuest& known);
  void setInfoDetailQuest();
  void showRewards(const DetailQuest& quest);
  void fillPage();
  void showRows();
  void fillRow(engine::Object& cell, const DetailQuest& each, size_t row);

  TabRow tabs_;
  size_t curTabQuest_ = 0, indexDetailQuest_ = 0;
  bool isFullIconReward_ = true;

 public:  // bound from the template
  MyButton btnBack, btnReset, btnNhanNV, btnHuyNV, btnNhanThuong;
  engine::Ref<engine::Object> contentTab, rewards, done;
  engine::Ref<engine::Rect> space;
  engine::Ref<engine::Label> duty, content, rewardTitle, doneText;
  engine::Ref<engine::RecycledList> list;
  engine::Ref<engine::ScrollView> info;
};
