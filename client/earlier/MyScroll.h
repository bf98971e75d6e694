#pragma once
#include <algorithm>
#include <memory>

#include "client/ui/actions.h"

// How far a list of the older screens is scrolled.
struct MyScroll {
  explicit MyScroll(bool scrollMode, std::shared_ptr<IActionIndex> act = nullptr)
      : scrollMode(scrollMode), act(std::move(act)) {}

  void setInfo(int xT, int yT, int wT, int hT, int count, int heightObj, int plush) {
    x = xT, y = yT, w = wT, h = hT;
    size = count;
    rectSize = heightObj;
    if (scrollMode) cmYLim = std::max(0, size * rectSize - h + plush);
  }

  // Each frame covers about a quarter of the way; sixteenths are kept for the next.
  void moveCamera() {
    if (!scrollMode || cmY == cmtoY) return;
    const int step = (cmtoY - cmY) * 4 + cmdY;
    cmY += step >> 4;
    cmdY = step & 15;
  }

  bool scrollMode;
  std::shared_ptr<IActionIndex> act;
  int x = 0, y = 0, w = 0, h = 0, size = 0, rectSize = 0;
  int cmY = 0, cmtoY = 0, cmdY = 0, cmYLim = 0, index = -1;
};
