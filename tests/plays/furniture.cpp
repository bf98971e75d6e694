// Furniture and paint: bought, given, put away and sold.
#include <map>
#include <optional>
#include <ranges>
#include <sstream>

#include "client/chat/ChatScreen.h"
#include "client/data/tables/HouseItemTable.h"
#include "client/home/FarmService.h"
#include "client/home/HouseScr.h"
#include "client/home/HouseShopScr.h"
#include "client/home/StorageScr.h"
#include "client/home/homeGoods.h"
#include "client/net/Cmd_Message.h"
#include "client/people/interactions.h"
#include "client/things/DynamicObject.h"
#include "client/things/DynamicObjects.h"
#include "client/ui/display/Hud.h"
#include "client/ui/popups/InfoPopup.h"
#include "client/world/ChairObj.h"
#include "client/world/Finger.h"
#include "client/world/Load.h"
#include "client/world/MapPath.h"
#include "client/world/Taps.h"
#include "engine/physics/Collider.h"
#include "engine/physics/Physics.h"
#include "engine/render/Camera.h"
#include "engine/render/MeshRenderer.h"
#include "tests/plays/HomePlay.h"
#include "tests/plays/Relay.h"
#include "tools/Bot.h"

namespace {

const std::string kHeld = "/HouseItems/-1";  // what is shown before it is bought
// These are item ids as listItem carries them in IDInfo, not the ids that a bought thing gets. Two
// sofas share kSofa but differ in ID, so tests that follow one particular thing keep its ID.
constexpr int16_t kSofa = 3, kTulips = 66, kPiano = 43;
constexpr int32_t kTulipsCost = 90;

// The fixture behind these tests. They act in two ways: text commands go through expect() like the
// hands of a player, and calls on FarmService or ParkService skip the windows. Either way the
// answer comes later, so a test waits for a state of the client before it reads what has changed.
struct Furniture : HomePlay {
  Furniture() {
    waitFor("the furniture", isThere);
    const engine::Vec3 at = Canvas::gI().mirel->GetPosition();
    // The height is kept from where the character stands, so just x and z are set. Taps and drags
    // below look for things on the screen, and so depend on the view from here.
    standAt({-20, at.y, -270});  // one arrives somewhere around it
    expect("step 60");
  }
  // An empty list counts as not there, so a wait does not end before the things have arrived. For
  // the same reason it would wait in vain in a home without furniture; comeTo() below allows for
  // that case itself. The model is tested for null before it is asked whether it still loads.
  static bool isThere() {
    auto& items = HouseScr::gI().listItem;
    return !items.empty() &&
           std::ranges::none_of(items, [](auto& each) { return !each->obj || each->isLoading(); });
  }
  // Gives the chair id of the first thing of type TYPE_GHE3. Without one it throws, which ends the
  // test here instead of letting it go on with a chair that doesn't exist.
  static int16_t seatsOfTheSofa() {
    const auto& all = HouseScr::gI().listItem;
    const auto sofa = std::ranges::find(all, HouseItem::TYPE_GHE3, [](auto& each) { return each->type; });
    if (sofa == all.end()) throw std::runtime_error("no sofa");
    return (*sofa)->idChair;
  }
  static auto tulips() {
    return std::ranges::count(HouseScr::gI().listItem, kTulips, [](auto& each) { return each->IDInfo; });
  }
  // Asks the server directly, without the shop and its preview. The place is searched near cell
  // {6, 7} for the footprint of the item, and value() throws if none is free. A negative direction
  // is raised to 0 before it is sent. The call doesn't wait for the purchase: the caller has to,
  // before it looks at listItem or the coins.
  static void buy(int16_t item) {
    const auto info = GameData::gI().houseItems->getHouseItemInfo(item, HouseItemInfo::KIND_INSIDE);
    const auto spot = HouseScr::gI().grid.findNearFreePos(footprintOf(*info), {6, 7}, true).value();
    FarmService::gI().buyItem(item, spot.cell.x, spot.cell.y, std::max(spot.direction, 0),
                              HouseItemInfo::KIND_INSIDE);
  }
  // To see it in the home first.
  void hold(int tab, int row) {
    // The shop stays open with the chosen thing in preview, so the caller ends it with BtnOK or
    // BtnCancel and then leaves the shop. Tabs and rows count from 0.
    choose("BtnHouseShop");
    openTab(tab);
    expect("tap " + kGoods + "Row " + std::to_string(row));
    expect("step 60");
  }
  // Waits for the answer, so that what the visitor does next happens when that home has been sent
  // to him. The 1 is the area inside the house; 0 is the yard.
  static void visit(Bot& visitor, int32_t owner) {
    FarmService(visitor.session).getInfoHouse(1, owner);
    visitor.wait(Cmd_Message::GET_INFO_HOUSE);
  }
  // Commands count y from the top of the window and Finger from the bottom, so y is turned over:
  // in a window 720 high, 100 becomes 620. The filter lets each renderer pass, so whatever covers
  // the wanted thing is found as well.
  static std::vector<Finger::Seen> seenAt(float x, float y) {
    const engine::Vec2 pixel{x, float(engine::window().height()) - y};
    return Finger(pixel, [](const engine::Renderer&) { return true; }).below().seen;
  }
  // Where nobody stands before it, and not at its edge: the view may still come to rest.
  static std::string seenPlaceOf(const std::string& path) {
    // The step of the search in pixels and also the margin. A point counts when the thing is the
    // first one seen there and 12 pixels above, left and right of it, so a small shift of the view
    // doesn't make the tap miss.
    constexpr float kInside = 12;
    const engine::Object* const object = engine::scene().find(path);
    const auto isSeen = [&](float x, float y) {
      const auto seen = seenAt(x, y);
      return !seen.empty() && seen.front().object->isBelow(*object);
    };
    // Scans row by row, x from 400 to 1492 and y from 100 to 988. These bounds are pixels and
    // don't follow the size of the window, so the thing has to show within them in whatever window
    // a test sets. If the path names nothing, the loop is skipped and the failure below is
    // reported.
    for (float y = 100; object && y < 1000; y += kInside)
      for (float x = 400; x < 1500; x += kInside)
        if (isSeen(x, y) && isSeen(x, y - kInside) && isSeen(x - kInside, y) && isSeen(x + kInside, y))
          return std::to_string(x) + " " + std::to_string(y);
    // This marks the test as failed but lets it run on, so callers still get two numbers that they
    // can parse.
    ADD_FAILURE() << path << " is not seen";
    return "0 0";
  }
  // What is gripped stays below the finger, which trembles.
  void drag(const HouseItem& item, Cell to) {
    // Moves a thing by the spot where it is gripped, not by its centre. The point of the model
    // under the finger is shifted by the way between the two cells and projected back to the
    // screen; that is where the finger has to end. The end is worked out before the press, so it
    // fits only as long as the view keeps still during the drag.
    const std::string pixel = seenPlaceOf(item.obj->path());
    float x = 0, y = 0;
    std::istringstream(pixel) >> x >> y;
    const float height = float(engine::window().height());
    const engine::Vec3 grip = seenAt(x, y).at(0).point;
    const engine::Vec3 way = HouseGrid::toWorld(to) - HouseGrid::toWorld(item.cell());
    const engine::Vec3 end = Main::gI().camera->toScreen(grip + way);
    expect("press 0 " + pixel);
    // Six moves: at 30, 70 and 100 percent of the way, first 5 pixels too far right and then
    // exactly. From x 100 to 200 that gives 135, 130, 175, 170, 205, 200. The last one is exact,
    // so the cell can be compared before the finger lifts.
    for (const float part : {0.3f, 0.7f, 1.f})
      for (const float trembles : {5.f, 0.f}) {
        const float nowX = glm::mix(x, end.x, part) + trembles, nowY = glm::mix(y, height - end.y, part);
        expect("move 0 " + std::to_string(nowX) + " " + std::to_string(nowY));
      }
    EXPECT_EQ(item.cell(), to);
    expect("release 0 " + std::to_string(end.x) + " " + std::to_string(height - end.y));
    expect("step 30");
  }
  // Relies on new things being added at the end of listItem. The list keeps the ownership, and it
  // must not be empty. Ask again after a purchase or a reload instead of keeping the pointer.
  static HouseItem* newest() { return HouseScr::gI().listItem.back().get(); }
};

// The carousel has a chair too, but isn't furniture. It is set up first, so that the arrival of
// the sofa could disturb it: afterwards its chair must still point to it, and no piece of
// furniture may use one of the two chair ids reserved for such objects.
TEST_F(Furniture, leavesTheSeatsOfOtherThingsAlone) {
  constexpr int16_t kCarousel = 15101;
  DynamicRecord record;
  record.ID = 20'001;
  record.type = DynamicRecord::Type_ActionInteract;
  record.IDmodel = kCarousel;
  record.askInfo = "A ride?";
  DynamicObjects& things = DynamicObjects::gI();
  things.addDynamicObj(std::make_unique<DynamicObject>(record));
  const DynamicObject& carousel = *things.getDynamicObj(record.ID);
  waitFor("the carousel", [&] { return carousel.chair() != nullptr; });
  // The furniture is complete already, so isThere() alone would hold at once. The grown list is
  // what shows that the sofa has come.
  const size_t before = HouseScr::gI().listItem.size();
  buy(kSofa);
  waitFor("the sofa", [&] { return HouseScr::gI().listItem.size() > before && isThere(); });
  EXPECT_EQ(carousel.chair()->dynamicObj.get(), &carousel);
  for (const auto& each : HouseScr::gI().listItem)
    EXPECT_TRUE(each->idChair != kStandsThere && each->idChair != kStandsThereToo) << each->name;
}

// Follows one purchase through all who hear of it: the buyer, a visitor in the same home, the chat
// and the balance. Then a purchase without enough coins must change nothing, and a restart shows
// that both results were kept.
TEST_F(Furniture, isPaidOnceAndStaysOrIsRefused) {
  const auto before = tulips();
  const int32_t money = coins();
  {
    Bot nam("Nam");
    nam.enter(server->gamePort());
    FarmService(nam.session).getInfoHouse(1, Canvas::gI().mirel->ID);
    nam.wait(Cmd_Message::GET_INFO_HOUSE);

    buy(kTulips);
    expectTold("Transaction completed");
    nam.wait(Cmd_Message::SUB_FARM);
  }
  EXPECT_TRUE(ChatScreen::gI().getPlayerChild(ChatScreen::ID_ADMIN)) << "it is also told in the chat";
  EXPECT_EQ(Hud::gI().numMess, 0) << "but is no news";
  waitFor("the true balance", [&] { return coins() == money - kTulipsCost; });
  EXPECT_EQ(tulips(), before + 1);
  waitFor("their model", isThere);

  // Adds the difference to 100, which is negative here: with 910 coins it sends -810. The wait is
  // needed because the piano must be asked for when the balance is known to be too low.
  server->command("to Lan money 1 " + std::to_string(100 - coins()));
  waitFor("the loss", [] { return coins() == 100; });
  buy(kPiano);
  expectTold("You don't have enough coins.");
  const auto all = HouseScr::gI().listItem.size();

  restart();
  EXPECT_EQ(HouseScr::gI().listItem.size(), all);
  EXPECT_EQ(tulips(), before + 1);
  EXPECT_EQ(coins(), 100);
}

TEST_F(Furniture, aSofaIsBoughtPutAwayTakenOutAndSold) {
  constexpr int32_t kCost = 900;
  const int32_t money = coins();
  hold(0, 2);
  expect("tap " + kPreview + "BtnOK");
  tapOk();
  expectTold("Transaction completed");
  ASSERT_EQ(newest()->IDInfo, kSofa);
  const int id = newest()->ID;
  waitFor("its model", isThere);
  waitFor("the true balance", [&] { return coins() == money - kCost; });
  leaveShop();

  // Leaves the sofa selected in the storage, with its preview open, so the caller decides between
  // BtnOK, which puts it back into the home, and BtnSell. It taps newest(), so the sofa has to be
  // the last thing in the list and has to have its model.
  const auto putAway = [&] {
    choose("BtnEditHouse");
    expect("tap " + seenPlaceOf(newest()->obj->path()));
    expect("wait 5 popup=EditGoodsPopup");
    expect("step 5");
    expect("tap /Canvas/PanelPopup/EditGoodsPopup/Fan/Action: 2");
    waitFor("the empty place", [&] { return !HouseScr::gI().getHouseItem(id); });
    expect("tap /Canvas/PanelGeneral/MainScr/BtnBack");
    choose("BtnFarmShop");
    expect("tap " + kGoods + "Row 0");
    expect("step 60");
  };
  putAway();
  expect("tap " + kPreview + "BtnOK");
  // The same ID has to come back: taking a thing out of the storage is no new purchase.
  waitFor("the sofa again", [&] { return newest()->ID == id && isThere(); });
  leaveShop();
  putAway();
  expect("tap " + kPreview + "BtnSell");
  EXPECT_EQ(expect("text " + kInfo + "/Info"), "Do you want to sell? Sofa for Two price: 450 Coins?");
  tapOk();
  expectTold("Transaction completed, you earned: 450 Coins");
  // 900 were paid and 450 came back, so 450 are missing in the end. Putting the sofa away and
  // taking it out in between cost nothing.
  waitFor("the true balance", [&] { return coins() == money - kCost / 2; });
  expect("step 30");
  EXPECT_TRUE(StorageScr::gI().listStoreItem.empty());
  leaveShop();
}

// What a thing brings is up to each server.
TEST_F(Furniture, noSumIsPromisedWhereTheServerNamesNoRule) {
  // Gives what follows the name of the thing, so the test doesn't depend on which thing is first
  // in the list. From "Sofa for Two price: 450 Coins?" it would be " price: 450 Coins?". The popup
  // is closed again so that the next question starts without it.
  const auto question = [this] {
    const HouseItem& thing = *HouseScr::gI().listItem.at(0);
    askToSell(thing, thing.ID, [] {});
    const std::string text = expect("text " + kInfo + "/Info");
    InfoPopup::gI().end();
    return text.substr(text.find(thing.name) + thing.name.size());
  };
  EXPECT_EQ(question().find(" price: "), 0);
  Relay relay;
  bool isBack = false;
  // The relay passes the answer on without its last byte. The client must still accept the home,
  // and then ask its question without a price. Asking for the present area once more makes the
  // client read this shortened answer.
  relay.says[Cmd_Message::GET_INFO_HOUSE] = [&](BytesView data) {
    isBack = true;
    return Relay::Said{{Cmd_Message::GET_INFO_HOUSE, data.first(data.size() - 1)}};
  };
  FarmService::gI().getInfoHouse(HouseScr::gI().Area, Mirel::own()->ID);
  waitFor("the way in", [&] { return isBack; });
  expect("wait 20 popup=none");
  EXPECT_EQ(question(), "?");
}

TEST_F(Furniture, aSofaIsRefusedOverTheTableAndBoughtBesideIt) {
  constexpr int16_t kTable = 12;
  const int32_t money = coins();
  const auto all = HouseScr::gI().listItem.size();
  const auto table =
      std::ranges::find(HouseScr::gI().listItem, kTable, [](auto& each) { return each->IDInfo; });
  ASSERT_NE(table, HouseScr::gI().listItem.end());
  const Cell taken{(*table)->x, (*table)->y};
  hold(0, 2);
  // A square covers the same cells in each direction, so the place that is found doesn't depend on
  // how the sofa is turned later.
  const Footprint turning{.w = 2, .h = 2};
  const Cell free = HouseScr::gI().grid.findNearFreePos(turning, {3, 6}, false)->cell;
  // The preview may stand over the table, as drag() checks that it gets there. It is the purchase
  // that is refused, and the number of things must stay as it was.
  drag(*HouseShopScr::gI().placed(), taken);
  expect("tap " + kPreview + "BtnOK");
  expectTold("Can not put the item here!");
  EXPECT_EQ(HouseScr::gI().listItem.size(), all);

  drag(*HouseShopScr::gI().placed(), free);
  const engine::Object* const held = engine::scene().find(kHeld);
  ASSERT_TRUE(held);
  const engine::Vec3 before = held->forward();
  for (int quarter = 0; quarter < 2; ++quarter) expect("tap " + kPreview + "BtnRotate");
  expect("tap " + kPreview + "BtnOK");
  tapOk();
  expectTold("Transaction completed");
  EXPECT_EQ(newest()->IDInfo, kSofa);
  EXPECT_EQ((Cell{newest()->x, newest()->y}), free);
  waitFor("its model", isThere);
  // Two quarters make a half turn, so the new forward points against the old one and their product
  // is near -1. The bought sofa is compared with the preview, which shows that the direction
  // reached the server and came back.
  EXPECT_LT(glm::dot(newest()->obj->forward(), before), -0.9f) << "it was turned round";
  waitFor("the true balance", [&] { return coins() == money - 900; });
  leaveShop();
}

// Runs the same drag at 16:9, 4:3 and 13:6. Each pass cancels its preview and leaves the shop, so
// the next one starts from the home again, in the new size.
TEST_F(Furniture, staysBelowTheFingerInEveryWindow) {
  for (const auto& [width, height] : {std::pair(1280, 720), {1024, 768}, {2340, 1080}}) {
    engine::window().resize(width, height);
    expect("step 100");
    hold(0, 2);
    const HouseItem& sofa = *HouseShopScr::gI().placed();
    const Footprint turning{.w = 2, .h = 2};
    const Cell now = sofa.cell();
    drag(sofa, HouseScr::gI().grid.findNearFreePos(turning, {now.x + 1, now.y}, true)->cell);
    expect("tap " + kPreview + "BtnCancel");
    leaveShop();
  }
}

// In one's home as in the shop.
TEST_F(Furniture, staysWhileASecondFingerTurnsTheView) {
  const auto& all = HouseScr::gI().listItem;
  // True where the first thing that the ray meets belongs to no furniture. A ray that meets
  // nothing doesn't count, as there would be no floor to drag on.
  const auto isBare = [&](float x, float y) {
    const auto hit = engine::rayCast(Main::gI().camera->ray({x, float(engine::window().height()) - y}), 1000);
    return hit &&
           std::ranges::none_of(all, [&](const auto& each) { return hit->object->isBelow(*each->obj); });
  };
  // One finger holds the sofa while a second one moves 300 pixels down. The view has to turn, but
  // the sofa has to keep its cell. Afterwards a finger that drags over bare floor must not pull
  // the sofa along either, and the whole must not pass for a tap that opens a popup.
  const auto turn = [&](const HouseItem& sofa) {
    const Cell cell = sofa.cell();
    const float yaw = Main::gI().camera->object().euler().y;
    const std::string seen = seenPlaceOf(sofa.obj->path());
    expect("press 0 " + seen);
    expect("frame 5");
    expect("press 1 1600 300");
    for (int y = 310; y <= 600; y += 10) expect("move 1 1600 " + std::to_string(y));
    expect("release 0 " + seen);
    expect("release 1 1600 600");
    expect("frame 5");
    // The remainder brings the difference of the angles into the range from -180 to 180. A turn
    // from 350 to 5 degrees counts as 15 and not as 345.
    EXPECT_GT(std::abs(std::remainder(Main::gI().camera->object().euler().y - yaw, 360.f)), 10);
    float x = 500;
    while (!isBare(x, 800) && x < 1500) x += 10;
    const std::string floor = " 0 " + std::to_string(x);
    expect("press" + floor + " 800");
    expect("move" + floor + " 600");
    expect("release" + floor + " 600");
    EXPECT_EQ(sofa.cell(), cell);
    EXPECT_EQ(engine::driver().state("popup"), "none");
  };
  choose("BtnEditHouse");
  turn(**std::ranges::find(all, HouseItem::TYPE_GHE3, [](auto& each) { return each->type; }));
  expect("key escape");
  expect("step 60");
  hold(0, 2);
  turn(*HouseShopScr::gI().placed());
}

// Nobody has to go back first.
TEST_F(Furniture, standsWhereItWasPutLast) {
  // Drags the newest thing to a free cell near the one two to the right, and returns that cell for
  // the comparison after the reload. The editing isn't closed afterwards, so the new place has to
  // be stored without it.
  const auto putElsewhere = [this] {
    HouseItem& tulips = *newest();
    expect("wait 10 active /Canvas/PanelGeneral/MainScr/Top/MenuHouseScr/BtnConfig");
    choose("BtnEditHouse");
    const Cell there =
        HouseScr::gI().grid.findNearFreePos(tulips, {tulips.x + 2, tulips.y}, true).value().cell;
    drag(tulips, there);
    // While a thing is moved, cell() follows the finger, but x and y still hold the place from
    // before. Compare with cell() to learn where it is shown.
    EXPECT_NE(tulips.cell(), (Cell{tulips.x, tulips.y}));
    return there;
  };
  buy(kTulips);
  expectTold("Transaction completed");
  waitFor("its model", isThere);
  Cell there = putElsewhere();
  restart();
  waitFor("the furniture", isThere);
  EXPECT_EQ(newest()->cell(), there) << "the window was closed";
  there = putElsewhere();
  dropConnection("Lan");
  // The order matters: isThere() is false for an empty list, and newest() may not be called on
  // one, which can happen while the home is loaded again.
  waitFor("the furniture at its place", [&] { return isThere() && newest()->cell() == there; });
}

TEST_F(Furniture, isTakenAlsoBehindATree) {
  hold(0, 2);
  const HouseItem& sofa = *HouseShopScr::gI().placed();
  const Cell before = sofa.cell();
  const engine::Camera& camera = *Main::gI().camera;
  const engine::Vec3 middle = sofa.obj->position() + engine::Vec3(0, 8, 0);
  engine::Object& tree = engine::Object::make("tree");
  // The tree stands at 30 percent of the way from the sofa to the camera, so its box is met before
  // the sofa on the line through the middle. The press has to reach the sofa all the same, and the
  // move 300 pixels to the right must then bring it to another cell.
  tree.setPosition(glm::mix(middle, camera.object().position(), 0.3f));
  tree.add<engine::BoxCollider>().setSize(engine::Vec3(20));
  const engine::Vec3 seen = camera.toScreen(middle);
  const float height = float(engine::window().height());
  const auto at = [&](float right) {
    return " 0 " + std::to_string(seen.x + right) + ' ' + std::to_string(height - seen.y);
  };
  expect("press" + at(0));
  expect("move" + at(300));
  EXPECT_NE(sofa.cell(), before);
  expect("release" + at(300));
}

TEST_F(Furniture, isTakenBehindWhatHasGivenWay) {
  const auto& all = HouseScr::gI().listItem;
  const auto boxOf = [](const auto& each) {
    return each->obj->template getFirstBelow<engine::MeshRenderer>()->bounds();
  };
  const auto tall = std::ranges::find_if(all, [&](auto& each) { return boxOf(each).size().y > 30; });
  const auto sofa = std::ranges::find(all, HouseItem::TYPE_GHE3, [](auto& each) { return each->type; });
  ASSERT_TRUE(tall != all.end() && sofa != all.end());
  choose("BtnEditHouse");
  // The pixel has to be found before the tall thing is moved, since afterwards that one covers the
  // sofa.
  const std::string seen = seenPlaceOf((*sofa)->obj->path());
  float x = 0, y = 0;
  std::istringstream(seen) >> x >> y;
  // Puts the middle of the tall thing's box 50 units along the ray to the sofa. The shift is taken
  // from the centre of the bounds, because the position of an object need not be the middle of
  // what is drawn. The frames after it give the thing time to give way; the press must then select
  // the sofa and leave the tall one alone.
  const engine::Ray ray = Main::gI().camera->ray({x, float(engine::window().height()) - y});
  (*tall)->obj->setPosition((*tall)->obj->position() + ray.at(50) - boxOf(*tall).center());
  expect("frame 20");
  expect("press 0 " + seen);
  EXPECT_EQ((*tall)->curState(), HouseItem::NotSelected);
  EXPECT_EQ((*sofa)->curState(), HouseItem::Placeable);
  expect("release 0 " + seen);
}

// The camera looks at what was moved last until something else is moved.
TEST_F(Furniture, staysWholeWhenTheNextPieceIsTaken) {
  const auto& all = HouseScr::gI().listItem;
  const auto tall = std::ranges::find_if(all, [](const auto& each) {
    return each->kind != Footprint::Hangs &&
           each->obj->template getFirstBelow<engine::MeshRenderer>()->bounds().size().y > 30;
  });
  ASSERT_TRUE(tall != all.end());
  HouseItem& moved = **tall;
  // The distance by which the next piece is chosen. Hanging things and the moved piece itself get
  // an unlimited one, so that the minimum falls on the nearest other thing that stands on the
  // floor, where the moved piece is most likely to be in the way.
  const auto away = [&](const auto& each) {
    const bool isOther = each->kind != Footprint::Hangs && each.get() != &moved;
    return isOther ? glm::distance(each->obj->position(), moved.obj->position()) : engine::kUnlimited;
  };
  choose("BtnEditHouse");
  drag(moved, HouseScr::gI().grid.findNearFreePos(moved, {moved.x + 2, moved.y + 2}, true).value().cell);
  expect("step 100");  // the camera follows
  expect("tap " + seenPlaceOf((*std::ranges::min_element(all, {}, away))->obj->path()));
  ASSERT_EQ(moved.curState(), HouseItem::NotSelected);
  expect("frame 20");
  // Once another piece is taken, the first one must be drawn in full again: each of its renderers
  // is on and carries no fading.
  for (const engine::MeshRenderer* each : moved.obj->getBelow<engine::MeshRenderer>())
    EXPECT_TRUE(each->enabled() && each->sharedMaterial()->number("_Faded") == 0);
}

// Each thing of the shop, in all four directions: where it was shown, there it stands for whoever comes in.
TEST_F(Furniture, standsWhereItWasShownHoweverItIsTurned) {
  // The number of things to gather before they are compared and sold. Comparing means a reload, so
  // it is done in batches: when 40 stand there, when no free cell is left, or before each animal,
  // which thus comes into an emptied home.
  constexpr size_t kMost = 40;  // more stand on the other floors
  HouseScr& home = HouseScr::gI();
  FarmService& service = FarmService::gI();
  server->command("to Lan money 1 5000000");
  server->command("to Lan money 2 5000");
  const auto comeTo = [&](int area) {
    service.getInfoHouse(area, Canvas::gI().mirel->ID);
    // A home from which everything was sold is empty for good, so an empty list is accepted here
    // once the area is right.
    waitFor("the things", [&] { return home.Area == area && (home.listItem.empty() || isThere()); });
  };
  int compared = 0;
  for (const int8_t side : {HouseItemInfo::KIND_INSIDE, HouseItemInfo::KIND_OUTSIDE}) {
    const bool isInside = side == HouseItemInfo::KIND_INSIDE;
    const auto sellAll = [&] {
      // The loop walks over listItem itself, so the list must not change until the wait below
      // takes in the answers.
      for (const auto& each : home.listItem) service.SellItem(each->ID, side, false);
      waitFor("the empty home", [&] { return home.listItem.empty(); });
    };
    struct Shown {
      engine::Vec3 place, forward;
    };
    std::map<int, Shown> shown;
    // Goes to the other area and back, so the home is built from what the server has stored and
    // not from what was added at the purchase. Equal sizes show that nothing is missing or extra,
    // since looking up an unknown ID in the map would just add an entry of zeros. Then the home is
    // emptied for the next batch.
    const auto compare = [&] {
      comeTo(!isInside);
      comeTo(isInside);
      EXPECT_EQ(home.listItem.size(), shown.size());
      for (const auto& each : home.listItem) {
        EXPECT_LT(glm::distance(each->obj->position(), shown[each->ID].place), 0.1f) << each->name;
        EXPECT_GT(glm::dot(each->obj->forward(), shown[each->ID].forward), 0.9f) << each->name;
        ++compared;
      }
      shown.clear();
      sellAll();
    };
    const auto freeCell = [&](const Footprint& item) -> std::optional<Cell> {
      for (int y = 0; y < home.grid.numHcell(); ++y)
        for (int x = 0; x < home.grid.numWcell(); ++x)
          if (home.grid.checkCanPutItem(item, {x, y})) return Cell{x, y};
      return {};
    };
    comeTo(isInside);
    sellAll();
    const HouseItemTable& table = *GameData::gI().houseItems;
    for (const auto& info : isInside ? table.houseItemList : table.houseItemListOutSide) {
      const auto animals = table.listStableInfo.find(info->IDInfo);
      // Leaves out what has no price, and animals that need a level above 1.
      if (info->cost().money == Money::None || (animals && animals->lvUnlock > 1)) continue;
      for (int turn = 0; turn < 4; ++turn) {
        HouseItem held(-1, info->IDInfo, side);
        // What covers a room has no place of its own to compare. The kind is the same in each
        // direction, so the other turns are left out too.
        if (held.kind == Footprint::Covers) break;
        // A copy of the footprint alone: its direction can be set for the search of a cell without
        // turning the model.
        Footprint turned = held;
        turned.direction = turn;
        if (shown.size() == kMost || animals || !freeCell(turned)) compare();
        // If the home was just emptied, this search runs on bare ground. Should the thing fit
        // nowhere even there, value() throws.
        const Cell cell = freeCell(turned).value();
        held.update();
        held.setPosition(cell);
        while (held.direction < turn) held.rotate(held.direction + 1);
        const Shown place{held.obj->position(), held.obj->forward()};
        held.destroy();
        service.buyItem(info->IDInfo, cell.x, cell.y, turn, side);
        // The map holds what was bought since the home was last empty, so one thing more than that
        // in the list is the new one, and newest() can be asked for its ID.
        waitFor("the thing", [&] { return home.listItem.size() > shown.size(); });
        shown[newest()->ID] = place;
      }
    }
    compare();
  }
  // Guards against a run that passes because nearly everything was skipped.
  EXPECT_GT(compared, 100);
}

// Along the walls that one sees: it doesn't end behind one of them.
TEST_F(Furniture, aPictureStaysBelowTheFinger) {
  const float height = float(engine::window().height());
  const auto hangsAt = [&](const HouseItem& item, engine::Vec2 at) {
    const auto hit = engine::rayCast(Main::gI().camera->ray({at.x, height - at.y}), 1000);
    return hit && hit->object->isBelow(*item.obj);
  };
  const HouseItem* picture = nullptr;
  engine::Vec2 at{0};
  expect("step 200");  // the view comes to rest
  // Looks for a point on a picture from 10 to 48 units above its position, in steps of 2, and
  // takes the first one that is on the screen and not covered. The loops stop trying as soon as a
  // picture is found, so the variable for the pixel keeps the point that fits it.
  for (const auto& each : HouseScr::gI().listItem)
    for (float above = 10; each->kind == Footprint::Hangs && above < 50 && !picture; above += 2) {
      const engine::Vec3 pixel = Main::gI().camera->toScreen(each->obj->position() + engine::kUp * above);
      at = {pixel.x, height - pixel.y};
      if (at.x > 60 && at.y > 100 && hangsAt(*each, at)) picture = each.get();
    }
  ASSERT_TRUE(picture) << "no picture is in sight";
  const int room = HouseScr::gI().grid.checkCurrentRoomSelect(picture->cell());
  choose("BtnEditHouse");
  const auto finger = [&](const char* what) {
    expect(std::string(what) + " 0 " + std::to_string(at.x) + " " + std::to_string(at.y));
  };
  finger("press");
  const Cell before = picture->cell();
  // Twelve moves lead the finger 720 pixels to the right and 120 up. After each the picture must
  // still be allowed to hang where it is, and in the room in which it started.
  for (int i = 0; i < 12; ++i) {
    at += engine::Vec2(60, -10);
    finger("move");
    EXPECT_EQ(picture->curState(), HouseItem::Placeable);
    EXPECT_EQ(HouseScr::gI().grid.checkCurrentRoomSelect(picture->cell()), room);
  }
  EXPECT_NE(picture->cell(), before);
  finger("release");
}

// The chairs at the kitchen's table have things and a wall between them and the living room.
TEST_F(Furniture, oneLeavesAChairWithoutWalkingThroughAnything) {
  const engine::Vec3 goal{-60, 0, -300};
  Mirel& own = *Canvas::gI().mirel;
  int chairs = 0;
  for (const auto& [id, chair] : Load::gI().listChairs) {
    // Keeps the chairs on the kitchen's side; those with x above -110 are left out.
    if (!chair->gameObj || chair->gameObj->position().x > -110) continue;
    ++chairs;
    own.OnActionItem(id, 0, 0);
    waitFor("the seat", [&] { return own.action == Base::SIT; });
    own.PrepairMove(goal);
    // The walk must have begun before the next wait, which ends when nobody is walking. Otherwise
    // it could end at once, with nothing checked.
    waitFor("the way out", [&] { return own.action != Base::SIT && own.isWaitMove; });
    bool isFree = false;
    // Whoever gets up starts among the things at the seat, which is allowed. Counting begins at
    // the first free cell: for thing, thing, free, thing, free the result is 1. A few such steps
    // may cut a corner, but five or more mean walking through something. A wall is wrong at any
    // time.
    int again = 0;  // steps, in things that he has left
    waitFor("the living room", [&] {
      const uint8_t kind = MapPath::gI().GetType(own.GetPosition());
      EXPECT_NE(kind, MapPath::TUONG) << id;
      isFree |= kind == MapPath::TRONG;
      again += isFree && kind == MapPath::DO_VAT;
      return !own.isWaitMove;
    });
    EXPECT_LT(again, 5) << id << ": more than a corner";
    EXPECT_LT(glm::distance(own.GetPosition(), goal), 3) << id;
  }
  EXPECT_GE(chairs, 2);
}

// Nobody comes from the next seat, or over whoever sits there.
TEST_F(Furniture, everySeatIsReachedFromBeforeIt) {
  // Compares just the goal of the walk with the point from which the seat is to be taken, and
  // doesn't wait for the walk itself. It goes through three areas, and the count at the end shows
  // that enough seats were really tried.
  Mirel& own = *Canvas::gI().mirel;
  int seats = 0;
  for (const int8_t area : {1, 2, 3}) {
    FarmService::gI().getInfoHouse(area, own.ID);
    waitFor("the room", [&] { return HouseScr::gI().Area == area && isThere(); });
    expect("step 60");
    for (const auto& [id, chair] : Load::gI().listChairs)
      for (int seat = 0; seat < chair->nSeat; ++seat) {
        if (chair->name == "chairForward") continue;  // a bench at the window, half of it behind the sofa
        own.OnActionItem(id, int16_t(seat), 0);
        EXPECT_LT(glm::distance(own.GetGoal(), chair->getPosJoin(seat)), 1)
            << chair->name << ' ' << id << ", seat " << seat << " in room " << int(area);
        own.OnActionItem(-1, -1, -1);
        ++seats;
      }
  }
  EXPECT_GT(seats, 10);
}

TEST_F(Furniture, beforeADoorLocksNobodyIn) {
  const engine::Object* const door = Load::gI().mapObject->find("MapHouse0");
  ASSERT_TRUE(door);
  MapPath& ways = MapPath::gI();
  ways.SetItem(0, 3, 6, 1);  // around the corner in which the door is
  ways.SetItem(5, 0, 1, 4);
  // Makes sure that the things really close off the corner. Without this the test would pass by
  // simply walking to the door.
  ASSERT_FALSE(ways.FindIEnum(Mirel::own()->GetPosition(), door->find("posJoin")->position()).reaches);
  Taps::doJoin(*door, door->position());
  waitFor("the garden", [] { return HouseScr::gI().Area == 0; });
}

TEST_F(Furniture, aVisitorWalksAroundTheNewSofaAndSitsDownOnIt) {
  Bot nam("Nam");
  nam.enter(server->gamePort());
  visit(nam, nam.id);
  HouseScr& home = HouseScr::gI();
  FarmService::gI().getInfoHouse(1, nam.id);
  waitFor("the other home", [&] { return home.HouseOnwer == nam.id && isThere(); });
  expect("step 60");

  // It comes to stand right in the way.
  const Mirel& own = *Canvas::gI().mirel;
  const Cell start = HouseGrid::toCell(own.GetPosition()), there{start.x - 2, start.y};
  const int across = 1;
  // This sofa serves only to check that the place is free for that direction. The one that counts
  // is bought by Nam, so the client learns of it from the server while standing there.
  HouseItem sofa(-1, kSofa, HouseItemInfo::KIND_INSIDE);
  sofa.rotate(across);
  ASSERT_TRUE(home.grid.checkCanPutItem(sofa, there));
  FarmService(nam.session).buyItem(kSofa, there.x, there.y, across, HouseItemInfo::KIND_INSIDE);
  waitFor("the sofa", [] { return newest()->IDInfo == kSofa && isThere(); });
  expect("step 5");
  const HouseItem& bought = *newest();
  // The goal lies behind the sofa in a straight line: from cell 10 the sofa comes to 8 and the
  // goal is 7. The check sits inside the wait, so it looks at the position each time the condition
  // is asked and not just at the end.
  const engine::Vec3 goal = HouseGrid::toWorld({there.x - 1, there.y});
  expect("walk " + std::to_string(goal.x) + " " + std::to_string(goal.z));
  waitFor("the way around", [&] {
    EXPECT_NE(MapPath::gI().GetType(own.GetPosition()), MapPath::DO_VAT) << "through the sofa";
    return glm::distance(own.GetPosition(), goal) < 3;
  });
  expect("tap " + seenPlaceOf(bought.obj->path()));
  waitFor("a seat", [&] { return own.action == Base::SIT; });
  EXPECT_EQ(own.IDChair, bought.idChair);
}

TEST_F(Furniture, twoWhoTapTheSofaTogetherGetASeatEach) {
  const int16_t chair = seatsOfTheSofa();
  Bot nam("Nam");
  nam.enter(server->gamePort());
  visit(nam, Canvas::gI().mirel->ID);
  waitFor("Nam", [&] { return Load::gI().getMirel(nam.id) != nullptr; });
  const Mirel &here = *Canvas::gI().mirel, &there = *Load::gI().getMirel(nam.id);
  // Both ask for seat 0 of the same chair. Each has to end up on the chair, but with different
  // seats, so one of them gets another seat than the one asked for.
  nam.park.setAction(chair, 0, 0, {-20, -270});
  ParkService::gI().setAction(chair, 0, 0, {-20, -270});
  waitFor("both", [&] { return here.IDChair == chair && there.IDChair == chair; });
  EXPECT_NE(here.IDSeat, there.IDSeat);
}

TEST_F(Furniture, whoeverComesInSeesWhoSits) {
  const int32_t own = Canvas::gI().mirel->ID;
  const int16_t chair = seatsOfTheSofa();
  Bot nam("Nam");
  nam.enter(server->gamePort());
  visit(nam, own);
  nam.park.setAction(chair, 0, 0, {-20, -270});
  const auto sits = [&] {
    const Mirel* const guest = Load::gI().getMirel(nam.id);
    return guest && guest->IDChair == chair && guest->action == Base::SIT;
  };
  waitFor("the guest on the sofa", sits);
  FarmService::gI().getInfoHouse(0, own);
  // The yard has to be reached first. Asked at once, the wait for the room would still see the old
  // one and pass before the guest was loaded anew.
  waitFor("the yard", [] { return !HouseScr::gI().isInside(); });
  FarmService::gI().getInfoHouse(1, own);
  waitFor("the room", [] { return HouseScr::gI().isInside() && isThere(); });
  waitFor("the guest, who still sits there", sits);
}

TEST_F(Furniture, whoeverSitsOnWhatIsPutAwayStandsUp) {
  const auto sofa = std::ranges::find_if(HouseScr::gI().listItem, [](auto& each) {
    return each->type == HouseItem::TYPE_GHE2 || each->type == HouseItem::TYPE_GHE3;
  });
  // Kept as a number, because the thing itself leaves the list when it is put away.
  const int id = (*sofa)->ID;
  expect("tap3d " + (*sofa)->obj->path());
  waitFor("a seat", [] { return Canvas::gI().mirel->action == Base::SIT; });
  FarmService::gI().putItemToStoreInSide(id);
  waitFor("the free way", [id] { return !HouseScr::gI().getHouseItem(id); });
  expect("step 30");
  EXPECT_NE(Canvas::gI().mirel->action, Base::SIT);

  // Whoever has tapped it at that moment stays, too.
  ParkService::gI().setAction(int16_t(Load::kSeatsOfFurniture + id), 0, 0, {-20, -270});
  expectTold("It is not here any more.");
  EXPECT_FALSE(Canvas::gI().mirel->isWaitMove);
}

TEST_F(Furniture, whoeverStandsWhereSomethingIsPutStepsAside) {
  const auto here = [] { return HouseGrid::toCell(Canvas::gI().mirel->GetPosition()); };
  const Cell before = here();
  const size_t things = HouseScr::gI().listItem.size();
  // The cell must be free beforehand. Only then does the last check show that the tulips took it,
  // and not something that stood there already.
  ASSERT_FALSE(HouseScr::gI().grid.isTaken(before));
  FarmService::gI().buyItem(kTulips, before.x, before.y, 0, HouseItemInfo::KIND_INSIDE);
  waitFor("the tulips", [&] { return HouseScr::gI().listItem.size() > things; });
  waitFor("a step aside", [&] { return !HouseScr::gI().grid.isTaken(here()); });
  EXPECT_TRUE(HouseScr::gI().grid.isTaken(before));
}

TEST_F(Furniture, aWallIsPainted) {
  // A copy, since the paint changes the list itself. The tabs of the shop count from 0, one less
  // than the kinds, hence the subtraction in the next line.
  const auto before = HouseScr::gI().listRoom;
  hold(HouseItemInfo::TUONG - 1, 0);
  // The bucket shows its colour at once in the room where it stands.
  const HouseItem& bucket = *HouseShopScr::gI().placed();
  EXPECT_GE(bucket.curRoomSelect(), 0);
  const Cell now = bucket.cell();
  const Cell there = HouseScr::gI().grid.findNearFreePos(Footprint(), {now.x + 1, now.y + 1}, true)->cell;
  drag(bucket, there);
  expect("tap " + kPreview + "BtnOK");
  tapOk();
  expectTold("Transaction completed");
  EXPECT_NE(HouseScr::gI().listRoom, before);
  expect("step 30");
  const int32_t money = coins();
  expect("tap " + kGoods + "Row 0");
  expect("step 60");
  // The preview is asked for again because the row was tapped anew. The same paint in the same
  // room has to be refused, and the coins taken just before must not change.
  drag(*HouseShopScr::gI().placed(), there);
  expect("tap " + kPreview + "BtnOK");
  tapOk();
  expectTold("The room looks like that already.");
  EXPECT_EQ(coins(), money);
  leaveShop();
  expect("step 30");
  const auto after = HouseScr::gI().listRoom;
  restart();
  EXPECT_EQ(HouseScr::gI().listRoom, after);
}

TEST_F(Furniture, visitorsGivePresentsWhichOthersOnlySee) {
  const int32_t own = Canvas::gI().mirel->ID;
  Bot nam("Nam"), hoa("Hoa");
  nam.enter(server->gamePort());
  hoa.enter(server->gamePort());
  const auto give = [](Bot& from) {
    FarmService(from.session).giftItem(kTulips, 6, 7, 1, HouseItemInfo::KIND_INSIDE);
  };
  visit(hoa, own);
  const auto before = tulips();
  give(hoa);
  expectTold("Hoa send gift to you Tulips. ");
  EXPECT_EQ(tulips(), before + 1);

  // In somebody else's home the client sees what is given there, and gives something itself.
  const int32_t money = coins();
  visit(hoa, nam.id);
  FarmService::gI().getInfoHouse(1, nam.id);
  waitFor("the other home", [&] { return HouseScr::gI().HouseOnwer == nam.id && isThere(); });
  expect("step 60");
  const auto there = tulips();
  give(hoa);
  waitFor("the present", [&] { return tulips() == there + 1; });
  expect("step 30");
  EXPECT_EQ(engine::driver().state("popup"), "none");
  EXPECT_EQ(coins(), money);
  hold(HouseItemInfo::DEN - 1, 0);
  // A reference, so that the wait below sees the new value when the answer arrives; the copy next
  // to it keeps the old one for the comparison.
  const int16_t& used = HouseShopScr::gI().space.usedSpace;
  const int usedBefore = used;
  expect("tap " + kPreview + "BtnOK");
  tapOk();
  expectTold("Send gift to Nam successfully.");
  waitFor("less room in that home", [&] { return used == usedBefore + 1; });
  waitFor("the true balance", [&] { return coins() == money - 260; });
  leaveShop();
}

// The connection is lost while a thing is held but not bought. After the return neither its
// buttons nor a dialog may remain, and nothing may be added or paid. Opening the same preview once
// more shows that the shop can still be used.
TEST_F(Furniture, aLostConnectionLeavesNothingOfAPreview) {
  const int32_t money = coins();
  const auto all = HouseScr::gI().listItem.size();
  hold(0, 2);
  expect("active " + kPreview + "BtnOK");
  dropConnection();
  waitFor("the furniture", isThere);
  expect("step 60");
  EXPECT_EQ(expect("exists " + kPreview + "BtnOK"), "false");
  EXPECT_EQ(engine::driver().state("dialog"), "none");
  EXPECT_EQ(HouseScr::gI().listItem.size(), all);
  EXPECT_EQ(coins(), money);
  hold(0, 2);
  expect("tap " + kPreview + "BtnCancel");
  leaveShop();
}

TEST_F(Furniture, whoeverIsCutOffWhileBuyingHasPaidOnceOrHasNothing) {
  const int32_t money = coins();
  const auto before = tulips();
  buy(kTulips);
  server->command("drop game");
  restart();
  waitFor("the furniture", isThere);
  EXPECT_LE(tulips(), before + 1);
  // Both outcomes are allowed, but the price must fit the number of things: with no new tulips the
  // balance is as before, with one it is 90 less.
  EXPECT_EQ(coins(), money - kTulipsCost * (tulips() - before));
}

}  // namespace
