#pragma once
#include "client/ui/Dialog.h"

namespace engine {
class Label;
}

// A line of the system that shows for some seconds and displaces nothing.
class SystemDiaLog : public Dialog {
 public:
  static SystemDiaLog& gI() { return engine::single<SystemDiaLog>(); }
  void start(const std::string& info, float timeShow);
  void show() override;
  void update() override;
  void SetNewUI() override;

  engine::Ref<engine::Label> text;
  float time = 0;
  int y = 0;
};
