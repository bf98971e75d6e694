/*
 * Takes a photo of the game without its interface, and fetches pictures out of the phone's
 * gallery. A capture is only a flag: the frame hook works it off in `update`, which hides the
 * panels, lets a second pass, then shoots, brings the panels back and saves. Picking goes to the
 * window of the server, or through a square crop to the upload as profile picture. Both ways begin
 * once the storage permission is given.
 */
#include "client/media/ScreenshotManager.h"

#include "client/media/AndroidPermissionsManager.h"
#include "client/shell/Main.h"
#include "client/shell/Moment.h"
#include "client/social/ProfileImageManager.h"
#include "client/texts/device.h"
#include "client/texts/refusals.h"
#include "client/texts/waiting.h"
#include "client/ui/popups/CustomInfoTabPopup.h"
#include "client/ui/popups/InfoPopup.h"
#include "engine/core/Clock.h"
#include "engine/core/Loop.h"
#include "engine/core/Task.h"
#include "engine/device/Gallery.h"
#include "engine/render/Window.h"

using namespace engine;

static const At frame(Moment::FrameScreenshots, [] { ScreenshotManager::gI().update(); });

// --- Photos

void ScreenshotManager::captureScreenshot() {
  AndroidPermissionsManager::withPermission(AndroidPermissionsManager::WRITE_STORAGE_PERMISSION,
                                            [this] { isStartCaptureScreenShot_ = true; });
}

void ScreenshotManager::update() {
  constexpr float kWait = 1;
  if (!isStartCaptureScreenShot_) return;
  // Names and speech bubbles belong to the world.
  const Main& main = Main::gI();
  // This runs in each frame of the wait, so a panel that opens meanwhile goes away as well. Only
  // active ones are noted, and so those that were closed before stay closed afterwards.
  for (const auto* each : {&main.panelWorld, &main.panelOut, &main.panelGeneral, &main.panelMoney,
                           &main.panelDialog, &main.panelPopup})
    if (*each && (*each)->activeSelf()) {
      (*each)->setActive(false);
      hidden_.push_back(*each);
    }
  timeSaveScreenShot_ += loop().frameSeconds();
  // With frames of 0.4 seconds the sum goes 0.4, 0.8, 1.2, and the third frame takes the photo.
  if (timeSaveScreenShot_ <= kWait) return;
  isStartCaptureScreenShot_ = false;
  timeSaveScreenShot_ = 0;
  TakeScreenshotAndSave();
}

static std::string nameOfNow() {
  const std::tm now = gameClock().localTime();
  std::string name = "MirelTavo";
  for (const int each : {now.tm_year + 1900, now.tm_mon + 1, now.tm_mday}) name += "_" + std::to_string(each);
  name += "_";
  for (const int each : {now.tm_hour, now.tm_min, now.tm_sec}) name += std::to_string(each);
  return name + ".jpg";
}

void ScreenshotManager::TakeScreenshotAndSave() {
  const std::string name = nameOfNow();
  Image picture = window().shot();
  // The shot is already taken here. A panel that was destroyed during the wait is skipped.
  for (auto& each : std::exchange(hidden_, {}))
    if (each) each->setActive(true);
  gallery().save("MirelTavo", name, std::move(picture), [name](bool isSaved) {
    InfoPopup::gI().startOK(isSaved ? MyTT::savedPhoto + name : MyTT::CoLoiXayRa);
  });
}

// --- Out of the gallery

static Task takeAsProfile(Image picked) {
  auto cut = [whole = std::make_shared<Texture>(std::move(picked))] {
    return MyImage::CropTextureSquare(whole);
  };
  // The crop runs beside the main thread; what follows touches shared state and the interface.
  const TexturePtr square = co_await inBackground(cut);
  ProfileImageManager& pictures = ProfileImageManager::gI();
  pictures.myProfileImage = MyImage::createImage(square);
  pictures.uploadProfileImage(pictures.myProfileImage);
}

static void pick(int8_t typ) {
  constexpr int kMostOfProfile = 512, kMostOfWindow = 2048;
  if (typ == ScreenshotManager::T_IMAGE_CUSTOM)
    return gallery().pick(kMostOfWindow, [](std::optional<Image> picked) {
      if (picked) CustomInfoTabPopup::gI().onLoadImage(*picked);
    });
  // Where the gallery itself asks nobody, a waiting popup fills the gap. It ends before the result
  // is looked at, so it goes away without a picture, too.
  const bool waits = !gallery().asksPerson();
  if (waits) InfoPopup::gI().startOK(MyTT::pleaseWait);
  gallery().pick(kMostOfProfile, [waits](std::optional<Image> picked) {
    if (waits) InfoPopup::gI().end();
    if (picked) run(takeAsProfile(std::move(*picked)));
  });
}

void ScreenshotManager::GetImageFromGallery(int8_t typ) {
  AndroidPermissionsManager::withPermission(AndroidPermissionsManager::WRITE_STORAGE_PERMISSION, [this, typ] {
    type_ = typ;
    pick(typ);
  });
}
