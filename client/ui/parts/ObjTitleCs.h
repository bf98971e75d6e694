#pragma once
#include <functional>
#include <memory>

#include "engine/core/Object.h"

struct NickNameInfo;

// A cell in the list of the titles that a player may carry. Its button calls "ObjTitleCs.Click".
class ObjTitleCs : public engine::Behaviour {
 public:
  void SetInfo(int index, std::shared_ptr<NickNameInfo> nni, std::function<void(int index)> chosen);
  void Click();

  void frame() override;  // until its picture is there

 private:
  int index_ = 0;
  bool hasImg_ = false;
  std::shared_ptr<NickNameInfo> nni_;
  std::function<void(int)> chosen_;
};
