/*
 * Draws the emoticon of one picker cell anew each frame, and answers a click by handing the index
 * stored by SetInfo to its callback.
 */
#include "client/chat/ObjEmotionCs.h"

#include <utility>

#include "client/chat/showEmotion.h"
#include "client/data/tables/EmotionTable.h"
#include "engine/templates/Reader.h"

using namespace engine;

static const Registered<ObjEmotionCs> registered("ObjEmotionCs", {operation("Click", &ObjEmotionCs::Click)},
                                                 {"Rect"});

void ObjEmotionCs::SetInfo(int index, std::shared_ptr<EmotionInfo> emotion, std::function<void(int)> chosen) {
  index_ = index;
  emotion_ = std::move(emotion);
  chosen_ = std::move(chosen);
}

void ObjEmotionCs::Click() {
  if (chosen_) chosen_(index_);
}

void ObjEmotionCs::frame() {
  // Before SetInfo has given an emoticon there is nothing to draw.
  if (emotion_) showEmotion(*emotion_, object().find("Image")->need<Picture>());
}
