#pragma once
#include <vector>

#include "client/data/tables/AchievementTable.h"
#include "client/ui/MyScreen.h"
#include "client/ui/parts/MyButton.h"

namespace engine {
class Label;
class Picture;
class RecycledList;
class Slider;
}  // namespace engine

// The achievements, finished ones first. A tap on the light around a reward takes it; the server then tells
// the list anew.
class ThanhTuuScr : public MyScreen {
 public:
  static ThanhTuuScr& gI() { return engine::single<ThanhTuuScr>(); }
  ThanhTuuScr();

  void openThanhTuu(std::vector<ItemThanhTuu> list);
  bool goBack() override;
  void BtnBack_Click() override;

 private:
  void InitUI() override;
  std::vector<ItemThanhTuu> listThanhTuu_;

 public:  // bound from the template
  MyButton btnBack;
  engine::Ref<engine::Label> txtTitle;
  engine::Ref<engine::RecycledList> tabContent;
};

// One of them.
class ThanhTuuCs : public engine::Behaviour {
 public:
  void created() override;
  void frame() override;
  void SetInfo(const ItemThanhTuu& item);
  void Aura_Click();

  // Of several rewards, the one for this gender.
  static QuaThanhTuu rewardFor(const ItemThanhTuu& item, int8_t gender);

  engine::Ref<engine::Picture> star, icon;
  engine::Ref<engine::Object> reward, aura, take, done;
  engine::Ref<engine::Label> txtReward, txtName, txtInfo, txtComplete, txtPercent;
  engine::Ref<engine::Slider> slider;

 private:
  void showPictures();
  ItemThanhTuu item_;
  QuaThanhTuu qua_;
  bool hasPictures_ = false;
};
