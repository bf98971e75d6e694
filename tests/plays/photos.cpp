/*
 * Plays through taking and choosing pictures as a player would, tapping interface paths and then
 * checking both the screen and the files on disk. The fixture logs a character in and opens the
 * music menu, whose camera button starts each screenshot. Two tests follow a shot to the album
 * folder or to its refusal; the other two open the gallery, once to cancel and once to pick.
 * Results arrive some frames later, so steps wait for a popup, a text or a condition before they
 * check anything.
 */
#include <filesystem>
#include <fstream>

#include "client/media/ScreenshotManager.h"
#include "client/social/ProfileImageManager.h"
#include "client/texts/device.h"
#include "client/texts/gallery.h"
#include "client/texts/refusals.h"
#include "engine/device/Device.h"
#include "engine/device/Gallery.h"
#include "engine/device/Permissions.h"
#include "engine/files/files.h"
#include "engine/resources/images.h"
#include "engine/ui/Picture.h"
#include "tests/plays/Play.h"

using namespace engine;
namespace fs = std::filesystem;

namespace {

const std::string kHud = "/Canvas/PanelGeneral/MainScr", kMusic = kHud + "/MenuMusic/",
                  kInfo = "/Canvas/PanelPopup/InfoPopup/Bg/";

struct Photos : Play {
  const fs::path album = folders().pictures / "MirelTavo";
  Photos() {
    create("Lan");
    expect("wait 5 active " + kMusic + "BtnMusic");
    expect("tap " + kMusic + "BtnMusic");
  }
  // A missing album counts as 0, since a directory iterator would throw on it. Every entry counts,
  // whatever its type.
  size_t count() const {
    return fs::exists(album) ? size_t(std::distance(fs::directory_iterator(album), {})) : 0;
  }
  void take() { expect("tap " + kMusic + "PanelMusic/BtnCamera"); }
};

TEST_F(Photos, showTheWorldWithoutTheInterface) {
  take();
  ScreenshotManager::gI().captureScreenshot();  // the second one counts for nothing
  expect("step 2");
  EXPECT_EQ(expect("active " + kHud), "false");
  EXPECT_EQ(expect("active /Canvas/PanelMoney"), "false");
  expect("wait 10 popup=InfoPopup");
  EXPECT_EQ(expect("active " + kHud), "true");
  // Asserted rather than expected: the next line dereferences the first directory entry, which an
  // empty album doesn't have.
  ASSERT_EQ(count(), 1u);
  const std::string name = fs::directory_iterator(album)->path().filename();
  EXPECT_EQ(expect("text " + kInfo + "Info"), "Save screenshot " + name);
  EXPECT_EQ(decodeImage(*readFile(album / name)).width, 1920);

  // Of one second.
  for (int i = 0; i < 2; ++i) gallery().save("MirelTavo", name, Image(2, 2));
  // One screenshot plus two saves under its own name must give 3 files. If equal names overwrote
  // each other, the count would stay at 1 and this wait would fail.
  waitFor("both", [this] { return count() == 3; });
}

TEST_F(Photos, thatCannotBeSavedAreToldOf) {
  fs::create_directories(album.parent_path());
  // A plain file now holds the album's path, so no folder can be made there and saving has to
  // fail.
  std::ofstream(album) << "no folder";
  take();
  expect("wait 10 text " + kInfo + "Info " + MyTT::CoLoiXayRa);
  expect("tap " + kInfo + "Bot/BtnRight");

  prepare("device", "platform Android");
  prepare("permissions", "never");
  take();
  expect("wait 10 text " + kInfo + "Info " + MyTT::BanCanCapQuyenDeSudungTinhNang2);
  // After a refusal the interface must be back as well, or the player would be left without
  // buttons.
  expect("frame 90");
  EXPECT_EQ(expect("active " + kHud), "true");
}

// Whoever picks none no longer reads that something is on its way.
TEST_F(Photos, areNotAwaitedForEver) {
  prepare("gallery", "cancel");
  ScreenshotManager::gI().GetImageFromGallery(ScreenshotManager::T_PROFILE);
  expect("wait 5 popup=none");
}

// No tap sends one that its owner hasn't chosen, seen and agreed to.
TEST_F(Photos, areSeenByTheirOwnerBeforeAnybodyElse) {
  const std::string page = "/Canvas/PanelPopup/GalleryPopup/Bg/", row = page + "All/Content/Row ";
  const int32_t own = Canvas::gI().mirel->ID;
  const auto now = fs::file_time_type::clock::now();
  // The age decides the row: the list shows the newest first, so damaged.jpg (0 hours) is Row 0,
  // private.png (1) Row 1 and white.png (2) Row 2.
  const auto write = [&](const char* name, int hoursAgo, BytesView bytes) {
    replaceFile(folders().pictures / name, bytes);
    fs::last_write_time(folders().pictures / name, now - std::chrono::hours(hoursAgo));
  };
  Image white(200, 100);
  std::ranges::fill(white.rgba, uint8_t(255));
  prepare("gallery", "person");

  const auto open = [](int8_t type) { ScreenshotManager::gI().GetImageFromGallery(type); };
  open(ScreenshotManager::T_PROFILE);
  // With no pictures yet, the empty list has to name the folder it searches.
  waitFor("where they are looked for", [&] {
    const std::string text = driver().answer("text " + page + "All/Empty");
    return text.ends_with(" " + folders().pictures.filename().string() + "</size>");
  });
  expect("key escape");
  expect("wait 5 popup=none");

  write("damaged.jpg", 0, bytesOf("no picture"));
  write("private.png", 1, encodePng(Image(100, 100)));
  write("white.png", 2, encodePng(white));
  open(ScreenshotManager::T_PROFILE);
  expect("wait 5 active " + row + "2");
  tapFast(row + "0");
  expect("wait 5 text " + page + "Large/Note " + MyTT::damagedPhoto);
  const Object& card = *scene().find("/Canvas/PanelPopup/GalleryPopup/Bg");
  // The bottom edge of the enlarged picture may not reach below the card, even for a file that
  // can't be decoded.
  EXPECT_LE(card.find("Large/Picture")->rect()->onScreen().max.y, card.rect()->onScreen().max.y);
  EXPECT_EQ(expect("active " + page + "Large/BtnTake"), "false");
  expect("tap " + page + "Large/BtnAnother");
  tapFast(row + "1");
  expect("wait 5 active " + page + "Large/BtnTake");
  expect("tap " + page + "Large/BtnAnother");
  // Gives a picture sent by mistake 30 frames to show up before the check that there is none.
  expect("frame 30");
  EXPECT_FALSE(ProfileImageManager::gI().checkProfileImage(own, 1)) << "it was only looked at";
  expect("tap " + row + "2");
  expect("wait 5 active " + page + "Large/BtnTake");
  expect("tap " + page + "Large/BtnTake");
  waitFor("the picture", [&] { return ProfileImageManager::gI().checkProfileImage(own, 1); });
  // The middle of the texture is nearly full red, as in the white picture that was agreed to.
  EXPECT_GT(ProfileImageManager::gI().getProfileImage(own, 1)->texture->sample(0.5f, 0.5f).r, 0.9f);

  tapOk();  // "Everybody sees it now."

  // For a form of the server it only goes into the form.
  server->command("tabs 3");
  expect("wait 10 dialog=CustomInfoTabPopup");
  const std::string frame = "/Canvas/PanelDialog/CustomInfoTabPopup/Bg/ScrollView/Content/Picture/RawImage";
  expect("tap " + frame);
  expect("wait 5 active " + row + "2");
  expect("tap " + row + "2");
  expect("wait 5 active " + page + "Large/BtnTake");
  expect("tap " + page + "Large/BtnTake");
  // The form's own frame has to show the chosen picture.
  waitFor("the picture", [&] { return bool(scene().find(frame)->need<Picture>().texture()); });
}

}  // namespace
