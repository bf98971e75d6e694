#pragma once
#include <array>
#include <optional>
#include <string>
#include <vector>

#include "client/data/tables/JobTable.h"
#include "client/shop/CastStore.h"
#include "client/ui/MyScreen.h"
#include "client/ui/parts/MyButton.h"
#include "engine/core/Task.h"

namespace engine {
class Picture;
class RecycledList;
class Slider;
}  // namespace engine
class LatePicture;

// What a player can make in the chosen job: a recipe, its materials and up to three extras. The materials fly
// into the result, some seconds pass, and the server makes it. Whoever leaves before that has made nothing.
class NgheNghiepScr : public MyScreen, private CastStore {
 public:
  static NgheNghiepScr& gI() { return engine::single<NgheNghiepScr>(); }
  NgheNghiepScr();

  struct Job {
    int indexJobChoose = -1;
    int LevelJob = 0, StageJob = 0;
  };
  std::vector<ItemCreateJob> listMore;  // what can be made, in all stages, as it was told last
  void setLevelJob(const Job& job);

  struct Made {
    std::string text;
    bool isMade = false;
    int experience = 0, level = 0, stage = 0;
  };
  void setLevelUpBuild(const Made& made);

  void OnShow() override;
  void update() override;
  bool goBack() override;  // to where it was opened

 private:
  using Recipe = std::optional<ItemCreateJob>;
  void SetNewUI();
  bool isOfJob(const ItemCreateJob& recipe) const { return recipe.typeJob == job_.indexJobChoose; }
  int StageMaxJob() const;
  void showStage(int stage);
  void setCreateWorkingJob(Recipe recipe);
  void paint();
  void paintSlots();
  void paintMaterials(bool isUsed = false);
  void paintExtras();
  void paintButton();
  void fillCell(engine::Object& cell, const ItemCreateJob& recipe);

  static int owned(int16_t material);
  static void askForMaterials();

  // --- Extras
  void chooseExtra(size_t slot);
  void addSubItemJob(int16_t id);
  bool tryOn(const CastType&) override { return true; }
  void confirm(const CastType& entry) override;
  void adjust(const CastType& entry, StoreLook& look) const override;
  const std::string& title() const override;
  void closeStore() override;

  // --- Making it
  const std::string* fault() const;  // why it can't be made; none: it can
  void build();
  engine::Task craft(int number);

  Job job_;
  int indexStateJob_ = 0;                       // the stage that shows
  std::vector<ItemCreateJob> listItemContain_;  // its recipes
  Recipe itemSelect_;
  std::array<int16_t, 3> IdSub_{-1, -1, -1};
  size_t indexSubJob_ = 0;
  bool isBuildJob_ = false;
  int craft_ = 0;  // the newest one
  int seenInventory_ = 0;

 public:  // bound from the template
  MyButton btnBack, btnShop, btnNext, btnPrevious, btnCheTao;
  std::array<MyButton, 3> btnSubs;
  std::array<MyButton, 5> btnRocks;
  engine::Ref<engine::Label> txtStage, txtLevel, txtName, txtInfo, txtExtras;
  engine::Ref<engine::RecycledList> tabContent;
  engine::Ref<LatePicture> imgJob;
  engine::Ref<engine::Picture> delay;
  engine::Ref<engine::Object> objXu, objLuong;
};
