#pragma once
#include <cstdint>
#include <functional>

#include "client/ui/parts/MyButton.h"

// "Less" and "more" beside a number: by one, and faster the longer a finger holds them.
class HeldButtons {
 public:
  void bind(MyButton& less, MyButton& more, std::function<void(int32_t by)> change);
  void update();  // each physics step
  void letGo() { steps_ = -1; }

 private:
  void press(int sign);
  void release();

  std::function<void(int32_t)> change_;
  int sign_ = 1;
  bool isFirst_ = false;  // the press has yet to count
  int32_t steps_ = -1;    // that it has been held; -1: it isn't
};
