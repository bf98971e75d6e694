/*
 * Finds texts that do not fit the place given to them. expectTextsToFit goes through the labels
 * below the canvas, works out where each line of letters lies on the screen, and compares that
 * with the label's rectangle and the sides of the screen. isCutOff sorts out beforehand those that
 * a list or mask may hide, so scrolled content does not count as a failure.
 */
#pragma once
#include <gtest/gtest.h>

#include <string>

#include "client/ui/parts/ScrollTextManager.h"
#include "engine/core/Object.h"
#include "engine/ui/Group.h"
#include "engine/ui/Label.h"
#include "engine/ui/ScrollView.h"
#include "engine/ui/spaces.h"

// Lists and masks hide what lies beyond their edges.
inline bool isCutOff(const engine::Object& widget) {
  using namespace engine;
  if (widget.parent()->get<ScrollTextManager>()) return true;  // it moves through its box
  const Area place = widget.rect()->onScreen();
  // Reaching out by more than 1 is enough, and the walk ends at the first parent without a
  // rectangle.
  for (const Object* above = widget.parent(); above && above->rect(); above = above->parent())
    if ((above->get<Mask>() || above->get<ScrollView>()) &&
        !(above->rect()->onScreen().grown(1).contains(place.min) &&
          above->rect()->onScreen().grown(1).contains(place.max)))
      return true;
  return false;
}

// Fails for texts that stick out of their rectangle or of the screen.
inline void expectTextsToFit(const std::string& when) {
  using namespace engine;
  const Area screen{Vec2(0), screenSize()};
  for (Label* label : scene().find("/Canvas")->getBelow<Label>(false)) {
    if (label->text().empty() || isCutOff(label->object())) continue;
    const float unit = label->object().worldScale().y;
    const Area place = label->rect().onScreen();
    for (auto& line : label->placed().lines()) {
      // Lines are measured from the left and upper edges of the label in its own units, which unit
      // turns into those of the screen.
      const Area letters{{place.min.x + line.left * unit, place.max.y + line.bottom * unit},
                         {place.min.x + (line.left + line.width) * unit, place.max.y + line.top * unit}};
      EXPECT_TRUE(place.grown(6).contains(letters.min) && place.grown(6).contains(letters.max))
          << when << label->object().path() << " is too small for " << label->text();
      EXPECT_TRUE(letters.min.x >= 0 && letters.max.x <= screen.max.x) << when << label->object().path();
    }
  }
}
