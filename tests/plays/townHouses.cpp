// The street in which players own houses.
#include "client/base/maps.h"
#include "client/net/Cmd_Message.h"
#include "client/net/GlobalMessageHandler.h"
#include "client/town/TownStreet.h"
#include "client/ui/display/JoyStick.h"
#include "client/ui/popups/InfoPopup.h"
#include "client/world/GameScr.h"
#include "client/world/Load.h"
#include "client/world/MapPath.h"
#include "client/world/Portals.h"
#include "engine/core/log.h"
#include "engine/render/WorldText.h"
#include "tests/client/bytes.h"
#include "tests/plays/Play.h"
#include "tools/Bot.h"

using namespace engine;

namespace {

// Sites are counted from 0 here and in the messages, but from 1 in the console and in what players
// read: "townhouse 6 2" puts "Model 15002" on site 5. The command's second number picks the model,
// as 15000 plus that number.
struct TownHouses : Play {
  TownHouses() {
    create("Lan");
    goTo(maps::kTownHouses);
  }
  // Null until the map is loaded, and also for a number that the map does not have.
  static Object* site(int number) {
    return Load::gI().mapObject ? Load::gI().mapObject->find("vitrinha/" + std::to_string(number)) : nullptr;
  }
  // What stands there: "MuaNhaPoint", "Model 15001" or nothing.
  static std::string on(int number) {
    // A missing site and an empty one both give "", so this can be polled while the street is
    // still being built.
    const Object* const found = site(number);
    return found && !found->children().empty() ? found->child(0).name : "";
  }
  // Tests call this before they use `site(i)->child(0)`, which checks neither for a missing site
  // nor for an empty one.
  void waitForSites() {
    waitFor("all sites", [] {
      for (int i = 0; i < 8; ++i)
        if (on(i).empty()) return false;
      return true;
    });
  }
  static Mirel& own() { return *Canvas::gI().mirel; }
};

TEST_F(TownHouses, showTheirOwnersAndWhatIsForSale) {
  waitForSites();
  // The kinds of ground are ordered: up to XE one can stand, and beyond DO_BOI, as checked below,
  // one cannot walk.
  EXPECT_LE(MapPath::gI().GetType(own().GetPosition()), MapPath::XE) << "one arrives where one can stand";
  const char* const expected[] = {"MuaNhaPoint", "MuaNhaPoint", "MuaNhaPoint", "Model 15003",
                                  "Model 15004", "MuaNhaPoint", "Model 15002", "MuaNhaPoint"};
  for (int i = 0; i < 8; ++i) {
    EXPECT_EQ(on(i), expected[i]) << i;
    EXPECT_GT(MapPath::gI().GetType(site(i)->position()), MapPath::DO_BOI) << "one walks through house " << i;
  }
  const Object& house = site(3)->child(0);
  EXPECT_EQ(house.find("bangten")->need<WorldText>().text(), "Grandma Sen");
  waitFor("flowers and awning",
          [&] { return house.find("Model ngoai that 15012") && house.find("Model ngoai that 15022"); });
  // The details come after the house itself. If a later step built them again, the number of
  // children would grow within these 50 steps.
  const size_t parts = house.children().size();
  expect("step 50");
  EXPECT_EQ(house.children().size(), parts) << "each is built once";

  Bot nam("Nam");
  nam.enter(server->gamePort());
  nam.join(maps::kTownHouses);
  own().setPosition({120, 0, -40});
  expect("step 200");
  expect("tap3d " + site(2)->child(0).path());
  expect("wait 5 screen=ShopToolKit");
  // The price is checked as a difference, 12,000, so it does not matter how much Lan begins with.
  const int32_t before = Canvas::gI().purse.money1;
  const std::string store = "/Canvas/PanelDialog/StoreScr/";
  const std::string cell = store + "MenuChucNang/BgStore/ScrollViewTab/Content/Row 0";
  expect("tap " + cell);
  expect("step 20");
  expect("tap " + cell + "/BtnMua");
  expect("tap /Canvas/PanelPopup/InfoPopup/Bg/Bot/BtnRight");
  waitFor("the payment", [&] { return Canvas::gI().purse.money1 < before; });
  EXPECT_EQ(Canvas::gI().purse.money1, before - 12'000);
  expect("tap /Canvas/PanelPopup/InfoPopup/Bg/Bot/BtnRight");
  expect("wait 5 screen=GameScr");  // the shop closes by itself
  // The same purchase is sent again, past the shop that has closed. Its price must not be taken a
  // second time.
  ParkService::gI().muaNhaPho(2, 2);
  GlobalService::gI().sendPing();
  expect("step 20");
  EXPECT_EQ(Canvas::gI().purse.money1, before - 12'000) << "one house is paid once";
  waitFor("the house", [&] { return on(2) == "Model 15001"; });
  constexpr int8_t kChanged = 3;
  // Other messages of this kind may come first. Reading the first byte in the condition uses it
  // up, so the reads below go on with the second byte and then the owner's id.
  Message told = nam.wait(Cmd_Message::NHAPHO);
  while (told.r.ReadSByte() != kChanged) told = nam.wait(Cmd_Message::NHAPHO);
  told.r.ReadSByte();
  EXPECT_EQ(told.r.ReadInt(), own().ID) << "the others see it, too";
}

TEST_F(TownHouses, standWhereTheyWereBought) {
  waitForSites();
  Bot nam("Nam");
  nam.enter(server->gamePort());
  nam.join(maps::kTownHouses);
  server->command("to Nam townhouse 6 2");
  waitFor("Nam's house", [] { return on(5) == "Model 15002"; });
  // Site 5 is Nam's by now, so the command throws for Lan, while Nam himself can change his model
  // from 15002 to 15004.
  EXPECT_THROW(server->command("to Lan townhouse 6"), std::invalid_argument);
  server->command("to Nam townhouse 6 4");
  waitFor("another house", [] { return on(5) == "Model 15004"; });

  // Leaving and coming back builds the street anew, so the house must now come from what the
  // server tells those who arrive, not from the news of the change.
  ParkService::gI().doJoin(13, -1, Vec3(0));
  expect("wait 10 room=13");
  ParkService::gI().doJoin(maps::kTownHouses, -1, Vec3(0));
  expect("wait 10 room=505");
  waitForSites();
  EXPECT_EQ(on(5), "Model 15004") << "for who comes later, too";
}

TEST_F(TownHouses, haveFreeSitesInTheNextZoneOnceOneIsFull) {
  // Bots are held by pointer, so the reference taken in the loop stays good while the vector
  // grows. They also have to outlive the loop, since the first one is needed at the end.
  std::vector<std::unique_ptr<Bot>> owners;
  // These are sites 0, 1, 2, 5 and 7, the ones that are for sale at first. With the three that
  // already have owners, all eight are taken.
  for (const int site : {1, 2, 3, 6, 8}) {
    const std::string name = "Owner" + std::to_string(site);
    Bot& owner = *owners.emplace_back(std::make_unique<Bot>(name));
    owner.enter(server->gamePort());
    owner.join(maps::kTownHouses);
    server->command("to " + name + " townhouse " + std::to_string(site));
  }
  // The zone is chosen on entering, so Lan has to leave and return to be led to another one.
  const auto comeAgain = [this] {
    goTo(maps::kPark);
    goTo(maps::kTownHouses);
    waitForSites();
  };
  comeAgain();
  EXPECT_EQ(GameScr::gI().boardID, 1);
  for (int i = 0; i < 8; ++i) EXPECT_EQ(on(i), "MuaNhaPoint") << i;
  // Number 4 is site 3, which has model 15003 in the first zone. Her 15002 therefore tells the two
  // zones apart.
  server->command("to Lan townhouse 4 2");
  waitFor("her house", [] { return on(3) == "Model 15002"; });
  comeAgain();
  EXPECT_EQ(GameScr::gI().boardID, 1) << "she comes to her house";
  EXPECT_EQ(on(3), "Model 15002");

  // Zone 0 is asked for by number here; -1 would leave the choice to the server, which would lead
  // her to her own house.
  ParkService::gI().doJoin(maps::kTownHouses, 0, Vec3(0));
  waitFor("the first zone", [] { return GameScr::gI().boardID == 0 && on(3) == "Model 15003"; });
  EXPECT_EQ(on(0), "Model 15004") << "as it was bought";
  // The owner comes back without naming a zone and must appear beside Lan in zone 0, where his
  // house is.
  owners[0]->join(maps::kPark);
  owners[0]->join(maps::kTownHouses);
  waitFor("its owner", [&] { return Load::gI().getMirel(owners[0]->id) != nullptr; });
}

TEST_F(TownHouses, sayWhoseTheyAre) {
  waitForSites();
  const Vec3 start = own().GetPosition();
  for (const int number : {4, 3}) {
    // The first tap sends him walking to a door. From the old start, the second walk has to be a
    // real one, too.
    standAt(start);
    expect("step 100");
    const Object& front = site(number)->child(0);
    expect("tap3d " + front.path());
    expect("wait 5 text /Canvas/PanelPopup/QuickMsgPopup/Bg/Content The house of " +
           std::string(number == 3 ? "Grandma Sen" : "Hoa & Long") + ". You can look at it from the street.");
    waitFor("the way to the door",
            [&] { return glm::distance(own().GetPosition(), front.find("posJoin")->position()) < 8; });
  }
}

TEST_F(TownHouses, belongToWhoeverWasFirstAndAskedForThem) {
  // `kSite` counts from 0, so the answer below speaks of number 6.
  constexpr int kBuy = 2, kTab = 4, kCornerHouse = 31, kSite = 5;
  Bot nam("Nam"), mai("Mai");
  for (Bot* each : {&nam, &mai}) {
    each->enter(server->gamePort());
    each->join(maps::kTownHouses);
  }
  // Whose line was lost between the house and its place begins again.
  nam.global.getInfoShopSupItem(kBuy, kTab, kCornerHouse);
  // Entering again drops the house that Nam had picked, so asking for a site alone gets him the
  // goods once more.
  nam.join(maps::kTownHouses);
  nam.park.muaNhaPho(kBuy, kSite);
  EXPECT_NO_THROW(nam.wait(Cmd_Message::SHOP_SUPITEM)) << "the goods are offered, nothing is bought";
  nam.letAnswer();

  // Each waits for an answer before the next one asks, so Mai is surely first and Nam finds the
  // site taken.
  for (Bot* each : {&mai, &nam}) {
    each->global.getInfoShopSupItem(kBuy, kTab, kCornerHouse);
    each->park.muaNhaPho(kBuy, kSite);
    const std::string answer = each->wait(Cmd_Message::SERVER_POPUP).r.ReadUTF();
    EXPECT_EQ(answer, each == &mai ? "The house at number 6 is yours!" : "Somebody lives there.");
  }
}

TEST_F(TownHouses, stayAsTheyAreAfterAShortMessage) {
  waitForSites();
  // Site 0 is sold, and the record ends within the model; a list of eight ends after the first owner.
  for (const char* const payload : {"03 00 0000004D 00 0001 41 3A", "00 08 0000004D"}) {
    Message message(Cmd_Message::NHAPHO, ::bytesOf(payload));
    guarded("a message", [&] { GlobalMessageHandler::gI().onMessage(message); });
    // A half-read record must change nothing, not even later. These steps give a late change time
    // to show.
    expect("step 50");
    EXPECT_EQ(on(0), "MuaNhaPoint");
    EXPECT_EQ(on(3), "Model 15003");
  }
}

// The way there is cut at each byte. Without the map's kind or the stalls, at the end, it is whole.
TEST_F(TownHouses, areNotEnteredByAShortMessage) {
  Bot nam("Nam");
  nam.enter(server->gamePort());
  // Nam's way in supplies a genuine answer to cut up. `whole` only looks into `answer`, which must
  // therefore live as long as it does.
  nam.park.doJoin(maps::kTownHouses, -1, Vec3(0));
  const Message answer = nam.wait(Cmd_Message::ME_JOIN_PARK);
  const BytesView whole = answer.r.getData();
  constexpr int kStreet = 11;
  ParkService::gI().doJoin(kStreet, -1, Vec3(0));
  expect("wait 10 room=11");
  expect("wait 10 popup=none");

  // The server leaves the request unanswered, so the client keeps waiting on its way and only the
  // cut messages reach it.
  server->command("ignore " + std::to_string(Cmd_Message::ME_JOIN_PARK));
  Portals::take("mapsv505");
  expect("wait 5 popup=MsgPopup");
  // An answer that ends at one of these two lengths is complete in a shorter form and would
  // rightly be accepted. Of 100 bytes, the cuts at 98 and 92 are left out.
  const size_t stalls = whole.size() - 2, kind = stalls - 6;
  for (size_t length = 0; length < whole.size(); ++length) {
    if (length == stalls || length == kind) continue;
    Message cut(Cmd_Message::ME_JOIN_PARK, Bytes(whole.begin(), whole.begin() + std::ptrdiff_t(length)));
    guarded("a message", [&] { GlobalMessageHandler::gI().onMessage(cut); });
    // This stops at the first failure: once the client has left the street, the remaining cuts
    // would prove nothing.
    ASSERT_EQ(GameScr::gI().roomID, kStreet) << length << " of " << whole.size();
  }
  expect("wait 5 popup=InfoPopup");
  InfoPopup::gI().end();
  expect("wait 5 popup=none");
  // The failed journey must give him back his figure, visible, in the street where he began.
  EXPECT_TRUE(own().gameObj && own().isShowModel);
  server->command("ignore 0");
  Portals::take("mapsv505");
  expect("wait 10 room=505");
  expect("wait 10 popup=none");
  waitForSites();
}

TEST_F(TownHouses, leaveASiteAsItIsWhenTheirModelNeverComes) {
  waitForSites();
  TownStreet& street = TownStreet::gI();
  NhaPho missing, known;
  // No model has this number. The houses changed after it must still appear, so one that never
  // comes may not hold up the others.
  missing.userid = 77, missing.slot = 0, missing.idmodel = 31'999;
  known.userid = 78, known.slot = 2, known.idmodel = 15004;
  street.change(missing);
  street.change(known);
  waitFor("the other one", [] { return on(2) == "Model 15004"; });
  EXPECT_EQ(on(0), "MuaNhaPoint");
  known.slot = 5, known.userid = 79;
  street.change(known);
  waitFor("a third one", [] { return on(5) == "Model 15004"; });
}

TEST_F(TownHouses, areStrolledByWithTheJoystick) {
  // Static, so that the lambda at the end can use it without a capture.
  static constexpr const char* kStick = "/Canvas/PanelWorld/NhaPho/JoyStick";
  expect("wait 10 active " + std::string(kStick));
  const Vec3 from = own().GetPosition();
  scene().find(kStick)->need<JoyStick>().delta = {1, 0};
  expect("step 100");
  // The view looks so that the right of the screen is towards smaller x.
  EXPECT_LT(own().GetPosition().x, from.x - 30) << "to the right on the screen";
  // The stick keeps its last direction until told otherwise, so it is let go before he leaves.
  scene().find(kStick)->need<JoyStick>().delta = {0, 0};
  ParkService::gI().doJoin(13, -1, Vec3(0));
  expect("wait 10 room=13");
  waitFor("its end", [] { return !scene().find(kStick); });
}

}  // namespace
