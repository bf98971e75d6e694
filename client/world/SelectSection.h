#pragma once
#include <cstdint>
#include <span>

#include "client/ui/Popup.h"
#include "client/ui/parts/MyButton.h"

// The boards of a room, which are copies of it, and how full each is: the player goes over to another one.
class SelectSection : public Popup {
 public:
  static SelectSection& gI() { return engine::single<SelectSection>(); }
  SelectSection() { SetNewUI(); }

  enum Status : int8_t { GOOD, MEDIUM, FULL };
  void start(std::span<const Status> boards);
  void SetNewUI() override;

 private:
  void click(int board);

 public:  // bound from the template
  engine::Ref<engine::Object> Content;
  engine::Ref<engine::Label> KhuvucUI, txtKey;
  MyButton HuyBtn;
};
