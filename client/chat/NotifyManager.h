#pragma once
#include <deque>
#include <string>

#include "engine/core/Component.h"

// Notices that are told in the chat, one a frame, once the player is where he reads it.
class NotifyManager : public engine::Behaviour {
 public:
  static std::deque<std::string>& listInfoSV();
  void frame() override;
};
