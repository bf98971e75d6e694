#pragma once
#include <cstdint>
#include <functional>
#include <memory>
#include <string>

class BaseScr;

// What a button, menu entry or answer does.
struct IAction {
  virtual ~IAction() = default;
  virtual void perform() = 0;
};
using ActionPtr = std::shared_ptr<IAction>;

// A caption with what runs when it is chosen: a callback, else an action, else a command of a screen.
class Command {
 public:
  using Action = std::function<void()>;

  Command() = default;
  Command(std::string caption, Action act) : caption(std::move(caption)), act(std::move(act)) {}
  Command(std::string caption, ActionPtr action, int x = -1, int y = -1)
      : caption(std::move(caption)), action(std::move(action)), x(x), y(y) {}
  Command(std::string caption, int type, BaseScr* pointer = nullptr)
      : caption(std::move(caption)), indexMenu(int8_t(type)), pointer(pointer) {}
  Command(std::string caption, int type, int x, int y, BaseScr* pointer)
      : caption(std::move(caption)), indexMenu(int8_t(type)), x(x), y(y), pointer(pointer) {}
  virtual ~Command() = default;

  void perform();
  virtual void update() {}

  std::string caption;
  ActionPtr action;
  int8_t indexMenu = 0;  // for the owner's use
  int x = -1, y = -1;
  int pointerId = 0;
  Action act;
  BaseScr* pointer = nullptr;  // its commandAction runs when there is neither callback nor action
};

using CommandPtr = std::shared_ptr<Command>;
