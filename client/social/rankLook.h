/*
 * Shows a place as a crown or a number and hides the other one. Index 0 gives Crown_1, index 3 the
 * number 4. Both children must exist, as they are used unchecked.
 */
#pragma once
#include <string>

#include "engine/core/Object.h"
#include "engine/resources/Pictures.h"
#include "engine/ui/Label.h"
#include "engine/ui/Picture.h"

// The place in a ranking, counted from 0: the first three have crowns.
inline void showRank(engine::Object& rank, int index) {
  constexpr int kCrowns = 3;
  engine::Object &crown = *rank.find("RawImage"), &number = *rank.find("Text");
  crown.setActive(index < kCrowns);
  number.setActive(index >= kCrowns);
  if (index < kCrowns)
    crown.need<engine::Picture>().setSprite(
        engine::loadSprite("NewUI/VX2/image/TOP_sv/Crown_" + std::to_string(index + 1)));
  else
    number.need<engine::Label>().setText(std::to_string(index + 1));
}
