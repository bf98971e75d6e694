#include <filesystem>
#include <fstream>

#include "client/media/ScreenshotManager.h"
#include "client/texts/device.h"
#include "client/texts/refusals.h"
#include "engine/device/Device.h"
#include "engine/device/Gallery.h"
#include "engine/device/Permissions.h"
#include "engine/files/files.h"
#include "engine/resources/images.h"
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
  ASSERT_EQ(count(), 1u);
  const std::string name = fs::directory_iterator(album)->path().filename();
  EXPECT_EQ(expect("text " + kInfo + "Info"), "Save screenshot " + name);
  EXPECT_EQ(decodeImage(*readFile(album / name)).width, 1920);

  // Of one second.
  for (int i = 0; i < 2; ++i) gallery().save("MirelTavo", name, Image(2, 2));
  waitFor("both", [this] { return count() == 3; });
}

TEST_F(Photos, thatCannotBeSavedAreToldOf) {
  fs::create_directories(album.parent_path());
  std::ofstream(album) << "no folder";
  take();
  expect("wait 10 text " + kInfo + "Info " + MyTT::CoLoiXayRa);
  expect("tap " + kInfo + "Bot/BtnRight");

  prepare("device", "platform Android");
  prepare("permissions", "never");
  take();
  expect("wait 10 text " + kInfo + "Info " + MyTT::BanCanCapQuyenDeSudungTinhNang2);
  expect("frame 90");
  EXPECT_EQ(expect("active " + kHud), "true");
}

// Whoever picks none no longer reads that something is on its way.
TEST_F(Photos, areNotAwaitedForEver) {
  prepare("gallery", "cancel");
  ScreenshotManager::gI().GetImageFromGallery(ScreenshotManager::T_PROFILE);
  expect("wait 5 popup=none");
}

}  // namespace
