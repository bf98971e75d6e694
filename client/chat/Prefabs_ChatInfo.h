/*
 * Declares the item for a single chat line, text or voice, which TabChat fills through SetInfo and
 * uses again for later lines.
 */
#pragma once
#include "client/chat/TabChat.h"
#include "engine/ui/Button.h"
#include "engine/ui/Label.h"

// One of the lines over the world.
class Prefabs_ChatInfo : public engine::Behaviour {
 public:
  void created() override;
  void SetInfo(const TabChat::ChatInfo& info);
  void step() override;

  // Bound by created; SetInfo uses them without a check.
  engine::Ref<engine::Picture> imgVip;
  engine::Ref<engine::Object> ObjText, ObjVoice;
  engine::Ref<engine::Label> Text_Content, Voice_Name, Voice_Content;
  engine::Ref<engine::Button> BtnVoice;

 private:
  int32_t IDvoice_ = -1;  // -1: a text
  void showText(const TabChat::ChatInfo& info);
  void showVoice(const TabChat::ChatInfo& info);
};
