#pragma once
#include <cstdint>
#include <string>

#include "client/ui/Command.h"

// Actions that several features share.

// Reports what a player has written, and closes the question that asked.
struct IActionAccept : IAction {
  IActionAccept(int32_t ID, std::string info) : ID(ID), info(std::move(info)) {}
  void perform() override;
  int32_t ID;
  std::string info;
};

struct IActionAddFriend : IAction {
  explicit IActionAddFriend(int32_t id) : id(id) {}
  void perform() override;
  int32_t id;
};

// Told which row of a list was chosen.
struct IActionIndex {
  virtual ~IActionIndex() = default;
  virtual void perform() {}
  int index = 0;
};
