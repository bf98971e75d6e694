/*
 * Shows a line of text in a list without rows and fits it to the list's height. The line is made
 * when first needed, then hidden or shown again.
 */
#include "client/ui/parts/showList.h"

#include <algorithm>

#include "client/ui/templates.h"
#include "engine/ui/Label.h"
#include "engine/ui/RecycledList.h"

using namespace engine;

void sayIfEmpty(RecycledList& list, const std::string& text) {
  const bool isEmpty = list.count() == 0;
  Object* line = list.object().find("Empty");
  if (!line && isEmpty) line = instantiate(newUI("/EmptyList"), &list.object());
  if (!line) return;
  // By this name the next call finds the line instead of making a second one.
  line->name = "Empty";
  line->setActive(isEmpty);
  line->need<Label>().setText(text);
  // A low list has no room for the drawing, and a high one for a large one.
  constexpr float kDrawing = 400, kAround = 24, kSmallest = 190, kLargest = 300;
  // A third of the height, within limits: 600 gives 200, 450 gives 190 and 1200 gives 300.
  const float high = list.rect().height(), side = std::clamp(high / 3, kSmallest, kLargest);
  Vec4 margins = line->rect()->offsets();
  margins.w = high < kDrawing ? kAround : side;
  line->rect()->setOffsets(margins);
  Object* const drawing = line->find("Drawing");
  if (!drawing) return;
  drawing->setActive(high >= kDrawing);
  drawing->rect()->setSize(Vec2(side));
  drawing->rect()->setAnchoredY(side / 2 + 55);
}
