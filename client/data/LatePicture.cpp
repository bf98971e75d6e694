/*
 * Asks for an image once a frame until its texture is there, then puts it into the Picture and
 * stops asking.
 */
#include "client/data/LatePicture.h"

#include "client/data/MyImage.h"
#include "engine/templates/Reader.h"
#include "engine/ui/Picture.h"

static const engine::Registered<LatePicture> registered("LatePicture", {}, {"Picture"});

void LatePicture::SetImage(PictureOf ask) {
  ask_ = std::move(ask);
  object().need<engine::Picture>().setOpacity(0);
  // An image that is already there shows without waiting for the next frame.
  frame();
}

void LatePicture::frame() {
  const ImagePtr image = ask_ ? ask_() : nullptr;
  if (!image || !image->texture) return;
  auto& picture = object().need<engine::Picture>();
  picture.setTexture(image->texture);
  picture.setOpacity(1);
  ask_ = nullptr;
}
