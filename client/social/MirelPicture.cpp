/*
 * Asks ProfileImageManager for a player's picture in each frame, and at once in SetMirel(), and
 * hands its texture to the Picture on the same object.
 */
#include "client/social/MirelPicture.h"

#include "client/social/ProfileImageManager.h"
#include "engine/templates/Reader.h"
#include "engine/ui/Picture.h"

static const engine::Registered<MirelPicture> registered("MirelPicture", {}, {"Picture"});

void MirelPicture::SetMirel(int32_t id, int8_t type) {
  id_ = id;
  type_ = type;
  frame();
}

bool MirelPicture::hasPicture() const {
  return id_ != 0 && ProfileImageManager::gI().checkProfileImage(id_, type_);
}

void MirelPicture::frame() {
  if (id_ == 0) return;
  const ImagePtr image = ProfileImageManager::gI().getProfileImage(id_, type_);
  // With no image the old texture stays, and the same image is not set twice.
  if (!image || image == shown_) return;
  shown_ = image;
  object().need<engine::Picture>().setTexture(image->texture);
}
