/*
 * Plays an owner at home against a running server: furniture is dragged, sat on, taken away and
 * loaded anew, and guests come in. Each test starts with the furniture loaded, acts through the
 * driver's taps and drags, and then looks at the client's own lists and screens. What others learn
 * of it is read from the messages that reach a second player, while answers that the server itself
 * wouldn't give are handed to the handlers or come through a relay. Since answers arrive later, a
 * test waits for their effect before it compares.
 */
#include "client/base/maps.h"
#include "client/data/AssetManager.h"
#include "client/home/FarmMessageHandle.h"
#include "client/home/FarmService.h"
#include "client/home/HouseScr.h"
#include "client/home/visits.h"
#include "client/net/Cmd_Message.h"
#include "client/net/GlobalMessageHandler.h"
#include "client/things/DynamicObjects.h"
#include "client/ui/display/Hud.h"
#include "client/ui/popups/MsgPopup.h"
#include "client/ui/popups/UIQuickMsgPopup.h"
#include "client/world/ChairObj.h"
#include "client/world/Load.h"
#include "client/world/MapPath.h"
#include "client/world/MiniMapScr.h"
#include "engine/core/log.h"
#include "engine/physics/Collider.h"
#include "engine/render/Camera.h"
#include "engine/ui/Input.h"
#include "engine/ui/Label.h"
#include "tests/client/bytes.h"
#include "tests/plays/Play.h"
#include "tests/plays/Relay.h"
#include "tools/Bot.h"

using namespace engine;

namespace {

struct AtHome : Play {
  AtHome() {
    create("Lan");
    // A thing may have an object while its model still loads, so both are asked. The condition is
    // true of an empty list as well, so the furniture has to be listed by the time create returns.
    waitFor("the furniture", [this] {
      return std::ranges::none_of(home.listItem, [](auto& each) { return !each->obj || each->isLoading(); });
    });
    expect("step 60");
  }
  // Takes the first of either type in the list's order and throws if there is none. Tests that
  // clear the list have to call it again, as the reference goes with the item.
  HouseItem& sofa() {
    for (auto& each : home.listItem)
      if (each->type == HouseItem::TYPE_GHE2 || each->type == HouseItem::TYPE_GHE3) return *each;
    throw std::logic_error("there is no sofa");
  }
  static std::string pathOf(const Object& object) { return object.path(); }
  static Vec2 pointerAt(Vec3 point) {
    const Vec3 pixel = Main::gI().camera->toScreen(point);
    return {pixel.x, float(window().height()) - pixel.y};
  }
  void finger(const char* what, Vec3 at) {
    const Vec2 place = pointerAt(at);
    expect(std::string(what) + " 0 " + std::to_string(place.x) + " " + std::to_string(place.y));
  }
  // Set before the constructor's body runs, so the wait there can already use it.
  HouseScr& home = HouseScr::gI();
  static Mirel& own() { return *Canvas::gI().mirel; }
};

TEST_F(AtHome, theOwnerMovesTheSofaAndAVisitorSeesIt) {
  Bot nam("Nam");
  nam.enter(server->gamePort());
  nam.global.doGetHandler(Canvas::HOUSE_TYPE);
  FarmService(nam.session).getInfoHouse(1, own().ID);
  // The fields have to be read in the order in which they were written: the area, the owner's
  // number, the name.
  Message join = nam.wait(Cmd_Message::GET_INFO_HOUSE);
  EXPECT_EQ(join.r.ReadSByte(), 1);
  EXPECT_EQ(join.r.ReadInt(), own().ID);
  EXPECT_EQ(join.r.ReadUTF(), "Lan");
  waitFor("the visitor", [] { return Load::gI().listPlayer.size() == 1; });

  HouseItem& item = sofa();
  const Cell before{item.x, item.y};
  const Vec3 oldPlace = HouseGrid::toWorld(before);
  EXPECT_EQ(MapPath::gI().GetType(oldPlace), MapPath::DO_VAT);
  expect("tap /Canvas/PanelGeneral/MainScr/Top/MenuHouseScr/BtnConfig");
  expect("tap /Canvas/PanelPopup/EditHousePopup/Bg/BtnEditHouse");
  expect("step 10");

  // Onto the table it turns red, and goes on to a free place.
  const Vec3 grip = item.obj->position() + Vec3(0, 4, 0);
  finger("press", grip);
  EXPECT_EQ(home.currentHouseItem, &item);
  const auto table = std::ranges::find(home.listItem, int16_t(12), [](auto& each) { return each->IDInfo; });
  ASSERT_NE(table, home.listItem.end());
  // Moves the finger by as much as the cells are apart, starting from where the sofa was gripped.
  // Pointing at the cell itself would shift the sofa by the 4 units of the grip.
  const auto at = [&](Cell cell) { return grip + HouseGrid::toWorld(cell) - oldPlace; };
  finger("move", at({(*table)->x, (*table)->y}));
  EXPECT_EQ(item.curState(), HouseItem::NotPlaceable);
  // The search may settle on another cell than the one asked for, so its answer is what the later
  // checks compare with.
  const Cell to = home.grid.findNearFreePos(item, {before.x + 1, before.y + 3}, true)->cell;
  finger("move", at(to));
  EXPECT_EQ(item.curState(), HouseItem::Placeable);
  finger("release", at(to));
  EXPECT_EQ((Cell{item.x, item.y}), before) << "it is put down later";

  // A tap offers to turn it.
  expect("tap3d " + pathOf(*item.obj));
  expect("wait 5 popup=EditGoodsPopup");
  expect("key escape");
  expect("step 2");
  expect("tap /Canvas/PanelGeneral/MainScr/BtnBack");
  EXPECT_FALSE(home.isEditMode);
  EXPECT_EQ((Cell{item.x, item.y}), to);
  EXPECT_EQ(item.curState(), HouseItem::NotSelected);

  Message moved = nam.wait(Cmd_Message::SUB_FARM);
  // Two bytes lead the message, then come four shorts: the thing's number, its new cell and its
  // direction.
  for (int field : {6, 3}) EXPECT_EQ(moved.r.ReadSByte(), field);
  for (int field : {int(item.ID), to.x, to.y, item.direction}) EXPECT_EQ(moved.r.ReadShort(), field);
  expect("step 5");
  EXPECT_EQ(MapPath::gI().GetType(oldPlace), MapPath::TRONG) << "one can walk there again";
  EXPECT_EQ(MapPath::gI().GetType(HouseGrid::toWorld(to)), MapPath::DO_VAT);
}

TEST_F(AtHome, theRightButtonTurnsTheCameraAndTapsNothing) {
  const auto angles = [] { return Main::gI().camera->object().euler(); };
  const Vec3 before = angles(), place = own().GetPosition();
  const std::string button = std::to_string(Input::kRightButton);
  expect("press " + button + " 960 700");
  expect("move " + button + " 1080 640");
  expect("release " + button + " 1080 640");
  // 120 pixels of 1080 in height are a ninth of half a turn, thus 20 degrees, and 60 pixels are
  // 10. The remainder keeps a turn across 360 small: from 350 to 10 it gives 20 and not -340.
  EXPECT_NEAR(std::remainder(angles().y - before.y, 360.f), 20, 0.5f)
      << "half a turn for the screen's height";
  EXPECT_NEAR(angles().x - before.x, -10, 0.5f);
  // A tap that had slipped through would set him walking, which takes some steps to show.
  expect("step 60");
  EXPECT_EQ(own().GetPosition(), place);
}

TEST_F(AtHome, aPictureTurnsToTheWallThatItIsDraggedTo) {
  const auto found =
      std::ranges::find(home.listItem, Footprint::Hangs, [](auto& each) { return each->kind; });
  ASSERT_NE(found, home.listItem.end());
  HouseItem& picture = **found;
  expect("tap /Canvas/PanelGeneral/MainScr/Top/MenuHouseScr/BtnConfig");
  expect("tap /Canvas/PanelPopup/EditHousePopup/Bg/BtnEditHouse");
  expect("step 10");
  const float height = picture.obj->position().y;
  const Vec3 hangs(0, 22, 0);
  finger("press", picture.obj->toWorld(picture.obj->need<BoxCollider>().center()));
  ASSERT_EQ(home.currentHouseItem, &picture);

  // A copy of the footprint alone, so the search can try the new direction while the picture keeps
  // its own until it is dragged.
  Footprint turned = picture;
  turned.direction = 1;
  // Goes along the row until the turned picture fits. The grid's width ends the search, so without
  // a free wall the checks below fail instead of the loop running on.
  Cell wall{1, 3};  // between the rooms
  while (!home.grid.checkCanPutItem(turned, wall) && wall.x < home.grid.numWcell()) ++wall.x;
  finger("move", HouseGrid::toWorld(wall) + hangs);
  EXPECT_EQ(picture.curState(), HouseItem::Placeable);
  EXPECT_EQ(picture.direction, 1);
  EXPECT_NEAR(picture.obj->position().y, height, 0.1f);
}

TEST_F(AtHome, whoeverSitsStaysWhenTheFurnitureIsMadeAnew) {
  expect("tap3d " + pathOf(*sofa().obj));
  waitFor("a seat", [] { return own().action == Base::SIT; });
  home.clearAllModelItem();  // as another level of graphics does
  Load::gI().listChairs.clear();
  waitFor("the furniture",
          [this] { return std::ranges::all_of(home.listItem, [](auto& each) { return bool(each->obj); }); });
  // He still holds the number of his chair from before, so the new furniture has to register under
  // the same one, with his seat taken.
  const ChairObj* const seat = Load::gI().getChairObj(own().IDChair);
  ASSERT_TRUE(seat);
  EXPECT_FALSE(seat->checkCanSit(own().IDSeat));
}

TEST_F(AtHome, nothingOfItIsLeftInTheNextPlace) {
  expect("tap /Canvas/PanelGeneral/MainScr/Top/MenuHouseScr/BtnConfig");
  expect("tap /Canvas/PanelPopup/EditHousePopup/Bg/BtnEditHouse");
  // This reference doesn't keep the sofa alive: it turns empty once the object is destroyed, which
  // is what is checked in the next place.
  const Ref<Object> seat = sofa().obj;
  goTo(13);
  EXPECT_TRUE(home.listItem.empty());
  EXPECT_FALSE(seat);
  EXPECT_FALSE(home.isEditMode);
  EXPECT_TRUE(Hud::gI().getActiveMainUI());
}

TEST_F(AtHome, whoeverSitsStandsUpWhenTheSeatIsMoved) {
  HouseItem& item = sofa();
  expect("tap3d " + pathOf(*item.obj));
  waitFor("a seat", [] { return own().action == Base::SIT; });
  // The same layout as the server sends: two bytes, then shorts with the high byte first, so
  // number and cell have to be below 256. The cell is the old one and the direction alone is
  // given, yet that is enough to make him stand up.
  Bytes payload{6, 3, 0, uint8_t(item.ID), 0, uint8_t(item.x), 0, uint8_t(item.y), 0, 2};
  Message moved(Cmd_Message::SUB_FARM, std::move(payload));
  GlobalMessageHandler::gI().onMessage(moved);
  EXPECT_EQ(own().IDChair, -1);
  EXPECT_EQ(item.direction, 2);
}

// Whatever the server says of another home, the player stays in the own one.
TEST_F(AtHome, aHomeThatCannotBeReadChangesNothing) {
  const size_t things = home.listItem.size();
  // Both begin properly, with area 1, owner 9 and the name X, so reading fails after a part of the
  // home is known. Nothing of that part may replace the own home.
  const Bytes cut{1, 0, 0, 0, 9, 0, 1, 'X', 0, 0, 0, 5, 1},
      unknown{1, 0, 0, 0, 9, 0, 1, 'X', 77, 0, 0, 0, 0, 0};
  for (const Bytes& payload : {cut, unknown}) {
    // Sets out for the other home first, so that there is a journey under way which the failure
    // has to call off.
    doGoHomeGuest(9);
    Message join(Cmd_Message::GET_INFO_HOUSE, Bytes(payload));
    guarded("a home", [&] { FarmMessageHandle::gI().onMessage(join); });
    expect("wait 5 popup=InfoPopup");
    expect("step 20");
    expect("tap /Canvas/PanelPopup/InfoPopup/Bg/Bot/BtnRight");
    EXPECT_EQ(home.listItem.size(), things);
    EXPECT_EQ(home.nameOwer, "Lan");
    EXPECT_FALSE(MiniMapScr::gI().isJoin || MiniMapScr::gI().isFromMiniMap)
        << "no bus comes for the next way";
  }
  EXPECT_EQ(driver().state("screen"), "HouseScr");
}

TEST_F(AtHome, aHomeThatIsNotThereIsNotWaitedFor) {
  doGoHomeGuest(99'999);
  expect("wait 5 popup=InfoPopup");
  expect("step 20");
  expect("tap /Canvas/PanelPopup/InfoPopup/Bg/Bot/BtnRight");
  expect("wait 5 popup=none");
  EXPECT_EQ(driver().state("screen"), "HouseScr");
  EXPECT_FALSE(MiniMapScr::gI().isJoin || MiniMapScr::gI().isFromMiniMap);
}

TEST_F(AtHome, anOwnerInTheYardReadsOnceWhoHasComeIn) {
  constexpr int kInvitation = 0, kComes = 1, kYard = 0, kLivingRoom = 1;
  Bot nam("Nam"), hoa("Hoa");
  nam.enter(server->gamePort());
  hoa.enter(server->gamePort());
  const auto comeIn = [](Bot& who) { FarmService(who.session).getInfoHouse(kLivingRoom, own().ID); };
  const auto notice = [] { return UIQuickMsgPopup::toast()->content->text(); };
  FarmService::gI().getInfoHouse(kYard, -1);
  waitFor("the yard", [this] { return home.Area == kYard; });
  expect("wait 10 popup=none");

  ParkService::gI().askToHome(nam.id, kInvitation, 0);
  nam.wait(Cmd_Message::INVITE_TO_HOME);
  // Nam answers after the invitation has reached him and before he comes in. Hoa skips both, and
  // that is the difference between the question in a popup and the short notice.
  nam.park.askToHome(own().ID, kInvitation, kComes);
  comeIn(nam);
  comeIn(hoa);  // whom nobody has invited
  waitFor("the news", [&] { return notice() == "Hoa has come into your house."; });
  expect("wait 10 popup=InfoPopup");
  EXPECT_TRUE(expect("text /Canvas/PanelPopup/InfoPopup/Bg/Info").starts_with("Nam is at your home"));
  tapOk();
  // The list leaves out the player himself, so two are the guests.
  waitFor("the guests", [this] { return home.Area == kLivingRoom && Load::gI().listPlayer.size() == 2; });
}

// Another server calls him there with no more than the place.
TEST_F(AtHome, whoeverIsCalledAwayGoes) {
  Relay relay;
  relay.tell(Cmd_Message::JOIN_BY_ID, ::bytesOf("0D 0000"));
  arrive(maps::kPark);
  EXPECT_EQ(driver().state("screen"), "GameScr");
}

// Nor does it tell more of such things there.
TEST_F(AtHome, nothingIsCollectedThere) {
  Relay relay;
  relay.says[Cmd_Message::GET_INFO_HOUSE] = [](BytesView data) {
    constexpr int kNoThings = 2;  // their number, and how one sells furniture
    // Cuts the two closing bytes off the real answer and puts three things in their place,
    // numbered 9, 16 and 17, which differ in the byte after the number.
    Bytes more(data.begin(), data.end() - kNoThings);
    for (const uint8_t each : ::bytesOf("03 00000009 00 0001 0A 000000000000"
                                        "00000010 04 0001 0A 000000000000"
                                        "00000011 05 0001 0A 000000000000"))
      more.push_back(each);
    return Relay::Said{{Cmd_Message::GET_INFO_HOUSE, more}};
  };
  FarmService::gI().getInfoHouse(1, own().ID);
  // All three come in one message. Without waiting for 9, the absence of the others could just
  // mean that nothing has been read yet.
  waitFor("the things", [] { return DynamicObjects::gI().getDynamicObj(9) != nullptr; });
  for (const int id : {16, 17}) EXPECT_FALSE(DynamicObjects::gI().getDynamicObj(id)) << id;
}

// The yard of another server has no place of arrival.
TEST_F(AtHome, whoeverComesIntoTheYardFromNowhereStandsInIt) {
  for (auto& house : HouseInfo::listHouseInfo()) house.listAreaInfo[0].IDmodelD = 0;
  // The origin is about 284 away from the place expected below, so somebody who is simply left
  // where he was fails the check.
  own().setPosition(Vec3(0));
  FarmService::gI().getInfoHouse(0, -1);
  waitFor("the yard", [this] { return home.Area == 0; });
  expect("step 5");
  EXPECT_LT(glm::distance(own().GetPosition(), Vec3(33, 0, -282)), 30);
}

// The rest of the furniture appears, and its seats have the same numbers as for others.
TEST_F(AtHome, aModelThatCannotBeHadKeepsItsBox) {
  AssetManager& assets = AssetManager::gI();
  // Both are read before the home is cleared, while the sofa still has its model and its seats.
  const int sofaModel = sofa().IDModel, places = int(Load::gI().listChairs.size());
  server->command("ignore -15");
  assets.RemoveAssetBundle(AssetKind::HouseModel, std::to_string(sofaModel));
  assets.GetAsset(AssetKind::HouseModel, sofaModel, true);
  assets.notAvailable(10, std::to_string(sofaModel));
  home.clearAllData();
  FarmService::gI().getInfoHouse(1, own().ID);
  // The size is asked first, as an empty list has no last item.
  waitFor("the others", [this] { return home.listItem.size() > 1 && home.listItem.back()->obj; });
  expect("step 50");
  EXPECT_TRUE(sofa().error);
  EXPECT_TRUE(sofa().obj);
  // The sofa without a model still takes up its place in the list, or the chairs after it would
  // move up and have other numbers than for other players.
  EXPECT_EQ(int(Load::gI().listChairs.size()), places);
  EXPECT_EQ(Load::gI().getChairObj(sofa().idChair)->getSeatable(), ChairObj::kNoPlace);
}

}  // namespace
