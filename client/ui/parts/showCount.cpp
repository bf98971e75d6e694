#include "client/ui/parts/showCount.h"

#include "engine/ui/Label.h"
#include "engine/ui/Rect.h"

using namespace engine;

void showCount(Object& slot, const std::string& count) {
  constexpr float kLifted = 14;
  Object& label = *slot.find("numRequest");
  label.need<Label>().setText(count);
  if (label.activeSelf() == !count.empty()) return;  // it may be on its way to what is made
  label.setActive(!count.empty());
  slot.find("Icon")->rect()->setAnchoredY(count.empty() ? 0 : kLifted);
}
