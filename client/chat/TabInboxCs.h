#pragma once
#include "engine/core/Object.h"
#include "engine/ui/Label.h"

class ElementPlayer;

// A conversation in the list of all.
class TabInboxCs : public engine::Behaviour {
 public:
  void created() override;
  void SetInfo(size_t index, const ElementPlayer& conversation);
  void Click();
  void BtnDelete_Click();

  engine::Ref<engine::Label> text, sign;
  engine::Ref<engine::Object> btnDelete, unread;

 private:
  size_t index_ = 0;
};
