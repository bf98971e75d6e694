#include "client/media/ScreenshotManager.h"

#include "client/base/MyTT.h"
#include "client/social/ProfileImageManager.h"
#include "client/ui/CustomInfoTabPopup.h"
#include "client/ui/InfoPopup.h"
#include "engine/core/Task.h"
#include "engine/device/Gallery.h"

using namespace engine;

// None picked: the player closes the message.
static Task takeAsProfile(std::optional<Image> picked) {
  if (!picked) co_return;
  auto cut = [whole = std::make_shared<Texture>(std::move(*picked))] {
    return MyImage::CropTextureSquare(whole);
  };
  const TexturePtr square = co_await inBackground(cut);
  ProfileImageManager& pictures = ProfileImageManager::gI();
  pictures.myProfileImage = MyImage::createImage(square);
  pictures.uploadProfileImage(pictures.myProfileImage);
}

void ScreenshotManager::GetImageFromGallery(int8_t typ) {
  constexpr int kMostPixels = 512;
  if (typ == T_IMAGE_CUSTOM) return CustomInfoTabPopup::gI().doSelectImage();
  InfoPopup::gI().startOK(MyTT::pleaseWait);
  gallery().pick(kMostPixels, [](std::optional<Image> picked) { run(takeAsProfile(std::move(picked))); });
}
