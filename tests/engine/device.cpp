/*
 * Tests the services of a device, such as the store, the sensors, the camera and the gallery, as
 * they behave under a script. A test calls prepare to say how a service shall answer, uses the
 * service, and lets frames pass, because most answers arrive only in a later frame. Callbacks
 * write what they are told into one list, which is compared as a whole, and calls() tells what a
 * service was asked to do. Each test keeps its files in a temporary folder of its own.
 */
#include "engine/device/Device.h"

#include <stdlib.h>

#include <algorithm>
#include <array>
#include <fstream>
#include <set>

#include "engine/core/Pool.h"
#include "engine/device/Ads.h"
#include "engine/device/Browser.h"
#include "engine/device/DeviceCamera.h"
#include "engine/device/Gallery.h"
#include "engine/device/Gyroscope.h"
#include "engine/device/Location.h"
#include "engine/device/Microphone.h"
#include "engine/device/Permissions.h"
#include "engine/device/PictureTracking.h"
#include "engine/device/Push.h"
#include "engine/device/Sms.h"
#include "engine/device/Store.h"
#include "engine/device/photos.h"
#include "engine/driver/Driver.h"
#include "engine/driver/serviceCommands.h"
#include "engine/files/files.h"
#include "engine/resources/images.h"
#include "tests/engine/EngineTest.h"

using namespace engine;
using Texts = std::vector<std::string>;

namespace {

// The common ground of these tests: a fresh folder that goes away with the test, and the list of
// answers.
struct DeviceTest : EngineTest {
  std::filesystem::path folder;
  Texts heard;  // what the services answered

  DeviceTest() {
    std::string name = (std::filesystem::temp_directory_path() / "device-XXXXXX").string();
    // mkdtemp replaces the X's in the buffer it is given, so the name must be a string that can be
    // written to.
    folder = mkdtemp(name.data());
    keepAllIn(folder);
    pool().waitEachFrame(true);
  }
  ~DeviceTest() override { std::filesystem::remove_all(folder); }
  std::string write(const std::string& name, const std::string& text) {
    // The stream is a temporary and closes at the end of this statement, so the text is in the
    // file before its path is returned.
    std::ofstream(folder / name) << text;
    return folder / name;
  }
  // The callback writes into this fixture and must not be called after the test has ended.
  std::function<void(const std::string&)> hear(const std::string& what) {
    return [this, what](const std::string& about) { heard.push_back(what + " " + about); };
  }
};

TEST_F(DeviceTest, scriptsReachEveryServiceByName) {
  for (std::string name : {"ads", "browser", "camera", "device", "gallery", "gyroscope", "location",
                           "microphone", "permissions", "push", "sms", "store", "tracking"})
    EXPECT_THROW(prepare(name, "nonsense"), std::invalid_argument) << name;
  // An unknown service is told by false, while nonsense for a known one throws.
  EXPECT_FALSE(prepare("telepathy", "on"));

  addServiceCommands(driver());
  EXPECT_EQ(driver().answer("calls sms"), "ok");
  sms().compose("1900", "TAVO a b");
  sms().compose("1901", "again");
  EXPECT_EQ(driver().answer("calls sms"), "ok 2\nto 1900: TAVO a b\nto 1901: again");
  // Only the first word after the service is the setting. The rest is its value, spaces included.
  EXPECT_EQ(driver().answer("service device model Old Phone"), "ok");
  EXPECT_EQ(device().model, "Old Phone");
  EXPECT_EQ(driver().answer("service permissions maybe"), "error 'maybe' is none of granted, denied, never");
  EXPECT_EQ(driver().answer("service telepathy on"), "error no such service: telepathy");
}

TEST_F(DeviceTest, aDeviceKeepsItsIdAndAnotherFolderIsAnotherDevice) {
  std::string id = device().id;
  EXPECT_EQ(id.size(), 32u);
  EXPECT_GT(device().memory, 100);
  // Ending the singles forgets the id in memory, so the next call has to find the stored one.
  endSingles();
  EXPECT_EQ(device().id, id);
  endSingles();
  keepAllIn(folder / "other");
  EXPECT_NE(device().id, id);

  // Where nothing can be stored, it is one for this run.
  endSingles();
  // /dev/null is no folder, so nothing can be created below it, whoever runs the test.
  keepAllIn("/dev/null/a");
  id = device().id;
  EXPECT_EQ(id.size(), 32u);
  endSingles();
  keepAllIn("/dev/null/b");
  EXPECT_NE(device().id, id);
}

TEST_F(DeviceTest, permissionsAreAskedForAndHeldOnceGranted) {
  auto ask = [this](const std::string& permission) {
    permissions().ask(permission,
                      [this](Permissions::Answer answer) { heard.push_back(std::to_string(int(answer))); });
    EXPECT_TRUE(heard.empty()) << "the answer comes later";
    frames(2);
    // Hands over the answers and empties the list, so that each call sees only its own.
    return std::exchange(heard, {});
  };
  EXPECT_FALSE(permissions().held("camera"));
  // Answers are compared as numbers: 0 is granted, 1 denied and 2 never.
  EXPECT_EQ(ask("camera"), Texts{"0"});
  EXPECT_TRUE(permissions().held("camera"));
  // The first sets the answer for all permissions, the second for storage alone. The microphone
  // therefore still gets 1.
  prepare("permissions", "denied");
  prepare("permissions", "never storage");
  EXPECT_EQ(ask("microphone"), Texts{"1"});
  EXPECT_EQ(ask("storage"), Texts{"2"});
  EXPECT_FALSE(permissions().held("storage"));
  EXPECT_EQ(calls("permissions"), (Texts{"ask camera", "ask microphone", "ask storage"}));
}

TEST_F(DeviceTest, theStoreSellsOrRefuses) {
  auto start = [this] {
    // The callbacks are given by position: ready, trouble, a purchase, and a purchase that did not
    // happen.
    store().start(
        {"gems", "coins"},
        {[this] { heard.push_back("ready"); },
         [this](Store::Trouble trouble) { heard.push_back("trouble " + std::to_string(int(trouble))); },
         [this](const Store::Purchase& each) {
           heard.push_back(each.product + " " + each.order + " " + each.token);
         },
         [this](const std::string& product, const std::string&) { heard.push_back("no " + product); }});
    frames(2);
  };
  prepare("store", "empty");
  start();
  EXPECT_FALSE(store().sells("gems"));
  prepare("store", "works");
  start();
  EXPECT_TRUE(store().sells("gems"));
  EXPECT_FALSE(store().sells("houses"));
  EXPECT_EQ(std::exchange(heard, {}), (Texts{"trouble 1", "ready"}));
  store().buy("gems");
  store().buy("gems");
  frames(2);
  ASSERT_EQ(heard.size(), 2u);
  EXPECT_TRUE(heard[0].starts_with("gems order-")) << heard[0];
  EXPECT_NE(heard[0], heard[1]) << "each order is another one, in other runs too";
  heard.clear();
  for (std::string answer : {"cancels", "silent"}) {
    prepare("store", answer);
    store().buy("gems");
    frames(2);
  }
  // Cancelling is reported and silence is not, so two attempts leave a single entry.
  EXPECT_EQ(std::exchange(heard, {}), Texts{"no gems"});
  prepare("store", "unfinished coins order-9 token-9");
  prepare("store", "works");
  // The unfinished purchase outlasts the change back to "works" and arrives after the first
  // "ready". It is handed over once: the second start brings only "ready".
  start();
  start();
  EXPECT_EQ(heard, (Texts{"ready", "coins order-9 token-9", "ready"}));
  EXPECT_THROW(prepare("store", "unfinished coins"), std::invalid_argument);
}

TEST_F(DeviceTest, adsEndAsAScriptSays) {
  auto end = [this](const std::string& placement, Ads::End end) {
    // The number is joined to the placement, so "ended v0" is placement "v" with end 0, watched to
    // the end, and 1 is skipped.
    heard.push_back("ended " + placement + std::to_string(int(end)));
  };
  auto trouble = [this](const std::string& placement, Ads::Trouble trouble) {
    heard.push_back("trouble " + placement + std::to_string(int(trouble)));
  };
  ads().initialise("game", false, {hear("loaded"), trouble, hear("began"), end, hear("not shown")});
  EXPECT_FALSE(ads().initialised());
  frames(2);
  EXPECT_TRUE(ads().initialised());
  struct Case {
    const char* answer;
    Texts heard;
  } cases[] = {{"watched", {"loaded v", "began v", "ended v0"}},
               {"skipped", {"loaded v", "began v", "ended v1"}},
               {"fails", {"loaded v", "not shown v"}},
               {"nofill", {"trouble v2"}}};
  for (auto& each : cases) {
    prepare("ads", each.answer);
    ads().load("v");
    frames(2);
    // Only an ad that was loaded is shown. With "nofill" the last entry is the trouble, and show
    // is left out.
    if (heard.back() == "loaded v") ads().show("v");
    frames(3);
    EXPECT_EQ(std::exchange(heard, {}), each.heard) << each.answer;
  }
  prepare("ads", "unsupported");
  EXPECT_FALSE(ads().supported());
}

TEST_F(DeviceTest, pushMessagesAndTrackedPicturesArriveWhenTheScriptSendsThem) {
  // A message with data alone comes without a notice.
  push().listen(
      [this](auto& notice) { heard.push_back(notice ? notice->title + "/" + notice->body : "data"); },
      hear("token"));
  pictureTracking().watch([this](const std::string& picture, bool found) {
    heard.push_back((found ? "found " : "lost ") + picture);
  });
  // Only the first bar divides the title from the body, so the second stays in the body.
  prepare("push", "message Chào bạn | Có quà | mới");
  prepare("push", "data");
  prepare("push", "token abc");
  prepare("tracking", "found poster");
  prepare("tracking", "lost poster");
  // prepare only puts the messages in line. They are delivered in later frames, in the order they
  // were sent.
  EXPECT_TRUE(heard.empty());
  frames(2);
  EXPECT_EQ(heard, (Texts{"Chào bạn/Có quà | mới", "data", "token abc", "found poster", "lost poster"}));
  push().listen({}, {});
  prepare("push", "data");
  frames(2);
  // Nothing was cleared, so five entries still mean that the message without a listener was
  // dropped.
  EXPECT_EQ(heard.size(), 5u);
}

TEST_F(DeviceTest, sensorsFollowTheirTracks) {
  EXPECT_FALSE(gyroscope().present());
  // Each line holds a time in seconds and three angles, and empty lines are skipped. After 60
  // frames, one second of two, the turn is halfway at 45 degrees. After three seconds it rests at
  // the last line's 90.
  prepare("gyroscope", write("turn", "0 0 0 0\n\n2 0 90 0\n"));
  EXPECT_TRUE(gyroscope().present());
  gyroscope().turnOn(true);
  frames(60);
  EXPECT_NEAR(toEuler(gyroscope().attitude()).y, 45, 0.1);
  frames(120);
  EXPECT_NEAR(toEuler(gyroscope().attitude()).y, 90, 0.1);

  // Latitude, longitude and heading. The heading of -90 is read back as 270, within the full
  // circle.
  prepare("location", "10.5 -106.25 -90");
  EXPECT_EQ(location().status(), Location::Status::Stopped);
  location().start(1, 1);
  EXPECT_EQ(location().status(), Location::Status::Starting);
  frames(2);
  EXPECT_EQ(location().status(), Location::Status::Running);
  EXPECT_EQ(location().longitude(), -106.25);
  EXPECT_EQ(location().trueHeading(), 0) << "not turned on";
  location().turnOnHeading(true);
  EXPECT_EQ(location().trueHeading(), 270);
  prepare("location", "without compass");
  EXPECT_FALSE(location().hasHeading());
  EXPECT_EQ(location().longitude(), -106.25) << "it still knows the place";
  // Refused are an empty text, too few numbers, a word, too many numbers, and a track whose times
  // run backwards.
  for (std::string wrong : Texts{"", "10", "10 a", "1 2 3 4", write("backwards", "2 1 1\n1 1 1\n")})
    EXPECT_THROW(prepare("location", wrong), std::invalid_argument) << wrong;
  prepare("location", "off");
  EXPECT_FALSE(location().allowed());
}

TEST_F(DeviceTest, theMicrophoneRecordsForAsLongAsItIsLeftOn) {
  EXPECT_EQ(microphone().recorded(), nullptr);
  microphone().start(3, 8000);
  frames(60);
  EXPECT_TRUE(microphone().recording());
  microphone().end();
  EXPECT_FALSE(microphone().recording());
  auto samples = microphone().recorded()->samples();
  // The recording keeps its full three seconds even when ended early. 60 frames fill the first
  // 8000 samples, and the rest is silence.
  ASSERT_EQ(samples.size(), 24'000u);
  auto loud = [](float each) { return std::abs(each) > 0.1f; };
  EXPECT_TRUE(std::any_of(samples.begin() + 7000, samples.begin() + 8000, loud));
  EXPECT_FALSE(std::any_of(samples.begin() + 8001, samples.end(), loud));
  microphone().start(1, 8000);
  frames(61);
  EXPECT_FALSE(microphone().recording()) << "it ends by itself";
  prepare("microphone", "none");
  EXPECT_TRUE(microphone().devices().empty());
}

TEST_F(DeviceTest, aLensShowsAMovingPictureWhileItPlays) {
  auto feed = deviceCamera().open(deviceCamera().lenses()[1], 1920, 1080);
  auto pictureAfter = [&](int count) {
    frames(count);
    return feed->texture()->image().rgba;
  };
  // Until play is called the picture stands still, however many frames pass.
  EXPECT_EQ(pictureAfter(10), pictureAfter(10));
  feed->play();
  EXPECT_NE(pictureAfter(10), pictureAfter(10));
  EXPECT_NEAR(double(feed->texture()->width()) / feed->texture()->height(), 16 / 9.0, 0.01);
  feed->pause();
  feed->play();  // at once: still only one film runs
  uint32_t version = feed->texture()->version;
  frames(60);
  // About 14 new pictures come in a second. Two films running at once would give about twice as
  // many.
  EXPECT_NEAR(feed->texture()->version - version, 14, 2);
  feed->pause();
  frames(10);
  EXPECT_EQ(pictureAfter(1), pictureAfter(10));
  prepare("camera", "rotation 180");
  EXPECT_EQ(feed->rotation(), 180);
  prepare("camera", "back");
  EXPECT_EQ(deviceCamera().lenses().size(), 1u);
}

TEST_F(DeviceTest, eachLensHasAPhotographToShow) {
  for (const auto& lens : deviceCamera().lenses()) {
    const auto feed = deviceCamera().open(lens, 640, 360);
    feed->play();
    frames(10);
    const std::vector<uint8_t> pixels = feed->texture()->image().rgba;
    std::set<std::array<uint8_t, 3>> colors;
    // Counts different colours without their alpha. A plain or simply drawn picture would stay far
    // below 5000.
    for (size_t i = 0; i < pixels.size(); i += 4) colors.insert({pixels[i], pixels[i + 1], pixels[i + 2]});
    EXPECT_GT(colors.size(), 5000u) << lens.name;
  }
}

TEST_F(DeviceTest, theGalleryKeepsPicturesAndLetsOneBePicked) {
  Image wide(1200, 600);
  std::fill(wide.rgba.begin(), wide.rgba.end(), uint8_t(200));
  std::optional<Image> picked;
  auto pick = [&] {
    bool answered = false;
    // Cleared first, so that a picture from an earlier pick cannot pass for this one. The callback
    // has to come even when there is no picture.
    picked.reset();
    gallery().pick(512, [&](auto image) { picked = std::move(image), answered = true; });
    frames(3);
    EXPECT_TRUE(answered);
  };
  pick();
  EXPECT_FALSE(picked) << "there is nothing yet";
  gallery().save("Album", "a.jpg", wide, [this](bool saved) { heard.push_back(saved ? "saved" : "not"); });
  frames(3);
  EXPECT_EQ(heard, Texts{"saved"});
  pick();
  ASSERT_TRUE(picked);
  // The longer side is brought down to 512 and the other follows: 600 × 512 / 1200 = 256.
  EXPECT_EQ(picked->width, 512);
  EXPECT_EQ(picked->height, 256);
  // Byte 1000 is the red of pixel 250 in the first row. JPEG does not keep values exactly, hence
  // the tolerance.
  EXPECT_NEAR(picked->rgba[1000], 200, 3);
  prepare("gallery", write("damaged.jpg", "no picture"));
  pick();
  EXPECT_FALSE(picked);
  prepare("gallery", "cancel");
  pick();
  EXPECT_FALSE(picked);
  // An album name that leads out of the gallery's folder is refused.
  EXPECT_THROW(gallery().save("..", "a.jpg", wide), std::invalid_argument);
}

TEST_F(DeviceTest, findsPhotosTheNewestFirstAndNothingHidden) {
  const auto now = std::filesystem::file_time_type::clock::now();
  // The hidden files and the letter are the newest of all, so they would stand first if they were
  // not left out.
  const std::pair<const char*, int> files[] = {{"old.jpg", 3},          {"trip/new.PNG", 1},
                                               {"trip/old.jpeg", 2},    {".hidden.jpg", 0},
                                               {".cache/small.jpg", 0}, {"letter.txt", 0}};
  for (const auto& [name, hoursAgo] : files) {
    std::filesystem::create_directories((folder / name).parent_path());
    // write creates the file before the time is set. Writing afterwards would make it new again.
    std::filesystem::last_write_time(write(name, "?"), now - std::chrono::hours(hoursAgo));
  }
  Texts names;
  for (const auto& each : findPhotos(folder)) names.push_back(each.lexically_relative(folder));
  EXPECT_EQ(names, (Texts{"trip/new.PNG", "trip/old.jpeg", "old.jpg"}));
  EXPECT_TRUE(findPhotos(folder / "nowhere").empty());
}

// The first row begins red and ends green, the last one is blue.
static Image threeColors(int width, int height) {
  Image image(width, height);
  for (int y = 0; y < height; ++y)
    for (int x = 0; x < width; ++x) {
      uint8_t* const pixel = &image.rgba[size_t(y * width + x) * 4];
      // Picks one channel, blue for the lower half, red or green for the upper, and makes the
      // pixel opaque.
      pixel[y >= height / 2 ? 2 : x < width / 2 ? 0 : 1] = pixel[3] = 255;
    }
  return image;
}

TEST_F(DeviceTest, readsPhotosUprightAndNoLargerThanWanted) {
  const Bytes jpeg = encodeJpeg(threeColors(1600, 800)), png = encodePng(threeColors(1600, 800));
  // Takes a place as fractions of width and height and names the strongest of the three channels
  // there.
  const auto colorAt = [](const Image& image, float x, float y) {
    const size_t at =
        (size_t(y * float(image.height)) * size_t(image.width) + size_t(x * float(image.width))) * 4;
    return std::string{"rgb"[std::max_element(&image.rgba[at], &image.rgba[at + 3]) - &image.rgba[at]]};
  };
  // What a camera notes, and where the colours lie then: top left, top right, bottom left, bottom right.
  const std::pair<int, const char*> ways[] = {{1, "rgbb"}, {2, "grbb"}, {3, "bbgr"}, {4, "bbrg"},
                                              {5, "rbgb"}, {6, "brbg"}, {7, "bgbr"}, {8, "gbrb"}};
  for (const auto& [orientation, colors] : ways) {
    Bytes noted = jpeg;
    // The text contains zero bytes, so its length of 29 has to be given. It is split because
    // "\x1E" would otherwise swallow the E of "Exif" as another hex digit. With the orientation
    // and two zeros the block is 32 bytes long.
    const std::string notes = std::string(
                                  "\xFF\xE1\0\x1E"
                                  "Exif\0\0"
                                  "MM\0\x2A\0\0\0\x08"
                                  "\0\x01"
                                  "\x01\x12\0\x03\0\0\0\x01\0",
                                  29) +
                              char(orientation) + std::string(2, '\0');
    // The notes go right behind the two bytes that open a JPEG.
    noted.insert(noted.begin() + 2, notes.begin(), notes.end());
    replaceFile(folder / "noted.jpg", noted);
    const Image read = readPhoto(folder / "noted.jpg", 100);
    // From 5 on the picture lies on its side, so 1600 × 800 becomes 50 × 100 instead of 100 × 50.
    EXPECT_EQ(Vec2(read.width, read.height), orientation > 4 ? Vec2(50, 100) : Vec2(100, 50)) << orientation;
    // The four places lie well inside the quarters, away from borders that scaling and JPEG blur.
    EXPECT_EQ(colorAt(read, 0.2f, 0.2f) + colorAt(read, 0.8f, 0.2f) + colorAt(read, 0.2f, 0.8f) +
                  colorAt(read, 0.8f, 0.8f),
              colors)
        << orientation;
  }
  replaceFile(folder / "a.png", png);
  EXPECT_EQ(readPhoto(folder / "a.png", 100).width, 100);
  // The limit only makes pictures smaller; one that fits keeps its size.
  EXPECT_EQ(readPhoto(folder / "a.png", 5000).width, 1600);
  replaceFile(folder / "cut.jpg", BytesView(jpeg).first(jpeg.size() / 2));
  EXPECT_EQ(readPhoto(folder / "cut.jpg", 100).width, 100) << "as far as it goes";
  for (const char* wrong : {"no picture", "\xFF\xD8\xFF\xE1", ""})
    EXPECT_ANY_THROW(readPhoto(write("wrong.jpg", wrong), 100)) << wrong;
}

TEST_F(DeviceTest, theBrowserOpensWebPagesOnly) {
  // The scheme counts in capitals too, and the signs after it are passed on unchanged.
  for (std::string address : {"http://a.vn", "HTTPS://a.vn/b?c=d&e=$(f);'g'"}) browser().open(address);
  for (std::string address : {"", "file:///etc/passwd", "javascript:alert(1)", "https://", "--help",
                              "http://a b", "http://a\n", "x-http://a", "a.vn"})
    browser().open(address);
  // Refused addresses raise no error; they simply leave no call behind.
  EXPECT_EQ(calls("browser"), (Texts{"open http://a.vn", "open HTTPS://a.vn/b?c=d&e=$(f);'g'"}));
}

}  // namespace
