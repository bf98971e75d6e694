// The yard of a home: what grows there, and who helps.
#include <ranges>
#include <set>
#include <sstream>

#include "client/base/mSystem.h"
#include "client/base/myWriter.h"
#include "client/data/tables/HouseItemTable.h"
#include "client/data/tables/TreeTable.h"
#include "client/farm/StableManager.h"
#include "client/farm/Warehouse.h"
#include "client/farm/kinds.h"
#include "client/home/FarmService.h"
#include "client/home/FarmShopScr.h"
#include "client/home/HouseFriendPopup.h"
#include "client/home/HouseScr.h"
#include "client/home/StorageScr.h"
#include "client/net/Cmd_Message.h"
#include "client/net/GlobalMessageHandler.h"
#include "client/pets/Pet.h"
#include "client/pets/PetManager.h"
#include "client/ui/popups/UIQuickMsgPopup.h"
#include "engine/core/log.h"
#include "engine/physics/Physics.h"
#include "engine/render/Camera.h"
#include "engine/render/Renderer.h"
#include "engine/render/Window.h"
#include "engine/ui/Label.h"
#include "tests/plays/HomePlay.h"
#include "tests/plays/Relay.h"
#include "tools/Bot.h"

using namespace engine;

namespace {

const std::string kFan = "/Canvas/PanelPopup/EditGoodsPopup/Fan/";
const std::string kWarehouse = "/Canvas/PanelGeneral/FarmInvenScr/";
// Counted from 1, so Tomatoes are 2. The same numbers stand in a plot's idTree, where -1 means
// empty, and name the products in the warehouse.
enum Crop { Carrots = 1, Tomatoes, Strawberries, Cabbage };

// The yard of a new player: two plots are empty, three grow, one of which is thirsty, and the last one is
// ripe.
struct Farm : HomePlay {
  Farm() { enterYard(); }
  // Asks for area 0, the yard, of the own house, which -1 stands for. Plays call it again after a
  // restart, a lost line or a visit indoors, so it waits for everything anew: the data, the end of
  // popups and the models.
  void enterYard() {
    FarmService::gI().getInfoHouse(0, -1);
    waitFor("the yard", [] { return home().Area == 0 && !home().listTree.empty(); });
    expect("wait 10 popup=none");
    // An object may be there before its model is, so both are asked for. An empty list would pass
    // this test, which is why the plots are waited for first.
    waitFor("the models", [] {
      const auto stands = [](auto& each) { return each->obj && !each->isLoading(); };
      return std::ranges::all_of(home().listItem, stands) && std::ranges::all_of(home().listTree, stands);
    });
    expect("step 60");
  }
  static HouseScr& home() { return HouseScr::gI(); }
  // For plots that exist: the result of getTree() is followed without a test. Where a plot may be
  // gone, the plays ask getTree() itself.
  static CellFarm& plot(int ID) { return *home().getTree(ID); }
  void tap(const HouseItem& item) {
    PetManager::gI().showHideAllModelPet(false);  // a pet may stand before it
    expect("step 5");                             // the view may still come to rest
    expect("tap3d " + item.obj->path());
    expect("step 2");
  }
  // Taps whatever shows at a point of the world, and leaves the pets as they are, unlike tap().
  // The camera counts the height from below and the tap from above: in a window 1080 high, 300
  // becomes 780.
  void tapAt(Vec3 point) {
    const Vec3 seen = Main::gI().camera->toScreen(point);
    expect("tap " + std::to_string(seen.x) + " " + std::to_string(float(window().height()) - seen.y));
  }
  // In the edit mode.
  void perform(const HouseItem& item, int action) {
    choose("BtnEditHouse");
    tap(item);
    expect("wait 5 popup=EditGoodsPopup");
    expect("step 5");
    expect("tap " + kFan + "Action: " + std::to_string(action));
  }
  static int32_t own() { return Canvas::gI().mirel->ID; }
  // Nothing stored and no entry at all both count as 0, so a play may compare before the first
  // harvest.
  static int32_t harvested(int16_t product) {
    const auto* const stored = Warehouse::gI().find(product);
    return stored ? stored->countProduct : 0;
  }
};

TEST_F(Farm, carrotsArePlantedWateredHarvestedAndSold) {
  ASSERT_EQ(home().listTree.size(), 6u);

  // The ripe ones come first.
  tap(plot(5));
  // A harvested plot is empty again, and the planting below relies on that for plot 5.
  waitFor("the harvest", [] { return plot(5).idTree == -1; });
  EXPECT_EQ(harvested(Carrots), 5);

  // Three plots with one choice.
  const int32_t money = coins();
  tap(plot(0));
  expect("wait 5 screen=FarmShopScr");
  expect("step 30");
  expect("tap " + kGoods + "Row 0");
  // The shop keeps the chosen seed, so each tap on an empty plot plants another one. Plots 0 and 1
  // were empty from the start, plot 5 since the harvest.
  for (int id : {0, 1, 5}) tap(plot(id));
  waitFor("the seeds", [] {
    return std::ranges::all_of(std::array{0, 1, 5}, [](int id) { return plot(id).idTree == Carrots; });
  });
  expect("tap " + kStore + "BtnBack");
  expect("tap " + kStore + "BtnBack");
  expect("wait 5 screen=HouseScr");
  // Three seeds at 20 make 60. The harvest has changed nothing here, as carrots go to the
  // warehouse and bring coins only when sold.
  waitFor("the true balance", [&] { return coins() == money - 3 * 20; });

  // The drop over a thirsty plant stands before the next row, and means its own.
  for (const float height : {8.f, 15.f}) {  // its lower tip and its middle
    // Forgets the last choice, so that the second height can't pass because of the first.
    home().selectTree(nullptr);
    tapAt(plot(4).obj->position() + Vec3(0, height, 0));
    expect("wait 5 popup=EditGoodsPopup");
    EXPECT_EQ(home().currentTreeSelect->ID, 4);
    expect("step 5");
    expect("key escape");
  }

  // A visitor sees the same, and waters what is thirsty.
  {
    // The bot lives only within these braces and leaves the yard at their end.
    Bot nam("Nam");
    nam.enter(server->gamePort());
    FarmService visitor(nam.session);
    // The visitor has to be in the yard before he can water anything: plusTree() names a plot but
    // no house. Lan asks for nothing, so the change has to be told to her.
    visitor.getInfoHouse(0, Canvas::gI().mirel->ID);
    nam.wait(Cmd_Message::GET_INFO_HOUSE);
    EXPECT_EQ(plot(4).statusHeal, CellFarm::Thirsty);
    visitor.plusTree(0, 4);
    waitFor("the water", [] { return plot(4).statusHeal == CellFarm::Watered; });
  }

  tap(plot(0));
  expect("wait 5 popup=EditGoodsPopup");
  expect("step 5");
  expect("key escape");
  // Closing the popup leaves the plant selected.
  EXPECT_TRUE(home().currentTreeSelect);

  // Moves the server's clock, so that the carrots get ripe without waiting.
  server->command("minutes 2");
  waitFor("ripe carrots", [] { return plot(0).status == CellFarm::Ripe; });
  // Ripeness has to come from what the server has kept, not from what this client remembers.
  restart();
  enterYard();
  EXPECT_EQ(plot(0).status, CellFarm::Ripe);
  for (int id : {0, 1, 5}) {
    tap(plot(id));
    waitFor("the harvest", [id] { return plot(id).idTree == -1; });
  }
  // Four harvests of five: one from plot 5 at the beginning and three just now.
  EXPECT_EQ(harvested(Carrots), 20);

  const int32_t before = coins();
  expect("tap /Canvas/PanelGeneral/MainScr/Top/MenuHouseScr/BtnWareHouse");
  expect("wait 5 screen=FarmInvenScr");
  const std::string cell = kWarehouse + "BgStore/ScrollViewTab/Content/Row 0";
  expect("tap " + cell);
  // The amount starts at 0, so one tap offers a single carrot, which brings the 6 coins.
  expect("tap " + kWarehouse + "BgStore/Control/LuongBan/Bg/BtnAdd");
  expect("step 30");
  expect("tap " + kWarehouse + "BgStore/BgBot/BtnGiaoDich");
  expectTold("Transaction completed, you earned: 6 Coins");
  expect("tap " + kWarehouse + "BtnBack");
  waitFor("the true balance", [&] { return coins() == before + 6; });
}

// A tree stands half before the signpost of a new yard, and its box is wider than its leaves.
TEST_F(Farm, theSignpostIsTappedBesideATree) {
  // Puts the player where the tree and the signpost are close together in the view.
  Canvas::gI().mirel->setPosition({-153, Canvas::gI().mirel->GetPosition().y, -258});
  expect("step 200");
  const Object* const way = scene().find("/Map house 9201/ChangHouse");
  ASSERT_TRUE(way);
  // The height is taken from the player's feet and not from the post, so that the tap meets the
  // post 21 above the ground.
  tapAt({way->position().x, Canvas::gI().mirel->GetPosition().y + 21, way->position().z});
  expect("wait 5 popup=HouseFriendPopup");
  expect("step 60");
  const std::string arrow = "/Canvas/PanelDialog/HouseFriend/Bg/next";
  const std::string place = expect("rect " + arrow);
  // Eight entries give the list more to show than one page, so that the arrow has somewhere to go.
  // The arrow itself must not move, or a second quick tap would hit something else.
  HouseFriendPopup::gI().listAdminHouse.resize(8);
  expect("tap " + arrow);
  expect("step 30");
  EXPECT_EQ(expect("rect " + arrow), place) << "the next tap is for a name";
}

TEST_F(Farm, whatLiesInTheStorageIsTakenOut) {
  choose("BtnFarmShop");
  expect("wait 5 screen=StorageScr");
  const auto plots = home().listTree.size(), items = home().listItem.size();
  expect("tap " + kGoods + "Row 0");
  expect("step 30");
  expect("tap " + kPreview + "BtnOK");
  waitFor("the plot", [&] { return home().listTree.size() == plots + 1; });
  expect("step 30");
  // Row 0 again, but of a shorter list: once the plot is out, the lantern has moved up. That is
  // why the plot is waited for first.
  expect("tap " + kGoods + "Row 0");
  expect("step 30");
  expect("tap " + kPreview + "BtnRotate");
  expect("tap " + kPreview + "BtnOK");
  waitFor("the lantern", [&] { return home().listItem.size() == items + 1; });
  leaveShop();
  EXPECT_TRUE(StorageScr::gI().listStoreItem.empty());
  // Copied as numbers, because the plot itself doesn't outlast the restart.
  const Cell cell{home().listTree.back()->x, home().listTree.back()->y};
  restart();
  enterYard();
  EXPECT_EQ(home().listTree.size(), plots + 1);
  EXPECT_EQ((Cell{home().listTree.back()->x, home().listTree.back()->y}), cell);
}

TEST_F(Farm, theYardIsArrangedLikeTheRooms) {
  constexpr int kTurns = 1, kSells = 3;
  const int id = home().listItem.front()->ID, turned = plot(0).direction;
  // Turns a thing once and leaves the edit mode: Escape closes the fan, Back ends the mode.
  const auto turn = [&](const HouseItem& item) {
    perform(item, kTurns);
    expect("key escape");
    expect("step 2");
    expect("tap /Canvas/PanelGeneral/MainScr/BtnBack");
    expect("step 5");
  };
  turn(plot(0));
  EXPECT_NE(plot(0).direction, turned);
  const int before = home().getHouseItem(id)->direction;
  // Asked for by its number each time, so that no reference has to last through the play.
  turn(*home().getHouseItem(id));
  const int after = home().getHouseItem(id)->direction;
  EXPECT_NE(after, before);
  restart();
  enterYard();
  EXPECT_NE(plot(0).direction, turned);
  EXPECT_EQ(home().getHouseItem(id)->direction, after);
  // This time Back is left out on purpose, and the connection is dropped while the edit mode is
  // still on.
  perform(plot(0), kTurns);
  expect("key escape");
  const int last = plot(0).direction;
  dropConnection("Lan");
  enterYard();
  EXPECT_EQ(plot(0).direction, last) << "the line was lost before Back";

  const int32_t money = coins();
  perform(*home().getHouseItem(id), kSells);
  tapOk();
  // getHouseItem() gives null for a number that is gone, so it is the test for the sale here.
  waitFor("the empty place", [id] { return !home().getHouseItem(id); });
  waitFor("the money", [&] { return coins() > money; });
}

TEST_F(Farm, aPetIsNotInTheWayOfWhoArrangesTheYard) {
  choose("BtnEditHouse");
  expect("step 60");
  const Vec3 middle = plot(0).obj->position();
  constexpr Vec3 kBefore{4, 0, 20};  // as one sees it
  // All pets are put on the line between the camera and the plot, a little to the side.
  for (const auto& pet : PetManager::gI().listPet) pet->setPosition(middle + kBefore);
  // Makes sure that the play tests something: the first thing the ray meets has to be a pet.
  // Otherwise the tap below would succeed without any pet in its way.
  const auto first = rayCast(Main::gI().camera->ray(Vec2(Main::gI().camera->toScreen(middle))), 1000);
  ASSERT_TRUE(first && first->object->isBelow(Pet::petHold()));
  // tapAt() and not tap(), which would hide the pets itself.
  tapAt(middle);
  expect("wait 5 popup=EditGoodsPopup");
  EXPECT_EQ(home().currentHouseItem, &plot(0));
}

// Its soft shadow lies far around it, below what grows there.
TEST_F(Farm, whoeverArrangesTheYardTakesAThingByWhatIsSolid) {
  constexpr int16_t kFountain = 1003;
  // The fountain needs two cells by two. value() throws if the yard has no such place left, which
  // ends the play here.
  const auto spot = home().grid.findNearFreePos({.w = 2, .h = 2}, {4, 4}, false).value();
  FarmService::gI().buyItem(kFountain, spot.cell.x, spot.cell.y, 0, HouseItemInfo::KIND_OUTSIDE);
  expectTold("Transaction completed");
  // What has been bought is added at the end of the list, so it is the last one.
  const HouseItem& fountain = *home().listItem.back();
  waitFor("the fountain", [&] { return fountain.obj && !fountain.isLoading(); });
  const Renderer& shadow = fountain.obj->find("shadow")->need<Renderer>();
  // Only the fountain stays, so a tap beside it can't choose a neighbour.
  for (const auto& each : home().listItem) each->obj->setActive(each.get() == &fountain);
  choose("BtnEditHouse");
  expect("step 60");
  // Four fifths of the way from the middle to the edge: with a shadow 20 wide, 8 to the left. That
  // is within the shadow but beyond the stone, so nothing may be chosen.
  tapAt(shadow.bounds().center() + Vec3(-0.8f * shadow.bounds().size().x / 2, 0, 0));
  EXPECT_EQ(home().currentHouseItem, nullptr);
  expect("step 30");
  tapAt(shadow.bounds().center());
  EXPECT_EQ(home().currentHouseItem, &fountain);
}

TEST_F(Farm, aTreeThatIsGoneBeforeTheCameraLeavesNoStainOnTheGrass) {
  constexpr int16_t kAppleTree = 1007;
  const auto spot = home().grid.findNearFreePos({.w = 2, .h = 2}, {4, 4}, false).value();
  FarmService::gI().buyItem(kAppleTree, spot.cell.x, spot.cell.y, 0, HouseItemInfo::KIND_OUTSIDE);
  expectTold("Transaction completed");
  const HouseItem& bought = *home().listItem.back();
  waitFor("the tree", [&] { return bought.obj && !bought.isLoading(); });
  const auto& shadow = bought.obj->find("shadow")->need<Renderer>();
  const Vec3 before = bought.obj->position();
  // There, gone and there again: the shadow has to come back as well, not only vanish.
  for (const bool isGone : {false, true, false}) {
    // Moved right to the camera, where the tree is too near to be shown.
    bought.obj->setPosition(isGone ? Main::gI().camera->object().position() : before);
    expect("frame 60");
    EXPECT_EQ(shadow.enabled(), !isGone);
  }
}

TEST_F(Farm, byNightTheLampsLightWhatStandsInTheYard) {
  constexpr int kNine = 21, kHours = 24, kHour = 3600;
  // Goes on to nine in the evening, whatever the hour is: from 20 it is one hour, from 22 it is
  // 23, and at 21 none. The added 24 keeps the number before % from being negative.
  gameClock().forward((kNine + kHours - mSystem::currentHour()) % kHours * kHour);
  // Into the rooms and back, so that the yard is set up anew at the later hour.
  FarmService::gI().getInfoHouse(1, -1);
  waitFor("the rooms", [] { return home().Area == 1; });
  enterYard();
  // Tells by the shader's name. A part without a material takes no light and is passed over.
  const auto takesDaylight = [](const Renderer* part) {
    return part->sharedMaterial() && part->sharedMaterial()->shader() == "Diffuse";
  };
  ASSERT_FALSE(home().listItem.empty());
  for (auto& each : home().listItem) {
    if (each->tab == HouseItemInfo::STABLE) continue;  // animals are lit as people are
    each->setState(HouseItem::Placeable);              // and as before when it has been chosen
    each->setState(HouseItem::NotSelected);
    EXPECT_TRUE(std::ranges::none_of(each->obj->getBelow<Renderer>(), takesDaylight)) << each->name;
  }
}

TEST_F(Farm, theOwnStorageStaysAsItIsWhileOthersUseTheirs) {
  // A copy, since the list itself is what might change.
  const auto stored = StorageScr::gI().listStoreItem;
  ASSERT_EQ(stored.size(), 1u);
  Bot nam("Nam"), hoa("Hoa");
  nam.enter(server->gamePort());
  hoa.enter(server->gamePort());  // with the same house as Lan, so that hers have the same numbers
  FarmService host(hoa.session);
  host.getInfoHouse(0, hoa.id);
  hoa.wait(Cmd_Message::GET_INFO_HOUSE);
  FarmService::gI().getInfoHouse(0, hoa.id);
  waitFor("the other yard", [&] { return home().HouseOnwer == hoa.id; });
  const auto items = home().listItem.size();
  // The number comes from Lan's storage but means the thing in Hoa's, as both are counted alike.
  // Lan is in that yard and hears of it, which must not take the thing with this number from her
  // own list.
  host.getItemInStoreOutSide(FarmService::ITEM, stored[0].ID, 0, 0, 0);
  waitFor("the lantern", [&] { return home().listItem.size() == items + 1; });
  EXPECT_EQ(StorageScr::gI().listStoreItem.size(), 1u);
}

TEST_F(Farm, aCoopIsFilledAndPutAwayWithItsAnimals) {
  const int32_t money = coins();
  // Found by its kind, 1101. The number it has in this yard is another one and is kept in id.
  const auto coop = std::ranges::find(home().listItem, 1101, [](auto& each) { return each->IDInfo; });
  ASSERT_NE(coop, home().listItem.end());
  const int id = (*coop)->ID;
  // Asks anew at each call, so purchases and deaths are seen.
  const auto animals = [id] { return StableManager::gI().getListPet(id); };
  EXPECT_EQ(animals().size(), 3u);
  const auto openCoop = [&] {
    tap(*home().getHouseItem(id));
    expect("wait 5 popup=EditGoodsPopup");
    expect("step 5");
    // Outside the edit mode, action 2 opens the list of animals; within it, as in perform() below,
    // 2 puts the coop away.
    expect("tap " + kFan + "Action: 2");
    expect("wait 5 dialog=StableInfoDiaLog");
    expect("step 10");
  };
  openCoop();
  const std::string rows = "/Canvas/PanelDialog/StableInfoDiaLog/Bg/ScrollView/Content/";
  // The row for buying is the last one and has to be scrolled into sight before it can be tapped.
  expect("wheel -10 960 540");
  expect("step 30");
  expect("tap " + rows + "Item buy/Btn");
  tapOk();
  waitFor("another chicken", [&] { return animals().size() == 4; });
  waitFor("the true balance", [&] { return coins() == money - 120; });
  expect("step 30");
  expect("key escape");
  expect("wait 5 dialog=none");
  expect("step 5");

  // All that are hungry eat.
  tap(*home().getHouseItem(id));
  expect("wait 5 popup=EditGoodsPopup");
  expect("step 5");
  expect("tap " + kFan + "Action: 0");
  waitFor("the meal", [&] {
    return std::ranges::none_of(animals(), [](auto* each) { return each->life.state == PetLife::Hungry; });
  });

  Bot nam("Nam");
  nam.enter(server->gamePort());
  FarmService visitor(nam.session);
  visitor.getInfoHouse(0, own());
  nam.wait(Cmd_Message::GET_INFO_HOUSE);
  const auto all = animals();
  // The yard of a new player has an ill animal, so the search is taken to succeed.
  const auto ill = std::ranges::find(all, PetLife::Ill, [](auto* each) { return each->life.statusHeal; });
  // The number is kept and the animal looked up again after the cure.
  const int illPet = (*ill)->ID;
  visitor.Stable_Heal(0, id, illPet);
  waitFor("the cure",
          [&] { return StableManager::gI().getPet(id, illPet)->life.statusHeal == PetLife::Healthy; });

  perform(*home().getHouseItem(id), 2);
  waitFor("the empty place", [&] { return !home().getHouseItem(id); });
  expect("step 30");
  expect("tap /Canvas/PanelGeneral/MainScr/BtnBack");
  choose("BtnFarmShop");
  openTab(1);
  expect("tap " + kGoods + "Row 0");
  expect("step 60");
  // Only the question is looked at here: it is answered with the left button, and the coop is
  // placed after all. 750 is half of the 1500 that a coop costs in the shop.
  expect("tap " + kPreview + "BtnSell");
  EXPECT_EQ(expect("text " + kInfo + "/Info"),
            "Do you want to sell? Chicken Coop with its animals price: 750 Coins?");
  expect("tap " + kInfo + "/Bot/BtnLeft");
  expect("tap " + kPreview + "BtnOK");
  waitFor("the coop", [&] { return home().getHouseItem(id) != nullptr; });
  leaveShop();
  expect("step 120");
  // Three from the start and the one bought: all have been in the storage together with the coop.
  EXPECT_EQ(animals().size(), 4u);
  openCoop();
  expect("key escape");

  // Put away and sold without a pause. The last argument says that the thing is sold out of the
  // storage.
  FarmService::gI().putItemToStoreOutSide(FarmService::ITEM, id);
  FarmService::gI().SellItem(id, HouseItemInfo::KIND_OUTSIDE, true);
  expectTold("Transaction completed, you earned: 750 Coins");
  EXPECT_TRUE(animals().empty()) << "whatever is built there next would have them";
}

TEST_F(Farm, whatIsSaidOfAllAnimalsIsMeantForThoseWhoNeedIt) {
  Relay relay;
  const auto coop = std::ranges::find(home().listItem, 1101, [](auto& each) { return each->IDInfo; });
  const int16_t id = (*coop)->ID;
  StableManager& animals = StableManager::gI();
  animals.deleteAll();
  // Writes the news as the server would: the command, the kind, the coop and a count of one, which
  // Gone goes without. In the values, -1 stands for all animals.
  const auto say = [&](int8_t kind, std::initializer_list<int> values) {
    myWriter news;
    news.writeByte(Cmd_Message::STABLE);
    news.writeByte(kind);
    news.writeShort(id);
    if (kind != stableKinds::Gone) news.writeByte(1);
    for (const int each : values) news.writeShort(each);
    relay.tell(Cmd_Message::SUB_FARM, news.getData());
  };
  const auto states = [&] {
    std::vector<int> all;
    for (const StablePet* each : animals.getListPet(id)) all.push_back(each->life.state);
    return all;
  };
  using enum PetLife::State;
  // Numbered 1 to 5, because the list was emptied before and each takes its size plus one.
  for (const int state : {Hungry, Hungry, Ready, Ready, Eating})
    animals.set(
        id, int(animals.listStablePet.size()) + 1,
        {.step = PetLife::kGrownUp, .state = int8_t(state), .curTimeHarvest = 900, .timeExpiration = 900});
  constexpr int16_t kEggs = 500;
  const int before = harvested(kEggs);
  say(stableKinds::Feed, {-1});
  // Only the two hungry ones start to eat; those that are ready keep waiting for their harvest.
  EXPECT_EQ(states(), (std::vector<int>{Eating, Eating, Ready, Ready, Eating}));
  // Two eggs from each that is ready: two animals make the four counted below, and they are hungry
  // afterwards. The others have nothing to give and stay as they are.
  say(stableKinds::Harvest, {-1, 2});
  EXPECT_EQ(states(), (std::vector<int>{Eating, Eating, Hungry, Hungry, Eating}));
  EXPECT_EQ(harvested(kEggs), before + 4);
  say(stableKinds::Gone, {-1});
  EXPECT_TRUE(states().empty());
}

TEST_F(Farm, animalsStandApartAlsoAtTheirFood) {
  constexpr float kTouching = 9;
  const auto coop = std::ranges::find(home().listItem, 1101, [](auto& each) { return each->IDInfo; });
  const int id = (*coop)->ID;
  FarmService service(Session::Game());
  const auto animals = [id] { return StableManager::gI().getListPet(id); };
  // From the three of the start up to six, so three are bought, one after the other.
  for (size_t count = animals().size() + 1; count <= 6; ++count) {
    service.Stable_BuyStablePet(id);
    // The same purchase again counts once the last one is through.
    waitFor("another chicken",
            [&] { return animals().size() == count && !Session::Game().orders.areUnderWay(); });
  }
  // Gives the pairs that stand closer than 9 to each other, by their places in the list; six
  // animals make 15 pairs. An animal without a body would shift the places, hence the count
  // before.
  const auto touching = [&] {
    std::vector<Vec3> places;
    for (const StablePet* each : animals())
      if (const Object* const body =
              home().getHouseItem(id)->obj->findDeep("StablePet_" + std::to_string(each->ID)))
        places.push_back(body->localPosition());
    EXPECT_EQ(places.size(), 6u);
    std::set<std::pair<size_t, size_t>> pairs;
    for (size_t i = 0; i < places.size(); ++i)
      for (size_t j = 0; j < i; ++j)
        if (glm::distance(places[i], places[j]) < kTouching) pairs.insert({j, i});
    return pairs;
  };
  for (const bool areFed : {false, true}) {
    if (areFed)
      for (const StablePet* each : animals()) service.Stable_Addfood(id, each->ID);
    expect("step 250");
    // Keeps only the pairs that are found touching at each of six looks, 100 steps apart. Two that
    // meet once in passing drop out at the next look.
    auto stay = touching();  // others only pass
    for (int times = 0; times < 5; ++times) {
      expect("step 100");
      const auto now = touching();
      std::erase_if(stay, [&](const auto& pair) { return !now.contains(pair); });
    }
    EXPECT_TRUE(stay.empty()) << areFed;
  }
}

TEST_F(Farm, aPlotHasOneNumberForEachWhoIsThere) {
  perform(plot(1), 2);
  waitFor("the empty place", [] { return !home().getTree(1); });
  expect("tap /Canvas/PanelGeneral/MainScr/BtnBack");
  Bot nam("Nam");
  nam.enter(server->gamePort());
  FarmService visitor(nam.session);
  visitor.getInfoHouse(0, own());
  nam.wait(Cmd_Message::GET_INFO_HOUSE);
  // The visitor counts the plots that are left. With plot 1 put away, his 0, 1, 2, 3 are Lan's 0,
  // 2, 3, 4, so 3 has to water the plot that is still number 4 for her.
  visitor.plusTree(0, 3);  // the fifth one of before
  waitFor("the water", [] { return plot(4).statusHeal == CellFarm::Watered; });
}

TEST_F(Farm, halfGrownTomatoesComeOutOfTheStorageAsTheyWere) {
  enum { PutAway = 2 };
  ASSERT_EQ(plot(2).idTree, Tomatoes);
  // The age in the ground, to be compared after the time in the storage.
  const int64_t grown = plot(2).timeLive();
  perform(plot(2), PutAway);
  waitFor("the empty place", [] { return !home().getTree(2); });
  expect("tap /Canvas/PanelGeneral/MainScr/BtnBack");
  // The hour passes while the plot is put away. It must not count, or the tomatoes would come out
  // older than they went in.
  server->command("minutes 60");
  choose("BtnFarmShop");
  expect("tap " + kGoods + "Row 0");
  expect("step 30");
  expect("tap " + kPreview + "BtnOK");
  // The plot gets its old number back, as 2 is the one that has become free.
  waitFor("the plot", [] { return home().getTree(2) != nullptr; });
  ASSERT_TRUE(home().getTree(2));
  EXPECT_EQ(plot(2).idTree, Tomatoes);
  EXPECT_NEAR(double(plot(2).timeLive()), double(grown), 60) << "an hour has passed";
  leaveShop();
}

TEST_F(Farm, aNewLevelIsCelebratedBeforeAll) {
  constexpr int16_t kCheer = 103;
  Bot nam("Nam");
  nam.enter(server->gamePort());
  // Nam has to stand in the yard to be told of the new level.
  FarmService(nam.session).getInfoHouse(0, own());
  nam.wait(Cmd_Message::GET_INFO_HOUSE);
  // 99 points are still level 1 and the hundredth makes level 2, so the step is tried on both
  // sides.
  EXPECT_EQ(server->command("learn Lan 99"), "level 1");
  EXPECT_EQ(server->command("learn Lan 1"), "level 2");
  waitFor("the cheer", [] { return Canvas::gI().mirel->action == kCheer; });
  EXPECT_EQ(Canvas::gI().mirel->myFarmLevel, 2);
  EXPECT_EQ(nam.wait(Cmd_Message::CHANGE_LEVEL).r.ReadInt(), own());
}

TEST_F(Farm, anOldAnimalDiesAndItsOwnerReadsSo) {
  const auto coop = std::ranges::find(home().listItem, 1101, [](auto& each) { return each->IDInfo; });
  const auto all = [&] { return StableManager::gI().getListPet((*coop)->ID).size(); };
  // Nine days are 12,960 minutes. They are too long for one of the three animals only, which
  // leaves two.
  server->command("minutes " + std::to_string(9 * 24 * 60));
  expectTold("Chicken in Chicken Coop died of old age.");
  EXPECT_EQ(all(), 2u);

  // From indoors the deaths can't be told as they happen. The two animals left die meanwhile, and
  // the news has to wait until the yard is entered.
  FarmService::gI().getInfoHouse(1, -1);  // into the house
  waitFor("the room", [] { return home().isInside(); });
  server->command("minutes " + std::to_string(9 * 24 * 60));
  enterYard();
  waitFor("the news", [] {
    const auto notice = UIQuickMsgPopup::toast();
    return notice && notice->content->text() == "While you were away, 2 of your animals died of old age.";
  });
  EXPECT_EQ(StableManager::gI().listStablePet.size(), 0u);
}

TEST_F(Farm, aChickGrowsUpAndGivesEggsWhileThereIsCorn) {
  constexpr int16_t kEggs = 500;
  const auto coop = std::ranges::find(home().listItem, 1101, [](auto& each) { return each->IDInfo; });
  const int id = (*coop)->ID;
  FarmService& service = FarmService::gI();
  service.Stable_BuyStablePet(id);
  waitFor("the chick", [id] { return StableManager::gI().getListPet(id).size() == 4; });
  // The same chick is followed through all its meals, so the reference relies on its staying in
  // place while its state changes.
  const StablePet& chick = *StableManager::gI().getListPet(id).back();
  // Two meals make it a hen, the third one an egg.
  for (int meal = 0; meal < 3; ++meal) {
    // Before meals 0 and 1 it is a chick, before meal 2 it is grown up: the test comes before the
    // feeding, so two meals have made the difference.
    EXPECT_EQ(chick.life.isGrownUp(), meal == 2);
    service.Stable_Addfood(id, chick.ID);
    waitFor("the meal", [&] { return chick.life.state == PetLife::Eating; });
    // A meal is over after 31 minutes; the waits on both sides keep the clock from moving before
    // it has begun.
    server->command("minutes 31");
    waitFor("its end", [&] { return chick.life.state != PetLife::Eating; });
  }
  service.Stable_Harvest(id, chick.ID);
  waitFor("the egg", [] { return harvested(kEggs) == 1; });

  const auto isTold = [] { return driver().state("popup") == "InfoPopup"; };
  // Goes on until the corn is used up. The 20 rounds are only a limit, so that the play ends even
  // if no popup ever comes.
  for (int left = 20; left > 0 && !isTold(); --left) {
    service.Stable_Addfood(id, chick.ID);
    // Without corn the hen doesn't start to eat, so the popup has to end this wait too.
    waitFor("the next meal", [&] { return isTold() || chick.life.state == PetLife::Eating; });
    server->command("minutes 31");
    waitFor("its end", [&] { return chick.life.state != PetLife::Eating; });
    service.Stable_Harvest(id, chick.ID);
  }
  expectTold("You have no Corn left.");
}

TEST_F(Farm, whatTheServerTellsBadlyChangesNothing) {
  const auto receive = [](Bytes payload) {
    Message message(Cmd_Message::SUB_FARM, std::move(payload));
    guarded("a farm", [&] { GlobalMessageHandler::gI().onMessage(message); });
  };
  const auto plots = home().listTree.size(), items = home().listItem.size();
  // Six kinds, eight actions and three lengths make 144 messages. Those with no or one byte after
  // the action end before their fields do; the longer ones name things with numbers that nobody
  // has.
  for (int8_t kind = 3; kind <= 8; ++kind)
    for (int8_t action = 0; action <= 7; ++action)
      for (size_t length : {0, 1, 3}) {
        Bytes payload{uint8_t(kind), uint8_t(action)};
        payload.insert(payload.end(), length, 99);  // of things that aren't there, and cut off
        receive(payload);
      }
  receive({3, 1, 99, 1, 0});      // planted on an unknown plot
  receive({3, 1, 0, 99, 0});      // an unknown crop
  receive({8, 5, 0, 99, 0, 99});  // an unknown animal
  expect("step 30");
  EXPECT_EQ(home().listTree.size(), plots);
  EXPECT_EQ(home().listItem.size(), items);
  // After all that, a true harvest still has to work, over the same line.
  tap(plot(5));
  waitFor("the harvest", [] { return plot(5).idTree == -1; });
}

TEST_F(Farm, aSeedAboveTheOwnLevelIsRefused) {
  const int32_t money = coins();
  tap(plot(0));
  expect("wait 5 screen=FarmShopScr");
  expect("step 30");
  // The sixth seed needs level 6. The refusal leaves the shop open, so another seed can be chosen
  // in the same visit, and only its 20 coins are paid.
  expect("tap " + kGoods + "Row 5");
  expectTold("To unlock this feature, you must be farm level: 6!");
  expect("tap " + kGoods + "Row 0");
  tap(plot(0));
  waitFor("the seed", [] { return plot(0).idTree == Carrots; });
  waitFor("the true balance", [&] { return coins() == money - 20; });
}

TEST_F(Farm, whatHasNoRoomIsRefusedAndCostsNothing) {
  FarmService& service = FarmService::gI();
  // The last harvest stays on its plot until there is more room.
  while (harvested(Carrots) < 50) {
    const int32_t before = harvested(Carrots);
    service.harvestTree(5);
    waitFor("the harvest", [&] { return harvested(Carrots) > before; });
    service.plantTree(5, Carrots);
    waitFor("the seed", [] { return plot(5).idTree == Carrots; });
    expect("step 5");
    server->command("minutes 2");
    waitFor("ripe carrots", [] { return plot(5).status == CellFarm::Ripe; });
  }
  tap(plot(5));
  expectTold("Your warehouse is full. Sell something, or enlarge it.");
  const int32_t money = coins();
  expect("tap /Canvas/PanelGeneral/MainScr/Top/MenuHouseScr/BtnWareHouse");
  expect("wait 5 screen=FarmInvenScr");
  const std::string count = kWarehouse + "BgStore/Control/LuongBan/Bg/";
  expect("tap " + kWarehouse + "BgStore/ScrollViewTab/Content/Row 0");
  // One piece is chosen before the warehouse is enlarged, to see that the choice outlasts it.
  expect("tap " + count + "BtnAdd");
  expect("tap " + kWarehouse + "BgStore/Control/SucChua/Bg/BtnUpKho");
  tapOk();
  waitFor("the room", [] { return Warehouse::gI().subCapacity == 100; });
  waitFor("the true balance", [&] { return coins() == money - 1000; });
  expect("step 30");
  EXPECT_EQ(expect("text " + count + "Text"), "1") << "what is to be sold stays chosen";
  expect("tap " + kWarehouse + "BtnBack");
  expect("wait 5 screen=HouseScr");
  tap(plot(5));
  // The harvest refused before was still on its plot: 50 and 5 make 55.
  waitFor("the harvest", [] { return harvested(Carrots) == 55; });

  const auto coop = GameData::gI().houseItems->getHouseItemInfo(1101, HouseItemInfo::KIND_OUTSIDE);
  for (int more = 0; more < 2; ++more) {
    // A place may be found for the coop turned as well, and the direction comes with it. A
    // negative one is no direction, so 0 is sent instead.
    const auto spot = home().grid.findNearFreePos(footprintOf(*coop), {10, 10}, true).value();
    service.buyItem(1101, spot.cell.x, spot.cell.y, std::max(spot.direction, 0), HouseItemInfo::KIND_OUTSIDE);
    expectTold("Transaction completed");
  }
  waitFor("the true balance", [&] { return coins() == money - 1000 - 2 * 1500; });
  // With the coop of the start there are three by now, and a fourth is refused. The balance has to
  // stay at 4000 below what it was: 1000 for the warehouse and twice 1500.
  service.buyItem(1101, 10, 0, 0, HouseItemInfo::KIND_OUTSIDE);
  expectTold("There is no room for another stable.");
  EXPECT_EQ(coins(), money - 1000 - 2 * 1500);
}

TEST_F(Farm, plotsAreBoughtEachForMore) {
  const int32_t money = coins();
  const auto plots = home().listTree.size();
  choose("BtnHouseShop");
  for (size_t more = 1; more <= 2; ++more) {
    expect("tap " + kGoods + "Row 0");
    expect("step 60");
    expect("tap " + kPreview + "BtnOK");
    tapOk();
    // Each plot has to be there before the next is bought, since the price depends on it: 700 for
    // the first and 800 for the second.
    waitFor("the plot", [&] { return home().listTree.size() == plots + more; });
    expect("step 30");
  }
  waitFor("the true balance", [&] { return coins() == money - 700 - 800; });
  leaveShop();

  // Something grows there as well.
  const CellFarm& bought = *home().listTree.back();
  FarmService::gI().plantTree(bought.ID, Carrots);
  waitFor("the seed", [&] { return bought.idTree == Carrots; });
}

TEST_F(Farm, fertilizerAndVitaminsAreAskedAboutFirst) {
  Bot nam("Nam"), hoa("Hoa");
  nam.enter(server->gamePort());
  hoa.enter(server->gamePort());
  FarmService::gI().getInfoHouse(0, hoa.id);
  // The own yard is still shown at first and would pass the other tests, so the owner is asked for
  // first.
  waitFor("the other yard", [&] {
    const auto stands = [](auto& each) { return each->obj && !each->isLoading(); };
    return home().HouseOnwer == hoa.id && !home().listTree.empty() &&
           std::ranges::all_of(home().listItem, stands) && std::ranges::all_of(home().listTree, stands);
  });
  Canvas::gI().mirel->setPosition(plot(0).obj->position() + Vec3(30, 0, 30));  // from the gate
  expect("step 60");

  ASSERT_EQ(plot(2).statusHeal, CellFarm::Watered);
  const int64_t grown = plot(2).timeLive();
  tap(plot(2));
  // The question is also answered with yes here, as the fertilizer is waited for right afterwards.
  expectTold("It has enough water. Some fertilizer makes it grow faster. Use it?");
  waitFor("the fertilizer", [] { return plot(2).statusHeal == CellFarm::Fed; });
  const int lifeTime = GameData::gI().trees->getTreeInfo(Tomatoes)->lifeTime;
  // The fertilizer adds a tenth of the whole growing time to the plant's age; the 10 allow for
  // what passes meanwhile.
  EXPECT_NEAR(double(plot(2).timeLive()), double(grown + lifeTime / 10), 10);
  tap(plot(5));
  expectTold("It is ripe. Only Hoa can harvest it.");

  // The ill chicken is cured at once.
  const auto coop = std::ranges::find(home().listItem, 1101, [](auto& each) { return each->IDInfo; });
  // Keeps the coop's number and looks the animal up each time. It is number 2, which stands in the
  // row called Stable: 1, as the rows count from 0.
  const auto chicken = [id = (*coop)->ID] { return StableManager::gI().getPet(id, 2); };
  ASSERT_EQ(chicken()->life.statusHeal, PetLife::Ill);
  tap(**coop);
  expect("wait 5 dialog=StableInfoDiaLog");
  expect("step 10");
  const std::string help = "/Canvas/PanelDialog/StableInfoDiaLog/Bg/ScrollView/Content/Stable: 1/Btn";
  // The answer begins with the left and upper edge of the button; 30 further in, the tap is well
  // inside it. Both taps go to the place and not to the name, as a finger would.
  std::istringstream place(expect("rect " + help));
  int left = 0, top = 0;
  place >> left >> top;
  const std::string tapThere = "tap " + std::to_string(left + 30) + " " + std::to_string(top + 30);
  expect(tapThere);
  expect("step 10");
  expect(tapThere);  // a quick second tap asks for nothing more
  waitFor("the cure", [&] { return chicken()->life.statusHeal == PetLife::Healthy; });
  expect("step 30");
  // Had the second tap been taken for a new request, the question about vitamins would be open
  // already.
  EXPECT_EQ(engine::driver().state("popup"), "none");
  // The same button again, but the chicken is healthy now, so it asks before it uses anything.
  expect("tap " + help);
  expectTold("It is healthy. Vitamins make it give twice as much. Use them?");
  waitFor("the vitamins", [&] { return chicken()->life.statusHeal == PetLife::Boosted; });
  expect("step 5");
}

TEST_F(Farm, cornIsBought) {
  const int32_t money = coins();
  choose("BtnHouseShop");
  openTab(2);
  expect("tap " + kGoods + "Row 0");
  expect("wait 5 popup=BuyManyPopup");
  expect("tap /Canvas/PanelPopup/BuyManyPopup/Bg/NhapSoLuong/Prices/Xu");
  expectTold("You bought Corn successfully");
  // The amount that the popup starts with costs 4 coins in all.
  waitFor("the true balance", [&] { return coins() == money - 4; });
  leaveShop();
}

}  // namespace
