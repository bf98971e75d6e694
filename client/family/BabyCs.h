#pragma once
#include <array>

#include "client/characters/Profile.h"
#include "client/ui/parts/MyButton.h"

namespace engine {
class Slider;
class Toggle;
}  // namespace engine

// A baby in the list of a couple's: how it is, whether it goes along, and whether it can evolve.
class BabyCs : public engine::Behaviour {
 public:
  void SetInfo(const Profile::Child& child);
  void OnToggleClick();

  void created() override;

 private:
  void showStatus(const std::vector<HealthInfo>& list);
  void updateToggle();

  int16_t id_ = 0;
  int32_t IDPlayer_ = 0;  // with whom it goes
  std::string name_;

 public:  // bound from the template
  engine::Ref<engine::Label> txtNameBaby;
  std::array<engine::Ref<engine::Slider>, 3> sliders;
  std::array<engine::Ref<engine::Label>, 3> txtTitles, txtPercents;
  engine::Ref<engine::Toggle> toggle;
  MyButton btnUpgrade;
};
