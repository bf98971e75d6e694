/*
 * Plays a player named Lan who wears, opens, eats, lends and gives what she owns, with a server
 * and sometimes a second guest, the bot Minh. Most tests go through the profile to the inventory,
 * tap a row there and then compare three views: the figure in the profile, the own character in
 * the world and the requests in the server's log. Clothes change on the figure at once and on the
 * own character when the inventory is left. The store's list is shared by the inventory, the gift
 * screens and the prizes, so the same row paths and rows() serve them all. Rows are counted from 0
 * and must be scrolled into sight before they are tapped.
 */
#include "client/inventory/Inventory.h"

#include "client/base/maps.h"
#include "client/data/ItemPart.h"
#include "client/data/tables/PartTable.h"
#include "client/inventory/InventoryScr.h"
#include "client/inventory/kinds.h"
#include "client/net/Cmd_Message.h"
#include "client/net/GlobalService.h"
#include "client/net/ParkService.h"
#include "client/people/MenuChar.h"
#include "client/pets/MenuPet.h"
#include "client/pets/Pet.h"
#include "client/pets/PetManager.h"
#include "client/shop/StoreScreen.h"
#include "client/social/ProfileScr.h"
#include "client/texts/times.h"
#include "client/ui/popups/InfoItemPopup.h"
#include "client/ui/popups/InfoPopup.h"
#include "client/world/Figure.h"
#include "client/world/Load.h"
#include "engine/ui/Label.h"
#include "engine/ui/RecycledList.h"
#include "server/Reply.h"
#include "tests/plays/Play.h"
#include "tests/plays/Relay.h"
#include "tools/Bot.h"

using namespace engine;
using namespace std::string_literals;

namespace {

constexpr int16_t kTee = 424, kStrawHat = 503;
enum { kAll, kShirts, kThings = 7 };  // tabs

// Each path ends with a slash, so a child's name is added directly. The later ones build on the
// earlier ones and must stay in this order.
const std::string kStore = "/Canvas/PanelDialog/StoreScr/", kPanel = kStore + "MenuChucNang/BgStore/",
                  kCells = kPanel + "ScrollViewTab/Content/", kInfo = "/Canvas/PanelPopup/InfoPopup/Bg/";

struct Owning : LastingPlay {
  Owning() { create("Lan"); }

  // The screen may be open before its character is there, so the figure is waited for too; what
  // follows reads it without asking again.
  void openProfile() {
    ParkService::gI().requestProfileMirel(Mirel::own()->ID);
    expect("wait 10 screen=ProfileScr");
    expect("wait 10 popup=none");
    waitFor("the character", [] { return ProfileScr::gI().figure && ProfileScr::gI().figure->isShown(); });
  }
  // After what the profile tells of the person, and how he feels.
  void tapInventory() {
    // The tab for health exists only when there is something to tell, and it comes before the
    // inventory: the button is BtnTab_1 without it and BtnTab_2 with it.
    const bool hasHealth = ProfileScr::gI().profile.health.isAny();
    expect("tap /Canvas/PanelGeneral/ProfileScr/MenuChucNang/ListBtnTab/Content/BtnTab_" +
           std::to_string(1 + hasHealth));
  }
  void openInventory() {
    openProfile();
    tapInventory();
    expect("wait 10 screen=InventoryScr");
    expect("step 20");
  }
  // Goes back to the profile, which is also the moment when changed clothes are sent. It needs a
  // store that was opened from there.
  void leave() {
    expect("tap " + kStore + "BtnBack");
    expect("wait 10 screen=ProfileScr");
  }
  // What shows in the open tab.
  static std::vector<std::string> names() {
    std::vector<std::string> names;
    for (const auto& each : Inventory::gI().listAllItem) names.push_back(each.name);
    return names;
  }
  static int rows() { return StoreScreen::gI().tabContent->count(); }
  // The figure in the open profile, not the character in the world; there must be a profile with a
  // target.
  static Mirel& figure() { return *ProfileScr::gI().mirelTarget(); }
  static bool wears(const Mirel& who, int16_t part) { return who.clothes.getSeriByID(part) != nullptr; }
  void tapPiece(int16_t id);
  // Counts how often the text occurs in the server's answer to "log 60". A test that expects an
  // exact number must ask before older entries drop out of that answer. A name such as "Lan:
  // CHANGE_CLOTH_MIREL" also fixes who sent it.
  int requests(const std::string& name) const {
    const std::string log = server->command("log 60");
    int count = 0;
    for (size_t at = 0; (at = log.find(name, at)) != std::string::npos; ++at) ++count;
    return count;
  }
};

// In the first tab: things come first, then the clothes by their kinds.
void Owning::tapPiece(int16_t id) {
  for (int row = 0; row < rows(); ++row) {
    // The list reuses its cells, so a row has a cell under its number only while it is in sight.
    StoreScreen::gI().tabContent->scrollToRow(row);
    expect("frame 2");
    const std::string cell = kCells + "Row " + std::to_string(row);
    expect("tap " + cell + "/BtnInfo");
    const std::string name = expect("text /Canvas/PanelPopup/InfoItemPopup/Bg/NameItem");
    expect("tap /Canvas/PanelPopup/InfoItemPopup");
    expect("wait 5 popup=none");
    const auto* piece = Inventory::gI().getPiece(id);
    // Rows are told apart by name alone, so the wanted piece needs a name that no earlier row has.
    // A piece that isn't owned matches none and ends in the failure below.
    if (piece && piece->name == name) {
      expect("tap " + cell + "/BtnSuDung");
      return;
    }
  }
  // Doesn't stop the test; the checks after the call will most likely fail as well.
  ADD_FAILURE() << "nowhere in the inventory: " << id;
}

TEST_F(Owning, aShirtIsPutOnAndEverybodySeesIt) {
  Bot minh("Minh");
  minh.enter(server->gamePort());
  goTo(13);
  minh.join(13);

  openInventory();
  leave();
  // Opening and leaving without a change must send nothing, which is asked before the first piece
  // is tapped.
  EXPECT_EQ(requests("CHANGE_CLOTH_MIREL"), 0) << "nothing was changed";

  tapInventory();
  expect("wait 10 screen=InventoryScr");
  tapPiece(kTee);
  tapPiece(kStrawHat);
  EXPECT_TRUE(wears(figure(), kTee) && wears(figure(), kStrawHat));
  EXPECT_FALSE(wears(*Mirel::own(), kTee)) << "not before one leaves";
  expect("step 100");
  leave();
  waitFor("the own character", [] { return wears(*Mirel::own(), kTee); });
  // The change has also reached the other guest in the room, not only the own client.
  minh.wait(Cmd_Message::CHANGE_CLOTH_MIREL);

  tapInventory();
  expect("wait 10 screen=InventoryScr");
  // Tapping a worn piece takes it off. A hat may simply go, but the place of the shirt must not
  // stay empty, so another shirt is put there.
  tapPiece(kStrawHat);
  EXPECT_TRUE(wears(figure(), kTee) && !wears(figure(), kStrawHat));
  tapPiece(kTee);
  EXPECT_FALSE(wears(figure(), kTee)) << "another shirt takes its place";
  EXPECT_TRUE(figure().clothes.getSeriByZorder(ItemPart::AO));
}

TEST_F(Owning, aRaceThatBeginsMeanwhileKeepsWhatWasPutOn) {
  goTo(maps::kPetArena);
  // The bet makes the player take part, so the race that starts later opens its screen over the
  // inventory.
  GlobalService::gI().sendInfoBetPet(1, 100);
  openInventory();
  tapPiece(kTee);
  server->command("race");
  expect("wait 10 screen=PetRacingScr");
  // The way back must skip the inventory and end in the world, with the shirt kept although the
  // inventory was never left by its button.
  expect("key escape");
  EXPECT_EQ(driver().state("screen"), "GameScr") << "an inventory without its list";
  waitFor("the own character", [] { return wears(*Mirel::own(), kTee); });
}

TEST_F(Owning, whatIsPutOnIsKeptOverALostLineAndAClosedWindow) {
  openInventory();
  tapPiece(kTee);
  // The line breaks while the inventory is still open, so the shirt had not been sent by leaving.
  dropConnection("Lan");
  waitFor("the shirt", [] { return wears(*Mirel::own(), kTee); });

  openInventory();
  tapPiece(kStrawHat);
  sleep(true);  // which nobody has noticed yet
  leave();
  dropConnection("Lan");
  waitFor("the hat", [] { return wears(*Mirel::own(), kStrawHat); });
  expect("step 50");
  // What the old line didn't take goes out on the new one before the login, and counts for nobody.
  EXPECT_EQ(requests("Lan: CHANGE_CLOTH_MIREL"), 2) << "each once";

  // Here the client itself is started again with the inventory open, and the removed hat must stay
  // removed.
  openInventory();
  tapPiece(kStrawHat);
  restart();
  EXPECT_FALSE(wears(*Mirel::own(), kStrawHat)) << "she has taken it off";
}

TEST_F(Owning, aHoodieWhoseTimeIsOverComesOffAndAnotherShirtGoesOn) {
  constexpr int16_t kHoodie = 422;
  server->command("to Lan lend 422 2");
  // The list is the whole outfit, not only the change, with the hoodie in place of the shirt.
  ParkService::gI().requestUpdateCurPartItemMirel(std::vector<int16_t>{1, 341, kHoodie, 343, 344});
  waitFor("the hoodie", [] { return wears(*Mirel::own(), kHoodie); });
  expect("wait 10 popup=InfoPopup");
  EXPECT_NE(InfoPopup::gI().txtInfo->text().find("Cozy Hoodie"), std::string::npos);
  EXPECT_FALSE(wears(*Mirel::own(), kHoodie));
  // The hoodie leaves no gap: when it comes off, some other piece takes the shirt's place.
  EXPECT_TRUE(Mirel::own()->clothes.getSeriByZorder(ItemPart::AO));
}

TEST_F(Owning, listAndFigureFollowWhenRentEnds) {
  constexpr int16_t kBoots = 462;
  server->command("to Lan lend 462 3000");
  openInventory();
  tapPiece(kBoots);
  ASSERT_TRUE(wears(figure(), kBoots));
  // The time left is shown in hours, so the single hour that the server is moved on is enough to
  // end the loan.
  EXPECT_EQ(Inventory::gI().getPiece(kBoots)->leftTime, "1 h");
  server->command("hours 1");
  expect("wait 10 popup=InfoPopup");
  tapOk();
  // Both must follow: the figure no longer wears the boots and the list no longer holds them.
  EXPECT_FALSE(wears(figure(), kBoots) || Inventory::gI().getPiece(kBoots));
  const auto shoes = figure().clothes.getSeriByZorder(ItemPart::GIAY);
  ASSERT_TRUE(shoes);
  leave();
  // The shoes that replaced the boots on the figure must be the ones the own character wears
  // afterwards, whichever they are.
  waitFor("what was seen", [&] { return wears(*Mirel::own(), shoes->idPart); });
  expect("step 60");
  expect("wait 1 popup=none");
}

TEST_F(Owning, threeBagsAreOpenedAtOnce) {
  constexpr int16_t kBag = 7;
  const auto bags = [] { return Inventory::gI().numItemInventoryByIdInfo(kBag, ItemInventory::ITEM); };
  openInventory();
  const int32_t before = Canvas::gI().purse.money1;
  ASSERT_EQ(bags(), 3);
  expect("wait 10 text " + kCells + "Row 4/BtnSuDung/Text Use");
  // Fast taps on the same button must not answer the question they have just opened, so it still
  // has to be there a second later.
  tapFast(kCells + "Row 4/BtnSuDung");
  expect("wait 1 popup=InfoPopup");  // neither answered nor closed
  // The question starts with one bag, and two more make the three that are opened.
  InfoPopup::gI().BtnAdd_Click(2);
  expect("tap " + kInfo + "Bot/BtnRight");
  waitFor("the new list", [&] { return bags() == 0; });
  EXPECT_EQ(requests("OPEN_CONTAINER"), 2) << "only after the last answer";
  // Each bag holds 250, so three add 750. The popup must name that sum once instead of 250 three
  // times.
  EXPECT_EQ(Canvas::gI().purse.money1, before + 3 * 250);
  EXPECT_TRUE(InventoryScr::gI().IsCurrent());
  expect("wait 1 popup=InfoPopup");
  EXPECT_NE(InfoPopup::gI().txtInfo->text().find("750"), std::string::npos) << "of all together";
  tapOk();

  constexpr int32_t kMost = INT32_MAX;
  // The command adds to the purse, so the amount is what is still missing up to 100 below the
  // greatest int32_t. Three bags with 750 no longer fit.
  server->command("money 1 " + std::to_string(kMost - 100 - Canvas::gI().purse.money1));
  server->command("give item 7 3");
  waitFor("more bags", [&] { return bags() == 3; });
  expect("step 20");
  expect("tap " + kCells + "Row 4/BtnSuDung");
  InfoPopup::gI().BtnAdd_Click(2);
  tapOk();
  waitFor("the refusal", [] { return InfoPopup::gI().txtInfo->text().find("no room") != std::string::npos; });
  // A refusal takes nothing: all three bags are still there, and none was opened for the part that
  // would fit.
  EXPECT_EQ(bags(), 3);
  tapOk();
  // Makes room again, after which a question answered without adding opens a single bag and leaves
  // two.
  server->command("money 1 -100000");
  expect("tap " + kCells + "Row 4/BtnSuDung");
  tapOk();
  waitFor("one less", [&] { return bags() == 2; });
}

TEST_F(Owning, whatIsCookedIsEaten) {
  constexpr int16_t kPancakes = 302;
  server->command("give item 302");
  openInventory();
  const auto left = [] { return Inventory::gI().numItemInventoryByIdInfo(kPancakes, ItemInventory::ITEM); };
  ASSERT_EQ(left(), 1);
  // A cooked dish is used under its number plus 1000, so the pancakes go out as 1302, while the
  // inventory lists them as 302.
  ParkService::gI().useItemInventory(1000 + kPancakes, 1);
  waitFor("thanks", [] { return InfoPopup::gI().txtInfo->text().find("Pancakes") != std::string::npos; });
  // The list is asked for again, so the count that falls to 0 is the server's and not one the
  // client worked out.
  Inventory::gI().ask();
  waitFor("an empty plate", [&] { return left() == 0; });
}

TEST_F(Owning, aSearchFindsByNameAndByWordAndEndsAgain) {
  const std::string search = "/Canvas/PanelPopup/SearchPopup/BgSearchKey/";
  openInventory();
  const int all = rows();
  // Goes through the search popup like a player and returns how many rows are left. It can be
  // called while an earlier search is still in force.
  const auto find = [&](const std::string& text) {
    expect("tap " + kPanel + "BtnSearch");
    expect("tap " + search + "SearchKey");
    expect("type " + text);
    expect("tap " + search + "BtnSearch");
    expect("frame 4");
    return rows();
  };
  EXPECT_EQ(find("hat"), 1);
  EXPECT_EQ(find("#summer"), 1);
  EXPECT_EQ(find("zzz"), 0);
  expect("tap " + kPanel + "BtnReset");
  // The reset brings back as many rows as before the first search, and its button hides when there
  // is nothing left to reset.
  EXPECT_EQ(rows(), all);
  EXPECT_EQ(expect("active " + kPanel + "BtnReset"), "false");
}

TEST_F(Owning, aBoxOpensInItsTimeAndGivesWhatIsInIt) {
  const auto box = [](int16_t id) {
    return Inventory::gI().getItemInventoryFix(id, ItemInventory::GIFT_OPEN);
  };
  // The box and the clover share the number 3. Only the type, GIFT_OPEN or ITEM, tells them apart,
  // so every lookup here names it.
  constexpr int16_t kClosed = 1, kReady = 3, kClover = 3;
  const auto tapBox = [&](int16_t id) {
    const auto& things = Inventory::gI().listItemInventory;
    const auto found = std::ranges::find_if(things, [id](const ItemInventory& each) {
      return each.ID == id && each.typeItem == ItemInventory::GIFT_OPEN;
    });
    // Things come first in this tab and in the order of the list, so the place in the list is also
    // the row. The box must be there, or the row would lie beyond the things.
    const int row = int(found - things.begin());
    StoreScreen::gI().tabContent->scrollToRow(row);
    expect("frame 2");
    expect("tap " + kCells + "Row " + std::to_string(row) + "/BtnSuDung");
    return row;
  };
  openInventory();
  ASSERT_TRUE(box(kClosed) && box(2) && box(kReady));
  EXPECT_EQ(box(2)->status, ItemInventory::OPENING);
  tapBox(kClosed);
  expect("tap " + kInfo + "Bot/BtnRight");
  waitFor("the box to begin", [&] { return box(kClosed)->status == ItemInventory::OPENING; });
  EXPECT_EQ(box(kClosed)->timeLeftOpen, 1);
  // Makes the server's box ready at once instead of waiting out its time.
  server->command("boxReady 1");
  waitFor("the box", [&] { return box(kClosed)->status == ItemInventory::OPENED; });

  const int before = Inventory::gI().numItemInventoryByIdInfo(kClover, ItemInventory::ITEM);
  const int row = tapBox(kReady);
  expect("wait 10 popup=InfoItemPopup");
  waitFor("the new list", [&] { return !box(kReady); });
  expect("frame 2");
  // The opened box has left the list, so the same row now belongs to whatever stood behind it and
  // must have a cell without scrolling.
  EXPECT_TRUE(StoreScreen::gI().tabContent->cellOf(row)) << "what follows has moved up, in sight";
  EXPECT_EQ(Inventory::gI().numItemInventoryByIdInfo(kClover, ItemInventory::ITEM), before + 2);
}

// One after the other, what comes at once.
TEST_F(Owning, allThatABoxAndThingsGiveIsRead) {
  Relay relay;
  server::Reply box(Cmd_Message::OPEN_GIFT);
  // The last 5 is the number of gifts that follow: kind 1 with 300, kind 4 with the shirt, kind 2
  // with 10, kind 4 with the hat, and kind 9 with nothing after it. The number must be changed
  // along with the gifts.
  box.b(boxKinds::Open).s(1).b(boxStates::Unpacked).u(std::string("All for you")).b(5);
  box.b(1).i(300).b(4).s(kTee).u().b(2).i(10).b(4).s(kStrawHat).u().b(9);
  relay.tell(box.command, box.payload());
  for (const auto& text : {"A sweet"s, "A balloon"s})
    relay.tell(Cmd_Message::USE_ITEM_INVENTORY, server::Reply(0).s(1).u(text).payload());
  std::vector<std::string> read;
  // Five popups in this order: the box's text, its two pieces of clothing, then the two things.
  // The gifts of kinds 1, 2 and 9 open none of their own.
  for (const char* popup : {"InfoPopup", "InfoItemPopup", "InfoItemPopup", "InfoPopup", "InfoPopup"}) {
    expect("wait 5 popup=" + std::string(popup));
    // The two popups keep their text in different labels, so the name decides which one is read.
    read.push_back((popup == "InfoPopup"s ? InfoPopup::gI().txtInfo : InfoItemPopup::gI().txtName)->text());
    expect("key escape");
  }
  const PartTable& parts = *GameData::gI().parts;
  EXPECT_EQ(read, (std::vector{"All for you"s, parts.getPart(kTee)->name, parts.getPart(kStrawHat)->name,
                               "A sweet"s, "A balloon"s}));
  expect("step 20");
  EXPECT_EQ(driver().state("popup"), "none") << "the text names all the money";
}

TEST_F(Owning, aListThatComesLateOpensNothing) {
  openProfile();
  // Holds the server's answer back, so that the player can ask for the list and be two screens
  // away before it comes.
  sleep(true);
  tapInventory();
  expect("tap /Canvas/PanelGeneral/ProfileScr/BtnBack");
  expect("tap /Canvas/PanelGeneral/ProfileScr/BtnBack");
  expect("wait 5 screen=HouseScr");
  sleep(false);
  // The list itself is still taken in. Waiting for it makes sure that the check for an open store
  // comes after its arrival and not before.
  waitFor("the list", [] { return !Inventory::gI().listAllItem.empty(); });
  expect("step 20");
  EXPECT_EQ(expect("state").find("dialog=StoreScreen"), std::string::npos);
}

TEST_F(Owning, theFilterFindsWhatHasARock) {
  constexpr int kLittleStar = 1, kCoins = 1;
  const std::string filter = "/Canvas/PanelPopup/SearchPopup/BgFilter/";
  // The rock is set before the inventory is opened, so the list that the filter goes through
  // already knows of it.
  GlobalService::gI().doGhepDa(kTee, kLittleStar, kCoins);
  tapOk();
  openInventory();
  expect("tap " + kPanel + "BtnSearch");
  expect("tap /Canvas/PanelPopup/SearchPopup/BgSearchKey/BtnFilterBox");
  expect("step 10");
  expect("tap " + filter + "ListFilter/Viewport/Content/ItemFilter");
  // The info opens over the search and must give way to it again when closed, with the choice
  // still made; the filter below depends on it.
  expect("tap " + filter + "ListFilter/Viewport/Content/ItemFilter/Info");
  expect("tap /Canvas/PanelPopup/InfoItemPopup");
  expect("wait 1 popup=SearchPopup");
  expect("tap " + filter + "BtnFilter");
  expect("frame 4");
  EXPECT_EQ(rows(), 1);
}

// --- Pets

TEST_F(Owning, aPetIsFedAndExchangedWhereItsFoodLies) {
  constexpr int16_t kBone = 1, kMaple = 4;
  PetManager& pets = PetManager::gI();
  goTo(13);
  server->command("to Lan pet " + std::to_string(kMaple));
  // May be null while no pet is out, and the pet may be known before its object stands in the
  // world. The waits below therefore test all of it.
  const auto main = [&] { return pets.mainPet(*Mirel::own(), PetManager::Kind::Pets); };
  waitFor("Maple", [&] { return main() && main()->IDinfo == kMaple && main()->gameObj; });
  expect("step 100");  // the camera follows

  MenuPet::gI().startAt(*main());
  expect("step 2");
  expect("tap /Canvas/PanelWorld/MenuPet/Fan/Action: 1");
  expect("wait 10 screen=InventoryScr");
  expect("step 60");
  const auto tapUse = [this](int row) {  // two pets, then their things
    expect("tap " + kCells + "Row " + std::to_string(row) + "/BtnSuDung");
  };
  // The entry for bones has to be in the list, as its count is read straight from what is found.
  const auto bones = [&] { return std::ranges::find(pets.listItemMainChar, kBone, &PetItem::IDinfo)->count; };
  const int before = bones();
  // Rows 0 and 1 are the pets, so row 2 is the first food. One meal uses up exactly one bone.
  tapUse(2);
  expect("tap " + kInfo + "Bot/BtnRight");
  waitFor("its meal", [&] { return bones() == before - 1; });
  expect("step 20");

  // Row 0 is the other pet. The exchange shows in the world once the inventory and the profile are
  // left.
  tapUse(0);
  expect("step 60");
  leave();
  expect("step 60");
  expect("tap /Canvas/PanelGeneral/ProfileScr/BtnBack");
  expect("wait 5 screen=GameScr");
  waitFor("Biscuit", [&] { return main() && main()->IDpet == 1 && main()->gameObj; });
  expect("step 60");
}

// --- Gifts

TEST_F(Owning, aDressIsTriedOnAFriendAndGivenForAWeek) {
  Bot minh("Minh");
  // Set before he enters, so that the server knows it from the start.
  minh.gender = 2;
  minh.enter(server->gamePort());
  goTo(13);
  minh.join(13);
  ParkService::gI().requestProfileMirel(minh.id);
  expect("wait 10 screen=ProfileScr");
  waitFor("the character", [] { return ProfileScr::gI().figure && ProfileScr::gI().figure->isShown(); });
  expect("tap /Canvas/PanelGeneral/ProfileScr/View/Bot/BtnBot/BtnBot_8");
  expect("wait 5 screen=GiftClothScreen");
  expect("step 20");
  const int32_t before = Canvas::gI().purse.money1;
  expect("tap " + kCells + "Row 2");
  expect("step 20");
  // Trying on sends one request by itself, before anything is bought.
  EXPECT_EQ(requests("kind=1 item="), 1) << "what is tried on is noted";
  expect("tap " + kCells + "Row 2/BtnMua");
  expect("tap /Canvas/PanelPopup/ItemTabPopup/Bg/BgBot/Aweek/Btn");
  expect("tap " + kInfo + "Bot/BtnRight");
  // Only that something was paid is checked, so the test holds when the price changes.
  waitFor("the payment", [&] { return Canvas::gI().purse.money1 < before; });
  Message told = minh.wait(Cmd_Message::GIFT_CLOTH);
  // The message to the receiver begins with the ID of the giver.
  EXPECT_EQ(told.r.ReadInt(), Mirel::own()->ID);
  expect("tap " + kInfo + "Bot/BtnRight");
  expect("tap " + kStore + "BtnBack");
  expect("wait 5 screen=ProfileScr");
}

TEST_F(Owning, ownThingsAreGivenToWhomOneHasTapped) {
  Bot minh("Minh");
  minh.clothes = {1, 2, 4, 6, 8};
  minh.enter(server->gamePort());
  goTo(13);
  minh.join(13);
  waitFor("Minh", [&] { return Load::gI().getMirel(minh.id) != nullptr; });
  const std::string grid = "/Canvas/PanelWorld/MenuChar/ListAction/ScrollView/Content";
  MenuChar::gI().startAt(*Load::gI().getMirel(minh.id));
  MenuChar::gI().setInfoListAction();
  const size_t before = scene().find(grid)->children().size();
  // The action for presents is added later than the others. The actions are numbered from 0, so
  // with five of them, 0 to 4, the new one is "Action: 5", which is the old count.
  waitFor("the present", [&] { return scene().find(grid)->children().size() == before + 1; });
  expect("tap " + grid + "/Action: " + std::to_string(before));
  expect("wait 5 screen=GiftSVScr");
  expect("step 60");
  const int all = rows();
  // The row is looked for by its remaining number, first "x2" and, after one has been given, "x1".
  for (const char* const left : {"x2", "x1"}) {  // the flowers, one by one
    int row = 0;
    StoreScreen::gI().tabContent->scrollToRow(row);
    // Builds the path anew at each call, so it follows the row as the search goes on.
    const auto cell = [&] { return kCells + "Row " + std::to_string(row); };
    while (expect("text " + cell() + "/Price/Text") != left) {
      // Ends the search at the last row; without it a missing number would lead past the end of
      // the list.
      ASSERT_LT(++row, all) << "nothing is there " << left;
      StoreScreen::gI().tabContent->scrollToRow(row);
      expect("frame 2");
    }
    expect("tap " + cell());
    expect("step 20");
    expect("tap " + cell() + "/BtnMua");
    expect("tap " + kInfo + "Bot/BtnRight");
    minh.wait(Cmd_Message::SERVER_POPUP);
    tapOk();
    expect("step 20");
  }
  // Giving the last flower removes its row, while giving the first only lowered the number.
  EXPECT_EQ(rows(), all - 1);
  expect("tap " + kStore + "BtnBack");
  expect("wait 5 screen=GameScr");
}

TEST_F(Owning, aPresentIsToldInTheChat) {
  Bot minh("Minh");
  minh.enter(server->gamePort());
  // The pair is the piece and the code for how long it is given; the 3 must appear as the text
  // thang1 at the end of the message.
  const ParkService::GiftPart hoodie[]{{422, 3}};
  // Minh has entered but joined no room, so the news must reach Lan without the two standing in
  // the same place.
  minh.park.requestGiftCloth(Mirel::own()->ID, hoodie);
  expect("wait 10 popup=InfoPopup");
  EXPECT_NE(InfoPopup::gI().txtInfo->text().find("Cozy Hoodie"), std::string::npos);
  EXPECT_TRUE(InfoPopup::gI().txtInfo->text().ends_with(MyTT::thang1));
}

TEST_F(Owning, prizesAreTriedOnAndOneIsChosen) {
  server->command("prizes");
  expect("wait 10 screen=SelectRotateItem");
  expect("step 100");
  // With nothing chosen yet, this tap must not use up the choice: one request is expected in all,
  // and it comes from the second tap after row 0 is selected and the question answered.
  expect("tap " + kStore + "BtnCommand");
  expect("tap " + kCells + "Row 0");
  expect("step 60");
  expect("tap " + kStore + "BtnCommand");
  expect("tap " + kInfo + "Bot/BtnRight");
  waitFor("the choice", [this] { return requests("GET_INFO_ROTATE_GIFT") == 1; });
  expect("wait 10 screen=RotateItemScr");
  expect("tap /Canvas/PanelGeneral/RotateItemScr/BtnBack");
  expect("wait 5 screen=HouseScr");
}

}  // namespace
