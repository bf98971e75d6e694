/*
 * Puts up a notice and, if it has a time, rewrites the remainder each frame until both texts are
 * emptied.
 */
#include "client/world/UIMessShowModel.h"

#include "client/base/mSystem.h"
#include "engine/render/WorldText.h"
#include "engine/templates/Reader.h"

using namespace engine;

static const Registered<UIMessShowModel> registered("UIMessShowModel",
                                                    {field("textShow", &UIMessShowModel::textShow),
                                                     field("textTime", &UIMessShowModel::textTime)});

void UIMessShowModel::setInfo(const std::string& notice, int time) {
  textShow->setText(notice);
  textTime->setText("");
  isCheckTime_ = time != -1;
  end_ = mSystem::currentTimeMillis() + int64_t(time) * 1000;
}

void UIMessShowModel::frame() {
  if (!isCheckTime_) return;
  const int64_t left = end_ - mSystem::currentTimeMillis();
  isCheckTime_ = left > 0;
  // The added 999 ms round up to whole seconds: 10 s begin as 00:10, and the last millisecond
  // still reads 00:01.
  textTime->setText(isCheckTime_ ? mSystem::convertTimeToString(left + 999, "mm':'ss") : "");
  if (!isCheckTime_) textShow->setText("");
}
