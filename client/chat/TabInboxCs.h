/*
 * Declares an entry of the conversation list, whose clicks act on the conversation that SetInfo
 * gave it last; created has to bind the parts before that.
 */
#pragma once
#include "engine/core/Object.h"
#include "engine/ui/Label.h"
#include "engine/ui/Picture.h"

class ElementPlayer;
class MirelPicture;

// A conversation in the list of all.
class TabInboxCs : public engine::Behaviour {
 public:
  void created() override;
  void SetInfo(const ElementPlayer& conversation);
  void Click();
  void BtnDelete_Click();

  engine::Ref<engine::Label> text;
  engine::Ref<engine::Picture> sign;
  engine::Ref<MirelPicture> speaker;
  engine::Ref<engine::Object> btnDelete, unread;

 private:
  int32_t id_ = 0;  // of the conversation
};
