/*
 * Decodes the pictures the server sends, takes the black out of them and keeps them by kind and
 * id.
 */
#include "client/data/CapchaImages.h"

void CapchaImages::onImgCapcha(int8_t type, int8_t ID, BytesView data) {
  constexpr int8_t kToSmall = 50;
  constexpr int kSmall = 40;
  const ImagePtr sent = data.empty() ? nullptr : MyImage::createImage(data);
  if (!sent) return;
  const auto shown = MyImage::RemoveColor(engine::Color(0, 0, 0, 1), sent->texture);
  listImgCapcha_[{type, ID}] = MyImage::createImage(shown);
  // Picture 7 of kind 0 is kept under 7 and, at 40 by 40, under 57.
  if (type == 0)
    listImgCapcha_[{type, int8_t(ID + kToSmall)}] =
        MyImage::createImage(MyImage::ScaleTexture(shown, kSmall, kSmall));
}

ImagePtr CapchaImages::getImgCapcha(int8_t type, int8_t id) const {
  const auto found = listImgCapcha_.find({type, id});
  return found == listImgCapcha_.end() ? nullptr : found->second;
}
