/*
 * Lets the player pick a photo from the pictures folder and hands its path to the function given
 * to start(). InitUI() shows an empty list and runs search(), which fills it; a tap on a cell runs
 * showOne(), and agree() answers with the path in one_. Photos are found and read in the
 * background, and the widgets are touched only before and after that wait. chosen_ is emptied
 * before it is called, so a request is not answered twice.
 */
#include "client/media/GalleryPopup.h"

#include "client/data/LatePicture.h"
#include "client/media/ScreenshotManager.h"
#include "client/shell/Moment.h"
#include "client/texts/gallery.h"
#include "client/texts/waiting.h"
#include "client/ui/Showcase.h"
#include "client/ui/parts/showList.h"
#include "engine/core/log.h"
#include "engine/device/photos.h"
#include "engine/files/files.h"
#include "engine/text/letters.h"
#include "engine/ui/Button.h"
#include "engine/ui/Input.h"
#include "engine/ui/Label.h"
#include "engine/ui/Picture.h"
#include "engine/ui/RecycledList.h"

using namespace engine;

static const Window<GalleryPopup> window("/Popups/GalleryPopup",
                                         {part("Bg/All", &GalleryPopup::all),
                                          part("Bg/Large", &GalleryPopup::large),
                                          part("Bg/Large/Picture", &GalleryPopup::picture),
                                          part("Bg/Large/Note", &GalleryPopup::note),
                                          part("Bg/Large/BtnAnother", &GalleryPopup::btnAnother),
                                          part("Bg/Large/BtnTake", &GalleryPopup::btnTake)});

// gI() stands inside the function, so the popup is not asked for until somebody wants a photo.
static const At start(Moment::StartObjects, [] {
  gallery().page = [](Gallery::Chosen chosen) { GalleryPopup::gI().start(std::move(chosen)); };
});

void GalleryPopup::SetNewUI() {
  if (!build(window)) return;
  btnAnother.SetActionOnClick([this] { showAll(); });
  btnTake.SetActionOnClick([this] { agree(); });
}

void GalleryPopup::start(Gallery::Chosen chosen) {
  chosen_ = std::move(chosen);
  show();
}

void GalleryPopup::close() {
  Popup::close();
  thumbnails_.forget();
  // Closed without agreement, the request is answered with an empty path. After agree() chosen_ is
  // null already, and nothing is called.
  if (const auto chosen = std::exchange(chosen_, nullptr)) chosen({});
}

// --- All of them

void GalleryPopup::InitUI() {
  btnAnother.SetText(MyTT::anotherPhoto);
  btnTake.SetText(MyTT::takePhoto);
  showAll();
  // The rows of the last time go first, so that the waiting text stands in an empty list.
  all->show(0, {}, {});
  sayIfEmpty(*all, MyTT::pleaseWait);
  run(*objPopup, search());
}

Task GalleryPopup::search() {
  // The folder is looked up here and copied, so the job in the background does not touch
  // folders().
  const auto job = [folder = folders().pictures] { return findPhotos(folder); };
  const auto photos = co_await inBackground(job);
  const auto fill = [this](Object& cell, const std::filesystem::path& photo) {
    cell.find("Picture")->need<LatePicture>().SetImage([this, photo] { return thumbnails_.get(photo); });
    cell.need<Button>().setOnClick([this, photo] { run(*objPopup, showOne(photo)); });
  };
  const std::string folder = folders().pictures.filename().string();
  showList(*all, photos, &std::filesystem::path::native, fill,
           MyTT::noPhotos + "\n<size=25%> \n</size><size=72%><color=#6c6690>" + MyTT::ownPhotos +
               "</color> " + folder + "</size>");
  all->scrollToRow(0);
}

void GalleryPopup::showAll() {
  // A photo that is still being read no longer matches one_, so showOne() drops it when it
  // arrives.
  one_.clear();
  setTitle(MyTT::choosePhoto);
  large->setActive(false);
  all->setFollow(true);
  all->object().setActive(true);
  input().moved(*objPopup);
}

// --- One of them

Task GalleryPopup::showOne(std::filesystem::path photo) {
  const bool isForProfile = ScreenshotManager::gI().type() == ScreenshotManager::T_PROFILE;
  one_ = photo;
  setTitle(oneLine(photo.filename().string()));
  note->setText(MyTT::pleaseWait);
  picture->setOpacity(0);
  picture->setFit(isForProfile ? Picture::Fit::Cover : Picture::Fit::Inside);
  // Hidden until the photo is there, so nobody can agree to one that is still being read or is
  // damaged.
  btnTake.SetActive(false);
  all->object().setActive(false);
  all->setFollow(false);  // few leave too little room for a large one
  large->setActive(true);
  input().moved(*objPopup);

  const auto job = [photo] {
    constexpr int kLongest = 1200;
    TexturePtr read;
    // If reading throws, nothing is assigned and read stays null, which is told as a damaged photo
    // after the wait.
    guarded("reading a photo", [&] { read = std::make_shared<Texture>(readPhoto(photo, kLongest)); });
    return read;
  };
  const TexturePtr read = co_await inBackground(job);
  // Tapping A, going back and tapping B leaves B in one_, so A's late result ends here and cannot
  // take the place of B's picture.
  if (one_ != photo) co_return;
  note->setText(!read ? MyTT::damagedPhoto : isForProfile ? MyTT::everybodySeesPhoto : "");
  if (!read) co_return;
  picture->setTexture(read);
  picture->setOpacity(1);
  btnTake.SetActive(true);
  input().moved(*objPopup);
}

void GalleryPopup::agree() {
  // Taken out before close(), which would otherwise answer with an empty path.
  const auto chosen = std::exchange(chosen_, nullptr);
  close();
  if (chosen) chosen(one_);
}

static const Showcase showcase("GalleryPopup", [] { GalleryPopup::gI().start({}); });
