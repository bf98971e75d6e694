#pragma once
#include <optional>
#include <string>

#include "client/luck/Prize.h"
#include "engine/core/Object.h"

// The wheel of the roulette: it turns until the slot that the server has named stands at the top, and tells
// what one has won.
class UIRotateRoulet : public engine::Behaviour {
 public:
  void setItemRoulet(Prizes list);                        // a new one waits while it turns
  void setDisRoulet(const std::string& info, int index);  // the slot, 0 to 11
  void stop();

  void started() override;
  void step() override;
  void frame() override;

  bool isRotate = false;
  int timeLapRotate = 1;  // 1, or 2 and 4 for quicker turns

 private:
  void takeNext();
  void setIcon();
  void tell(const std::string& text, int slot) const;

  engine::Vec3 v_{0};       // degrees a step; only z turns
  float giatocRoulet_ = 0;  // by which that changes each step
  int idReward_ = 0;
  std::string infoRoulet_;
  Prizes listItem_;
  std::optional<Prizes> next_;
  bool isLoadAllIcon_ = false;
};
