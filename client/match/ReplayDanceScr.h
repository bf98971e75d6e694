#pragma once
#include <vector>

#include "client/match/RecordDance.h"
#include "client/ui/MyScreen.h"
#include "client/ui/parts/MyButton.h"

namespace engine {
class RecycledList;
}

// The dances that the player has kept, the newest first: a tap shows one again.
class ReplayDanceScr : public MyScreen {
 public:
  static ReplayDanceScr& gI() { return engine::single<ReplayDanceScr>(); }
  ReplayDanceScr();

  void show() override;
  void BtnBack_Click() override;
  bool goBack() override;

  const std::vector<RecordDance>& listRecordDance() const { return listRecordDance_; }
  void saveRecordDance(RecordDance record);
  void deleteRecord(size_t recordPos);
  void startReplay(size_t recordPos) const;

 private:
  void loadAllRecord();
  void saveAllRecord();
  void showList();
  void fill(engine::Object& row, size_t recordPos);

  std::vector<RecordDance> listRecordDance_;
  bool isDamaged_ = false;  // what lies on the device: it is put aside before it is written again

 public:  // bound from the template
  MyButton btnBack;
  engine::Ref<engine::Label> title, empty;
  engine::Ref<engine::RecycledList> list;
};
