#pragma once
#include "client/data/tables/EmotionTable.h"
#include "engine/ui/Picture.h"

// Each frame: the emoticon's picture of now, and its next one in time. Nothing shows until it has been
// loaded.
inline void showEmotion(EmotionInfo& emotion, engine::Picture& picture) {
  const ImagePtr image = emotion.GetImgPaint();
  picture.setTexture(image ? image->texture : nullptr);
  picture.setOpacity(image ? 1 : 0);
  emotion.updateIndex();
}
