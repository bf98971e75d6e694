/*
 * Plays the views that show the camera's picture: catching a wild pet, taking a selfie and
 * recognising pictures. Server commands offer the pets, prepare sets the state of the device, and
 * taps and drags do what a player would. Leaving is tried from many states, among them a missing
 * lens, a missing answer, a refused permission and a lost connection, with isBack asked after the
 * view has gone.
 */
#include "client/home/HouseScr.h"
#include "client/media/ARManager.h"
#include "client/media/MyWebcam.h"
#include "client/media/SeftfieScr.h"
#include "client/net/Cmd_Message.h"
#include "client/people/MenuNPC.h"
#include "client/pets/Pet.h"
#include "client/pets/PetManager.h"
#include "client/texts/device.h"
#include "client/ui/popups/UIQuickMsgPopup.h"
#include "engine/device/Service.h"
#include "engine/ui/Input.h"
#include "engine/ui/Label.h"
#include "tests/plays/PhotoPlay.h"

using namespace engine;

namespace {

const std::string kScreen = "/Canvas/PanelGeneral/WebcamScr/", kItem = kScreen + "Catching/Item",
                  kSelfie = "/Canvas/PanelGeneral/SelfieScr/", kInfo = "/Canvas/PanelPopup/InfoPopup/Bg/";
const std::string kWild = "/Canvas/PanelWorld/MenuNPC/Fan/Action: 0";
constexpr int32_t kGardener = 2'000'000'001;
constexpr int16_t kBubble = 7, kWreath = 8;

struct CameraViews : PhotoPlay {
  PetManager& pets = PetManager::gI();

  // Numbers after the pet settle what becomes of the throws: "4 0 1" misses once and then catches,
  // "5 2" lets the pet run away, and "4 0" goes on missing. Returns only when the pet has its
  // model, so tests in which none can appear send the command themselves.
  void offer(const std::string& pet) {
    server->command("to Lan wildpet " + pet);
    expect("wait 5 screen=WebcamScr");
    waitFor("the pet", [this] { return pets.petInfo && pets.petInfo->gameObj; });
    expect("frame 2");
  }
  // Drags the thing up from its place and lets go at the given point. Released at (960, 400) it is
  // thrown; at (980, 1000), near the start again, it is put back.
  void throwTo(int x, int y) {
    expect("press 0 960 979");
    expect("move 0 960 700");
    expect("move 0 " + std::to_string(x) + " " + std::to_string(y));
    expect("release 0 " + std::to_string(x) + " " + std::to_string(y));
    expect("frame 2");
  }
  // A thing that is not in the list counts as none, just like one with a count of zero.
  int countOf(int16_t thing) const {
    const auto found = std::ranges::find(pets.listItemMainChar, thing, &PetItem::IDinfo);
    return found == pets.listItemMainChar.end() ? 0 : found->count;
  }
  // From the view of the pet into a selfie, and back to the camera.
  void seeOneself() {
    offer("4");
    expect("tap " + kScreen + "MenuMusic/BtnMusic");
    expect("tap " + kScreen + "MenuMusic/PanelMusic/BtnSelfie");
    expect("wait 5 screen=SeftfieScr");
    expect("frame 150");
    expect("tap " + kSelfie + "BtnBack");
    expect("wait 5 screen=WebcamScr");
    expect("frame 10");
  }
};

TEST_F(CameraViews, letOneCatchAWildPet) {
  const size_t owned = pets.petsOf(own().ID, PetManager::Kind::Pets).size();
  offer("4 0 1");
  EXPECT_FALSE(looks() == before);
  EXPECT_EQ(expect("text " + kItem + "/Count"), "5");
  throwTo(980, 1000);
  EXPECT_EQ(expect("active " + kItem), "true") << "it was put back";

  throwTo(960, 400);
  EXPECT_EQ(expect("active " + kItem), "false");
  expect("wait 5 active " + kItem);
  // Five less the one thrown: the drag that was put back cost nothing.
  EXPECT_EQ(countOf(kBubble), 4);

  throwTo(960, 400);
  waitFor("the pet", [&] { return pets.petsOf(own().ID, PetManager::Kind::Pets).size() == owned + 1; });
  expect("frame 2");
  expect("tap " + kScreen + "EffectStrip/Buttons/BtnAR");  // too late for that
  expect("wait 10 popup=InfoItemPopup");
  EXPECT_EQ(expect("text /Canvas/PanelPopup/InfoItemPopup/Bg/NameItem"), "Maple");
  expect("tap 200 200");
  expect("wait 5 screen=GameScr");
  isBack("it is caught");

  offer("5 2");
  throwTo(960, 400);
  expect("wait 10 screen=GameScr");
  isBack("it has run away");
}

TEST_F(CameraViews, canAlwaysBeLeft) {
  const auto leave = [this](const char* how) {
    expect("tap " + kScreen + "BtnBack");
    expect("wait 5 screen=GameScr");
    isBack(how);
  };
  prepare("camera", "none");
  offer("4");
  leave("without a lens");
  prepare("camera", "front");
  offer("4");
  EXPECT_EQ(MyWebcam::gI().webCamActive, MyWebcam::NONE);
  leave("without a lens at the back");
  prepare("camera", "both");

  offer("4");
  server->command("to Lan wildpet 5");
  expect("frame 20");
  // The second offer has arrived but waits, so the view still holds the first pet.
  EXPECT_EQ(pets.petInfo->IDinfo, 4) << "one after the other";
  sleep(true);
  throwTo(960, 400);
  // Thrown again while the first throw has no answer yet; the way back must work all the same.
  throwTo(960, 400);
  sleep(false);
  leave("without an answer");

  offer("4");
  expect("tap " + kScreen + "Catching/BtnNext");
  expect("frame 2");
  // Emptied in the client only, while the view is open: the item must disappear and a further drag
  // must not hold the player there.
  pets.listItemMainChar.clear();
  expect("frame 2");
  EXPECT_EQ(expect("active " + kItem), "false");
  throwTo(960, 400);
  leave("with nothing to throw");

  server->command("ignore " + std::to_string(Cmd_Message::GET_MUSIC_DATA));
  // Sent without offer, which would wait in vain for a model while the server ignores that
  // command.
  server->command("to Lan wildpet 7");
  expect("wait 5 screen=WebcamScr");
  expect("frame 60");
  EXPECT_FALSE(pets.petInfo->gameObj);
  throwTo(960, 400);
  leave("without a model");

  prepare("device", "platform Android");
  prepare("permissions", "denied");
  // A refusal is answered by a popup in place of the view, so offer, which waits for the camera
  // screen, is of no use here.
  server->command("to Lan wildpet 4");
  expect("wait 5 text " + kInfo + "Info " + MyTT::BanCanCapQuyenDeSudungTinhNang);
  expect("tap " + kInfo + "Bot/BtnRight");
  isBack("a refusal");
}

// Also a throw that comes too late, and one whose thrower has gone back.
TEST_F(CameraViews, areToldWhatBecomesOfEachThrow) {
  offer("4");
  server->command("to Lan wildpet 5");  // as two taps of a slow line ask for it
  expect("frame 20");
  throwTo(960, 400);
  expect("wait 10 screen=GameScr");
  // The throw ended the view, yet the count is still the full five.
  EXPECT_EQ(countOf(kBubble), 5) << "it was still there to be thrown";

  offer("4 0");
  // The slow line lets the player go back before the throw is answered. The count must still fall
  // to 4 with the view already closed.
  delayLine(150);
  throwTo(960, 400);
  expect("tap " + kScreen + "BtnBack");
  expect("wait 5 screen=GameScr");
  waitFor("the count", [this] { return countOf(kBubble) == 4; });
  delayLine(0);

  offer("4 0");  // it is always missed
  // Four of the first thing are left after the throw above, and five of the second, so nine misses
  // use up both. Each throw has to wait until the item is back.
  for (int left = 4 + 5; left > 0; --left) {
    expect("wait 10 active " + kItem);
    throwTo(960, 400);
  }
  const auto isTold = [] {
    return UIQuickMsgPopup::toast()->content->text().find("pet shop") != std::string::npos;
  };
  waitFor("where there is more", isTold);
  EXPECT_EQ(countOf(kBubble) + countOf(kWreath), 0);
  expect("tap " + kScreen + "BtnBack");
  expect("wait 5 screen=GameScr");
  // With nothing left to throw, the action that leads to wild pets must give the same advice in a
  // popup.
  MenuNPC::gI().startInteractNPC(*Load::gI().getMirel(kGardener));
  expect("wait 5 active " + kWild);
  expect("tap " + kWild);
  expect("wait 5 popup=InfoPopup");
  EXPECT_NE(expect("text " + kInfo + "Info").find("pet shop"), std::string::npos);
}

TEST_F(CameraViews, endTheQuestThatLedThere) {
  server->command("presents");
  expect("wait 5 screen=CompassScr");
  // The view opens on top of the compass here, yet after the catch the player must be in the game
  // and not back at the compass.
  offer("4 1");
  throwTo(960, 400);
  expect("wait 10 popup=InfoItemPopup");
  expect("tap 200 200");
  expect("wait 5 screen=GameScr");
  isBack("the quest");
}

TEST_F(CameraViews, showThePlayerAlone) {
  seeOneself();
  EXPECT_FALSE(pets.petInfo) << "the pet is gone";
  EXPECT_FALSE(Load::gI().mapObject->active());
  EXPECT_FALSE(Mirel::playerHold().activeSelf());
  EXPECT_TRUE(own().gameObj->active());
  const auto size = [] { return own().gameObj->localScale().x; };
  expect("wheel 1");
  EXPECT_FLOAT_EQ(size(), 1.03f);
  // Two fingers move apart, both in each frame.
  for (int way = 0; way < 100; way += 20) {
    // The fingers start at 900 and 1000 and move 20 outwards per frame, down to 820 and up to
    // 1080, so the gap grows from 100 to 260. At way 0 they are put down, afterwards moved.
    for (const auto& [finger, x] : {std::pair(0, 900 - way), {1, 1000 + way}})
      way == 0 ? input().pointerDown(finger, float(x), 540) : input().pointerMove(finger, float(x), 540);
    expect("frame 1");
  }
  for (const int finger : {0, 1}) input().pointerUp(finger, 960, 540);
  EXPECT_GT(size(), 1.05f);
  for (int i = 0; i < 30; ++i) expect("wheel -1");
  // Thirty notches would lead further down, but the size stops at 0.5.
  EXPECT_FLOAT_EQ(size(), 0.5f);
  EXPECT_EQ(MyWebcam::gI().webCamActive, MyWebcam::BACK);
  expect("tap " + kScreen + "EffectStrip/Buttons/BtnLens");
  EXPECT_EQ(MyWebcam::gI().webCamActive, MyWebcam::FRONT);
  // Changing the lens also sets the size back to 1.
  EXPECT_EQ(size(), 1);
  expect("tap " + kScreen + "BtnBack");
  expect("wait 5 screen=GameScr");
  isBack("back");
}

TEST_F(CameraViews, endWithTheConnection) {
  seeOneself();
  dropConnection();
  EXPECT_FALSE(ARManager::gI().isLoadAR);
  EXPECT_EQ(MyWebcam::gI().webCamActive, MyWebcam::NONE);
  isBack("a lost connection");
  const auto isFurnished = [] {
    // A piece stands once it has its object and is no longer loading. This is awaited before the
    // selfie at home and again after it.
    const auto stands = [](const auto& item) { return item->obj && !item->isLoading(); };
    return std::ranges::all_of(HouseScr::gI().listItem, stands);
  };
  waitFor("the furniture", isFurnished);
  // Started from the house this time, so the way back must lead there and not to the game's
  // screen.
  seeOneself();
  expect("tap " + kScreen + "BtnBack");
  expect("wait 5 screen=HouseScr");
  isBack("at home");
  waitFor("the furniture", isFurnished);
}

TEST_F(CameraViews, recogniseTwoPictures) {
  expect("open ARScreen");
  const ARManager& pictures = ARManager::gI();
  // Reports one tracking event, gives the client two frames to take it in and returns the picture
  // it now follows.
  const auto seen = [&](const char* event) {
    prepare("tracking", event);
    expect("frame 2");
    return pictures.getCurTrackingObj();
  };
  EXPECT_EQ(seen("found myImageTargetPoster"), pictures.ImageTarget2.get());
  EXPECT_EQ(own().gameObj->parent(), pictures.ImageTarget2.get());
  EXPECT_EQ(seen("found myImageTarget"), pictures.ImageTarget2.get()) << "the first one counts";
  expect("wheel 1");
  // A notch changes a picture's size by 0.001, where the selfie above grew by 0.03.
  EXPECT_FLOAT_EQ(pictures.ImageTarget2->localScale().x, 1.001f);
  // The other picture was found in the meantime but is not taken up by itself: nothing is followed
  // until it is found anew.
  EXPECT_EQ(seen("lost myImageTargetPoster"), nullptr);
  EXPECT_EQ(seen("found myImageTarget"), pictures.ImageTarget.get());
  expect("tap /Canvas/PanelGeneral/ARScreen/BtnBack");
  expect("wait 5 screen=GameScr");
  isBack("the pictures");
}

}  // namespace
