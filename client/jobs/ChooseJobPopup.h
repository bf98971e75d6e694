/*
 * Declares the popup that offers five crafts and holds its buttons and the index of the chosen
 * one.
 */
#pragma once
#include <array>

#include "client/ui/Popup.h"
#include "client/ui/parts/MyButton.h"

namespace engine {
class Label;
}

// Which craft to learn.
class ChooseJobPopup : public Popup {
 public:
  static ChooseJobPopup& gI() { return engine::single<ChooseJobPopup>(); }
  ChooseJobPopup() { SetNewUI(); }

  void SetNewUI() override;
  void InitUI() override;

 private:
  void mark(int index);
  int indexJobChoose_ = -1;
  // The order counts: it matches `MyTT::crafts`, and the index goes to the server. Taking
  // addresses of buttons declared further down is fine.
  const std::array<MyButton*, 5> btnJobs_{&btnJobCooking, &btnJobCloth, &btnJobPant, &btnJobBoot,
                                          &btnJobSkirt};

 public:  // bound from the template
  engine::Ref<engine::Label> title, forEver;
  MyButton btnJobCooking, btnJobCloth, btnJobPant, btnJobBoot, btnJobSkirt, btnChooseJob;
};
