#include "client/ui/parts/showList.h"

#include "client/ui/templates.h"
#include "engine/ui/Label.h"
#include "engine/ui/RecycledList.h"

using namespace engine;

void showList(RecycledList& list, size_t count, std::function<void(Object&, int)> fill,
              const std::string& ifEmpty) {
  list.show(int(count), std::move(fill));
  Object* line = list.object().find("Empty");
  if (!line && count == 0) line = instantiate(newUI("/EmptyList"), &list.object());
  if (!line) return;
  line->name = "Empty";
  line->setActive(count == 0);
  line->need<Label>().setText(ifEmpty);
  // A low list has no room for the drawing.
  constexpr float kDrawing = 400, kAround = 24;
  const bool isHigh = list.rect().height() >= kDrawing;
  if (Object* const drawing = line->find("Drawing")) drawing->setActive(isHigh);
  Vec4 margins = line->rect()->offsets();
  margins.w = isHigh ? kAround + 170 : kAround;
  line->rect()->setOffsets(margins);
}
