/*
 * Plays the profile screen: how its camera finds a free view, what it shows and stores, and
 * whether the world is as before once it closes. The fixture creates a player, and the tests open
 * a profile by asking the server for it, tap through the view and mostly leave it again with the
 * back button. The figure and its car belong to the profile and go with it, while camera, walls
 * and people are shared with the world and must be given back. Several tests put a Relay in
 * between to change or hold back what the server says.
 */
#include "client/base/layers.h"
#include "client/base/maps.h"
#include "client/cars/CarObj.h"
#include "client/chat/ChatScreen.h"
#include "client/data/ItemPart.h"
#include "client/data/tables/PartTable.h"
#include "client/home/HouseScr.h"
#include "client/home/visits.h"
#include "client/net/Cmd_Message.h"
#include "client/net/GlobalMessageHandler.h"
#include "client/net/ParkService.h"
#include "client/social/ProfileImageManager.h"
#include "client/social/ProfileScr.h"
#include "client/ui/popups/UIQuickMsgPopup.h"
#include "client/world/CameraPlayer.h"
#include "client/world/ChairObj.h"
#include "client/world/Figure.h"
#include "client/world/Load.h"
#include "client/world/MapPath.h"
#include "engine/core/log.h"
#include "engine/device/Gallery.h"
#include "engine/files/files.h"
#include "engine/physics/Physics.h"
#include "engine/render/MeshRenderer.h"
#include "engine/resources/images.h"
#include "engine/text/richText.h"
#include "engine/ui/Label.h"
#include "tests/plays/Play.h"
#include "tests/plays/Relay.h"

using namespace engine;

namespace {

const std::string kProfile = "/Canvas/PanelGeneral/ProfileScr/", kInfo = "/Canvas/PanelPopup/InfoPopup/Bg/";
constexpr int32_t kVy = 101;  // has always lived in the town

struct Profiles : LastingPlay {
  // Runs before each test: a new player, with 200 steps for the world to settle. The tests expect
  // to come back to HouseScr unless they go elsewhere.
  Profiles() {
    create("Lan");
    expect("step 200");
  }
  // The screen opens when the server's reply arrives, not with the request, hence the wait.
  void open(int32_t id) {
    ParkService::gI().requestProfileMirel(id);
    expect("wait 10 screen=ProfileScr");
  }
  void openOwn() { open(Mirel::own()->ID); }
  // What a profile changes in the world around it: the kind of camera, its two locks and whether
  // the other people are shown. Taken before and after, the tuples can be compared as a whole.
  static auto looks() {
    const CameraPlayer& camera = *CameraPlayer::gI();
    return std::tuple(camera.currentType, camera.lockCamera, camera.canRotateCamera,
                      Mirel::playerHold().activeSelf());
  }
};

// Puts the player on one seat after another, opens her profile there and casts rays from the
// camera to the figure.
TEST_F(Profiles, showWhoeverSitsBetweenTheFurnitureWithAFreeView) {
  const uint32_t things = layerMask(layers::Thing, layers::UsedThing, layers::Solid);
  int seats = 0;
  for (const auto& [id, chair] : Load::gI().listChairs) {
    const Vec3 seat = chair->getPosSit(0);
    // Leaves out the seats with ids below kSeatsOfFurniture and those that lie outside the
    // walkable map.
    if (id < Load::kSeatsOfFurniture || MapPath::gI().GetType(seat) == MapPath::OUT) continue;
    ++seats;
    Mirel::own()->setPosition(seat);
    openOwn();
    expect("step 150");
    const Vec3 eye = CameraPlayer::gI()->object().position(), feet = ProfileScr::gI().figure->place();
    // Three heights above the feet, so that a low table as well as a tall cupboard would be
    // noticed.
    for (const float height : {4.f, 12.f, 24.f}) {
      const Vec3 way = feet + Vec3(0, height, 0) - eye;
      // The ray ends 10 short of the figure, so what stands right at it doesn't count: over a
      // distance of 80 only the first 70 are tested.
      EXPECT_FALSE(rayCast({eye, normalized(way)}, glm::length(way) - 10, things)) << id << ' ' << height;
    }
    EXPECT_FALSE(ProfileScr::gI().mirelTarget()->car && ProfileScr::gI().mirelTarget()->car->isActive());
    expect("tap " + kProfile + "BtnBack");
    expect("wait 10 screen=HouseScr");
  }
  // Without enough seats the loop would prove nothing and still pass.
  EXPECT_GT(seats, 2);
}

TEST_F(Profiles, haveNoFurnitureBeforeThem) {
  const auto& all = HouseScr::gI().listItem;
  const auto sofa = std::ranges::find(all, HouseItem::TYPE_GHE3, [](auto& each) { return each->type; });
  ASSERT_TRUE(sofa != all.end());
  Object& model = *(*sofa)->obj;
  // Lets 20 frames pass before it looks, since hiding and showing happen while frames run. One
  // enabled renderer is enough to count as seen.
  const auto isSeen = [&] {
    expect("frame 20");
    return std::ranges::any_of(model.getBelow<MeshRenderer>(), &MeshRenderer::enabled);
  };
  openOwn();
  expect("step 150");
  const Vec3 eye = CameraPlayer::gI()->object().position(), place = ProfileScr::gI().figure->place();
  // Halfway between camera and figure, on the figure's floor: an eye at (0, 50, -100) and a place
  // at (20, 0, 0) give (10, 0, -50).
  model.setPosition({(eye.x + place.x) / 2, place.y, (eye.z + place.z) / 2});
  EXPECT_FALSE(isSeen());
  expect("tap " + kProfile + "BtnBack");
  expect("wait 10 screen=HouseScr");
  model.setPosition(Mirel::own()->GetPosition() + Vec3(12, 0, 20));
  EXPECT_TRUE(isSeen()) << "from above it hides nobody";
}

TEST_F(Profiles, closeWithNoWallBeforeTheEyes) {
  // Collects the parts of the map whose renderers are off. Comparing the lists notices a wall that
  // stays hidden as well as one that is hidden wrongly.
  const auto hidden = [] {
    std::vector<const MeshRenderer*> found;
    for (const MeshRenderer* each : Load::gI().mapObject->getBelow<MeshRenderer>())
      if (!each->enabled()) found.push_back(each);
    return found;
  };
  const auto before = hidden();
  openOwn();
  expect("step 150");
  // If the profile hid no wall here, the comparisons after closing would hold without testing
  // anything.
  ASSERT_NE(hidden(), before) << "another wall is in the way";
  // Called directly instead of tapping the button, so that the first frame after closing is
  // already among those checked.
  ProfileScr::gI().goBack();
  for (int i = 0; i < 12; ++i) {
    loop().runFrame(false);
    EXPECT_EQ(hidden(), before) << i;
  }
}

// A curtain behind the camera, which brings it nearer, is there only while one looks at the audience.
TEST_F(Profiles, leaveTheViewAsFarAwayAsItWas) {
  goTo(maps::kHall);
  expect("step 200");
  const CameraPlayer& camera = *CameraPlayer::gI();
  // The distance between the camera and what it follows; the curtain shortens it.
  const auto away = [&] { return glm::distance(camera.object().position(), camera.target->position()); };
  // Drags from x = 300 to x = 1380 at the same height. Done twice, it leads to the audience and
  // back again.
  const auto turnRound = [&] {
    for (const char* each : {"press -1 300 300", "move -1 1380 300", "release -1 1380 300"}) expect(each);
    expect("step 200");
  };
  const float before = away();
  turnRound();
  // Makes sure that the curtain does bring the camera nearer here, by more than a fifth; the rest
  // of the test builds on it.
  ASSERT_LT(away(), 0.8f * before);
  openOwn();
  expect("tap " + kProfile + "BtnBack");
  expect("wait 10 screen=GameScr");
  EXPECT_LT(away(), 0.8f * before) << "at once: nobody looks through the curtain";
  turnRound();
  EXPECT_NEAR(away(), before, 1);
}

// Outside, plants and the fence would stand before them.
TEST_F(Profiles, lookFromWithinTheRoomHoweverFullItIs) {
  constexpr float kFrontWall = -245, kFree = 30;
  Mirel& own = *Mirel::own();
  // Moves the player to the free place nearest to the front wall, where a camera has the least
  // room in front of her.
  own.setPosition(MapPath::gI().nearestFree(own.GetPosition(), {-20, own.GetPosition().y, kFrontWall}));
  const HouseGrid& grid = HouseScr::gI().grid;
  // Marks the cells farther than 30 from her as taken, which leaves one small free spot in an
  // otherwise full room.
  for (int x = 0; x < grid.numWcell(); ++x)
    for (int y = 0; y < grid.numHcell(); ++y)
      if (glm::distance(HouseGrid::toWorld({x, y}), own.GetPosition()) > kFree)
        MapPath::gI().SetItem(x, y, 1, 1);
  openOwn();
  expect("step 300");
  // Relies on the order of the map's types: up to DO_VAT a place counts as inside the room, even
  // if something stands on it.
  EXPECT_LE(MapPath::gI().GetType(CameraPlayer::gI()->object().position()), MapPath::DO_VAT);
}

TEST_F(Profiles, showWhatAPlayerTellsAboutHerself) {
  openOwn();
  expect("tap " + kProfile + "View/Default/GioiThieuBanThan/BtnChangeInfo");
  expect("type  I dance :) <b>");
  expect("submit");
  ProfileScr::gI().SetEmotion(3);
  ProfileScr::gI().sendIntro();
  expect("tap " + kProfile + "View/Default/BtnChangeDanhHieu");
  expect("step 30");
  expect("tap /Canvas/PanelPopup/EditPopup/Bg/ScrollView/Content/Row 0");
  expect("tap " + kProfile + "BtnBack");
  expect("wait 10 screen=HouseScr");

  // The first pass reads the profile back in the same run, the second after a restart, when
  // nothing can come from the memory of the old client.
  for (const bool isLater : {false, true}) {
    if (isLater) {
      restart();
    }
    openOwn();
    const Profile& own = ProfileScr::gI().profile;
    // Compares only the 8 characters before the smiley, so its stored form doesn't matter here;
    // the label is checked for the sprite that stands for it.
    EXPECT_EQ(own.sIntro.substr(0, 8), "I dance ");
    EXPECT_EQ(own.idStatus, 3);
    EXPECT_EQ(own.appellation, 1);
    const std::string shown = expect("text " + kProfile + "View/Default/GioiThieuBanThan/TextMesh");
    EXPECT_NE(shown.find("<sprite"), std::string::npos) << shown;
    EXPECT_TRUE(shown.ends_with(harmless("<b>"))) << "what somebody writes is no rich text";
  }
}

TEST_F(Profiles, keepWhatWasTypedHoweverOneLeaves) {
  const std::string edit = "tap " + kProfile + "View/Default/GioiThieuBanThan/BtnChangeInfo";
  const std::string back = "tap " + kProfile + "BtnBack";
  std::string typed;
  // Four ways to end typing: confirming, escape, the edit button once more, and leaving the screen
  // while still typing.
  for (const std::string& leaves : {std::string("submit"), std::string("key escape"), edit, back}) {
    openOwn();
    expect(edit);
    // The texts grow from "a" to "aaaa", so each round also shows that the one before was kept and
    // that typing goes on at its end.
    typed += 'a';
    expect("type a");
    expect(leaves);
    // When leaving was itself the way under test, the screen is already closing and must not be
    // asked to go back again.
    if (leaves != back) expect(back);
    expect("wait 10 screen=HouseScr");
    openOwn();
    EXPECT_EQ(ProfileScr::gI().profile.sIntro, typed) << leaves;
    expect(back);
    expect("wait 10 screen=HouseScr");
  }
}

TEST_F(Profiles, showThePlayersCarOutdoors) {
  goTo(maps::kBeach);
  openOwn();
  const auto car = [] { return ProfileScr::gI().mirelTarget()->car.get(); };
  waitFor("the car", [&] { return car() && car()->object().active(); });
  // The profile has a car of its own, so showing it doesn't move the one that stands in the world.
  EXPECT_NE(car(), Mirel::own()->car.get());
  // A Ref doesn't keep its object alive: it turns false once the car is destroyed, which is what
  // the last check looks for.
  const Ref<CarObj> shown = *car();
  expect("tap " + kProfile + "BtnBack");
  expect("step 2");
  EXPECT_FALSE(shown) << "it goes with the profile";
}

TEST_F(Profiles, giveTheWorldBackHoweverTheyEnd) {
  const auto before = looks();
  const auto people = [] { return Mirel::playerHold().children().size(); };
  const size_t there = people();
  // Checks what a profile has to give back, with time for popups and the change of screens to
  // pass. The number of people shows whether the figure was left behind among them.
  const auto isBack = [&](const char* way) {
    expect("wait 20 popup=none");
    expect("step 100");
    EXPECT_FALSE(ProfileScr::gI().figure) << way;
    EXPECT_EQ(looks(), before) << way;
    EXPECT_EQ(people(), there) << way;
  };
  open(kVy);
  EXPECT_NE(looks(), before);
  EXPECT_EQ(ProfileScr::gI().mirelTarget()->name, "Thảo Vy");
  // With another tab open the back button needs two taps: the first returns to the first tab, the
  // second closes the profile.
  expect("tap " + kProfile + "MenuChucNang/ListBtnTab/Content/BtnTab_1");
  expect("tap " + kProfile + "BtnBack");
  EXPECT_TRUE(ProfileScr::gI().IsCurrent()) << "first it goes back to the first tab";
  expect("tap " + kProfile + "BtnBack");
  isBack("the back button");

  open(kVy);
  dropConnection();
  isBack("a lost connection");
}

TEST_F(Profiles, stayWholeWhenAVisitIsRefused) {
  constexpr int32_t kGone = 999'999;
  open(kVy);
  // Taken with the profile open, unlike in the test above: a refused visit must leave the
  // profile's own view alone.
  const auto before = looks();
  // Changed only in the client, so the visit asks the server for a player whom it can't find.
  ProfileScr::gI().profile.id = kGone;  // has left the town meanwhile
  expect("tap " + kProfile + "View/Bot/BtnBot/BtnBot_" + std::to_string(ProfileScr::VISIT));
  waitFor("the refusal", [] {
    return UIQuickMsgPopup::toast()->content->text() == "This player doesn't live in the town any more.";
  });
  doGoHomeGuest(kGone);  // or the home is full
  expect("wait 10 popup=InfoPopup");
  EXPECT_TRUE(ProfileScr::gI().IsCurrent());
  EXPECT_TRUE(ProfileScr::gI().figure);
  EXPECT_EQ(looks(), before) << "nobody else stands there";
}

// As the inventory does.
TEST_F(Profiles, lendTheirCharacterToAScreenOverThem) {
  // Stands for a screen that lies over the profile. It updates the figure itself, as long as it is
  // the current screen.
  struct Wardrobe : MyScreen {
    Wardrobe() { isOver = true; }
    void update() override { ProfileScr::gI().figure->update(); }
  } wardrobe;
  openOwn();
  const auto hat = GameData::gI().parts->getPart(501);
  ASSERT_TRUE(hat);
  // Kept to see that coming back shows the same character: a newly made one would have lost the
  // hat that is tried on meanwhile.
  const Mirel* const shown = ProfileScr::gI().mirelTarget();
  wardrobe.interruptLast();
  wardrobe.SetCurrent();
  ProfileScr::gI().figure->tryOn(*hat);
  expect("step 50");
  ProfileScr::gI().show();
  expect("step 50");
  ASSERT_EQ(ProfileScr::gI().mirelTarget(), shown);
  EXPECT_TRUE(ProfileScr::gI().mirelTarget()->clothes.getSeriByID(501));
  expect("tap " + kProfile + "BtnBack");
  expect("wait 10 screen=HouseScr");
  EXPECT_FALSE(ProfileScr::gI().figure);
}

TEST_F(Profiles, showWhatThePlayerHasAndWearsNow) {
  openOwn();
  server->command("money 1 500");
  const std::string coins = "text " + kProfile + "View/Default/Coin/Text";
  // The label separates thousands with a dot: 50.500 after these 500 coins, and 51.000 after the
  // next.
  waitFor("the coins", [&] { return expect(coins) == "50.500"; });
  expect("tap " + kProfile + "BtnBack");
  {
    Relay relay;  // of a server that tells it only here
    // Drops the message about money by passing on nothing, so the new sum can reach the client
    // only with the profile. The purse must take it over from there too.
    relay.says[Cmd_Message::ON_MONEY] = [](BytesView) { return Relay::Said{}; };
    server->command("money 1 500");
    openOwn();
    EXPECT_EQ(expect(coins), "51.000");
    EXPECT_EQ(Canvas::gI().purse.money1, 51'000);
  }
  const auto portrait = [] { return ProfileImageManager::gI().getProfileImage(Mirel::own()->ID, 0); };
  // Runs up to 600 frames until the portrait is another one. If none comes it returns the old one,
  // and the comparison by the caller fails.
  const auto next = [&](const ImagePtr& before) {
    for (int frames = 600; portrait() == before && frames > 0; --frames) loop().runFrame(true);
    return portrait();
  };
  const ImagePtr drawn = portrait(), before = next(drawn);
  EXPECT_NE(before, drawn);
  ProfileScr::gI().figure->tryOn(*GameData::gI().parts->getPart(501));
  EXPECT_NE(next(before), before) << "she wears a hat by now";
}

// A chat has asked for her picture, and closes before the world was drawn.
TEST_F(Profiles, showTheFaceThatWasToBeTakenElsewhere) {
  const auto portrait = [] { return ProfileImageManager::gI().getProfileImage(Mirel::own()->ID, 0); };
  Object& head = *Mirel::own()->headObj;
  // Without a head no face can be taken, so the manager gives the picture that it has for anybody;
  // the waits below compare with it.
  head.setActive(false);
  const ImagePtr anybody = portrait();
  head.setActive(true);
  waitFor("open eyes", [&] { return portrait() != anybody; });
  openOwn();
  waitFor("her own face", [&] { return portrait() != anybody; });
}

TEST_F(Profiles, haveThePictureThatThePlayerPicks) {
  ProfileImageManager& pictures = ProfileImageManager::gI();
  const int32_t own = Mirel::own()->ID;
  EXPECT_FALSE(pictures.checkProfileImage(own, 0));
  // Wider than high, so that cutting a square out of it can be told from merely shrinking it.
  Image photo(900, 600);
  std::ranges::fill(photo.rgba, uint8_t(200));
  const auto file = folders().pictures / "photo.png";
  replaceFile(file, encodePng(photo));
  gallery().prepare(file.string());
  openOwn();
  expect("tap " + kProfile + "View/Top/BtnMirel");
  waitFor("the picture in both sizes",
          [&] { return pictures.checkProfileImage(own, 0) && pictures.checkProfileImage(own, 1); });
  EXPECT_EQ(pictures.getProfileImage(own, 0)->w, 341) << "a square of the shorter side";
  EXPECT_EQ(pictures.getProfileImage(own, 1)->w, 512);

  // The next start finds it on the device, before the server has answered.
  sleep(true);
  // Forgets the pictures in memory, as a new start would, so the one found next has to come from
  // the device.
  pictures.clearData();
  waitFor("the stored picture", [&] { return pictures.checkProfileImage(own, 0); });
  sleep(false);

  // A server may answer the version that is there without its bytes.
  Relay relay;
  int answers = 0;
  relay.says[Cmd_Message::MIREL_PROFILE] = [&](BytesView data) {
    constexpr size_t kHead = 8;  // kind, size, player, version
    // Keeps the first 8 bytes of the real answer, so kind, size, player and version still fit the
    // request. Growing it by 4 adds zero bytes where the picture would follow.
    Bytes unchanged(data.begin(), data.begin() + kHead);
    unchanged.resize(kHead + 4);
    ++answers;
    return Relay::Said{{Cmd_Message::MIREL_PROFILE, unchanged}};
  };
  // Twice, because an answer without bytes might also spoil the stored copy, which would show only
  // at the start after it.
  for (int starts = 0; starts < 2; ++starts) {
    pictures.clearData();
    pictures.checkProfileImage(own, 0);
    waitFor("both answers", [&] { return std::exchange(answers, 0) >= 2; });
    waitFor("the picture as it was", [&] { return pictures.checkProfileImage(own, 0); });
  }
}

TEST_F(Profiles, comeOnlyWholeAndOverAPlace) {
  const auto receive = [](Bytes payload) {
    Message message(Cmd_Message::GET_PROFILE_MIREL, std::move(payload));
    guarded("a profile", [&] { GlobalMessageHandler::gI().onMessage(message); });
  };
  // The payload ends too early. Reading it fails inside guarded(), and the screen must not have
  // opened with half a profile.
  receive({0, 0, 0, 9, 0, 1, 'X', 1, 1, 1});
  EXPECT_EQ(driver().state("screen"), "HouseScr") << "it was short";
  ChatScreen::gI().start();
  expect("wait 5 screen=ChatScreen");
  // A complete profile this time, but it arrives while the chat is open, and that must stay in
  // front.
  ParkService::gI().requestProfileMirel(kVy);
  expect("step 100");
  EXPECT_EQ(driver().state("screen"), "ChatScreen");
}

// Signs count from 1, which runs over the turn of the year: 22.12 and 19.1 both give 1, while
// 21.12 is still 12 and 20.1 already 2. Dates that don't exist, such as day 0 or month 13, give 1
// as well.
TEST(Zodiac, beginsWithTheWinter) {
  const struct {
    int day, month, sign;
  } kDays[] = {{19, 1, 1},   {20, 1, 2},  {18, 2, 2}, {19, 2, 3}, {21, 6, 6},
               {21, 12, 12}, {22, 12, 1}, {0, 5, 1},  {3, 13, 1}};
  for (const auto& each : kDays)
    EXPECT_EQ(CalZodiac(each.day, each.month), each.sign) << each.day << '.' << each.month;
}

}  // namespace
