/*
 * Flies pictures one by one to a destination, a step each frame. iconsIn collects them from the
 * slots, beginMove waits for each flight before the next, and fly puts each picture back hidden
 * and may start a pulse at the destination.
 */
#include "client/ui/parts/UIMoveItem.h"

#include <algorithm>

#include "engine/core/Object.h"
#include "engine/ui/Button.h"

using namespace engine;

static constexpr float kLarge = 1.5f;

static Task pulse(Ref<Object> picture) {
  constexpr float kBack = 0.9f, kNear = 0.01f;
  // The extra size falls from 0.5 by a tenth each frame and is below 0.01 after 38 frames; the
  // scale is then set to exactly 1.
  for (float more = kLarge - 1; more > kNear; more *= kBack) {
    picture->setLocalScale(1 + more);
    co_await nextFrame();
  }
  picture->setLocalScale(1);
}

static Task fly(Ref<Object> picture, Ref<Object> destination, UIMoveItem::Zoom zoom) {
  constexpr float kSpeed = 50, kShrinks = 0.5f;  // a frame
  const Vec3 start = picture->position();
  float scale = zoom == UIMoveItem::ZOOM_IN ? kLarge : 1;
  // Both objects are looked at again after each wait, since either may be gone by then.
  while (picture && destination && picture->active()) {
    const Vec3 way = destination->position() - picture->position();
    const float left = glm::length(way);
    // Within one step it has arrived. This also keeps the division below from meeting a length of
    // zero.
    if (left <= kSpeed) break;
    if (zoom == UIMoveItem::ZOOM_OUT) scale *= kShrinks;
    picture->setLocalScale(scale);
    picture->setPosition(picture->position() + way * (kSpeed / left));
    co_await nextFrame();
  }
  if (!picture) co_return;
  picture->setLocalScale(1);
  picture->setPosition(start);
  picture->setActive(false);
  // The pulse runs on its own, so the next picture does not wait for it.
  if (destination && zoom == UIMoveItem::ZOOM_IN) run(destination, pulse(destination));
}

UIMoveItem::Pictures UIMoveItem::iconsIn(std::span<const MyButton> slots) {
  Pictures icons;
  for (const MyButton& each : slots)
    if (each.activeSelf()) icons.push_back(*each.button->object().find("Icon"));
  return icons;
}

// The pictures are taken by value because the task outlives the call.
Task UIMoveItem::beginMove(Pictures pictures, Ref<Object> destination, Zoom zoom) {
  for (const auto& each : pictures)
    if (each && each->activeSelf()) co_await fly(each, destination, zoom);
}
